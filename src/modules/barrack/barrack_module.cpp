/*
 * Keeps the player's cards and suits, works out the attributes that the suits give, and sends the
 * hiring, suit and store requests. OnServerSync fills the state from the login data; later, reward
 * and cost results change the counts through AddCards, and OnActivated extends the active suits.
 * Suit data runs through a chain of InitSectCardSuits, UpdateSuitCardAttrs and UpdateAttrDict,
 * where each step reads what the one before has left. Count changes, activations, draws and
 * purchases are followed by UpdateBarrackSuits, so that listeners can read the state anew.
 */
#include "modules/barrack/barrack_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/needs.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "modules/store/store_module.h"
#include "modules/system/server_time.h"

namespace TQ {

using Config::BarrackCardSuitAttrsConfigLO;

static constexpr char STORE[] = "CARD";
static constexpr size_t LONGEST_LOG = 1000;

void BarrackModule::OnAwake()
{
    HOTFIX(OnAwake);
    // These two handlers do the counting; the reply handlers for hiring, buying and taking apart
    // leave CardDict alone.
    hear(*this, NetProto::CostType::BARRACK_CARD, &BarrackModule::CostCard);
    hear(*this, NetProto::RewardType::BARRACK_CARD, &BarrackModule::RewardCard);
}

void BarrackModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::BarrackLoginInfo>(data);
    if (!info)
        return;
    CardDict = info->cards;
    ActiveCardSuit = info->activeCardSuit;
    LogList = info->post;
    // A key that the server leaves out keeps the time held so far, which starts at 0 and counts as
    // free now.
    if (info->freeLottery.contains(tenKey))
        NormalFreeTime = info->freeLottery.at(tenKey);
    if (info->freeLottery.contains(hundredKey))
        AdvanceFreeTime = info->freeLottery.at(hundredKey);
    // The order matters: the suits are counted from ActiveCardSuit, the attributes are gathered
    // from those counts, and the sum is made from the gathered list. InitPackCards reads CardDict,
    // so it too must wait until the login data is stored.
    InitSectCardSuits();
    UpdateSuitCardAttrs();
    UpdateAttrDict();
    InitPackCards();
}

void BarrackModule::InitSectCardSuits()
{
    HOTFIX(InitSectCardSuits);
    SectCardDict.clear();
    // This runs again after each activation, and without the clear emplace_back would add every
    // sect a second time.
    SectCardSuits.clear();
    for (auto& [sectId, suits] : grouped(SectCardDict, &BarrackCardSuitAttrsConfigLO::sectId)) {
        auto& sect = SectCardSuits.emplace_back(SectCardSuit{sectId, {}, 0});
        for (auto suit : suits) {
            sect.cardSuitIds.push_back(suit->id);
            // The bool counts as 0 or 1, so the sum is the number of active suits in the sect.
            sect.activeCount += IsActive(suit->id);
        }
    }
}

void BarrackModule::UpdateSuitCardAttrs()
{
    HOTFIX(UpdateSuitCardAttrs);
    suitCardAttrs.clear();
    for (auto& sect : SectCardSuits) {
        // A complete sect adds its own property on top of those of its suits. With three suits,
        // two active give two entries, while three active give four.
        if (size_t(sect.activeCount) == sect.cardSuitIds.size())
            suitCardAttrs.push_back(
                rowOrEmpty(Config::BarrackSectCardAttrsConfigLO::Get(sect.sectId))->property);
        for (auto suit : SectCardDict[sect.sectId])
            if (IsActive(suit->id))
                suitCardAttrs.push_back(suit->property);
    }
}

void BarrackModule::UpdateAttrDict()
{
    HOTFIX(UpdateAttrDict);
    // Built anew from the whole list rather than added to, so nothing is counted twice when it
    // runs again.
    AttrDict = CommonModule::MergeDuplicates(suitCardAttrs);
}

void BarrackModule::InitPackCards()
{
    HOTFIX(InitPackCards);
    PackCards.clear();
    // Goes through the card table, not CardDict, so that cards not held are listed too.
    for (auto& [id, card] : Config::BarrackCardConfigLO::GetAll())
        PackCards.push_back({card, GetCardCount(id), true});
}

void BarrackModule::RewardCard(const NetProto::RewardResult& reward)
{
    HOTFIX(RewardCard, reward);
    AddCards(reward.code, reward.amount);
    Event.fireEvent(EventID::UpdateBarrackSuits);
}

void BarrackModule::CostCard(const NetProto::CostItemResult& cost)
{
    HOTFIX(CostCard, cost);
    // A card without an entry is left out, since AddCards would create one and take it below zero.
    // The amount is widened before the minus sign, so the negation happens in 64 bits.
    if (CardDict.contains(cost.code))
        AddCards(cost.code, -int64_t{cost.amount});
    Event.fireEvent(EventID::UpdateBarrackSuits);
}

void BarrackModule::AddCards(int32_t cardId, int64_t change)
{
    HOTFIX(AddCards, cardId, change);
    // A card gained for the first time gets its entry here, starting from 0.
    auto& count = CardDict[cardId];
    // The sum is made in 64 bits and then held within int32: 2147483647 plus 5 stays 2147483647
    // instead of wrapping round.
    count = saturate<int32_t>(count + change);
    // PackCards holds its own copy of each amount, so it must follow CardDict here or the two
    // would disagree.
    for (auto& card : PackCards)
        if (card.lo->id == cardId)
            card.amount = count;
}

int32_t BarrackModule::GetCardCount(int32_t cardId) const
{
    HOTFIX(GetCardCount, cardId);
    // The method is const, so asking for an unknown card adds no entry, unlike the lookup in
    // AddCards.
    return valueIn(CardDict, cardId);
}

void BarrackModule::SendDecomposition(int32_t cardId, int32_t amount, Action endAct)
{
    HOTFIX(SendDecomposition, cardId, amount, endAct);
    // The reply itself changes no count; that is left to CostCard. The caller's action runs before
    // the event, so listeners find its work done.
    send_decomposition(cardId, amount, onSuccess([self = Ref(this), endAct] {
                           run(endAct);
                           needs::toast(Lang::To("分解成功"));
                           self->Event.fireEvent(EventID::UpdateBarrackSuits);
                       }));
}

// Suits

void BarrackModule::SendActivationCombination(int32_t suitId)
{
    HOTFIX(SendActivationCombination, suitId);
    send_activationCombination(
        suitId, onSuccess([self = Ref(this), suitId] { self->OnActivated(suitId); }));
}

void BarrackModule::OnActivated(int32_t suitId)
{
    HOTFIX(OnActivated, suitId);
    // Keeps an id from being listed twice if the reply names a suit that is already active.
    if (!IsActive(suitId))
        ActiveCardSuit.push_back(suitId);
    // All of it is rebuilt, because one suit may complete its sect: with one of two suits active,
    // the second brings its own property and also that of the sect. This must come before the
    // event and the display of the gain, which follow the new AttrDict.
    InitSectCardSuits();
    UpdateSuitCardAttrs();
    UpdateAttrDict();
    needs::toast(Lang::To("成功激活羁绊"));
    Event.fireEvent(EventID::UpdateBarrackSuits);
    needs::showFightGain();
}

bool BarrackModule::IsActive(int32_t suitId) const
{
    HOTFIX(IsActive, suitId);
    return std::ranges::count(ActiveCardSuit, suitId) > 0;
}

float BarrackModule::GetAttrValue(std::string_view key) const
{
    HOTFIX(GetAttrValue, key);
    return valueOf(AttrDict, key);
}

BarrackModule::Suits BarrackModule::GetCardSuitBySectId(int32_t sectId) const
{
    HOTFIX(GetCardSuitBySectId, sectId);
    // The list is returned by value, so a caller may keep it while SectCardDict is rebuilt.
    return valueIn(SectCardDict, sectId);
}

bool BarrackModule::HasCardSuit2Active() const
{
    HOTFIX(HasCardSuit2Active);
    return std::ranges::any_of(SectCardSuits,
                               [this](auto& sect) { return HasSectCardSuit2Active(sect.sectId); });
}

bool BarrackModule::HasSectCardSuit2Active(int32_t sectId) const
{
    HOTFIX(HasSectCardSuit2Active, sectId);
    // The locked sect is ruled out first, and an active suit is passed over before its cost is
    // checked. The list from GetCardSuitBySectId is a temporary that lives until any_of has
    // finished.
    return SectModule::instance->IsSectUnlock(sectId) &&
           std::ranges::any_of(GetCardSuitBySectId(sectId), [this](auto suit) {
               return !IsActive(suit->id) && CommonModule::Enough(suit->costCards, false);
           });
}

// Hiring

void BarrackModule::SendNormalOne(bool isItem, OnHired endAct)
{
    HOTFIX(SendNormalOne, isItem, endAct);
    // The four public variants differ in the first two flags alone: the kind of draw, and single
    // or not. How many cards a draw brings when it is not single is not part of the request.
    Hire(true, true, isItem, std::move(endAct));
}

void BarrackModule::SendNormalFive(bool isItem, OnHired endAct)
{
    HOTFIX(SendNormalFive, isItem, endAct);
    Hire(true, false, isItem, std::move(endAct));
}

void BarrackModule::SendAdvanceOne(bool isItem, OnHired endAct)
{
    HOTFIX(SendAdvanceOne, isItem, endAct);
    Hire(false, true, isItem, std::move(endAct));
}

void BarrackModule::SendAdvanceFive(bool isItem, OnHired endAct)
{
    HOTFIX(SendAdvanceFive, isItem, endAct);
    Hire(false, false, isItem, std::move(endAct));
}

void BarrackModule::Hire(bool isNormal, bool isSingle, bool isItem, OnHired endAct)
{
    HOTFIX(Hire, isNormal, isSingle, isItem, endAct);
    // The handler outlives this call, so it holds its own copies of endAct and the flag. The flag
    // decides which of the two free times the reply replaces.
    auto onHired = [self = Ref(this), isNormal, endAct](const NetProto::BarrackLotteryVo& got) {
        (isNormal ? self->NormalFreeTime : self->AdvanceFreeTime) = got.nextFreeTime;
        // Calling an empty std::function throws, so a caller may pass none. The new free time is
        // already stored when endAct runs.
        if (endAct)
            endAct(got.rewardResults);
        self->Event.fireEvent(EventID::UpdateBarrackSuits);
    };
    // The key is the same one that finds the free time in the login data and the row in the
    // lottery table, so the three must stay in step.
    send_lottery(isNormal ? tenKey : hundredKey, isSingle, isItem, onSuccess(onHired));
}

Ptr<const BarrackModule::Lottery> BarrackModule::NormalConfig() const
{
    HOTFIX(NormalConfig);
    return rowOrEmpty(Lottery::Get(tenKey));
}

Ptr<const BarrackModule::Lottery> BarrackModule::AdvanceConfig() const
{
    HOTFIX(AdvanceConfig);
    return rowOrEmpty(Lottery::Get(hundredKey));
}

static bool isDue(int64_t time)
{
    // Zero means that no wait has been set. Otherwise the moment itself counts: with a time of
    // 5000 the draw is not free at 4999 but is at 5000.
    return time == 0 || serverTimeStamp() >= time;
}

bool BarrackModule::HasNormalFreeCardGet() const
{
    HOTFIX(HasNormalFreeCardGet);
    return isDue(NormalFreeTime);
}

bool BarrackModule::HasAdvanceFreeCardGet() const
{
    HOTFIX(HasAdvanceFreeCardGet);
    return isDue(AdvanceFreeTime);
}

bool BarrackModule::HasFreeCardGet() const
{
    HOTFIX(HasFreeCardGet);
    return HasNormalFreeCardGet() || HasAdvanceFreeCardGet();
}

void BarrackModule::AddLog(Shared<NetProto::PostVo> post)
{
    HOTFIX(AddLog, post);
    // Makes room before adding: at 1000 entries the oldest goes, leaving 999, and the new one
    // brings it back to 1000. A longer list from the login keeps its length, as one goes for each
    // that comes.
    if (LogList.size() >= LONGEST_LOG)
        LogList.erase(LogList.begin());
    LogList.push_back(std::move(post));
}

// The store

void BarrackModule::GetStoreInfo(Action endAct)
{
    HOTFIX(GetStoreInfo, endAct);
    StoreModule::instance->send_getInfo(
        STORE, onSuccess([self = Ref(this), endAct](const NetProto::StoreInfoVo& info) {
            // The reply is passed by reference, so a copy of it is kept for IsBuyed and
            // GetRefreshCost. It is in place before endAct runs.
            self->CardStore = std::make_shared<NetProto::StoreInfoVo>(info);
            run(endAct);
        }));
}

void BarrackModule::SendRefresh(Action endAct)
{
    HOTFIX(SendRefresh, endAct);
    StoreModule::instance->send_refresh(
        STORE, onSuccess([self = Ref(this), endAct](const NetProto::RefreshStoreVo& refreshed) {
            self->CardStore = refreshed.info;
            run(endAct);
        }));
}

void BarrackModule::SendBuy(int32_t goodsId)
{
    HOTFIX(SendBuy, goodsId);
    StoreModule::instance->send_buy(goodsId, 1, onSuccess([self = Ref(this)] {
                                        self->Event.fireEvent(EventID::UpdateBarrackSuits);
                                        needs::toast(Lang::To("兑换成功"));
                                    }));
}

bool BarrackModule::IsBuyed(int32_t goodsId) const
{
    HOTFIX(IsBuyed, goodsId);
    // Until the store has been fetched, nothing counts as bought.
    return CardStore && CardStore->buyInfo.contains(goodsId);
}

Ptr<const Config::CostSO> BarrackModule::GetRefreshCost() const
{
    HOTFIX(GetRefreshCost);
    auto store = Config::StoreConfigLO::Get(STORE);
    if (!store || store->refreshCost.empty())
        return nullptr;
    // Without fetched data the number of refreshes is unknown, so the first cost is given. The
    // pointer leads into the table's row and is not the caller's to free.
    if (!CardStore)
        return &store->refreshCost.front();
    // The test comes before the decrement, so the unsigned index runs from size minus 1 down to 0
    // without wrapping in the body. If there are fewer costs than limits, the last cost serves the
    // rest: with two costs, tier 2 takes index 1.
    for (size_t tier = store->refreshTimes.size(); tier-- > 0;)
        if (CardStore->manualRefreshTimes < store->refreshTimes[tier])
            return &store->refreshCost[std::min(tier, store->refreshCost.size() - 1)];
    return nullptr;
}

} // namespace TQ

DESCRIBE(TQ::BarrackModule);
