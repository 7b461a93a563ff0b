#pragma once
#include "engine/math.h"

/// Directions as angles in degrees: up is 0, right 90, down 180, left 270.
namespace XTools::Utility {

/// Of a direction of length 1.
float Angle(Vector2 dir);
Vector2 ToDir(float angle);
/// The direction turned clockwise.
inline Vector2 ToDir(Vector2 dir, float angle)
{
    return ToDir(Angle(dir) + angle);
}

} // namespace XTools::Utility
