#pragma once
#include "engine/script/lua_context.h"

namespace lua {

/// A global name that no script has defined is looked up among the namespaces and classes of the
/// client: `TQ`, then `TQ.SignModule`, then its static members.
void openClasses(lua_State* state);

/// Where the metatable of such a class or namespace has its name.
constexpr const char* classKey = "__class";

} // namespace lua
