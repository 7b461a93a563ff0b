/*
 * Describes Component, and the Ref to one, to the engine's reflection.
 */
#include "engine/component.h"

DESCRIBE(Component);
DESCRIBE(Ref<Component>);
