#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// A card of the barracks.
struct BarrackCardConfigLO : Table<BarrackCardConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string icon;
    int32_t quality = 0;
    LangText description;
    LangText access; // how to get it
    std::vector<int32_t> skills;
    std::vector<int32_t> belong; // its suits
    std::vector<RewardSO> decompositionReward;
    REFLECT(BarrackCardConfigLO, id, name, icon, quality, description, access, skills, belong,
            decompositionReward)
};

/// A suit gives its attributes once the player has paid its cards.
struct BarrackCardSuitAttrsConfigLO : Table<BarrackCardSuitAttrsConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    int32_t sectId = 0;
    std::vector<CostSO> costCards;
    AttributeMap property;
    REFLECT(BarrackCardSuitAttrsConfigLO, id, name, sectId, costCards, property)
};

/// What all suits of a sect give together.
struct BarrackSectCardAttrsConfigLO : Table<BarrackSectCardAttrsConfigLO, int32_t> {
    int32_t id = 0; // the sect
    AttributeMap property;
    REFLECT(BarrackSectCardAttrsConfigLO, id, property)
};

/// A way to draw cards. Of each list the first one counts; money is for who lacks the items.
struct BarrackLotteryTypeConfigLO : Table<BarrackLotteryTypeConfigLO, std::string> {
    std::string id;
    std::vector<RewardSO> tipsRreward;
    std::vector<CostSO> singleItemCost;
    std::vector<CostSO> singleCurrencyCost;
    std::vector<CostSO> multiItemCost;
    std::vector<CostSO> multiCurrencyCost;
    REFLECT(BarrackLotteryTypeConfigLO, id, tipsRreward, singleItemCost, singleCurrencyCost,
            multiItemCost, multiCurrencyCost)
};

} // namespace Config
