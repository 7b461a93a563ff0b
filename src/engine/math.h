#pragma once
#include "engine/reflection/reflect.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

/// Left-handed: x right, y up, cameras look along +z. Positive angles turn x to y, y to z, z to x.

struct Vector2 {
    float x = 0, y = 0;

    bool operator==(const Vector2&) const = default;
    Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    Vector2 operator*(Vector2 b) const { return {x * b.x, y * b.y}; }
    Vector2 operator*(float k) const { return {x * k, y * k}; }
    Vector2 operator/(float k) const { return {x / k, y / k}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    REFLECT(Vector2, x, y)
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    bool operator==(const Vector3&) const = default;
    Vector2 xy() const { return {x, y}; }
    Vector3 operator+(const Vector3& b) const { return {x + b.x, y + b.y, z + b.z}; }
    Vector3 operator-(const Vector3& b) const { return {x - b.x, y - b.y, z - b.z}; }
    Vector3 operator*(const Vector3& b) const { return {x * b.x, y * b.y, z * b.z}; }
    Vector3 operator*(float k) const { return {x * k, y * k, z * k}; }
    Vector3 operator/(float k) const { return {x / k, y / k, z / k}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(const Vector3& b) { return *this = *this + b; }
    Vector3& operator-=(const Vector3& b) { return *this = *this - b; }
    REFLECT(Vector3, x, y, z)
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    bool operator==(const Vector4&) const = default;
    REFLECT(Vector4, x, y, z, w)
};

inline float dot(Vector2 a, Vector2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float dot(const Vector3& a, const Vector3& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vector3 cross(const Vector3& a, const Vector3& b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class V>
float length(const V& v)
{
    return std::sqrt(dot(v, v));
}
template <class V>
float distance(const V& a, const V& b)
{
    return length(a - b);
}
/// Zero stays zero.
template <class V>
V normalized(const V& v)
{
    float size = length(v);
    return size > 1e-5f ? v / size : V();
}
/// k is held between 0 and 1.
template <class V>
V lerp(const V& a, const V& b, float k)
{
    return a + (b - a) * std::clamp(k, 0.0f, 1.0f);
}

inline constexpr float degrees = 0.0174532925f; // radians of one degree

/// A rotation.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    bool operator==(const Quaternion&) const = default;
    Quaternion operator*(const Quaternion& b) const; // first b, then this
    Vector3 operator*(const Vector3& v) const;
    Quaternion inverse() const { return {-x, -y, -z, w}; }

    /// Degrees; applied about z, then x, then y.
    static Quaternion euler(const Vector3& angles);
    static Quaternion around(const Vector3& axis, float angle);
    Vector3 euler() const; // each in [0, 360)
    REFLECT(Quaternion, x, y, z, w)
};

/// Columns, so that a point is transformed as m * p.
struct Matrix4 {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}; // [column][row]

    Matrix4 operator*(const Matrix4& b) const;
    /// Moves, turns and scales.
    Vector3 point(const Vector3& p) const
    {
        Vector3 turned = direction(p);
        return {turned.x + m[3][0], turned.y + m[3][1], turned.z + m[3][2]};
    }
    /// Turns and scales.
    Vector3 direction(const Vector3& d) const
    {
        return {m[0][0] * d.x + m[1][0] * d.y + m[2][0] * d.z,
                m[0][1] * d.x + m[1][1] * d.y + m[2][1] * d.z,
                m[0][2] * d.x + m[1][2] * d.y + m[2][2] * d.z};
    }
    Vector4 operator*(const Vector4& v) const;
    Matrix4 inverse() const; // identity for what can't be inverted
    static Matrix4 placement(const Vector3& position, const Quaternion& rotation,
                             const Vector3& scale);
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0; // x and y: the lower left corner

    bool operator==(const Rect&) const = default;
    Vector2 min() const { return {x, y}; }
    Vector2 max() const { return {x + width, y + height}; }
    Vector2 size() const { return {width, height}; }
    Vector2 center() const { return {x + width / 2, y + height / 2}; }
    /// The lower and left edges belong to it, the upper and right ones don't.
    bool contains(Vector2 p) const
    {
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    bool overlaps(const Rect& b) const
    {
        return x < b.x + b.width && b.x < x + width && y < b.y + b.height && b.y < y + height;
    }
    REFLECT(Rect, x, y, width, height)
};
/// The smallest one around all points, which `pointOf` finds; empty without any.
Rect rectAround(const auto& all, auto pointOf)
{
    Vector2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
    for (auto& one : all) {
        Vector2 p = pointOf(one);
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    return min.x > max.x ? Rect() : Rect{min.x, min.y, max.x - min.x, max.y - min.y};
}
/// The upright rectangle around one that `place` moves.
Rect placed(const Rect& rect, const Matrix4& place);

struct Ray {
    Vector3 origin, direction;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
    Color operator*(const Color& c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    Color operator+(const Color& c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    Color operator-(const Color& c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
    REFLECT(Color, r, g, b, a)
};

/// One byte a channel, as vertices carry it.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    Color32(const Color& c);
    operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    bool operator==(const Color32&) const = default;
    REFLECT(Color32, r, g, b, a)
};

/// An axis-aligned box. Touching counts.
struct Bounds {
    Vector3 center, size;

    Vector3 min() const { return center - size / 2; }
    Vector3 max() const { return center + size / 2; }
    bool contains(const Vector3& p) const;
    bool intersects(const Bounds& other) const;
    void include(const Vector3& p);
    REFLECT(Bounds, center, size)
};

float deltaAngle(float from, float to); // the shortest way, in (-180, 180]
float moveTowards(float from, float to, float step);
inline float roundEven(float value)
{
    return std::nearbyint(value); // halves go to the even neighbour
}
