#pragma once
#include "foundation/events/callback.h"

#include <atomic>
#include <mutex>
#include <vector>

/// Hands calls to another thread.
class IDispatcher {
public:
    /// The arguments behind the action are stored with it.
    template <class F, class... Args>
    void Message(F&& action, Args&&... args)
    {
        post(CommonBase::Handler(std::forward<F>(action), std::forward<Args>(args)...));
    }

protected:
    ~IDispatcher() = default;
    virtual void post(CommonBase::Handler handler) = 0;
};

/// Runs what any thread has posted, in order, once a frame on the main thread. What is posted
/// meanwhile waits for the next frame.
class MsgDispatcher final : public IDispatcher {
public:
    void Update();

private:
    void post(CommonBase::Handler handler) override;

    std::mutex mutex_;
    std::vector<CommonBase::Handler> messages_;
    std::atomic<bool> waiting_ = false;
};
