/*
 * Runs one Lua interpreter as a script domain: it loads a script that answers a list of type
 * descriptions, turns these into ScriptType objects, and lets native code construct the types,
 * call their methods and reach their fields. Reading comes in passes: readType fills the
 * description, makeClass builds the Lua table with the functions, and connectBase links the tables
 * once the whole list is known. The registry joins both sides, with the addresses of types,
 * methods and constructor names as keys, so these must not move after loading. Between calls, tidy
 * gives the collector a little work.
 */
#include "engine/script/lua_domain.h"

#include "engine/console.h"
#include "engine/engine.h"
#include "engine/reflection/passing.h"
#include "engine/script/lua_calls.h"
#include "engine/script/lua_classes.h"
#include "engine/script/lua_library.h"
#include "engine/script/lua_view.h"
#include "engine/text/text.h"

namespace {

/// Errors outside of any call, as when the memory is used up while native code hands a value over.
int throwError(lua_State* state)
{
    // Lua would abort if a panic function returned, so this leaves by an exception. The error is
    // built before the stack is cleared, since text points into a string held there.
    const char* text = lua_tostring(state, -1);
    ScriptError error(text ? text : "a script failed");
    lua_settop(state, 0);
    throw error;
}

/// Reads one list of the text that describes a type; `visit` finds the item on top of the stack.
void eachItem(lua_State* state, const char* list, const std::function<void()>& visit)
{
    lua_getfield(state, -1, list);
    if (!lua_isnil(state, -1) && !lua_istable(state, -1))
        throw ScriptError(filled("\"{0}\" must be a list", list));
    // A missing list counts as an empty one, and a list ends at its first nil. visit must leave
    // the stack as it found it, as the item is popped right after.
    for (lua_Integer i = 1; lua_istable(state, -1); ++i) {
        if (lua_rawgeti(state, -1, i) == LUA_TNIL) {
            lua_pop(state, 1);
            break;
        }
        if (!lua_istable(state, -1))
            throw ScriptError(filled("item {0} of \"{1}\" must be a table", i, list));
        visit();
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
}

std::string textField(lua_State* state, auto key)
{
    if constexpr (std::integral<decltype(key)>)
        lua_rawgeti(state, -1, key);
    else
        lua_getfield(state, -1, key);
    // A number is not converted: it gives an empty text, as a missing field does.
    std::string text = lua_type(state, -1) == LUA_TSTRING ? lua_tostring(state, -1) : "";
    lua_pop(state, 1);
    return text;
}

bool flagField(lua_State* state, const char* name)
{
    lua_getfield(state, -1, name);
    bool flag = lua_toboolean(state, -1);
    lua_pop(state, 1);
    return flag;
}

/// A typo would cost what stands under it, without a word.
void checkKeys(lua_State* state, const std::string& what,
               std::initializer_list<std::string_view> known)
{
    // lua_next goes on from the key left on the stack. Only keys that are strings are read as
    // text, since lua_tostring would turn a number key into a string in place and upset the walk.
    for (lua_pushnil(state); lua_next(state, -2); lua_pop(state, 1))
        if (lua_type(state, -2) == LUA_TSTRING)
            if (std::string_view key = lua_tostring(state, -2); !std::ranges::count(known, key))
                throw ScriptError(filled("{0} has an unknown key \"{1}\"", what, key));
}

std::vector<ScriptAttribute> readAttributes(lua_State* state)
{
    std::vector<ScriptAttribute> all;
    eachItem(state, "attributes", [&] {
        ScriptAttribute attribute{textField(state, 1), {}};
        for (lua_Integer i = 2; i <= lua_Integer(lua_rawlen(state, -1)); ++i) {
            lua_rawgeti(state, -1, i);
            attribute.arguments.push_back(lua::pull(state, -1));
            lua_pop(state, 1);
        }
        all.push_back(std::move(attribute));
    });
    return all;
}

/// What a declared field holds in a new object.
void pushDefault(lua_State* state, const std::string& type)
{
    // Types not listed here start as nil, which leaves the key out of the table.
    if (type == "bool")
        lua_pushboolean(state, 0);
    else if (type == "string")
        lua_pushliteral(state, "");
    else if (type == "float" || type == "double")
        lua_pushnumber(state, 0);
    else if (type == "int" || type == "long" || type == "short" || type == "byte" ||
             type == "uint" || type == "ulong" || type == "ushort" || type == "sbyte")
        lua_pushinteger(state, 0);
    else if (type.ends_with("[]") || type.starts_with("list<"))
        lua_newtable(state);
    else
        lua_pushnil(state);
}

/// `Hot.NetProto.GuildVo{wins = 4}`
int makeRecord(lua_State* state)
{
    // As a `__call`, this finds the type's own table at 1 and the fields at 2. Without fields the
    // record keeps what Any::make gave it.
    auto& type = *static_cast<ScriptType*>(lua_touserdata(state, lua_upvalueindex(1)));
    if (!type.record)
        throw ScriptError(filled("{0} is no message, which scripts could make", type.fullName));
    Any made = Any::make(*type.record);
    if (!lua_isnoneornil(state, 2))
        lua::setValue(*type.record, made.data(), lua::pull(state, 2), type.fullName);
    lua::push(state, made);
    return 1;
}

class LuaDomain final : public IScriptDomain {
public:
    explicit LuaDomain(std::function<void()> onStopped)
    {
        static int count;
        context_.name = filled("{0}:", ++count);
        context_.onStopped = std::move(onStopped);
        state_ = lua_newstate(lua::Budget::allocate, &context_.budget);
        // The context must be tied to the state before the libraries open: Context::of reads it
        // from the extra space, of which new coroutines get a copy. It is an address within the
        // domain, which therefore must stay where it is.
        context_.main = state_;
        *static_cast<lua::Context**>(lua_getextraspace(state_)) = &context_;
        lua_atpanic(state_, throwError);
        lua::openLibrary(state_);
        lua::openFailures(state_);
        lua::openViews(state_);
        lua::openPlainCalls(state_);
        lua::openClasses(state_);
        lua::countSteps(state_);
        Engine::current().join(Engine::Phase::Input, context_.name, [this] { tidy(); });
    }
    ~LuaDomain() override
    {
        // tidy must not run on a closed interpreter, so the engine lets go first. alive turns
        // false before lua_close, which still runs finalizers.
        Engine::current().leave(context_.name);
        *context_.alive = false;
        lua_close(state_);
    }

    bool load(ByteView source) override
    {
        int top = lua_gettop(state_);
        try {
            std::string_view text = textOf(source);
            // "t" accepts source text only and refuses precompiled chunks; "=hot" makes messages
            // name the chunk `hot`.
            if (luaL_loadbufferx(state_, text.data(), text.size(), "=hot", "t") != LUA_OK)
                throw ScriptError(lua_tostring(state_, -1));
            keepResult();
            lua::call(state_, 0);
            readTypes();
            lua_settop(state_, top);
            return true;
        } catch (const std::exception& error) {
            lua_settop(state_, top);
            console::error("the hot-fix script is refused: {0}", error.what());
            return false;
        }
    }

    void release() override
    {
        // First the client gets its own functions back, then the static fields of script types are
        // emptied, so that the collection at the end can free what only they held.
        for (auto& [field, own] : context_.replaced)
            field->set(nullptr, own);
        context_.replaced.clear();
        for (auto type : context_.types)
            for (auto& field : type->fields)
                if (field.isStatic)
                    set(field, *type, {}, {});
        lua_gc(state_, LUA_GCCOLLECT);
    }
    std::span<ScriptType* const> types() const override { return context_.types; }

    Any construct(ScriptType& type, const Any* parent) override
    {
        lua_newtable(state_);
        Any object = newObject(type);
        lua_pop(state_, 1);
        return runConstructor(type, object, parent) ? object : Any();
    }

    Any invoke(const ScriptMethod& method, const Any& self, std::span<Any> args) override
    {
        lua_rawgetp(state_, LUA_REGISTRYINDEX, &method);
        if (!method.isStatic)
            lua::push(state_, self);
        return lua::call(state_, method.isStatic ? 0 : 1, args);
    }

    Any get(const ScriptField& field, ScriptType& type, const Any& self) override
    {
        pushHolder(field, type, self);
        // This goes through `__index`, so a field missing in the table is looked for in the class
        // and its bases.
        lua_getfield(state_, -1, field.name.c_str());
        Any value = lua::pull(state_, -1);
        lua_pop(state_, 2);
        return value;
    }

    void set(const ScriptField& field, ScriptType& type, const Any& self, const Any& value) override
    {
        pushHolder(field, type, self);
        lua::push(state_, value);
        lua_setfield(state_, -2, field.name.c_str());
        lua_pop(state_, 1);
    }

private:
    /// A callback that a script has dropped may hold what others wait for, as a spinner that covers
    /// the screen: the collector must not wait for more garbage.
    void tidy()
    {
        reflection::endKept();
        // lua_gc answers 1 when a step ends a collection cycle, so turns counts whole cycles, and
        // at zero no step is taken.
        for (int i = 0; i < stepsInAFrame && context_.turns > 0; ++i)
            context_.turns -= lua_gc(state_, LUA_GCSTEP, 0);
    }

    /// Wraps the loaded text so that its result lands in the registry: a call answers values, and
    /// the types are read as tables.
    void keepResult()
    {
        lua_pushcclosure(
            state_,
            [](lua_State* state) {
                lua_pushvalue(state, lua_upvalueindex(1));
                lua_call(state, 0, 1);
                lua_setfield(state, LUA_REGISTRYINDEX, "types");
                return 0;
            },
            1);
    }

    void readTypes()
    {
        std::vector<std::unique_ptr<ScriptType>> read;
        // eachItem reads a named list out of a table, so the script's result is put into a table
        // of its own under "types".
        lua_newtable(state_);
        lua_getfield(state_, LUA_REGISTRYINDEX, "types");
        if (!lua_istable(state_, -1))
            throw ScriptError("it answers no list of types");
        lua_setfield(state_, -2, "types");
        eachItem(state_, "types", [&] { read.push_back(readType()); });
        lua_pop(state_, 1);
        // Types are handed over only after the whole list was read, so a broken description adds
        // none of them. Moving the unique_ptrs into owned_ leaves the addresses in the registry
        // valid.
        for (auto& type : read) {
            if (find(type->fullName))
                throw ScriptError(filled("the type {0} stands there twice", type->fullName));
            context_.types.push_back(type.get());
            owned_.push_back(std::move(type));
        }
        // This is a second pass, so that a type may name a base that stands after it.
        for (ScriptType* type : context_.types)
            connectBase(*type);
    }

    std::unique_ptr<ScriptType> readType()
    {
        auto type = std::make_unique<ScriptType>();
        type->fullName = textField(state_, "name");
        if (type->fullName.empty())
            throw ScriptError("a type has no name");
        checkKeys(state_, type->fullName,
                  {"name", "base", "attributes", "fields", "methods", "constructors"});
        type->baseName = textField(state_, "base");
        type->attributes = readAttributes(state_);
        auto checkMember = [&] {
            checkKeys(state_, type->fullName + "." + textField(state_, 1),
                      {"static", "attributes"});
        };
        eachItem(state_, "fields", [&] {
            checkMember();
            type->fields.push_back({textField(state_, 1), textField(state_, 2),
                                    flagField(state_, "static"), readAttributes(state_)});
        });
        eachItem(state_, "methods", [&] {
            checkMember();
            type->methods.push_back({textField(state_, 1), flagField(state_, "static"), 0,
                                     readAttributes(state_), type.get()});
        });
        // A constructor is listed by the class of the parent it takes; an empty name is the one
        // without a parent.
        eachItem(state_, "constructors",
                 [&] { type->constructors.push_back(textField(state_, 1)); });
        // The registry keys are addresses of elements in these vectors, so the lists must be
        // complete by now: a later push_back could move the elements.
        makeClass(*type);
        return type;
    }

    /// The table behind the type's name: its methods, and the values of its static fields.
    void makeClass(ScriptType& type)
    {
        lua_newtable(state_);
        int table = lua_gettop(state_);
        lua_pushvalue(state_, -2); // the description on top again
        size_t i = 0;
        eachItem(state_, "methods", [&] {
            auto& method = type.methods[i++];
            if (lua_rawgeti(state_, -1, 2) != LUA_TFUNCTION)
                throw ScriptError(filled("{0}.{1} has no function", type.fullName, method.name));
            lua_Debug info;
            lua_pushvalue(state_, -1);
            lua_getinfo(state_, ">u", &info);
            // Lua counts the object as a parameter: `function(self, a, b)` has 3 and gives 2,
            // while a static `function(a, b)` gives 2 as it is. The bound at 0 serves a method
            // declared without parameters.
            method.parameters = std::max(0, int(info.nparams) - (method.isStatic ? 0 : 1));
            // One copy goes to the registry for invoke, the other into the class table for
            // scripts. There a later method of the same name replaces the earlier one, while both
            // keep their registry entries.
            lua_pushvalue(state_, -1);
            lua_rawsetp(state_, LUA_REGISTRYINDEX, &method);
            lua_setfield(state_, table, method.name.c_str());
        });
        i = 0;
        eachItem(state_, "constructors", [&] {
            lua_rawgeti(state_, -1, 2);
            lua_rawsetp(state_, LUA_REGISTRYINDEX, &type.constructors[i++]);
        });
        for (auto& field : type.fields)
            if (field.isStatic) {
                pushDefault(state_, field.type);
                lua_setfield(state_, table, field.name.c_str());
            }
        lua_pop(state_, 1);
        lua_rawsetp(state_, LUA_REGISTRYINDEX, &type);
    }

    /// Members that a class lacks are looked for in its base.
    void connectBase(ScriptType& type)
    {
        type.base = type.baseName.empty() ? nullptr : find(type.baseName);
        // If A is based on B and B on A, linking A passes and linking B fails, since A already
        // leads to B.
        if (type.base == &type || (type.base && type.base->is(type)))
            throw ScriptError(filled("{0} is its own base", type.fullName));
        lua_rawgetp(state_, LUA_REGISTRYINDEX, &type);
        lua_newtable(state_);
        lua_pushlightuserdata(state_, &type);
        lua_pushcclosure(state_, lua::native<makeRecord>, 1);
        lua_setfield(state_, -2, "__call");
        if (type.base)
            lua_rawgetp(state_, LUA_REGISTRYINDEX, type.base);
        else
            lua_pushnil(state_);
        lua_setfield(state_, -2, "__index");
        lua_setmetatable(state_, -2);
        lua_pop(state_, 1);
    }

    /// Makes an object of the table on top of the stack.
    Any newObject(ScriptType& type)
    {
        // The object gets the instance fields of its bases too, as a type's own list holds just
        // those it declares.
        for (ScriptType* at = &type; at; at = at->base)
            for (auto& field : at->fields)
                if (!field.isStatic) {
                    pushDefault(state_, field.type);
                    lua_setfield(state_, -2, field.name.c_str());
                }
        // Methods and static fields stay in the class table, where the object finds them by
        // `__index`; `__type` tells its type.
        lua_newtable(state_);
        lua_pushlightuserdata(state_, &type);
        lua_setfield(state_, -2, "__type");
        lua_rawgetp(state_, LUA_REGISTRYINDEX, &type);
        lua_setfield(state_, -2, "__index");
        lua_setmetatable(state_, -2);
        return lua::pull(state_, -1);
    }

    /// False if no constructor fits. A type that lists none has an empty one.
    bool runConstructor(ScriptType& type, const Any& object, const Any* parent)
    {
        const std::string* plain = nullptr;
        const std::string* chosen = nullptr;
        // The first constructor whose class fits the parent wins. With "" and "TQ.Fan" listed, a
        // parent that is no `TQ.Fan` gets the plain one; with "TQ.Fan" alone, construct answers an
        // empty Any.
        for (auto& name : type.constructors) {
            if (name.empty())
                plain = &name;
            else if (parent && !chosen && takes(name, *parent))
                chosen = &name;
        }
        auto constructor = chosen ? chosen : plain;
        if (!constructor)
            return type.constructors.empty();
        lua_rawgetp(state_, LUA_REGISTRYINDEX, constructor);
        lua::push(state_, object);
        if (chosen)
            lua::push(state_, *parent);
        if (auto view = chosen ? lua::testView(state_, -1) : nullptr)
            (*view)->hasEnded = nullptr; // it outlives what is made for it
        lua::call(state_, chosen ? 2 : 1);
        return true;
    }

    bool takes(std::string_view className, const Any& parent) const
    {
        if (auto script = parent.as<ScriptObject>()) {
            auto wanted = find(className);
            return wanted && script->type().is(*wanted);
        }
        const Type* type = nullptr;
        lua::View view{parent};
        auto wanted = members::type(className);
        // resolve sets type, so it must come before type is read; it gives null for an object that
        // is gone.
        return wanted && view.resolve(type) && type->is(*wanted);
    }

    void pushHolder(const ScriptField& field, ScriptType& type, const Any& self)
    {
        if (field.isStatic)
            lua_rawgetp(state_, LUA_REGISTRYINDEX, &type);
        else
            lua::push(state_, self);
        // The stack is evened out before the throw, as get and set don't clean up after it.
        if (!lua_istable(state_, -1)) {
            lua_pop(state_, 1);
            throw ScriptError(filled("{0} is read of another object", field.name));
        }
    }

    static constexpr int stepsInAFrame = 2; // of the collector: half a millisecond

    // ~LuaDomain closes the interpreter before the members are destroyed, so the budget its
    // allocator writes to and the types its registry points at still stand then.
    lua::Context context_;
    lua_State* state_;
    std::vector<std::unique_ptr<ScriptType>> owned_;
};

} // namespace

std::unique_ptr<IScriptDomain> makeLuaDomain(std::function<void()> onStopped)
{
    return std::make_unique<LuaDomain>(std::move(onStopped));
}

std::unique_ptr<IScriptDomain> makeLuaDomain()
{
    // The empty callback is never called, as ~Running tests it first.
    return makeLuaDomain({});
}
