/*
 * Carries calls from scripts into reflected C++ methods. A pushed closure keeps the overload list
 * and the object or class it was read from; when a script calls it, callBest picks an overload for
 * the arguments and checks the object, and callWith runs it and pushes the answers. Errors are
 * thrown as ScriptError, which the native<> wrapper turns into Lua errors. Apart from that, plain
 * values get a `__call`, so that they can stand where a script expects a method.
 */
#include "engine/script/lua_calls.h"

#include "engine/reflection/passing.h"
#include "engine/script/lua_view.h"
#include "engine/text/text.h"

namespace lua {
namespace {

const members::Overloads& methodsOfCall(lua_State* state)
{
    return *static_cast<const members::Overloads*>(lua_touserdata(state, lua_upvalueindex(1)));
}

int callOnObject(lua_State* state)
{
    auto view = testView(state, 1);
    const Type* type = nullptr;
    void* self = view ? (*view)->resolve(type) : nullptr;
    if (!self)
        throw ScriptError(filled("{0} is called on {1}; it takes an object before the \":\"",
                                 methodsOfCall(state).name,
                                 view ? "an object that is gone" : luaL_typename(state, 1)));
    (*view)->leaveTwin();
    return callBest(state, methodsOfCall(state), self, type, pullFrom(state, 2));
}

/// `object:method()` works, too: a manager may be one object for scripts and none in C++.
int callStatic(lua_State* state)
{
    // Upvalue 2 is the class the function was read from. `Class:method(5)` arrives as (Class, 5)
    // and is read from 2; `Class.method(5)` arrives as (5) and is read from 1.
    bool isOnObject = lua_gettop(state) > 0 && lua_rawequal(state, 1, lua_upvalueindex(2));
    return callBest(state, methodsOfCall(state), nullptr, nullptr,
                    pullFrom(state, isOnObject ? 2 : 1));
}

void pushCall(lua_State* state, const members::Overloads& methods, lua_CFunction call)
{
    lua_pushlightuserdata(state, const_cast<members::Overloads*>(&methods));
    lua_pushvalue(state, 1);
    lua_pushcclosure(state, call, 2);
}

} // namespace

/// In the constructor of a component, which has no object yet.
static void checkFinished(void* self, const Type& type, std::string_view method)
{
    auto part =
        type.is(typeOf<Component>()) ? castObject(self, type, typeOf<Component>()) : nullptr;
    if (part && !static_cast<Component*>(part)->instanceId())
        throw ScriptError(filled("{0}: the {1} has no object yet", method, type.shortName()));
}

int callWith(lua_State* state, const Method& method, void* self, AnyList args)
{
    // The arguments are the topmost values, so this is computed before args shrinks or results are
    // pushed: with a top of 3 and two arguments, first is 2.
    int first = lua_gettop(state) - int(args.size()) + 1;
    size_t given = args.size(), taken = method.parameters.size();
    if (taken == 0 || &method.parameters.back()->type() != &typeOf<MoreArguments>()) {
        // Surplus nils at the end are forgiven, surplus values are not: for one parameter `f(1,
        // nil)` passes and `f(1, nil, 2)` fails.
        while (args.size() > taken && args.back().isNone())
            args.pop_back();
        if (args.size() > taken)
            throw ScriptError(
                filled("{0} takes {1} arguments, not {2}", method.name, taken, args.size()));
        args.resize(taken); // what is left out is nil
    }
    Any result = reflection::callInPlace(method, self, args);
    push(state, result);
    int results = 1;
    for (size_t i = 0; i < taken; ++i) {
        if (!method.parameters[i]->isAnswer())
            continue;
        ++results;
        // A view the script passed is answered as that same value, anything else is pushed anew
        // from args. The test against given matters for padded arguments: with one given, first +
        // 1 already holds the result.
        if (auto view = i < given ? testView(state, first + int(i)) : nullptr) {
            (*view)->touch();
            lua_pushvalue(state, first + int(i));
        } else {
            push(state, args[i]);
        }
    }
    reflection::keepFor(result, std::move(args));
    return results;
}

int callBest(lua_State* state, const members::Overloads& methods, void* self, const Type* type,
             AnyList args)
{
    auto& method = methods.choose(args);
    self = self && !method.isStatic ? castObject(self, *type, *method.owner) : nullptr;
    if (!method.isStatic && !self)
        throw ScriptError(filled("{0} is called with another object", method.name));
    if (self)
        checkFinished(self, *method.owner, method.name);
    return callWith(state, method, self, std::move(args));
}

void pushMethod(lua_State* state, const members::Overloads& methods)
{
    bool isStatic = std::ranges::all_of(methods.all, &Method::isStatic);
    pushCall(state, methods, isStatic ? native<callStatic> : native<callOnObject>);
}

void pushStaticMethod(lua_State* state, const members::Overloads& methods)
{
    pushCall(state, methods, native<callStatic>);
}

int callPlainValue(lua_State* state)
{
    lua_Debug info;
    lua_getstack(state, 0, &info);
    lua_getinfo(state, "n", &info);
    bool isMethod = std::string_view(info.namewhat) == "method";
    // `object:count()` with a count of 7 arrives as (7, object). Cutting the stack to 1 answers
    // the 7; an argument more makes the top 3 and ends in the error.
    if (isMethod && lua_gettop(state) == 2 && testView(state, 2))
        return lua_settop(state, 1), 1;
    return luaL_error(state, "attempt to call a %s value (%s '%s')", luaL_typename(state, 1),
                      info.namewhat, info.name ? info.name : "?");
}

void openPlainCalls(lua_State* state)
{
    // Numbers, booleans and nil have one metatable per type in Lua, so setting it on a sample
    // serves all values of that type.
    lua_pushinteger(state, 0);
    lua_pushboolean(state, false);
    lua_pushnil(state);
    for (int i = 0; i < 3; ++i) {
        lua_newtable(state);
        lua_pushcfunction(state, callPlainValue);
        lua_setfield(state, -2, "__call");
        lua_pushboolean(state, false);
        lua_setfield(state, -2, "__metatable");
        lua_setmetatable(state, -2);
        lua_pop(state, 1);
    }
    lua_pushliteral(state, "");
    // Strings already share a metatable from the string library; it is added to, since a new one
    // would lose `text:upper()`.
    lua_getmetatable(state, -1);
    lua_pushcfunction(state, callPlainValue);
    lua_setfield(state, -2, "__call");
    lua_pop(state, 2);
}

} // namespace lua
