#pragma once
#include "engine/ui/dropdown.h"
#include "modules/equip/equip_data.h"
#include "modules/reply.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// A piece that may be taken apart.
struct ResloveItem {
    EquipPtr equip;
    bool selected = false;
    Action onClick;
    REFLECT(ResloveItem, equip, selected, onClick)
};

/// The row of a ResloveItem.
class ResloveItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Button> btn;
    Ref<CommonIcon> itemIcon;
    Ref<SceneObject> selected;
    REFLECT_DERIVED(ResloveItemComponent, ItemComponentBase, btn, itemIcon, selected)
};

/// Takes apart the pieces that the player picks by hand or with two filters.
class BatchReslovePanel : public UIPanelBase {
public:
    Ref<Dropdown> gradeDpd, qualityDpd; // 0: no filter; else that one and all below
    Ref<ItemTileView> equipList;
    Ref<Button> resloveBtn, rewards0, rewards1;
    Ref<SceneObject> tips, rewardItems;
    std::vector<Ref<CommonCost>> rewards;
    Ref<SceneObject> startEffect, endPos, endEffect;
    std::vector<EquipPtr> selectedEquips;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;
    void OnHide() override;

private:
    void UpdateRows();
    void ApplyFilters();
    void Toggle(size_t index);
    void ShowSelection();
    void Reslove();
    void OnResloved();
    Routine ShowEffect();
    static Routine arrive(Ref<BatchReslovePanel> self);
    void Finish();

    std::vector<Shared<ResloveItem>> equips;
    bool isFlying = false; // the rows still show pieces that are gone

    REFLECT_DERIVED(BatchReslovePanel, UIPanelBase, gradeDpd, qualityDpd, equipList, resloveBtn,
                    rewards0, rewards1, tips, rewardItems, rewards, canvas, startEffect, endPos,
                    endEffect, selectedEquips, equips)
};

/// Takes apart the piece that it is shown with.
class SingleReslovePanel : public UIPanelBase {
public:
    std::vector<Ref<CommonCost>> rewards;
    Ref<Button> resloveBtn;
    EquipPtr currentEquip;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Reslove();

    REFLECT_DERIVED(SingleReslovePanel, UIPanelBase, rewards, resloveBtn, currentEquip)
};

} // namespace TQ::UI
