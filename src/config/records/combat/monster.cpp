/*
 * Rolls what a monster drops and preloads its body and skills. OnAllLoadEnd first gathers the
 * reward rows into groups; ComputeReward then draws from these through Reward. All rolls share the
 * caller's generator, so one more or one fewer call to it shifts every result that follows.
 */
#include "config/records/combat/monster.h"

#include "config/records/combat/role.h"
#include "config/records/combat/skill_effect.h"
#include "engine/console.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "resources/assets/asset_pools.h"

namespace Config {

using TQ::NetProto::Reward;

std::vector<Reward> MonsterConfigLO::ComputeReward(CustomRandom2& random) const
{
    HOTFIX(ComputeReward, random);
    std::vector<Reward> rewards;
    size_t entries = std::min({rewardGroupIds.size(), rewardRates.size(), rewardTimes.size()});
    for (size_t i = 0; i < entries; ++i) {
        // A rate of 10000 or more takes no random number. With 2500, draws of 0 to 2499 pass and
        // higher ones skip the entry.
        if (rewardRates[i] < max_rate && random.nextInt(max_rate) >= rewardRates[i])
            continue;
        for (int32_t left = bounded(rewardTimes[i], 1000, "draws"); left > 0; --left)
            if (auto reward = MonsterRewardConfigLO::Reward(random, rewardGroupIds[i]))
                rewards.push_back(std::move(*reward));
            else
                console::error("MonsterRewardConfigLO reward is null:{0}", id);
    }
    return rewards;
}

void MonsterConfigLO::Preload(TQ::AssetCache& cache, Set& sets) const
{
    HOTFIX(Preload, cache, sets);
    auto skin = RoleSkinLO::Get(model);
    if (!skin)
        return;
    cache.Preload(skin->body);
    for (auto skills : {&skin->skillids, &skillids})
        for (int32_t skill : *skills)
            cache.Preload(SkillEffectConfigLO::Get(skill), sets);
}

void MonsterRewardConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    groups.clear();
    for (auto& [id, row] : Alls)
        if (row->weight > 0)
            groups[row->groupId].push_back(row);
    // The draw walks the rows in order, so the same number finds the same row only while this
    // order is fixed.
    for (auto group = groups.begin(); group != groups.end(); ++group)
        std::ranges::sort(group.value(), {}, &MonsterRewardConfigLO::id);
}

/// The row at which the weights added up pass a draw below their total.
static const MonsterRewardConfigLO& drawRow(const MonsterRewardConfigLO::Group& group,
                                            CustomRandom2& random)
{
    int64_t total = 0;
    for (auto row : group)
        total += row->weight;
    // With weights 10 and 30, a draw of 25 leaves 15 after the first row and -15 after the second,
    // which is taken. Groups hold only positive weights, so the total is above 0.
    int64_t left = random.nextInt(saturate<int32_t>(total));
    auto row = group.begin();
    while ((left -= (*row)->weight) >= 0)
        ++row;
    return **row;
}

std::optional<Reward> MonsterRewardConfigLO::Reward(CustomRandom2& random, int32_t groupId)
{
    HOTFIX_STATIC(Reward, random, groupId);
    auto group = groups.find(groupId);
    if (group == groups.end())
        return {};
    auto& row = drawRow(group->second, random);
    TQ::NetProto::Reward reward{row.rewardTypeCode, row.baseId, row.minCount, row.content};
    // Limits of 3 and 5 add 0 to 2. Equal limits take no random number. Widening to 64 bits keeps
    // the subtraction from overflowing.
    if (row.maxCount > row.minCount)
        reward.amount +=
            random.nextInt(saturate<int32_t>(int64_t{row.maxCount} - row.minCount + 1));
    return reward;
}

} // namespace Config
