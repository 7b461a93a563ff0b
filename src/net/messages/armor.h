#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"

namespace TQ::NetProto {

/// The outcome of enhancing the armor.
struct ArmorEnhanceVo {
    std::vector<CostItemResult> costResults;
    OrderedMap<std::string, int32_t> enhanceProperty;
    REFLECT(ArmorEnhanceVo, costResults, enhanceProperty)
};

/// One armor that the player owns.
struct ArmorInfo {
    int32_t armorId = 0;
    int32_t starLevel = 0;
    REFLECT(ArmorInfo, armorId, starLevel)
};

/// The player's armors as they stand at login.
struct ArmorLoginInfo {
    int32_t wearArmor = 0;
    int32_t level = 0;
    OrderedMap<int32_t, Shared<ArmorInfo>> armorInfos;
    OrderedMap<std::string, int32_t> enhanceLevel;
    REFLECT(ArmorLoginInfo, wearArmor, level, armorInfos, enhanceLevel)
};

/// What one more star cost.
struct ArmorUpStarVo {
    std::vector<CostItemResult> costItemResults;
    REFLECT(ArmorUpStarVo, costItemResults)
};

} // namespace TQ::NetProto
