#pragma once
#include "engine/script/lua_context.h"

/// Values on their way between the client and Lua. Numbers, flags and texts become Lua's own;
/// everything else is handed over as a view (engine/script/lua_view.h).
namespace lua {

void push(lua_State* state, const Any& value);
/// Throws ScriptError for a table that is too deep or too large.
Any pull(lua_State* state, int index);
/// All from there to the top of the stack, as arguments: what the script holds for the client stays
/// where it is.
AnyList pullFrom(lua_State* state, int first);

/// Keeps a table or function of the script for native code.
class Held {
public:
    Held(lua_State* state, int index);
    ~Held();
    Held(const Held&) = delete;
    /// Throws Gone if the interpreter has gone.
    lua_State* push() const;

private:
    lua_State* main_;
    std::shared_ptr<bool> alive_;
    int reference_;
};

/// Calls the function below its `arguments` on the stack and answers its first result. Throws
/// ScriptError, or the native exception that came through.
Any call(lua_State* state, int arguments);
/// The same with more of them. What the script changes in a record among those reaches the caller.
Any call(lua_State* state, int arguments, std::span<Any> more);

/// Makes the failures of native code known.
void openFailures(lua_State* state);

} // namespace lua
