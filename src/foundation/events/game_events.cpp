#include "foundation/events/game_events.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

EventSet& EventSet::Global()
{
    static EventSet set;
    return set;
}

void EventSet::removeAllEvents()
{
    HOTFIX(removeAllEvents);
    eventSet.removeAllEvents();
}

CommonBase::IConnection EventSet::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    return eventSet.getEvent(key, true)->add(-1, handler);
}

void EventSet::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    eventSet.fireEvent(key);
}

void EventSet::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    eventSet.fireEvent(key, argument);
}

CommonBase::IConnection EventAgent::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    Connects.push_back(EventSet::Global().subscribeKey(key, handler));
    return Connects.back();
}

void EventAgent::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    EventSet::Global().fireKey(key);
}

void EventAgent::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    EventSet::Global().fireKey(key, argument);
}

void EventAgent::Release()
{
    HOTFIX(Release);
    for (auto& connection : std::exchange(Connects, {}))
        connection->disconnect();
}

} // namespace TQ
