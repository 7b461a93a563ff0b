/*
 * Drives a chain of nested routines: step() asks the one wait on which the whole chain stands and,
 * once that is over, resume() runs the innermost part on to the next wait.
 */
#include "engine/scene/routine.h"

bool Wait::over() const
{
    switch (kind) {
    case GameTime:
        return Clock::time() >= until;
    case RealTime:
        return Clock::realTime() >= until;
    case Condition:
        return condition(closure);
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
    auto present = wait();
    return present && !present->over() ? true : resume();
}

bool Routine::resume()
{
    if (done())
        return false;
    auto& promise = handle_.promise();
    // Cleared first, since the Wait it points at ends when its part runs on.
    promise.own.wait = nullptr;
    promise.own.innermost.resume();
    if (!handle_.done())
        return true;
    if (promise.failure)
        std::rethrow_exception(std::exchange(promise.failure, {}));
    return false;
}
