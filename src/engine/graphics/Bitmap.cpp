/*
 * Converts between pixels in memory and image files, with SDL_image doing the coding. FromImage
 * checks the signature and the size in the file's head before it decodes, then copies the result
 * into tightly packed rows. ToPng goes the other way through a write-only stream that appends to a
 * string; an empty string means failure, which SavePng relies on.
 */
#include "engine/graphics/Bitmap.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <cstring>
#include <memory>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"

namespace engine {

namespace {

constexpr int MaxSide = 4096;

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// For a stream that is only written to: reading and seeking fail.
Sint64 Refuse(SDL_RWops*, Sint64, int) {
  return -1;
}
size_t AppendToText(SDL_RWops* file, const void* bytes, size_t size, size_t count) {
  auto* text = static_cast<std::string*>(file->hidden.unknown.data1);
  text->append(static_cast<const char*>(bytes), size * count);
  // SDL expects the number of items written, not bytes; fewer would count as an error.
  return count;
}

bool IsPngOrJpeg(std::string_view bytes) {
  return bytes.starts_with("\x89PNG") || bytes.starts_with("\xFF\xD8\xFF");
}

// Asks only the file's head: a huge picture isn't unpacked first and refused then.
bool IsTooLarge(std::string_view bytes) {
  auto number = [&](std::size_t at, int count) {
    uint32_t value = 0;
    // The highest byte comes first: 0x01, 0x00 gives 256. Without the cast, a signed char above
    // 127 would spill ones into the upper bits.
    for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
    return value;
  };

  if (bytes.starts_with("\x89PNG")) {
    // A PNG's width is at byte 16 and its height at byte 20, so 24 bytes must be there.
    return bytes.size() < 24 || number(16, 4) > MaxSide || number(20, 4) > MaxSide;
  }

  // Walks a JPEG's segments from behind the two-byte start marker. Nine bytes hold a marker, a
  // length, the precision, the height and the width.
  for (std::size_t at = 2; at + 9 <= bytes.size();) {
    uint32_t marker = number(at, 2);
    if (marker >> 8 != 0xFF) return true;
    // In this range, C4, C8 and CC are not frame heads and carry no size.
    bool isFrameHead =
        marker >= 0xFFC0 && marker <= 0xFFCF && marker != 0xFFC4 && marker != 0xFFC8 && marker != 0xFFCC;
    if (isFrameHead) return number(at + 5, 2) > MaxSide || number(at + 7, 2) > MaxSide;
    // A segment's length includes its own two bytes but not the marker: a length of 16 means a
    // step of 18. FFFF is padding, passed one byte at a time.
    at += 2 + (marker == 0xFFFF ? 0 : number(at + 2, 2));
    if (marker == 0xFFFF) --at;
  }
  // Without a frame head the size is unknown, so the picture is refused.
  return true;
}

}  // namespace

Color Bitmap::At(int x, int y) const {
  if (x < 0 || y < 0 || x >= Width || y >= Height) return Color::Clear;
  const uint8_t* pixel = &Pixels[4 * (static_cast<std::size_t>(y) * Width + x)];
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

std::string Bitmap::ToPng() const {
  std::string png;
  if (Width <= 0 || Height <= 0) return png;
  // The surface borrows the pixels and doesn't free them; saving only reads them.
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(Pixels.data()), Width, Height, 32,
                                                     4 * Width, SDL_PIXELFORMAT_RGBA32));

  SDL_RWops* file = SDL_AllocRW();
  file->type = SDL_RWOPS_UNKNOWN;
  file->hidden.unknown.data1 = &png;
  file->size = [](SDL_RWops*) -> Sint64 { return -1; };
  file->seek = Refuse;
  file->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
  file->write = AppendToText;
  file->close = [](SDL_RWops* rw) {
    SDL_FreeRW(rw);
    return 0;
  };

  // The 1 has the stream closed afterwards, which frees it. What was written before a failure is
  // dropped.
  if (IMG_SavePNG_RW(surface.get(), file, 1) != 0) png.clear();
  return png;
}

bool Bitmap::SavePng(const std::string& path) const {
  std::string png = ToPng();
  if (!png.empty() && WriteFile(path, png)) return true;
  Log::Error(fmt::format("{}: the picture can't be written", path));
  return false;
}

std::optional<Bitmap> Bitmap::FromImage(std::string_view bytes) {
  if (!IsPngOrJpeg(bytes) || IsTooLarge(bytes)) return std::nullopt;
  Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1));
  if (!loaded) return std::nullopt;
  Surface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface || surface->w > MaxSide || surface->h > MaxSide) return std::nullopt;
  Bitmap bitmap{surface->w, surface->h, {}};
  std::size_t row = 4 * static_cast<std::size_t>(surface->w);
  bitmap.Pixels.resize(row * surface->h);
  // Goes row by row, since a surface's pitch may be larger than the row's pixels need.
  for (int y = 0; y < surface->h; ++y) {
    std::memcpy(&bitmap.Pixels[y * row], static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch,
                row);
  }
  return bitmap;
}

}  // namespace engine
