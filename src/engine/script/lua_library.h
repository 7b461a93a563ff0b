#pragma once
#include "engine/script/lua_context.h"

/// Lua's own library, as far as scripts get it: no files, no system, and nothing that runs for
/// years where no steps are counted.
namespace lua {

void openLibrary(lua_State* state);
/// Puts `find`, `match`, `gmatch` and `gsub` of our own into `string`.
void openPatterns(lua_State* state);

/// What one call of the library does, which the interpreter does not see.
class Steps {
public:
    explicit Steps(lua_State* state) : state_(state) { checkBudget(state); }
    void count(size_t more = 1)
    {
        if ((count_ += more) > most)
            luaL_error(state_, "this takes too many steps");
    }

private:
    static constexpr size_t most = 10'000'000;

    lua_State* state_;
    size_t count_ = 0;
};

} // namespace lua
