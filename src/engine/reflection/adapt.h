#pragma once
#include "engine/reflection/any.h"

/// Values that scripts hand over: other numbers, tables for records, names for enumerations.
///
///     void MailPanel::OnShow(const Any& args)
///     {
///         if (auto page = fit<MailPage>(args)) // also for 2 and "System"
///             ...

/// The value by the rules of `adapt`; none if there is none or it does not fit, as a number that
/// stands for nothing in its enumeration.
template <class T>
std::optional<T> fit(const Any& value)
{
    if (auto same = value.get<T>())
        return *same;
    if (auto behind = value.as<T>()) // a pointer
        return *behind;
    T made{};
    if (value.isNone() || !adapt(typeOf<T>(), &made, value))
        return {};
    if constexpr (std::is_enum_v<T>)
        if (enumName(enumEntries<T>(), int64_t(made)).empty())
            return {};
    return made;
}

/// The same for a type that is known only at run time; none is a value, too.
std::optional<Any> adapted(const Type& wanted, const Any& value);

/// The same value, but who hears it as an event takes it as a method takes its arguments: scripts
/// know fewer types.
Any fired(const Any& value);

/// Lets scripts write such a value as a text, too: `row.price = "0_1_25"`. What is wrong with the
/// text is thrown.
void readTextsOf(const Type& type, std::function<void(std::string_view text, void* value)> read);

/// As scripts speak of it: "text", "number", "list of CostSO", and a class by its own name.
std::string plainName(const Type& type);
/// "nil", "text", "table"
std::string plainName(const Any& value);
/// Throws BadValue: "SendSign takes number, not text".
[[noreturn]] void failToFit(std::string_view where, const Type& wanted, const Any& value);
