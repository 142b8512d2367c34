/*
 * Reads, writes and finds files, looks up shipped assets, and captures, uploads and downloads
 * pictures. FileSaving writes UTF-16 and on loading picks the decoder by the mark at the start.
 * The picture routines run over several frames: TakeScreenShotAndUpload awaits the capture, copies
 * the picture out of its callback and passes it to UploadToServer. Failures reach the caller as
 * exceptions when writing and clearing files, otherwise as empty results, null or false.
 */
#include "frameworks/core/offered/FilesAndAssets.h"

#include <fmt/format.h>

#include <deque>
#include <system_error>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Screen.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "frameworks/core/Utils/Texts.h"
#include "frameworks/core/offered/WebRequest.h"

namespace Orvo {

namespace fs = std::filesystem;

namespace {

struct Encoding {
  // The four-byte marks contain zeros, so their length is given: a view made from the literal
  // alone would end at the first zero.
  std::string_view Mark;
  int UnitSize;
  bool LowByteFirst;
};
// The longer mark first: one begins with the other.
constexpr Encoding Encodings[] = {{{"\xFF\xFE\0\0", 4}, 4, true},
                                  {{"\0\0\xFE\xFF", 4}, 4, false},
                                  {"\xFF\xFE", 2, true},
                                  {"\xFE\xFF", 2, false},
                                  {"\xEF\xBB\xBF", 1, true}};

// Expects the bytes after the mark. One-byte units are UTF-8 already and are copied unchecked.
std::string Decode(std::string_view bytes, const Encoding& encoding) {
  if (encoding.UnitSize == 1) return std::string(bytes);
  std::string text;
  std::u16string units;
  auto size = static_cast<size_t>(encoding.UnitSize);
  // An incomplete unit at the end is dropped.
  for (size_t at = 0; at + size <= bytes.size(); at += size) {
    char32_t unit = 0;
    for (size_t i = 0; i < size; ++i) {
      // The highest byte must be shifted in first, so low-byte-first units are read backwards: 41
      // 00 gives 0x0041. The unsigned type keeps bytes from 0x80 up from turning negative.
      auto byte = static_cast<unsigned char>(bytes[at + (encoding.LowByteFirst ? size - 1 - i : i)]);
      unit = unit << 8 | byte;
    }
    if (size == 2) {
      // UTF-16 units are gathered first because ToUtf8 must see both halves of a pair. A UTF-32
      // unit is a whole character and can be appended at once.
      units += static_cast<char16_t>(unit);
    } else {
      AppendUtf8(text, unit);
    }
  }
  return size == 2 ? ToUtf8(units) : text;
}

// "*" stands for any characters, "?" for one.
bool Fits(std::string_view name, std::string_view pattern) {
  if (pattern.empty()) return name.empty();
  if (pattern[0] == '*') {
    // The star either stands for nothing or takes one character and stays. With "*.txt" and
    // "a.txt" it takes the "a", then stands for nothing.
    return Fits(name, pattern.substr(1)) || (!name.empty() && Fits(name.substr(1), pattern));
  }
  return !name.empty() && (pattern[0] == '?' || pattern[0] == name[0]) &&
         Fits(name.substr(1), pattern.substr(1));
}

}  // namespace

void FileSaving::Save(const std::string& path, std::string_view txt) {
  // The mark for low byte first, the order in which the loop writes: "A" is stored as FF FE 41 00.
  std::string bytes = "\xFF\xFE";
  for (char16_t unit : ToUtf16(txt)) {
    bytes += static_cast<char>(unit & 0xFF);
    bytes += static_cast<char>(unit >> 8);
  }
  // WriteFile reports only success or failure, so the exception carries a general I/O error
  // whatever the cause.
  if (!engine::WriteFile(path, bytes)) {
    throw fs::filesystem_error("can't be written", path, std::make_error_code(std::errc::io_error));
  }
}

std::optional<std::string> FileSaving::Load(const std::string& path) {
  std::optional<std::string> bytes = engine::ReadFile(path);
  if (!bytes) return std::nullopt;
  for (const Encoding& encoding : Encodings) {
    if (bytes->starts_with(encoding.Mark)) {
      return Decode(std::string_view(*bytes).substr(encoding.Mark.size()), encoding);
    }
  }
  // Without a known mark the bytes are taken as UTF-8 and returned as they are.
  return bytes;
}

void FileIOUtils::ClearDirectory(const std::string& path) {
  if (!fs::is_directory(path)) return;
  // Subfolders go with all they contain.
  for (const fs::directory_entry& entry : fs::directory_iterator(path)) fs::remove_all(entry.path());
}

void FileIOUtils::ClearFileInTopDirectory(const std::string& path) {
  if (!fs::is_directory(path)) return;
  for (const fs::directory_entry& entry : fs::directory_iterator(path)) {
    // is_directory follows links, so a link to a folder stays as well.
    if (!entry.is_directory()) fs::remove(entry.path());
  }
}

std::optional<fs::path> FileIOUtils::FindFileInDirectory(const std::string& path,
                                                         std::string_view searchPattern,
                                                         std::string_view fileName) {
  // The wanted name itself is held against the pattern, once; if it doesn't fit, the folder
  // needn't be walked.
  if (!fs::is_directory(path) || !Fits(fileName, searchPattern)) return std::nullopt;
  // The order of the walk is left open by the standard, so with several files of that name any of
  // them may be returned.
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(path)) {
    if (entry.is_regular_file() && entry.path().filename() == fileName) return entry.path();
  }
  return std::nullopt;
}

}  // namespace Orvo

namespace Orvo::QDUtils {

engine::SceneObject* LoadTemplate(const std::string& path) {
  // Existence is asked first, so that a wrong path is reported together with its name.
  if (engine::Templates::Exists(path)) return engine::Templates::Find(path);
  engine::Log::Error("Cannot load prefab " + path);
  return nullptr;
}

engine::SceneObject* LoadSceneObject(const std::string& path, engine::SceneObject* parent) {
  return InstantiateObject(LoadTemplate(path), parent);
}

std::optional<engine::Bitmap> LoadTexture(const std::string& path) {
  // The string serves as a container for the raw PNG bytes. The path is given without its
  // extension.
  std::optional<std::string> bytes = engine::Assets::ReadText(path + ".png");
  return bytes ? engine::Bitmap::FromImage(*bytes) : std::nullopt;
}

const TextAsset* LoadTextAsset(const std::string& path) {
  return TextAsset::FindAsset(path);
}

const engine::Sprite* GetSkillIcon(int id) {
  return engine::Sprite::FindAsset("UI/SkillIcon/" + std::to_string(id));
}

const engine::Sprite* ConvertToSprite(const engine::Bitmap& texture) {
  static std::deque<engine::Sprite> converted;  // sprites live as long as the process
  // The number is the count of sprites converted so far. A failed conversion adds none, so the
  // next attempt uses the same name again.
  std::string name = "texture " + std::to_string(converted.size());
  const engine::Sprite* sprite = engine::Sprite::FromImage(texture.ToPng(), name);
  if (!sprite) return nullptr;
  engine::Sprite& own = converted.emplace_back(*sprite);
  own.Pivot = {0, 0};
  // The rectangle starts at 0, 0 to agree with the pivot, and keeps the size.
  own.InWorld = {0, 0, own.SizeInWorld().x, own.SizeInWorld().y};
  return &own;
}

}  // namespace Orvo::QDUtils

namespace Orvo::Utils {

DESCRIBE(SpriteAtlasData) {
  FIELDS(name, atlas);
}
DESCRIBE(AtlasDatabase) {
  FIELDS(Name, database);
}
DESCRIBE(ResourceManager) {
  FIELDS(AtlasDatabase);
}

const AtlasDatabase* AtlasDatabase::FindAsset(std::string_view name) {
  return FindDataAsset<AtlasDatabase>(name);
}

const engine::Sprite* ResourceManager::GetSpriteByName(std::string_view atlasName,
                                                       std::string_view spriteName) const {
  const std::vector<SpriteAtlasData> none;
  // Within this class AtlasDatabase means the member pointer, not the type. Both choices are
  // constant lists, so the loop refers to one without copying it.
  for (const SpriteAtlasData& entry : AtlasDatabase ? AtlasDatabase->database : none) {
    if (entry.name != atlasName) continue;
    for (const engine::Sprite* sprite : entry.atlas) {
      // Empty places in an atlas are passed over.
      if (sprite && sprite->Name == spriteName) return sprite;
    }
    engine::Log::Error(fmt::format("Cannot find sprite {} in atlas {}", spriteName, atlasName));
    return nullptr;
  }
  engine::Log::Error(fmt::format("Cannot find atlas {}", atlasName));
  return nullptr;
}

}  // namespace Orvo::Utils

namespace Orvo::QDUtils {

using engine::Bitmap;
using engine::Log;

namespace {

constexpr int MostAttempts = 9;

// The part of the screen, opaque; none if it doesn't lie on the screen.
std::optional<Bitmap> Cut(const Bitmap& screen, engine::Rect rect) {
  int left = engine::ToInt32(rect.x), width = engine::ToInt32(rect.width);
  // `rect` counts from the bottom, the rows of the bitmap from the top. On a screen 1080 high, y
  // 100 and height 200 give row 780.
  int height = engine::ToInt32(rect.height), top = screen.Height - engine::ToInt32(rect.y) - height;
  // A part that reaches over an edge is refused as a whole, not trimmed.
  if (left < 0 || top < 0 || width <= 0 || height <= 0 || width > screen.Width - left ||
      height > screen.Height - top) {
    return std::nullopt;
  }
  Bitmap part{width, height, {}};
  for (int y = top; y < top + height; ++y) {
    // Four bytes per pixel. The cast comes before the multiplication, so the offset is computed in
    // the wider type.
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
  // The pointer leads to a local bitmap that ends with this routine, so a callback that needs the
  // picture later must copy it.
  callback(part ? &*part : nullptr);
}

engine::Routine TakeScreenShotAndUpload(engine::Rect rect, std::string name, std::string serverUrl,
                                        engine::Callback<void(bool)> callback) {
  Log::Info("TakeScreenShotAndUpload");
  std::optional<Bitmap> picture;
  // The lambda writes to a local by reference. That holds because this routine stays suspended,
  // with its locals alive, until the capture has finished.
  co_await TakeScreenShotToTexture(rect, {engine::Always, [&](const Bitmap* taken) {
                                            if (taken) picture = *taken;
                                          }});
  if (!picture) {
    callback(false);
    co_return;
  }
  Log::Info("Finished TakeScreenShotAndUpload");
  // From here UploadToServer owns the picture and the callback, and gives the answer.
  co_await UploadToServer(std::move(*picture), std::move(name), std::move(serverUrl), std::move(callback));
}

// The parameters are taken by value because the routine pauses between frames, when a caller's
// variables may be gone.
engine::Routine UploadToServer(Bitmap texture, std::string name, std::string serverUrl,
                               engine::Callback<void(bool)> callback) {
  Log::Info("Start upload to " + serverUrl);
  // Two form fields: the current frame number as plain text, and the picture as a PNG file.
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
    // Each attempt needs a request of its own, since the former one has run to its end.
    WebRequest request(url);
    while (!request.Advance()) co_await engine::NextFrame();
    // An answer that is no readable image leaves `picture` empty, though the request itself had no
    // error.
    if (request.Error().empty()) picture = Bitmap::FromImage(request.Body());
    // This alone ends the loop early. Otherwise it stops after MostAttempts, and the callback is
    // given what the last successful request yielded, or null.
    if (!request.MayTryAgain()) break;
  }
  callback(picture ? &*picture : nullptr);
}

}  // namespace Orvo::QDUtils
