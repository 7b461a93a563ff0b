/*
 * Answers requests 48/1 to 48/5 about armour: raising the common level, choosing and clearing the
 * worn one, enhancing the lines and raising stars. One ArmorLoginInfo from world.keep is shared by
 * the handlers and carries the state. Where something is bought, the handler looks up the next
 * step, pays through world.take and changes the state last, so a refusal thrown on the way leaves
 * it as it was.
 */
#include "standin/world/world.h"

#include "net/messages/armor.h"
#include "net/messages/result_codes.h"

namespace StandIn {

/// Null above the highest step.
static const Params* stepOf(const std::string& table, const char* column, const Any& line,
                            int32_t level)
{
    for (auto& row : World::rows(table))
        if (row[column].text() == line.text() && row["level"].number<int32_t>() == level)
            return &row;
    return nullptr;
}

static ArmorInfo& owned(ArmorLoginInfo& info, const Params& p)
{
    auto armor = info.armorInfos.find(p["armorId"].number<int32_t>());
    if (armor == info.armorInfos.end())
        throw Refusal{ArmorResultCode::NOT_HAD_ARMOR};
    return *armor->second;
}

/// Each line that the armour's level lets go on.
static Any enhance(World& world, ArmorLoginInfo& info)
{
    std::string costs;
    auto reached = info.enhanceLevel;
    for (auto& [line, level] : info.enhanceLevel) {
        // The step above the current one decides whether a line may rise: it must exist and ask
        // for no more than the armour level. At level 3, a line at 1 moves to 2 if row 2 has an
        // armorLv of 3 or less.
        auto next = stepOf("ArmorEnhancePropertyConfigLO", "enhanceType", line, level + 1);
        if (!next || (*next)["armorLv"].number<int32_t>() > info.level)
            continue;
        // The price stands on the row of the level being left, not on the one being reached.
        auto& step = *stepOf("ArmorEnhancePropertyConfigLO", "enhanceType", line, level);
        costs += step["enhanceCost"].text() + ",";
        ++reached[line];
    }
    if (costs.empty())
        throw Refusal{ArmorResultCode::NOT_ENHANCE};
    // One payment covers the joined costs of the lines. The new levels were counted in a copy,
    // which is stored only once take has gone through.
    auto paid = world.take(costs);
    info.enhanceLevel = reached;
    return success(ArmorEnhanceVo{paid, reached});
}

void addArmor(World& world)
{
    auto info = world.keep(48, ArmorLoginInfo{.level = 3});
    info->enhanceLevel = {{"PLATE", 1}, {"POWER", 1}, {"SIGHT", 0}};
    world.onGive[RewardType::ARMOR] = [info](auto& reward) {
        // An armour already there is kept as it is, so a duplicate does not reset its stars.
        info->armorInfos.try_emplace(reward.code,
                                     std::make_shared<ArmorInfo>(ArmorInfo{reward.code}));
    };
    // Must come after the onGive handler, which creates the entry that the next line dereferences.
    world.give("13_1_1,13_2_1");
    info->armorInfos[1]->starLevel = 2;

    world.answer(48, 1, [&world, info](auto&) {
        auto& cost = World::row("ArmorLevelConfigLO", info->level)["upCost"];
        if (cost.isNone())
            throw Refusal{ArmorResultCode::MAX_LEVEL};
        CostAndRewardVo done{world.take(cost.text()), {}};
        world.onProgress("armour", ++info->level);
        return success(done);
    });
    world.answer(48, 2, [info](const Params& p) {
        info->wearArmor = owned(*info, p).armorId;
        return 0;
    });
    world.answer(48, 3, [info](auto&) {
        info->wearArmor = 0;
        return 0;
    });
    world.answer(48, 4, [&world, info](auto&) { return enhance(world, *info); });
    world.answer(48, 5, [&world, info](const Params& p) {
        auto& armor = owned(*info, p);
        if (!stepOf("ArmorStarConfigLO", "armorId", armor.armorId, armor.starLevel + 1))
            throw Refusal{ArmorResultCode::MAX_LEVEL};
        // As in enhance, the next star is looked up only to see that it exists; the current star
        // holds the price.
        auto& star = *stepOf("ArmorStarConfigLO", "armorId", armor.armorId, armor.starLevel);
        ArmorUpStarVo done{world.take(star["upStartCost"].text())};
        ++armor.starLevel;
        return success(done);
    });
}

} // namespace StandIn
