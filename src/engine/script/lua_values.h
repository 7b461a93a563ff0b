#pragma once
#include "engine/script/script_domain.h"

#include <lua.hpp>

/// Values on their way between the client and Lua. Numbers, flags and texts become Lua's own;
/// everything else is handed over as a view whose members, items and methods are reached by name.
namespace lua {

/// What an interpreter knows of itself.
struct Context {
    static Context& of(lua_State* state)
    {
        return **static_cast<Context**>(lua_getextraspace(state));
    }

    lua_State* main = nullptr;
    size_t memory = 0;
    int64_t steps = 0; // since native code entered the script
    int depth = 0;
    std::vector<ScriptType*> types;
    std::map<const Field*, Any> replaced; // the client's own functions, by their static members
    std::exception_ptr reported;          // the last native failure whose place is in the log
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

/// Stands while native code runs a script; the outermost one grants new steps.
struct Running {
    explicit Running(Context& context) : context(context)
    {
        if (context.depth++ == 0)
            context.steps = 0;
    }
    ~Running()
    {
        if (--context.depth == 0)
            context.reported = nullptr;
    }
    Context& context;
};

/// The place of a native value: a value of its own, or a part of another view.
struct View {
    Any own;
    std::optional<Ref<Referable>> life; // of an object that `own` only points at
    std::shared_ptr<View> whole;        // of a part
    const Field* field = nullptr;       // the part is a member
    Any key;                            // or the item under this index or key

    /// The object itself, behind pointers and with its real class. Null once it is gone, as the
    /// item of a list that has shrunk.
    void* resolve(const Type*& type) const;
    bool isGone() const { return life && !*life; }
};

void push(lua_State* state, const Any& value);
Any pull(lua_State* state, int index);

/// Makes views and native classes known; a global name that nobody defined is looked up among them.
void openValues(lua_State* state);

/// Keeps a table or function of the script for native code.
class Held {
public:
    Held(lua_State* state, int index);
    ~Held();
    Held(const Held&) = delete;
    /// Throws ScriptError if the interpreter has gone.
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

/// For natives that scripts call: an exception becomes an error that the script may catch.
int asError(lua_State* state, std::exception_ptr exception);

template <int (*function)(lua_State*)>
int native(lua_State* state)
{
    std::exception_ptr failure;
    try {
        return function(state);
    } catch (const std::exception&) { // Lua's own errors are something else and pass
        failure = std::current_exception();
    }
    return asError(state, std::move(failure));
}

} // namespace lua
