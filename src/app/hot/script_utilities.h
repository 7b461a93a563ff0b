#pragma once

namespace qel {

/// Lets scripts call what C++ has as functions of namespaces: `XTools.Utility.ToMb(size)`. Those
/// for files and raw memory stay out of their reach.
void registerScriptUtilities();

} // namespace qel
