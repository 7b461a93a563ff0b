#pragma once
#include "config/nested_records.h"
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// An attribute: its id is the key of every AttributeMap.
struct AttributeConfigLO : Table<AttributeConfigLO, std::string> {
    std::string id;
    LangText content;    // its name
    bool isRate = false; // shown in per cent
    bool isShow = false;
    std::string icon;
    REFLECT(AttributeConfigLO, id, content, isRate, isShow, icon)

    /// Those that the player sees even at 0, which is their value here.
    static const AttributeMap& NeedShowAttributes();
    static void OnAllLoadEnd();
};

/// A level of the player.
struct LevelSettingLO : Table<LevelSettingLO, int32_t> {
    int32_t id = 0;
    int64_t exp = 0; // to the next level
    AttributeMap property;
    int32_t buyVitalityCount = 0;
    REFLECT(LevelSettingLO, id, exp, property, buyVitalityCount)
};

// Records for columns.

struct HeroInfluenceLO : IConfig {
    OrderedMap<std::string, float> CONSTITUTION;
    OrderedMap<std::string, float> ENDURANCE;
    OrderedMap<std::string, float> INTELLIGENCE;
    OrderedMap<std::string, float> NIMBEL;
    OrderedMap<std::string, float> POEWR;
    REFLECT(HeroInfluenceLO, CONSTITUTION, ENDURANCE, INTELLIGENCE, NIMBEL, POEWR)
};

struct HeroPropertyLO : IConfig {
    int32_t CONSTITUTION = 0;
    int32_t ENDURANCE = 0;
    int32_t INTELLIGENCE = 0;
    int32_t NIMBEL = 0;
    int32_t POEWR = 0;
    REFLECT(HeroPropertyLO, CONSTITUTION, ENDURANCE, INTELLIGENCE, NIMBEL, POEWR)
};

struct HeroValuesLO : IConfig {
    int32_t heroId = 0;
    std::vector<std::optional<TypeValueLO>> values;
    REFLECT(HeroValuesLO, heroId, values)
};

} // namespace Config
