/*
 * Turns shapes in the caller's space into quads in pixels. Each drawing method joins `place` with
 * the list's view, asks the atlas for the sprite at the size it will have on the screen, and hands
 * the result to the parts; if the atlas has no region, nothing is drawn. Shapes with parallel
 * edges go through AddPicture, free ones through Quad. Masks change the clip and mask that apply
 * to later quads, so each PushMask needs its PopMask, in reverse order.
 */
#include "engine/graphics/DrawList.h"

#include <array>

#include "engine/inner/DrawData.h"

namespace engine {

namespace {

// For one call of Tiled; beyond it the sprite is stretched over the rectangle once.
constexpr int MostTiles = 4096;

// A rectangle on its way to the screen: a corner and two edges in pixels.
struct PlacedRect {
  Vector2 Corner, Right, Up;

  // Only the corner takes the matrix' offset; the edges are directions, and negative sizes turn
  // them around.
  PlacedRect(const Matrix& toPixels, const Rect& rect)
      : Corner(toPixels.Apply({rect.x, rect.y})),
        Right{toPixels.xx * rect.width, toPixels.yx * rect.width},
        Up{toPixels.xy * rect.height, toPixels.yy * rect.height} {}
};

// The longer of the two transformed axes, so a sprite stretched 3 times in one direction and once
// in the other is fetched for 3.
float ScaleOf(const Matrix& matrix) {
  return std::sqrt(
      std::max(matrix.xx * matrix.xx + matrix.yx * matrix.yx, matrix.xy * matrix.xy + matrix.yy * matrix.yy));
}

// Where `sprite` lies in the atlas; none if it isn't there yet.
const Atlas::Region* FindSprite(const DrawList::Parts& parts, const Sprite* sprite, float scale) {
  return sprite ? parts.SpriteAtlas.Find(*sprite, scale) : &parts.SpriteAtlas.Plain();
}
const Atlas::Region* FindSprite(const DrawList::Parts& parts, const Sprite* sprite,
                                const PlacedRect& placed) {
  if (!sprite) return &parts.SpriteAtlas.Plain();
  return parts.SpriteAtlas.Find(*sprite, placed.Right, placed.Up);
}

}  // namespace

DrawList::DrawList(Atlas& atlas) : _parts(std::make_unique<Parts>(atlas)) {}
DrawList::~DrawList() = default;

void DrawList::Picture(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look) {
  PlacedRect placed(_parts->View.ToPixels(place), rect);
  if (const Atlas::Region* region = FindSprite(*_parts, sprite, placed)) {
    _parts->AddPicture(placed.Corner, placed.Right, placed.Up, *region, _parts->LookOf(look));
  }
}

void DrawList::Sliced(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look,
                      float pixel) {
  if (!sprite || !sprite->IsSliced()) return Picture(sprite, rect, place, look);
  if (rect.width <= 0 || rect.height <= 0) return;
  Matrix toPixels = _parts->View.ToPixels(place);
  // `pixel` times the scale is how many screen pixels one pixel of the design covers.
  const Atlas::Region* region = _parts->SpriteAtlas.Find(*sprite, ScaleOf(toPixels) * pixel);
  if (!region) return;

  float left = sprite->Left * pixel, right = sprite->Right * pixel;
  float bottom = sprite->Bottom * pixel, top = sprite->Top * pixel;
  // One factor for both directions: borders of 30 and 30 in a width of 40 shrink to 20 each, and
  // those above and below by the same two thirds.
  float shrink = std::min(
      {1.0f, rect.width / std::max(left + right, 1e-6f), rect.height / std::max(bottom + top, 1e-6f)});
  const std::array<float, 4> x{0, left * shrink, rect.width - right * shrink, rect.width};
  const std::array<float, 4> y{0, bottom * shrink, rect.height - top * shrink, rect.height};
  // These are not shrunk: a narrow border still shows all of the sprite's border, only smaller.
  const std::array<float, 4> u{0, sprite->Left / sprite->Size.x, 1 - sprite->Right / sprite->Size.x, 1};
  const std::array<float, 4> v{0, sprite->Bottom / sprite->Size.y, 1 - sprite->Top / sprite->Size.y, 1};
  PackedLook packed = _parts->LookOf(look);
  // In 64ths of a pixel, which add up without rounding: so neighbours share their corners, and no gap shows.
  constexpr float Coarse = 3 << 16;  // floats of this size know no smaller steps
  auto corner = [&](std::size_t column, std::size_t row) {
    const Vector2 place = toPixels.Apply({rect.x + x[column], rect.y + y[row]});
    // At this size a float steps by 1/64, so 10.51 becomes 10.515625. It holds for places within
    // 65536 pixels of 0, and only while the compiler keeps the order of the sums: fast-math would
    // drop both terms.
    return Vector2{place.x + Coarse - Coarse, place.y + Coarse - Coarse};
  };
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      // Columns and rows without extent are skipped: a side without a border, or the middle when
      // the borders fill the rectangle.
      if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
      const Vector2 from = corner(column, row);
      // Edges are differences of the rounded corners, not sizes of their own, so this cell ends
      // exactly where the next one begins.
      _parts->AddPicture(from, corner(column + 1, row) - from, corner(column, row + 1) - from,
                         PartOf(*region, {u[column], v[row]}, {u[column + 1], v[row + 1]}), packed);
    }
  }
}

void DrawList::Tiled(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look,
                     float pixel) {
  if (!sprite) return Picture(sprite, rect, place, look);
  Matrix toPixels = _parts->View.ToPixels(place);
  const Atlas::Region* region = _parts->SpriteAtlas.Find(*sprite, ScaleOf(toPixels) * pixel);
  Vector2 tile = sprite->Size * pixel;
  if (!region || tile.x <= 0 || tile.y <= 0) return;
  if (rect.width / tile.x * (rect.height / tile.y) > MostTiles) return Picture(sprite, rect, place, look);

  PackedLook packed = _parts->LookOf(look);
  for (float y = 0; y < rect.height; y += tile.y) {
    for (float x = 0; x < rect.width; x += tile.x) {
      // The last column and row are narrower: with tiles of 30 in a width of 100 the fourth is 10
      // wide and shows the left third of the sprite.
      Vector2 size{std::min(tile.x, rect.width - x), std::min(tile.y, rect.height - y)};
      PlacedRect placed(toPixels, {rect.x + x, rect.y + y, size.x, size.y});
      _parts->AddPicture(placed.Corner, placed.Right, placed.Up,
                         PartOf(*region, {0, 0}, {size.x / tile.x, size.y / tile.y}), packed);
    }
  }
}

void DrawList::Filled(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look,
                      FillMethod method, float amount, bool reversed) {
  amount = Clamp01(amount);
  if (amount == 0) return;
  if (amount == 1) return Picture(sprite, rect, place, look);
  auto corner = [&](Vector2 part, float alpha = 1) {
    return Corner{{rect.x + rect.width * part.x, rect.y + rect.height * part.y}, part, {1, 1, 1, alpha}};
  };
  if (method != FillMethod::Radial360) {
    Vector2 from, to{1, 1};
    // The one coordinate that moves: 0.3 of a horizontal fill sets to.x to 0.3, or from.x to 0.7
    // if reversed.
    float& end = method == FillMethod::Horizontal ? (reversed ? from.x : to.x) : (reversed ? from.y : to.y);
    end = reversed ? 1 - amount : amount;
    return Quad(sprite, {corner(from), corner({to.x, from.y}), corner(to), corner({from.x, to.y})}, place,
                look);
  }

  // Around the edge of a square from the middle of its top, over as many corners as the hand has passed.
  auto onEdge = [&](float turn) {
    float radians = turn * 2 * Pi, x = std::sin(radians), y = std::cos(radians);
    // Stretches the direction until it meets the square: an eighth of a turn gives (1, 1), none
    // gives (0.5, 1).
    float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    return Vector2{0.5f + (reversed ? -x : x) * reach, 0.5f + y * reach};
  };
  const Vector2 middle{0.5f, 0.5f};
  float turn = 0;
  // The stops before 1 are the corners of the square, so each triangle has a straight outer edge.
  // An amount of 0.5 gives three: up to 0.125, 0.375 and 0.5.
  for (float next : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
    next = std::min(next, amount);
    if (next <= turn) break;
    Triangle(sprite, {corner(middle), corner(onEdge(turn)), corner(onEdge(next))}, place, look);
    turn = next;
  }
  // A soft pixel beside the hand: a slanted edge would look like stairs.
  float soft = 1 / std::max(1.0f, ScaleOf(_parts->View.ToPixels(place)) * std::min(rect.width, rect.height));
  Vector2 end = onEdge(amount), along = (end - middle).Normalized();
  // Points to the side the hand hasn't reached yet: at the top that is right, or left if reversed.
  // The filled part itself stays solid.
  Vector2 aside = Vector2{along.y, -along.x} * (reversed ? -soft : soft);
  Quad(sprite, {corner(middle), corner(end), corner(end + aside, 0), corner(middle + aside, 0)}, place, look);
}

void DrawList::Quad(const Sprite* sprite, const Corner (&corners)[4], const Matrix& place, const Look& look) {
  Matrix toPixels = _parts->View.ToPixels(place);
  float scale = 0;
  if (sprite) {
    float longest = 0;
    for (int i = 0; i < 4; ++i) {
      const Corner &a = corners[i], &b = corners[(i + 1) & 3];
      // Compares each edge's length on the screen with its length on the sprite; the edge
      // stretched most decides. One that spans 100 of the sprite and 200 pixels asks for scale 2.
      Vector2 onSprite = (b.InSprite - a.InSprite) * sprite->Size;
      // Edges that hardly move on the sprite would blow up the quotient, and the doubled corner of
      // a triangle would divide by 0.
      if (onSprite.LengthSquared() < 1) continue;
      longest = std::max(longest,
                         toPixels.Turn(b.Position - a.Position).LengthSquared() / onSprite.LengthSquared());
    }
    scale = std::sqrt(longest);
  }

  const Atlas::Region* region = FindSprite(*_parts, sprite, scale);
  if (!region) return;
  Vertex vertices[4];
  for (int i = 0; i < 4; ++i) {
    const Corner& corner = corners[i];
    PackedLook packed = _parts->LookOf({look.Tint * corner.Tint, look.Flash, look.Grey});
    packed.Page = region->Page;
    vertices[i] = {toPixels.Apply(corner.Position),
                   {Between(region->Left, region->Right, Clamp01(corner.InSprite.x)),
                    Between(region->Bottom, region->Top, Clamp01(corner.InSprite.y))},
                   packed};
  }
  _parts->AddQuad(vertices);
}

void DrawList::Triangle(const Sprite* sprite, const Corner (&corners)[3], const Matrix& place,
                        const Look& look) {
  // The last corner is given twice, which leaves one edge without length and adds no area.
  Quad(sprite, {corners[0], corners[1], corners[2], corners[2]}, place, look);
}

void DrawList::PushMask(const Sprite* shape, const Rect& rect, const Matrix& place, bool inverted) {
  // Saved before any return below, so that PopMask finds an entry even when no shape mask is made.
  _parts->MaskStack.push_back({_parts->Clip, _parts->Mask});
  Matrix toPixels = _parts->View.ToPixels(place);
  PlacedRect placed(toPixels, rect);
  Vector2 far = placed.Corner + placed.Right + placed.Up;
  bool isStraight = placed.Right.y == 0 && placed.Up.x == 0;

  if (!inverted) {
    // For a straight rectangle two opposite corners are enough; a turned one needs the other two
    // as well.
    Bounds bounds{std::min({placed.Corner.x, far.x}), std::min(placed.Corner.y, far.y),
                  std::max(placed.Corner.x, far.x), std::max(placed.Corner.y, far.y)};
    if (!isStraight) {
      Vector2 a = placed.Corner + placed.Right, b = placed.Corner + placed.Up;
      bounds = {std::min({bounds.Left, a.x, b.x}), std::min({bounds.Bottom, a.y, b.y}),
                std::max({bounds.Right, a.x, b.x}), std::max({bounds.Top, a.y, b.y})};
    }
    // The clip only gets smaller with each mask inside another. Inverted masks leave it alone,
    // since what they show lies outside of the rectangle.
    _parts->SetMask(_parts->Clip.Within(bounds), _parts->Mask);
    // The clip alone already is the exact shape here, so batches needn't be split by a mask.
    if (!shape && isStraight) return;
  }

  const Atlas::Region* region = FindSprite(*_parts, shape, placed);
  if (!region) return;
  // Maps 0..1 to the rectangle: with x = 10 and a width of 20, 0.5 lands on 20. Put before the way
  // to pixels and inverted, it leads from pixels back to 0..1.
  Matrix fromRect{rect.width, 0, rect.x, 0, rect.height, rect.y};
  ShapeMask mask{(toPixels * fromRect).Inverse(),
                 {placed.Right.Length(), placed.Up.Length()},
                 *region,
                 inverted,
                 _parts->Mask};
  // The index of the mask that is added next. `mask` was made first because it keeps the current
  // one as its outer mask.
  _parts->SetMask(_parts->Clip, static_cast<int>(_parts->Masks.size()));
  _parts->Masks.push_back(mask);
}

void DrawList::PopMask() {
  // A PopMask without a PushMask does nothing.
  if (_parts->MaskStack.empty()) return;
  _parts->SetMask(_parts->MaskStack.back().Clip, _parts->MaskStack.back().Mask);
  // The entry goes only after its values were read. The mask itself stays in Masks, as batches may
  // still refer to it.
  _parts->MaskStack.pop_back();
}

bool DrawList::BeginFade() {
  return _parts->BeginFade();
}

void DrawList::EndFade(float alpha) {
  _parts->EndFade(alpha);
}

bool DrawList::CanSee(const Rect& rect, const Matrix& place) const {
  PlacedRect placed(_parts->View.ToPixels(place), rect);
  Vector2 a = placed.Corner, b = a + placed.Right, c = b + placed.Up, d = a + placed.Up;
  Bounds bounds{std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y}),
                std::max({a.x, b.x, c.x, d.x}), std::max({a.y, b.y, c.y, d.y})};
  // Tests the box around the rectangle, so a turned one can count as visible when only the box
  // reaches into the clip.
  return bounds.Overlaps(_parts->Clip);
}

float DrawList::PixelsPerUnit() const {
  return _parts->View.Scale;
}

}  // namespace engine
