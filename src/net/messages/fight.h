#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// The rewards that one monster dropped.
struct FightRewardUnitVo {
    std::string monsterId;
    std::string monsterSource;
    std::vector<Reward> rewards;
    REFLECT(FightRewardUnitVo, monsterId, monsterSource, rewards)
};

/// What the client reports at the end of a fight.
struct FightEndVo {
    int64_t fightId = 0;
    Any moduleResult;
    std::vector<FightRewardUnitVo> rewardUnitVos;
    int32_t totalHarm = 0;
    REFLECT(FightEndVo, fightId, moduleResult, rewardUnitVos, totalHarm)
};

/// The server's answer to the end of a fight.
struct FightResultVo {
    Any moduleResult;
    std::vector<RewardResult> rewardResults;
    REFLECT(FightResultVo, moduleResult, rewardResults)
};

/// A pet in a fight.
struct PetUnitVo {
    int32_t baseId = 0;
    int32_t level = 0;
    int32_t quality = 0;
    OrderedMap<Property, double> propertyMap;
    REFLECT(PetUnitVo, baseId, level, quality, propertyMap)
};

/// How a player looks.
struct PlayerFightModelVo {
    Sex sex{};
    OrderedMap<FashionType, int32_t> fashion;
    int32_t armsBaseId = 0;
    REFLECT(PlayerFightModelVo, sex, fashion, armsBaseId)
};

/// A player in a fight.
struct FightUnitVo {
    int64_t playerId = 0;
    Shared<PlayerFightModelVo> modelVo;
    OrderedMap<Property, double> propertyMap;
    OrderedMap<int32_t, SkillWearPosition> activeSkillMap;
    std::vector<PetUnitVo> petUnitVos;
    int64_t randomSeed = 0;
    int64_t rewardRandomSeed = 0;
    REFLECT(FightUnitVo, playerId, modelVo, propertyMap, activeSkillMap, petUnitVos, randomSeed,
            rewardRandomSeed)
};

/// A fight begins: its kind, its players and their seeds.
struct FightStartVo {
    int64_t fightId = 0;
    FightType fightType{};
    Any moduleInfo;
    std::vector<FightUnitVo> fightUnitVos;
    REFLECT(FightStartVo, fightId, fightType, moduleInfo, fightUnitVos)
};

/// The player's strength.
struct PlayerFightUnit {
    int32_t skillFight = 0;
    int32_t fight = -1;
    REFLECT(PlayerFightUnit, skillFight, fight)
};

} // namespace TQ::NetProto
