#pragma once
#include "engine/ui/event_kinds.h"
#include "ui/widgets/empty_graphic.h"

namespace TQ::UI {

class UIPanelBase;

/// The base of areas that nobody sees. A click on something that lies on them does not count.
class OnClickEventBase : public EmptyGraphic, public PointerClickHandler {
public:
    void onCreated() override;
    void onPointerClick(PointerEvent& event) override;

protected:
    virtual void OnInit() {}
    virtual void OnClick() = 0;

    REFLECT_DERIVED(OnClickEventBase, EmptyGraphic)
};

/// Hides the panel beside it.
class OnClickHidePanel : public OnClickEventBase {
protected:
    void OnInit() override;
    void OnClick() override;

private:
    Ref<UIPanelBase> panelBase;

    REFLECT_DERIVED(OnClickHidePanel, OnClickEventBase)
};

/// Shows a panel, or hides it if it is shown.
class OpenPanel : public Component, public PointerClickHandler {
public:
    std::string panelName;
    void onPointerClick(PointerEvent& event) override;

    REFLECT_DERIVED(OpenPanel, Component, panelName)
};

} // namespace TQ::UI
