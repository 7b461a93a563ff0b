/*
 * Lets the player hire cards, one or five at a time from a normal or an advanced pool, and shows
 * what came. Both panels find their price with priceOf, which also tells whether an item pays;
 * that flag is kept and sent with the next draw. All draws go through hire, whose reply opens
 * BarrackRewardPanel, and its button calls hire again with the same record. A repeated tick in
 * each panel watches for the moment when a single draw becomes free.
 */
#include "panels/card/card_hiring.h"

#include "engine/reflection/adapt.h"
#include "modules/barrack/barrack_module.h"
#include "modules/common/common_module.h"
#include "modules/player/attribute_common.h"
#include "modules/system/server_time.h"
#include "panels/card/common.h"
#include "panels/time_left.h"

namespace TQ::UI {

using NetProto::RewardResult;

static constexpr int32_t NORMAL_TICKET = 1023, ADVANCED_TICKET = 1024;

/// The item if the player has it, else the currency; none if the table lacks it.
static Ptr<const Config::CostSO> priceOf(bool isNormal, bool isSingle, bool& isItem)
{
    // Only the first entry of each list counts. If the player can't pay the item, or the row names
    // none, the currency is returned and isItem is false. The result points into the config row
    // and isn't a copy.
    auto& barrack = *BarrackModule::instance;
    auto& row = isNormal ? *barrack.NormalConfig() : *barrack.AdvanceConfig();
    auto& items = isSingle ? row.singleItemCost : row.multiItemCost;
    auto& currencies = isSingle ? row.singleCurrencyCost : row.multiCurrencyCost;
    isItem = !items.empty() && CommonModule::Enough(items.front(), false);
    auto& costs = isItem ? items : currencies;
    return costs.empty() ? nullptr : &costs.front();
}

static void showPrice(const Ref<CommonCost>& shown, Ptr<const Config::CostSO> price)
{
    // A null price hides the widget, which is how a free draw appears.
    setShown(shown, price);
    if (price)
        shown->SetData(*price, true);
}

static TimeLeft untilFree(bool isNormal)
{
    auto& barrack = *BarrackModule::instance;
    return TimeLeft(ticksUntil(isNormal ? barrack.NormalFreeTime : barrack.AdvanceFreeTime));
}

/// Draws as the record says and shows it with what has come.
static void hire(BarrackReward draw, bool isItem)
{
    using Barrack = BarrackModule;
    // The two flags select one of four member functions of the module, called below with the same
    // arguments.
    auto send = draw.isNormal   ? draw.isSingle ? &Barrack::SendNormalOne : &Barrack::SendNormalFive
                : draw.isSingle ? &Barrack::SendAdvanceOne
                                : &Barrack::SendAdvanceFive;
    // Drawing again passes the last result in, and the new cards are appended to this list.
    draw.cards.clear();
    (*Barrack::instance.*send)(isItem, [draw](const std::vector<RewardResult>& rewards) {
        // The captured record is const inside the lambda, so the answer is gathered in a copy.
        auto got = draw;
        for (auto& reward : rewards) {
            // Rewards of other types aren't shown. If several currencies come, the last one is
            // kept.
            if (reward.type == NetProto::RewardType::CURRENCY)
                got.reward = std::make_shared<RewardResult>(reward);
            else if (reward.type == NetProto::RewardType::BARRACK_CARD)
                got.cards.push_back(Config::BarrackCardConfigLO::Get(reward.code));
        }
        // A code without a card record gave a null, which ShowCards would count as a card and pass
        // to an icon.
        std::erase(got.cards, nullptr);
        showPanel("BarrackRewardPanel", got);
    });
}

void CardGetPage::OnInit()
{
    HOTFIX(OnInit);
    // The first argument is isNormal, the second isSingle.
    onClick(normalGetOneBtn, this, [](auto& self) { self.Hire(true, true); });
    onClick(normalGetFiveBtn, this, [](auto& self) { self.Hire(true, false); });
    onClick(advanceGetOneBtn, this, [](auto& self) { self.Hire(false, true); });
    onClick(advanceGetFiveBtn, this, [](auto& self) { self.Hire(false, false); });
    logList->Init();
    onClick(btn_BarrackCoin, barrackCoin.get(), &CommonCost::ShowTips);
    onClick(btn_SudaCoin, sudaCoin.get(), &CommonCost::ShowTips);
    onClick(btn_BearCoin, bearCoin.get(), &CommonCost::ShowTips);
    onClick(btn_NormalRewardTips, normalRewardTips.get(), &CommonCost::ShowTips);
    onClick(btn_AvanceRewardTips, advanceRewardTips.get(), &CommonCost::ShowTips);
}

void CardGetPage::OnShow()
{
    HOTFIX(OnShow);
    showCommission(barrackCoin, true);
    sudaCoin->SetOwned(NetProto::RCVEnum::ITEM, NORMAL_TICKET, true);
    bearCoin->SetOwned(NetProto::RCVEnum::ITEM, ADVANCED_TICKET, true);
    // These two price the draws of five. The single draws are priced by the countdown, as their
    // price depends on the time.
    ShowNorml();
    ShowAdvance();
    // The page is shown again when the cards change, and without this a second countdown would run
    // beside the first.
    stop(countDown);
    countDown = start(CountDown());
    UpdateLog();
}

void CardGetPage::OnHide()
{
    HOTFIX(OnHide);
}

void CardGetPage::ShowNorml()
{
    HOTFIX(ShowNorml);
    normalRewardTips->SetData(Config::AttributeCommon::CardGetRewardWithWelfare(true), true);
    // priceOf also writes the flag that Hire sends later, so the price on screen and the way of
    // paying stay together. The table is indexed by isNormal, then isSingle.
    showPrice(normalGetFiveCost, priceOf(true, false, isItem[true][false]));
}

void CardGetPage::ShowAdvance()
{
    HOTFIX(ShowAdvance);
    advanceRewardTips->SetData(Config::AttributeCommon::CardGetRewardWithWelfare(false), true);
    showPrice(advanceGetFiveCost, priceOf(false, false, isItem[false][false]));
}

void CardGetPage::UpdateLog()
{
    HOTFIX(UpdateLog);
    logList->SetDatas(BarrackModule::instance->LogList);
    logList->ScrollToBottom();
}

Routine CardGetPage::CountDown()
{
    HOTFIX(CountDown);
    return repeated(1, [self = Ref(this)] {
        // Both are called before the results are joined: written straight into the ||, the second
        // would be skipped while the first still waits. The ticks end when both draws are free.
        bool normalWaits = self->ShowSingle(true), advanceWaits = self->ShowSingle(false);
        return normalWaits || advanceWaits;
    });
}

bool CardGetPage::ShowSingle(bool isNormal)
{
    HOTFIX(ShowSingle, isNormal);
    auto& time = isNormal ? normalFreeTime : advanceFreeTime;
    auto& caption = isNormal ? normalGetOne : advanceGetOne;
    auto& cost = isNormal ? normalGetOneCost : advanceGetOneCost;
    auto left = untilFree(isNormal);
    bool waits = !left.isOver;
    time->setText(waits ? left.in("免费：{0}:{1}:{2}") : "");
    caption->setText(Lang::To(waits ? "雇一个" : "免费"));
    auto price = priceOf(isNormal, true, isItem[isNormal][true]);
    // A free draw must not be sent as paid with an item. If the player holds enough of the item,
    // priceOf sets the flag to true; once the wait is over, this turns it back to false and the
    // price is hidden.
    isItem[isNormal][true] &= waits;
    showPrice(cost, waits ? price : nullptr);
    (isNormal ? normalBadge : advanceBadge)->UpdateBadge();
    return waits;
}

void CardGetPage::Hire(bool isNormal, bool isSingle)
{
    HOTFIX(Hire, isNormal, isSingle);
    // The record takes isSingle first, the reverse of this method's parameters.
    hire({isSingle, isNormal, {}, {}}, isItem[isNormal][isSingle]);
}

void BarrackRewardPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(againBtn, this, &BarrackRewardPanel::HireAgain);
}

void BarrackRewardPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    OnRefresh(args);
}

void BarrackRewardPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto got = fit<BarrackReward>(args);
    // Arguments of another type leave the last result on screen.
    if (!got)
        return;
    Data = *got;
    setShown(effect, false); // so that it plays from its start
    setShown(effect, true);
    ShowCards();
    // A new result may arrive while the countdown of the last one is running.
    stop(countDown);
    countDown = start(CountDown());
}

void BarrackRewardPanel::ShowCards()
{
    HOTFIX(ShowCards);
    setShown(oneCard, Data.isSingle);
    setShown(fiveCard, !Data.isSingle);
    auto icons = Data.isSingle ? std::vector{singleCard} : multiCards;
    // Icons without a card are hidden, so three cards on five icons leave the last two out. Cards
    // beyond the number of icons aren't shown.
    for (size_t i = 0; i < icons.size(); ++i) {
        setShown(icons[i], i < Data.cards.size());
        if (i < Data.cards.size())
            icons[i]->SetData(Data.cards[i]);
    }
    auto& reward = Data.isSingle ? singleReward : multiReward;
    setShown(reward, Data.reward != nullptr);
    if (Data.reward)
        reward->SetData(*Data.reward, true);
}

Routine BarrackRewardPanel::CountDown()
{
    HOTFIX(CountDown);
    return repeated(1, [self = Ref(this)] { return self->ShowAgain(); });
}

// Besides returning the price it sets isItem, which HireAgain sends.
Ptr<const Config::CostSO> BarrackRewardPanel::GetAgainCost()
{
    HOTFIX(GetAgainCost);
    return priceOf(Data.isNormal, Data.isSingle, isItem);
}

bool BarrackRewardPanel::ShowAgain()
{
    HOTFIX(ShowAgain);
    // Only single draws can be free. A draw of five therefore needs one pass and returns false; a
    // single draw is looked at each second until its free time comes.
    bool isFree = Data.isSingle && untilFree(Data.isNormal).isOver;
    againTxt->setText(Lang::To(isFree ? "免费" : "再来一次"));
    showPrice(againCost, isFree ? nullptr : GetAgainCost());
    // When the draw is free GetAgainCost isn't called, so a true from an earlier tick would remain
    // and the draw would be sent as paid with an item.
    isItem &= !isFree;
    return Data.isSingle && !isFree;
}

void BarrackRewardPanel::HireAgain()
{
    HOTFIX(HireAgain);
    // The record is passed by value, so hire can clear its cards while those on screen stay in
    // Data.
    hire(Data, isItem);
}

} // namespace TQ::UI
