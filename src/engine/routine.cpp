/*
 * Drives a coroutine by polling: each step resumes it if its wait is over, and returns true until
 * it has ended.
 */
#include "engine/routine.h"

bool Wait::over() const
{
    switch (kind) {
    case GameTime:
        return Clock::time() >= until;
    case RealTime:
        return Clock::realTime() >= until;
    case Condition:
        return condition();
    default:
        return true;
    }
}

const Wait* Routine::wait() const
{
    return done() ? nullptr : handle_.promise().own.wait;
}

bool Routine::step()
{
    if (done())
        return false;
    auto& promise = handle_.promise();
    if (promise.own.wait && !promise.own.wait->over())
        return true;
    // Cleared first, as the resumed code may set its next wait.
    promise.own.wait = nullptr;
    promise.own.innermost.resume();
    if (!handle_.done())
        return true;
    // Taken out while thrown, so it is thrown once.
    if (promise.failure)
        std::rethrow_exception(std::exchange(promise.failure, {}));
    return false;
}
