#pragma once
#include "config/records/combat/role.h"

namespace Config {

/// A piece of equipment.
struct EquipConfigLO : Table<EquipConfigLO, int32_t> {
    int32_t id = 0;
    int32_t nextId = 0;
    TQ::NetProto::PartType part{};
    int32_t subType = 0; // the kind of weapon
    int32_t suitType = 0;
    int32_t equipLv = 0;
    int32_t gemHoleAmount = 0;
    int32_t baseAttrsId = 0;
    LangText name;
    int32_t color = 0; // its quality
    int32_t power = 0;
    std::string icon;
    std::vector<std::optional<TQ::ModelPart>> models;
    std::string racName;
    std::vector<int32_t> operates; // of PortalLO
    int32_t equipSkill = 0;
    REFLECT(EquipConfigLO, id, nextId, part, subType, suitType, equipLv, gemHoleAmount, baseAttrsId,
            name, color, power, icon, models, racName, operates, equipSkill)
};

/// The basic attributes of a piece. Each recast leads to the next row, until that is 0.
struct EquipBaseAttrsConfigLO : Table<EquipBaseAttrsConfigLO, int32_t> {
    int32_t id = 0;
    int32_t nextId = 0;
    int32_t quality = 0;
    int32_t grade = 0;
    AttributeMap property;
    std::vector<CostSO> cost;
    std::vector<RewardSO> decomposeReward;
    REFLECT(EquipBaseAttrsConfigLO, id, nextId, quality, grade, property, cost, decomposeReward)
};

/// Attributes that a piece got by chance, and what they become when recast.
struct EquipAdditionAttrsConfigLO : Table<EquipAdditionAttrsConfigLO, int32_t> {
    int32_t id = 0;
    int32_t nextId = 0;
    AttributeMap property;
    REFLECT(EquipAdditionAttrsConfigLO, id, nextId, property)
};

/// Colours ("COLOR_1") and grades ("GRADE_1") as they are shown.
struct EquipBasicConfigLO : Table<EquipBasicConfigLO, std::string> {
    std::string id;
    LangText content;
    REFLECT(EquipBasicConfigLO, id, content)
};

/// A level to which a slot is enhanced, and the cost of rising from it.
struct EquipEnhanceConfigLO : Table<EquipEnhanceConfigLO, int32_t> {
    int32_t id = 0;
    int32_t coefficient = 0;
    std::vector<CostSO> cost;
    REFLECT(EquipEnhanceConfigLO, id, coefficient, cost)
};

/// What an enhanced slot adds for each unit of that coefficient. Its key is slot, level of the
/// equipment and attribute: "ARMS_10_ATTACK".
struct EquipEnhanceFactorConfigLO : Table<EquipEnhanceFactorConfigLO, std::string> {
    std::string id;
    int32_t equipLv = 0;
    TQ::NetProto::PartType part{};
    std::string property;
    int32_t factor = 0;
    REFLECT(EquipEnhanceFactorConfigLO, id, equipLv, part, property, factor)
};

/// A bonus for wearing so many pieces of a quality and level.
struct EquipQualityAttrsConfigLO : Table<EquipQualityAttrsConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    int32_t quality = 0;
    int32_t equipLv = 0;
    int32_t amount = 0;
    AttributeMap property;
    REFLECT(EquipQualityAttrsConfigLO, id, name, quality, equipLv, amount, property)
};

/// A bonus for wearing so many pieces of a suit.
struct EquipSuitAttrsConfigLO : Table<EquipSuitAttrsConfigLO, int32_t> {
    int32_t id = 0;
    std::string name;
    int32_t type = 0; // the suit
    int32_t amount = 0;
    AttributeMap property;
    REFLECT(EquipSuitAttrsConfigLO, id, name, type, amount, property)
};

struct EquipSuitNameConfigLO : Table<EquipSuitNameConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    REFLECT(EquipSuitNameConfigLO, id, name)
};

/// A gem, by the id of its item.
struct GemConfigLO : Table<GemConfigLO, int32_t> {
    int32_t id = 0;
    int32_t level = 0;
    std::vector<TQ::NetProto::PartType> partTypes; // the slots that take it
    AttributeMap property;
    REFLECT(GemConfigLO, id, level, partTypes, property)
};

/// A record for columns.
struct EquipForgingCostLO : IConfig {
    int32_t CRYSTAL = 0;
    int32_t ELEMENT = 0;
    int32_t FRUIT = 0;
    int32_t GEM = 0;
    int32_t MAGIC = 0;
    REFLECT(EquipForgingCostLO, CRYSTAL, ELEMENT, FRUIT, GEM, MAGIC)
};

} // namespace Config
