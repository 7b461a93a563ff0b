/*
 * Shows the daily goods of a store by tab and lets the player choose how many to buy. Choosing a
 * tab sets the state, and the refresh event then makes StorePanel request that tab's goods and
 * show them when the callback runs. A click on a cell passes its config row to StoreBuyTips, which
 * works out the limits from the stock and the player's means. After a purchase it works them out
 * again, since both have changed.
 */
#include "panels/shop/store_panel.h"

#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/rows.h"
#include "panels/widgets/stock.h"

namespace TQ::UI {

using Goods = Config::StoreGoodsConfigLO;

/// Null unless it is a row with a thing and a price.
static Ptr<const Goods> goodsOf(const Any& item)
{
    auto goods = item.as<Goods>();
    // Callers read element 0 of both lists without a test of their own, so this check has to cover
    // both.
    return goods && !goods->goodsStr.empty() && !goods->trueCostStr.empty() ? goods : nullptr;
}

// The store

void StoreComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto goods = goodsOf(item);
    auto thing = goods ? ItemIconFactory::Create(goods->goodsStr[0]) : nullptr;
    if (!thing)
        return;
    txt_Name->setText(thing->GetName());
    itemIcon->SetData(thing);
    txt_Price->setText(Lang::To("原价:{0}", goods->price));
    commonCost->SetData(goods->trueCostStr[0], true);
    txt_Inventory->setText(Lang::To("库存:<color=#13e631>{0}</color>", stockOf(*goods)));
    state_Discount->CurrentState(goods->discount != 0);
    txt_discount->setText(Lang::To("{0}折", goods->discount));
    // The row itself is the argument; StoreBuyTips checks it again with goodsOf.
    onClick(button, [goods] { showPanel("StoreBuyTips", goods); });
}

void StorePanel::OnInit()
{
    HOTFIX(OnInit);
    goods_TileView->Init();
    onClick(btn_Hot, this,
            [](auto& self) { self.setStoreRefreshTypeState(StoreRefreshType::HOT); });
    onClick(btn_Item, this,
            [](auto& self) { self.setStoreRefreshTypeState(StoreRefreshType::ITEM); });
    onClick(btn_Gem, this,
            [](auto& self) { self.setStoreRefreshTypeState(StoreRefreshType::GEM); });
}

// The subscription must come before the tab is set, because setting the tab fires the event that
// loads the first goods.
void StorePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // After a payment the event names no store.
    Event.Subscribe(EventID::OnRefreshStore,
                    [self = Ref(this)] { self->RefreshData(self->storeRefreshTypeState()); });
    setStoreRefreshTypeState(StoreRefreshType::HOT);
}

StoreRefreshType StorePanel::storeRefreshTypeState() const
{
    HOTFIX(storeRefreshTypeState);
    return StoreRefreshType(state_StorePanel->CurrentState());
}

// The state is written before the event is fired, since the handler in OnShow reads the tab from
// the state and not from the event.
void StorePanel::setStoreRefreshTypeState(StoreRefreshType kind)
{
    HOTFIX(setStoreRefreshTypeState, kind);
    state_StorePanel->CurrentState(int32_t(kind));
    StoreModule::instance->storeRefreshType = kind;
    Event.FireEvent(EventID::OnRefreshStore, kind);
}

void StorePanel::RefreshData(StoreRefreshType kind)
{
    HOTFIX(RefreshData, kind);
    StoreModule::instance->SendGetInfo(filled("{0}", kind),
                                       [self = Ref(this), kind] { self->ShowGoods(kind); });
}

void StorePanel::ShowGoods(StoreRefreshType kind)
{
    HOTFIX(ShowGoods, kind);
    // The callback may run after the panel was closed; then no list is filled and no countdown is
    // started.
    if (!isVisible())
        return;
    goods_TileView->SetDatas(valueIn(StoreModule::instance->StoreGoodsDic(), kind));
    // The former countdown ends first, or each refresh would add another one writing to the same
    // text.
    stop(countDown);
    countDown = start(RefreshTime());
}

Routine StorePanel::RefreshTime()
{
    HOTFIX(RefreshTime);
    return showResetTime(txt_RefreshTime);
}

// The purchase

void StoreBuyTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Add, this, [](auto& self) {
        // Adding stops at the stock, not at maxValue, so the player can choose more than they can
        // pay for.
        if (self.currentValue < self.inventory)
            self.Choose(self.currentValue + 1);
    });
    onClick(btn_Sub, this, [](auto& self) {
        if (self.currentValue > 1)
            self.Choose(self.currentValue - 1);
    });
    onClick(btn_Max, this, [](auto& self) { self.Choose(self.maxValue); });
    onClick(btn_Buy, this, &StoreBuyTips::Buy);
}

void StoreBuyTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    storeGoodsConfigLO = goodsOf(args);
    auto thing =
        storeGoodsConfigLO ? ItemIconFactory::Create(storeGoodsConfigLO->goodsStr[0]) : nullptr;
    if (!thing)
        return;
    txt_Name->setText(thing->GetName());
    txt_Des->setText(thing->GetDesc());
    itemIcon->SetData(thing);
    // Each showing starts with one piece, and Choose also draws the stock and the price.
    Choose(1);
}

// The count need not be in range, as RefreshValue clamps it before it is shown.
void StoreBuyTips::Choose(int32_t count)
{
    HOTFIX(Choose, count);
    currentValue = count;
    RefreshValue();
}

void StoreBuyTips::RefreshValue()
{
    HOTFIX(RefreshValue);
    auto price =
        storeGoodsConfigLO ? ItemIconFactory::Create(storeGoodsConfigLO->trueCostStr[0]) : nullptr;
    if (!price)
        return;
    inventory = stockOf(*storeGoodsConfigLO);
    int64_t owned = price->GetOwnedAmount(), unit = price->amount;
    // A unit price of 0 skips the division and leaves the stock as the limit.
    bool isShort = unit > 0 && owned / unit < inventory;
    // With 250 owned, a unit price of 100 and 5 in stock, the limit is 2. With 50 owned it is 1
    // and not 0. The cast can't overflow, because the quotient is below the stock, which is an
    // int32_t.
    maxValue = isShort ? int32_t(std::max<int64_t>(owned / unit, 1)) : inventory;
    // An empty stock still gives the range 1 to 1, as std::clamp needs an upper bound no smaller
    // than the lower.
    currentValue = std::clamp(currentValue, 1, std::max(inventory, 1));
    txt_Value->setText(filled("{0}", currentValue));
    txt_Inventory->setText(Lang::To("今日剩余库存：<color=#13e631>{0}</color>", inventory));
    commonCost->SetData(price, times(unit, currentValue), true);
}

void StoreBuyTips::Buy()
{
    HOTFIX(Buy);
    if (!storeGoodsConfigLO)
        return;
    auto& one = storeGoodsConfigLO->goodsStr[0];
    // Three purchases of 10 pieces are shown as 30. The list is built now and captured by value,
    // so a later change of the count can't alter the message.
    CommonModule::Rewards bought{{one.type, one.code, times(one.amount, currentValue)}};
    StoreModule::instance->SendBuy(storeGoodsConfigLO->id, currentValue,
                                   [self = Ref(this), bought] {
                                       CommonModule::ShowRewardTips(bought);
                                       self->RefreshValue();
                                   });
}

} // namespace TQ::UI
