#pragma once
#include "engine/reflection/enum.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

/// One value on its way into a text.
class TextArg {
public:
    template <std::integral T>
    TextArg(T value)
    {
        if constexpr (std::same_as<T, bool>)
            value_ = std::string_view(value ? "True" : "False");
        else if constexpr (std::same_as<T, char>)
            value_ = std::string(1, value);
        else if constexpr (std::signed_integral<T>)
            value_ = int64_t{value};
        else
            value_ = uint64_t{value};
    }
    TextArg(float value) : value_(value) {}
    TextArg(double value) : value_(value) {}
    TextArg(std::string_view value) : value_(value) {}
    TextArg(const std::string& value) : value_(std::string_view(value)) {}
    TextArg(const char* value) : value_(std::string_view(value ? value : "")) {}
    /// Everything else brings a function `toText` of its own.
    template <class T>
    requires requires(const T& value) { toText(value); }
    TextArg(const T& value) : value_(std::string(toText(value))) {}

    /// `format` is what stands behind the colon: 0, 00, 0.0, 0.00, F1, D2, N0, X2 or nothing.
    void append(std::string& out, std::string_view format) const;

private:
    std::variant<int64_t, uint64_t, float, double, std::string_view, std::string> value_;
};

/// Fills "{0}", "{1:F1}" ... in. What does not fit its arguments stays as it is written.
std::string fillText(std::string_view format, std::initializer_list<TextArg> args);

/// Without arguments the text stays as it is, braces included.
template <class... Args>
std::string filled(std::string_view format, const Args&... args)
{
    if constexpr (sizeof...(args) == 0)
        return std::string(format);
    else
        return fillText(format, {TextArg(args)...});
}

/// A float in at most 7 digits, without trailing zeros; a double in at most 15.
std::string numberText(float value);
std::string numberText(double value);
