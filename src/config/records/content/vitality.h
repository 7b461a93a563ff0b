#pragma once
#include "config/table.h"

namespace Config {

/// The price of the n-th purchase of vitality. The last row goes for all that follow.
struct VitalityBuyConfigLO : Table<VitalityBuyConfigLO, int32_t> {
    int32_t id = 0; // from 1, without gaps
    int32_t costJode = 0;
    int32_t rewardVitality = 0;
    REFLECT(VitalityBuyConfigLO, id, costJode, rewardVitality)
};

struct VitalityConfigValueLO : Table<VitalityConfigValueLO, std::string> {
    std::string id;
    LangText content;
    REFLECT(VitalityConfigValueLO, id, content)
};

struct PlayerBasicConfigLO : Table<PlayerBasicConfigLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(PlayerBasicConfigLO, id, content)
};

} // namespace Config
