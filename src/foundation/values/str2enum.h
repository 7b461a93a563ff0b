#pragma once
#include "engine/reflection/any.h"
#include "foundation/log/log.h"

/// Texts of tables and layouts as enumeration values: a name in any letter case, several with
/// commas between them, or a number, named or not.
namespace Str2Enum {

std::optional<int32_t> parse(std::span<const EnumEntry> entries, std::string_view text);

/// Of a text that is none: the first value, 0, with an error in the log. The empty text is 0 too.
template <class E>
E To(std::string_view text)
{
    auto value = parse(enumEntries<E>(), text);
    if (!value && !text.empty())
        Log::Error("{0} not to {1}!", text, typeName<E>());
    return E(value.value_or(0));
}

/// Of the empty text: the fallback. Of one that is none: the same, with an exception in the log.
template <class E>
E To(std::string_view text, E fallback)
{
    auto value = parse(enumEntries<E>(), text);
    if (!value && !text.empty())
        Log::Exception(BadValue(filled("{0} not to {1}!", text, typeName<E>())));
    return value ? E(*value) : fallback;
}

/// Answers whether the text is a value; if not, `value` becomes 0.
template <class E>
bool To(std::string_view text, E* value)
{
    auto parsed = parse(enumEntries<E>(), text);
    *value = E(parsed.value_or(0));
    return parsed.has_value();
}

// The same two for a type that is known only at run time.
Any To(std::string_view text, const Any& fallback, const Type& enumeration);
bool To(std::string_view text, Any* value, const Type& enumeration);

} // namespace Str2Enum
