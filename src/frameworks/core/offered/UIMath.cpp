/*
 * Calculations for interfaces: indices and angles, number formats of colours, rectangles in pixels
 * and texture coordinates, springs, distances and conversions between cameras. Nothing is kept
 * between calls; the damping springs change the velocity that the caller passes in and must pass
 * again next time. All springs count time in whole milliseconds through one helper, which is what
 * makes them agree across frame rates. Angle functions share one wrapping step to find the shorter
 * way.
 */
#include "frameworks/core/offered/UIMath.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/Device.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo::UIMath {

namespace {

float Round(float value) {
  return static_cast<float>(engine::RoundEven(value));
}

// The limit of one second also bounds the loop in SpringLerp to 1000 turns.
int Milliseconds(float deltaTime) {
  return engine::ToInt32(engine::RoundEven(std::min(deltaTime, 1.0f) * 1000));
}

Rect FromEdges(float left, float bottom, float right, float top) {
  return {left, bottom, right - left, top - bottom};
}

// What is left of the velocity after the time, and how far it has carried.
struct Damping {
  float rest, way;
  // f is the share of the velocity kept per millisecond, rest that share after n of them. The way
  // is the integral of f to the power t from 0 to n, scaled by 0.06. With f at 1 the logarithm
  // would be 0, so n itself is taken. Strength 9 over 100 ms: f is 0.991, rest about 0.405, way
  // about 3.95.
  Damping(float strength, float deltaTime) {
    auto n = static_cast<float>(Milliseconds(deltaTime));
    float f = std::max(1 - strength * 0.001f, 0.0f);
    rest = std::pow(f, n);
    way = (f == 1 ? n : (rest - 1) / std::log(f)) * 0.06f;
  }
};

// One axis of the shift: the push up from the lower edge minus the push down from the upper one. A
// rectangle from 90 to 120 in an area from 0 to 100 gets -20. If it is too large, the area first
// grows by the excess at both ends: 10 to 130 gets -10 and ends up at 0 to 120.
float ConstrainAxis(float minRect, float maxRect, float minArea, float maxArea) {
  float excess = std::max((maxRect - minRect) - (maxArea - minArea), 0.0f);
  return std::max(minArea - excess - minRect, 0.0f) - std::max(maxRect - (maxArea + excess), 0.0f);
}

}  // namespace

float Lerp(float from, float to, float factor) {
  return to * factor + (1 - factor) * from;
}
int ClampIndex(int val, int max) {
  return val < 0 ? 0 : val < max ? val : max - 1;
}
int RepeatIndex(int val, int max) {
  if (max <= 0) return 0;
  // The remainder takes the sign of val: -1 with a max of 5 leaves -1, which becomes 4.
  int rest = val % max;
  return rest < 0 ? rest + max : rest;
}
float WrapAngle(float degrees) {
  if (!std::isfinite(degrees)) return 0;
  // The remainder lies between -360 and 360, so one turn at most has to be added or taken off: 270
  // becomes -90, -190 becomes 170. Both 180 and -180 stay as they are.
  float rest = std::fmod(degrees, 360.0f);
  return rest > 180 ? rest - 360 : rest < -180 ? rest + 360 : rest;
}
float Wrap01(float val) {
  // Rounding down makes negative values wrap upwards too: -0.25 gives 0.75.
  return val - std::floor(val);
}

int HexToDecimal(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  return 15;
}
char DecimalToHexChar(int number) {
  return "0123456789ABCDEF"[std::clamp(number, 0, 15)];
}
std::string DecimalToHex8(int number) {
  // Only the lowest byte counts: 300 is 0x12C and gives 2C.
  return fmt::format("{:02X}", number & 0xFF);
}
std::string DecimalToHex24(int number) {
  return fmt::format("{:06X}", number & 0xFFFFFF);
}
std::string DecimalToHex32(int number) {
  // Without the cast a negative number would be written with a minus sign; -1 gives FFFFFFFF.
  return fmt::format("{:08X}", static_cast<uint32_t>(number));
}
int ColorToInt(Color color) {
  uint32_t packed = 0;
  // Each turn moves the earlier parts up a byte, so red ends on top and alpha at the bottom. Parts
  // must lie in 0 to 1 to fit their byte. Opaque red gives 0xFF0000FF.
  for (float part : {color.r, color.g, color.b, color.a}) {
    packed = packed << 8 | static_cast<uint32_t>(engine::ToInt32(engine::RoundEven(part * 255)));
  }
  return static_cast<int>(packed);
}
Color IntToColor(int color) {
  return HexToColor(static_cast<uint32_t>(color));
}
Color HexToColor(uint32_t color) {
  return Color::FromHex(color);
}
std::string IntToBinary(int val, int bits) {
  std::string text;
  // Goes from the highest wanted bit down, 32 bits at most: 5 in 12 bits gives "0000 00000101".
  // With no bits the text is empty.
  for (int bit = std::min(bits, 32) - 1; bit >= 0; --bit) {
    if (bit == 7 || bit == 15 || bit == 23) text += ' ';
    text += static_cast<uint32_t>(val) >> bit & 1 ? '1' : '0';
  }
  return text;
}

Rect ConvertToTexCoords(Rect pixels, int width, int height) {
  if (width == 0 || height == 0) return pixels;
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  // Turns the y axis over: in a picture 100 high, pixels from y 0 with height 20 become y 0.8 with
  // height 0.2.
  return {pixels.x / w, 1 - pixels.Top() / h, pixels.width / w, pixels.height / h};
}
Rect ConvertToPixels(Rect texCoords, int width, int height, bool round) {
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  Rect pixels =
      FromEdges(texCoords.x * w, (1 - texCoords.Top()) * h, texCoords.Right() * w, (1 - texCoords.y) * h);
  return round ? MakePixelPerfect(pixels) : pixels;
}
Rect MakePixelPerfect(Rect pixels) {
  // Rounds edges, not sizes, so that rectangles with a common edge still meet. From 0.6 to 2.4
  // becomes 1 to 2, with width 1, though the width of 1.8 alone would round to 2.
  return FromEdges(Round(pixels.x), Round(pixels.y), Round(pixels.Right()), Round(pixels.Top()));
}
Rect MakePixelPerfect(Rect texCoords, int width, int height) {
  return ConvertToTexCoords(ConvertToPixels(texCoords, width, height, true), width, height);
}
Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) {
  return {ConstrainAxis(minRect.x, maxRect.x, minArea.x, maxArea.x),
          ConstrainAxis(minRect.y, maxRect.y, minArea.y, maxArea.y)};
}

Vector2 SpringDampen(Vector2& velocity, float strength, float deltaTime) {
  Vector3 inSpace = velocity;
  Vector2 way = SpringDampen(inSpace, strength, deltaTime).XY();
  velocity = inSpace.XY();
  return way;
}
Vector3 SpringDampen(Vector3& velocity, float strength, float deltaTime) {
  Damping damping(strength, deltaTime);
  // The way needs the velocity from before the damping, so it has to be computed first.
  Vector3 way = velocity * damping.way;
  velocity = velocity * damping.rest;
  return way;
}
float SpringLerp(float strength, float deltaTime) {
  return SpringLerp(0.0f, 1.0f, strength, deltaTime);
}
float SpringLerp(float from, float to, float strength, float deltaTime) {
  float part = engine::Clamp01(strength * 0.001f);
  // Each millisecond covers the same part of what is still left, so two calls of 50 ms come to the
  // same as one of 100. Strength 10 over 100 ms covers about 0.634 of the way. Times that round to
  // 0 ms change nothing.
  for (int i = Milliseconds(deltaTime); i > 0; --i) from += part * (to - from);
  return from;
}
Vector2 SpringLerp(Vector2 from, Vector2 to, float strength, float deltaTime) {
  return engine::Lerp(from, to, SpringLerp(strength, deltaTime));
}
Vector3 SpringLerp(Vector3 from, Vector3 to, float strength, float deltaTime) {
  return engine::Lerp(from, to, SpringLerp(strength, deltaTime));
}
float SpringLerpAngle(float from, float to, float strength, float deltaTime) {
  // From 350 to 10 the difference of -340 wraps to 20, so the angle grows. The result isn't
  // wrapped and may pass 360.
  return from + WrapAngle(to - from) * SpringLerp(strength, deltaTime);
}
float RotateTowards(float from, float to, float maxAngle) {
  // The sign of maxAngle makes no difference. If the target is nearer than the limit, the turn
  // ends on it, in the shorter direction.
  return from + std::clamp(WrapAngle(to - from), -std::abs(maxAngle), std::abs(maxAngle));
}

float DistancePointToLineSegment(Vector2 point, Vector2 a, Vector2 b) {
  float squaredLength = (b - a).LengthSquared();
  // t is where the point falls on the line, 0 at a and 1 at b; limiting it makes points beyond an
  // end measure to that end. With a at (0, 0), b at (10, 0) and the point at (13, 4), t is 1.3, so
  // b counts and the distance is 5. If a and b coincide, t is 0.
  float t = squaredLength == 0 ? 0 : Vector2::Dot(point - a, b - a) / squaredLength;
  return Vector2::Distance(point, a + (b - a) * engine::Clamp01(t));
}
float DistanceToRectangle(const Vector2 (&screenPoints)[4], Vector2 point) {
  if (QDUtils::PolyContainsPoint(screenPoints, point)) return 0;
  // Starts with the edge that closes the outline, from the last corner to the first. The corners
  // must therefore come in order round the shape.
  float nearest = DistancePointToLineSegment(point, screenPoints[3], screenPoints[0]);
  for (int i = 0; i < 3; ++i) {
    nearest = std::min(nearest, DistancePointToLineSegment(point, screenPoints[i], screenPoints[i + 1]));
  }
  return nearest;
}
float DistanceToRectangle(const Vector3 (&worldPoints)[4], Vector2 point, const engine::Camera* camera) {
  Vector2 screenPoints[4];
  for (int i = 0; i < 4; ++i) screenPoints[i] = camera->WorldToScreen(worldPoints[i]);
  return DistanceToRectangle(screenPoints, point);
}

int AdjustByDPI(float height) {
  int adjusted = engine::ToInt32(engine::RoundEven(height * 96 / engine::Device::Dpi()));
  // Odd heights go up by one: 50 at 192 dpi gives 25, then 26.
  return adjusted % 2 == 0 ? adjusted : adjusted + 1;
}
Vector3 WorldToLocalPoint(Vector3 worldPos, const engine::Camera* worldCam, const engine::Camera* uiCam,
                          const engine::SceneObject* relativeTo) {
  // The viewport position is what both cameras have in common. Neither camera may be null, while
  // relativeTo may be.
  Vector3 shown = uiCam->ViewportToWorld(worldCam->WorldToViewport(worldPos));
  return relativeTo && relativeTo->Parent() ? relativeTo->Parent()->ToLocal(shown) : shown;
}

}  // namespace Orvo::UIMath
