/*
 * Passes handlers from a queue under a lock to a second one that Update empties without it, so a
 * running handler may post again.
 */
#include "net/net_dispatcher.h"

namespace TQ {

void NetDispatcher::post(CommonBase::Handler handler)
{
    std::lock_guard lock(mutex_);
    mMessages.push_back(std::move(handler));
}

void NetDispatcher::collect()
{
    std::lock_guard lock(mutex_);
    std::ranges::move(mMessages, std::back_inserter(Waiting));
    mMessages.clear();
}

bool NetDispatcher::Update()
{
    HOTFIX(Update);
    if (isStopMessage)
        return false;
    collect();
    bool isBusy = !Waiting.empty();
    // If the second of five handlers sets isStopMessage, the other three stay in Waiting.
    while (!Waiting.empty() && !isStopMessage) {
        auto message = std::move(Waiting.front());
        Waiting.pop_front();
        message.OnCall();
    }
    return isBusy;
}

void NetDispatcher::Release()
{
    HOTFIX(Release);
    isStopMessage = false;
    Waiting.clear();
}

} // namespace TQ
