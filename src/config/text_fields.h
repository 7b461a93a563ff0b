#pragma once
#include "config/rewards.h"

#include "engine/files/binary.h"
#include "engine/text/text.h"

/// Values that a table writes as one text, such as "0.5;fire_1".
namespace Config {

namespace fields {

[[noreturn]] void fail(std::string_view text);
void logFailure(std::string_view fault, std::string_view text, const std::exception& error);

} // namespace fields

/// One field; a text that is no such value throws.
template <class T>
T fieldAs(std::string_view text)
{
    if constexpr (std::same_as<T, std::string>) {
        return std::string(text);
    } else if constexpr (std::is_arithmetic_v<T>) {
        auto number = parseNumber<T>(text);
        return number ? *number : (fields::fail(text), T());
    } else if constexpr (std::is_enum_v<T>) {
        return T(fieldAs<int32_t>(text));
    } else {
        return T::ReaderBinary(text);
    }
}

/// The fields between the separators are the members of T in the order of its REFLECT; a list takes
/// all that are left. Beyond the `required` ones a missing field keeps its default. Whatever is
/// wrong in the text throws, and the empty text is none.
template <class T, char separator, size_t required = SIZE_MAX>
std::optional<T> readFields(std::string_view text)
{
    if (text.empty())
        return {};
    T value;
    auto parts = split(text, std::string(1, separator));
    size_t next = 0;
    T::reflect([&]<class Member>(std::string_view, Member T::*member) {
        if constexpr (reflection::isA<Member, std::vector>)
            for (; next < parts.size(); ++next)
                (value.*member).push_back(fieldAs<typename Member::value_type>(parts[next]));
        else if (next < parts.size())
            value.*member = fieldAs<Member>(parts[next++]);
        else if (next++ < required)
            fields::fail(text);
    });
    return value;
}

/// The base of such a value: a table reads it as it stands in REFLECT.
///
///     /// A frame event at an event of the caster's animation: "attack:fire_1".
///     struct SEFEvent : TextValue<SEFEvent, ':'> {
template <class T, char separator, size_t required = SIZE_MAX>
struct TextValue {
    static std::optional<T> ReaderBinary(std::string_view text)
    {
        return readFields<T, separator, required>(text);
    }
};

/// What `parse` makes of the text; none after a failure, which is logged: `fault` is filled with
/// the text.
template <class Parse>
auto parseOrLog(std::string_view fault, std::string_view text, Parse&& parse)
    -> std::invoke_result_t<Parse, std::string_view>
{
    try {
        return parse(text);
    } catch (const std::exception& error) {
        fields::logFailure(fault, text, error);
        return {};
    }
}

} // namespace Config
