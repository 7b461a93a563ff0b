/*
 * Finds a layer's number by comparing names, case included, with a fixed table: "Role" gives 7,
 * "role" gives -1.
 */
#include "engine/scene/layers.h"

#include <algorithm>
#include <iterator>
#include <utility>

static constexpr std::pair<std::string_view, int32_t> layers[] = {
    {"Default", 0}, {"NoRay", 1}, {"UI", 5}, {"Terrain2D", 6}, {"Role", 7}, {"Block", 8}};

int32_t layerNumber(std::string_view name)
{
    auto found = std::ranges::find(layers, name, [](auto& layer) { return layer.first; });
    return found == std::end(layers) ? -1 : found->second;
}
