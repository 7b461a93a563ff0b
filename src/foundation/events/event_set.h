#pragma once
#include "engine/ordered_map.h"
#include "foundation/events/event.h"

namespace CommonBase {

/// An event for every key: it begins with the first subscriber and ends with the first firing that
/// leaves it without any. A muted set drops firings. Handlers may destroy the set itself.
template <class Key, class Mutex = NoMutex>
class EventSet {
public:
    using Event = BasicEvent<Mutex>;
    using EventPointer = Shared<Event>;

    EventPointer getEvent(const Key& name, bool bCreateIfMissing)
    {
        return events_->get(name, bCreateIfMissing);
    }
    /// Its connections are not told.
    void removeEvent(const Key& name)
    {
        EventPointer removed; // is freed without the lock
        std::lock_guard lock(events_->mutex);
        if (auto at = events_->map.find(name); at != events_->map.end()) {
            removed = std::move(at->second);
            events_->map.erase(at);
        }
    }
    void removeAllEvents()
    {
        Map removed;
        std::lock_guard lock(events_->mutex);
        removed.swap(events_->map);
    }
    bool isEventPresent(const Key& name) { return getEvent(name, false) != nullptr; }

    /// A group may stand before the handler; see BasicEvent.
    template <class... GroupAndHandler>
    IConnection subscribe(const Key& name, GroupAndHandler&&... rest)
    {
        return getEvent(name, true)->subscribe(std::forward<GroupAndHandler>(rest)...);
    }
    template <class... GroupAndHandler>
    IConnection Subscribe(const Key& name, GroupAndHandler&&... rest)
    {
        return getEvent(name, true)->Subscribe(std::forward<GroupAndHandler>(rest)...);
    }

    /// With none, one or two arguments.
    template <class... Args>
    void fireEvent(Key name, Args&&... args)
    {
        if (isMuted)
            return;
        auto events = events_; // a handler may destroy the set
        auto event = events->get(name, false);
        if (!event)
            return;
        event->fireEvent(std::forward<Args>(args)...);
        if constexpr (std::same_as<Mutex, NoMutex>)
            events->dropIfEmpty(name, event);
    }

    std::atomic<bool> isMuted = false;

private:
    using Map = std::unordered_map<Key, EventPointer, Hasher, std::equal_to<>>;

    struct Events {
        Map map;
        Mutex mutex;

        EventPointer get(const Key& name, bool create)
        {
            std::lock_guard lock(mutex);
            if (auto at = map.find(name); at != map.end())
                return at->second;
            return create ? map[name] = std::make_shared<Event>() : nullptr;
        }
        /// A handler may have put a new event in its place.
        void dropIfEmpty(const Key& name, const EventPointer& fired)
        {
            if (fired->Count())
                return;
            if (auto at = map.find(name); at != map.end() && at->second == fired)
                map.erase(at);
        }
    };

    Shared<Events> events_ = std::make_shared<Events>();
};

/// For use from several threads; it keeps events that have lost their subscribers.
template <class Key>
using EventSetM = EventSet<Key, std::mutex>;

} // namespace CommonBase
