#pragma once
#include "engine/text/text.h"

#include <span>

/// The same for arguments whose number only the run tells.
std::string fillText(std::string_view format, std::span<const TextArg> args);
