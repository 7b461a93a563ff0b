#pragma once
#include "config/rewards.h"

/// What a row of a table of named values holds. A missing row, or one that holds something else,
/// counts as nothing:
///
///     int32_t free = numberIn(AdventureConstantConfigLO::TryGetValue("FREE_TIMES"));

namespace TQ {

template <class Row>
std::string textIn(const Row* row)
{
    return row ? std::string(row->content) : "";
}

template <class Row>
int32_t numberIn(const Row* row)
{
    return parseNumber<int32_t>(textIn(row)).value_or(0);
}

template <class Row>
Config::CostSO costIn(const Row* row)
{
    return row ? Config::CostSO::Create(textIn(row)).value_or(Config::CostSO()) : Config::CostSO();
}

} // namespace TQ
