#include "foundation/utility/colour.h"

#include "foundation/utility/text.h"

namespace XTools::Utility {
namespace {

float channel(std::string_view text, int32_t offset)
{
    int32_t byte =
        HexToDecimal(text.at(size_t(offset))) * 16 + HexToDecimal(text.at(size_t(offset) + 1));
    return float(byte) * 0.003921569f;
}

} // namespace

int32_t HexToDecimal(char ch)
{
    constexpr std::string_view digits = "0123456789ABCDE";
    if (ch >= 'a' && ch <= 'e')
        ch = char(ch - 'a' + 'A');
    return int32_t(std::min(digits.find(ch), digits.size()));
}

Color ParseColor24(std::string_view text, int32_t offset)
{
    return {channel(text, offset), channel(text, offset + 2), channel(text, offset + 4), 1};
}

Color ParseColor32(std::string_view text, int32_t offset)
{
    Color color = ParseColor24(text, offset);
    color.a = channel(text, offset + 6);
    return color;
}

Color ParseColor(std::string_view text, int32_t offset)
{
    auto left = int64_t(text.size()) - offset;
    if (offset < 0 || left < 6)
        return {1, 1, 1, 1};
    return left >= 8 ? ParseColor32(text, offset) : ParseColor24(text, offset);
}

std::string ToString(const Color& color)
{
    return ToString(Vector4{color.r, color.g, color.b, color.a});
}

Color ToColor(std::string_view cols)
{
    Vector4 v = ToVector4(cols);
    return {v.x, v.y, v.z, v.w};
}

} // namespace XTools::Utility
