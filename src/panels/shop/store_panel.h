#pragma once
#include "modules/store/store_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Its items are rows of StoreGoodsConfigLO.
class StoreComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> txt_Name, txt_Price, txt_Inventory, txt_discount;
    Ref<CommonIcon> itemIcon;
    Ref<CommonCost> commonCost;
    Ref<Button> button;
    Ref<StateRoot> state_Discount;
    REFLECT_DERIVED(StoreComponent, ItemComponentBase, txt_Name, txt_Price, txt_Inventory,
                    txt_discount, itemIcon, commonCost, button, state_Discount)
};

/// Goods for the game's own currencies, each with a stock for the day.
class StorePanel : public UIPanelBase {
public:
    StoreRefreshType storeRefreshTypeState() const; // that of the tab
    void setStoreRefreshTypeState(StoreRefreshType kind);
    void RefreshData(StoreRefreshType kind);
    Routine RefreshTime();

    Ref<StateRoot> state_StorePanel; // by StoreRefreshType
    Ref<Button> btn_Hot, btn_Item, btn_Gem;
    Ref<ItemTileView> goods_TileView;
    Ref<Text> txt_RefreshTime;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void ShowGoods(StoreRefreshType kind);

    RoutineId countDown = 0;

    REFLECT_DERIVED(StorePanel, UIPanelBase, state_StorePanel, btn_Hot, btn_Item, btn_Gem,
                    goods_TileView, txt_RefreshTime, storeRefreshTypeState,
                    setStoreRefreshTypeState, RefreshData)
};

/// Asks how many the player wants. It is shown with the row of the goods.
class StoreBuyTips : public UIPanelBase {
public:
    void RefreshValue();

    Ref<Text> txt_Name, txt_Des, txt_Value, txt_Inventory;
    Ref<CommonIcon> itemIcon;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_Add, btn_Sub, btn_Max, btn_Buy;

    Ptr<const Config::StoreGoodsConfigLO> storeGoodsConfigLO;
    int32_t inventory = 0;    // left in stock
    int32_t currentValue = 1; // chosen
    int32_t maxValue = 1;     // that the player can get

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Choose(int32_t count);
    void Buy();

    REFLECT_DERIVED(StoreBuyTips, UIPanelBase, txt_Name, txt_Des, txt_Value, txt_Inventory,
                    itemIcon, commonCost, btn_Add, btn_Sub, btn_Max, btn_Buy, storeGoodsConfigLO,
                    inventory, currentValue, maxValue, RefreshValue)
};

} // namespace TQ::UI
