#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Camera.h"

namespace Orvo {

// Small calculations for interfaces. Colours as numbers are 0xRRGGBBAA; roundings go half to even.
namespace UIMath {

using engine::Color;
using engine::Rect;
using engine::Vector2;
using engine::Vector3;

float Lerp(float from, float to, float factor);  // not limited to 0..1
int ClampIndex(int val, int max);                // into 0 to max - 1
int RepeatIndex(int val, int max);               // the same, going round
float WrapAngle(float degrees);                  // into -180 to 180
float Wrap01(float val);

// Hexadecimal, colours, bits.
int HexToDecimal(char c);  // 15 for what is no digit
char DecimalToHexChar(int number);
std::string DecimalToHex8(int number);
std::string DecimalToHex24(int number);
std::string DecimalToHex32(int number);
int ColorToInt(Color color);
Color IntToColor(int color);
Color HexToColor(uint32_t color);
std::string IntToBinary(int val, int bits);  // a blank between bytes

// Pixel rectangles are measured from the top of the picture, texture ones (0 to 1) from its bottom.
Rect ConvertToTexCoords(Rect pixels, int width, int height);
Rect ConvertToPixels(Rect texCoords, int width, int height, bool round);
Rect MakePixelPerfect(Rect pixels);
Rect MakePixelPerfect(Rect texCoords, int width, int height);
// By how much to shift a rectangle so that it lies in the area; larger ones may stick out on both sides.
Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea);

// Springs that behave alike at every frame rate. They count at most a second.
Vector2 SpringDampen(Vector2& velocity, float strength, float deltaTime);  // answers the way made
Vector3 SpringDampen(Vector3& velocity, float strength, float deltaTime);
float SpringLerp(float strength, float deltaTime);  // the part of the way
float SpringLerp(float from, float to, float strength, float deltaTime);
Vector2 SpringLerp(Vector2 from, Vector2 to, float strength, float deltaTime);
Vector3 SpringLerp(Vector3 from, Vector3 to, float strength, float deltaTime);
float SpringLerpAngle(float from, float to, float strength, float deltaTime);  // the shorter way round
float RotateTowards(float from, float to, float maxAngle);

float DistancePointToLineSegment(Vector2 point, Vector2 a, Vector2 b);
float DistanceToRectangle(const Vector2 (&screenPoints)[4], Vector2 point);  // 0 inside
float DistanceToRectangle(const Vector3 (&worldPoints)[4], Vector2 point, const engine::Camera* camera);

int AdjustByDPI(float height);  // even
// Where `uiCam` shows what `worldCam` shows at `worldPos`, as seen by the parent of `relativeTo` if it has
// one.
Vector3 WorldToLocalPoint(Vector3 worldPos, const engine::Camera* worldCam, const engine::Camera* uiCam,
                          const engine::SceneObject* relativeTo);

}  // namespace UIMath

}  // namespace Orvo
