#include "frameworks/core/offered/ScreenPictures.h"

#include <fmt/format.h>

#include <optional>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/offered/WebRequest.h"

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
