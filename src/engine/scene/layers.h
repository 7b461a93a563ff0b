#pragma once
#include <cstdint>
#include <string_view>

/// The number of an object layer; -1 for an unknown name. Cameras and rays choose among the layers
/// 0 to 31. The last seven have no name: models that are shown alone take turns on them.
int32_t layerNumber(std::string_view name);
