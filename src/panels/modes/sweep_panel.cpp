/*
 * Works out how many sweeps of a chapter the player can pay, requests them and lists their
 * rewards. SweepPanel hands its chapter to two buttons, each of which counts its price through
 * SweepCostProxy and sends its own number of sweeps when clicked. The answer becomes a sorted list
 * that travels as OnRefreshSweep back to the panel, which fills its rows and refreshes the
 * buttons. Prices are counted on Refresh and not on the click, so the panel also refreshes the
 * buttons whenever the player's means change.
 */
#include "panels/modes/sweep_panel.h"

#include "engine/content/clone.h"
#include "engine/reflection/adapt.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/icon/cost_name.h"
#include "modules/means.h"
#include "modules/rows.h"
#include "modules/vitality/vitality_data.h"
#include "panels/modes/common.h"

namespace TQ::UI {

using Config::CostSO;
using Config::DungeonChapterConfigLO;

// Counting

static CostSO multiplied(CostSO cost, int32_t count)
{
    cost.amount = times(cost.amount, count);
    return cost;
}

/// How often the player can pay all of them at once.
static int32_t timesPaid(const std::vector<CostSO>& costs, int32_t most)
{
    // Two entries for the same item have to be tested as a sum: with 6 held, costs of 3 and 4
    // would each pass alone, though together they need 7.
    auto once = CommonModule::MergeDuplicates(costs);
    int32_t count = 0;
    // Tests one sweep more than is already counted, as count is captured by reference. At a cost
    // of 7 with 20 held, 7 and 14 pass and 21 fails, so count ends at 2.
    auto isCovered = [&](auto& cost) {
        return CommonModule::Enough(multiplied(cost, count + 1), false);
    };
    // An empty cost list counts as paid, since all_of is true of nothing; count then runs up to
    // `most`. If `most` is 0, so is the result.
    while (count < most && std::ranges::all_of(once, isCovered))
        ++count;
    return count;
}

int32_t SweepCostProxy::GetMaxSweepCount(const Chapter& chapter, bool& isEnough)
{
    HOTFIX_STATIC(GetMaxSweepCount, chapter, isEnough);
    int32_t count = timesPaid(chapter.challengeCostStr, SweepMaxCount);
    isEnough = count > 0;
    // The minimum of 1 gives the button a price to show even when the challenge cost can't be met;
    // isEnough tells the two cases apart.
    return std::max(count, 1);
}

bool SweepCostProxy::TryCostItem(const Chapter& chapter, int32_t most, int32_t& count)
{
    HOTFIX_STATIC(TryCostItem, chapter, most, count);
    count = timesPaid(chapter.sweepItemCostStr, most);
    return count > 0;
}

bool SweepCostProxy::TryCostCurrency(const Chapter& chapter, int32_t most, int32_t& count)
{
    HOTFIX_STATIC(TryCostCurrency, chapter, most, count);
    count = timesPaid(chapter.sweepCurrencyCostStr, most);
    // Also true when `most` is 0, so that sweeps paid wholly with items need no currency.
    return count == most;
}

bool SweepCostProxy::CanSweepAll(const Chapter& chapter, int32_t sweeps, int32_t& itemCount,
                                 int32_t& currencyCount)
{
    HOTFIX_STATIC(CanSweepAll, chapter, sweeps, itemCount, currencyCount);
    // The result is ignored because the items needn't pay for any; only itemCount matters. For 5
    // sweeps with items for 3, currency has to pay for the other 2. If it covers just 1, the
    // answer is false, but currencyCount stays 2 for the price shown.
    TryCostItem(chapter, sweeps, itemCount);
    currencyCount = sweeps - itemCount;
    int32_t paid = 0;
    return TryCostCurrency(chapter, currencyCount, paid);
}

bool maySweep(const DungeonChapterConfigLO& chapter, bool hasVitality, bool isPaid)
{
    if (hasVitality && isPaid)
        return true;
    // Vitality is named first if both are missing. Otherwise the currency is named, not the item,
    // as it is what has to fill the gap.
    auto missing =
        hasVitality ? costName(entryOf(chapter.sweepCurrencyCostStr)) : VitalityData().GetName();
    toast(missing + Lang::To("不足"));
    return false;
}

// The buttons

void SweepBtnObject::Init()
{
    HOTFIX(Init);
    onClick(sweepBtn, this, &SweepBtnObject::OnSweepClick);
}

void SweepBtnObject::Refresh(Ptr<const DungeonChapterConfigLO> chapter)
{
    HOTFIX(Refresh, chapter);
    chapterlo = chapter;
    // Reset first, so that neither a missing chapter nor an unpaid price leaves the state of the
    // refresh before.
    sweepCostState = SweepCostState::Disable;
    if (chapter)
        RefreshCost();
}

void SweepBtnObject::RefreshCost()
{
    HOTFIX(RefreshCost);
    using enum SweepCostState;
    // Called for the single button too, because it also sets vatalityEnough, which the click
    // needs.
    int32_t most = SweepCostProxy::GetMaxSweepCount(*chapterlo, vatalityEnough);
    sweepCount = btnType == BtnType::SweepAll ? most : 1;
    // For 5 sweeps, items for none give Gold, for 3 Item_Gold and for all 5 Item. If the rest
    // can't be paid, the state stays Disable.
    if (SweepCostProxy::CanSweepAll(*chapterlo, sweepCount, itemCostCount, currencyCostCount))
        sweepCostState = itemCostCount == 0 ? Gold : currencyCostCount > 0 ? Item_Gold : Item;
    stateRoot->SetState(int32_t(sweepCostState));
    itemCost->SetData(GetCostSO(entryOf(chapterlo->sweepItemCostStr), itemCostCount), true);
    currencyCost->SetData(GetCostSO(entryOf(chapterlo->sweepCurrencyCostStr), currencyCostCount),
                          true);
}

CostSO SweepBtnObject::GetCostSO(const CostSO& cost, int32_t count) const
{
    HOTFIX(GetCostSO, cost, count);
    return multiplied(cost, count);
}

SweepPanel::SweepRewardData
SweepBtnObject::GetRewardData(int32_t index,
                              const std::vector<NetProto::RewardResult>& rewards) const
{
    HOTFIX(GetRewardData, index, rewards);
    return {index, rewards};
}

void SweepBtnObject::OnSweepClick()
{
    HOTFIX(OnSweepClick);
    bool isPaid = sweepCostState != SweepCostState::Disable;
    if (!chapterlo || !maySweep(*chapterlo, vatalityEnough, isPaid))
        return;
    // The count is copied, since a refresh may change sweepCount before the answer arrives.
    auto report = [self = Ref(this), times = sweepCount](auto& reply) {
        SweepPanel::Sweeps sweeps;
        if (reply.isSucc() && reply.content)
            for (auto& [index, rewards] : reply.content->showResult)
                if (index >= 0 && index < times)
                    sweeps.push_back(self->GetRewardData(index, rewards));
        std::ranges::sort(sweeps, {}, &SweepPanel::SweepRewardData::index);
        // Fired after a failed reply too, with an empty list, which clears the rows and refreshes
        // the buttons.
        EventSet::Global().FireEvent(EventID::OnRefreshSweep, sweeps);
    };
    DungeonModule::instance->send_sweep(chapterlo->id, sweepCount, report);
}

// The results

/// The copy of the template that stands at that place, made when it is first needed.
template <class Row>
static Ptr<Row> rowAt(std::vector<Ref<Row>>& rows, int32_t index, const Ref<Row>& original,
                      SceneObject& content)
{
    // Fills up to the index, so asking an empty list for row 2 makes three copies. They stay in
    // the list and are used again.
    while (index >= std::ssize(rows))
        rows.push_back(clone(original->object(), &content).template get<Row>());
    return rows[size_t(index)].get();
}

template <class Row, class Items, class At>
static void showRows(const std::vector<Ref<Row>>& rows, const Items& items, At at)
{
    // An earlier result may have used more rows: after five sweeps, a single one must leave four
    // hidden.
    for (auto& row : rows)
        setShown(row, false);
    for (int32_t index = 0; auto& item : items) {
        // `at` may add to the very vector that `rows` refers to, which is why this loop goes over
        // the items and not over the rows.
        Ref row = at(index++);
        row->SetData(item);
        setShown(row, true);
    }
}

Ptr<RewardItemComponent> SweepItemComponent::GetRewardItem(int32_t index)
{
    HOTFIX(GetRewardItem, index);
    return rowAt(itemList, index, itemTemplate, *content);
}

void SweepItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto sweep = item.as<SweepPanel::SweepRewardData>();
    if (!sweep)
        return;
    nameTxt->setText(Lang::To("第{0}次扫荡奖励", sweep->index + 1));
    setShown(itemTemplate, false);
    showRows(itemList, sweep->rewards, [this](int32_t index) { return GetRewardItem(index); });
    scrollRect->setVertical(0);
}

void SweepPanel::OnInit()
{
    HOTFIX(OnInit);
    setShown(itemTemplate, false);
    sweepAllBtn->Init();
    sweepSingleBtn->Init();
}

void SweepPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshSweep, [self = Ref(this)](const Sweeps& sweeps) {
        self->RefreshRewards(sweeps);
        self->RefreshBtnObj();
    });
    onMeansChange(Event, [self = Ref(this)] { self->RefreshBtnObj(); });
    auto data = fit<OpenData>(args);
    if (!data)
        return;
    chapterlo = DungeonChapterConfigLO::Get(data->chapterid);
    // Clears the results of an earlier showing.
    RefreshRewards({});
    RefreshBtnObj();
    // Has to follow RefreshBtnObj, since the click works with the chapter, count and state set
    // there, and the subscription, which receives the results.
    if (data->autoSweepSingle)
        sweepSingleBtn->OnSweepClick();
}

Ptr<SweepItemComponent> SweepPanel::GetSweepItem(int32_t index)
{
    HOTFIX(GetSweepItem, index);
    return rowAt(itemList, index, itemTemplate, *content);
}

void SweepPanel::RefreshRewards(const Sweeps& sweeps)
{
    HOTFIX(RefreshRewards, sweeps);
    showRows(itemList, sweeps, [this](int32_t index) { return GetSweepItem(index); });
    scrollRect->setVertical(0);
}

void SweepPanel::RefreshBtnObj()
{
    HOTFIX(RefreshBtnObj);
    sweepAllBtn->Refresh(chapterlo);
    sweepSingleBtn->Refresh(chapterlo);
}

} // namespace TQ::UI
