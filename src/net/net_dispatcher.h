#pragma once
#include "engine/reflection/hotfix.h"
#include "foundation/time/dispatcher.h"

namespace TQ {

/// Runs received frames on the main thread in the order of their arrival; it can be paused.
class NetDispatcher final : public IDispatcher {
public:
    /// Once a frame, right after the main queue. Answers whether there was a frame.
    bool Update();
    /// Ends a pause and drops what it has held back.
    void Release();

    bool isStopMessage = false; // also stops the run that sets it

private:
    void post(CommonBase::Handler handler) override;
    void collect();

    std::mutex mutex_;
    std::vector<CommonBase::Handler> mMessages;
    std::deque<CommonBase::Handler> Waiting; // of the main thread
};

} // namespace TQ
