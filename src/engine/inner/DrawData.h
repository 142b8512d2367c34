#pragma once

#include <cstring>
#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/inner/Atlas.h"

// What a draw list gathers and the painter shows. Only for these two and for text.

namespace engine {

class RenderTarget;

struct PackedColor {
  uint8_t R = 255, G = 255, B = 255, A = 255;
};
PackedColor Pack(const Color& color);

// How a quad's corner is coloured, in the eight bytes that the shader gets.
struct PackedLook {
  PackedColor Tint;
  uint8_t Page = 0;  // of the atlas, or SheetPage
  uint8_t Flash = 0, Grey = 0;
  uint8_t Edge = 0;  // of letters: the distance from the outline at which they end; 0 for pictures
};

inline uint16_t Between(uint16_t from, uint16_t to, float part) {
  return static_cast<uint16_t>(static_cast<float>(from) + static_cast<float>(to - from) * part + 0.5f);
}

// Cuts a picture's region; `from` and `to` are parts of its width and height.
inline Atlas::Region PartOf(const Atlas::Region& region, Vector2 from, Vector2 to) {
  Atlas::Region part = region;
  part.Left = Between(region.Left, region.Right, from.x);
  part.Right = Between(region.Left, region.Right, to.x);
  part.Bottom = Between(region.Bottom, region.Top, from.y);
  part.Top = Between(region.Bottom, region.Top, to.y);
  return part;
}

// Stands in place of a page for what fades as one picture. That is first painted on a sheet of its own; then
// one quad shows it on the screen. In place of texels the quad has the way, in whole pixels, from the screen
// to that sheet.
constexpr uint8_t SheetPage = 255;
constexpr int SheetOffset = 32768;  // added to that way

struct Vertex {
  Vector2 Place;  // in pixels from the lower left
  TexelPlace Texel;
  PackedLook Look;
};
static_assert(sizeof(Vertex) == 20);

// Straight bounds in pixels.
struct Bounds {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  bool Overlaps(const Bounds& o) const {
    return Left < o.Right && Right > o.Left && Bottom < o.Top && Top > o.Bottom;
  }
  bool IsInside(const Bounds& o) const {
    return Left >= o.Left && Right <= o.Right && Bottom >= o.Bottom && Top <= o.Top;
  }
  Bounds Within(const Bounds& o) const;
  bool operator==(const Bounds&) const = default;
};

// Cuts all that is drawn inside it to a sprite's shape, and to the mask around it.
struct ShapeMask {
  Matrix ToShape;  // from pixels to 0..1 in the shape
  Vector2 Pixels;  // how large it is on the screen
  Atlas::Region Region;
  bool Inverted = false;
  int Outer = -1;
};

// Quads that are drawn in one call: from its first to the next batch's.
struct Batch {
  int First = 0;
  int Mask = -1;
  bool IsCut = false;
  Bounds Cut;
  Vector2 Shift;  // on the sheet: from the screen to there
};

// All that is painted on the sheet in this frame, in rows from below.
struct FadeSheet {
  std::vector<Vertex> Vertices;
  std::vector<Batch> Batches;
  Vector2 Size;  // the largest that is allowed
  float RowWidth = 0, RowBottom = 0, RowTop = 0;

  int QuadCount() const { return static_cast<int>(Vertices.size() / 4); }
  bool Reserve(Vector2 size, Vector2& place);  // false if there is no room left
  void Clear();
};

// From the space of a list to pixels. Scale and offset only: cameras can't be turned.
struct View {
  float Scale = 1;
  Vector2 Offset;

  Matrix ToPixels(const Matrix& place) const {
    return {place.xx * Scale, place.xy * Scale, place.x0 * Scale + Offset.x,
            place.yx * Scale, place.yy * Scale, place.y0 * Scale + Offset.y};
  }
};

// All batches for one picture: the screen or a render target.
struct Pass {
  std::shared_ptr<RenderTarget> Target;  // none: the screen
  Vector2 Size;                          // in pixels
  int FirstBatch = 0;
  Color Background{0, 0, 0, 1};  // premultiplied
};

struct DrawList::Parts {
  explicit Parts(Atlas& atlas) : SpriteAtlas(atlas) {}

  Atlas& SpriteAtlas;
  std::vector<Vertex> Vertices;  // four for each quad; those beyond QuadCount are left from earlier frames
  int QuadCount = 0;
  std::vector<Batch> Batches;
  std::vector<ShapeMask> Masks;
  std::vector<Pass> Passes;
  FadeSheet Sheet;

  // What applies to the next quad.
  engine::View View;
  Bounds Clip;
  int Mask = -1;
  struct MaskBefore {
    Bounds Clip;
    int Mask;
  };
  std::vector<MaskBefore> MaskStack;

  void Clear();
  int CountDrawCalls() const;
  void BeginPass(std::shared_ptr<RenderTarget> target, Vector2 size);
  // A plain rectangle. If it lies below everything else it becomes the background colour, which costs
  // nothing.
  void Fill(const Rect& pixels, Color color);
  // Everything up to the next call of either is drawn through this view, inside these bounds.
  void SetView(const engine::View& view, const Bounds& clip);
  void SetMask(const Bounds& clip, int mask);

  bool BeginFade();
  void EndFade(float alpha);

  // A quad whose opposite edges are parallel: the usual case. Corner and edges are in pixels.
  void AddPicture(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region, PackedLook look) {
    float left = corner.x + std::min(right.x, 0.0f) + std::min(up.x, 0.0f);
    float bottom = corner.y + std::min(right.y, 0.0f) + std::min(up.y, 0.0f);
    Bounds bounds{left, bottom, left + std::abs(right.x) + std::abs(up.x),
                  bottom + std::abs(right.y) + std::abs(up.y)};
    if (bounds.IsInside(Clip) && _takesWhole) {
      Write(corner, right, up, region, look);
    } else if (bounds.Overlaps(Clip)) {
      AddCutPicture(corner, right, up, region, look, bounds);
    }
  }
  // Any quad, in turn around it, with everything filled in.
  void AddQuad(const Vertex (&corners)[4]);
  // Packs a look. Most quads have the same look as the last one, so that is kept.
  PackedLook LookOf(const Look& look) {
    if (std::memcmp(&look, &_look, sizeof look) != 0) Remember(look);
    return _packedLook;
  }

private:
  void Remember(const Look& look);
  Bounds BoundsFrom(int quad) const;  // of all quads from there on, in whole pixels
  void MoveToSheet(Vector2 shift);
  void AddCutPicture(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region, PackedLook look,
                     const Bounds& bounds);
  // Begins a new batch unless the next quad can join the last one.
  void OpenBatch(bool cut);
  Vertex* NewQuad() {
    std::size_t first = 4 * static_cast<std::size_t>(QuadCount++);
    if (first + 4 > Vertices.size()) Grow();
    return &Vertices[first];
  }
  void Write(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region, PackedLook look) {
    look.Page = region.Page;
    Vertex* corners = NewQuad();
    corners[0] = {corner, {region.Left, region.Bottom}, look};
    corners[1] = {corner + right, {region.Right, region.Bottom}, look};
    corners[2] = {corner + right + up, {region.Right, region.Top}, look};
    corners[3] = {corner + up, {region.Left, region.Top}, look};
  }
  void Grow();

  int _fadesFrom = -1;         // the first quad of what fades as one; -1: nothing
  std::size_t _fadeBatch = 0;  // the last one before it
  bool _takesWhole = false;    // the last batch suits quads that lie wholly inside the bounds

  Look _look;
  PackedLook _packedLook;
};

}  // namespace engine
