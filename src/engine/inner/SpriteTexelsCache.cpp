/*
 * Lays a picture into padded texels for the atlas and keeps pictures as packed files. NewTexels
 * makes room for all levels, then PutPicture or SpriteCache::Read fills the inner part of level 0
 * through PictureWriter. AddMarginsAndLevels has to follow, since neither of them writes margins
 * or smaller levels. Pack builds the file that Write stores; Has and Read accept it if the source
 * number in its head fits.
 */
#include "engine/inner/SpriteTexelsCache.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <optional>

#include "engine/data/Assets.h"
#include "engine/inner/Page.h"

namespace engine {

namespace {

constexpr uint32_t IsRun = 1u << 31;
// Lies before the packed words, as it is in memory. Sum covers the words behind the head, but not
// the head itself.
struct CacheHead {
  uint64_t Source = 0, Sum = 0;
};

// Takes a picture from its first texel to its last, and leaves out the margins around it.
class PictureWriter {
public:
  // Starts Margin rows down and Margin texels in. A picture 10 wide is padded to 20, so _at begins
  // at 4 * 21 = 84, and _margins is 10: the way from the end of one row to the start of the next.
  explicit PictureWriter(SpriteTexels& to)
      : _width(static_cast<std::size_t>(to.Width)),
        _margins(static_cast<std::size_t>(to.PaddedWidth) - _width),
        _left(_width * static_cast<std::size_t>(to.Height)),
        _at(&to.Texels[0][static_cast<std::size_t>(SpriteTexels::Margin * (to.PaddedWidth + 1))]) {}

  std::size_t Left() const { return _left; }
  void Repeat(uint32_t texel, std::size_t count) {
    Write(count, [texel](uint32_t* to, std::size_t part) { std::fill_n(to, part, texel); });
  }
  void Copy(const void* texels, std::size_t count) {
    auto from = static_cast<const char*>(texels);
    Write(count, [&from](uint32_t* to, std::size_t part) {
      std::memcpy(to, from, 4 * part);
      from += 4 * part;
    });
  }

private:
  // In parts that end with their rows.
  template <class Put>
  void Write(std::size_t count, Put put) {
    // Callers must not pass more than Left(): it has no sign and would wrap around, and the rows
    // would run past the picture.
    _left -= count;
    while (count > 0) {
      const std::size_t part = std::min(count, _width - _column);
      put(_at, part);
      _at += part;
      _column += part;
      count -= part;
      if (_column < _width) break;
      _column = 0;
      if (count > 0 || _left > 0) _at += _margins;
    }
  }

  std::size_t _width, _margins, _left, _column = 0;
  uint32_t* _at;
};

}  // namespace

SpriteTexels NewTexels(int width, int height) {
  SpriteTexels texels{width, height, SpriteTexels::Padded(width), SpriteTexels::Padded(height), {}};
  for (int level = 0; level < SpriteTexels::Levels; ++level) {
    texels.Texels[static_cast<std::size_t>(level)].resize(
        static_cast<std::size_t>(texels.PaddedWidth >> level) *
        static_cast<std::size_t>(texels.PaddedHeight >> level));
  }
  return texels;
}

void PutPicture(const std::vector<uint32_t>& picture, SpriteTexels& to) {
  PictureWriter(to).Copy(picture.data(), picture.size());
}

static void AddMargins(SpriteTexels& texels) {
  constexpr int Margin = SpriteTexels::Margin;
  const int width = texels.PaddedWidth, last = Margin + texels.Height - 1;
  auto row = [&](int y) { return &texels.Texels[0][static_cast<std::size_t>(y) * width]; };
  for (int y = Margin; y <= last; ++y) {
    uint32_t *left = row(y), *right = left + Margin + texels.Width;
    std::fill(left, left + Margin, left[Margin]);
    std::fill(right, left + width, right[-1]);
  }
  // Whole rows are copied after their sides are filled, so the corners get their colour too.
  for (int y = 0; y < Margin; ++y) std::copy_n(row(Margin), width, row(y));
  for (int y = last + 1; y < texels.PaddedHeight; ++y) std::copy_n(row(last), width, row(y));
}

static void AddLevels(SpriteTexels& texels) {
  for (int level = 1; level < SpriteTexels::Levels; ++level) {
    const std::vector<uint32_t>& larger = texels.Texels[level - 1];
    int w = texels.PaddedWidth >> level, h = texels.PaddedHeight >> level;
    uint32_t* smaller = texels.Texels[level].data();
    for (int y = 0; y < h; ++y) {
      const uint32_t *upper = &larger[static_cast<std::size_t>(4) * y * w], *lower = upper + 2 * w;
      for (int x = 0; x < w; ++x) {
        // Two colours of a texel at once, each in its own 16 bits.
        uint32_t even = 0x00020002, odd = 0x00020002;
        for (uint32_t texel : {upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]}) {
          // Four times 255 and the 2 for rounding make 1022, which fits into 16 bits. 255, 0, 0
          // and 0 give 257 >> 2 = 64. The mask afterwards drops the bits that slide over from the
          // upper half.
          even += texel & 0x00FF00FF;
          odd += texel >> 8 & 0x00FF00FF;
        }
        *smaller++ = (even >> 2 & 0x00FF00FF) | (odd >> 2 & 0x00FF00FF) << 8;
      }
    }
  }
}

void AddMarginsAndLevels(SpriteTexels& texels) {
  AddMargins(texels);
  AddLevels(texels);
}

// The cache ------------------------------------------------------------------------------------------------

static std::string FolderOfSprites() {
  return Assets::CacheFolder() + "/sprites";
}

std::string SpriteCache::PathOf(const SpriteOrder& order) {
  std::string path = FolderOfSprites() + "/" + order.Sprite->Name;
  return order.Zoom == 0 ? path : fmt::format("{}@{}", path, order.Zoom);
}

// Looks at the head alone: a file with damaged words behind it passes here and fails in Read.
bool SpriteCache::Has(const std::string& path, uint64_t source) {
  CacheHead head;
  std::ifstream file(path, std::ios::binary);
  return file.read(reinterpret_cast<char*>(&head), sizeof head) && head.Source == source;
}

// `to` must come from NewTexels in the size of the picture, as a file with more or fewer texels is
// refused. After a false, part of the picture may already be in it.
bool SpriteCache::Read(const std::string& path, uint64_t source, SpriteTexels& to) {
  const std::optional<std::string> file = ReadFile(path);
  CacheHead head;
  if (!file || file->size() < sizeof head || file->size() % 4 != 0) return false;
  std::memcpy(&head, file->data(), sizeof head);
  const char *at = file->data() + sizeof head, *end = file->data() + file->size();
  if (head.Source != source || head.Sum != HashBytes(at, static_cast<std::size_t>(end - at))) return false;

  auto next = [&at] {
    uint32_t word;
    std::memcpy(&word, at, sizeof word);
    at += sizeof word;
    return word;
  };
  PictureWriter writer(to);
  while (at < end) {
    const uint32_t run = next();
    const std::size_t count = run & ~IsRun, words = run & IsRun ? 1 : count;
    // Checked before anything is read or written. A run needs one more word, so if its count is
    // the last word of the file, 1 > 0 ends it here.
    if (count > writer.Left() || words > static_cast<std::size_t>(end - at) / 4) return false;
    if (run & IsRun) {
      writer.Repeat(next(), count);
    } else {
      writer.Copy(at, count);
      at += 4 * count;
    }
  }
  return writer.Left() == 0;
}

std::string SpriteCache::Pack(uint64_t source, const std::vector<uint32_t>& texels) {
  std::vector<uint32_t> packed;
  packed.reserve(texels.size() / 3);
  for (std::size_t i = 0, count = texels.size(); i < count;) {
    std::size_t start = i;
    while (i < count && texels[i] == texels[start]) ++i;
    // A run takes two words, so it pays from three texels on. A A A A B C becomes IsRun | 4, A, 2,
    // B, C: shorter runs join the plain texels until three equal ones follow.
    if (i - start >= 3) {
      packed.insert(packed.end(), {IsRun | static_cast<uint32_t>(i - start), texels[start]});
      continue;
    }
    while (i < count && !(i + 2 < count && texels[i] == texels[i + 1] && texels[i] == texels[i + 2])) ++i;
    packed.push_back(static_cast<uint32_t>(i - start));
    packed.insert(packed.end(), &texels[start], &texels[start] + (i - start));
  }
  CacheHead head{source, HashBytes(packed.data(), 4 * packed.size())};
  std::string file(sizeof head + 4 * packed.size(), '\0');
  std::memcpy(file.data(), &head, sizeof head);
  std::memcpy(file.data() + sizeof head, packed.data(), 4 * packed.size());
  return file;
}

bool SpriteCache::Write(const std::string& path, const std::string& file) {
  constexpr std::uintmax_t ForSavedGames = 32 << 20;
  std::error_code ignored;  // then it answers the largest number
  const auto room = std::filesystem::space(Assets::CacheFolder(), ignored).available;
  // True also if nothing was written because 32 MiB or less are left. If the room can't be told,
  // the file is tried anyway.
  return room <= ForSavedGames || WriteFile(path, file);
}

bool SpriteCache::Clear() {
  if constexpr (Page::IsHere) return false;  // it lies in memory there
  std::error_code error;
  // After an error remove_all answers the largest number, so the count alone would look like
  // success.
  return std::filesystem::remove_all(FolderOfSprites(), error) > 0 && !error;
}

}  // namespace engine
