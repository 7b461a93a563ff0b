/*
 * Makes the client's namespaces, classes and enumerations readable as nested Lua tables. Nothing
 * is registered ahead: openClasses hooks reads of missing globals, and lookUp answers a name with
 * a script type, a static member or a new proxy table that carries the dotted name so far. The
 * proxies stay empty, so reading, writing and calling them come to lookUp, setStatic and
 * construct, which work from that name.
 */
#include "engine/script/lua_classes.h"

#include "engine/script/lua_calls.h"
#include "engine/script/lua_view.h"
#include "engine/text/text.h"

namespace lua {

static void pushNames(lua_State* state, const std::string& name);

namespace {

/// A static member of a class, or the value of an enumeration. False if there is none.
bool pushStatic(lua_State* state, const std::string& className, const std::string& name)
{
    auto type = members::type(className);
    // A type may be found by a name other than its own; then its fields don't count here.
    auto field = type && type->name == className ? type->field(name) : nullptr;
    if (field && field->fixed)
        pushStaticMember(state, *field);
    else if (auto methods = members::staticMethods(className, name))
        methods->isGetter() ? push(state, members::call(*methods, typeOf<void>(), nullptr, {}))
                            : pushStaticMethod(state, *methods);
    else if (auto value =
                 type && type->enumeration ? enumValue(type->enumeration(), name) : std::nullopt)
        push(state, *value);
    else
        return false;
    return true;
}

/// Whether a type of the scripts has that name, or stands inside of it.
bool isScriptName(const Context& context, std::string_view name)
{
    return std::ranges::any_of(context.types, [&](auto type) {
        std::string_view full = type->fullName;
        // The match must end at a dot: `Hot.NetProto` leads to `Hot.NetProto.GuildVo`, while
        // `Hot.Net` does not.
        return full.starts_with(name) && (full.size() == name.size() || full[name.size()] == '.');
    });
}

/// A class or a namespace: the global `TQ`, then `TQ.SignModule`, then its static members.
int lookUp(lua_State* state)
{
    auto& context = Context::of(state);
    std::string name = luaL_checkstring(state, 2);
    // The closure of the global table holds nil here, so a first name stays bare.
    if (lua_isstring(state, lua_upvalueindex(1)))
        name = std::string(lua_tostring(state, lua_upvalueindex(1))) + "." + name;
    for (ScriptType* type : context.types)
        if (type->fullName == name)
            return lua_rawgetp(state, LUA_REGISTRYINDEX, type), 1;

    // `TQ.SignModule.Count` splits into `TQ.SignModule` and `Count`. A name without a dot gives an
    // outer as long as itself, and no static member is sought.
    std::string outer = name.substr(0, name.rfind('.'));
    if (outer.size() < name.size() && pushStatic(state, outer, name.substr(outer.size() + 1)))
        return 1;
    if (!members::isName(name) && !isScriptName(context, name))
        return 0;
    pushNames(state, name);
    return 1;
}

/// A function that takes the place of the client's own does so for as long as the scripts live.
void replaceStatic(Context& context, const Field& field, const Any& given)
{
    // The old function is read before it is overwritten. emplace keeps the first one, so replacing
    // a member twice still leaves the client's own for release() to put back.
    Any own = field.type().function ? field.get(nullptr) : Any();
    setValue(field.type(), field.writableAt(nullptr), given, field.name);
    if (field.type().function)
        context.replaced.emplace(&field, std::move(own));
}

/// Writes a static member.
int setStatic(lua_State* state)
{
    std::string className = lua_tostring(state, lua_upvalueindex(1));
    std::string_view name = luaL_checkstring(state, 2);
    Any given = pull(state, 3);
    auto type = members::type(className);
    auto field = type ? type->field(name) : nullptr;
    // A setter method goes before a plain field.
    if (auto setters = members::staticMethods(className, hotfix::setterOf(name)))
        callBest(state, *setters, nullptr, nullptr, {given});
    else if (field && field->fixed)
        replaceStatic(Context::of(state), *field, given);
    else
        throw ScriptError(filled("{0} has no static {1}", className, name));
    return 0;
}

/// `TQ.HotLauncher(config, "hot.Fan")` makes a new object; a record takes a table of its fields, or
/// nothing.
int construct(lua_State* state)
{
    std::string name = lua_tostring(state, lua_upvalueindex(1));
    AnyList args = pullFrom(state, 2);
    auto type = members::type(name);
    if (type && type->is(typeOf<Component>()))
        throw ScriptError(filled("{0} is made as a part of an object: object:add(\"{0}\")", name));
    // For a type that can be built and copied, no argument or a single table makes a record, and
    // its constructors are not asked. Two arguments or a plain value go to the constructors.
    bool isTable = args.empty() || args[0].get<AnyMap>() || args[0].get<AnyList>();
    bool isRecord = type && type->construct && type->copy && args.size() < 2 && isTable;
    auto constructors = isRecord ? nullptr : members::constructors(name);
    if (constructors)
        return callBest(state, *constructors, nullptr, nullptr, std::move(args));
    if (!isRecord)
        throw ScriptError(filled("{0} can't be made so", name));
    Any made = Any::make(*type);
    if (!args.empty())
        setValue(*type, made.data(), args[0], name);
    push(state, made);
    return 1;
}

} // namespace

static void pushNames(lua_State* state, const std::string& name)
{
    lua_newtable(state);
    lua_newtable(state);
    const luaL_Reg functions[] = {{"__call", native<construct>},
                                  {"__newindex", native<setStatic>},
                                  {"__index", native<lookUp>}};
    for (auto& [key, function] : functions) {
        // Each closure gets the name as its upvalue 1, which is all it knows of the class.
        lua_pushlstring(state, name.data(), name.size());
        lua_pushcclosure(state, function, 1);
        lua_setfield(state, -2, key);
    }
    lua_pushlstring(state, name.data(), name.size());
    lua_setfield(state, -2, classKey);
    lua_setmetatable(state, -2);
}

void openClasses(lua_State* state)
{
    // Only reads are hooked: without a `__newindex`, a script defines globals as usual, and what
    // it has defined hides the client's name.
    lua_pushglobaltable(state);
    lua_newtable(state);
    lua_pushnil(state);
    lua_pushcclosure(state, native<lookUp>, 1);
    lua_setfield(state, -2, "__index");
    lua_setmetatable(state, -2);
    lua_pop(state, 1);
}

} // namespace lua
