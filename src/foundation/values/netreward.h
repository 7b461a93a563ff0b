/*
 * Holds one reward as plain data for reflection.
 */
#pragma once
#include "engine/reflection/reflect.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// A reward as mails and fights describe it.
struct Reward {
    static constexpr const char* BINDING_STR = "1";
    static constexpr const char* UNBINDING_STR = "0";
    static constexpr int32_t REWARD_STR_LEN = 25;

    RewardType type{};
    int32_t code = 0;
    int32_t amount = 0;
    std::string content;
    int32_t postId = -1;
    int32_t additionAmount = 0;
    // A new field has to be named here too; the three constants are not part of the list.
    REFLECT(Reward, type, code, amount, content, postId, additionAmount)
};

} // namespace TQ::NetProto
