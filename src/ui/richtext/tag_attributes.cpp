/*
 * Splits the inside of a tag into names and values and reads the values as text, truth values,
 * numbers or colours. Add cuts the text and stores through add, so a repeated name keeps its last
 * value. The typed readers go through getValue and fall back to the caller's value.
 */
#include "ui/richtext/tag_attributes.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "ui/richtext/color_const.h"

namespace QEL {

void TagAttributes::Add(std::string_view text)
{
    HOTFIX(Add, text);
    std::optional<std::string_view> name;
    size_t begin = 0;
    // For "n=star w=30", the first '=' makes "n" the name, the space stores n with "star", and the
    // second '=' makes "w" the name. No space follows "30", so the code behind the loop stores it.
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '=' && text[i] != ' ')
            continue;
        auto piece = text.substr(begin, i - begin);
        begin = i + 1;
        if (text[i] == '=') {
            name = piece;
            continue;
        }
        // A space with no name pending, as from two spaces in a row or a word without '=', ends
        // the reading. Pairs stored before it stay.
        if (!name) {
            Log::Error("error param!");
            return;
        }
        add(*std::exchange(name, {}), piece);
    }
    if (name)
        add(*name, text.substr(begin));
}

void TagAttributes::add(std::string_view name, std::string_view value)
{
    HOTFIX(add, name, value);
    auto at = std::ranges::find(d_attrs, name, &Attribute::first);
    if (at == d_attrs.end())
        d_attrs.emplace_back(name, value);
    else
        at->second = value;
}

void TagAttributes::remove(std::string_view name)
{
    HOTFIX(remove, name);
    std::erase_if(d_attrs, [name](auto& one) { return one.first == name; });
}

std::string TagAttributes::ToString() const
{
    HOTFIX(ToString);
    std::string all = filled("count:{0}\n", getCount());
    for (auto& [name, value] : d_attrs)
        all += filled("key:{0} value:{1}\n", name, value);
    return all;
}

std::optional<std::string> TagAttributes::getValue(std::string_view name) const
{
    HOTFIX(getValue, name);
    auto at = std::ranges::find(d_attrs, name, &Attribute::first);
    return at == d_attrs.end() ? std::nullopt : std::optional(at->second);
}

std::string TagAttributes::getValueAsString(std::string_view name, std::string_view other) const
{
    HOTFIX(getValueAsString, name, other);
    return getValue(name).value_or(std::string(other));
}

bool TagAttributes::getValueAsBool(std::string_view name, bool other) const
{
    HOTFIX(getValueAsBool, name, other);
    auto value = getValue(name).value_or("");
    for (bool known : {true, false})
        if (equalIgnoringCase(value, known ? "true" : "false"))
            return known;
    // Neither "true" nor "false" in any case: a number counts as true unless it is 0, so "2" is
    // true. Other words, such as "yes", give the caller's value.
    return getValueAsInteger(name, other) != 0;
}

int32_t TagAttributes::getValueAsInteger(std::string_view name, int32_t other) const
{
    HOTFIX(getValueAsInteger, name, other);
    return parseNumber<int32_t>(getValue(name).value_or("")).value_or(other);
}

float TagAttributes::getValueAsFloat(std::string_view name, float other) const
{
    HOTFIX(getValueAsFloat, name, other);
    return parseNumber<float>(getValue(name).value_or("")).value_or(other);
}

Color TagAttributes::getValueAsColor(std::string_view name, const Color& other) const
{
    HOTFIX(getValueAsColor, name, other);
    auto value = getValue(name);
    // The caller's value serves only for a missing name. A '#' is not taken off here, so the value
    // must begin with its first digit.
    return value ? ParseColor(*value).value_or(Color()) : other;
}

/// What is no digit counts as the greatest one.
static uint8_t hexDigit(char c)
{
    if (c >= '0' && c <= '9')
        return uint8_t(c - '0');
    // Setting this bit turns 'A' to 'F' into 'a' to 'f' and leaves small letters as they are.
    char small = char(c | 0x20);
    return small >= 'a' && small <= 'f' ? uint8_t(small - 'a' + 10) : 15;
}

std::optional<Color> ParseColor(std::string_view digits)
{
    if (digits.size() < 6)
        return {};
    auto byte = [digits](size_t i) {
        return uint8_t(hexDigit(digits[i]) << 4 | hexDigit(digits[i + 1]));
    };
    // Each pair of digits makes one byte: "1f" is 1 * 16 + 15 = 31. With 6 or 7 digits the colour
    // is opaque and a seventh is ignored; digits after the eighth are ignored too.
    return Color32(byte(0), byte(2), byte(4), digits.size() < 8 ? 255 : byte(6));
}

Color ParserColorName(std::string_view text, const Color& other)
{
    if (text.starts_with('#'))
        return ParseColor(text.substr(1)).value_or(other);
    return ColorConst::Get(text, other);
}

} // namespace QEL
