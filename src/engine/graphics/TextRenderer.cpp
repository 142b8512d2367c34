/*
 * Shows a text in the world; both its bounds and its drawing go through Layout, which sets the
 * text anew only after a change.
 */
#include "engine/graphics/TextRenderer.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/TextLayout.h"
#include "engine/graphics/TextStyle.h"

namespace engine {

DESCRIBE(TextRenderer) {
  BASE(Renderer);
  FIELDS(_text, Style, _box);
}

const TextLayout& TextRenderer::Layout() const {
  TextStyle style = Style;
  // From design pixels to world units, in which the size is given here.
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
