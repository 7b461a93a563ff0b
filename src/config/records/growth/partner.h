#pragma once
#include "config/rewards.h"
#include "config/table.h"
#include "foundation/values/netenums.h"

namespace Config {

/// A member of a sect that the player befriends.
struct PartnerConfigLO : Table<PartnerConfigLO, int32_t> {
    int32_t id = 0;
    int32_t sectId = 0;
    TQ::NetProto::Sex sex{};
    std::vector<RewardSO> finishRewards; // of an adventure together
    int64_t adventureDuration = 0;       // in minutes
    LangText name;
    LangText job;
    std::string icon;
    int32_t modelId = 0; // of RoleSkinLO
    int32_t btnType = 0; // 0: the master of the sect; 3: a companion for the other sex
    LangText describe;
    std::vector<int32_t> chatIds; // lines to say, of ChatConfigLO
    REFLECT(PartnerConfigLO, id, sectId, sex, finishRewards, adventureDuration, name, job, icon,
            modelId, btnType, describe, chatIds)
};

struct PartnerLevelConfigLO : Table<PartnerLevelConfigLO, int32_t> {
    int32_t id = 0; // from 1, without gaps
    int32_t upgradeExp = 0;
    int32_t helpMate = 0; // 1: may be chosen as one
    LangText name;
    int32_t type = 0; // the relation
    REFLECT(PartnerLevelConfigLO, id, upgradeExp, helpMate, name, type)
};

struct PartnerConfigValueLO : Table<PartnerConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(PartnerConfigValueLO, id, content)
};

} // namespace Config
