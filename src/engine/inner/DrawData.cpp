/*
 * Gathers the quads of a frame in passes and batches, so that few draw calls are needed. A batch
 * runs from its First to that of the next one, so quads are added at the end. SetView and SetMask
 * set what holds for the quads that follow; OpenBatch compares it with the last batch and goes on
 * with that or begins another. EndFade moves the quads added since BeginFade to the sheet and puts
 * a single one in their place.
 */
#include "engine/inner/DrawData.h"

namespace engine {

namespace {

uint8_t ToByte(float part) {
  return static_cast<uint8_t>(Clamp01(part) * 255 + 0.5f);
}

// The part, 0 to 1, of a way from `start` along `way` that lies between two bounds.
void CutWay(float start, float way, float low, float high, float& from, float& to) {
  if (way == 0) return;
  // A way that runs backwards meets the high bound first. From 10 along 40 with bounds 20 and 30
  // this gives 0.25 and 0.5. Where nothing lies between the bounds, `from` isn't below `to`.
  float first = ((way > 0 ? low : high) - start) / way, last = ((way > 0 ? high : low) - start) / way;
  from = std::max(0.0f, first);
  to = std::min(1.0f, last);
}

}  // namespace

PackedColor Pack(const Color& color) {
  return {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
}

void DrawList::Parts::Remember(const Look& look) {
  _look = look;
  _packedLook = {Pack(look.Tint), 0, ToByte(look.Flash), ToByte(look.Grey), 0};
}

Bounds Bounds::Within(const Bounds& o) const {
  return {std::max(Left, o.Left), std::max(Bottom, o.Bottom), std::min(Right, o.Right), std::min(Top, o.Top)};
}

void DrawList::Parts::Clear() {
  // The vertices stay, to be written over; QuadCount tells how many of them count.
  QuadCount = 0;
  Batches.clear();
  Masks.clear();
  Passes.clear();
  MaskStack.clear();
  Sheet.Clear();
}

int DrawList::Parts::CountDrawCalls() const {
  int calls = static_cast<int>(Sheet.Batches.size());
  for (std::size_t i = 0; i < Batches.size(); ++i) {
    int end = i + 1 < Batches.size() ? Batches[i + 1].First : QuadCount;
    if (end > Batches[i].First) ++calls;
  }
  return calls;
}

void DrawList::Parts::BeginPass(std::shared_ptr<RenderTarget> target, Vector2 size) {
  Color background{0, 0, 0, target ? 0.0f : 1.0f};
  Passes.push_back({std::move(target), size, static_cast<int>(Batches.size()), background});
  // As wide as the widest pass and twice as high as the highest, up to 4096: passes 1080 and 1440
  // high give 2880.
  Sheet.Size = {std::max(Sheet.Size.x, size.x), std::min(std::max(Sheet.Size.y, 2 * size.y), 4096.0f)};
  // A pass gets a batch of its own even if it stays empty, so that it doesn't go on with one of
  // the pass before.
  Batches.push_back({QuadCount});
  _takesWhole = false;
}

void DrawList::Parts::Fill(const Rect& pixels, Color color) {
  Pass& pass = Passes.back();
  bool isLowest = Batches[static_cast<std::size_t>(pass.FirstBatch)].First == QuadCount;
  Bounds bounds{pixels.x, pixels.y, pixels.Right(), pixels.Top()};
  SetView({}, bounds);
  // Where nothing is drawn yet and the whole pass is covered, the background does without a quad.
  // With an alpha of 0.5 over an opaque one, alpha stays 0.5 + 1 * 0.5 = 1.
  if (isLowest && Bounds{0, 0, pass.Size.x, pass.Size.y}.IsInside(bounds)) {
    float rest = 1 - color.a;
    pass.Background = {color.r * color.a, color.g * color.a, color.b * color.a,
                       color.a + pass.Background.a * rest};
  } else {
    AddPicture({pixels.x, pixels.y}, {pixels.width, 0}, {0, pixels.height}, SpriteAtlas.Plain(),
               LookOf({color}));
  }
}

void DrawList::Parts::SetView(const engine::View& view, const Bounds& clip) {
  View = view;
  MaskStack.clear();
  SetMask(clip, -1);
}

void DrawList::Parts::SetMask(const Bounds& clip, int mask) {
  Clip = clip;
  Mask = mask;
  _takesWhole = false;
}

void DrawList::Parts::Grow() {
  Vertices.resize(std::max<std::size_t>(4096, Vertices.size() * 2));
}

void DrawList::Parts::OpenBatch(bool cut) {
  Batch* batch = &Batches.back();
  // The clip matters just for quads that stick out of it, so uncut ones share a call across
  // different clips.
  bool fits = batch->Mask == Mask && batch->IsCut == cut && (!cut || batch->Cut == Clip);
  if (!fits) {
    // An empty batch is overwritten instead, which keeps the pass's FirstBatch right.
    if (batch->First < QuadCount) batch = &Batches.emplace_back();
    *batch = {QuadCount, Mask, cut, Clip};
  }
  _takesWhole = !cut;
}

void DrawList::Parts::AddCutPicture(Vector2 corner, Vector2 right, Vector2 up, const Atlas::Region& region,
                                    PackedLook look, const Bounds& bounds) {
  Atlas::Region part = region;
  bool cut = !bounds.IsInside(Clip);
  if (cut && right.y == 0 && up.x == 0) {
    // What stands straight is cut here, so that the call needs no bounds of its own.
    float x0 = 0, x1 = 1, y0 = 0, y1 = 1;
    CutWay(corner.x, right.x, Clip.Left, Clip.Right, x0, x1);
    CutWay(corner.y, up.y, Clip.Bottom, Clip.Top, y0, y1);
    if (x0 >= x1 || y0 >= y1) return;
    part = PartOf(region, {x0, y0}, {x1, y1});
    // This needs the full edges, so it comes before they are shortened. A width of 100 from 0,
    // with a clip from 20 to 70, gives a corner at 20 and a width of 50.
    corner = {corner.x + right.x * x0, corner.y + up.y * y0};
    right.x *= x1 - x0;
    up.y *= y1 - y0;
    cut = false;
  }

  OpenBatch(cut);
  Write(corner, right, up, part, look);
}

void DrawList::Parts::AddQuad(const Vertex (&corners)[4]) {
  Bounds bounds{corners[0].Place.x, corners[0].Place.y, corners[0].Place.x, corners[0].Place.y};
  for (const Vertex& corner : corners) {
    bounds = {std::min(bounds.Left, corner.Place.x), std::min(bounds.Bottom, corner.Place.y),
              std::max(bounds.Right, corner.Place.x), std::max(bounds.Top, corner.Place.y)};
  }
  if (!bounds.Overlaps(Clip)) return;
  // This comes before NewQuad, because a new batch starts at the present QuadCount.
  OpenBatch(!bounds.IsInside(Clip));
  std::copy_n(corners, 4, NewQuad());
}

// Fading ---------------------------------------------------------------------------------------------------

void FadeSheet::Clear() {
  Vertices.clear();
  Batches.clear();
  Size = {};
  RowWidth = RowBottom = RowTop = 0;
}

bool FadeSheet::Reserve(Vector2 size, Vector2& place) {
  // A row is as high as its first piece. On a sheet 1000 wide, pieces of 600 x 100, 300 x 80 and
  // 200 x 50 go to (0, 0), (600, 0) and (0, 100).
  const bool isNewRow = RowWidth + size.x > Size.x || size.y > RowTop - RowBottom;
  const float bottom = isNewRow ? RowTop : RowBottom;
  if (!(size.x > 0 && size.y > 0) || size.x > Size.x || bottom + size.y > Size.y) return false;
  if (isNewRow) {
    RowBottom = RowTop;
    RowTop += size.y;
    RowWidth = 0;
  }
  place = {RowWidth, RowBottom};
  RowWidth += size.x;
  return true;
}

bool DrawList::Parts::BeginFade() {
  // A fade within another isn't begun; an EndFade for it would end the outer one.
  if (_fadesFrom >= 0) return false;
  _fadesFrom = QuadCount;
  _fadeBatch = Batches.size() - 1;
  return true;
}

void DrawList::Parts::EndFade(float alpha) {
  const int first = std::exchange(_fadesFrom, -1), count = QuadCount - first;
  if (count == 0) return;
  // Quads outside the clip give an area without a positive size. Reserve refuses that, and they
  // fade one by one.
  const Bounds area = BoundsFrom(first);
  Vector2 place;
  // A single quad has nothing that could shine through; where the sheet is full each part fades by itself.
  if (count == 1 || !Sheet.Reserve({area.Right - area.Left, area.Top - area.Bottom}, place)) {
    for (auto i = 4 * static_cast<std::size_t>(first); i < 4 * static_cast<std::size_t>(QuadCount); ++i) {
      uint8_t& part = Vertices[i].Look.Tint.A;
      part = static_cast<uint8_t>(static_cast<float>(part) * alpha + 0.5f);
    }
    return;
  }

  const Vector2 shift = place - Vector2{area.Left, area.Bottom};
  _fadesFrom = first;
  MoveToSheet(shift);
  _fadesFrom = -1;

  // The shift can be negative, as -500 for an area at 500 that goes to 0. SheetOffset is added so
  // that it fits into unsigned numbers.
  const TexelPlace way{static_cast<uint16_t>(shift.x + SheetOffset),
                       static_cast<uint16_t>(shift.y + SheetOffset)};
  const PackedLook look{Pack({1, 1, 1, alpha}), SheetPage};
  const int mask = std::exchange(Mask, -1);  // the parts are cut by the mask already
  _takesWhole = false;
  AddQuad({{{area.Left, area.Bottom}, way, look},
           {{area.Right, area.Bottom}, way, look},
           {{area.Right, area.Top}, way, look},
           {{area.Left, area.Top}, way, look}});
  Mask = mask;
  // AddQuad has opened a batch without a mask, which may not suit the restored one.
  _takesWhole = false;
}

Bounds DrawList::Parts::BoundsFrom(int quad) const {
  Bounds bounds{1e9f, 1e9f, -1e9f, -1e9f};
  for (auto i = 4 * static_cast<std::size_t>(quad); i < 4 * static_cast<std::size_t>(QuadCount); ++i) {
    const Vector2 place = Vertices[i].Place;
    bounds = {std::min(bounds.Left, place.x), std::min(bounds.Bottom, place.y),
              std::max(bounds.Right, place.x), std::max(bounds.Top, place.y)};
  }
  bounds = bounds.Within(Clip);
  // Outwards to whole pixels, so that the shift to the sheet is whole too.
  return {std::floor(bounds.Left), std::floor(bounds.Bottom), std::ceil(bounds.Right), std::ceil(bounds.Top)};
}

void DrawList::Parts::MoveToSheet(Vector2 shift) {
  for (std::size_t b = _fadeBatch; b < Batches.size(); ++b) {
    Batch batch = Batches[b];
    // The first batch may hold quads from before the fade; these stay where they are.
    const auto from = 4 * static_cast<std::ptrdiff_t>(std::max(batch.First, _fadesFrom));
    const auto to =
        4 * static_cast<std::ptrdiff_t>(b + 1 < Batches.size() ? Batches[b + 1].First : QuadCount);
    if (from >= to) continue;
    batch.First = Sheet.QuadCount();
    batch.Shift = shift;
    batch.Cut = {batch.Cut.Left + shift.x, batch.Cut.Bottom + shift.y, batch.Cut.Right + shift.x,
                 batch.Cut.Top + shift.y};
    const bool isPlain = batch.Mask < 0 && !batch.IsCut;
    // The vertices get the shift themselves, so plain quads can go on with the last plain batch,
    // even that of an earlier fade.
    const bool goesOn =
        isPlain && !Sheet.Batches.empty() && Sheet.Batches.back().Mask < 0 && !Sheet.Batches.back().IsCut;
    if (!goesOn) Sheet.Batches.push_back(batch);
    for (auto vertex = Vertices.begin() + from; vertex < Vertices.begin() + to; ++vertex) {
      Sheet.Vertices.push_back(*vertex);
      Sheet.Vertices.back().Place += shift;
    }
  }
  // The first batch stays, since it may hold earlier quads or be the first of its pass.
  Batches.resize(_fadeBatch + 1);
  QuadCount = _fadesFrom;
}

}  // namespace engine
