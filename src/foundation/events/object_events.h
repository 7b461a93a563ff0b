#pragma once
#include "foundation/events/event_key.h"
#include "foundation/events/keyed_events.h"

namespace TQ {

/// The events of one actor: its life, and the changes of its attributes by name.
///
///     actor.eventSet.SubscribeAtt("CURRENT_HP", [](double hp) { ... });
class ObjEvents : public KeyedEvents {
public:
    template <class F>
    IConnection Subscribe(ObjEvent name, F handler)
    {
        return hear(ObjEventKey::Create(name), std::move(handler));
    }
    template <class F>
    IConnection SubscribeAtt(std::string_view attid, F handler)
    {
        return hear(ObjEventKey::CreateAtt(attid), std::move(handler));
    }

    void fireEvent(ObjEvent name) { fireKey(ObjEventKey::Create(name)); }
    void FireEvent(ObjEvent name, const Any& args) { fireKey(ObjEventKey::Create(name), args); }
    void fireAttEvent(std::string_view attid, double currentValue)
    {
        fireKey(ObjEventKey::CreateAtt(attid), currentValue);
    }
};

/// The set that an actor carries.
class ObjEventSet final : public ObjEvents {
public:
    CommonBase::EventSet<uint64_t>& E() { return eventSet; }
    bool isMuted() const { return eventSet.isMuted; }
    void setMuted(bool muted) { eventSet.isMuted = muted; }
    void removeAllEvents();

    IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) override;
    void fireKey(uint64_t key) override;
    void fireKey(uint64_t key, const Any& argument) override;

private:
    CommonBase::EventSet<uint64_t> eventSet;
};

/// What one owner hears of one actor; it ends with the owner or by `Release`.
class ObjEventAgent final : public ObjEvents {
public:
    /// `eventSet` answers the actor's present set, null for none.
    explicit ObjEventAgent(std::function<Ptr<ObjEventSet>()> eventSet)
        : eventSet(std::move(eventSet))
    {
    }
    ObjEventAgent(const ObjEventAgent&) = delete;
    ~ObjEventAgent() { Release(); }

    void Release();

    IConnection subscribeKey(uint64_t key, const CommonBase::Call& handler) override;
    void fireKey(uint64_t key) override;
    void fireKey(uint64_t key, const Any& argument) override;

    std::vector<IConnection> Connects;

private:
    std::function<Ptr<ObjEventSet>()> eventSet;
};

} // namespace TQ
