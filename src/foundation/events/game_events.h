#pragma once
#include "foundation/events/event_key.h"
#include "foundation/events/keyed_events.h"

namespace Config {
struct ConditionSettingLO;
}
namespace TQ {
struct CurrencyChange;
namespace NetProto {
struct CostItemResult;
struct RewardResult;
} // namespace NetProto
namespace UI {
class GuideComponent;
class UIPanelBase;
} // namespace UI

/// The ways to hear and to fire game events, one for each kind. Handlers take the event's argument
/// or nothing:
///
///     Event.Subscribe(EventID::OnRefreshSign, [self = Ref(this)] { self->refresh(); });
///     Event.Subscribe(NetProto::CurrencyType::JADE, [](const CurrencyChange& change) { ... });
///     Event.FireEvent(EventID::OnSceneBoss, boss);
///
/// The records need to be known only where they are fired or heard.
template <class Base>
class GameEvents : public Base {
protected:
    using Base::hear;

public:
    using Base::fireKey;
    using IConnection = CommonBase::IConnection;

    /// Game events, costs, rewards, currencies.
    template <class Name, class F>
    requires std::is_enum_v<Name> IConnection Subscribe(Name name, F handler)
    {
        return hear(EventKey::Create(name), std::move(handler));
    }
    template <class F>
    IConnection Subscribe(StateEvent e1, AppStateType state, F handler)
    {
        return hear(EventKey::Create(e1, state), std::move(handler));
    }
    template <class F>
    IConnection Subscribe(GuideEvent ge, std::string_view id, F handler)
    {
        return hear(EventKey::Create(ge, id), std::move(handler));
    }
    /// A feature's condition holds.
    template <class F>
    IConnection Subscribe(std::string_view fid, F handler)
    {
        return hear(EventKey::CreateModuleOpen(fid), std::move(handler));
    }

    void fireEvent(EventID name) { fireKey(EventKey::Create(name)); }
    template <class T>
    void FireEvent(EventID name, T args)
    {
        fireKey(EventKey::Create(name), Any(std::move(args)));
    }
    template <class T>
    void FireEvent(StateEvent e1, AppStateType state, T args)
    {
        fireKey(EventKey::Create(e1, state), Any(std::move(args)));
    }
    template <class Data = NetProto::CostItemResult>
    void FireEvent(NetProto::CostType type, const std::type_identity_t<Data>& data)
    {
        fireKey(EventKey::Create(type), Any(data));
    }
    template <class Data = NetProto::RewardResult>
    void FireEvent(NetProto::RewardType type, const std::type_identity_t<Data>& data)
    {
        fireKey(EventKey::Create(type), Any(data));
    }
    template <class Change = CurrencyChange>
    void FireEvent(NetProto::CurrencyType name, const std::type_identity_t<Change>& cc)
    {
        fireKey(EventKey::Create(name), Any(cc));
    }
    template <class Panel = UI::UIPanelBase>
    void FireEvent(PanelEvent pe, std::string_view name, std::type_identity_t<Panel>* panel)
    {
        fireKey(EventKey::Create(pe, name), Any(Ref(panel)));
    }
    template <class Row = Config::ConditionSettingLO>
    void fireEvent(std::string_view fid, const std::type_identity_t<Row>* config)
    {
        fireKey(EventKey::CreateModuleOpen(fid), Any(config));
    }
    template <class Component = UI::GuideComponent>
    void fireEvent(GuideEvent ge, std::string_view id, std::type_identity_t<Component>* component)
    {
        fireKey(EventKey::Create(ge, id), Any(Ref(component)));
    }
};

/// The set behind the game events; there is one for the whole client.
class EventSet final : public GameEvents<KeyedEventSet> {
public:
    static EventSet& Global();
};

/// What one owner hears of the game events.
class EventAgent final : public GameEvents<KeyedEventAgent> {
    Ptr<KeyedEvents> heardSet() override { return &EventSet::Global(); }
};

} // namespace TQ
