#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/row_data.h"
#include "net/messages/item.h"

namespace TQ {

/// An item: one to be had, or a stack of the bag.
class ItemData final : public RowData {
public:
    ItemData(int32_t code, int64_t amount);
    explicit ItemData(Shared<NetProto::ItemVo> vo);

    std::string GetAccess() const; // how to get it
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    std::string GetInfo3() const override;
    std::string GetInfo4() const override;
    UI::IconType GetIconType() const override;
    std::vector<Ptr<const Config::PortalLO>> GetOperates() const override;
    int64_t GetOwnedAmount() const override;

    Ptr<const Config::ItemConfigLO> itemConfigLO; // never null
    Shared<NetProto::ItemVo> Vo;                  // of the bag

private:
    Look look() const override { return lookOf(*itemConfigLO); }

    REFLECT_DERIVED(ItemData, RowData, itemConfigLO, Vo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ItemData);
