#pragma once
#include "foundation/events/event_call.h"

namespace CommonBase {

class Connection;

class IEvent {
public:
    /// True if the connection was one of this event's.
    virtual bool unsubscribe(const Connection& connection) = 0;

protected:
    ~IEvent() = default;
};

/// What a subscriber keeps in order to leave. It may be dropped without leaving.
class Connection {
public:
    Connection(int32_t group, bool connected, std::weak_ptr<IEvent> event)
        : group(group), event_(std::move(event)), connected_(connected)
    {
    }

    bool connected() const { return connected_.load(std::memory_order_relaxed); }
    void disconnect();

    const int32_t group;

private:
    const std::weak_ptr<IEvent> event_;
    std::atomic<bool> connected_;
};
using IConnection = Shared<Connection>;

/// A handler of every form in one object.
class IAction {
public:
    virtual ~IAction() = default;
    virtual void Action() = 0;
    virtual void Action(const Any& p) = 0;
    virtual void Action(const Any& x, const Any& y) = 0;
};

/// For what only one thread uses.
struct NoMutex {
    void lock() {}
    void unlock() {}
};

/// A list of handlers that a firing calls in order: higher groups first, then as they came.
///
///     auto connection = event.Subscribe([](int32_t level) { ... });
///     event.fireEvent(7);
///     connection->disconnect();
///
/// `subscribe` takes handlers that stop a firing by answering false, `Subscribe` those that can't.
/// A handler without arguments hears every firing; one that misses its argument fails, which is
/// logged. Handlers may subscribe, disconnect, fire again and destroy the event itself.
template <class Mutex>
class BasicEvent {
public:
    BasicEvent();

    template <class F>
    IConnection subscribe(F handler)
    {
        return subscribe(-1, std::move(handler));
    }
    template <class F>
    IConnection subscribe(int32_t group, F handler)
    {
        return add(group, stoppingCall(std::move(handler)));
    }
    template <class F>
    IConnection Subscribe(F handler)
    {
        return Subscribe(-1, std::move(handler));
    }
    template <class F>
    IConnection Subscribe(int32_t group, F handler)
    {
        return add(group, plainCall(std::move(handler)));
    }
    IConnection Subscribe(Shared<IAction> action) { return Subscribe(-1, std::move(action)); }
    IConnection Subscribe(int32_t group, Shared<IAction> action);
    IConnection add(int32_t group, Call call);

    /// True if at least one handler was reached.
    bool fireEvent() { return fire({}); }
    bool fireEvent(Any argument) { return fire({&argument, 1}); }
    bool fireEvent(Any x, Any y)
    {
        const Any both[] = {std::move(x), std::move(y)};
        return fire(both);
    }

    bool unsubscribe(const IConnection& connection);
    /// Forgets the connections without telling them.
    void Release();
    int32_t Count() const;

private:
    struct Slots;

    bool fire(std::span<const Any> args);

    Shared<Slots> slots_; // connections and firings may outlive the event
};

using Event = BasicEvent<NoMutex>;
/// The same for use from several threads.
using EventM = BasicEvent<std::mutex>;

} // namespace CommonBase
