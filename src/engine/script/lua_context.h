#pragma once
#include "engine/script/script_domain.h"

#include <chrono>
// Not lua.hpp: it gives the functions names of C, which the C++ library of Debian 13 lacks.
#include <lauxlib.h>
#include <lua.h>
#include <lualib.h>

/// What an interpreter knows of itself, and how much it lets scripts do.
namespace lua {

/// Memory for all that the scripts hold; steps and time for each call that native code makes. Once
/// those are used up everything fails, so that no script can catch its way on.
class Budget {
public:
    /// Serves the interpreter, which gives the address of its budget.
    static void* allocate(void* budget, void* old, size_t oldSize, size_t newSize);

    void begin();
    /// Answers whether the scripts have held up the client so often that they must go.
    bool end();
    void count(int64_t steps) { steps_ += steps; }
    bool isSpent() const { return steps_ >= mostSteps || isLate(); }

private:
    static constexpr size_t largestMemory = 128 << 20;
    static constexpr int64_t mostSteps = 100'000'000; // about a second
    using Clock = std::chrono::steady_clock;
    bool isLate() const;

    size_t memory_ = 0;
    int64_t steps_ = 0;
    Clock::time_point began_;
    mutable std::optional<double> warnedAt_; // in seconds of this thread
    int overruns_ = 0;                       // in a row
    Clock::time_point lastOverrun_;
};

struct Context {
    static Context& of(lua_State* state)
    {
        return **static_cast<Context**>(lua_getextraspace(state));
    }
    /// For what is lent now: true once the call has ended that it is lent for; null outside of any.
    std::shared_ptr<const bool> lending();

    Budget budget;
    lua_State* main = nullptr;
    int depth = 0;                  // of calls from native code
    std::shared_ptr<bool> hasEnded; // of the innermost one, if anything was lent for it
    int turns = 0; // of the collector until what scripts have dropped of the client's is gone
    std::vector<ScriptType*> types;
    std::map<const Field*, Any> replaced; // the client's own functions, by their static members
    std::exception_ptr reported;          // the last native failure whose place is in the log
    std::string name;                     // apart from other interpreters'
    std::function<void()> onStopped;
    bool isStopped = false;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

/// Stands while native code runs a script. What was lent meanwhile ends with it; the outermost one
/// grants new steps and time.
class Running {
public:
    /// Throws ScriptError once the scripts are stopped.
    explicit Running(Context& context);
    Running(const Running&) = delete;
    ~Running();

private:
    Context& context_;
    std::shared_ptr<bool> outer_;
};

/// Makes the interpreter count its steps, and look at the clock now and then.
void countSteps(lua_State* state);
/// Fails if the script has used up what it had. For all that scripts call and that takes its time.
void checkBudget(lua_State* state);

/// For natives that scripts call: an exception becomes an error that the script may catch.
int asError(lua_State* state, std::exception_ptr exception);

template <int (*function)(lua_State*)>
int native(lua_State* state)
{
    std::exception_ptr failure;
    try {
        int results = function(state);
        checkBudget(state);
        return results;
    } catch (const std::exception&) { // Lua's own errors are something else and pass
        failure = std::current_exception();
    }
    return asError(state, std::move(failure));
}

} // namespace lua
