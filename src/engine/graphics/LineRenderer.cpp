/*
 * Draws lines and trails as ribbons of quads. Both renderers turn their points into ribbon points
 * with a width and a colour and pass them to DrawRibbon, which works out slanted sides at the
 * corners and draws each stretch, either with a repeated sprite or plain with soft sides. A trail
 * gathers its points in OnLateUpdate and drops the old ones there; their age sets width and colour
 * when it is drawn.
 */
#include "engine/graphics/LineRenderer.h"

#include <algorithm>

#include "engine/time/Time.h"

namespace engine {

DESCRIBE(LineRenderer) {
  BASE(Renderer);
  FIELDS(_points, _sprite, _width, _closed, _useWorldSpace);
}
DESCRIBE(TrailRenderer) {
  BASE(Renderer);
  FIELDS(_time, _startWidth, _endWidth, _minDistance, _startColor, _endColor, _emitting);
}

namespace {

constexpr float SharpestCorner = 0.35f;  // beyond that a corner is cut off
constexpr int MostPieces = 1000;         // of one stretch

// A stretch between two points: the middle of its ends and the ways from there to its left side.
struct Stretch {
  Vector2 From, To, FromSide, ToSide;
  Color FromTint, ToTint;

  // `along` runs from 0 to 1, `side` from -1 on the right to 1 on the left; the soft sides go a
  // little beyond that.
  DrawList::Corner At(float along, float side, float u, float alpha) const {
    Color tint = Lerp(FromTint, ToTint, along);
    return {Lerp(From, To, along) + Lerp(FromSide, ToSide, along) * side,
            {u, 0.5f + 0.5f * side},
            tint.WithAlpha(tint.a * alpha)};
  }
};

Vector2 LeftOf(Vector2 way) {
  return {-way.y, way.x};
}

// Lays the sprite along the stretch again and again, going on where it was cut after the length `before` it.
void DrawTiles(DrawList& list, const Stretch& stretch, float length, float before, float width,
               const Sprite* sprite, const Matrix& place, const Look& look) {
  // A tile keeps the sprite's proportions: 200 by 100 on a width of 0.5 is 1 long. On very long
  // stretches tiles grow instead, which bounds the number of quads.
  float tile = std::max(width * sprite->Size.x / sprite->Size.y, length / MostPieces);
  for (float from = 0; from < length;) {
    // With tiles of 1 and 2.5 already drawn, this stretch begins in the middle of the sprite, and
    // its first piece is only 0.5 long.
    float u = std::fmod(before + from, tile) / tile;
    // The least step keeps the loop going when rounding puts `u` so close to 1 that nothing would
    // be left of the tile.
    float to = std::min(length, from + std::max(1e-3f, 1 - u) * tile);
    float end = u + (to - from) / tile, t0 = from / length, t1 = to / length;
    list.Quad(sprite,
              {stretch.At(t0, -1, u, 1), stretch.At(t1, -1, end, 1), stretch.At(t1, 1, end, 1),
               stretch.At(t0, 1, u, 1)},
              place, look);
    from = to;
  }
}

// Solid up to half a pixel before each side, fading out until half a pixel beyond it. Thinner lines are paler
// instead. `pixel` is a part of the width.
void DrawPlain(DrawList& list, const Stretch& stretch, float pixel, const Matrix& place, const Look& look) {
  float inner = std::max(0.0f, 1 - pixel), outer = 1 + pixel;
  float alpha = std::min(1.0f, 1 / pixel);
  if (inner > 0) {
    list.Quad(nullptr,
              {stretch.At(0, -inner, 0, 1), stretch.At(1, -inner, 0, 1), stretch.At(1, inner, 0, 1),
               stretch.At(0, inner, 0, 1)},
              place, look);
  }
  for (float side : {-1.0f, 1.0f}) {
    list.Quad(nullptr,
              {stretch.At(0, side * inner, 0, alpha), stretch.At(1, side * inner, 0, alpha),
               stretch.At(1, side * outer, 0, 0), stretch.At(0, side * outer, 0, 0)},
              place, look);
  }
}

}  // namespace

void DrawRibbon(DrawList& list, const std::vector<RibbonPoint>& points, bool closed, const Sprite* sprite,
                const Matrix& place, const Look& look) {
  std::size_t count = points.size();
  if (count < 2) return;
  // The way to the left side, as long as half the width, slanted where two stretches meet.
  auto sideAt = [&](std::size_t i) {
    // At the ends of an open line one neighbour is missing; its direction stays zero and is taken
    // from the other side below.
    Vector2 here = points[i].Position, before = here, after = here;
    if (i > 0 || closed) before = points[(i + count - 1) % count].Position;
    if (i + 1 < count || closed) after = points[(i + 1) % count].Position;
    Vector2 in = (here - before).Normalized(), out = (after - here).Normalized();
    if (in == Vector2{}) in = out;
    if (out == Vector2{}) out = in;

    Vector2 side = LeftOf(in + out).Normalized();
    // The line turns straight back here, so both directions cancel out and the side of the
    // incoming one has to do.
    if (side == Vector2{}) side = LeftOf(in);
    // A slanted side must be longer to keep the width: at a right angle 1.41 times half of it. The
    // limit stops this at about 2.9 times, or sharp corners would grow into spikes.
    return side * (points[i].Width / 2 / std::max(SharpestCorner, Vector2::Dot(side, LeftOf(in))));
  };

  // The length of a screen pixel in the caller's space; the root of the determinant evens out a
  // scale that differs by direction.
  float pixel = 1 / std::max(1e-6f, list.PixelsPerUnit() * std::sqrt(std::abs(place.Determinant())));
  float before = 0;
  // A closed line has one stretch more, from the last point back to the first: 4 points give 4
  // instead of 3.
  for (std::size_t i = 0; i + 1 < count + closed; ++i) {
    const RibbonPoint &a = points[i], &b = points[(i + 1) % count];
    Stretch stretch{a.Position, b.Position, sideAt(i), sideAt((i + 1) % count), a.Tint, b.Tint};
    float length = Vector2::Distance(a.Position, b.Position), width = std::max(a.Width, b.Width);
    if (length <= 0 || width <= 0) continue;
    if (sprite) {
      DrawTiles(list, stretch, length, before, width, sprite, place, look);
      // Carried on to the next stretch, so that the pattern doesn't start anew at each corner.
      before += length;
    } else {
      DrawPlain(list, stretch, pixel / width, place, look);
    }
  }
}

Rect LineRenderer::WorldBounds() const {
  if (_points.empty()) return {};
  Vector2 low = _points[0], high = low;
  for (Vector2 point : _points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  // Half the width is added on every side, since the points are the middle of the line.
  Rect rect{low.x - _width / 2, low.y - _width / 2, high.x - low.x + _width, high.y - low.y + _width};
  return _useWorldSpace ? rect : BoundsOf(rect, Owner()->LocalToWorld());
}

void LineRenderer::Draw(DrawList& list) {
  // Kept between calls for its memory and shared by all lines, so it has to be emptied first.
  static auto& ribbon = *new std::vector<RibbonPoint>;
  ribbon.clear();
  for (Vector2 point : _points) ribbon.push_back({point, _width, {}});
  DrawRibbon(list, ribbon, _closed, _sprite, _useWorldSpace ? Matrix() : Owner()->LocalToWorld(), _look);
}

void TrailRenderer::OnEnable() {
  // Starts anew, or the trail would stretch from where it was when last enabled to where it is
  // now.
  Renderer::OnEnable();
  Clear();
}

void TrailRenderer::OnLateUpdate() {
  double now = Time::Now();
  // Done even while nothing is emitted, so a stopped trail still runs out.
  std::erase_if(_points, [&](const Point& point) { return now - point.Time > _time; });
  Vector2 here = Owner()->Position().XY();
  // The empty case has to come first: back() needs a point.
  bool moved = _points.empty() || Vector2::Distance(_points.back().Place, here) >= _minDistance;
  if (_emitting && moved) _points.push_back({here, now});
}

Rect TrailRenderer::WorldBounds() const {
  Vector2 low = Owner()->Position().XY(), high = low;
  for (const Point& point : _points) {
    low = {std::min(low.x, point.Place.x), std::min(low.y, point.Place.y)};
    high = {std::max(high.x, point.Place.x), std::max(high.y, point.Place.y)};
  }
  float width = std::max(_startWidth, _endWidth);
  return {low.x - width / 2, low.y - width / 2, high.x - low.x + width, high.y - low.y + width};
}

void TrailRenderer::Draw(DrawList& list) {
  static auto& ribbon = *new std::vector<RibbonPoint>;
  ribbon.clear();
  auto add = [&](Vector2 place, float age) {
    ribbon.push_back({place, Lerp(_startWidth, _endWidth, age), Lerp(_startColor, _endColor, age)});
  };
  for (const Point& point : _points) {
    // From 0 for a new point to 1 for one about to go: 0.5 s of 2 s is 0.25.
    add(point.Place, Clamp01(static_cast<float>((Time::Now() - point.Time) / std::max(_time, 1e-6f))));
  }
  // Ties the trail to the object, which may have moved up to _minDistance since the last point was
  // kept.
  if (_emitting) add(Owner()->Position().XY(), 0);
  // The points are in the world already, so the matrix is the plain one.
  DrawRibbon(list, ribbon, false, nullptr, {}, _look);
}

}  // namespace engine
