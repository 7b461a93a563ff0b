#pragma once
#include "engine/object.h"

/// Gives each empty reference of the component a plain element of its type, one below the other,
/// so that a screen works from its class alone. Members of `plainElementsFrom()` and of the classes
/// below it are left as they are.
void addPlainElements(Component& component);
