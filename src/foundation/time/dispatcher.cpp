/*
 * Queues calls under a lock and runs them in Update; the atomic flag spares an idle frame the
 * mutex.
 */
#include "foundation/time/dispatcher.h"

#include "engine/reflection/hotfix.h"

void MsgDispatcher::post(CommonBase::Handler handler)
{
    std::lock_guard lock(mutex_);
    messages_.push_back(std::move(handler));
    waiting_ = true;
}

void MsgDispatcher::Update()
{
    HOTFIX(Update);
    if (!waiting_)
        return;
    std::vector<CommonBase::Handler> batch;
    {
        std::lock_guard lock(mutex_);
        batch.swap(messages_);
        waiting_ = false;
    }
    // The lock is released by now, so a message may post another without a deadlock.
    for (auto& message : batch)
        message.OnCall();
}
