/*
 * Sells cards from a stock that BarrackModule holds. Showing the page asks for the stock, and the
 * answer runs Refresh, which restarts the countdown and fills the list; the end of the countdown
 * asks again, and a paid renewal also ends in Refresh. offerOf turns a goods id into a card and a
 * price, both for the filter in Refresh and for the rows. A click on a row buys at once or goes
 * through CardBuyConfirmPanel, depending on the module's ShowBuyCheck.
 */
#include "panels/card/card_store.h"

#include "config/records/content/store.h"
#include "engine/reflection/adapt.h"
#include "modules/barrack/barrack_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/system/server_time.h"
#include "panels/card/card_icon.h"
#include "panels/card/common.h"
#include "panels/time_left.h"

namespace TQ::UI {

/// Without a card for what the tables lack.
static CardBuyConfirm offerOf(int32_t goodsId)
{
    auto goods = Config::StoreGoodsConfigLO::Get(goodsId);
    if (!goods || goods->goodsStr.empty() || goods->trueCostStr.empty())
        return {};
    // Only the first goods and the first cost of the entry count. The card is looked up unchecked,
    // so callers test card and not goodsId.
    return {goodsId, Config::BarrackCardConfigLO::Get(goods->goodsStr.front().code),
            goods->trueCostStr.front()};
}

void CardStorePage::OnInit()
{
    HOTFIX(OnInit);
    goodsList->Init();
    onClick(refreshBtn, this, &CardStorePage::PayForNewGoods);
    onClick(btn_OwnCost, ownCost.get(), &CommonCost::ShowTips);
}

void CardStorePage::OnShow()
{
    HOTFIX(OnShow);
    // Each showing allows one more request at the end of a countdown, even if the last date was
    // already past.
    mayAsk = true;
    AskForGoods();
}

void CardStorePage::OnHide()
{
    HOTFIX(OnHide);
}

void CardStorePage::AskForGoods()
{
    HOTFIX(AskForGoods);
    BarrackModule::instance->GetStoreInfo([self = Ref(this)] { self->Refresh(); });
}

void CardStorePage::PayForNewGoods()
{
    HOTFIX(PayForNewGoods);
    BarrackModule::instance->SendRefresh([self = Ref(this)] { self->Refresh(); });
}

void CardStorePage::Refresh()
{
    HOTFIX(Refresh);
    auto& barrack = *BarrackModule::instance;
    // The answer may arrive after the page was hidden; then no countdown is started.
    if (!barrack.CardStore || !isActiveAndEnabled())
        return;
    showCommission(ownCost, false);
    // The old countdown is stopped first, or two would run, the former with its outdated end.
    stop(countDown);
    countDown = start(CountDown());
    auto price = barrack.GetRefreshCost();
    setShown(refreshBtn, price);
    if (price)
        refreshCost->SetData(*price, true);
    auto goods = barrack.CardStore->goodsId;
    // Goods without a card in the tables are dropped here, so no row is made for them.
    std::erase_if(goods, [](int32_t id) { return !offerOf(id).card; });
    goodsList->SetDatas(goods);
}

Routine CardStorePage::CountDown()
{
    HOTFIX(CountDown);
    auto& store = BarrackModule::instance->CardStore;
    // end is copied once, so a new date takes effect only through a new countdown.
    return repeated(1, [self = Ref(this), end = store ? store->nextRefreshDate : 0] {
        return self->ShowTimeUntil(end);
    });
}

bool CardStorePage::ShowTimeUntil(int64_t end)
{
    HOTFIX(ShowTimeUntil, end);
    TimeLeft left(ticksUntil(end));
    timeTxt->setText(Lang::To("刷新倒计时:") + left.in("{0}:{1}:{2}"));
    // mayAsk is read and replaced in one go. When time runs out it is still true, so the goods are
    // asked for and it turns false; if the new date is past as well, the next call finds false and
    // does not ask. A date still ahead sets it to true again.
    if (std::exchange(mayAsk, !left.isOver) && left.isOver)
        AskForGoods(); // which the server has renewed by itself
    return !left.isOver;
}

void CardStoreItemComponent::onCreated()
{
    HOTFIX(onCreated);
    onClick(btn, this, &CardStoreItemComponent::OnClick);
}

void CardStoreItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    confirmData = offerOf(item.number<int32_t>());
    if (!confirmData.card)
        return;
    showCard(*confirmData.card, cardFrame, cardIcon, {}, name);
    cost->SetData(confirmData.cost, true);
    setShown(buyed, BarrackModule::instance->IsBuyed(confirmData.goodsId));
    setShown(need, false);
}

void CardStoreItemComponent::OnClick()
{
    HOTFIX(OnClick);
    if (BarrackModule::instance->ShowBuyCheck)
        showPanel("CardBuyConfirmPanel", confirmData);
    else
        BarrackModule::instance->SendBuy(confirmData.goodsId);
}

void CardBuyConfirmPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(checkBtn, this, &CardBuyConfirmPanel::OnCheck);
    onClick(cancelBtn, this, [](auto& self) { self.Hide(true); });
    onClick(confirmBtn, this, &CardBuyConfirmPanel::OnConfirm);
}

void CardBuyConfirmPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto offer = fit<CardBuyConfirm>(args);
    if (!offer || !offer->card)
        return;
    Data = *offer;
    checkState->SetState(!BarrackModule::instance->ShowBuyCheck);
    auto price = ItemIconFactory::Create(Data.cost);
    contentTxt->setText(Lang::To("是否花费<sprite n={0} w=30 h=30>#c1ee917 x{1}#n邀请{2}",
                                 price ? price->GetIcon() : "", Data.cost.amount,
                                 Data.card->name.text()));
}

void CardBuyConfirmPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    OnShow(args);
}

void CardBuyConfirmPanel::OnCheck()
{
    HOTFIX(OnCheck);
    // A reference into the module: the choice holds at once, even if the player then cancels.
    bool& asks = BarrackModule::instance->ShowBuyCheck;
    asks = !asks;
    checkState->SetState(!asks);
}

void CardBuyConfirmPanel::OnConfirm()
{
    HOTFIX(OnConfirm);
    if (auto offer = std::exchange(Data, {}); offer.card) // once, also while the panel fades
        BarrackModule::instance->SendBuy(offer.goodsId);
    Hide(true);
}

} // namespace TQ::UI
