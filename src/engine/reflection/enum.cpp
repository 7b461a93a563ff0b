/*
 * Splits the compiler's text for a run of enumeration values into names with their numbers, and
 * looks these up in both directions.
 */
#include "engine/reflection/enum.h"

#include "engine/reflection/reflect.h"

namespace enums {

std::vector<EnumEntry> parse(std::string_view text, int first)
{
    std::vector<EnumEntry> entries;
    constexpr std::string_view mark = "values = "; // in {} or <>
    text.remove_prefix(text.find(mark) + mark.size());
    text = text.substr(1, text.find_last_of(text[0] == '{' ? '}' : '>') - 1);
    // The value counts on for entries without a name, too, since only the position tells it: from
    // -1, the third entry is 1.
    for (int64_t value = first; !text.empty(); ++value) {
        auto comma = text.find(", ");
        auto one = text.substr(0, comma);
        text.remove_prefix(comma == text.npos ? text.size() : comma + 2);
        // In "(TQ::E)2" a digit follows the bracket; in "(anonymous namespace)::A" a colon does,
        // and that is a name.
        if (auto cast = one.rfind(')');
            cast != one.npos && one[cast + 1] != ':') // a number: no name
            continue;
        auto colon = one.rfind(':');
        auto name = colon == one.npos ? one : one.substr(colon + 1);
        entries.push_back({reflection::memberName(name), value});
    }
    return entries;
}

} // namespace enums

std::string_view enumName(std::span<const EnumEntry> entries, int64_t value)
{
    // The binary search relies on the ascending order in which parse adds the entries.
    auto at = std::ranges::lower_bound(entries, value, {}, &EnumEntry::value);
    return at != entries.end() && at->value == value ? at->name : std::string_view();
}

std::optional<int64_t> enumValue(std::span<const EnumEntry> entries, std::string_view name)
{
    auto at = std::ranges::find(entries, name, &EnumEntry::name);
    return at == entries.end() ? std::nullopt : std::optional(at->value);
}
