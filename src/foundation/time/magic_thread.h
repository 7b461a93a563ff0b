#pragma once
#include "engine/platform/threads.h"
#include "foundation/events/callback.h"
#include "foundation/scene/singleton_behaviour.h"

namespace XTools {

/// Awaited by a task of MagicThread: the rest of it runs on a pool thread, or on the main thread.
struct BackgroundTask {};
struct ForegroundTask {};
inline constexpr BackgroundTask backgroundTask;
inline constexpr ForegroundTask foregroundTask;

Wait operator co_await(BackgroundTask);
Wait operator co_await(ForegroundTask);

/// Runs routines that change between the main thread and pool threads.
///
///     Routine merge()
///     {
///         co_await backgroundTask;
///         copyFiles();              // no frame waits for it
///         co_await foregroundTask;
///         showResult();
///     }
///     MagicThread::StartForeground(merge());
///
/// On a pool thread every other wait is over at once. A task reports by its own state alone. With
/// the end of the client it ends behind the step that runs.
class MagicThread : public SingletonBehaviour<MagicThread> {
public:
    // From any thread. Tasks begin in the next frame, those of the main thread first.
    static void StartForeground(Routine task);
    static void StartBackground(Routine task);
    template <class F, class... Args>
    requires std::invocable<F&, Args&...>
    static void StartForeground(F update, Args... p)
    {
        StartForeground(TheadCallback({std::move(update), std::move(p)...}));
    }
    template <class F, class... Args>
    requires std::invocable<F&, Args&...>
    static void StartBackground(F update, Args... p)
    {
        StartBackground(TheadCallback({std::move(update), std::move(p)...}));
    }
    /// A task that waits for a frame and then makes the call.
    static Routine TheadCallback(CommonBase::Handler update);

    void onUpdate() override;
    void onDestroyed() override;

private:
    static Routine runForeground(Routine task);
    void runBackground(Routine& task) const;

    std::atomic<bool> isRunning_ = true;
    std::unique_ptr<ThreadPool> pool_ = std::make_unique<ThreadPool>();

    REFLECT_DERIVED(MagicThread, Component)
};

} // namespace XTools
