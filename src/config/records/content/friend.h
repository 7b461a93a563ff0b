/*
 * Declares two tables keyed by strings; the limits are kept as text, so a number in content must
 * be parsed by whoever reads it.
 */
#pragma once
#include "config/table.h"

namespace Config {

/// The limits of friendships and presents.
struct FriendConfigValueLO : Table<FriendConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(FriendConfigValueLO, id, content)
};

struct RankingConfigLO : Table<RankingConfigLO, std::string> {
    std::string id;
    LangText name;
    std::string desc;
    REFLECT(RankingConfigLO, id, name, desc)
};

} // namespace Config
