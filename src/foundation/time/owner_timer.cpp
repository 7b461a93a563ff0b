/*
 * Registers timers with a manager and remembers their ids, so that an owner can cancel them.
 * SimpleTimer wraps each handler to count its firings and drops the entry when the last begins;
 * SingleTimer holds one id and releases it before taking the next.
 */
#include "foundation/time/owner_timer.h"

namespace qTimer {

int32_t SimpleTimer::Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler)
{
    if (!handler)
        return 0;
    // The id is known only after registration, so the callback shares this record and reads the id
    // when it fires.
    auto data = std::make_shared<Data>(0, num);
    auto counted = [self = Ref(this), data, handler = std::move(handler)] {
        if (data->total == 1)
            self->Datas_.erase(data->id);
        // With `num` 3 the total goes 3, 2, 1 and the entry is erased at 1; a `num` of 0 or less
        // is not counted, and its entry stays until cancelled.
        data->total -= data->total > 0;
        handler.OnCall(); // may destroy the owner
    };
    data->id = mgr->Add(start, interval, num, CommonBase::Handler(std::move(counted)));
    Datas_[data->id] = data;
    return data->id;
}

bool SimpleTimer::Cancel(int32_t timerid)
{
    bool own = Datas_.erase(timerid) > 0;
    return (mgr && mgr->Cancel(timerid)) || own;
}

void SimpleTimer::Release()
{
    for (auto& [id, data] : std::exchange(Datas_, {}))
        if (mgr)
            mgr->Cancel(id);
}

int32_t SingleTimer::Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler)
{
    Release();
    return timerid = mgr->Add(start, interval, num, std::move(handler));
}

void SingleTimer::Release()
{
    if (int32_t old = std::exchange(timerid, 0); old && mgr)
        mgr->Cancel(old);
}

} // namespace qTimer
