#include "engine/script/lua_values.h"

#include "engine/console.h"
#include "engine/scene/routine.h"
#include "engine/script/members.h"
#include "engine/text/text.h"

namespace lua {

static void pushNames(lua_State* state, const std::string& name);

namespace {

constexpr const char* viewName = "view";
constexpr const char* failureName = "failure";
constexpr int deepest = 100; // nested tables

using ViewPtr = std::shared_ptr<View>;

class Object final : public ScriptObject {
public:
    Object(lua_State* state, int index, ScriptType& type) : held(state, index), type_(type) {}
    ScriptType& type() const override { return type_; }
    Held held;

private:
    ScriptType& type_;
};

class Function final : public ScriptFunction {
public:
    Function(lua_State* state, int index) : held(state, index) {}
    Any call(std::span<Any> args) override { return lua::call(held.push(), 0, args); }
    Held held;
};

/// A later call could still hold, unseen, what the failed one has left on the stack.
int cleaned(lua_State* state, int status)
{
    if (status == LUA_ERRMEM)
        lua_gc(state, LUA_GCCOLLECT);
    return status;
}

int resume(lua_State* state, lua_State* main, int& results)
{
    Running running(Context::of(main));
    return cleaned(main, lua_resume(state, main, 0, &results));
}

/// Steps a coroutine of the script: a yielded number waits that many seconds, else one frame.
Routine runThread(std::shared_ptr<Held> thread)
{
    while (true) {
        lua_State* main = thread->push();
        lua_State* state = lua_tothread(main, -1);
        lua_pop(main, 1);
        int results = 0;
        int status = resume(state, main, results);
        if (status != LUA_YIELD && status != LUA_OK)
            throw ScriptError(luaL_tolstring(state, -1, nullptr));
        float wait = results > 0 && lua_isnumber(state, -1) ? float(lua_tonumber(state, -1)) : 0;
        lua_pop(state, results);
        if (status == LUA_OK)
            co_return;
        if (wait > 0)
            co_await seconds(wait);
        else
            co_await nextFrame;
    }
}

ScriptType* typeOfTable(lua_State* state, int index)
{
    if (!luaL_getmetafield(state, index, "__type"))
        return nullptr;
    auto type = static_cast<ScriptType*>(lua_touserdata(state, -1));
    lua_pop(state, 1);
    return type;
}

Any pull(lua_State* state, int index, int depth);

Any pullTable(lua_State* state, int index, int depth)
{
    if (ScriptType* type = typeOfTable(state, index))
        return std::static_pointer_cast<ScriptObject>(
            std::make_shared<Object>(state, index, *type));
    if (depth > deepest)
        throw ScriptError("a table is nested too deeply");
    luaL_checkstack(state, 4, "a table");
    AnyList list;
    AnyMap map;
    lua_Unsigned size = lua_rawlen(state, index);
    for (lua_pushnil(state); lua_next(state, index); lua_pop(state, 1)) {
        Any key = pull(state, lua_absindex(state, -2), depth + 1);
        map[key] = pull(state, lua_absindex(state, -1), depth + 1);
    }
    if (map.size() != size)
        return map;
    for (auto& [key, item] : map)
        list.push_back(item);
    return list;
}

Any pull(lua_State* state, int index, int depth)
{
    switch (lua_type(state, index)) {
    case LUA_TBOOLEAN:
        return bool(lua_toboolean(state, index));
    case LUA_TNUMBER: {
        if (!lua_isinteger(state, index))
            return lua_tonumber(state, index);
        int64_t number = lua_tointeger(state, index);
        return number == int32_t(number) ? Any(int32_t(number)) : Any(number);
    }
    case LUA_TSTRING: {
        size_t size;
        const char* text = lua_tolstring(state, index, &size);
        return std::string(text, size);
    }
    case LUA_TTABLE:
        return pullTable(state, index, depth);
    case LUA_TFUNCTION:
        return std::static_pointer_cast<ScriptFunction>(std::make_shared<Function>(state, index));
    case LUA_TTHREAD:
        return std::make_shared<Routine>(runThread(std::make_shared<Held>(state, index)));
    case LUA_TUSERDATA: {
        auto view = static_cast<ViewPtr*>(luaL_testudata(state, index, viewName));
        if (!view)
            return {};
        if (!(*view)->whole)
            return (*view)->isGone() ? Any() : (*view)->own;
        const Type* type = nullptr;
        void* value = (*view)->resolve(type);
        return value ? Any::copyOf(*type, value) : Any();
    }
    default:
        return {};
    }
}

void pushView(lua_State* state, View view)
{
    auto pointer = view.own.type().pointer;
    if (void* life = pointer && !pointer->share ? view.own.object(typeOf<Referable>()) : nullptr)
        view.life = static_cast<Referable*>(life);
    auto shared = std::make_shared<View>(std::move(view));
    new (lua_newuserdatauv(state, sizeof(ViewPtr), 0)) ViewPtr(std::move(shared));
    luaL_setmetatable(state, viewName);
}

/// Numbers, texts and pointers are copied; what the whole holds by value stays a part of it.
void pushPart(lua_State* state, const ViewPtr& whole, const Type& type, void* value,
              const Field* field, Any key)
{
    if (auto any = type.kind == Kind::Any ? static_cast<Any*>(value) : nullptr)
        return any->isNone() ? lua_pushnil(state)
                             : pushPart(state, whole, any->type(), any->data(), field, key);
    bool part = type.list || type.map || type.kind == Kind::Object || !type.copy;
    if (type.pointer && !type.pointer->get(value))
        lua_pushnil(state);
    else if (type.text)
        push(state, type.text(value));
    else if (part)
        pushView(state, {{}, {}, whole, field, std::move(key)});
    else
        push(state, Any::copyOf(type, value));
}

const ViewPtr& viewAt(lua_State* state, int index)
{
    return *static_cast<ViewPtr*>(luaL_checkudata(state, index, viewName));
}

void* resolved(lua_State* state, int index, const Type*& type)
{
    void* value = viewAt(state, index)->resolve(type);
    if (!value)
        throw ScriptError("the object is gone");
    return value;
}

AnyList arguments(lua_State* state, int first)
{
    AnyList args;
    for (int index = first; index <= lua_gettop(state); ++index)
        args.push_back(lua::pull(state, index));
    return args;
}

/// The view of a record that the script holds itself; else null.
ViewPtr* recordAt(lua_State* state, int index)
{
    auto view = static_cast<ViewPtr*>(luaL_testudata(state, index, viewName));
    auto kind = view ? (*view)->own.kind() : Kind::None;
    return kind == Kind::Object || kind == Kind::Other ? view : nullptr;
}

/// Answers the result, and then what the method left in its arguments. Those are on top of the
/// stack.
int callWith(lua_State* state, const Method& method, void* self, AnyList args)
{
    int first = lua_gettop(state) - int(args.size()) + 1;
    size_t given = args.size();
    args.resize(std::max(given, method.parameters.size())); // what is left out is nil
    Any result = callFitted(method, self, args);
    for (size_t i = 0; i < given; ++i)
        if (auto record = recordAt(state, first + int(i)))
            if (&(*record)->own.type() == &args[i].type())
                (*record)->own = args[i];
    push(state, result);
    int results = 1;
    for (size_t i = 0; i < method.parameters.size(); ++i)
        if (method.outs >> i & 1) {
            push(state, args[i]);
            ++results;
        }
    return results;
}

/// `self` and `type` are none where the call names only a class.
int callBest(lua_State* state, const members::Overloads& methods, void* self, const Type* type,
             AnyList args)
{
    auto& method = methods.choose(args);
    if (!method.isStatic)
        self = self ? castObject(self, *type, *method.owner) : nullptr;
    if (!method.isStatic && !self)
        throw ScriptError(filled("{0} is called with another object", method.name));
    return callWith(state, method, self, std::move(args));
}

const members::Overloads& methodsAt(lua_State* state)
{
    return *static_cast<const members::Overloads*>(lua_touserdata(state, lua_upvalueindex(1)));
}

int callMethod(lua_State* state)
{
    const Type* type = nullptr;
    void* self = resolved(state, 1, type);
    return callBest(state, methodsAt(state), self, type, arguments(state, 2));
}

/// `object:method()` works, too: a manager may be one object for scripts and none in C++.
int callStatic(lua_State* state)
{
    bool isOnObject = lua_gettop(state) > 0 && lua_rawequal(state, 1, lua_upvalueindex(2));
    return callBest(state, methodsAt(state), nullptr, nullptr,
                    arguments(state, isOnObject ? 2 : 1));
}

/// The object or class that has it is at 1 on the stack.
void pushMethod(lua_State* state, const members::Overloads& methods, lua_CFunction call)
{
    lua_pushlightuserdata(state, const_cast<members::Overloads*>(&methods));
    lua_pushvalue(state, 1);
    lua_pushcclosure(state, call, 2);
}

/// A value that is called as a method is the one that the "method" has answered: `object:count()`
/// and `object.count` are the same, whether the client computes the count or only keeps it.
int callValue(lua_State* state)
{
    lua_Debug info;
    lua_getstack(state, 0, &info);
    lua_getinfo(state, "n", &info);
    bool isMethod = std::string_view(info.namewhat) == "method";
    if (isMethod && lua_gettop(state) == 2 && luaL_testudata(state, 2, viewName))
        return lua_settop(state, 1), 1;
    return luaL_error(state, "attempt to call a %s value (%s '%s')", luaL_typename(state, 1),
                      info.namewhat, info.name ? info.name : "?");
}

/// Calls a function that native code handed over.
int callFunction(lua_State* state)
{
    const Type* type = nullptr;
    void* function = viewAt(state, 1)->resolve(type);
    if (!function || !type->function)
        return callValue(state);
    return callWith(state, type->function->call, function, arguments(state, 2));
}

/// "name_lang" is the member `lang` of the text `name`.
Any partOfText(const Type& type, void* value, std::string_view name)
{
    auto line = std::min(name.rfind('_'), name.size());
    auto text = type.field(name.substr(0, line));
    if (!text || !text->type().text)
        return {};
    auto part = text->type().field(name.substr(std::min(line + 1, name.size())));
    return part ? part->get(text->at(castObject(value, type, *text->owner))) : Any();
}

int getPart(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    auto& whole = viewAt(state, 1);
    if (type->list && lua_isinteger(state, 2)) {
        auto index = size_t(lua_tointeger(state, 2) - 1);
        if (index >= type->list->size(value))
            return 0;
        pushPart(state, whole, type->element(), type->list->at(value, index), nullptr,
                 int64_t(index));
        return 1;
    }
    if (type->map) {
        Any key = fittedTo(type->key(), lua::pull(state, 2), type->name);
        void* item = type->map->find(value, type->key().kind == Kind::Any ? &key : key.data());
        if (!item)
            return 0;
        pushPart(state, whole, type->element(), item, nullptr, key);
        return 1;
    }
    std::string_view name = luaL_checkstring(state, 2);
    if (auto field = type->field(name)) {
        void* object = castObject(value, *type, *field->owner);
        pushPart(state, whole, field->type(), field->at(object), field, {});
    } else if (auto methods = members::methods(*type, value, name)) {
        if (methods->isGetter())
            return callBest(state, *methods, value, type, {});
        bool isStatic = std::ranges::all_of(methods->all, &Method::isStatic);
        pushMethod(state, *methods, isStatic ? native<callStatic> : native<callMethod>);
    } else if (Any part = partOfText(*type, value, name); !part.isNone()) {
        push(state, part);
    } else {
        throw ScriptError(filled("{0} has no {1}", type->name, name));
    }
    return 1;
}

void setValue(const Type& type, void* target, const Any& value, std::string_view where)
{
    if (!adapt(type, target, value))
        throw ScriptError(filled("{0} takes {1}, not {2}", where, type.name, value.type().name));
}

int setPart(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    Any given = lua::pull(state, 3);
    if (type->list) {
        auto index = size_t(luaL_checkinteger(state, 2) - 1);
        size_t size = type->list->size(value);
        if (index > size)
            throw ScriptError(filled("the list ends at {0}", size));
        if (index == size)
            type->list->resize(value, size + 1);
        setValue(type->element(), type->list->at(value, index), given, type->name);
    } else if (type->map) {
        Any key = fittedTo(type->key(), lua::pull(state, 2), type->name);
        bool fresh;
        const void* at = type->key().kind == Kind::Any ? &key : key.data();
        setValue(type->element(), type->map->insert(value, at, fresh), given, type->name);
    } else if (std::string_view name = luaL_checkstring(state, 2);
               !members::write(*type, value, name, given)) {
        throw ScriptError(filled("{0} has no {1}", type->name, name));
    }
    return 0;
}

int size(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    lua_pushinteger(state, type->list  ? lua_Integer(type->list->size(value))
                           : type->map ? lua_Integer(type->map->size(value))
                                       : 0);
    return 1;
}

/// Steps through the keys that `pairs` has noted.
int nextPart(lua_State* state)
{
    lua_Integer index = lua_tointeger(state, lua_upvalueindex(2)) + 1;
    lua_pushinteger(state, index);
    lua_replace(state, lua_upvalueindex(2));
    if (lua_rawgeti(state, lua_upvalueindex(1), index) == LUA_TNIL)
        return 1;
    lua_pushvalue(state, -1);
    lua_gettable(state, 1);
    return 2;
}

/// Lists and maps in their own order; they may change meanwhile.
int pairs(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    lua_newtable(state);
    lua_Integer count = 0;
    auto note = [&](const Any& key) {
        push(state, key);
        lua_rawseti(state, -2, ++count);
    };
    if (type->map)
        type->map->each(value,
                        [&](const void* key, void*) { note(Any::copyOf(type->key(), key)); });
    for (size_t i = 1; type->list && i <= type->list->size(value); ++i)
        note(int64_t(i));
    lua_pushinteger(state, 0);
    lua_pushcclosure(state, native<nextPart>, 2);
    lua_pushvalue(state, 1);
    return 2;
}

int equal(lua_State* state)
{
    const Type *a = nullptr, *b = nullptr;
    lua_pushboolean(state, viewAt(state, 1)->resolve(a) == viewAt(state, 2)->resolve(b));
    return 1;
}

int describe(lua_State* state)
{
    const Type* type = nullptr;
    std::string_view text = viewAt(state, 1)->resolve(type) ? type->name : "gone";
    lua_pushlstring(state, text.data(), text.size());
    return 1;
}

int dropView(lua_State* state)
{
    viewAt(state, 1).~ViewPtr();
    return 0;
}

/// A static member of a class, or the value of an enumeration. False if there is none.
bool pushStatic(lua_State* state, const std::string& className, const std::string& name)
{
    auto type = members::type(className);
    auto field = type && type->name == className ? type->field(name) : nullptr;
    if (field && field->fixed)
        push(state, field->get(nullptr));
    else if (auto methods = members::staticMethods(className, name))
        pushMethod(state, *methods, native<callStatic>);
    else if (auto value =
                 type && type->enumeration ? enumValue(type->enumeration(), name) : std::nullopt)
        push(state, *value);
    else
        return false;
    return true;
}

/// A class or a namespace: the global `TQ`, then `TQ.SignModule`, then its static members.
int lookUp(lua_State* state)
{
    auto& context = Context::of(state);
    std::string name = luaL_checkstring(state, 2);
    if (lua_isstring(state, lua_upvalueindex(1)))
        name = std::string(lua_tostring(state, lua_upvalueindex(1))) + "." + name;
    for (ScriptType* type : context.types)
        if (type->fullName == name)
            return lua_rawgetp(state, LUA_REGISTRYINDEX, type), 1;

    std::string outer = name.substr(0, name.rfind('.'));
    if (outer.size() < name.size() && pushStatic(state, outer, name.substr(outer.size() + 1)))
        return 1;
    auto beginsSo = [&](std::string_view full) {
        return full.starts_with(name) && (full.size() == name.size() || full[name.size()] == '.');
    };
    if (!members::isName(name) &&
        std::ranges::none_of(context.types, [&](auto type) { return beginsSo(type->fullName); }))
        return 0;
    pushNames(state, name);
    return 1;
}

/// A function that takes the place of the client's own does so for as long as the scripts live.
void replaceStatic(Context& context, const Field& field, const Any& given)
{
    Any own = field.type().function ? field.get(nullptr) : Any();
    setValue(field.type(), field.fixed, given, field.name);
    if (field.type().function)
        context.replaced.emplace(&field, std::move(own));
}

/// Writes a static member.
int setStatic(lua_State* state)
{
    std::string className = lua_tostring(state, lua_upvalueindex(1));
    std::string_view name = luaL_checkstring(state, 2);
    Any given = lua::pull(state, 3);
    auto type = members::type(className);
    auto field = type ? type->field(name) : nullptr;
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
    AnyList args = arguments(state, 2);
    auto type = members::type(name);
    bool isRecord = type && type->construct && type->copy && args.size() < 2 &&
                    (args.empty() || args[0].type().map);
    auto constructors = isRecord ? nullptr : members::constructors(name);
    if (constructors)
        return callBest(state, *constructors, nullptr, nullptr, std::move(args));
    if (!isRecord)
        throw ScriptError(filled("{0} can't be made so", name));
    Any made = Any::make(*type);
    if (!args.empty() && args[0].type().map->size(args[0].data()) > 0)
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
        lua_pushlstring(state, name.data(), name.size());
        lua_pushcclosure(state, function, 1);
        lua_setfield(state, -2, key);
    }
    lua_setmetatable(state, -2);
}

void* View::resolve(const Type*& type) const
{
    void* value;
    if (isGone())
        return nullptr;
    if (!whole) {
        type = &own.type();
        value = const_cast<void*>(own.data());
    } else {
        const Type* outer = nullptr;
        void* around = whole->resolve(outer);
        if (!around)
            return nullptr;
        if (field) {
            value = field->at(castObject(around, *outer, *field->owner));
            type = &field->type();
        } else if (outer->list) {
            auto index = size_t(key.number<int64_t>());
            value = index < outer->list->size(around) ? outer->list->at(around, index) : nullptr;
            type = &outer->element();
        } else {
            value =
                outer->map
                    ? outer->map->find(around, outer->key().kind == Kind::Any ? &key : key.data())
                    : nullptr;
            type = outer->map ? &outer->element() : outer;
        }
    }
    return objectBehind(value, type);
}

void push(lua_State* state, const Any& value)
{
    luaL_checkstack(state, 4, "a value");
    switch (value.kind()) {
    case Kind::None:
        return lua_pushnil(state);
    case Kind::Bool:
        return lua_pushboolean(state, *value.get<bool>());
    case Kind::Float:
    case Kind::Double:
        return lua_pushnumber(state, value.number<double>());
    case Kind::Text: {
        auto& text = *value.get<std::string>();
        lua_pushlstring(state, text.data(), text.size());
        return;
    }
    default:
        break;
    }
    if (value.type().isNumber() || value.kind() == Kind::Enum)
        return lua_pushinteger(state, value.number<int64_t>());
    if (value.type().pointer && !value.type().pointer->get(value.data()))
        return lua_pushnil(state);
    if (auto object = value.as<ScriptObject>()) {
        if (auto own = cast<Object>(object))
            return lua_xmove(own->held.push(), state, 1);
    } else if (auto function = value.as<ScriptFunction>()) {
        if (auto own = cast<Function>(function))
            return lua_xmove(own->held.push(), state, 1);
    }
    pushView(state, {value, {}, nullptr, nullptr, {}});
}

Any pull(lua_State* state, int index)
{
    return pull(state, lua_absindex(state, index), 0);
}

Held::Held(lua_State* state, int index)
    : main_(Context::of(state).main), alive_(Context::of(state).alive)
{
    lua_pushvalue(state, index);
    reference_ = luaL_ref(state, LUA_REGISTRYINDEX);
}

Held::~Held()
{
    if (*alive_)
        luaL_unref(main_, LUA_REGISTRYINDEX, reference_);
}

lua_State* Held::push() const
{
    if (!*alive_) // what they had registered ends by this
        throw Gone("the scripts were released", nullptr);
    luaL_checkstack(main_, 4, "a held value");
    lua_rawgeti(main_, LUA_REGISTRYINDEX, reference_);
    return main_;
}

int asError(lua_State* state, std::exception_ptr exception)
{
    new (lua_newuserdatauv(state, sizeof(std::exception_ptr), 0)) std::exception_ptr(exception);
    exception = nullptr;
    luaL_setmetatable(state, failureName);
    return lua_error(state);
}

static int dropFailure(lua_State* state)
{
    using Pointer = std::exception_ptr;
    static_cast<Pointer*>(lua_touserdata(state, 1))->~Pointer();
    return 0;
}

static int describeFailure(lua_State* state)
{
    try {
        std::rethrow_exception(*static_cast<std::exception_ptr*>(lua_touserdata(state, 1)));
    } catch (const std::exception& error) {
        lua_pushstring(state, error.what());
    }
    return 1;
}

/// Native exceptions pass through a script as they are, so the log tells once where it called.
static void reportPlace(lua_State* state, const std::exception_ptr& failure)
{
    auto& reported = Context::of(state).reported;
    if (reported == failure)
        return;
    reported = failure;
    luaL_tolstring(state, 1, nullptr);
    luaL_traceback(state, state, lua_tostring(state, -1), 1);
    console::warning("{0}", lua_tostring(state, -1));
    lua_pop(state, 2);
}

static int withPlace(lua_State* state)
{
    if (lua_isstring(state, 1))
        luaL_traceback(state, state, lua_tostring(state, 1), 1);
    else if (void* failure = luaL_testudata(state, 1, failureName))
        reportPlace(state, *static_cast<std::exception_ptr*>(failure));
    return 1;
}

Any call(lua_State* state, int arguments)
{
    int handler = lua_gettop(state) - arguments;
    lua_pushcfunction(state, withPlace);
    lua_insert(state, handler);
    int status;
    {
        Running running(Context::of(state));
        status = cleaned(state, lua_pcall(state, arguments, 1, handler));
    }
    lua_remove(state, handler);

    struct Pop {
        lua_State* state;
        ~Pop() { lua_pop(state, 1); }
    } pop{state};
    if (status == LUA_OK)
        return pull(state, -1);
    if (auto failure = static_cast<std::exception_ptr*>(luaL_testudata(state, -1, failureName)))
        std::rethrow_exception(*failure);
    const char* text = lua_tostring(state, -1);
    throw ScriptError(text ? text : "a script failed");
}

Any call(lua_State* state, int arguments, std::span<Any> more)
{
    luaL_checkstack(state, int(more.size()) + 4, "arguments");
    std::vector<std::pair<Any*, ViewPtr>> records;
    for (auto& one : more) {
        push(state, one);
        if (auto record = recordAt(state, -1))
            records.emplace_back(&one, *record);
    }
    Any result = call(state, arguments + int(more.size()));
    for (auto& [one, record] : records)
        *one = record->own;
    return result;
}

/// Lets plain values be called as methods.
static void openCalls(lua_State* state)
{
    lua_pushinteger(state, 0);
    lua_pushboolean(state, false);
    lua_pushnil(state);
    for (int i = 0; i < 3; ++i) {
        lua_newtable(state);
        lua_pushcfunction(state, callValue);
        lua_setfield(state, -2, "__call");
        lua_pushboolean(state, false);
        lua_setfield(state, -2, "__metatable");
        lua_setmetatable(state, -2);
        lua_pop(state, 1);
    }
    lua_pushliteral(state, "");
    lua_getmetatable(state, -1);
    lua_pushcfunction(state, callValue);
    lua_setfield(state, -2, "__call");
    lua_pop(state, 2);
}

void openValues(lua_State* state)
{
    const luaL_Reg view[] = {{"__index", native<getPart>},
                             {"__newindex", native<setPart>},
                             {"__len", native<size>},
                             {"__pairs", native<pairs>},
                             {"__eq", native<equal>},
                             {"__call", native<callFunction>},
                             {"__tostring", native<describe>},
                             {"__gc", dropView},
                             {nullptr, nullptr}};
    luaL_newmetatable(state, viewName);
    luaL_setfuncs(state, view, 0);
    const luaL_Reg failure[] = {
        {"__gc", dropFailure}, {"__tostring", describeFailure}, {nullptr, nullptr}};
    luaL_newmetatable(state, failureName);
    luaL_setfuncs(state, failure, 0);
    for (int table : {-2, -3}) { // out of the scripts' reach
        lua_pushboolean(state, false);
        lua_setfield(state, table, "__metatable");
    }
    lua_pop(state, 2);
    openCalls(state);

    lua_pushglobaltable(state);
    lua_newtable(state);
    lua_pushnil(state);
    lua_pushcclosure(state, native<lookUp>, 1);
    lua_setfield(state, -2, "__index");
    lua_setmetatable(state, -2);
    lua_pop(state, 1);
}

} // namespace lua
