#pragma once
#include "engine/ui/control.h"
#include "foundation/events/game_events.h"
#include "ui/widgets/basic_list_adapter.h"

namespace TQ::UI {

/// A page inside of a panel that is shown and hidden by itself. It hears events while it is shown.
class SubPanel : public Component {
public:
    /// Once, by the panel around it.
    void Init();
    void Show(const Any& args = {});
    void Hide();

    bool isShow() const { return isShow_; }
    Ptr<RectTransform> pageRect() const { return object().rect(); }
    Ptr<RectTransform> GetBtnRTF() const;

    void onDestroyed() override { Event.Release(); }
    const Type* plainElementsFrom() const override;

    Ref<Button> button; // that the player selects it with
    EventAgent Event;   // released whenever it is hidden

protected:
    virtual void OnInit() = 0;
    virtual void OnShow(const Any& args) = 0;
    virtual void OnHide() = 0;

private:
    bool isShow_ = false;

public:
    REFLECT_DERIVED(SubPanel, Component, button, isShow, pageRect, Event, GetBtnRTF)
};

/// A row that holds one page at a time.
class SubPanelListItemViewsHolder : public MyListItemViewsHolder<Ref<SubPanel>> {
public:
    void SetData(const Ref<SubPanel>& panel) override;

    Ref<SubPanel> Data;
};

/// A scrolling list of pages.
class SubPanelListAdapter : public BasicListAdapter<Ref<SubPanel>, SubPanelListItemViewsHolder> {
    using Base = BasicListAdapter<Ref<SubPanel>, SubPanelListItemViewsHolder>;
    REFLECT_DERIVED(SubPanelListAdapter, Base)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::SubPanel);
