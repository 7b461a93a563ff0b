#include "engine/script/lua_view.h"

#include "engine/reflection/adapt.h"
#include "engine/script/lua_calls.h"
#include "engine/script/members.h"
#include "engine/text/text.h"

namespace lua {
namespace {

constexpr const char* viewName = "view";
constexpr const char* knownViews = "views"; // weak, by the address of the object

/// What keeps a view that a script no longer holds: a part needs the view of its whole, which knows
/// the parts that scripts have read. An item that has lost its place may return to its list.
enum UserValue { Whole = 1, KnownParts };

void pushWeakTable(lua_State* state)
{
    lua_newtable(state);
    if (luaL_newmetatable(state, "weak")) {
        lua_pushliteral(state, "v");
        lua_setfield(state, -2, "__mode");
    }
    lua_setmetatable(state, -2);
}

/// The collector sees neither the size of a value nor whom it keeps waiting.
void hastenCollector(lua_State* state, const Any& own)
{
    auto pointer = own.type().pointer;
    if (own.isNone() || own.isLent())
        return;
    if (!pointer || pointer->share)
        Context::of(state).turns = 2; // the one that runs may have been past it
    if (own.type().list || own.type().map)
        lua_gc(state, LUA_GCSTEP, 1);
}

void pushNewView(lua_State* state, View view)
{
    hastenCollector(state, view.own);
    auto shared = std::make_shared<View>(std::move(view));
    new (lua_newuserdatauv(state, sizeof(ViewPtr), KnownParts)) ViewPtr(std::move(shared));
    luaL_setmetatable(state, viewName);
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

/// The address of the item at the key that is at 2 on the stack.
const void* addressOf(const Any& key, const Type& type)
{
    return type.kind == Kind::Any ? &key : key.data();
}

/// The key at 2 on the stack becomes the client's own, for scripts may write "JADE" instead of 3.
/// None if it can't be one.
std::optional<Any> keyOf(lua_State* state, const Type& map)
{
    auto key = adapted(map.key(), pull(state, 2));
    if (key) {
        push(state, *key);
        lua_replace(state, 2);
    }
    return key;
}

/// Pushes what scripts have read of the view at 1 on the stack by the key at 2. Null if they no
/// longer hold it, or if the place has got another value since.
ViewPtr knownPart(lua_State* state, const Any& key)
{
    if (lua_getiuservalue(state, 1, KnownParts) == LUA_TTABLE) {
        lua_pushvalue(state, 2);
        lua_rawget(state, -2);
        lua_remove(state, -2);
    }
    auto part = testView(state, -1);
    if (!part || !(*part)->whole)
        return nullptr;
    if ((*part)->key == key)
        return *part;
    if ((*part)->twin == key) // its copy here is read by itself, or replaced
        (*part)->twin = {};
    return nullptr;
}

// Reading

/// There is one view of a part at a time, so that `setPart` finds it.
void pushPartView(lua_State* state, const ViewPtr& whole, const Field* field, const Any& key)
{
    if (!whole) // a static member
        return pushNewView(state, {{}, {}, whole, field, key});
    if (auto part = knownPart(state, key); part && part->field == field)
        return;
    lua_pop(state, 1);
    pushNewView(state, {{}, {}, whole, field, key});
    lua_pushvalue(state, 1);
    lua_setiuservalue(state, -2, Whole);
    if (lua_getiuservalue(state, 1, KnownParts) == LUA_TNIL) {
        lua_pop(state, 1);
        pushWeakTable(state);
        lua_pushvalue(state, -1);
        lua_setiuservalue(state, 1, KnownParts);
    }
    lua_pushvalue(state, 2);
    lua_pushvalue(state, -3);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

/// Numbers, texts, pointers and constants are copied; what else the whole holds by value stays a
/// part of it.
void pushPart(lua_State* state, const ViewPtr& whole, const Type& type, void* value,
              const Field* field, const Any& key)
{
    if (auto any = type.kind == Kind::Any ? static_cast<Any*>(value) : nullptr)
        return any->isNone() ? lua_pushnil(state)
                             : pushPart(state, whole, any->type(), any->data(), field, key);
    if (type.pointer && !type.pointer->get(value))
        return lua_pushnil(state);
    if (type.kind == Kind::Optional)
        return pushPart(state, whole, type.element(), type.pointer->get(value), field, key);
    bool isWhole = !type.list && !type.map && type.kind != Kind::Object;
    bool isCopied = type.copy && (isWhole || (field && field->isConstant));
    if (type.text)
        push(state, type.text(value));
    else if (!isCopied)
        pushPartView(state, whole, field, key);
    else
        push(state, Any::copyOf(type, value));
}

int getItem(lua_State* state, const Type& type, void* list)
{
    size_t index = size_t(lua_tointeger(state, 2) - 1);
    if (index >= type.list->size(list))
        return 0;
    pushPart(state, viewAt(state, 1), type.element(), type.list->at(list, index), nullptr,
             int64_t(index));
    return 1;
}

int getEntry(lua_State* state, const Type& type, void* map)
{
    auto key = keyOf(state, type);
    void* item = key ? type.map->find(map, addressOf(*key, type.key())) : nullptr;
    if (!item)
        return 0;
    pushPart(state, viewAt(state, 1), type.element(), item, nullptr, *key);
    return 1;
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

int getMember(lua_State* state, const Type& type, void* object, std::string_view name)
{
    if (auto field = type.field(name)) {
        void* at = field->at(castObject(object, type, *field->owner));
        pushPart(state, viewAt(state, 1), field->type(), at, field, {});
    } else if (auto methods = members::methods(type, object, name)) {
        if (methods->isGetter())
            return callBest(state, *methods, object, &type, {});
        pushMethod(state, *methods);
    } else if (Any part = partOfText(type, object, name); !part.isNone()) {
        push(state, part);
    } else {
        throw ScriptError(filled("{0} has no {1}", type.name, name));
    }
    return 1;
}

int getPart(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    if (type->list && lua_isinteger(state, 2))
        return getItem(state, *type, value);
    if (type->map)
        return getEntry(state, *type, value);
    return getMember(state, *type, value, luaL_checkstring(state, 2));
}

// Writing

/// As in a table: behind the last item stands a new one, and nil takes the last one away.
void setItem(const Type& type, void* list, lua_Integer place, const Any& given)
{
    auto& ops = *type.list;
    size_t size = ops.size(list), index = size_t(place - 1);
    if (index > size)
        throw ScriptError(filled("the list ends at {0}", size));
    if (given.isNone() && index + 1 >= size)
        return index < size ? ops.resize(list, size - 1) : void();
    if (index < size)
        return setValue(type.element(), ops.at(list, index), given, "the list");
    auto item = adapted(type.element(), given);
    if (!item)
        failToFit("the list", type.element(), given);
    ops.resize(list, size + 1);
    setValue(type.element(), ops.at(list, index), *item, "the list");
}

void setEntry(const Type& type, void* map, const Any& name, const Any& given)
{
    Any key = fittedTo(type.key(), name, "a key");
    const void* at = addressOf(key, type.key());
    if (given.isNone())
        return type.map->erase(map, at);
    bool isNew = false;
    void* item = type.map->insert(map, at, isNew);
    const Type* element = &type.element();
    if (!type.construct) // the rows of a table, which everybody shares
        item = objectBehind(item, element);
    try {
        setValue(*element, item, given, "the table");
    } catch (...) {
        if (isNew)
            type.map->erase(map, at);
        throw;
    }
}

/// `image.color.a = 0.5` changes the image, too. What runs then may give the place another value,
/// which takes the part out of its whole.
void tellComponentsAround(const View& changed)
{
    auto [whole, field] = std::pair(changed.whole, changed.field);
    if (!whole)
        return;
    const Type* type = nullptr;
    if (void* around = field ? whole->resolve(type) : nullptr)
        members::tellComponent(*type, around, field->name);
    tellComponentsAround(*whole);
}

/// An item that a script moves within its list, as `table.sort` does, takes along who has read it.
/// `s[1], s[2] = s[2], s[1]` begins with a copy of the first at 2. Who has read the first stays at
/// 1 until that place is written to, too, and then goes to the copy, its twin. Who has read the
/// second has lost its place by then, and gets the one that it is written to.
void followItem(lua_State* state, const Any& key)
{
    auto item = testView(state, 3);
    if (!item || lua_getiuservalue(state, 3, Whole) == LUA_TNIL || !lua_rawequal(state, -1, 1))
        return;
    if (!(*item)->whole)
        **item = {{}, {}, viewAt(state, 1), nullptr, key};
    else if ((*item)->key != key)
        (*item)->twin = key;
    lua_getiuservalue(state, 1, KnownParts);
    lua_pushvalue(state, 2);
    lua_pushvalue(state, 3);
    lua_rawset(state, -3);
}

int setPart(lua_State* state)
{
    const Type* type = nullptr;
    void* value = resolved(state, 1, type);
    Any given = pull(state, 3);
    auto& view = *viewAt(state, 1);
    view.touch();
    Any key = type->map    ? keyOf(state, *type).value_or(Any())
              : type->list ? Any(int64_t(lua_tointeger(state, 2) - 1))
                           : Any();
    auto known = knownPart(state, key);
    if (auto same = testView(state, 3); same && *same == known)
        known = nullptr;
    Any old = known && known->twin.isNone() ? known->copy() : Any();
    auto declared = type->list && view.field ? members::declaredType(*view.field) : nullptr;
    if (declared && declared->list && type->element().kind == Kind::Any && !given.isNone())
        given = fittedTo(declared->element(), given, view.field->name);
    if (type->list)
        setItem(*type, value, luaL_checkinteger(state, 2), given);
    else if (type->map)
        setEntry(*type, value, pull(state, 2), given);
    else if (std::string_view name = luaL_checkstring(state, 2);
             !members::write(*type, value, name, given))
        throw ScriptError(filled("{0} has no {1}", type->name, name));
    if (!old.isNone()) { // which stays what it was for whoever has read it, as in a table
        hastenCollector(state, old);
        *known = {std::move(old)};
    } else if (known && !known->twin.isNone()) {
        known->key = std::exchange(known->twin, {});
    }
    if (type->list)
        followItem(state, key);
    tellComponentsAround(view);
    return 0;
}

// The rest of what a table can do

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

/// Calls a function that native code handed over.
int callFunction(lua_State* state)
{
    const Type* type = nullptr;
    void* function = viewAt(state, 1)->resolve(type);
    if (!function || !type->function)
        return callPlainValue(state);
    return callWith(state, type->function->call, function, pullFrom(state, 2));
}

int dropView(lua_State* state)
{
    static_cast<ViewPtr*>(lua_touserdata(state, 1))->~ViewPtr();
    return 0;
}

/// Whether the view that an address is known by is still one of the value.
bool showsStill(const View& view, const Any& value)
{
    auto isShared = [](const Any& one) {
        return one.type().pointer && one.type().pointer->share != nullptr;
    };
    if (view.isOver())
        return false;
    return view.life && !isShared(value) ? !view.isGone() && !isShared(view.own)
                                         : &view.own.type() == &value.type();
}

} // namespace

void* View::place(const Type*& type) const
{
    if (!whole && field) { // a static member
        type = &field->type();
        return field->fixed;
    }
    if (!whole) {
        type = &own.type();
        return const_cast<void*>(own.data());
    }
    const Type* outer = nullptr;
    void* around = whole->resolve(outer);
    if (!around)
        return nullptr;
    if (field) {
        type = &field->type();
        around =
            castObject(around, *outer, *field->owner); // null if another class stands there now
        return around ? field->at(around) : nullptr;
    }
    if (!outer->list && !outer->map)
        return nullptr;
    type = &outer->element();
    if (outer->map)
        return outer->map->find(around, addressOf(key, outer->key()));
    auto index = size_t(key.number<int64_t>());
    return index < outer->list->size(around) ? outer->list->at(around, index) : nullptr;
}

void* View::resolve(const Type*& type) const
{
    return isGone() ? nullptr : objectBehind(place(type), type);
}

Any View::argument() const
{
    if (isGone())
        return {};
    const Type* type = nullptr;
    void* value = place(type);
    if (value && type->kind == Kind::Pointer && type->copy) // which brings its life along
        return Any::copyOf(*type, value);
    value = objectBehind(value, type);
    bool isUnchanged = origin && !(hasEnded && *hasEnded);
    return value ? Any::lent(*type, value, true, isUnchanged ? origin : nullptr) : Any();
}

Any View::copy() const
{
    const Type* type = nullptr;
    void* value = resolve(type);
    return value && type->copy ? Any::copyOf(*type, value) : Any();
}

void View::touch()
{
    leaveTwin();
    View* root = this;
    while (root->whole)
        root = root->whole.get();
    root->origin = nullptr;
}

void View::leaveTwin()
{
    twin = {};
    if (whole)
        whole->leaveTwin();
}

bool View::isOver() const
{
    return hasEnded && *hasEnded && (own.isLent() || own.type().pointer || own.type().lookInto);
}

void pushStaticMember(lua_State* state, const Field& field)
{
    pushPart(state, nullptr, field.type(), field.fixed, &field, {});
}

/// The object behind a plain pointer may go at any time.
static bool isBorrowed(const View& view)
{
    auto& type = view.own.type();
    bool isPlain = type.pointer && !type.pointer->share && !view.life;
    return view.own.isLent() || view.origin || type.lookInto ||
           (isPlain && !members::isLasting(type.element()));
}

void pushView(lua_State* state, const Any& value)
{
    auto pointer = value.type().pointer;
    void* address = pointer ? pointer->get(value.data()) : nullptr;
    View view;
    if (value.isLentToChange() && !pointer) {
        address = const_cast<void*>(value.data());
        view.own = Any::lent(value.type(), address, true);
    } else {
        view.own = value;
        view.origin = pointer ? nullptr : value.origin();
    }
    if (void* life =
            address && pointer && !pointer->share ? value.object(typeOf<Referable>()) : nullptr) {
        view.life = static_cast<Referable*>(life);
        address = life;
    }
    lua_getfield(state, LUA_REGISTRYINDEX, knownViews);
    lua_rawgetp(state, -1, address);
    if (auto known = address ? testView(state, -1) : nullptr;
        !known || !showsStill(**known, value)) {
        lua_pop(state, 1);
        pushNewView(state, std::move(view));
        if (auto& made = viewAt(state, -1); isBorrowed(*made))
            made->hasEnded = Context::of(state).lending();
        lua_pushvalue(state, -1);
        if (address)
            lua_rawsetp(state, -3, address);
        else
            lua_pop(state, 1);
    }
    lua_remove(state, -2);
}

ViewPtr* testView(lua_State* state, int index)
{
    return static_cast<ViewPtr*>(luaL_testudata(state, index, viewName));
}

ViewPtr* recordAt(lua_State* state, int index)
{
    auto view = testView(state, index);
    auto kind = view ? (*view)->own.kind() : Kind::None;
    return kind == Kind::Object || kind == Kind::Other ? view : nullptr;
}

void setValue(const Type& type, void* target, const Any& value, std::string_view where)
{
    if (!adapt(type, target, value))
        failToFit(where, type, value);
}

void openViews(lua_State* state)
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
    lua_pushboolean(state, false); // out of the scripts' reach
    lua_setfield(state, -2, "__metatable");
    lua_pop(state, 1);

    pushWeakTable(state);
    lua_setfield(state, LUA_REGISTRYINDEX, knownViews);
}

} // namespace lua
