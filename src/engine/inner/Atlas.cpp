/*
 * Keeps drawn sprites on the pages of one array texture and notes where each lies. Miss collects
 * the sprites to be drawn, with the scale they need; LoadMissing reserves places and queues them
 * in _arriving, from which LoadMore draws batches and copies them to the texture, over several
 * calls where time is short. Only then is a region marked as there. When neither the packer nor an
 * unused region has room, Repack builds a new texture and moves over what is still in use.
 * BeginFrame counts the frames and now and then gives pages back.
 */
#include "engine/inner/Atlas.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/inner/Page.h"

namespace engine {

namespace {

// A picture that is blown up further than this gets soft instead of filling the pages.
constexpr float LargestZoom = 3;
constexpr float Endless = std::numeric_limits<float>::infinity();

// White right through the margin and on every level, so that blending with neighbouring texels
// still gives white.
SpriteTexels WhiteTexels() {
  SpriteTexels white;
  white.Width = white.Height = SpriteTexels::Step;
  white.PaddedWidth = white.PaddedHeight = white.Width + 2 * SpriteTexels::Margin;
  for (int level = 0; level < SpriteTexels::Levels; ++level) {
    std::size_t side = static_cast<std::size_t>(white.PaddedWidth) >> level;
    white.Texels[static_cast<std::size_t>(level)].resize(side * side, 0xFFFFFFFF);
  }
  return white;
}

// Storage made this way can't grow or change its height, so Repack makes a new texture for that.
// It stays bound on return.
unsigned NewTexture(int pages, int height) {
  unsigned texture;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, SpriteTexels::Levels, GL_RGBA8, Atlas::PageWidth, height, pages);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return texture;
}

// What a sprite takes of its page, with its margin.
struct Area {
  // A region holds the sprite's edges without margin, in parts of 1/Unit texel; this goes back to
  // whole texels and adds the margin.
  int X, Y, Width, Height;

  explicit Area(const Atlas::Region& region)
      : X(Texel(region.Left) - SpriteTexels::Margin),
        Y(Texel(region.Top) - SpriteTexels::Margin),
        Width(SpriteTexels::Padded(Texel(region.Right) - Texel(region.Left))),
        Height(SpriteTexels::Padded(Texel(region.Bottom) - Texel(region.Top))) {}
  static int Texel(uint16_t place) { return static_cast<int>(place / Atlas::Unit); }
};

}  // namespace

SkylinePacker::Place SkylinePacker::Add(int width, int height) {
  Place place;
  if (!Add(width, height, place)) {
    // A new page is taken without a test, so the rectangle must not be larger than a page.
    _pages.push_back({{0, 0, _width}});
    place = {0, 0, PageCount() - 1};
    Cover(_pages.back(), 0, width, height);
  }
  return place;
}

bool SkylinePacker::Add(int width, int height, Place& place) {
  for (std::size_t page = 0; page < _pages.size(); ++page) {
    if (!FindPlace(_pages[page], width, height, place)) continue;
    place.Page = static_cast<int>(page);
    Cover(_pages[page], place.X, width, place.Y + height);
    return true;
  }
  return false;
}

// The lowest place; of equal ones that on the narrowest ledge, which leaves the wide ones to others.
bool SkylinePacker::FindPlace(const Skyline& skyline, int width, int height, Place& place) const {
  // One above the highest place allowed, so narrowest stays 0 if nothing fits: on a page of 100, a
  // height of 30 starts with 71, and 71 is refused while 70 is taken.
  int lowest = _height - height + 1, narrowest = 0;
  for (std::size_t first = 0; first < skyline.size() && skyline[first].X + width <= _width; ++first) {
    int y = 0;
    for (std::size_t i = first; i < skyline.size() && skyline[i].X < skyline[first].X + width; ++i) {
      y = std::max(y, skyline[i].Y);
    }
    if (y > lowest || (y == lowest && skyline[first].Width >= narrowest)) continue;
    lowest = y;
    narrowest = skyline[first].Width;
    place.X = skyline[first].X;
    place.Y = y;
  }
  return narrowest > 0;
}

// Expects x at the start of a ledge, as FindPlace and a new page give it. The ledges stay sorted
// and cover the whole width without gaps.
void SkylinePacker::Cover(Skyline& skyline, int x, int width, int end) {
  auto first = std::find_if(skyline.begin(), skyline.end(), [&](const Ledge& ledge) { return ledge.X == x; });
  auto last = first;
  while (last != skyline.end() && last->X + last->Width <= x + width) ++last;
  if (last != skyline.end()) {
    // Partly covered, it loses its left end: covered up to 15, a ledge from 10 with width 20
    // starts at 15 with width 15.
    last->Width -= x + width - last->X;
    last->X = x + width;
  }
  first = skyline.insert(skyline.erase(first, last), {x, end, width});
  // Neighbours at the same height are one.
  for (auto ledge = first == skyline.begin() ? first : first - 1; ledge + 1 != skyline.end();) {
    // After a merge it stays on the same ledge, which may equal its next neighbour too.
    if (ledge->Y == (ledge + 1)->Y) {
      ledge->Width += (ledge + 1)->Width;
      skyline.erase(ledge + 1);
    } else if (ledge->X >= x) {
      break;
    } else {
      ++ledge;
    }
  }
}

Atlas::Atlas() {
  // Packing nothing still makes the first page, with the white patch on it.
  Repack({});
}

Atlas::~Atlas() {
  glDeleteTextures(1, &_texture);
}

void Atlas::BeginFrame(float designScale) {
  if (_isWaiting && designScale == _designScale) return;   // it is still the same frame
  if (std::exchange(_isWaiting, false)) _missing.clear();  // what was awaited has another size by now
  ++_frame;
  // While a window is being resized its pictures are only stretched.
  if (designScale != _designScale) {
    _designScale = designScale;
    // Each further change starts the count again, so sprites lose their sharpness limit only after
    // the scale has held still for ten frames.
    _framesToSettle = _regions.empty() ? 0 : 10;
  } else if (_framesToSettle > 0 && --_framesToSettle == 0) {
    for (Region& region : _regions) region.SharpUpTo = {-1, -1};
  }
  // What is still arriving has its place on the pages as they are.
  if (_frame % KeepFrames == 0 && _arriving.empty()) GiveBackPages();
}

// One entry for each sprite, with the largest scale asked for. The result is null in every case,
// so a caller can pass it on as its own.
const Atlas::Region* Atlas::Miss(const Sprite& sprite, float scale) {
  auto id = static_cast<std::size_t>(sprite.Id);
  if (id >= _regions.size()) _regions.resize(id + 1);
  _regions[id].LastUse = _frame;
  auto known =
      std::find_if(_missing.begin(), _missing.end(), [&](const Missing& m) { return m.Sprite == &sprite; });
  if (known == _missing.end()) {
    _missing.push_back({&sprite, scale});
  } else {
    known->Scale = std::max(known->Scale, scale);
  }
  return nullptr;
}

SpriteOrder Atlas::OrderFor(const Missing& missing, Vector2& sharpUpTo) const {
  Vector2 size = missing.Sprite->Size;
  float largest = std::min(_designScale * LargestZoom, LargestPicture / std::max(size.x, size.y));
  float scale = _designScale;
  int zoom = 0;
  // A sprite that slowly grows on the screen gets some reserve, so that it isn't drawn again each time.
  for (; scale * 1.3f < missing.Scale && scale < largest; ++zoom) scale *= 1.5f;
  // At a design scale of 1 and an asked scale of 2 the loop goes 1, 1.5, 2.25, and the picture
  // does up to about 3.04. At the largest scale the limit is endless, since another order would
  // bring nothing sharper.
  float enough = scale < largest ? scale * 1.35f : Endless;
  sharpUpTo = {enough * enough * size.x * size.x, enough * enough * size.y * size.y};
  scale = std::min(scale, largest);
  auto texels = [&](float length) { return std::max(1, static_cast<int>(std::lround(length * scale))); };
  return {missing.Sprite, texels(size.x), texels(size.y), zoom};
}

void Atlas::Prepare(const std::vector<const Sprite*>& sprites) {
  // Reserves no places; the sprites are only drawn ahead at the plain design scale.
  std::vector<SpriteOrder> orders;
  Vector2 ignored;
  for (const Sprite* sprite : sprites) {
    auto id = static_cast<std::size_t>(sprite->Id);
    bool isThere = id < _regions.size() && _regions[id].IsThere;
    if (!isThere) orders.push_back(OrderFor({sprite, _designScale}, ignored));
  }
  DrawSpritesAhead(std::move(orders));
}

bool Atlas::AwaitsMissing() {
  if constexpr (!Page::IsHere) return false;
  _awaited.clear();
  Vector2 ignored;
  for (const Missing& missing : _missing) _awaited.push_back(OrderFor(missing, ignored));
  return _isWaiting = AwaitSprites(_awaited);
}

bool Atlas::LoadMissing() {
  if (_missing.empty()) return false;
  std::vector<SpriteOrder> orders;
  for (const Missing& missing : _missing) {
    Region& region = _regions[static_cast<std::size_t>(missing.Sprite->Id)];
    region.IsThere = false;  // its old place is free at the next packing
    orders.push_back(OrderFor(missing, region.SharpUpTo));
  }
  _missing.clear();
  // They pack closest with the tall ones first.
  std::sort(orders.begin(), orders.end(),
            [](const SpriteOrder& a, const SpriteOrder& b) { return a.Height > b.Height; });
  Places places = MakeRoom(orders);
  for (std::size_t i = 0; i < orders.size(); ++i) _arriving.emplace_back(orders[i], places[i]);
  LoadMore();
  return true;
}

bool Atlas::LoadMore() {
  if constexpr (Page::IsHere) {
    if (_isWaiting) {
      // First the awaited sprites, then LoadMissing, which queues them and calls this method again
      // with the flag off.
      _isWaiting = AwaitSprites(_awaited) || Page::IsDrawingUrgent();
      if (!_isWaiting) LoadMissing();
      return !IsWaiting();
    }
  }
  // In a page 8 ms at a time, so that frames go on; elsewhere the whole queue in one call.
  const auto end = Page::IsHere ? Clock::now() + std::chrono::milliseconds(8) : Clock::time_point::max();
  while (!_arriving.empty() && Clock::now() < end) {
    if (_drawn.empty()) DrawNext();
    std::size_t done = 0;
    for (; done < _drawn.size(); ++done) {
      const auto& [order, place] = _arriving[done];
      // Out of time: the sprite stays first in both lists, and at the next call Put goes on where
      // it stopped.
      if (!Put(_regions[static_cast<std::size_t>(order.Sprite->Id)], _drawn[done], place, end)) break;
    }
    // _drawn matches the front of _arriving, so both lose equally many.
    _drawn.erase(_drawn.begin(), _drawn.begin() + static_cast<std::ptrdiff_t>(done));
    _arriving.erase(_arriving.begin(), _arriving.begin() + static_cast<std::ptrdiff_t>(done));
  }
  return _arriving.empty();
}

// Not all at once: a scene's sprites take much memory until they have reached their texture.
void Atlas::DrawNext() {
  constexpr int MostTexels = Page::IsHere ? 100'000 : 700'000;
  std::vector<SpriteOrder> orders;
  for (int sum = 0; orders.size() < _arriving.size(); orders.push_back(_arriving[orders.size()].first)) {
    const SpriteOrder& next = _arriving[orders.size()].first;
    sum += next.Width * next.Height;
    // The first one is taken whatever its size, or the queue would never move on. With a limit of
    // 100'000, of three pictures of 200 x 200 two are taken.
    if (sum > MostTexels && !orders.empty()) break;
  }
  _drawn = DrawSprites(orders);
}

Atlas::Places Atlas::MakeRoom(const std::vector<SpriteOrder>& orders) {
  // Tried on a copy: if one order finds no room, all places found so far are dropped and Repack
  // gives new ones.
  SkylinePacker packer = _packer;
  Places places;
  for (const SpriteOrder& order : orders) {
    int width = SpriteTexels::Padded(order.Width), height = SpriteTexels::Padded(order.Height);
    SkylinePacker::Place place;
    if (!packer.Add(width, height, place) && !TakeOver(width, height, place)) return Repack(orders);
    places.push_back(place);
  }
  _packer = std::move(packer);
  return places;
}

bool Atlas::TakeOver(int width, int height, SkylinePacker::Place& place) {
  // Only for large pictures, from a tenth of a low page on. The place stays covered in the packer,
  // so nothing else lands on it.
  constexpr int Large = PageWidth * LowPageHeight / 10;
  for (Region& region : _regions) {
    if (width * height < Large || !region.IsThere || region.LastUse == _frame) continue;
    Area area(region);
    if (area.Width < width || area.Height < height) continue;
    region.IsThere = false;
    place = {area.X, area.Y, region.Page};
    return true;
  }
  return false;
}

// Can stop between pieces: _level and _row remember how far it got, so the next call must bring
// the same sprite. The region is filled in last, so it never counts as there when half copied.
bool Atlas::Put(Region& region, const SpriteTexels& texels, SkylinePacker::Place place,
                Clock::time_point end) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, _texture);
  // In pieces that fit into what a browser has ready for such copies: a larger one would need new memory.
  constexpr int MostTexels = 1 << 17;
  for (; _level < SpriteTexels::Levels; ++_level, _row = 0) {
    const int width = texels.PaddedWidth >> _level, height = texels.PaddedHeight >> _level;
    const uint32_t* texel = texels.Texels[static_cast<std::size_t>(_level)].data();
    while (_row < height) {
      if (Clock::now() >= end) return false;
      // At a width of 1000 that is 131 rows at a time, and never less than one.
      const int count = std::min(std::max(MostTexels / width, 1), height - _row);
      glTexSubImage3D(GL_TEXTURE_2D_ARRAY, _level, place.X >> _level, (place.Y >> _level) + _row, place.Page,
                      width, count, 1, GL_RGBA, GL_UNSIGNED_BYTE, texel + _row * width);
      _row += count;
    }
  }
  _level = 0;

  auto units = [](int texel) { return static_cast<uint16_t>(texel * Unit); };
  region.Left = units(place.X + SpriteTexels::Margin);
  region.Top = units(place.Y + SpriteTexels::Margin);
  region.Right = units(place.X + SpriteTexels::Margin + texels.Width);
  region.Bottom = units(place.Y + SpriteTexels::Margin + texels.Height);
  region.Page = static_cast<uint8_t>(place.Page);
  region.IsThere = true;
  return true;
}

Atlas::Places Atlas::Repack(const std::vector<SpriteOrder>& orders) {
  struct Item {
    Region* Moved;  // none: a new one
    std::size_t Order;
    int Width, Height;
  };
  std::vector<Item> items;
  for (Region& region : _regions) {
    if (IsInUse(region)) {
      Area area(region);
      items.push_back({&region, 0, area.Width, area.Height});
    } else if (region.IsThere) {
      // Places of sprites out of use are forgotten here, which frees their room.
      region = {};
    }
  }
  for (std::size_t i = 0; i < orders.size(); ++i) {
    items.push_back(
        {nullptr, i, SpriteTexels::Padded(orders[i].Width), SpriteTexels::Padded(orders[i].Height)});
  }

  std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.Height > b.Height; });
  // All pages have one height, so the tallest item decides.
  _pageHeight = !items.empty() && items.front().Height > LowPageHeight ? HighPageHeight : LowPageHeight;
  _packer = SkylinePacker(PageWidth, _pageHeight);
  const SpriteTexels white = WhiteTexels();
  // The first in an empty packer, so the white patch lies in the corner of page 0.
  SkylinePacker::Place whitePlace = _packer.Add(white.PaddedWidth, white.PaddedHeight);

  Places all, ofOrders(orders.size());
  for (const Item& item : items) all.push_back(_packer.Add(item.Width, item.Height));

  unsigned old = _texture, reader = 0;
  bool movesAny = std::any_of(items.begin(), items.end(), [](const Item& item) { return item.Moved; });
  if (!movesAny) {
    glDeleteTextures(1, &old);  // two of them at once would take much memory
    old = 0;
  }

  _pageCount = _packer.PageCount();
  _texture = NewTexture(_pageCount, _pageHeight);
  // Also binds the new texture, into which Move copies.
  Put(_plain, white, whitePlace, Clock::time_point::max());

  glGenFramebuffers(1, &reader);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
  for (std::size_t i = 0; i < items.size(); ++i) {
    if (items[i].Moved) {
      Move(old, *items[i].Moved, all[i]);
    } else {
      ofOrders[items[i].Order] = all[i];
    }
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  glDeleteFramebuffers(1, &reader);
  // OpenGL ignores the name 0, if the old one is gone already.
  glDeleteTextures(1, &old);
  return ofOrders;
}

// Copies a sprite from the texture before, within the graphics memory.
void Atlas::Move(unsigned from, Region& region, SkylinePacker::Place place) {
  Area area(region);
  for (int level = 0; level < SpriteTexels::Levels; ++level) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, from, level, region.Page);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, place.X >> level, place.Y >> level, place.Page,
                        area.X >> level, area.Y >> level, area.Width >> level, area.Height >> level);
  }
  // Edges shift by whole texels: from X 100 to 40 both go back by 60 * Unit. SharpUpTo stays, as
  // the pixels are the same.
  auto moved = [](uint16_t at, int way) { return static_cast<uint16_t>(at + way * Unit); };
  region.Left = moved(region.Left, place.X - area.X);
  region.Right = moved(region.Right, place.X - area.X);
  region.Top = moved(region.Top, place.Y - area.Y);
  region.Bottom = moved(region.Bottom, place.Y - area.Y);
  region.Page = static_cast<uint8_t>(place.Page);
}

// Only if they really fit on fewer: packing anew copies the whole texture.
void Atlas::GiveBackPages() {
  if (_pageCount < 2) return;
  std::vector<Area> areas;
  for (const Region& region : _regions) {
    if (IsInUse(region)) areas.emplace_back(region);
  }
  // Tall ones first, as in Repack, so that the trial is a fair guess at the real packing.
  std::sort(areas.begin(), areas.end(), [](const Area& a, const Area& b) { return a.Height > b.Height; });
  SkylinePacker trial(PageWidth, _pageHeight);
  for (const Area& area : areas) trial.Add(area.Width, area.Height);
  if (trial.PageCount() < _pageCount) Repack({});
}

}  // namespace engine
