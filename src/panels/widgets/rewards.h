#pragma once
#include "config/rewards.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Of a RewardResult or a RewardSO; null for anything else.
IconDataPtr iconOfReward(const Any& reward);

/// A reward with its name, where the template has a text for that.
class RewardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& reward) override;

    Ref<CommonIcon> itemIcon;
    Ref<Text> txt_Name;
    REFLECT_DERIVED(RewardCompontent, ItemComponentBase, itemIcon, txt_Name)
};

/// A reward as its icon alone.
class RewardItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& reward) override;

    Ref<CommonIcon> itemIcon;
    REFLECT_DERIVED(RewardItemComponent, ItemComponentBase, itemIcon)
};

/// A reward that may be had.
class RewardPreviewCompontent : public ItemComponentBase {
public:
    void SetData(const Any& reward) override;

    Ref<CommonIcon> commonIcon;
    REFLECT_DERIVED(RewardPreviewCompontent, ItemComponentBase, commonIcon)
};

/// One of several rewards to choose from.
struct RewardSelectItem {
    Config::RewardSO reward;
    bool selected = false;
    std::function<void()> onSelect; // clears the choice of the others
    REFLECT(RewardSelectItem, reward, selected, onSelect)
};

/// Its items are shared pointers to RewardSelectItem.
class RewardSelectItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<CommonIcon> rewardIcon;
    Ref<SceneObject> selected;
    Ref<Button> btn;
    Shared<RewardSelectItem> Data;

private:
    void OnClick();

    REFLECT_DERIVED(RewardSelectItemComponent, ItemComponentBase, rewardIcon, selected, btn, Data)
};

/// What the player has just got. It is shown with a list of either kind of reward, and adds those
/// that come while it is open.
class RewardTips : public UIPanelBase {
public:
    void OnOvertaken(const Any& args) override;

    Ref<ItemTileView> reward_TileView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;
    void OnHide() override;

    AnyList rewards;

    REFLECT_DERIVED(RewardTips, UIPanelBase, reward_TileView)
};

/// What the player may get.
class RewardPreviewTips : public RewardTips {
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(RewardPreviewTips, RewardTips)
};

} // namespace TQ::UI
