/*
 * Fills the rows of the partner screens and holds the helpers for the chat lines and sect names
 * that they share with the panels. Rows take their record out of an Any and leave themselves
 * unchanged if it holds another type. What the player has achieved with a partner comes from
 * PartnerModule, the rest from the config rows.
 */
#include "panels/partner/partner_rows.h"

#include "config/records/content/sect.h"
#include "modules/partner/partner_module.h"
#include "modules/rows.h"

namespace TQ::UI {

using Config::PartnerConfigLO;
using Config::PartnerLevelConfigLO;

std::vector<ChatData> chatLines(ChatType type)
{
    // A copy on purpose: the erasing below must not touch the module's log.
    auto lines = PartnerModule::instance->chatDataList;
    std::erase_if(lines, [type](auto& line) { return line.Type != type; });
    return lines;
}

void showChat(ItemTileView& list, const std::vector<ChatData>& lines)
{
    list.SetDatas(lines);
    // After the data, since the end to scroll to depends on the new lines.
    list.scrollToEnd();
}

std::string sectName(int32_t sectId)
{
    return rowOrEmpty(Config::SectConfigLO::Get(sectId))->name;
}

void SectPartnerChatCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto line = item.as<ChatData>())
        txt_Chat->setText(line->ChatContent);
}

void PartneGrade::SetData(Ptr<const PartnerConfigLO> partner)
{
    HOTFIX(SetData, partner);
    if (!partner)
        return;
    auto known = PartnerModule::instance->Known(partner->id);
    // A partner not yet known is shown as level 1 without experience.
    auto& level = *rowOrEmpty(PartnerLevelConfigLO::Get(known ? known->level : 1));
    int32_t exp = known ? known->exp : 0;
    // Levels count from 1, so the number of rows is the highest: with 5 rows, level 5 is full.
    bool isFull = known && std::cmp_greater_equal(known->level, PartnerLevelConfigLO::Alls.size());
    // The lower bound of 1 avoids a division by zero. 30 of 120 gives 0.25.
    slider->setValue(isFull ? 1 : float(exp) / float(std::max(level.upgradeExp, 1)));
    txt_Value->setText(isFull ? Lang::To("经验已满") : filled("{0}/{1}", exp, level.upgradeExp));
    txt_Grade->setText(level.name.text());
    int32_t kind = known ? level.type : 0;
    // Type 3 gives state 3 and type 2 gives state 1; other types and unknown partners give 0.
    stateRoot->SetState(kind == 3 ? 3 : kind == 2 ? 1 : 0);
}

void PartnerComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto entry = item.as<PartnerTempData>();
    if (!entry || !entry->PartnerConfigLO)
        return;
    auto partner = entry->PartnerConfigLO;
    setSprite(img_Icon, partner->icon);
    txt_Name->setText(partner->name.text());
    txt_Job->setText(sectName(partner->sectId));
    partneGrade->SetData(partner);
    state_btn->SetState(PartnerModule::instance->Known(partner->id) &&
                        rowOrEmpty(entry->PartnerLevelConfigLO)->type >= 1);
    onClick(btn_Treat, [partner] { showPanel("SectPartnerTips", partner); });
}

void AdventurePartnerComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto mate = item.as<NetProto::PartnerData>())
        setSprite(img_Icon, rowOrEmpty(PartnerConfigLO::Get(mate->partnerId))->icon);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::PartneGrade);
DESCRIBE(Ref<TQ::UI::PartneGrade>);
