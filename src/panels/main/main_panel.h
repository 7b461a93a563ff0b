#pragma once
#include "app/markers/badge_manager.h"
#include "engine/animation/tween.h"
#include "panels/screen.h"
#include "ui/input/scrollers.h"
#include "ui/panels/sub_panel.h"
#include "ui/state/state_toggle.h"

namespace TQ::UI {

/// The hub between battles: six pages in a strip that is swiped or turned by its tabs. It is shown
/// with the ShowMode of a page, or with nothing for the challenge.
class MainPanel : public UIPanelBase {
public:
    using ShowMode = UI::ShowMode;

    /// Where the strip stands.
    struct Place {
        int32_t index = 0;   // of the page at the left edge
        int32_t section = 0; // how much of it has gone by
        REFLECT(Place, index, section)
    };

    bool OnEscapeKey() override;
    void onUpdate() override;

    bool IsOpen(int32_t index) const;
    /// The scroller's position at that page, 0 to 1.
    float GetProgressByScrollRect(int32_t index) const;
    Place GetIndex(float position) const;
    /// Lets the strip glide to the page, or back if that is locked.
    void SetScrollRectValue(int32_t index);
    void SetBtnEffect(int32_t index);
    void ShowSubPanel(int32_t index);
    void Draging(int32_t index);
    void DragEnd(int32_t index);

    // Both in the order of ShowMode:
    std::vector<Ref<SubPanel>> subPanels;
    std::vector<Ref<BadgeComponent>> badges;
    Ref<SceneObject> pageRoot; // the strip
    Ref<SceneObject> maskBtn;  // slides along the tabs with it
    Ref<StateToggle> toggle;
    Ref<StateRoot> btnBg;
    Ref<ScrollOnBeginEndDrag> scrollArea;
    int32_t spaceThreshold = 150; // a swipe that long turns the page

    int32_t currentIndex = 0;
    bool isDraging = false;
    std::optional<Tween> tweenScroll; // until the frame after its end

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void LayOutPages();
    void TurnTo(int32_t index);
    void StopScroll();
    void UpdateBadges();
    bool OfferSavedBattle();
    Routine CountDown(std::vector<BadgeType> types);

    void OnBeginDrag();
    void OnEndDrag();
    void OnScrollRectChange(Vector2 position);
    void OnSelectChange(StateRoot& tab, int32_t index);
    bool OnPreChange(StateRoot& tab, int32_t index);

    float dragStartPosition = 0;

    REFLECT_DERIVED(MainPanel, UIPanelBase, subPanels, badges, pageRoot, maskBtn, toggle, btnBg,
                    scrollArea, spaceThreshold, currentIndex, isDraging, IsOpen, SetScrollRectValue,
                    SetBtnEffect)
};

/// A page that is nothing but its template: the doors to other screens.
class SocialPage : public SubPanel {
protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

    REFLECT_DERIVED(SocialPage, SubPanel)
};

} // namespace TQ::UI
