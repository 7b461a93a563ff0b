/*
 * Turns text into enumeration numbers in three attempts: the exact name, then a plain number, then
 * names in any letter case between commas, whose values are or-ed together. Both run-time
 * overloads rest on parse and differ in what a failure leaves behind.
 */
#include "foundation/values/str2enum.h"

#include "engine/text/parse.h"

namespace Str2Enum {

std::optional<int32_t> parse(std::span<const EnumEntry> entries, std::string_view text)
{
    if (auto exact = enumValue(entries, text)) // as tables have it
        return int32_t(*exact);
    if (auto number = parseNumber<int32_t>(text))
        return number;
    int32_t value = 0;
    for (auto name : split(text, ",")) {
        name = trimmed(name);
        auto same = [name](const EnumEntry& entry) { return equalIgnoringCase(entry.name, name); };
        auto at = std::ranges::find_if(entries, same);
        // One unknown name voids the whole list: names worth 1 and 4 give 5, with a stranger among
        // them nothing.
        if (at == entries.end())
            return {};
        value |= int32_t(at->value);
    }
    return value;
}

bool To(std::string_view text, Any* value, const Type& enumeration)
{
    *value = {};
    auto parsed = parse(enumeration.enumeration(), text);
    if (!parsed)
        return false;
    *value = Any::make(enumeration);
    return adapt(enumeration, value->data(), *parsed);
}

Any To(std::string_view text, const Any& fallback, const Type& enumeration)
{
    Any value;
    if (To(text, &value, enumeration))
        return value;
    if (!text.empty())
        Log::Exception(BadValue(filled("{0} not to {1}!", text, enumeration.name)));
    return fallback;
}

} // namespace Str2Enum
