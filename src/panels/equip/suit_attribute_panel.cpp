/*
 * Fills two suit blocks, one with the quality bonus in force and one with the next, which
 * EquipModule hands over as a pair on each show. Either may be null, and the block then shows a
 * hint in place of the attribute rows.
 */
#include "panels/equip/suit_attribute_panel.h"

#include "modules/equip/equip_module.h"
#include "panels/widgets/attributes.h"

namespace TQ::UI {

void SuitAttributeItem::SetData(Ptr<const Config::EquipQualityAttrsConfigLO> bonus, bool isCurrent)
{
    HOTFIX(SetData, bonus, isCurrent);
    std::vector<PlayerAttributeItem> rows;
    if (bonus) {
        // The name is passed twice because the two templates differ in their placeholder: the
        // current one reads {0}, the next one {1}.
        suitInfoTxt->setText(Lang::To(isCurrent ? "(当前){0}" : "(下一级){1}", bonus->name.text(),
                                      bonus->name.text()));
        for (auto& [name, value] : bonus->property)
            rows.push_back({name, value});
    } else {
        suitInfoTxt->setText(Lang::To(isCurrent ? "(当前)" : "(下一级)"));
        tipsTxt->setText(
            Lang::To(isCurrent ? "需要装备6件绿色品质以上的装\n备才能激活品质套装哦" : "品质已满"));
    }
    setShown(tipsTxt, !bonus);
    attributeList->SetDatas(rows);
}

void SuitAttributePanel::OnInit()
{
    HOTFIX(OnInit);
    currentSuit->attributeList->Init();
    nextSuit->attributeList->Init();
}

void SuitAttributePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto [current, next] = EquipModule::instance->GetQualityAttrs();
    currentSuit->SetData(current, true);
    nextSuit->SetData(next, false);
}

} // namespace TQ::UI
