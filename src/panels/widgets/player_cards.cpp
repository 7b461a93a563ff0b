/*
 * Fills two cards about a player, one with personal details and one with worn equipment. Init
 * wires each card's button to a stored action, and SetData replaces that action and hides the
 * button if there is none. For the equipment card, UpdateData refreshes the contents and leaves
 * the action alone.
 */
#include "panels/widgets/player_cards.h"

#include "modules/sect/sect_module.h"

namespace TQ::UI {

void CommonPlayerInfo::Init()
{
    HOTFIX(Init);
    // The action is read at the tap, not here, so a later SetData takes effect without wiring
    // again.
    onClick(signBtn, this, [](auto& self) { run(self.OnSignClick); });
}

void CommonPlayerInfo::SetData(const PlayerInfoData& player, Action onSignClick)
{
    HOTFIX(SetData, player, onSignClick);
    OnSignClick = std::move(onSignClick);
    // Tests the member, because the parameter has just been moved from.
    setShown(signBtn, !!OnSignClick);
    roleIcon->SetData(player.sex, player.level);
    commonName->SetData(player.name, player.sex);
    combatPowerValue->setText(Lang::To("战<size=24> :{0}</size>", player.fight));
    signTxt->setText(player.sign);
    idTxt->setText(Lang::To("角色ID:<color=#00eaff>{0}</color>", player.id));
    sectTxt->setText(SectModule::instance->GetOtherSectName(player.sect));
    fightRankTxt->setText(Lang::To("比武名次：暂无排名"));
    levelProgressTxt->setText(Lang::To("关卡进度：桃花岛0/30"));
}

void CommonPlayerEquip::Init()
{
    HOTFIX(Init);
    onClick(attrInfoBtn, this, [](auto& self) { run(self.OnAttrInfoClick); });
}

void CommonPlayerEquip::SetData(const PlayerEquipData& data, Action onAttrInfoClick)
{
    HOTFIX(SetData, data, onAttrInfoClick);
    OnAttrInfoClick = std::move(onAttrInfoClick);
    setShown(attrInfoBtn, !!OnAttrInfoClick);
    UpdateData(data);
}

void CommonPlayerEquip::UpdateData(const PlayerEquipData& data)
{
    HOTFIX(UpdateData, data);
    // Stored first, since UpdateWearedEquip reads Data and not the argument.
    Data = data;
    levelTxt->setText(Lang::To("生存者等级：{0}", Data.level));
    fightTxt->setText(filled("{0}", Data.fight));
    UpdateWearedEquip();
    // Each update puts the local player back on the model, so an owner that shows someone else
    // must set that afterwards.
    role->SetLocalPlayer();
}

void CommonPlayerEquip::UpdateWearedEquip()
{
    HOTFIX(UpdateWearedEquip);
    for (size_t part = 0; part < equipIcons.size(); ++part) {
        // The position is the part, so equipIcons, Data.equips and PartType must share one order.
        // With 6 icons and 4 entries, the last two get null.
        auto equip = part < Data.equips.size() ? Data.equips[part] : nullptr;
        // Hidden here because CommonIcon ignores null and would go on showing the former piece.
        setShown(equipIcons[part], !!equip);
        equipIcons[part]->SetData(equip);
        // Must follow SetData, which writes the item's level; this replaces it with the
        // enhancement level of the part.
        equipIcons[part]->equipIcon->SetLevel(Data.enhanceLv[NetProto::PartType(part)]);
    }
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::CommonPlayerInfo);
DESCRIBE(TQ::UI::CommonPlayerEquip);
