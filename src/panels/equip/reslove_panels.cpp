/*
 * Breaks pieces of equipment down for rewards, many at once or a single one. In the batch panel,
 * the filters and the taps on rows change both the row flags and selectedEquips, which must agree,
 * and ShowSelection then redraws the list and the rewards. After the reply, sparks fly from the
 * selected rows, and the list is rebuilt when they arrive, or at once if the panel is hidden. The
 * single panel sends its one piece and closes.
 */
#include "panels/equip/reslove_panels.h"

#include "modules/common/common_module.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "panels/equip/flight.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::EquipCommon;
using Config::RewardSO;

static void showRewards(const std::vector<Ref<CommonCost>>& cells, const std::vector<RewardSO>& all)
{
    constexpr int32_t RATIONED = 5; // the server gives only so much of it
    fillCells(cells, all, [](CommonCost& cell, const RewardSO& reward) {
        // With a reward of 800 and a DecompositionAmount of 300, the cell shows 300. Other codes
        // are not capped.
        int64_t most =
            reward.code == RATIONED ? EquipModule::instance->DecompositionAmount : INT64_MAX;
        cell.SetDataWithAmount(reward, std::min(reward.amount, most), true);
    });
}

void ResloveItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto data = item.as<ResloveItem>()) {
        itemIcon->SetData(data->equip);
        setShown(selected, data->selected);
        onClick(btn, data->onClick);
    }
}

void BatchReslovePanel::OnInit()
{
    HOTFIX(OnInit);
    equipList->Init();
    // The value passed in is ignored, since ApplyFilters reads both dropdowns itself.
    for (auto& filter : {gradeDpd, qualityDpd})
        filter->onValueChanged.add([self = Ref(this)](int32_t) { self->ApplyFilters(); });
    onClick(resloveBtn, this, &BatchReslovePanel::Reslove);
    onClick(rewards0, this, [](auto& self) { self.rewards.at(0)->ShowTips(); });
    onClick(rewards1, this, [](auto& self) { self.rewards.at(1)->ShowTips(); });
}

void BatchReslovePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    setShown(endEffect, false);
    OnRefresh(args);
}

void BatchReslovePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Set silently, so that ApplyFilters does not run: the panel opens with nothing selected.
    gradeDpd->setSilently(0);
    qualityDpd->setSilently(0);
    UpdateRows();
    ShowSelection();
}

void BatchReslovePanel::OnHide()
{
    HOTFIX(OnHide);
    // Hiding cuts the flight short, but the list must still be rebuilt and the change of the bag
    // announced.
    if (isFlying)
        Finish();
}

void BatchReslovePanel::UpdateRows()
{
    HOTFIX(UpdateRows);
    equips.clear();
    selectedEquips.clear();
    for (auto& equip : EquipModule::instance->GetResloveEquips()) {
        // The index is the row's place in equips, valid until UpdateRows builds the next set.
        auto toggle = [self = Ref(this), index = equips.size()] { self->Toggle(index); };
        equips.push_back(std::make_shared<ResloveItem>(ResloveItem{equip, false, toggle}));
    }
    equipList->SetDatas(equips);
}

static bool passes(const Config::EquipConfigLO& piece, int32_t grade, int32_t quality)
{
    bool byGrade = EquipCommon::GetGrade(piece) <= grade;
    bool byQuality = EquipCommon::GetQuality(piece) <= quality;
    // With both filters at 0, a piece passes just if its own grade or quality is 0 or less, so
    // pieces from 1 upwards in both stay unselected.
    if (grade == 0 && quality == 0)
        return byGrade || byQuality;
    // A single 0 switches that filter off. With grade 3 and quality 0, a piece of grade 2 passes
    // whatever its quality, and one of grade 4 does not.
    return (grade == 0 || byGrade) && (quality == 0 || byQuality);
}

void BatchReslovePanel::ApplyFilters()
{
    HOTFIX(ApplyFilters);
    // The selection is built afresh from the filters, so choices made by tapping rows are lost
    // here.
    selectedEquips.clear();
    for (auto& row : equips) {
        row->selected = passes(*row->equip->equipConfigLO, gradeDpd->value(), qualityDpd->value());
        if (row->selected)
            selectedEquips.push_back(row->equip);
    }
    ShowSelection();
}

void BatchReslovePanel::Toggle(size_t index)
{
    HOTFIX(Toggle, index);
    auto& row = *equips.at(index);
    row.selected = !row.selected;
    if (row.selected)
        selectedEquips.push_back(row.equip);
    else
        std::erase(selectedEquips, row.equip);
    ShowSelection();
}

void BatchReslovePanel::ShowSelection()
{
    HOTFIX(ShowSelection);
    equipList->updateItems();
    setShown(tips, selectedEquips.empty());
    setShown(rewardItems, !selectedEquips.empty());
    std::vector<RewardSO> all;
    for (auto& equip : selectedEquips)
        std::ranges::copy(EquipCommon::GetDecomposeReward(*equip->equipConfigLO),
                          std::back_inserter(all));
    // Several pieces may give the same reward, so the amounts are merged before the cap applies to
    // the sum.
    showRewards(rewards, CommonModule::MergeDuplicates(all));
}

void BatchReslovePanel::Reslove()
{
    HOTFIX(Reslove);
    // During the flight the rows still show pieces that are already broken down, so a second
    // request must wait for Finish.
    if (isFlying)
        return;
    if (selectedEquips.empty())
        return toast("请选择要分解的装备");
    EquipModule::instance->SendDecomposition(selectedEquips, [self = Ref(this)] {
        if (self)
            self->OnResloved();
    });
}

void BatchReslovePanel::OnResloved()
{
    HOTFIX(OnResloved);
    // The reply may come after the panel was hidden; then there is nothing to animate and the
    // result is settled at once.
    if (!isVisible())
        return Finish();
    isFlying = true;
    setShown(endEffect, false);
    // Relies on equips still being in the order given to the list, which is why UpdateRows waits
    // for Finish. Rows that have no component at the moment send no spark.
    for (size_t i = 0; i < equips.size(); ++i)
        if (auto row = equipList->GetComponent(int32_t(i)); row && equips[i]->selected)
            sendSpark(*startEffect, row->object().position(), *endPos);
    start(ShowEffect());
}

Routine BatchReslovePanel::ShowEffect()
{
    HOTFIX(ShowEffect);
    return arrive(this);
}

Routine BatchReslovePanel::arrive(Ref<BatchReslovePanel> self)
{
    // As long as the flight of a spark, so the flash comes on their arrival.
    co_await realSeconds(flightTime);
    setShown(self->endEffect, true);
    // OnHide may have called Finish during the wait; the flag keeps it from running twice for one
    // reply.
    if (self->isFlying)
        self->Finish();
}

void BatchReslovePanel::Finish()
{
    HOTFIX(Finish);
    isFlying = false;
    UpdateRows();
    // The dropdowns keep their values, so the remaining pieces that match them are selected at
    // once.
    ApplyFilters();
    Event.fireEvent(EventID::UpdatePackItem);
    toast("装备分解成功");
}

void SingleReslovePanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(resloveBtn, this, &SingleReslovePanel::Reslove);
}

void SingleReslovePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Without a piece in the arguments this is null; the rewards are then left alone and Reslove
    // does nothing.
    currentEquip = recordOf<EquipData>(args);
    if (currentEquip)
        showRewards(rewards, EquipCommon::GetDecomposeReward(*currentEquip->equipConfigLO));
}

void SingleReslovePanel::Reslove()
{
    HOTFIX(Reslove);
    if (!currentEquip)
        return;
    // The reply captures nothing of the panel, so it works even if the panel is gone by then, and
    // for that reason uses the global event set.
    EquipModule::instance->SendDecomposition({currentEquip}, [] {
        hidePanel("SingleReslovePanel");
        EventSet::Global().fireEvent(EventID::UpdatePackItem); // the piece has left the bag
    });
}

} // namespace TQ::UI
