#pragma once
#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Texts of files taken apart, the same on every device whatever its language.

/// Without the blanks and line breaks at both ends.
std::string_view trimmed(std::string_view text);
/// The pieces between the separators, empty ones too: at least one.
std::vector<std::string_view> split(std::string_view text, std::string_view separator);
/// With every `from`, which is not empty, turned into `to`.
std::string replaced(std::string_view text, std::string_view from, std::string_view to);
/// Letters A to Z count as a to z.
bool equalIgnoringCase(std::string_view a, std::string_view b);

/// The value of one to nine digits, as most numbers are, or -1.
inline int32_t plainNumber(std::string_view text)
{
    int32_t value = 0;
    bool isPlain = !text.empty() && text.size() <= 9;
    for (size_t i = 0; isPlain && i < text.size(); ++i) {
        uint32_t digit = uint8_t(text[i]) - uint32_t('0');
        isPlain = digit < 10;
        value = value * 10 + int32_t(digit);
    }
    return isPlain ? value : -1;
}

/// The whole text as a decimal number; blanks around it and a sign are fine. None if it is no
/// number or does not fit.
template <class T>
requires std::is_arithmetic_v<T> std::optional<T> parseNumber(std::string_view text)
{
    if constexpr (std::integral<T> && sizeof(T) >= 4)
        if (int32_t value = plainNumber(text); value >= 0)
            return T(value);
    text = trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return {};
    if constexpr (std::floating_point<T>)
        if (!std::isfinite(value))
            return {};
    return value;
}
