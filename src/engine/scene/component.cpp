/*
 * Places the type descriptions of Component and Ref<Component> in one source file.
 */
#include "engine/scene/component.h"

DESCRIBE(Component);
DESCRIBE(Ref<Component>);
