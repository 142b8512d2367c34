/*
 * Draws a text and caches both its layout and its measured size. Each cache remembers the version
 * it was made for, and changes of text or style raise that version, so the work is done again only
 * on the next use. Versions start at 1 and the caches at 0, so the first use always computes.
 */
#include "engine/ui/Label.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace engine {

DESCRIBE(Label) {
  BASE(Graphic);
  FIELDS(_text, _style, _visibleCharacters);
}

// A scene may give the colour as the graphic's or within the style.
void Label::OnWake() {
  Graphic::OnWake();
  // A style colour equal to the default counts as not given. Afterwards both colours agree.
  if (_style.Color == Color()) {
    _style.Color = _look.Tint;
  } else {
    _look.Tint = _style.Color;
  }
}

void Label::SetText(std::string_view text) {
  // Comes before the comparison, so setting the same text again also ends a partial reveal.
  _visibleCharacters = -1;
  if (_text == text) return;
  _text = text;
  Change();
}

void Label::SetOutlineColor(Color color) {
  if (_style.OutlineColor == color) return;
  _style.OutlineColor = color;
  Change();
}

void Label::OnColorChanged() {
  // Fading touches no glyph.
  bool onlyFades = _style.Color.WithAlpha(1) == _look.Tint.WithAlpha(1);
  _style.Color = _look.Tint;
  // Colour doesn't alter the size, so no fitter is told.
  if (!onlyFades) ++_version;
}

void Label::Change() {
  ++_version;
  TellContentChanged();
}

Vector2 Label::PreferredSize(float maxWidth) const {
  // Only the last width is remembered; asking for two widths in turn measures each time.
  if (_measured.Version != _version || _measured.MaxWidth != maxWidth) {
    _measured = {_version, maxWidth, TextLayout::Measure(_text, _style, maxWidth)};
  }
  return _measured.Size;
}

const TextLayout& Label::Layout() {
  Vector2 box = GetRect()->Size();
  if (_layoutVersion == _version && _layoutBox == box) return _layout;
  _layoutVersion = _version;
  _layoutBox = box;
  TextStyle style = _style;
  // Otherwise the cached layout would keep the alpha it was built with, as fading doesn't raise
  // the version.
  style.Color.a = 1;  // fading comes with the look
  _layout.Set(_text, style, box);
  return _layout;
}

void Label::Draw(DrawList& list, const Look& look) {
  if (_text.empty()) return;
  const TextLayout& layout = Layout();
  Rect rect = GetRect()->LocalRect();
  Matrix place = Owner()->LocalToWorld();
  // Moves the origin to the rectangle's centre, wherever the pivot is, and keeps rotation and
  // scale.
  Vector2 center = place.Apply(rect.Center());
  place.x0 = center.x;
  place.y0 = center.y;
  layout.Draw(list, place, look, _visibleCharacters);
}

}  // namespace engine
