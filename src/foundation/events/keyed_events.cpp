/*
 * Takes subscriptions and firings by number key to an event set. A set handles them itself, while
 * an agent passes them on to the set that heardSet names at that moment and remembers the
 * connections it gets, so that Release can end them all at once.
 */
#include "foundation/events/keyed_events.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void KeyedEventSet::removeAllEvents()
{
    HOTFIX(removeAllEvents);
    eventSet.removeAllEvents();
}

CommonBase::IConnection KeyedEventSet::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    return eventSet.getEvent(key, true)->add(-1, handler);
}

void KeyedEventSet::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    eventSet.fireEvent(key);
}

void KeyedEventSet::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    eventSet.fireEvent(key, argument);
}

CommonBase::IConnection KeyedEventAgent::subscribeKey(uint64_t key, const CommonBase::Call& handler)
{
    HOTFIX(subscribeKey, key, handler);
    auto set = heardSet();
    // Without a set nothing is recorded and the caller gets a null connection.
    if (!set)
        return nullptr;
    auto connection = set->subscribeKey(key, handler);
    if (connection) // which a replacement may leave out
        Connects.push_back(connection);
    return connection;
}

void KeyedEventAgent::fireKey(uint64_t key)
{
    HOTFIX(fireKey, key);
    if (auto set = heardSet())
        set->fireKey(key);
}

void KeyedEventAgent::fireKey(uint64_t key, const Any& argument)
{
    HOTFIX(fireKey, key, argument);
    if (auto set = heardSet())
        set->fireKey(key, argument);
}

void KeyedEventAgent::Release()
{
    HOTFIX(Release);
    // The list is emptied before the first disconnect, so a call that comes back here meanwhile
    // finds nothing to end twice.
    for (auto& connection : std::exchange(Connects, {}))
        connection->disconnect();
}

} // namespace TQ
