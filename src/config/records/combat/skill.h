#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace TQ {

/// Not that of the protocol, which numbers them differently.
enum class SkillType : int32_t { PROPERTY, ACTIVE, SPECIAL };

} // namespace TQ

namespace Config {

/// What the skill's button does in a battle: casts its skills, or gives its buffs to the hero.
enum class PlayerSkillType : int32_t { Skill, Buff };

/// A skill that the player learns.
struct SkillConfigLO : Table<SkillConfigLO, int32_t> {
    int32_t id = 0;
    int32_t sectId = 0;
    int32_t jobSort = 0; // the lowest rank in the sect that may learn it
    TQ::SkillType skillType{};
    LangText skillTypeStr;
    std::vector<RewardSO> costItemStr; // the first one is the item that teaches it
    LangText name;
    std::string icon;
    LangText describe;
    int32_t quality = 0;
    bool isShow = false;
    REFLECT(SkillConfigLO, id, sectId, jobSort, skillType, skillTypeStr, costItemStr, name, icon,
            describe, quality, isShow)
};

/// A level of such a skill. Costs and the player's level are those of rising from it.
struct SkillLevelConfigLO : Table<SkillLevelConfigLO, int32_t> {
    int32_t id = 0;
    int32_t level = 0;
    int32_t skillId = 0;
    int32_t playerLevelLimit = 0;
    std::vector<CostSO> costStr;
    AttributeMap propertyStr;
    PlayerSkillType skillType{};
    std::vector<int32_t> battleSkillIds;
    float cd = 0; // seconds
    int32_t mp = 0;
    LangText describe;
    int32_t fight = 0; // what it adds to the player's power
    REFLECT(SkillLevelConfigLO, id, level, skillId, playerLevelLimit, costStr, propertyStr,
            skillType, battleSkillIds, cd, mp, describe, fight)

    /// The row of the level that the player has learnt; false and none without one.
    static bool GetSkillLevelLO(int32_t skillId, Ptr<const SkillLevelConfigLO>& row);
};

/// A skill that a pet brings into battle.
struct PetSkillConfigLO : Table<PetSkillConfigLO, int32_t> {
    int32_t id = 0;
    LangText describe;
    int32_t skillEffectId = 0;
    int32_t buffEffectId = 0;
    AttributeMap propertyStr;
    REFLECT(PetSkillConfigLO, id, describe, skillEffectId, buffEffectId, propertyStr)
};

} // namespace Config
