/*
 * Keeps the handlers of an event in a shared list that is never altered once published: each
 * insertion or removal copies it and swaps the copy in under the mutex. A firing holds the list it
 * found and calls the handlers without the lock, so they may subscribe, leave or fire again
 * meanwhile. Connections refer to the slots weakly and can outlive the event.
 */
#include "foundation/events/event.h"

namespace CommonBase {

void Connection::disconnect()
{
    // The flag goes first: a firing under way may still walk an older list that has this slot, and
    // it skips the handler by the flag alone.
    connected_ = false;
    if (auto event = event_.lock())
        event->unsubscribe(*this);
}

namespace {

struct Slot {
    IConnection connection;
    Shared<const Call> call; // lives in the lists alone: the handler may hold its connection
};
using List = std::vector<Slot>;

} // namespace

/// Whoever changes the list replaces it, so a firing walks the one that it found.
template <class Mutex>
struct BasicEvent<Mutex>::Slots final : IEvent {
    Shared<const List> list;
    Mutex mutex;

    Shared<const List> present()
    {
        std::lock_guard lock(mutex);
        return list;
    }

    void insert(Slot slot)
    {
        Shared<const List> old; // is freed without the lock
        std::lock_guard lock(mutex);
        auto changed = list ? std::make_shared<List>(*list) : std::make_shared<List>();
        // Inserting before the first lower group puts equals behind each other: with groups 5, 0,
        // -1 a new 0 lands between 0 and -1.
        auto lower = [&](auto& other) { return other.connection->group < slot.connection->group; };
        changed->insert(std::find_if(changed->begin(), changed->end(), lower), slot);
        old = std::exchange(list, std::move(changed));
    }

    bool unsubscribe(const Connection& connection) override
    {
        Shared<const List> old;
        std::lock_guard lock(mutex);
        auto isIt = [&](auto& slot) { return slot.connection.get() == &connection; };
        if (!list || std::none_of(list->begin(), list->end(), isIt))
            return false;
        auto changed = std::make_shared<List>(*list);
        std::erase_if(*changed, isIt);
        old = std::exchange(list, std::move(changed));
        return true;
    }
};

template <class Mutex>
BasicEvent<Mutex>::BasicEvent() : slots_(std::make_shared<Slots>())
{
}

template <class Mutex>
IConnection BasicEvent<Mutex>::add(int32_t group, Call call)
{
    // An empty call makes a connection that starts out disconnected. Firings skip it and so never
    // invoke the empty function, yet Count includes it.
    auto connection = std::make_shared<Connection>(group, bool(call), slots_);
    slots_->insert({connection, std::make_shared<const Call>(std::move(call))});
    return connection;
}

template <class Mutex>
IConnection BasicEvent<Mutex>::Subscribe(int32_t group, Shared<IAction> action)
{
    if (!action)
        return add(group, {});
    return add(group, [action = std::move(action)](std::span<const Any> args) {
        if (args.empty())
            action->Action();
        else if (args.size() == 1)
            action->Action(args[0]);
        else
            action->Action(args[0], args[1]);
        return true;
    });
}

template <class Mutex>
bool BasicEvent<Mutex>::fire(std::span<const Any> args)
{
    auto list = slots_->present();
    bool reached = false;
    if (!list)
        return false;
    for (auto& slot : *list) { // from here on the event itself may be gone
        if (!slot.connection->connected())
            continue;
        // Set before the call, so a handler that throws counts as reached too.
        reached = true;
        try {
            if (!(*slot.call)(args))
                return true;
        } catch (...) {
            Log::Caught();
        }
    }
    return reached;
}

template <class Mutex>
bool BasicEvent<Mutex>::unsubscribe(const IConnection& connection)
{
    // Leaves the connection's own flag alone, so a firing that already holds the old list still
    // calls the handler.
    return connection && slots_->unsubscribe(*connection);
}

template <class Mutex>
void BasicEvent<Mutex>::Release()
{
    // Declared before the lock and thus destroyed after it: freeing handlers may run destructors
    // that come back to this event.
    Shared<const List> old;
    std::lock_guard lock(slots_->mutex);
    old.swap(slots_->list);
}

template <class Mutex>
int32_t BasicEvent<Mutex>::Count() const
{
    auto list = slots_->present();
    return list ? int32_t(list->size()) : 0;
}

// The members are defined in this file, so other mutex types would not link without a line here.
template class BasicEvent<NoMutex>;
template class BasicEvent<std::mutex>;

} // namespace CommonBase
