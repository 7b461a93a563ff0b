/*
 * Keeps scripts within limits of memory, steps and time. A Running stands around a call into
 * scripts: the outermost one resets the budget, a hook charges steps to it meanwhile, and on the
 * way out the budget decides whether the interpreter is stopped. The Running also marks what was
 * lent during its call as ended.
 */
#include "engine/script/lua_context.h"

#include "engine/guard.h"

#include <ctime>

namespace lua {
namespace {

constexpr int stepsBetweenLooks = 10'000;
constexpr std::chrono::seconds fast(3); // after it the thread's own time counts
constexpr double mostSeconds = 2;
constexpr int mostOverruns = 10;
constexpr std::chrono::seconds calm(30); // ends a row of overruns

/// Without the time that other programs took.
double threadSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void onSteps(lua_State* state, lua_Debug*)
{
    auto& budget = Context::of(state).budget;
    budget.count(lua_gethookcount(state));
    // Once the budget is spent the hook fires at each step, so a script that catches the error
    // fails again at once.
    lua_sethook(state, onSteps, LUA_MASKCOUNT, budget.isSpent() ? 1 : stepsBetweenLooks);
    checkBudget(state);
}

} // namespace

void* Budget::allocate(void* data, void* old, size_t oldSize, size_t newSize)
{
    auto& used = static_cast<Budget*>(data)->memory_;
    if (!old)
        oldSize = 0; // then it names a kind of object
    if (newSize == 0) {
        used -= oldSize;
        std::free(old);
        return nullptr;
    }
    // Only growth is refused; Lua then collects garbage and tries again before it reports a lack
    // of memory.
    if (newSize > oldSize && used + newSize - oldSize > largestMemory)
        return nullptr;
    void* memory = std::realloc(old, newSize);
    if (memory)
        used += newSize - oldSize;
    return memory;
}

void Budget::begin()
{
    steps_ = 0;
    began_ = Clock::now();
    warnedAt_.reset();
}

bool Budget::end()
{
    if (!isSpent())
        return false;
    auto now = Clock::now();
    // Overruns 20 seconds apart add up; one that comes 31 seconds after the last starts at 1
    // again.
    overruns_ = now - lastOverrun_ > calm ? 1 : overruns_ + 1;
    lastOverrun_ = now;
    return overruns_ == mostOverruns;
}

bool Budget::isLate() const
{
    if (Clock::now() - began_ < fast)
        return false;
    // The first look after three seconds only notes the thread's time: if that is 10.0, the budget
    // is spent above 12.0.
    if (!warnedAt_)
        warnedAt_ = threadSeconds();
    return threadSeconds() - *warnedAt_ > mostSeconds;
}

std::shared_ptr<const bool> Context::lending()
{
    if (!hasEnded && depth > 0)
        hasEnded = std::make_shared<bool>(false);
    return hasEnded;
}

Running::Running(Context& context) : context_(context)
{
    if (context.isStopped)
        throw ScriptError("the scripts were stopped");
    // A nested call starts with nothing lent; the outer flag comes back in the destructor.
    outer_ = std::exchange(context.hasEnded, nullptr);
    if (context.depth++ == 0)
        context.budget.begin();
}

Running::~Running()
{
    if (auto hasEnded = std::exchange(context_.hasEnded, std::move(outer_)))
        *hasEnded = true;
    if (--context_.depth > 0)
        return;
    context_.reported = nullptr;
    if (!context_.budget.end())
        return;
    context_.isStopped = true;
    if (context_.onStopped)
        guarded(context_.onStopped);
}

void countSteps(lua_State* state)
{
    lua_sethook(state, onSteps, LUA_MASKCOUNT, stepsBetweenLooks);
}

void checkBudget(lua_State* state)
{
    if (Context::of(state).budget.isSpent())
        luaL_error(state, "the script takes too many steps or too much time");
}

} // namespace lua
