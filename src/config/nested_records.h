#pragma once
#include "config/iconfig.h"

/// Records that stand inside the columns of tables.
namespace Config {

struct TypeContentLO : IConfig {
    std::string content;
    std::string type;
    REFLECT(TypeContentLO, content, type)
};

struct TypeValueLO : IConfig {
    std::string type;
    std::string value;
    REFLECT(TypeValueLO, type, value)
};

struct VectorLO : IConfig {
    float x = 0, y = 0, z = 0;
    REFLECT(VectorLO, x, y, z)
};

struct IdValueLO : IConfig {
    std::string id;
    int32_t value = 0;
    REFLECT(IdValueLO, id, value)
};

/// A cost or reward with conditions, in fields instead of a text.
struct CostAndRewardLO : IConfig {
    int64_t amount = 0;
    int32_t code = 0;
    OrderedMap<int32_t, std::string> conditions;
    std::string content;
    std::vector<std::optional<CostAndRewardLO>> hybirds;
    std::vector<int32_t> range;
    std::string type;
    REFLECT(CostAndRewardLO, amount, code, conditions, content, hybirds, range, type)
};

struct ReplaceAndRewardLO : IConfig {
    std::vector<std::optional<CostAndRewardLO>> replaces;
    std::string type;
    REFLECT(ReplaceAndRewardLO, replaces, type)
};

} // namespace Config
