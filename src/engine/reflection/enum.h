#pragma once
#include <array>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

/// The names of an enumeration's values, taken from the compiler's own text.
///
/// Values from -1 to 255 are found. A wider enumeration names its range, at most some thousands:
///     template <> inline constexpr EnumRange enumRange<BuffKind>{0, 1200};
/// The enumeration needs a fixed underlying type.

struct EnumRange {
    int first = -1;
    int last = 255;
};
template <class E>
inline constexpr EnumRange enumRange{};

struct EnumEntry {
    std::string_view name; // without the underscore of a name that C++ reserves
    int64_t value;
};

namespace enums {

template <class E, E... values>
constexpr std::string_view compilerText()
{
    return __PRETTY_FUNCTION__;
}

template <class E, size_t... offsets>
constexpr std::string_view textOf(std::index_sequence<offsets...>)
{
    return compilerText<E, static_cast<E>(enumRange<E>.first + int(offsets))...>();
}

/// Splits "... {TQ::A, (TQ::E)2, TQ::B}" into the values that have a name.
std::vector<EnumEntry> parse(std::string_view compilerText, int first);

} // namespace enums

/// The named values in ascending order.
template <class E>
requires std::is_enum_v<E> std::span<const EnumEntry> enumEntries()
{
    constexpr size_t count = enumRange<E>.last - enumRange<E>.first + 1;
    static const std::vector<EnumEntry> entries =
        enums::parse(enums::textOf<E>(std::make_index_sequence<count>()), enumRange<E>.first);
    return entries;
}

std::string_view enumName(std::span<const EnumEntry> entries, int64_t value);
std::optional<int64_t> enumValue(std::span<const EnumEntry> entries, std::string_view name);

/// The value's name, or its number where it has none.
template <class E>
requires std::is_enum_v<E> std::string toText(E value)
{
    auto name = enumName(enumEntries<E>(), int64_t(value));
    return name.empty() ? std::to_string(int64_t(value)) : std::string(name);
}

template <class E>
std::optional<E> fromText(std::string_view name)
{
    auto value = enumValue(enumEntries<E>(), name);
    return value ? std::optional(E(*value)) : std::nullopt;
}
