#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// The rewards of the first payment as they stand at login.
struct FirstChargeLoginInfo {
    int64_t firstChargeTime = 0;
    std::vector<int32_t> rewardRecord;
    REFLECT(FirstChargeLoginInfo, firstChargeTime, rewardRecord)
};

} // namespace TQ::NetProto
