#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesToRadians = Pi / 180.0f;

struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vector2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vector2 operator/(float s) const { return {x / s, y / s}; }
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
  constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
  constexpr Vector2& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vector2&) const = default;

  constexpr float LengthSquared() const { return x * x + y * y; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // Vectors shorter than 1e-5 have no direction and become zero.
  Vector2 Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector2{};
  }
  static constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
  static float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}  // NOLINT: a plane point is a point

  constexpr Vector2 XY() const { return {x, y}; }
  constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vector3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vector3 operator/(float s) const { return {x / s, y / s, z / s}; }
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
  constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
  constexpr bool operator==(const Vector3&) const = default;

  constexpr float LengthSquared() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(LengthSquared()); }
  Vector3 Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
  }
  static float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }
};

// An axis-aligned rectangle; y points up, so (x, y) is the lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vector2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
  constexpr Vector2 Size() const { return {width, height}; }
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  constexpr bool Overlaps(const Rect& o) const {
    return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
  }
  constexpr bool operator==(const Rect&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // From 0xRRGGBBAA.
  static constexpr Color FromHex(uint32_t rgba) {
    return {float(rgba >> 24 & 255) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
            float(rgba & 255) / 255};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Color&) const = default;

  static const Color White, Black, Clear;
};
inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

// An affine map of the plane: x' = xx*x + xy*y + x0, y' = yx*x + yy*y + y0.
struct Matrix {
  float xx = 1, xy = 0, x0 = 0;
  float yx = 0, yy = 1, y0 = 0;

  static Matrix FromTransform(Vector2 position, float degrees, Vector2 scale) {
    if (degrees == 0) return {scale.x, 0, position.x, 0, scale.y, position.y};
    float c = std::cos(degrees * DegreesToRadians), s = std::sin(degrees * DegreesToRadians);
    return {c * scale.x, -s * scale.y, position.x, s * scale.x, c * scale.y, position.y};
  }
  constexpr Vector2 Apply(Vector2 p) const { return {xx * p.x + xy * p.y + x0, yx * p.x + yy * p.y + y0}; }
  // For directions: ignores the offset.
  constexpr Vector2 Turn(Vector2 v) const { return {xx * v.x + xy * v.y, yx * v.x + yy * v.y}; }
  // Applies `o` first, then this one.
  constexpr Matrix operator*(const Matrix& o) const {
    return {xx * o.xx + xy * o.yx, xx * o.xy + xy * o.yy, xx * o.x0 + xy * o.y0 + x0,
            yx * o.xx + yy * o.yx, yx * o.xy + yy * o.yy, yx * o.x0 + yy * o.y0 + y0};
  }
  constexpr float Determinant() const { return xx * yy - xy * yx; }
  // Something that was scaled to nothing has no inverse: then everything maps to its own origin.
  constexpr Matrix Inverse() const {
    float d = Determinant();
    if (d == 0) return {0, 0, 0, 0, 0, 0};
    return {yy / d, -xy / d, (xy * y0 - yy * x0) / d, -yx / d, xx / d, (yx * x0 - xx * y0) / d};
  }
  constexpr bool operator==(const Matrix&) const = default;
};

// The upright rectangle around `rect` after it was mapped by `place`.
inline Rect BoundsOf(const Rect& rect, const Matrix& place) {
  Vector2 center = place.Apply(rect.Center());
  float width = std::abs(place.xx) * rect.width + std::abs(place.xy) * rect.height;
  float height = std::abs(place.yx) * rect.width + std::abs(place.yy) * rect.height;
  return {center.x - width / 2, center.y - height / 2, width, height};
}

constexpr float Lerp(float a, float b, float t) {
  return a + (b - a) * t;
}
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) {
  return a + (b - a) * t;
}
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) {
  return a + (b - a) * t;
}
constexpr Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
// The next value on a smooth way to `to`, by a critically damped spring: from rest it never overshoots. It
// arrives after about twice `smoothSeconds`, whatever the frame rate. The caller keeps `velocity` between
// calls.
inline float SpringTo(float from, float to, float& velocity, float smoothSeconds, float seconds) {
  if (smoothSeconds <= 0) {
    velocity = 0;
    return to;
  }
  const float pull = 2 / smoothSeconds, fading = std::exp(-pull * seconds);
  const float way = from - to, swing = (velocity + pull * way) * seconds;
  velocity = (velocity - pull * swing) * fading;
  return to + (way + swing) * fading;
}
constexpr float Clamp01(float v) {
  return v > 0 ? (v < 1 ? v : 1) : 0;
}

// Conversions that are defined for every value: too large ones are clamped, NaN gives 0.
int32_t ToInt32(double value);
int64_t ToInt64(double value);
// Halves go to the even neighbour.
double RoundEven(double value);
// Rounds to `decimals` digits after the point; halves go away from zero.
double RoundAway(double value, int decimals);

}  // namespace engine
