#pragma once
#include <string>

namespace qel {

/// What scripts can name, for their authors: each class with its base, its data and its methods.
/// Those that a script can replace have a star, and the name that it replaces them by.
std::string ScriptNames();

} // namespace qel
