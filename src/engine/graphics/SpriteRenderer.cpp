/*
 * Turns sprites, masks and texts of the world into entries of a DrawList. A sprite's bounds and
 * its drawing both rest on the same size and placement, so stretching and flipping affect them
 * alike. Drawing passes through an optional mask, pushed before the picture and popped after it. A
 * text lays itself out on demand, both for its bounds and for its drawing.
 */
#include "engine/graphics/SpriteRenderer.h"

#include "engine/graphics/DrawList.h"

namespace engine {

DESCRIBE(SpriteRenderer) {
  BASE(Renderer);
  FIELDS(_sprite, _size, _drawMode, _flipX, _flipY, _mask);
}
DESCRIBE(SpriteMask) {
  FIELDS(_sprite, _size);
}
DESCRIBE(TextRenderer) {
  BASE(Renderer);
  FIELDS(_text, Style, _box);
}

void SpriteMask::Begin(DrawList& list) const {
  Rect rect = _sprite ? _sprite->InWorld : Rect{-_size.x / 2, -_size.y / 2, _size.x, _size.y};
  list.PushMask(_sprite, rect, Owner()->LocalToWorld());
}
void SpriteMask::End(DrawList& list) {
  list.PopMask();
}

// What it fills of the object's own space: the sprite's size or, where that is stretched, the given one.
Rect SpriteRenderer::LocalRect() const {
  if (!_sprite) return {};
  if (_drawMode == SpriteDrawMode::Simple) return _sprite->InWorld;
  // The pivot lies at the object's origin: a size of 4 x 2 with the pivot at (0.5, 0) gives {-2,
  // 0, 4, 2}.
  return {-_size.x * _sprite->Pivot.x, -_size.y * _sprite->Pivot.y, _size.x, _size.y};
}

Matrix SpriteRenderer::Place() const {
  const Matrix& place = Owner()->LocalToWorld();
  if (!_flipX && !_flipY) return place;
  return place * Matrix{_flipX ? -1.0f : 1.0f, 0, 0, 0, _flipY ? -1.0f : 1.0f, 0};
}

Rect SpriteRenderer::WorldBounds() const {
  return BoundsOf(LocalRect(), Place());
}

void SpriteRenderer::Draw(DrawList& list) {
  if (!_sprite || _look.Tint.a <= 0) return;
  if (!_mask) return DrawUnmasked(list);
  // Leaves before the push, so that pushes and pops stay paired.
  if (!_mask->IsActiveAndEnabled()) return;
  _mask->Begin(list);
  DrawUnmasked(list);
  SpriteMask::End(list);
}

// Needs a sprite; Draw has checked that.
void SpriteRenderer::DrawUnmasked(DrawList& list) const {
  if (_drawMode == SpriteDrawMode::Simple && !_flipX && !_flipY) {  // most of them, so no detour
    return list.Picture(_sprite, _sprite->InWorld, Owner()->LocalToWorld(), _look);
  }
  // The world length of one sprite pixel: 0.01 at 100 pixels per unit.
  float pixel = 1 / _sprite->PixelsPerUnit;
  switch (_drawMode) {
    case SpriteDrawMode::Simple:
      return list.Picture(_sprite, LocalRect(), Place(), _look);
    case SpriteDrawMode::Sliced:
      return list.Sliced(_sprite, LocalRect(), Place(), _look, pixel);
    case SpriteDrawMode::Tiled:
      return list.Tiled(_sprite, LocalRect(), Place(), _look, pixel);
  }
}

const TextLayout& TextRenderer::Layout() const {
  TextStyle style = Style;
  // The width is given in design pixels, but the layout here works in world units.
  style.Outline /= Sprite().PixelsPerUnit;
  _layout.Set(_text, style, _box);
  return _layout;
}

Rect TextRenderer::WorldBounds() const {
  Vector2 size = Layout().Size();
  return BoundsOf({-size.x / 2, -size.y / 2, size.x, size.y}, Owner()->LocalToWorld());
}

void TextRenderer::Draw(DrawList& list) {
  if (!_text.empty()) Layout().Draw(list, Owner()->LocalToWorld(), _look);
}

}  // namespace engine
