#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// The welfare card as it stands at login.
struct WelfareCardInfoVo {
    int64_t resetTime = 0;
    int32_t level = 0;
    int32_t exp = 0;
    int32_t welfareCardId = 0;
    std::vector<int32_t> normalRewardLevels;
    std::vector<int32_t> extraRewardLevels;
    bool buyWelfareCard = false;
    int64_t cardExpire = 0;
    REFLECT(WelfareCardInfoVo, resetTime, level, exp, welfareCardId, normalRewardLevels,
            extraRewardLevels, buyWelfareCard, cardExpire)
};

/// The welfare card's level has changed.
struct WelfareCardLevelVo {
    int32_t level = 0;
    int32_t exp = 0;
    REFLECT(WelfareCardLevelVo, level, exp)
};

} // namespace TQ::NetProto
