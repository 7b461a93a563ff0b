#pragma once
#include "config/player_text.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// A player whose name a template inserts.
struct TermPlayerVo {
    int64_t id = 0;
    PlayerName name;
    int32_t level = 0;
    REFLECT(TermPlayerVo, id, name, level)
};

/// A reward that a template inserts.
struct TermRewardVo {
    RewardType type{};
    int32_t code = 0;
    int32_t amount = 0;
    std::string content;
    REFLECT(TermRewardVo, type, code, amount, content)
};

} // namespace TQ::NetProto
