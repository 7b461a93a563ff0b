#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"

namespace TQ::NetProto {

/// The player's training as it stands at login.
struct TrainInfoVo {
    int32_t currentLv = 0;
    int32_t currentExp = 0;
    int32_t randomExpMonsterId = 0;
    REFLECT(TrainInfoVo, currentLv, currentExp, randomExpMonsterId)
};

/// The outcome of a training.
struct TrainVo {
    std::vector<CostItemResult> costResults;
    int32_t currentLv = 0;
    int32_t currentExp = 0;
    int32_t randomExpMonsterId = 0;
    REFLECT(TrainVo, costResults, currentLv, currentExp, randomExpMonsterId)
};

} // namespace TQ::NetProto
