/*
 * Carries values between the engine's Any and the Lua stack, and calls and failures across the
 * same border. `pull` copies plain data but holds functions and objects of script classes by a
 * reference in the registry; `push` gives those back as the very same Lua value and wraps what Lua
 * has no type for in a view. `call` joins the two around a protected call. A native exception
 * travels through Lua as a userdata and comes out as it went in, for which `openFailures` has to
 * have run.
 */
#include "engine/script/lua_values.h"

#include "engine/console.h"
#include "engine/reflection/passing.h"
#include "engine/repeats.h"
#include "engine/scene/routine.h"
#include "engine/script/lua_classes.h"
#include "engine/script/lua_view.h"
#include "engine/script/members.h"
#include "engine/text/text.h"
#include "engine/text/utf.h"

namespace lua {
namespace {

// The key of the metatable in the registry, by which a native exception is told from other error
// values.
constexpr const char* failureName = "failure";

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
    // The function lies on the main state after `push`, with no arguments above it yet; `call`
    // adds them and cleans up.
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
        // Fetched anew after each wait, as the scripts may have been released meanwhile; `push`
        // then throws. The thread can leave the stack at once, since the reference keeps it alive.
        lua_State* main = thread->push();
        lua_State* state = lua_tothread(main, -1);
        lua_pop(main, 1);
        int results = 0;
        int status = resume(state, main, results);
        if (status != LUA_YIELD && status != LUA_OK)
            throw ScriptError(luaL_tolstring(state, -1, nullptr));
        float wait = results > 0 && lua_isnumber(state, -1) ? float(lua_tonumber(state, -1)) : 0;
        // What was yielded has to be gone before the next resume.
        lua_pop(state, results);
        if (status == LUA_OK)
            co_return;
        if (wait > 0)
            co_await seconds(wait);
        else
            co_await nextFrame;
    }
}

/// Null for a plain table. Scripts can give a table any metatable, so its word does not count.
ScriptType* typeOfTable(lua_State* state, int index)
{
    if (!luaL_getmetafield(state, index, "__type"))
        return nullptr;
    auto& known = Context::of(state).types;
    // The pointer is only compared with the known types and not followed, so a foreign value in
    // `__type` does no harm.
    auto at = std::ranges::find(known, lua_touserdata(state, -1));
    lua_pop(state, 1);
    return at == known.end() ? nullptr : *at;
}

/// The client's class behind `TQ.SignModule`; null for all other tables.
const Type* classOfTable(lua_State* state, int index)
{
    if (!luaL_getmetafield(state, index, classKey))
        return nullptr;
    const char* name = lua_tostring(state, -1);
    // Looked up before the pop, after which Lua need not keep the name.
    auto type = name ? members::type(name) : nullptr;
    lua_pop(state, 1);
    return type;
}

/// Copies one value of a script. A table that stands in others is copied for each of them.
class Copying {
public:
    explicit Copying(lua_State* state) : state_(state) {}

    // `index` must be absolute, as nested tables push more. The count covers the whole value, keys
    // included: a list of 500,000 numbers comes to 1,000,001 and is refused.
    Any value(int index, int depth = 0)
    {
        if (++count_ > mostValues)
            throw ScriptError("a table is too large");
        switch (lua_type(state_, index)) {
        case LUA_TBOOLEAN:
            return bool(lua_toboolean(state_, index));
        case LUA_TNUMBER:
            return number(index);
        case LUA_TSTRING: {
            size_t size;
            const char* text = lua_tolstring(state_, index, &size);
            return std::string(text, size);
        }
        case LUA_TTABLE:
            return table(index, depth);
        case LUA_TFUNCTION:
            return std::static_pointer_cast<ScriptFunction>(
                std::make_shared<Function>(state_, index));
        case LUA_TTHREAD:
            return std::make_shared<Routine>(runThread(std::make_shared<Held>(state_, index)));
        case LUA_TUSERDATA:
            return viewed(index);
        default:
            return {};
        }
    }

private:
    static constexpr size_t mostValues = 1'000'000;
    static constexpr int deepestTable = 100;

    Any number(int index) const
    {
        if (!lua_isinteger(state_, index))
            return lua_tonumber(state_, index);
        int64_t number = lua_tointeger(state_, index);
        // Whole numbers that fit get the smaller type: 7 becomes an int32_t, 3,000,000,000 stays
        // an int64_t. A float such as 3.0 stays a double.
        return number == int32_t(number) ? Any(int32_t(number)) : Any(number);
    }

    Any table(int index, int depth)
    {
        // Objects and classes are asked for before anything is copied, because a copy would lose
        // which one it was.
        if (ScriptType* type = typeOfTable(state_, index))
            return std::static_pointer_cast<ScriptObject>(
                std::make_shared<Object>(state_, index, *type));
        if (auto type = classOfTable(state_, index))
            return const_cast<Type*>(type);
        // This also stops a table that contains itself.
        if (depth > deepestTable)
            throw ScriptError("a table is nested too deeply");
        luaL_checkstack(state_, 4, "a table");
        AnyMap map;
        lua_Unsigned size = lua_rawlen(state_, index);
        // `lua_next` needs the key unchanged, so only the value is popped. Keys that are numbers
        // are not read as text, which would change them in place.
        for (lua_pushnil(state_); lua_next(state_, index); lua_pop(state_, 1)) {
            int top = lua_gettop(state_);
            map[value(top - 1, depth + 1)] = value(top, depth + 1);
        }
        // {10, 20, 30} has length 3 and 3 entries and becomes a list; {10, 20, x = 30} has length
        // 2 but 3 entries and stays a map. An empty table becomes an empty list.
        if (map.size() != size)
            return map;
        AnyList list;
        for (auto& [key, item] : map)
            list.push_back(item);
        return list;
    }

    Any viewed(int index) const
    {
        auto view = testView(state_, index);
        if (!view)
            return {};
        Any value = (*view)->argument();
        // What the view itself owns is copied if its type allows it, because Lua may collect the
        // view while the result lives on.
        bool isOwn = value.isLent() && value.type().copy && !(*view)->own.isLent();
        return isOwn ? Any::copyOf(value.type(), value.data()) : std::move(value);
    }

    lua_State* state_;
    size_t count_ = 0;
};

} // namespace

Any pull(lua_State* state, int index)
{
    return Copying(state).value(lua_absindex(state, index));
}

// Takes all values from `first` to the top. Unlike in `pull`, a view's value is passed on without
// a copy, so the callee can work on the script's own value.
AnyList pullFrom(lua_State* state, int first)
{
    AnyList all;
    for (int index = first; index <= lua_gettop(state); ++index) {
        auto view = testView(state, index);
        all.push_back(view ? (*view)->argument() : pull(state, index));
    }
    return all;
}

/// Texts that are no std::string, and bytes.
static std::optional<std::string> otherText(const Any& value)
{
    if (auto bytes = reflection::bytesIn(value))
        return std::string(textOf(*bytes));
    if (auto letter = value.get<char>())
        return std::string(1, *letter);
    auto units = value.get<std::u16string>();
    return units ? std::optional(toUtf8(*units)) : std::nullopt;
}

// Leaves exactly one value on the stack, whatever it is given. The order of the questions counts:
// null pointers and empty functions have to become nil before anything looks behind them.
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
    if (auto text = otherText(value))
        return lua_pushlstring(state, text->data(), text->size()), void();
    auto& type = value.type();
    // Ahead of the other numbers, as the upper half does not fit an int64_t: the largest value
    // arrives as -1.
    if (auto large = value.get<uint64_t>()) // the same bits: scripts know no others
        return lua_pushinteger(state, int64_t(*large));
    if (type.isNumber() || type.kind == Kind::Enum)
        return lua_pushinteger(state, value.number<int64_t>());
    void* behind = type.pointer ? type.pointer->get(value.data()) : nullptr;
    if ((type.pointer && !behind) || (type.function && type.function->isEmpty(value.data())))
        return lua_pushnil(state);
    // Replaced by what it contains, which is lent and not copied.
    if (type.kind == Kind::Optional)
        return push(state, Any::lent(type.element(), behind, value.isLentToChange()));
    if (auto object = value.as<ScriptObject>()) {
        // A script gets its own table back and not a view of it. The reference is pushed on the
        // main state, so it has to move over if a coroutine is asking.
        if (auto own = cast<Object>(object))
            return lua_xmove(own->held.push(), state, 1);
    } else if (auto function = value.as<ScriptFunction>()) {
        if (auto own = cast<Function>(function))
            return lua_xmove(own->held.push(), state, 1);
    }
    pushView(state, value);
}

// Keeps the main state, since the coroutine that made the value may be collected earlier. The flag
// is shared with the context and tells whether that state still exists.
Held::Held(lua_State* state, int index)
    : main_(Context::of(state).main), alive_(Context::of(state).alive)
{
    lua_pushvalue(state, index);
    reference_ = luaL_ref(state, LUA_REGISTRYINDEX);
}

Held::~Held()
{
    // Once the scripts are released `main_` must not be touched any more; the registry is gone
    // with them.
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

// Failures

int asError(lua_State* state, std::exception_ptr exception)
{
    new (lua_newuserdatauv(state, sizeof(std::exception_ptr), 0)) std::exception_ptr(exception);
    // `lua_error` does not return and may jump past destructors, so this reference is given up by
    // hand. The metatable comes after the construction, so `__gc` finds a finished object.
    exception = nullptr;
    luaL_setmetatable(state, failureName);
    return lua_error(state);
}

static int dropFailure(lua_State* state)
{
    using Pointer = std::exception_ptr;
    // Lua frees only the memory; the exception behind the pointer has to be released here.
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
    auto& context = Context::of(state);
    // When scripts and native code call each other in turns, the same exception comes by several
    // times; only the innermost place is told.
    if (context.reported == failure)
        return;
    context.reported = failure;
    luaL_tolstring(state, 1, nullptr);
    luaL_traceback(state, state, lua_tostring(state, -1), 1);
    std::string text = lua_tostring(state, -1);
    lua_pop(state, 2);
    if (isNews(context.name + text))
        console::warning("{0}", text);
    logSeldom(failure, context.name + text + " itself");
}

// The message handler of `call`. It runs before the stack is unwound, while a traceback can still
// show where it failed. Texts get the traceback added; other values go on unchanged.
static int withPlace(lua_State* state)
{
    if (lua_isstring(state, 1))
        luaL_traceback(state, state, lua_tostring(state, 1), 1);
    else if (void* failure = luaL_testudata(state, 1, failureName))
        reportPlace(state, *static_cast<std::exception_ptr*>(failure));
    return 1;
}

/// What the script has failed with is on top of the stack.
[[noreturn]] static void failAsScript(lua_State* state)
{
    // The original exception, so a native caller can catch it by its own type.
    if (auto failure = static_cast<std::exception_ptr*>(luaL_testudata(state, -1, failureName)))
        std::rethrow_exception(*failure);
    // Null if the script has thrown a table or another value without a text.
    const char* text = lua_tostring(state, -1);
    auto failure = std::make_exception_ptr(ScriptError(text ? text : "a script failed"));
    logSeldom(failure, Context::of(state).name + (text ? text : ""));
    std::rethrow_exception(failure);
}

// Expects the function and its arguments on top of the stack and removes them on every way out.
// With 5 values and 2 arguments the function is at 3; the handler takes that place, and at the end
// 2 values remain.
Any call(lua_State* state, int arguments)
{
    int handler = lua_gettop(state) - arguments;
    struct Restore {
        lua_State* state;
        int top;
        ~Restore() { lua_settop(state, top); }
    } restore{state, handler - 1};
    Running running(Context::of(state));
    lua_pushcfunction(state, withPlace);
    lua_insert(state, handler);
    int status = cleaned(state, lua_pcall(state, arguments, 1, handler));
    if (status != LUA_OK)
        failAsScript(state);
    // The result is copied before `restore` clears the stack it lies on.
    return pull(state, -1);
}

Any call(lua_State* state, int arguments, std::span<Any> more)
{
    Running running(Context::of(state)); // the arguments are lent for the call
    luaL_checkstack(state, int(more.size()) + 4, "arguments");
    std::vector<std::pair<Any*, ViewPtr>> records;
    for (auto& one : more) {
        push(state, one);
        // For arguments that are not lent, the view that was made is kept beyond the call.
        if (auto record = one.isLent() ? nullptr : recordAt(state, -1))
            records.emplace_back(&one, *record);
    }
    Any result = call(state, arguments + int(more.size()));
    // Writes back what the script has changed in its views, so the caller sees it in its own
    // arguments. If the call throws, they stay as they were.
    for (auto& [one, record] : records)
        *one = record->own;
    return result;
}

void openFailures(lua_State* state)
{
    const luaL_Reg failure[] = {
        {"__gc", dropFailure}, {"__tostring", describeFailure}, {nullptr, nullptr}};
    luaL_newmetatable(state, failureName);
    luaL_setfuncs(state, failure, 0);
    lua_pushboolean(state, false); // out of the scripts' reach
    lua_setfield(state, -2, "__metatable");
    lua_pop(state, 1);
}

} // namespace lua
