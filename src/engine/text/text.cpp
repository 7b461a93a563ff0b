#include "engine/text/text.h"

#include "engine/text/fill.h"

#include <charconv>
#include <cmath>

namespace {

std::string shortest(double value, int digits)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value > 0 ? "Infinity" : "-Infinity";
    if (value == 0)
        return "0";
    char buffer[64];
    auto end =
        std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::general, digits)
            .ptr;
    std::string text(buffer, end);
    if (auto e = text.find('e'); e != text.npos) // 1.5e+20 is written 1.5E+20
        text[e] = 'E';
    return text;
}

std::string fixed(double value, int decimals)
{
    if (!std::isfinite(value))
        return shortest(value, 15);
    std::string text(512, '\0');
    // Halves go away from zero; the shortest decimal form decides what is a half.
    char exact[400];
    auto exactEnd = std::to_chars(exact, exact + sizeof exact, value, std::chars_format::fixed).ptr;
    std::string_view digits(exact, exactEnd);
    auto point = digits.find('.');
    bool half =
        point != digits.npos && digits.size() == point + decimals + 2 && digits.back() == '5';
    if (half)
        value = std::nextafter(value, value > 0 ? INFINITY : -INFINITY);
    auto end = std::to_chars(text.data(), text.data() + text.size(), value,
                             std::chars_format::fixed, decimals)
                   .ptr;
    text.resize(end - text.data());
    if (text.starts_with('-') && text.find_first_of("123456789") == text.npos)
        text.erase(0, 1);
    return text;
}

/// A float counts as what it is written as: 0.45f has a half to round.
double decimal(float value)
{
    char text[32];
    double exact = value;
    std::from_chars(text, std::to_chars(text, text + sizeof text, value).ptr, exact);
    return exact;
}

double decimal(auto value)
{
    return double(value);
}

std::string padded(std::string digits, size_t width)
{
    size_t sign = digits.starts_with('-') ? 1 : 0;
    if (digits.size() - sign < width)
        digits.insert(sign, width - (digits.size() - sign), '0');
    return digits;
}

std::string grouped(std::string digits)
{
    size_t first = digits.starts_with('-') ? 1 : 0;
    size_t end = std::min(digits.find('.'), digits.size());
    for (size_t at = end; at > first + 3;)
        digits.insert(at -= 3, 1, ',');
    return digits;
}

int precision(std::string_view digits, int fallback)
{
    int value = fallback;
    std::from_chars(digits.data(), digits.data() + digits.size(), value);
    return std::clamp(value, 0, 99);
}

std::string hex(uint64_t value, bool upper, int width)
{
    char buffer[16];
    std::string text(buffer, std::to_chars(buffer, buffer + 16, value, 16).ptr);
    if (upper)
        for (char& c : text)
            c = c >= 'a' ? c - 'a' + 'A' : c;
    return padded(std::move(text), width);
}

/// "00" asks for two digits before the point, "0.00" for two behind it.
template <class T>
std::string custom(T value, std::string_view format)
{
    size_t point = std::min(format.find('.'), format.size());
    int decimals = point < format.size() ? int(format.size() - point - 1) : 0;
    std::string text = fixed(decimal(value), decimals);
    size_t whole = std::min(text.find('.'), text.size());
    return padded(text.substr(0, whole), point) + text.substr(whole);
}

template <class T>
std::string number(T value, std::string_view format)
{
    if (!format.empty()) {
        auto digits = format.substr(1);
        switch (format[0]) {
        case '0':
            return custom(value, format);
        case 'F':
        case 'f':
            return fixed(decimal(value), precision(digits, 2));
        case 'N':
        case 'n':
            return grouped(fixed(decimal(value), precision(digits, 2)));
        default:
            break;
        }
        if constexpr (std::integral<T>) {
            if (format[0] == 'D' || format[0] == 'd')
                return padded(std::to_string(value), precision(digits, 0));
            if (format[0] == 'X' || format[0] == 'x')
                return hex(uint64_t(value), format[0] == 'X', precision(digits, 0));
        }
    }
    if constexpr (std::integral<T>)
        return std::to_string(value);
    else
        return numberText(value);
}

} // namespace

std::string numberText(float value)
{
    return shortest(value, 7);
}

std::string numberText(double value)
{
    return shortest(value, 15);
}

void TextArg::append(std::string& out, std::string_view format) const
{
    std::visit(
        [&](const auto& value) {
            if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>)
                out += number(value, format);
            else
                out += value;
        },
        value_);
}

std::string fillText(std::string_view format, std::initializer_list<TextArg> args)
{
    return fillText(format, std::span(args.begin(), args.size()));
}

std::string fillText(std::string_view format, std::span<const TextArg> args)
{
    std::string out;
    out.reserve(format.size() + 16 * args.size());
    while (!format.empty()) {
        auto open = format.find_first_of("{}");
        out += format.substr(0, open);
        if (open == format.npos)
            break;
        format.remove_prefix(open);
        if (format.size() > 1 && format[1] == format[0]) { // "{{" and "}}" stand for one brace
            out += format[0];
            format.remove_prefix(2);
            continue;
        }
        auto close = format.find('}');
        size_t index = args.size();
        const char* end = format.data() + std::min(close, format.size());
        auto [rest, error] = std::from_chars(format.data() + 1, end, index);
        bool fits = close != format.npos && format[0] == '{' && error == std::errc() &&
                    index < args.size() && (rest == end || *rest == ':');
        if (!fits) {
            out += format[0];
            format.remove_prefix(1);
            continue;
        }
        std::string_view how(rest, end);
        args[index].append(out, how.empty() ? how : how.substr(1));
        format.remove_prefix(close + 1);
    }
    return out;
}
