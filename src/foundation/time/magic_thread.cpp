/*
 * Moves routines between the main thread and pool threads through two locked queues. Awaiting one
 * of the tags gives a wait marked with the address of a queue; the side that runs the task
 * recognises the other side's mark, puts the task into that queue and lets go of it. onUpdate
 * empties both queues, starting foreground tasks as routines and handing background ones to the
 * pool.
 */
#include "foundation/time/magic_thread.h"

#include "engine/reflection/hotfix.h"

namespace XTools {
namespace {

bool waitsFor(const Routine& task, const void* marker)
{
    return task.wait() && task.wait()->marker == marker;
}

/// Tasks on their way to the other side.
class Queue {
public:
    void add(Routine task)
    {
        std::lock_guard lock(mutex_);
        tasks_.push_back(std::move(task));
    }
    std::vector<Routine> take()
    {
        std::lock_guard lock(mutex_);
        return std::exchange(tasks_, {});
    }

private:
    std::mutex mutex_;
    std::vector<Routine> tasks_;
};

Queue foregroundTasks, backgroundTasks;

// The handler is taken by value and so lives in the coroutine across the wait; a reference would
// dangle once TheadCallback has returned.
Routine callLater(CommonBase::Handler update)
{
    co_await nextFrame;
    update.OnCall();
}

} // namespace

Wait operator co_await(BackgroundTask)
{
    return makeMarker(&backgroundTasks);
}

Wait operator co_await(ForegroundTask)
{
    return makeMarker(&foregroundTasks);
}

void MagicThread::StartForeground(Routine task)
{
    foregroundTasks.add(std::move(task));
}

void MagicThread::StartBackground(Routine task)
{
    backgroundTasks.add(std::move(task));
}

Routine MagicThread::TheadCallback(CommonBase::Handler update)
{
    HOTFIX_STATIC(TheadCallback, update);
    return callLater(std::move(update));
}

void MagicThread::onUpdate()
{
    HOTFIX(onUpdate);
    for (auto& task : foregroundTasks.take())
        start(runForeground(std::move(task)));
    for (auto& task : backgroundTasks.take())
        pool_->run([this, shared = std::make_shared<Routine>(std::move(task))] {
            runBackground(*shared);
        });
}

Routine MagicThread::runForeground(Routine task)
{
    while (task.step()) {
        if (waitsFor(task, &backgroundTasks)) {
            // Once queued, the task may be taken up by a pool thread, so this side must not step
            // it again.
            backgroundTasks.add(std::move(task));
            co_return;
        }
        co_await nextFrame;
    }
}

void MagicThread::runBackground(Routine& task) const
{
    try {
        // The flag is read before each step, so a task stops between steps and not within one. A
        // wait other than for the foreground just leads to the next resume.
        while (isRunning_ && task.resume())
            if (waitsFor(task, &foregroundTasks))
                return foregroundTasks.add(std::move(task));
    } catch (const std::exception& error) {
        auto failure = Log::Describe(error, std::source_location::current());
        Log::Error("Exception in MagicThread: {0}: {1} StackTrace:{2}", failure.source,
                   failure.message, failure.stackTrace);
    }
}

void MagicThread::onDestroyed()
{
    HOTFIX(onDestroyed);
    // Cleared before the pool goes, so that the loops in runBackground end ahead of their next
    // step.
    isRunning_ = false;
    pool_.reset();
    // The base forgets the instance only if it is this one or none is set; a duplicate thus leaves
    // isCreate true and the shared queues untouched.
    SingletonBehaviour::onDestroyed();
    if (isCreate()) // the tasks belong to another one
        return;
    foregroundTasks.take();
    backgroundTasks.take();
}

} // namespace XTools
