#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

struct PetConfigLO : Table<PetConfigLO, int32_t> {
    int32_t id = 0;
    LangText name; // of the kind; a pet has the name of its model
    std::string icon;
    int32_t quality = 0;
    int32_t petType = 0;
    int32_t modelId = 0; // of RoleSkinLO
    int32_t skillId = 0;
    REFLECT(PetConfigLO, id, name, icon, quality, petType, modelId, skillId)
};

/// A level of one pet, and the cost of rising from it.
struct PetLevelConfigLO : Table<PetLevelConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<CostSO> upgradeItemStr;
    std::vector<RewardSO> resetRewardStr;
    int32_t attrRadio = 0; // multiplies the attributes of the pet's quality
    int32_t level = 0;
    int32_t petId = 0;
    AttributeMap additionStr;
    REFLECT(PetLevelConfigLO, id, upgradeItemStr, resetRewardStr, attrRadio, level, petId,
            additionStr)
};

/// A quality of one pet. Devouring others leads to the next.
struct PetQualityConfigLO : Table<PetQualityConfigLO, int32_t> {
    int32_t id = 0;
    int32_t upgradeQualityExp = 0;
    AttributeMap propertyStr;
    int32_t petId = 0;
    int32_t nextId = 0;
    int32_t devourExp = 0;            // what it is worth to the pet that devours it
    int32_t var = 0;                  // the colour of its name, 0 to 5
    int32_t grade = 0;                // the background of its icon
    std::vector<int32_t> skillIds;    // in battles
    std::vector<int32_t> petSkillIds; // of PetSkillConfigLO, as its tips describe them
    int32_t quality = 0;
    REFLECT(PetQualityConfigLO, id, upgradeQualityExp, propertyStr, petId, nextId, devourExp, var,
            grade, skillIds, petSkillIds, quality)
};

struct PetConfigValueLO : Table<PetConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(PetConfigValueLO, id, content)
};

} // namespace Config
