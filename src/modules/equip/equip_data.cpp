/*
 * Presents one piece of equipment to the user interface by joining its config row with its server
 * record. Names and grades are worked out by EquipCommon, while the slot's level and the owned
 * amount come from EquipModule. The record is shared, so a change that EquipModule makes to it
 * shows in the next call here.
 */
#include "modules/equip/equip_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

using Config::EquipCommon;

// For a piece known only by its code. The fresh record spares the getters a null check, but the
// code isn't written into it.
EquipData::EquipData(int32_t code, int64_t amount)
    : RowData(NetProto::RCVEnum::EQUIP, code, amount),
      equipConfigLO(rowOrEmpty(Config::EquipConfigLO::Get(code))),
      Vo(std::make_shared<NetProto::EquipVo>())
{
    HOTFIX_CTOR(code, amount);
}

// The record must not be null. It is moved last: the base class and equipConfigLO read baseId
// first, so Vo has to stay declared after equipConfigLO.
EquipData::EquipData(Shared<NetProto::EquipVo> vo)
    : RowData(NetProto::RCVEnum::EQUIP, vo->baseId, 1),
      equipConfigLO(rowOrEmpty(Config::EquipConfigLO::Get(vo->baseId))), Vo(std::move(vo))
{
    HOTFIX_CTOR(Vo);
}

UI::IconType EquipData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Equip;
}

NetProto::PartType EquipData::GetPartType() const
{
    HOTFIX(GetPartType);
    return equipConfigLO->part;
}

bool EquipData::IsLocked() const
{
    HOTFIX(IsLocked);
    return Vo->equipLock;
}

bool EquipData::IsWeared() const
{
    HOTFIX(IsWeared);
    return Vo->wear;
}

bool EquipData::CanBeLock() const
{
    HOTFIX(CanBeLock);
    return BelongMe();
}

bool EquipData::IsRecasted() const
{
    HOTFIX(IsRecasted);
    return Vo->baseAttrsId != Vo->originalBaseAttrsId;
}

std::string EquipData::GetName() const
{
    HOTFIX(GetName);
    return EquipCommon::GetNameWithQuality(*this, true);
}

std::string EquipData::GetName4SymbolText() const
{
    HOTFIX(GetName4SymbolText);
    return EquipCommon::GetNameWithQuality(*this, false);
}

std::string EquipData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    // Indexed by the number of the PartType, so the order must follow that enum. A part of 2 gives
    // the third name; one outside the list leaves the label alone.
    static constexpr std::string_view names[] = {"武器", "衣服", "帽子", "鞋子", "背包", "通讯仪"};
    auto part = size_t(GetPartType());
    return Lang::To("部位：") + (part < std::size(names) ? Lang::To(names[part]) : "");
}

std::string EquipData::GetInfo2() const
{
    HOTFIX(GetInfo2);
    return Lang::To("品阶：") + GetGrade();
}

std::string EquipData::GetInfo3() const
{
    HOTFIX(GetInfo3);
    return Lang::To("要求：{0}级", equipConfigLO->equipLv);
}

std::string EquipData::GetInfo4() const
{
    HOTFIX(GetInfo4);
    return Lang::To("战力：{0}", equipConfigLO->power);
}

std::vector<Ptr<const Config::PortalLO>> EquipData::GetOperates() const
{
    HOTFIX(GetOperates);
    std::vector<Ptr<const Config::PortalLO>> all;
    for (int32_t id : equipConfigLO->operates)
        if (auto row = Config::PortalLO::TryGetValue(id); row && IsFor(*row))
            all.push_back(row);
    return all;
}

/// Whether a button goes with what is worn, or with what is not.
bool EquipData::IsFor(const Config::PortalLO& button) const
{
    HOTFIX(IsFor, button);
    // A button without an exeUnit has an empty action and so passes in both cases. For a worn
    // piece "wearEquip" is dropped and "takeOffEquip" stays; for one in the bag it is the reverse.
    std::string action = button.exeUnit ? button.exeUnit->ct : "";
    return IsWeared() ? action != "wearEquip" && action != "openSingleResloveUI"
                      : action != "takeOffEquip" && action != "forgeEquip";
}

int64_t EquipData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    // Counts the pieces in the bag only, not one that is worn.
    return EquipModule::instance->GetEquipAmount(code);
}

std::string EquipData::GetGrade() const
{
    HOTFIX(GetGrade);
    return filled("★{0}", EquipCommon::GetGrade(*equipConfigLO));
}

int32_t EquipData::GetLevel() const
{
    HOTFIX(GetLevel);
    // A piece that isn't worn shows 1 even if its slot is enhanced, though EquipCommon still
    // counts the slot's level in its attributes.
    return IsWeared() ? EquipModule::instance->GetEnhanceLv(GetPartType()) : 1;
}

bool EquipData::BelongMe() const
{
    HOTFIX(BelongMe);
    return PlayerModule::instance->IsSelf(Vo->owner);
}

} // namespace TQ

DESCRIBE(TQ::EquipData);
