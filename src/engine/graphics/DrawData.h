#pragma once

#include <vector>

#include "engine/graphics/Atlas.h"
#include "engine/graphics/DrawList.h"

// What a draw list gathers and the painter shows. Only for these two and for text.

namespace engine {

class RenderTarget;

struct PackedColor {
  uint8_t R = 255, G = 255, B = 255, A = 255;
};
PackedColor Pack(const Color& color);

struct Vertex {
  float X, Y;     // pixels from the lower left
  uint16_t U, V;  // in the atlas' units
  PackedColor Tint;
  uint8_t Page;
  uint8_t Flash, Grey;
  uint8_t Edge;  // of letters: the distance from the outline at which they end; 0 for pictures
};
static_assert(sizeof(Vertex) == 20);

// Straight bounds in pixels.
struct Bounds {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  bool IsEmpty() const { return Left >= Right || Bottom >= Top; }
  Bounds Within(const Bounds& o) const;
};

// What cuts all that it holds to a sprite's shape, and to that of the one around.
struct ShapeMask {
  Matrix ToShape;  // from pixels to 0..1 in the shape
  Vector2 Pixels;  // how large it is on the screen
  Atlas::Region Region;
  bool Inverted = false;
  int Outer = -1;
};

// Quads that are drawn in one call.
struct Batch {
  int First = 0, Count = 0;
  int Mask = -1;
  bool IsCut = false;
  Bounds Cut;
};

// All batches for one picture: the screen or a render target.
struct Pass {
  std::shared_ptr<RenderTarget> Target;  // none: the screen
  Vector2 Size;                          // in pixels
  int FirstBatch = 0;
};

struct DrawList::Parts {
  explicit Parts(Atlas& atlas) : SpriteAtlas(atlas) {}

  Atlas& SpriteAtlas;
  std::vector<Vertex> Vertices;  // four for each quad; those beyond QuadCount are left from earlier frames
  int QuadCount = 0;
  std::vector<Batch> Batches;
  std::vector<ShapeMask> Masks;
  std::vector<Pass> Passes;

  // The space of the list: from the caller's world to pixels.
  Matrix View;
  float DesignScale = 1;  // pixels for a design pixel that nobody scales

  // What applies to the next quad.
  Bounds Clip;
  int Mask = -1;
  struct MaskBefore {
    Bounds Clip;
    int Mask;
  };
  std::vector<MaskBefore> MaskStack;

  void Clear();
  void BeginPass(std::shared_ptr<RenderTarget> target, Vector2 size);
  // Everything up to the next call of either is drawn through this view, inside these bounds.
  void SetView(const Matrix& view, const Bounds& clip);

  // A quad whose opposite edges are parallel: the usual case. Corner and edges are in pixels.
  void AddPicture(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region, Vertex look);
  // Any quad, in turn around it, with everything filled in.
  void AddQuad(const Vertex (&corners)[4]);

private:
  Vertex* NewQuad(bool cut);
  void Grow();
};

Vertex MakeLook(const Look& look);

}  // namespace engine
