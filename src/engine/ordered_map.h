#pragma once
#include <concepts>
#include <functional>
#include <string_view>
#include <tsl/ordered_map.h>

/// Hashes texts of every form alike, so that a map is searched without making a string.
struct Hasher {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    template <class T>
    requires(!std::convertible_to<const T&, std::string_view>) size_t
    operator()(const T& value) const
    {
        return std::hash<T>()(value);
    }
};

/// Keeps its entries in the order of their insertion; `erase` keeps it too and is linear.
template <class Key, class Value>
using OrderedMap = tsl::ordered_map<Key, Value, Hasher, std::equal_to<>>;
