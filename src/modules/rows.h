#pragma once
#include "engine/text/parse.h"

/// Reading tables and records, where a row or an entry that is missing counts as nothing.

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

/// The rows by one of their columns, in groups that are made when somebody first asks.
template <class Row>
const auto& grouped(OrderedMap<int32_t, std::vector<Ptr<const Row>>>& groups, int32_t Row::*column)
{
    if (groups.empty())
        for (auto& [id, row] : Row::GetAll())
            groups[row->*column].push_back(row);
    return groups;
}

/// What the map holds under that key.
template <class Map>
const typename Map::mapped_type& valueIn(const Map& map, const auto& key)
{
    static const typename Map::mapped_type nothing{};
    auto found = map.find(key);
    return found == map.end() ? nothing : found->second;
}

/// The first one whose member has that value, out of a list of pointers:
///
///     return firstWith(petLoginInfoVo.petVos, &PetVo::id, id);
template <class List>
typename List::value_type firstWith(const List& list, auto member, const auto& value)
{
    auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : *found;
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
