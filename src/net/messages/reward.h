#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netreward.h"

namespace TQ::NetProto {

/// One thing that the player has received.
struct RewardResult {
    RewardType type{};
    int32_t code = 0;
    int32_t amount = 0;
    Any contents;
    bool mail = false;
    REFLECT(RewardResult, type, code, amount, contents, mail)
};

} // namespace TQ::NetProto

DESCRIBED_ONCE(TQ::NetProto::RewardResult);
DESCRIBED_ONCE(std::vector<TQ::NetProto::RewardResult>);
