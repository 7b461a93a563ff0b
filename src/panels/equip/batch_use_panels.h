#pragma once
#include "modules/icon/item_data.h"
#include "panels/widgets/rewards.h"

namespace TQ::UI {

/// Asks how many of a stack the player uses. It is shown with the stack's ItemData.
class ItemAmountPanel : public UIPanelBase {
public:
    Ref<Text> itemName, itemAmount, numTxt;
    Ref<Button> cutBtn, addBtn, maxBtn, useBtn;
    Shared<ItemData> currentItem;
    int32_t selectAmount = 0;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    virtual void ShowItem() = 0;
    virtual void Use() = 0;

private:
    int32_t Most() const;
    void Choose(int32_t amount);

    REFLECT_DERIVED(ItemAmountPanel, UIPanelBase, itemName, itemAmount, numTxt, cutBtn, addBtn,
                    maxBtn, useBtn, currentItem, selectAmount)
};

/// Uses several of an item at once.
class ItemBatchUsePanel : public ItemAmountPanel {
public:
    Ref<CommonIcon> itemIcon;

protected:
    void ShowItem() override;
    void Use() override;

    REFLECT_DERIVED(ItemBatchUsePanel, ItemAmountPanel, itemIcon)
};

/// Opens boxes, each for the one of their rewards that the player chooses.
class ItemBoxBatchUsePanel : public ItemAmountPanel {
public:
    Ref<ItemTileView> rewardList;
    int32_t selectIndex = -1; // none

protected:
    void OnInit() override;
    void ShowItem() override;
    void Use() override;

private:
    void OnSelect(int32_t index);

    std::vector<Shared<RewardSelectItem>> choices;

    REFLECT_DERIVED(ItemBoxBatchUsePanel, ItemAmountPanel, rewardList, selectIndex)
};

/// A text as the row of an ItemCombobox.
class ItemComboboxComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> text;
    REFLECT_DERIVED(ItemComboboxComponent, ItemComponentBase, text)
};

} // namespace TQ::UI
