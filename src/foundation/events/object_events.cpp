/*
 * Does for one actor what keyed events do in general. The set keeps the handlers by key, and an
 * agent reaches it through a stored function instead of a pointer, so an actor without a set is
 * simply not heard.
 */
#include "foundation/events/object_events.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void ObjEventSet::removeAllEvents()
{
    HOTFIX(removeAllEvents);
    eventSet.removeAllEvents();
}

CommonBase::IConnection ObjEventSet::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    return eventSet.getEvent(key, true)->add(-1, handler);
}

void ObjEventSet::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    eventSet.fireEvent(key);
}

void ObjEventSet::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    eventSet.fireEvent(key, argument);
}

CommonBase::IConnection ObjEventAgent::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    // The function is asked on each call; a handler stays with the set it was added to, even if
    // later firings reach another.
    auto set = eventSet();
    if (!set)
        return nullptr;
    Connects.push_back(set->subscribeKey(key, handler));
    return Connects.back();
}

void ObjEventAgent::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    if (auto set = eventSet())
        set->fireKey(key);
}

void ObjEventAgent::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    if (auto set = eventSet())
        set->fireKey(key, argument);
}

void ObjEventAgent::Release()
{
    HOTFIX(Release);
    // Connections made while this loop runs go into the fresh, empty list and are not ended by it.
    for (auto& connection : std::exchange(Connects, {}))
        connection->disconnect();
}

} // namespace TQ
