/*
 * Supplies the tip texts, buttons and owned count of an item from its config row and, for a stack
 * of the bag, from the record in Vo. Both constructors replace a row that the tables lack by an
 * empty one, so the getters read itemConfigLO without a test. Name, pictures and description come
 * from RowData, which reads the same row through look().
 */
#include "modules/icon/item_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/item/item_module.h"
#include "modules/rows.h"

namespace TQ {

ItemData::ItemData(int32_t code, int64_t amount)
    : RowData(NetProto::RCVEnum::ITEM, code, amount),
      itemConfigLO(rowOrEmpty(Config::ItemConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

// The record is moved only after the base and the row have read it: Vo is declared after
// itemConfigLO, and members are initialised in that order.
ItemData::ItemData(Shared<NetProto::ItemVo> vo)
    : RowData(NetProto::RCVEnum::ITEM, vo->baseId, vo->amount),
      itemConfigLO(rowOrEmpty(Config::ItemConfigLO::Get(vo->baseId))), Vo(std::move(vo))
{
    HOTFIX_CTOR(Vo);
}

std::string ItemData::GetAccess() const
{
    HOTFIX(GetAccess);
    return itemConfigLO->access;
}

UI::IconType ItemData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Item;
}

std::string ItemData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    auto category = Config::ItemCommon::GetPackType(*itemConfigLO);
    return Lang::To("类型：") + Lang::To(category == UI::PackType::Material      ? "材料"
                                         : category == UI::PackType::Consumables ? "消耗品"
                                                                                 : "未知类型");
}

std::string ItemData::GetInfo2() const
{
    HOTFIX(GetInfo2);
    static constexpr std::string_view names[] = {"",     "普通", "优秀", "精良",
                                                 "卓越", "极品", "超凡"};
    // A negative quality wraps to a huge number, so the one test below covers both ends: 2 gives
    // 优秀, 7 or -1 gives an empty text.
    auto quality = size_t(itemConfigLO->quality);
    return Lang::To("品质：{0}", quality < std::size(names) ? Lang::To(names[quality]) : "");
}

std::string ItemData::GetInfo3() const
{
    HOTFIX(GetInfo3);
    return Lang::To("要求：{0}级", itemConfigLO->useLevel);
}

std::string ItemData::GetInfo4() const
{
    HOTFIX(GetInfo4);
    return Lang::To("数量：{0}", amount);
}

std::vector<Ptr<const Config::PortalLO>> ItemData::GetOperates() const
{
    HOTFIX(GetOperates);
    std::vector<Ptr<const Config::PortalLO>> all;
    // Without a stack there is nothing to act on, so no buttons.
    if (Vo)
        for (int32_t id : itemConfigLO->operates)
            if (auto row = Config::PortalLO::Get(id))
                all.push_back(row);
    return all;
}

int64_t ItemData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    return ItemModule::instance->GetItemAmount(code);
}

} // namespace TQ

DESCRIBE(TQ::ItemData);
