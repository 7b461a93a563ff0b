/*
 * Fills the two pages that raise a worn piece, one by upgrading and one by recasting. Init wires
 * the buttons, and SetData stores the callbacks for the piece now shown, so a click runs whatever
 * the last SetData handed over. Both pages list the attributes with the gain of the next step.
 * When no cost comes back, the buttons and the price give way to a note.
 */
#include "panels/equip/equip_pages.h"

#include "modules/common/common_module.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/player/player_module.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::EquipCommon;

/// Where there is no next value, which counts as 0, nothing is promised.
template <class Gain>
static void showGrowth(const std::vector<Ref<AttributeItem>>& lines,
                       const Config::AttributeMap& attributes, Gain gainOf)
{
    fillCells(lines, attributes, [&](AttributeItem& line, auto& one) {
        line.SetDataWithAttrId(one.first, one.second);
        // A missing next value makes the gain negative: 0 - 100 gives -100, which is shown as 0.
        line.SetDiffValue(std::max(gainOf(one.first, one.second), 0.0f));
    });
}

void UpgradePage::Init()
{
    HOTFIX(Init);
    onClick(upgradeBtn, this, [](auto& self) { self.RunIfPaid(self.onUpgradeClick); });
    onClick(superUpgradeBtn, this, [](auto& self) { self.RunIfPaid(self.onSuperUpgradeClick); });
}

void UpgradePage::RunIfPaid(Action action)
{
    HOTFIX(RunIfPaid, action);
    // Both upgrade buttons pass through here, and both are tested against costItem, the price of
    // one upgrade that SetData stored last.
    if (CommonModule::Enough(costItem, true))
        run(action);
}

void UpgradePage::SetData(const EquipPtr& equip, Action onUpgrade, Action onSuperUpgrade)
{
    HOTFIX(SetData, equip, onUpgrade, onSuperUpgrade);
    onUpgradeClick = std::move(onUpgrade);
    onSuperUpgradeClick = std::move(onSuperUpgrade);
    levelTxt->setText(
        Lang::To("等级：{0}/{1}", equip->GetLevel(), PlayerModule::instance->GetLevel()));
    gradeTxt->setText(equip->GetInfo2());
    // The gain is the difference of two enhance values, so the listed attribute value is left out
    // of it.
    showGrowth(basicAttrs, EquipCommon::GetBasicAttrs(*equip->Vo), [&](auto& name, float) {
        return EquipCommon::GetEnhanceValue(*equip, name, true) -
               EquipCommon::GetEnhanceValue(*equip, name, false);
    });

    // The price hangs on the part, not on the piece worn there.
    auto cost = EquipModule::instance->GetEnhanceCost(equip->GetPartType());
    setShown(upgradeBtn, cost);
    setShown(superUpgradeBtn, cost);
    setShown(upgradeCost, cost);
    setShown(maxTips, !cost);
    if (!cost)
        return;
    // Kept for RunIfPaid, which reads it at the click.
    costItem = *cost;
    upgradeCost->SetData(costItem, true);
}

void RecastPage::Init()
{
    HOTFIX(Init);
    // Runs a copy, since the action may lead back to SetData, which replaces onRecastClick.
    onClick(recastBtn, this, [](auto& self) { run(Action(self.onRecastClick)); });
}

void RecastPage::SetData(const EquipPtr& equip, Action onRecast)
{
    HOTFIX(SetData, equip, onRecast);
    onRecastClick = std::move(onRecast);
    // Here the next value is a total, so the present one is taken off: 120 after 100 shows a gain
    // of 20.
    showGrowth(basicAttrs, EquipCommon::GetBasicAttrs(*equip->Vo), [&](auto& name, float value) {
        return EquipCommon::GetNextRecastBasic(*equip, name) - value;
    });
    auto next = EquipCommon::GetNextRecastAddition(*equip);
    showGrowth(additionalAttrs, EquipCommon::GetAdditionAttrs(*equip->Vo),
               [&](auto& name, float value) { return next[name] - value; });

    auto cost = EquipCommon::GetRecastCost(*equip->Vo);
    setShown(recastBtn, cost);
    setShown(recastCost, cost);
    setShown(maxTips, !cost);
    if (cost)
        recastCost->SetData(*cost, true);
}

} // namespace TQ::UI
