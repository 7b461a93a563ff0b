#pragma once
#include "engine/scene/object.h"
#include "foundation/events/game_events.h"

namespace TQ::UI {

class UIPanelHeader;

/// A part of the panel header, such as the currency bar. The header's state decides whether it is
/// there; what it subscribes through `Event` ends when it is hidden.
class HeaderPart : public Component {
public:
    void Init(Ptr<UIPanelHeader> header);
    void Show();
    void Hide();
    bool isVisable() const { return object().activeSelf(); }

    Ref<UIPanelHeader> parent;
    EventAgent Event;

protected:
    virtual void OnInit() = 0;
    virtual void OnShow() = 0;
    virtual void OnHide() {}

    REFLECT_DERIVED(HeaderPart, Component, parent, Event, isVisable)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::HeaderPart);
