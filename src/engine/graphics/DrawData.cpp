/*
 * Collects quads, four vertices each, in the order they are added, and groups neighbours that
 * share a mask and bounds into batches. A pass has to be begun before the first quad, since new
 * quads join the last batch. SetView then gives the view and the bounds, and AddPicture or AddQuad
 * drops what lies outside of them. Straight pictures are cut right here; anything else that sticks
 * out carries the bounds along in its batch.
 */
#include "engine/graphics/DrawData.h"

namespace engine {

namespace {

uint8_t ToByte(float part) {
  return static_cast<uint8_t>(Clamp01(part) * 255 + 0.5f);
}

// Also works downward, for regions whose ends are swapped: from 100 to 50 at 0.5 gives 75.
uint16_t Between(uint16_t from, uint16_t to, float part) {
  return static_cast<uint16_t>(from + (to - from) * part + 0.5f);
}

// The part, 0 to 1, of a way from `start` along `way` that lies between two bounds.
void CutWay(float start, float way, float low, float high, float& from, float& to) {
  // An edge without length leaves `from` and `to` as the caller set them.
  if (way == 0) return;
  // Going backward, the high bound is met first: from 10 along -20 between 0 and 5 gives 0.25 to
  // 0.5.
  float first = ((way > 0 ? low : high) - start) / way, last = ((way > 0 ? high : low) - start) / way;
  from = std::max(0.0f, first);
  to = std::min(1.0f, last);
}

}  // namespace

PackedColor Pack(const Color& color) {
  return {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
}

// Place, atlas position and page stay 0 here and are filled in for each quad.
Vertex MakeLook(const Look& look) {
  return {0, 0, 0, 0, Pack(look.Tint), 0, ToByte(look.Flash), ToByte(look.Grey), 0};
}

// Bounds that don't meet come out reversed, which IsEmpty() reports as empty.
Bounds Bounds::Within(const Bounds& o) const {
  return {std::max(Left, o.Left), std::max(Bottom, o.Bottom), std::min(Right, o.Right), std::min(Top, o.Top)};
}

// Vertices keep their memory for the next frame; only the count goes back to 0.
void DrawList::Parts::Clear() {
  QuadCount = 0;
  Batches.clear();
  Masks.clear();
  Passes.clear();
  MaskStack.clear();
}

// Each pass starts with a batch of its own, so no batch reaches across two targets.
void DrawList::Parts::BeginPass(std::shared_ptr<RenderTarget> target, Vector2 size) {
  Passes.push_back({std::move(target), size, static_cast<int>(Batches.size())});
  Batches.push_back({QuadCount});
}

// Open masks end here, but their entries in Masks stay: batches refer to them by index.
void DrawList::Parts::SetView(const Matrix& view, const Bounds& clip) {
  View = view;
  Clip = clip;
  Mask = -1;
  MaskStack.clear();
}

// Moves the vertices, so a pointer from NewQuad holds only until the next call of it.
void DrawList::Parts::Grow() {
  Vertices.resize(std::max<std::size_t>(4096, Vertices.size() * 2));
}

Vertex* DrawList::Parts::NewQuad(bool cut) {
  Batch* batch = &Batches.back();
  bool fits = batch->Mask == Mask && batch->IsCut == cut &&
              (!cut || (batch->Cut.Left == Clip.Left && batch->Cut.Bottom == Clip.Bottom &&
                        batch->Cut.Right == Clip.Right && batch->Cut.Top == Clip.Top));
  if (!fits) {
    // An empty batch is filled in again instead of being left behind, so the FirstBatch of a fresh
    // pass stays right.
    if (batch->Count > 0) batch = &Batches.emplace_back();
    *batch = {QuadCount, 0, Mask, cut, Clip};
  }
  ++batch->Count;
  std::size_t first = 4 * static_cast<std::size_t>(QuadCount++);
  if (first + 4 > Vertices.size()) Grow();
  return &Vertices[first];
}

void DrawList::Parts::AddPicture(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region,
                                 Vertex look) {
  // Edges may point left or down: a corner at x = 30 with an edge of -10 covers 20 to 30.
  float left = corner.x + std::min(right.x, 0.0f) + std::min(up.x, 0.0f);
  float bottom = corner.y + std::min(right.y, 0.0f) + std::min(up.y, 0.0f);
  float rightmost = left + std::abs(right.x) + std::abs(up.x),
        top = bottom + std::abs(right.y) + std::abs(up.y);
  if (left >= Clip.Right || rightmost <= Clip.Left || bottom >= Clip.Top || top <= Clip.Bottom) return;

  Atlas::Region part = region;
  bool cut = left < Clip.Left || rightmost > Clip.Right || bottom < Clip.Bottom || top > Clip.Top;
  if (cut && right.y == 0 && up.x == 0) {
    // What stands straight is cut here, so that the call needs no bounds of its own.
    float x0 = 0, x1 = 1, y0 = 0, y1 = 1;
    // From -10 over 40 pixels, with bounds at 0 and 20, the parts are 0.25 and 0.75: the picture
    // then starts at 0, is 20 wide and shows the middle half of its region.
    CutWay(corner.x, right.x, Clip.Left, Clip.Right, x0, x1);
    CutWay(corner.y, up.y, Clip.Bottom, Clip.Top, y0, y1);
    if (x0 >= x1 || y0 >= y1) return;
    part.Left = Between(region.Left, region.Right, x0);
    part.Right = Between(region.Left, region.Right, x1);
    part.Bottom = Between(region.Bottom, region.Top, y0);
    part.Top = Between(region.Bottom, region.Top, y1);
    corner = {corner.x + right.x * x0, corner.y + up.y * y0};
    right.x *= x1 - x0;
    up.y *= y1 - y0;
    cut = false;
  }
  Vertex* vertex = NewQuad(cut);
  look.Page = region.Page;
  auto set = [&](Vector2 place, uint16_t u, uint16_t v) {
    look.X = place.x;
    look.Y = place.y;
    look.U = u;
    look.V = v;
    *vertex++ = look;
  };
  set(corner, part.Left, part.Bottom);
  set(corner + right, part.Right, part.Bottom);
  set(corner + right + up, part.Right, part.Top);
  set(corner + up, part.Left, part.Top);
}

void DrawList::Parts::AddQuad(const Vertex (&corners)[4]) {
  Bounds bounds{corners[0].X, corners[0].Y, corners[0].X, corners[0].Y};
  for (const Vertex& corner : corners) {
    bounds = {std::min(bounds.Left, corner.X), std::min(bounds.Bottom, corner.Y),
              std::max(bounds.Right, corner.X), std::max(bounds.Top, corner.Y)};
  }
  if (bounds.Within(Clip).IsEmpty()) return;
  bool cut = bounds.Left < Clip.Left || bounds.Right > Clip.Right || bounds.Bottom < Clip.Bottom ||
             bounds.Top > Clip.Top;
  // The corners go in as they are, even when they stick out; the bounds in the batch do the
  // cutting.
  std::copy_n(corners, 4, NewQuad(cut));
}

}  // namespace engine
