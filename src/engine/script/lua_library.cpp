/*
 * Opens a chosen part of Lua's standard library in a state and then takes away or wraps what could
 * run for long without the interpreter counting it. Each wrapper is a closure that keeps the
 * function it replaces as its upvalue, checks the arguments first and then calls that function
 * with the same ones. Order matters: a wrapper takes whatever stands in the library's table at
 * that moment, so the libraries have to be open before.
 */
#include "engine/script/lua_library.h"

namespace lua {
namespace {

/// Without finalizers: those run where no steps are counted.
int setMetatable(lua_State* state)
{
    // Exactly two slots, because the positions below are fixed: a missing metatable becomes nil
    // and further arguments are dropped.
    lua_settop(state, 2);
    if (lua_istable(state, 2)) {
        lua_pushliteral(state, "__gc");
        // Raw, so that no `__index` of the metatable can answer instead. Even `false` is refused,
        // since Lua marks an object for finalizing by the mere presence of the field when the
        // metatable is set.
        if (lua_rawget(state, 2) != LUA_TNIL)
            return luaL_error(state, "scripts have no finalizers");
        lua_settop(state, 2);
    }
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, 2, 1);
    return 1;
}

lua_Integer lengthOf(lua_State* state)
{
    return lua_isnone(state, 1) ? 0 : luaL_len(state, 1);
}

/// The steps between two arguments; without them, those of the whole table.
template <int first, int last>
lua_Integer rangeOf(lua_State* state)
{
    lua_Integer begin = luaL_optinteger(state, first, 1);
    lua_Integer end =
        lua_isnoneornil(state, last) ? lengthOf(state) : luaL_checkinteger(state, last);
    // Subtracted without a sign, as the smallest begin and the largest end would overflow a signed
    // number; that difference is capped. From 1 to 10 it gives 9, which is near enough for a
    // budget.
    return end < begin ? 0
                       : lua_Integer(std::min(lua_Unsigned(end) - lua_Unsigned(begin),
                                              lua_Unsigned(LUA_MAXINTEGER)));
}

lua_Integer countOf(lua_State* state)
{
    return luaL_checkinteger(state, 2);
}

/// Each coroutine begins to count its steps anew: those that start others would never be stopped.
lua_Integer uncounted(lua_State*)
{
    return 0;
}

/// Asks first how long it will take; the function of the library is the upvalue.
template <lua_Integer (*stepsOf)(lua_State*)>
int bounded(lua_State* state)
{
    // A negative count costs nothing and is left to the original function. The error for too many
    // steps comes before any work is done.
    Steps(state).count(size_t(std::max<lua_Integer>(stepsOf(state), 0)));
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, lua_gettop(state) - 1, LUA_MULTRET);
    return lua_gettop(state);
}

void boundLibrary(lua_State* state)
{
    struct {
        const char *library, *name;
        lua_CFunction bounded;
    } all[] = {{LUA_STRLIBNAME, "rep", bounded<countOf>},
               {LUA_TABLIBNAME, "move", bounded<rangeOf<2, 3>>},
               {LUA_TABLIBNAME, "concat", bounded<rangeOf<3, 4>>},
               {LUA_TABLIBNAME, "insert", bounded<lengthOf>},
               {LUA_TABLIBNAME, "remove", bounded<lengthOf>},
               {LUA_TABLIBNAME, "sort", bounded<lengthOf>},
               {LUA_COLIBNAME, "create", bounded<uncounted>},
               {LUA_COLIBNAME, "wrap", bounded<uncounted>}};
    for (auto& [library, name, function] : all) {
        lua_getglobal(state, library);
        lua_getfield(state, -1, name);
        lua_pushcclosure(state, function, 1);
        lua_setfield(state, -2, name);
        lua_pop(state, 1);
    }
}

} // namespace

void openLibrary(lua_State* state)
{
    const luaL_Reg libraries[] = {
        {LUA_GNAME, luaopen_base},       {LUA_STRLIBNAME, luaopen_string},
        {LUA_TABLIBNAME, luaopen_table}, {LUA_MATHLIBNAME, luaopen_math},
        {LUA_UTF8LIBNAME, luaopen_utf8}, {LUA_COLIBNAME, luaopen_coroutine}};
    for (auto& [name, open] : libraries) {
        // Sets the global as well and leaves the module on the stack, hence the pop.
        luaL_requiref(state, name, open, 1);
        lua_pop(state, 1);
    }
    for (auto name : {"dofile", "loadfile", "load", "collectgarbage", "print"}) {
        lua_pushnil(state);
        lua_setglobal(state, name);
    }
    lua_getglobal(state, "setmetatable");
    lua_pushcclosure(state, setMetatable, 1);
    lua_setglobal(state, "setmetatable");
    lua_getglobal(state, LUA_STRLIBNAME);
    lua_pushnil(state);
    lua_setfield(state, -2, "dump");
    lua_pop(state, 1);
    boundLibrary(state);
    openPatterns(state);
}

} // namespace lua
