#pragma once
#include "engine/math.h"

#include <string>

/// Colours as texts.
namespace XTools::Utility {

/// Every unknown character counts as 15.
int32_t HexToDecimal(char ch);
/// "RRGGBBAA" or "RRGGBB" from the offset on; opaque white where the text is shorter.
Color ParseColor(std::string_view text, int32_t offset);
Color ParseColor32(std::string_view text, int32_t offset);
Color ParseColor24(std::string_view text, int32_t offset);

inline bool Color32Equal(Color32 x, Color32 y)
{
    return x == y;
}
/// "1,0.5,0,1"
std::string ToString(const Color& color);
Color ToColor(std::string_view cols);

} // namespace XTools::Utility
