/*
 * Lays a tagged text out in lines of glyphs and draws it from the font's letter pictures.
 * TextLayout::Set reads the tags, then lets a Setter place the glyphs, again with other sizes or
 * widths where the text has to shrink or its lines are to be balanced. The Setter first measures y
 * down from the top and moves everything to its final height once all lines are known. Draw uses
 * the stored glyphs and has the font place a letter only when it is first needed.
 */
#include "engine/graphics/TextLayout.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/graphics/DrawList.h"
#include "engine/inner/DrawData.h"
#include "engine/inner/Font.h"
#include "engine/inner/TextTags.h"

namespace engine {

DESCRIBE(TextStyle) {
  FIELDS(Size, Color, Outline, OutlineColor, LineSpacing, Align, VerticalAlign, Wrap, AutoSize, MinSize);
}

namespace {

// In parts of the size: how far below the outline is drawn once more, and how much further apart outlined
// letters stand.
constexpr float OutlineDrop = 0.07f, OutlinedSpacing = 0.02f;

// Sets the characters of a text in lines.
class Setter {
public:
  // Keeps references to the style and the characters, which must outlive it. Balance narrows
  // _width, while _box stays as given for the alignment.
  Setter(Font& font, const TextStyle& style, Vector2 box, const std::vector<TaggedCharacter>& characters)
      : _font(font), _style(style), _box(box), _characters(characters), _width(box.x) {}

  // `shrink` applies to all sizes, those from tags too.
  void Set(float shrink, std::vector<TextLayout::Glyph>& glyphs) {
    _shrink = shrink;
    _glyphs = &glyphs;
    glyphs.clear();
    Size = {};
    Overflows = false;
    _breaks = 0;
    _lineStart = 0;
    _lastBreak = None;

    float pen = 0;
    int number = 0;
    Letter* before = nullptr;
    for (const TaggedCharacter& character : _characters) {
      TextLayout::Glyph glyph;
      glyph.Code = character.Code;
      glyph.Size = (character.Size > 0 ? character.Size : _style.Size) * shrink;
      glyph.Tint = character.Tint.value_or(_style.Color);
      if (character.Tint) glyph.Tint.a *= _style.Color.a;
      glyph.SourceIndex = character.SourceIndex;
      glyph.Number = number;
      // A picture takes no number but carries that of the next character: in "a", picture, "b" the
      // numbers are 0, 1, 1, so the picture appears together with b.
      if (character.Code != 0) ++number;
      glyph.Picture = character.Picture;

      if (character.Code == '\n') {
        // The break belongs to the line it ends, which gives an empty line in the middle its
        // height.
        glyphs.push_back(glyph);
        EndLine(glyphs.size());
        pen = 0;
        before = nullptr;
        continue;
      }

      if (character.Code == 0) {
        glyph.Width = character.Width * glyph.Size;
      } else {
        glyph.Shape = &_font.Find(character.Code == '\t' ? ' ' : character.Code);
        float spacing = _style.Outline > 0 ? OutlinedSpacing : 0;
        if (before) pen += (_font.Kerning(*before, *glyph.Shape) + spacing) * glyph.Size;
        glyph.Width = glyph.Shape->Advance * glyph.Size;
      }

      before = glyph.Shape;
      glyph.Position.x = pen;
      pen += glyph.Width;
      glyphs.push_back(glyph);

      // A blank never causes a break; it may stick out, as EndLine leaves it out of the width. For
      // the others at least two glyphs must be in the line, or breaking would leave it empty.
      if (character.Code == ' ') {
        _lastBreak = glyphs.size();
      } else if (_style.Wrap && _width > 0 && pen > _width + 0.01f && glyphs.size() - _lineStart > 1) {
        pen = BreakLine();
      }
    }

    EndLine(glyphs.size());
    Align();
  }

  // Once it is set: makes its lines about equally long, so that no last word stands alone.
  void Balance(float shrink, std::vector<TextLayout::Glyph>& glyphs) {
    const int breaks = _breaks;
    if (breaks == 0 || Overflows) return;
    // Five halvings leave 1/64 of the width: at 320 the result is within 5 of the narrowest width
    // that needs no more breaks.
    float narrow = _width / 2, wide = _width;
    for (int i = 0; i < 5; ++i) {
      _width = (narrow + wide) / 2;
      Set(shrink, glyphs);
      if (_breaks > breaks || Overflows) {
        narrow = _width;
      } else {
        wide = _width;
      }
    }
    _width = wide;
    Set(shrink, glyphs);
  }

  Vector2 Size;
  bool Overflows = false;  // a word had to be cut

private:
  using Glyphs = std::vector<TextLayout::Glyph>;
  static constexpr std::size_t None = static_cast<std::size_t>(-1);

  // The last glyph has become too much for its line. Answers where the pen is on the new one.
  float BreakLine() {
    Glyphs& glyphs = *_glyphs;
    std::size_t next = _lastBreak;
    if (next == None || next <= _lineStart) {
      next = glyphs.size() - 1;
      Overflows = true;
    }
    // The last glyph is no blank, so there is one at `next` even if the break comes right before
    // it.
    float start = glyphs[next].Position.x;
    EndLine(next);
    ++_breaks;
    // These still count from the old line's start: with a start of 300, a glyph at 320 goes to 20.
    for (std::size_t i = next; i < glyphs.size(); ++i) glyphs[i].Position.x -= start;
    return glyphs.back().Position.x + glyphs.back().Width;
  }

  // Places the line's glyphs below what is there; y is the way down from the top until all lines are known.
  void EndLine(std::size_t end) {
    Glyphs& glyphs = *_glyphs;
    float largest = 0, width = 0;
    for (std::size_t i = _lineStart; i < end; ++i) {
      const TextLayout::Glyph& glyph = glyphs[i];
      largest = std::max(largest, glyph.Size);
      if (glyph.Code != ' ' && glyph.Code != '\n') width = std::max(width, glyph.Position.x + glyph.Width);
    }
    // Nothing stands in the line, as after a final line break or in an empty text, yet it has a
    // height.
    if (end == _lineStart) largest = _style.Size * _shrink;
    float height = largest * _font.LineHeight();
    float top = Size.y > 0 ? Size.y + height * (_style.LineSpacing - 1) : 0;
    float shift = _style.Align == TextAlign::Left    ? -_box.x / 2
                  : _style.Align == TextAlign::Right ? _box.x / 2 - width
                                                     : -width / 2;
    for (std::size_t i = _lineStart; i < end; ++i) {
      glyphs[i].Position = {glyphs[i].Position.x + shift, -(top + largest * _font.Ascent())};
    }
    Size = {std::max(Size.x, width), top + height};
    _lineStart = end;
    _lastBreak = None;
  }

  void Align() {
    // A text 100 high in a box of 200 begins at 100, 50 or 0 for Top, Middle and Bottom.
    float top = _style.VerticalAlign == TextVerticalAlign::Top      ? _box.y / 2
                : _style.VerticalAlign == TextVerticalAlign::Bottom ? Size.y - _box.y / 2
                                                                    : Size.y / 2;
    for (TextLayout::Glyph& glyph : *_glyphs) glyph.Position.y += top;
  }

  Font& _font;
  const TextStyle& _style;
  Vector2 _box;
  const std::vector<TaggedCharacter>& _characters;
  float _width;  // where a line breaks; 0: nowhere
  int _breaks = 0;
  Glyphs* _glyphs = nullptr;
  float _shrink = 1;
  std::size_t _lineStart = 0, _lastBreak = None;  // where the line may end: after its last blank
};

}  // namespace

bool TextLayout::Set(const std::string& text, const TextStyle& style, Vector2 box) {
  if (_font && text == _text && style == _style && box == _box) return false;
  _text = text;
  _style = style;
  _box = box;
  _font = &Font::For(text);

  // Kept between calls to save allocations, and shared by all layouts, so texts must be set on one
  // thread at a time.
  static auto& characters = *new std::vector<TaggedCharacter>;
  ReadTags(text, characters);
  Setter setter(*_font, _style, box, characters);
  setter.Set(1, _glyphs);
  auto fits = [&] {
    return !setter.Overflows && (box.x <= 0 || setter.Size.x <= box.x + 0.01f) &&
           (box.y <= 0 || setter.Size.y <= box.y + 0.01f);
  };
  float small = 1;
  if (style.AutoSize && style.Size > style.MinSize && !fits()) {
    float large = 1;
    // Taken without a test, so a text that is too long even at MinSize stays at it. From 40 down
    // to 18 the first try is 0.725, a size of 29, and six tries narrow the range to about 0.34.
    small = style.MinSize / style.Size;
    for (int i = 0; i < 6; ++i) {
      float middle = (small + large) / 2;
      setter.Set(middle, _glyphs);
      if (fits()) {
        small = middle;
      } else {
        large = middle;
      }
    }
    // The last try may have been one that didn't fit.
    setter.Set(small, _glyphs);
  }
  if (style.Align == TextAlign::Center) setter.Balance(small, _glyphs);
  _size = setter.Size;
  return true;
}

void TextLayout::Draw(DrawList& list, const Matrix& place, const Look& look, int visible) const {
  // A text with an outline fades as one picture, or the outline would shine through the letters.
  const float alpha = look.Tint.a;
  // Where no fade can be begun, the letters and the outline carry the alpha themselves.
  const bool isOne = _style.Outline > 0 && alpha < 1 && list.BeginFade();
  DrawAll(list, place, isOne ? Look{look.Tint.WithAlpha(1), look.Flash, look.Grey} : look, visible);
  if (isOne) list.EndFade(alpha);
}

void TextLayout::DrawAll(DrawList& list, const Matrix& place, const Look& look, int visible) const {
  DrawList::Parts& parts = list.GetParts();
  Matrix toPixels = parts.View.ToPixels(place);
  auto drawLetters = [&](PackedLook packed, bool ownTint, float outline, float drop) {
    for (const Glyph& glyph : _glyphs) {
      if (!glyph.Shape || glyph.Shape->Width == 0 || (visible >= 0 && glyph.Number >= visible)) continue;
      if (!(glyph.Size > 0)) continue;
      Letter& letter = *glyph.Shape;
      if (!letter.IsPlaced) _font->Place(letter);
      if (!letter.Region.IsThere) continue;
      if (ownTint) packed.Tint = Pack(glyph.Tint * look.Tint);

      // The distance from the letter's edge at which it ends, as its picture tells it.
      float texels = std::min(outline / glyph.Size * Font::PictureSize, Font::Spread - 0.5f);
      // 128 stands for the edge itself and less for further out; the cap of half a texel below
      // Spread keeps the value above 0.
      packed.Edge = static_cast<uint8_t>(128 - texels / Font::Spread * 127);
      Vector2 corner = glyph.Position + Vector2{letter.Left, letter.Bottom - drop} * glyph.Size;
      parts.AddPicture(toPixels.Apply(corner), toPixels.Turn({letter.Width * glyph.Size, 0}),
                       toPixels.Turn({0, letter.Height * glyph.Size}), letter.Region, packed);
    }
  };

  PackedLook packed = parts.LookOf(look);
  if (_style.Outline > 0) {
    packed.Tint = Pack(_style.OutlineColor.WithAlpha(_style.OutlineColor.a * _style.Color.a * look.Tint.a));
    // Whole passes over the text, so that no outline covers a neighbouring letter.
    drawLetters(packed, false, _style.Outline, OutlineDrop);
    drawLetters(packed, false, _style.Outline, 0);
  }
  drawLetters(packed, true, 0, 0);

  for (const Glyph& glyph : _glyphs) {
    if (!glyph.Picture || (visible >= 0 && glyph.Number >= visible)) continue;
    // On the line like a capital letter that is a little too large.
    Rect rect{glyph.Position.x, glyph.Position.y - 0.15f * glyph.Size, glyph.Width, glyph.Size};
    // At size 40 it reaches from 6 below the base line to 34 above. Colour tags don't tint it.
    list.Picture(glyph.Picture, rect, place, look);
  }
}

Vector2 TextLayout::Measure(const std::string& text, const TextStyle& style, float maxWidth) {
  TextLayout layout;
  TextStyle plain = style;
  // Measured at full size and, for centred texts, after balancing, so the width may be well below
  // `maxWidth`.
  plain.AutoSize = false;
  plain.Wrap = maxWidth > 0;
  layout.Set(text, plain, {maxWidth, 0});
  return layout.Size();
}

std::string TextLayout::WithoutTags(std::string_view text) {
  std::vector<TaggedCharacter> characters;
  ReadTags(text, characters);
  std::string plain;
  for (const TaggedCharacter& character : characters) {
    auto start = static_cast<std::size_t>(character.SourceIndex), end = start;
    if (character.Code == 0) continue;
    NextCharacter(text, end);
    plain += text.substr(start, end - start);
  }
  return plain;
}

}  // namespace engine
