#pragma once
#include "foundation/events/event_set.h"

namespace TQ {

/// Where the typed forms of an event set or an agent lead to.
class KeyedEvents {
public:
    using IConnection = CommonBase::IConnection;

    virtual IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) = 0;
    virtual void fireKey(uint64_t key) = 0;
    virtual void fireKey(uint64_t key, const Any& argument) = 0;

protected:
    ~KeyedEvents() = default;

    /// A plain handler, of the argument or of nothing.
    template <class F>
    IConnection hear(uint64_t key, F handler)
    {
        return subscribeKey(key, CommonBase::plainCall(std::move(handler)));
    }
};

} // namespace TQ
