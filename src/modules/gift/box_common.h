#pragma once
#include "config/records/content/box.h"

namespace Config {

/// What a box costs this player now, and how often it is free.
class BoxCommon {
public:
    struct Price {
        std::optional<CostSO> cost; // before the factor
        float discount = 1;
        int32_t amount() const; // after it
        REFLECT(Price, cost, discount, amount)
    };
    /// The first cost that the player can pay, or the last one.
    static Price GetCost(const BoxLevelConfigLO& offer);
    /// In minutes.
    static int32_t GetFreeInterval(const BoxLevelConfigLO& offer);
};

} // namespace Config
