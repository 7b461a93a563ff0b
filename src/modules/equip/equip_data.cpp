#include "modules/equip/equip_data.h"

#include "config/lang.h"
#include "engine/hotfix.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

using Config::EquipCommon;

EquipData::EquipData(int32_t code, int64_t amount)
    : IconDataBase(NetProto::RCVEnum::EQUIP, code, amount),
      equipConfigLO(rowOrEmpty(Config::EquipConfigLO::Get(code))),
      Vo(std::make_shared<NetProto::EquipVo>())
{
}

EquipData::EquipData(Shared<NetProto::EquipVo> vo)
    : IconDataBase(NetProto::RCVEnum::EQUIP, vo->baseId, 1),
      equipConfigLO(rowOrEmpty(Config::EquipConfigLO::Get(vo->baseId))), Vo(std::move(vo))
{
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
    auto all = operationsOf(equipConfigLO->operates);
    std::erase_if(all, [this](auto row) {
        std::string action = row->exeUnit ? row->exeUnit->ct : "";
        return IsWeared() ? action == "wearEquip" || action == "openSingleResloveUI"
                          : action == "takeOffEquip" || action == "forgeEquip";
    });
    return all;
}

int64_t EquipData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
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
    return IsWeared() ? EquipModule::instance->GetEnhanceLv(GetPartType()) : 1;
}

bool EquipData::BelongMe() const
{
    HOTFIX(BelongMe);
    return PlayerModule::instance->IsSelf(Vo->owner);
}

} // namespace TQ

DESCRIBE(TQ::EquipData);
