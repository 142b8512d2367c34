#include "frameworks/core/offered/ScreenTools.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/offered/SceneUtils.h"
#include "frameworks/core/offered/WebRequest.h"

namespace Orvo::UIMath {

namespace {

float Round(float value) {
  return static_cast<float>(engine::RoundEven(value));
}

int Milliseconds(float deltaTime) {
  return engine::ToInt32(engine::RoundEven(std::min(deltaTime, 1.0f) * 1000));
}

Rect FromEdges(float left, float bottom, float right, float top) {
  return {left, bottom, right - left, top - bottom};
}

// What is left of the velocity after the time, and how far it has carried.
struct Damping {
  float rest, way;
  Damping(float strength, float deltaTime) {
    auto n = static_cast<float>(Milliseconds(deltaTime));
    float f = std::max(1 - strength * 0.001f, 0.0f);
    rest = std::pow(f, n);
    way = (f == 1 ? n : (rest - 1) / std::log(f)) * 0.06f;
  }
};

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
  int rest = val % max;
  return rest < 0 ? rest + max : rest;
}
float WrapAngle(float degrees) {
  if (!std::isfinite(degrees)) return 0;
  float rest = std::fmod(degrees, 360.0f);
  return rest > 180 ? rest - 360 : rest < -180 ? rest + 360 : rest;
}
float Wrap01(float val) {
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
  return fmt::format("{:02X}", number & 0xFF);
}
std::string DecimalToHex24(int number) {
  return fmt::format("{:06X}", number & 0xFFFFFF);
}
std::string DecimalToHex32(int number) {
  return fmt::format("{:08X}", static_cast<uint32_t>(number));
}
int ColorToInt(Color color) {
  uint32_t packed = 0;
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
  for (int bit = std::min(bits, 32) - 1; bit >= 0; --bit) {
    if (bit == 7 || bit == 15 || bit == 23) text += ' ';
    text += static_cast<uint32_t>(val) >> bit & 1 ? '1' : '0';
  }
  return text;
}

Rect ConvertToTexCoords(Rect pixels, int width, int height) {
  if (width == 0 || height == 0) return pixels;
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  return {pixels.x / w, 1 - pixels.Top() / h, pixels.width / w, pixels.height / h};
}
Rect ConvertToPixels(Rect texCoords, int width, int height, bool round) {
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  Rect pixels =
      FromEdges(texCoords.x * w, (1 - texCoords.Top()) * h, texCoords.Right() * w, (1 - texCoords.y) * h);
  return round ? MakePixelPerfect(pixels) : pixels;
}
Rect MakePixelPerfect(Rect pixels) {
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
  Vector3 way = velocity * damping.way;
  velocity = velocity * damping.rest;
  return way;
}
float SpringLerp(float strength, float deltaTime) {
  return SpringLerp(0.0f, 1.0f, strength, deltaTime);
}
float SpringLerp(float from, float to, float strength, float deltaTime) {
  float part = engine::Clamp01(strength * 0.001f);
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
  return from + WrapAngle(to - from) * SpringLerp(strength, deltaTime);
}
float RotateTowards(float from, float to, float maxAngle) {
  return from + std::clamp(WrapAngle(to - from), -std::abs(maxAngle), std::abs(maxAngle));
}

float DistancePointToLineSegment(Vector2 point, Vector2 a, Vector2 b) {
  float squaredLength = (b - a).LengthSquared();
  float t = squaredLength == 0 ? 0 : Vector2::Dot(point - a, b - a) / squaredLength;
  return Vector2::Distance(point, a + (b - a) * engine::Clamp01(t));
}
float DistanceToRectangle(const Vector2 (&screenPoints)[4], Vector2 point) {
  if (QDUtils::PolyContainsPoint(screenPoints, point)) return 0;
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
  return adjusted % 2 == 0 ? adjusted : adjusted + 1;
}
Vector3 WorldToLocalPoint(Vector3 worldPos, const engine::Camera* worldCam, const engine::Camera* uiCam,
                          const engine::SceneObject* relativeTo) {
  Vector3 shown = uiCam->ViewportToWorld(worldCam->WorldToViewport(worldPos));
  return relativeTo && relativeTo->Parent() ? relativeTo->Parent()->ToLocal(shown) : shown;
}

}  // namespace Orvo::UIMath

namespace Orvo {

DESCRIBE(AutoResizeSpriteRendererToScreen) {
  FIELDS(_cam, _sprRenderer, _fitWidth, _fitHeight, _loopTime, _followCamera, _autoFit);
}
DESCRIBE(GroupRendererSortingByZ) {
  FIELDS(_lstRenderers, _sortingLayerName, _sortingOrder);
}

void AutoResizeSpriteRendererToScreen::OnUpdate() {
  if (_autoFit) Fit();
}

engine::Routine AutoResizeSpriteRendererToScreen::AutoFit() {
  while (true) {
    co_await engine::Seconds(_loopTime);
    Fit();
  }
}

void AutoResizeSpriteRendererToScreen::Fit() {
  if (!_cam || !_sprRenderer) return;
  engine::SceneObject* picture = _sprRenderer->Owner();
  if (_followCamera) picture->SetPosition(_cam->Owner()->Position());

  const engine::Sprite* sprite = _sprRenderer->GetSprite();
  float size = _cam->OrthographicSize();
  if (!sprite || (QDUtils::IsEqualFloat(size, _lastOrthographicSize) && sprite == _lastSprite)) return;
  _lastOrthographicSize = size;
  _lastSprite = sprite;

  engine::Vector2 screen = engine::Device::ScreenSize();
  engine::Vector2 view{2 * size / screen.y * screen.x, 2 * size};
  engine::Vector2 full = sprite->SizeInWorld();
  engine::Vector3 scale = picture->LocalScale();
  if (_fitWidth) scale = {view.x / full.x, scale.y, 0};
  if (_fitHeight) scale = {scale.x, view.y / full.y, 0};
  picture->SetLocalScale(scale);
}

void GroupRendererSortingByZ::SetSortingOrder(int value) {
  _sortingOrder = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingOrder(_sortingOrder);
    ++_sortingOrder;
  }
}

void GroupRendererSortingByZ::SetSortingLayerName(const std::string& value) {
  _sortingLayerName = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingLayer(value);
  }
}

}  // namespace Orvo

namespace Orvo::QDUtils {

using engine::Bitmap;
using engine::Log;

namespace {

constexpr int MostAttempts = 9;

// The part of the screen, opaque; none if it doesn't lie on the screen.
std::optional<Bitmap> Cut(const Bitmap& screen, engine::Rect rect) {
  int left = engine::ToInt32(rect.x), width = engine::ToInt32(rect.width);
  int height = engine::ToInt32(rect.height), top = screen.Height - engine::ToInt32(rect.y) - height;
  if (left < 0 || top < 0 || width <= 0 || height <= 0 || width > screen.Width - left ||
      height > screen.Height - top) {
    return std::nullopt;
  }
  Bitmap part{width, height, {}};
  for (int y = top; y < top + height; ++y) {
    auto row = screen.Pixels.begin() + (static_cast<std::ptrdiff_t>(y) * screen.Width + left) * 4;
    part.Pixels.insert(part.Pixels.end(), row, row + static_cast<std::ptrdiff_t>(width) * 4);
  }
  for (size_t alpha = 3; alpha < part.Pixels.size(); alpha += 4) part.Pixels[alpha] = 255;
  return part;
}

}  // namespace

void SaveToFile(const Bitmap& tex, const std::string& filename) {
  std::string path = engine::Assets::DataFolder() + "/" + filename + ".png";
  if (tex.SavePng(path)) Log::Info("Finish save file to " + path);
}

engine::Routine TakeScreenShotToTexture(engine::Rect rect, PictureCallback callback) {
  co_await engine::Seconds(1);
  co_await engine::EndOfFrame();
  Log::Info(fmt::format("Capture rec (x:{:.2f}, y:{:.2f}, width:{:.2f}, height:{:.2f})", rect.x, rect.y,
                        rect.width, rect.height));
  std::optional<Bitmap> part = Cut(engine::Screen::Read(), rect);
  if (!part) Log::Error("TakeScreenShotToTexture ERROR there is no such part of the screen");
  callback(part ? &*part : nullptr);
}

engine::Routine TakeScreenShotAndUpload(engine::Rect rect, std::string name, std::string serverUrl,
                                        engine::Callback<void(bool)> callback) {
  Log::Info("TakeScreenShotAndUpload");
  std::optional<Bitmap> picture;
  co_await TakeScreenShotToTexture(rect, {engine::Always, [&](const Bitmap* taken) {
                                            if (taken) picture = *taken;
                                          }});
  if (!picture) {
    callback(false);
    co_return;
  }
  Log::Info("Finished TakeScreenShotAndUpload");
  co_await UploadToServer(std::move(*picture), std::move(name), std::move(serverUrl), std::move(callback));
}

engine::Routine UploadToServer(Bitmap texture, std::string name, std::string serverUrl,
                               engine::Callback<void(bool)> callback) {
  Log::Info("Start upload to " + serverUrl);
  WebRequest request(serverUrl, {{"frameCount", std::to_string(engine::Time::Frame()), "", ""},
                                 {"fileUpload", texture.ToPng(), name + ".png", "image/png"}});
  while (!request.Advance()) co_await engine::NextFrame();
  bool isTaken = request.Error().empty();
  if (!isTaken) Log::Error("Error upload Screenshot:" + request.Error());
  if (callback) callback(isTaken);
  if (isTaken) Log::Info("Upload image result");
}

engine::Routine LoadImageWWW(std::string url, PictureCallback callback) {
  std::optional<Bitmap> picture;
  for (int attempt = 1; attempt <= MostAttempts; ++attempt) {
    WebRequest request(url);
    while (!request.Advance()) co_await engine::NextFrame();
    if (request.Error().empty()) picture = Bitmap::FromImage(request.Body());
    if (!request.MayTryAgain()) break;
  }
  callback(picture ? &*picture : nullptr);
}

}  // namespace Orvo::QDUtils
