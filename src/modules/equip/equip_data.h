#pragma once
#include "config/records/growth/equip.h"
#include "modules/icon/row_data.h"
#include "net/messages/equip.h"

namespace TQ {

/// A piece of equipment: one to be had, or one that somebody owns.
class EquipData final : public RowData {
public:
    EquipData(int32_t code, int64_t amount);
    explicit EquipData(Shared<NetProto::EquipVo> vo);

    std::string GetName() const override;
    std::string GetName4SymbolText() const; // for rich texts, as the chat shows them
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    std::string GetInfo3() const override;
    std::string GetInfo4() const override;
    UI::IconType GetIconType() const override;
    std::vector<Ptr<const Config::PortalLO>> GetOperates() const override;
    int64_t GetOwnedAmount() const override;

    std::string GetGrade() const;
    NetProto::PartType GetPartType() const;
    int32_t GetLevel() const; // to which its part is enhanced while it is worn
    bool IsLocked() const;
    bool IsWeared() const;
    bool CanBeLock() const;
    bool BelongMe() const;
    bool IsRecasted() const;

    Ptr<const Config::EquipConfigLO> equipConfigLO; // never null
    Shared<NetProto::EquipVo> Vo;                   // never null

    REFLECT_DERIVED(EquipData, RowData, equipConfigLO, Vo)

private:
    Look look() const override
    {
        return {equipConfigLO->icon, equipConfigLO->name, NOTHING, equipConfigLO->color};
    }
    bool IsFor(const Config::PortalLO& button) const;
};

using EquipPtr = Shared<EquipData>;

namespace UI {

enum class EquipOperateType : int32_t { None, Upgrade, Recast, Mosaic };

/// What EquipOperatePanel is shown with.
struct EquipOperateData {
    EquipOperateType type{};
    EquipPtr currentEquip;
    REFLECT(EquipOperateData, type, currentEquip)
};

} // namespace UI

} // namespace TQ

DESCRIBED_ONCE(TQ::EquipData);
