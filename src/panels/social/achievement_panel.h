#pragma once
#include "app/markers/badge_manager.h"
#include "engine/ui/slider.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The row of a TaskData.
class AchievementItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> nameTxt, progressTxt;
    Ref<ItemTileView> rewards;
    // At most one of these is seen:
    Ref<Button> getBtn;
    Ref<Slider> progressSld;
    Ref<SceneObject> finished, unlock;
    REFLECT_DERIVED(AchievementItemComponent, ItemComponentBase, nameTxt, progressTxt, rewards,
                    getBtn, progressSld, finished, unlock)
};

/// The achievements of each kind, and their rewards.
class AchievementPanel : public UIPanelBase {
public:
    void OnTabChanged();

    Ref<ItemTileView> achievementList;
    Ref<StateRoot> tabState; // an AchievementType
    Ref<Button> levelBtn, personalBtn, getAllBtn;
    Ref<BadgeComponent> levelBadge, personalBadge;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(AchievementPanel, UIPanelBase, achievementList, tabState, levelBtn, personalBtn,
                    getAllBtn, levelBadge, personalBadge, OnTabChanged)
};

} // namespace TQ::UI
