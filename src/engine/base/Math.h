#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

// Vectors, colours, boxes and the affine transform. Plain values in single precision.
namespace engine {

constexpr float k_pi = 3.14159265358979f;

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    // A zero vector stays zero.
    Vec2 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vec2{};
    }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr explicit Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vec2 XY() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr float Lerp(float a, float b, float t) {
    return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * t;
}
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) {
    return a + (b - a) * t;
}
constexpr float Clamp01(float t) {
    return t < 0 ? 0 : t > 1 ? 1 : t;
}
inline float Distance(Vec2 a, Vec2 b) {
    return (a - b).Length();
}
inline float Distance(Vec3 a, Vec3 b) {
    return (a - b).Length();
}

// Equal within a millionth of the larger value.
inline bool Approximately(float a, float b) {
    return std::fabs(a - b) <= std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), 1e-37f);
}
inline float MoveTowards(float from, float to, float maxStep) {
    return std::fabs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}

// Red, green, blue and alpha from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }
    // 0xRRGGBB
    static constexpr Color Rgb(std::uint32_t rgb, float a = 1) {
        return {float(rgb >> 16 & 255) / 255.f, float(rgb >> 8 & 255) / 255.f, float(rgb & 255) / 255.f, a};
    }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};
constexpr Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// A rectangle whose origin is its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    constexpr bool Intersects(const Rect& o) const {
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    constexpr bool operator==(const Rect&) const = default;
};

// An axis-aligned box, by its corners.
struct Bounds {
    Vec3 min, max;

    static constexpr Bounds FromCenter(Vec3 center, Vec3 size) {
        return {center - size * 0.5f, center + size * 0.5f};
    }
    constexpr Vec3 Center() const { return (min + max) * 0.5f; }
    constexpr Vec3 Size() const { return max - min; }
    constexpr Vec3 Extents() const { return Size() * 0.5f; }
    constexpr bool Contains(Vec3 p) const {
        return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y && p.z >= min.z && p.z <= max.z;
    }
    constexpr bool Intersects(const Bounds& o) const {
        return min.x <= o.max.x && max.x >= o.min.x && min.y <= o.max.y && max.y >= o.min.y &&
               min.z <= o.max.z && max.z >= o.min.z;
    }
    constexpr void Encapsulate(Vec3 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
    constexpr void Encapsulate(const Bounds& o) {
        Encapsulate(o.min);
        Encapsulate(o.max);
    }
    constexpr bool operator==(const Bounds&) const = default;
};

// A 3x4 matrix: three axes and a translation.
struct Affine {
    Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

    // Rotation in degrees: about z first, then x, then y.
    static Affine From(Vec3 position, Vec3 degrees, Vec3 scale);

    constexpr Vec3 Direction(Vec3 v) const { return right * v.x + up * v.y + forward * v.z; }
    constexpr Vec3 Point(Vec3 v) const { return Direction(v) + origin; }
    constexpr Affine operator*(const Affine& child) const {
        return {Direction(child.right), Direction(child.up), Direction(child.forward), Point(child.origin)};
    }
    Affine Inverse() const;
};

inline Affine Affine::From(Vec3 position, Vec3 degrees, Vec3 scale) {
    if (degrees == Vec3{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    const Vec3 r = degrees * (k_pi / 180);
    const float sx = std::sin(r.x), cx = std::cos(r.x), sy = std::sin(r.y), cy = std::cos(r.y),
                sz = std::sin(r.z), cz = std::cos(r.z);
    return {Vec3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz} * scale.x,
            Vec3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz} * scale.y,
            Vec3{sy * cx, -sx, cy * cx} * scale.z, position};
}

inline Affine Affine::Inverse() const {
    const auto cross = [](Vec3 a, Vec3 b) {
        return Vec3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    };
    const Vec3 r0 = cross(up, forward), r1 = cross(forward, right), r2 = cross(right, up);
    const float det = right.x * r0.x + right.y * r0.y + right.z * r0.z;
    const float s = det != 0 ? 1 / det : 0;
    Affine inverse{Vec3{r0.x, r1.x, r2.x} * s, Vec3{r0.y, r1.y, r2.y} * s, Vec3{r0.z, r1.z, r2.z} * s, {}};
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

} // namespace engine
