#pragma once
#include "engine/script/lua_context.h"

namespace lua {

/// A global name that no script has defined is looked up among the namespaces and classes of the
/// client: `TQ`, then `TQ.SignModule`, then its static members.
void openClasses(lua_State* state);

} // namespace lua
