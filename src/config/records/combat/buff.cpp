/*
 * Offers the hero up to three buffs, drawn by weight. The call with a chapter fills s_configs with
 * what that chapter and those before it unlock, then passes on to the call without one, which
 * draws from whatever the pool holds. So a chapter must have been asked for first. The hero's
 * limits are checked at each draw and stay out of the pool, since his counts may change in
 * between.
 */
#include "config/records/combat/buff.h"

#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace Config {
namespace {

using List = BuffEffectConfigLO::List;

/// Those of which the hero may have more.
List openOnes(const List& pool)
{
    List open;
    std::ranges::copy_if(pool, std::back_inserter(open), [](auto row) {
        return row->limitCount == 0 || needs::heroBuffCount(row->id) < row->limitCount;
    });
    return open;
}

/// What the chapters offer, by the first chapter that does.
OrderedMap<int32_t, List> groups()
{
    OrderedMap<int32_t, List> all;
    for (auto& [id, row] : BuffEffectConfigLO::GetAll()) {
        auto& group = all[row->lockChapter];
        if (row->baseWeights > 0)
            group.push_back(row);
    }
    return all;
}

} // namespace

List BuffEffectConfigLO::GetSceneUpgrade(Ptr<const DungeonMapConfigLO::Chapter> chapter,
                                         CustomRandom2& random)
{
    HOTFIX_STATIC(GetSceneUpgrade, chapter, random);
    if (!chapter) {
        Log::Error("当前无章节数据!");
        return {};
    }
    // A null chapter leaves the earlier pool in place; from here on it is lost, even if nothing is
    // found.
    s_configs.clear();
    for (auto& [lockChapter, group] : groups())
        if (lockChapter <= chapter->id)
            s_configs.insert(s_configs.end(), group.begin(), group.end());
    if (s_configs.empty()) {
        Log::Error("章节:{0}没有查找到对应的奖励被动技能!", chapter->id);
        return {};
    }
    return GetSceneUpgrade(random);
}

List BuffEffectConfigLO::GetSceneUpgrade(CustomRandom2& random)
{
    HOTFIX_STATIC(GetSceneUpgrade, random);
    // With 2 open of a pool of 10, limits are waived and all 10 may be drawn. Otherwise up to
    // three open ones are returned in pool order, without using a random number.
    List candidates = openOnes(s_configs), picks;
    if (candidates.size() < 3 && s_configs.size() >= 3)
        candidates = s_configs;
    else if (candidates.size() <= 3)
        return candidates;
    while (picks.size() < 3) {
        auto weight = [](auto row) { return row->baseWeights; };
        auto place = candidates.begin() + RandomList(candidates, weight, random);
        picks.push_back(*place);
        // Keeps a buff from being offered twice.
        candidates.erase(place);
    }
    return picks;
}

void BuffEffectConfigLO::logParam(std::string_view type) const
{
    if (buffParam)
        Log::Error("configid:{0} buffParam to {1} error!", id, type);
    else
        Log::Error("configid:{0} buffParam == null", id);
}

} // namespace Config
