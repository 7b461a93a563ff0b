#include "foundation/utility/direction.h"

namespace XTools::Utility {

float Angle(Vector2 dir)
{
    float x = std::min(std::abs(dir.x), 1.0f); // rounding gives 1.0000001
    float fromSide = std::acos(x) * 57.29578f;
    if (dir.x >= 0)
        return dir.y >= 0 ? 90 - fromSide : 90 + fromSide;
    return dir.y >= 0 ? 270 + fromSide : 270 - fromSide;
}

Vector2 ToDir(float angle)
{
    float radians = (angle - 90) * -0.017453292f;
    return {std::cos(radians), std::sin(radians)};
}

} // namespace XTools::Utility
