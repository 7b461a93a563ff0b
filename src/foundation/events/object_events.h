#pragma once
#include "foundation/events/event_key.h"
#include "foundation/events/keyed_events.h"

namespace TQ {

/// The events of one actor: its life, and the changes of its attributes by name.
///
///     actor.eventSet.SubscribeAtt("CURRENT_HP", [](double hp) { ... });
template <class Base>
class ObjEvents : public Base {
protected:
    using Base::hear;

public:
    using Base::fireKey;
    using IConnection = CommonBase::IConnection;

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
class ObjEventSet final : public ObjEvents<KeyedEventSet> {};

/// What one owner hears of one actor.
class ObjEventAgent final : public ObjEvents<KeyedEventAgent> {
public:
    /// `eventSet` answers the actor's present set, null for none.
    explicit ObjEventAgent(std::function<Ptr<ObjEventSet>()> eventSet)
        : eventSet(std::move(eventSet))
    {
    }

private:
    Ptr<KeyedEvents> heardSet() override { return eventSet(); }

    std::function<Ptr<ObjEventSet>()> eventSet;
};

} // namespace TQ
