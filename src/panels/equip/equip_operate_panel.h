#pragma once
#include "panels/equip/equip_pages.h"
#include "panels/equip/gem_inlay.h"

namespace TQ::UI {

/// A worn piece that the player may choose.
struct EquipItem {
    EquipPtr equip;
    bool selected = false;
    std::function<void(const EquipPtr& equip)> onClick;
    REFLECT(EquipItem, equip, selected, onClick)
};

/// The row of an EquipItem.
class EquipItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    Ref<SceneObject> selected;
    Ref<Button> button;
    REFLECT_DERIVED(EquipItemComponent, ItemComponentBase, itemIcon, selected, button)
};

/// Where the worn pieces are upgraded, recast and set with gems. It is shown with an
/// EquipOperateData.
class EquipOperatePanel : public UIPanelBase {
public:
    /// A spark flies to the goal, which flashes then.
    Routine GetSequence(Ref<SceneObject> spark);

    Ref<ItemTileView> equipList;
    Ref<Button> upgradeBtn, recastBtn, mosaicBtn;
    Ref<StateRoot> tabState; // by EquipOperateType
    Ref<CommonIcon> currentEquipIcon;
    Ref<Text> nameTxt, descTxt;
    Ref<SceneObject> recastTips;
    Ref<SceneObject> upgradePos, superUpgradePos, endPos; // sparks, and the flash at their goal
    Ref<UpgradePage> upgradePage;
    Ref<RecastPage> recastPage;
    Ref<MosaicPage> mosaicPage;
    EquipPtr currentEquip;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void OnTabChanged();
    void OnPackChanged();
    void OnEquipClick(const EquipPtr& equip);
    void UpdateEquipList();
    void UpdateCurrentEquip();
    void OnUpgradeClick();
    void OnSuperUpgradeClick();
    void OnRecastClick();
    void Celebrate(const Ref<SceneObject>& spark, int32_t times);
    Routine ShowUpgradeEffect(Ref<SceneObject> spark, int32_t times);

    RoutineId showUpgradeEffect = 0;

    REFLECT_DERIVED(EquipOperatePanel, UIPanelBase, equipList, upgradeBtn, recastBtn, mosaicBtn,
                    tabState, currentEquipIcon, nameTxt, descTxt, recastTips, upgradePos,
                    superUpgradePos, endPos, upgradePage, recastPage, mosaicPage, currentEquip)
};

} // namespace TQ::UI
