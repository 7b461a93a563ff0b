/*
 * Answers the skill requests 29/1 to 29/3 and the training requests 30/1 and 30/2, each group on
 * its own shared info object. Costs come from config rows, and an empty cost list from world.take
 * marks the highest level.
 */
#include "standin/world/world.h"

#include "net/messages/skill.h"
#include "net/messages/train.h"

namespace StandIn {

static constexpr Refusal NOT_LEARNT{-29002}, HIGHEST_SKILL{-29003}, LEARNT{-29006};
static constexpr Refusal HIGHEST_TRAINING{-30002};

void addSkills(World& world)
{
    auto info = world.keep(29, SkillInfoVo{{{401, 3}, {402, 1}, {411, 2}, {412, 1}, {421, 1}},
                                           {{411, SkillWearPosition::LEFT}}});
    world.answer(29, 1, [&world, info](const Params& p) {
        auto id = p["skillId"].number<int32_t>();
        if (info->skillInfoMap.contains(id))
            throw LEARNT;
        CostAndRewardVo paid;
        // Only a request with useItem set pays; otherwise the reply carries an empty cost list.
        if (p["useItem"] == Any(true))
            paid.costs = world.take(World::row("SkillConfigLO", id)["costItemStr"].text());
        info->skillInfoMap[id] = 1;
        return success(paid);
    });
    world.answer(29, 2, [&world, info](const Params& p) {
        auto id = p["skillId"].number<int32_t>();
        if (!info->skillInfoMap.contains(id))
            throw NOT_LEARNT;
        int32_t& level = info->skillInfoMap[id];
        // The row id joins skill and current level: skill 401 at level 3 reads row 40103.
        auto costs =
            world.take(World::row("SkillLevelConfigLO", id * 100 + level)["costStr"].text());
        // Thrown before the level is raised, so a skill at its top stays unchanged.
        if (costs.empty())
            throw HIGHEST_SKILL;
        return success(SkillUpgradeVo{id, ++level, costs});
    });
    world.answer(29, 3, [info](const Params& p) {
        auto id = p["skillId"].number<int32_t>();
        auto slot = p["position"].to<SkillWearPosition>();
        SkillWearVo worn;
        // Keeps the skills that are neither this one nor in its slot, so a skill is worn once and
        // a slot holds one. Putting 412 on LEFT drops 411 from there.
        for (auto& [other, itsSlot] : info->wearSkillMap)
            if (other != id && itsSlot != slot)
                worn.wearSkillMap[other] = itsSlot;
        if (p["wear"] == Any(true))
            worn.wearSkillMap[id] = slot;
        info->wearSkillMap = worn.wearSkillMap;
        return success(worn);
    });
}

/// The three monsters of a level's group take turns.
void addTraining(World& world)
{
    auto info = world.keep(30, TrainInfoVo{3, 20, 401});
    world.answer(30, 1, [&world, info](const Params&) {
        auto& level = World::row("TrainLevelConfigLO", info->currentLv);
        auto costs = world.take(level["costStr"].text());
        if (costs.empty())
            throw HIGHEST_TRAINING;
        // The last digit modulo 3 steps through the group: with monsterType 1, 401 leads to 402,
        // then 403, then 401 again. Another type shifts the group by tens.
        info->randomExpMonsterId =
            391 + level["monsterType"].number<int32_t>() * 10 + info->randomExpMonsterId % 10 % 3;
        auto& monster = World::row("TrainExpMonsterConfigLO", info->randomExpMonsterId);
        info->currentExp += monster["addExp"].number<int32_t>();
        if (info->currentExp >= level["needExp"].number<int32_t>()) {
            // Surplus points are dropped at a new level, not carried over.
            info->currentExp = 0;
            world.onProgress("training", ++info->currentLv);
        }
        return success(TrainVo{costs, info->currentLv, info->currentExp, info->randomExpMonsterId});
    });
    world.answer(30, 2, [info](const Params&) { return success(*info); });
}

} // namespace StandIn
