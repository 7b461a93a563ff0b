/*
 * Joins the player's armour state, held by ArmorModule, with the config tables to tell names,
 * costs, attributes and limits. Level and enhancement questions read the module's shared instance,
 * which must exist by then; questions about one armour take its ArmorInfo instead. Nothing is
 * stored or changed here, so answers follow the module's state at the time of the call. Missing
 * rows mostly turn into zeros, empty texts or empty lists.
 */
#include "modules/armor/armor_common.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/armor/armor_module.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"

namespace Config {

using TQ::ArmorModule;
using TQ::CommonModule;

// The row of the shared level, or of one `more` steps above it. Before the login the level counts
// as 0.
static Ptr<const ArmorLevelConfigLO> levelRow(int32_t more = 0)
{
    return ArmorLevelConfigLO::TryGetValue(plus(ArmorModule::instance->GetLevel(), more));
}

int32_t ArmorComcmon::GetSkinId(const ArmorInfo& info)
{
    HOTFIX_STATIC(GetSkinId, info);
    auto row = ArmorConfigLO::TryGetValue(info.armorId);
    return row ? row->skinId : 0;
}

std::string ArmorComcmon::GetArmorName(const ArmorInfo& info)
{
    HOTFIX_STATIC(GetArmorName, info);
    auto row = ArmorConfigLO::TryGetValue(info.armorId);
    return row ? row->name.text() : "";
}

std::string ArmorComcmon::GetArmorLevelName()
{
    HOTFIX_STATIC(GetArmorLevelName);
    auto row = levelRow();
    return row ? row->callname.text() + row->name.text() : "";
}

std::vector<CostSO> ArmorComcmon::GetLevelUpCost()
{
    HOTFIX_STATIC(GetLevelUpCost);
    auto row = levelRow();
    return row ? row->upCost : std::vector<CostSO>();
}

bool ArmorComcmon::CanLevelUp(bool notify)
{
    HOTFIX_STATIC(CanLevelUp, notify);
    // A row for the next level is what tells that the top is not reached yet. The price stands in
    // the row of the present level, not in the next one.
    if (levelRow(1))
        return CommonModule::Enough(GetLevelUpCost(), notify);
    if (notify)
        needs::toast(Lang::To("已达最大等级"));
    return false;
}

ArmorComcmon::LevelAttributes ArmorComcmon::GetLevelUpAttributes()
{
    HOTFIX_STATIC(GetLevelUpAttributes);
    LevelAttributes all;
    if (auto row = levelRow())
        all.present = row->systemProperty;
    if (auto row = levelRow(1))
        all.next = row->systemProperty;
    // The speed has to be read before the erasing below, which takes it out of both maps so that
    // it is not listed twice.
    all.speed = valueOf(all.present, "MOVE_SPEED");
    all.present.erase("MOVE_SPEED");
    all.next.erase("MOVE_SPEED");
    return all;
}

ArmorComcmon::EnhanceItems ArmorComcmon::GetEnhanceItems()
{
    HOTFIX_STATIC(GetEnhanceItems);
    EnhanceItems all;
    auto& info = ArmorModule::instance->LoginInfo;
    for (auto& [type, rows] : EnhanceRow::ArmorEnhanceTypeDict()) {
        // Without LoginInfo the iterator is a mere placeholder; isBegun tests info first, so it is
        // not compared then.
        auto reached = info ? info->enhanceLevel.find(type) : decltype(info->enhanceLevel.end())();
        bool isBegun = info && reached != info->enhanceLevel.end();
        // A line that was begun shows the row of exactly the level reached, any other line its
        // lowest row. A line without a fitting row is left out.
        auto row = isBegun ? std::ranges::find(rows, reached->second, &EnhanceRow::level)
                           : std::ranges::min_element(rows, {}, &EnhanceRow::level);
        if (row == rows.end())
            continue;
        all.rows.push_back(*row);
        std::ranges::copy((*row)->enhanceCost, std::back_inserter(all.costs));
    }
    return all;
}

int32_t ArmorComcmon::GetTotalLevelByEnhanceType(std::string_view enhanceType)
{
    HOTFIX_STATIC(GetTotalLevelByEnhanceType, enhanceType);
    auto line = EnhanceRow::ArmorEnhanceTypeDict().find(enhanceType);
    if (line == EnhanceRow::ArmorEnhanceTypeDict().end())
        return 0;
    int32_t level = ArmorModule::instance->GetLevel();
    // Steps are counted from 0, hence the minus one: if the steps 0 to 3 need armour levels 0, 5,
    // 10 and 15, level 12 opens three rows and the highest step is 2.
    return int32_t(std::ranges::count_if(line->second,
                                         [level](auto row) { return row->armorLv <= level; })) -
           1;
}

int32_t ArmorComcmon::GetCurrentByEnhanceType(std::string_view enhanceType)
{
    HOTFIX_STATIC(GetCurrentByEnhanceType, enhanceType);
    auto& info = ArmorModule::instance->LoginInfo;
    return info ? TQ::valueIn(info->enhanceLevel, enhanceType) : 0;
}

bool ArmorComcmon::IsMaxEnhance(const EnhanceRow& row)
{
    HOTFIX_STATIC(IsMaxEnhance, row);
    // The limit is the one that the present armour level sets, not the end of the table, so a
    // level-up can make this false again.
    return GetTotalLevelByEnhanceType(row.enhanceType) == GetCurrentByEnhanceType(row.enhanceType);
}

Ptr<const ArmorStarConfigLO> ArmorComcmon::GetStar(const ArmorInfo& info)
{
    HOTFIX_STATIC(GetStar, info);
    return TQ::valueIn(ArmorStarConfigLO::ArmorStarDict(), std::pair(info.armorId, info.starLevel));
}

bool ArmorComcmon::IsMaxStar(const ArmorInfo& info)
{
    HOTFIX_STATIC(IsMaxStar, info);
    auto steps = ArmorStarConfigLO::ArmorStartCountDict().find(info.armorId);
    // Stars start at 0, so 6 steps end at star 5, where 5 + 1 equals the count. An armour without
    // steps in the table counts as complete.
    return steps == ArmorStarConfigLO::ArmorStartCountDict().end() ||
           steps->second == plus(info.starLevel, 1);
}

bool ArmorComcmon::CanUpStar(const ArmorInfo& info)
{
    HOTFIX_STATIC(CanUpStar, info);
    auto row = GetStar(info);
    return row && CommonModule::Enough(row->upStartCost, true);
}

ArmorComcmon::StarAttributes ArmorComcmon::GetUpStarAttrs(const ArmorInfo& info)
{
    HOTFIX_STATIC(GetUpStarAttrs, info);
    StarAttributes all;
    if (auto row = GetStar(info))
        all.star = row->property;
    if (auto row = ArmorConfigLO::TryGetValue(info.armorId))
        all.wear = row->wearProperty;
    return all;
}

} // namespace Config
