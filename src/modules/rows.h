#pragma once
#include "engine/text/parse.h"

/// Reading the tables, where a row or an entry that is missing counts as nothing.

namespace TQ {

/// Things whose row the tables lack are shown without a name and a picture.
template <class Row>
Ptr<const Row> rowOrEmpty(Ptr<const Row> row)
{
    static const Row empty;
    return row ? row : Ptr(&empty);
}

/// In the order of the table.
template <class Row>
std::vector<Ptr<const Row>> allRows()
{
    std::vector<Ptr<const Row>> rows;
    for (auto& [id, row] : Row::GetAll())
        rows.push_back(row);
    return rows;
}

/// Most columns of costs and rewards count by their first entry.
template <class T>
const T& entryOf(const std::vector<T>& column, size_t index = 0)
{
    static const T nothing;
    return index < column.size() ? column[index] : nothing;
}

/// What a row of a table of named values holds; nothing also if it holds something else:
///
///     int32_t free = numberIn(AdventureConstantConfigLO::TryGetValue("FREE_TIMES"));
template <class Row>
std::string textIn(Ptr<const Row> row)
{
    return row ? std::string(row->content) : "";
}

template <class Row>
int32_t numberIn(Ptr<const Row> row)
{
    return parseNumber<int32_t>(textIn(row)).value_or(0);
}

} // namespace TQ
