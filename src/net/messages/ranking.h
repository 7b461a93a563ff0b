#pragma once
#include "config/player_text.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// One line of a ranking.
struct CommonRankItemVo {
    int32_t rank = 0;
    int64_t id = 0;
    int64_t shortId = 0;
    PlayerName name;
    int32_t level = 0;
    int64_t value = 0;
    Sex sex{};
    int32_t camp = 0;
    REFLECT(CommonRankItemVo, rank, id, shortId, name, level, value, sex, camp)
};

/// A part of a ranking.
struct RankingVo {
    int32_t rank = 0;
    RankingType type{};
    std::vector<Any> list;
    int32_t maxRank = 0;
    REFLECT(RankingVo, rank, type, list, maxRank)
};

} // namespace TQ::NetProto
