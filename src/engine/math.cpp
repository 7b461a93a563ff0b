/*
 * Calculates rotations, transforms, boxes and angles for the types of the header. Euler angles
 * become three turns multiplied into one quaternion, which placement spells out as matrix columns.
 * Angles are passed in degrees and become radians only for the trigonometry. Nothing here
 * normalizes a quaternion, so turning a vector and placement both count on unit length.
 */
#include "engine/math.h"

Quaternion Quaternion::operator*(const Quaternion& b) const
{
    return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y - x * b.z + y * b.w + z * b.x,
            w * b.z + x * b.y - y * b.x + z * b.w, w * b.w - x * b.x - y * b.y - z * b.z};
}

Vector3 Quaternion::operator*(const Vector3& v) const
{
    // Equals q * v * inverse(q) for a unit q, with fewer multiplications. A quarter turn about y
    // has axis (0, 0.707, 0) and w 0.707: for v = (0, 0, 1), t is (1.414, 0, 0), and the sum (0,
    // 0, 1) + (1, 0, 0) + (0, 0, -1) gives (1, 0, 0).
    Vector3 axis(x, y, z);
    Vector3 t = cross(axis, v) * 2;
    return v + t * w + cross(axis, t);
}

Quaternion Quaternion::around(const Vector3& axis, float angle)
{
    // Half the angle, because turning a vector applies the quaternion from both sides. A zero axis
    // stays zero and turns no vector.
    float half = angle * degrees / 2;
    Vector3 a = normalized(axis) * std::sin(half);
    return {a.x, a.y, a.z, std::cos(half)};
}

Quaternion Quaternion::euler(const Vector3& angles)
{
    return around({0, 1, 0}, angles.y) * around({1, 0, 0}, angles.x) * around({0, 0, 1}, angles.z);
}

static float positiveDegrees(float radians)
{
    // fmod keeps the sign, so -90 stays -90 here and becomes 270 below.
    float angle = std::fmod(radians / degrees, 360.0f);
    if (angle < 0)
        angle += 360;
    // Rounding noise on either side of a full turn becomes a plain 0, which also keeps 360 itself
    // out of the results.
    return angle > 359.9999f || angle < 0.0001f ? 0 : angle;
}

Vector3 Quaternion::euler() const
{
    // Rounding can push the sine slightly past 1, where asin would give NaN.
    float sine = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    // Here turns about y and z share one axis, so y takes both: angles of (90, 30, 10) come back
    // as (90, 20, 0), the same rotation.
    if (std::abs(sine) > 0.9999998f) // straight up or down: y alone tells the heading
        return {sine > 0 ? 90.0f : 270.0f, positiveDegrees(2 * std::atan2(y, w)), 0};
    // asin reaches only from -90 to 90, so other angles may come back than went in: (100, 0, 0)
    // returns as (80, 180, 180), which is the same rotation.
    return {positiveDegrees(std::asin(sine)),
            positiveDegrees(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            positiveDegrees(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Matrix4 Matrix4::operator*(const Matrix4& b) const
{
    Matrix4 out;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            out.m[column][row] = m[0][row] * b.m[column][0] + m[1][row] * b.m[column][1] +
                                 m[2][row] * b.m[column][2] + m[3][row] * b.m[column][3];
    return out;
}

Vector4 Matrix4::operator*(const Vector4& v) const
{
    float out[4];
    for (int row = 0; row < 4; ++row)
        out[row] = m[0][row] * v.x + m[1][row] * v.y + m[2][row] * v.z + m[3][row] * v.w;
    return {out[0], out[1], out[2], out[3]};
}

Matrix4 Matrix4::placement(const Vector3& position, const Quaternion& rotation,
                           const Vector3& scale)
{
    auto [x, y, z, w] = rotation;
    // Each of the three is where the rotation takes one axis. Scaling whole columns makes the
    // scale act before the rotation, and the position is added last.
    Vector3 right(1 - 2 * (y * y + z * z), 2 * (x * y + w * z), 2 * (x * z - w * y));
    Vector3 up(2 * (x * y - w * z), 1 - 2 * (x * x + z * z), 2 * (y * z + w * x));
    Vector3 ahead(2 * (x * z + w * y), 2 * (y * z - w * x), 1 - 2 * (x * x + y * y));
    return {{{right.x * scale.x, right.y * scale.x, right.z * scale.x, 0},
             {up.x * scale.y, up.y * scale.y, up.z * scale.y, 0},
             {ahead.x * scale.z, ahead.y * scale.z, ahead.z * scale.z, 0},
             {position.x, position.y, position.z, 1}}};
}

Rect placed(const Rect& rect, const Matrix4& place)
{
    // Negative parts of the two edges move the lower left corner. A 4 by 2 rectangle at the
    // origin, turned 90 degrees about z, has edges (0, 4) and (-2, 0), so the result starts at
    // (-2, 0) and measures 2 by 4.
    Vector3 corner = place.point(rect.min()), across = place.direction({rect.width, 0, 0}),
            up = place.direction({0, rect.height, 0});
    return {corner.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f),
            corner.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f),
            std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

Matrix4 Matrix4::inverse() const
{
    // Gauss and Jordan on the matrix beside the identity.
    double a[4][8];
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            // Indices are swapped so that a is held by rows, which makes exchanging two rows a
            // single swap.
            a[row][column] = m[column][row];
            a[row][column + 4] = row == column;
        }
    for (int pivot = 0; pivot < 4; ++pivot) {
        int best = pivot;
        // The largest entry of the column becomes the pivot, which avoids dividing by zero and
        // limits rounding errors.
        for (int row = pivot + 1; row < 4; ++row)
            if (std::abs(a[row][pivot]) > std::abs(a[best][pivot]))
                best = row;
        if (std::abs(a[best][pivot]) < 1e-30)
            return {};
        std::swap(a[pivot], a[best]);
        double scale = 1 / a[pivot][pivot];
        for (double& value : a[pivot])
            value *= scale;
        for (int row = 0; row < 4; ++row) {
            // Copied first, since the loop zeroes a[row][pivot] on its way and the later columns
            // still need the factor.
            double factor = a[row][pivot];
            for (int column = 0; row != pivot && column < 8; ++column)
                a[row][column] -= factor * a[pivot][column];
        }
    }
    Matrix4 out;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column)
            out.m[column][row] = float(a[row][column + 4]);
    return out;
}

Color32::Color32(const Color& c)
{
    // Clamping comes first because converting a float outside the byte's range is undefined.
    // Adding 0.5 rounds to nearest: 0.5 gives 127.5, then 128.
    auto byte = [](float value) { return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    r = byte(c.r), g = byte(c.g), b = byte(c.b), a = byte(c.a);
}

bool Bounds::contains(const Vector3& p) const
{
    Vector3 low = min(), high = max();
    return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y && p.z >= low.z &&
           p.z <= high.z;
}

bool Bounds::intersects(const Bounds& other) const
{
    Vector3 low = min(), high = max(), otherLow = other.min(), otherHigh = other.max();
    return low.x <= otherHigh.x && otherLow.x <= high.x && low.y <= otherHigh.y &&
           otherLow.y <= high.y && low.z <= otherHigh.z && otherLow.z <= high.z;
}

void Bounds::include(const Vector3& p)
{
    // Both corners are read before center changes, as they derive from center and size. A default
    // box is a point at the origin, so including a point stretches it from there.
    Vector3 low = min(), high = max();
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    center = (low + high) / 2;
    size = high - low;
}

float deltaAngle(float from, float to)
{
    // From 350 to 10 the difference is -340, which becomes 20. Exactly -180 becomes 180, so a half
    // turn has one answer.
    float delta = std::fmod(to - from, 360.0f);
    if (delta > 180)
        return delta - 360;
    return delta <= -180 ? delta + 360 : delta;
}

float moveTowards(float from, float to, float step)
{
    // Within one step the result is exactly `to`, so it doesn't overshoot and can be compared for
    // equality.
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
