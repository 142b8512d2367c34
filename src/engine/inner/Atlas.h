#pragma once

#include <chrono>
#include <cstdint>
#include <vector>

#include "engine/inner/SpriteTexels.h"

// One texture for all sprites, and how they are packed into it.

namespace engine {

// Places rectangles on equal pages, each as low as possible on top of earlier ones. They pack closest if tall
// ones are added first.
class SkylinePacker {
public:
  SkylinePacker(int width, int height) : _width(width), _height(height) {}
  struct Place {
    int X = 0, Y = 0, Page = 0;
  };
  // False if it fits on none of the pages so far.
  bool Add(int width, int height, Place& place);
  // Adds a page if all others are full.
  Place Add(int width, int height);
  int PageCount() const { return static_cast<int>(_pages.size()); }

private:
  // A range of columns in which the page is taken up to Y. A page's ledges cover its width, from the left.
  struct Ledge {
    int X, Y, Width;
  };
  using Skyline = std::vector<Ledge>;

  bool FindPlace(const Skyline& skyline, int width, int height, Place& place) const;
  static void Cover(Skyline& skyline, int x, int width, int end);

  int _width, _height;
  std::vector<Skyline> _pages;
};

// A point on a page, in the atlas' units.
struct TexelPlace {
  uint16_t U = 0, V = 0;
};

// The texture that holds all sprites which are shown: one array of equal pages, so that a draw call takes its
// pictures from any of them.
//
// While a frame is put together, Find tells where a sprite is, or notes that it is missing. LoadMissing then
// brings in what was noted; places may have changed after that, so the frame has to be put together again.
class Atlas {
public:
  static constexpr int PageWidth = 2048, LowPageHeight = 1040, HighPageHeight = 2048;
  static constexpr float Unit = 32;  // parts of a texel in which places are told
  static constexpr int LargestPicture = PageWidth - 2 * SpriteTexels::Margin;
  static constexpr uint32_t KeepFrames = 3600;  // a sprite that isn't shown for so long gives up its place

  struct Region {
    uint16_t Left = 0, Top = 0, Right = 0, Bottom = 0;  // in units
    uint8_t Page = 0;
    bool IsThere = false;
    uint32_t LastUse = 0;
    // The largest size on the screen, in pixels, at which the stored picture is sharp. Squared, since squared
    // lengths are quicker to compare. A picture that is only stretched one way isn't drawn anew.
    Vector2 SharpUpTo;
  };

  Atlas();
  ~Atlas();
  Atlas(const Atlas&) = delete;
  Atlas& operator=(const Atlas&) = delete;

  // `right` and `up`: the edges of the whole sprite as it is to be drawn, in pixels of the screen.
  const Region* Find(const Sprite& sprite, Vector2 right, Vector2 up) {
    auto id = static_cast<std::size_t>(sprite.Id);
    if (id < _regions.size()) {
      Region& region = _regions[id];
      region.LastUse = _frame;
      bool isTooSmall = right.LengthSquared() > region.SharpUpTo.x && up.LengthSquared() > region.SharpUpTo.y;
      if (region.IsThere && (!isTooSmall || _framesToSettle > 0)) return &region;
    }
    return Miss(sprite, std::min(right.Length() / sprite.Size.x, up.Length() / sprite.Size.y));
  }
  // The same for one that is drawn in parts; `scale`: pixels on the screen for one of the design.
  const Region* Find(const Sprite& sprite, float scale) {
    return Find(sprite, {scale * sprite.Size.x, 0}, {0, scale * sprite.Size.y});
  }
  // Draws sprites that will soon be wanted, on another thread.
  void Prepare(const std::vector<const Sprite*>& sprites);
  const Region& Plain() const { return _plain; }  // white all over

  // `designScale`: pixels of the screen for a design pixel where nothing is scaled.
  void BeginFrame(float designScale);
  bool LoadMissing();  // true if there was any
  // In a browser's page helpers draw what is missing, and each frame brings in only a part of it, by
  // LoadMore. Until all is there, the frame can't be shown.
  bool AwaitsMissing();
  bool LoadMore();  // true once nothing is left
  bool IsWaiting() const { return _isWaiting || !_arriving.empty(); }

  unsigned Texture() const { return _texture; }
  int PageCount() const { return _pageCount; }
  int PageHeight() const { return _pageHeight; }

private:
  using Clock = std::chrono::steady_clock;
  struct Missing {
    const engine::Sprite* Sprite;
    float Scale;
  };

  const Region* Miss(const Sprite& sprite, float scale);
  SpriteOrder OrderFor(const Missing& missing, Vector2& sharpUpTo) const;
  bool IsInUse(const Region& region) const { return region.IsThere && _frame - region.LastUse < KeepFrames; }
  void DrawNext();
  // Copies rows of a picture until the time `end`; true once all are there.
  bool Put(Region& region, const SpriteTexels& texels, SkylinePacker::Place place, Clock::time_point end);
  // Places for new sprites. A large one, such as the next map, takes that of one that isn't shown now. If
  // they don't fit any more, everything is packed anew: without what wasn't shown for a while, on as few
  // pages as the rest needs.
  using Places = std::vector<SkylinePacker::Place>;
  Places MakeRoom(const std::vector<SpriteOrder>& orders);
  bool TakeOver(int width, int height, SkylinePacker::Place& place);
  Places Repack(const std::vector<SpriteOrder>& orders);
  void Move(unsigned from, Region& region, SkylinePacker::Place place);
  void GiveBackPages();

  std::vector<Region> _regions;  // by sprite
  std::vector<Missing> _missing;
  std::vector<SpriteOrder> _awaited;                                    // which no helper was asked for yet
  std::vector<std::pair<SpriteOrder, SkylinePacker::Place>> _arriving;  // these have their places already
  std::vector<SpriteTexels> _drawn;                                     // of the first of them
  int _level = 0, _row = 0;                                             // how far the first one is copied
  SkylinePacker _packer{PageWidth, LowPageHeight};
  Region _plain;
  uint32_t _frame = KeepFrames;
  float _designScale = 1;
  int _framesToSettle = 0;
  bool _isWaiting = false;
  unsigned _texture = 0;
  int _pageCount = 0, _pageHeight = LowPageHeight;  // high only where a picture needs it
};

}  // namespace engine
