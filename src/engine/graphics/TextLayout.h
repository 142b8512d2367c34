#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/graphics/Renderer.h"

namespace engine {

class DrawList;
struct Sprite;

enum class TextAlign { Left, Center, Right };
enum class TextVerticalAlign { Top, Middle, Bottom };

// How a text looks. Tags in it: <color=#RRGGBB> (or #RRGGBBAA, or a plain name such as red), <size=40>, <b>,
// each with its end; what is no tag is text. <quad name=Gold size=40 width=1 /> stands for a picture of that
// name in the line; a name that no sprite has leaves its place free.
struct TextStyle {
  float Size = 40;  // design pixels, or world units in the world
  engine::Color Color;
  float Outline = 0;  // width in design pixels; a second one lies below it, lower by 7 % of the size
  engine::Color OutlineColor{0.169f, 0.102f, 0.29f, 1};
  float LineSpacing = 1;
  TextAlign Align = TextAlign::Center;
  TextVerticalAlign VerticalAlign = TextVerticalAlign::Middle;
  bool Wrap = true;
  bool AutoSize = false;  // shrinks until it fits, down to MinSize
  float MinSize = 18;
  bool operator==(const TextStyle&) const = default;
  DESCRIBED(TextStyle)
};

// A text laid out in lines and glyphs. Setting the same text and style again costs nothing.
class TextLayout {
public:
  struct Glyph {
    uint32_t Code = 0;  // or 0 for a picture
    Vector2 Position;   // of its left end on the base line, from the box's centre
    float Size = 0;
    float Width = 0;  // how far the next glyph is
    Color Tint;
    int SourceIndex = 0;  // of its first byte in the text
    int Number = 0;       // its index among the visible characters, without tags
    const engine::Sprite* Picture = nullptr;
    struct Letter* Shape = nullptr;
  };

  // True if anything changed.
  bool Set(const std::string& text, const TextStyle& style, Vector2 box);
  Vector2 Size() const { return _size; }  // of all lines together
  const std::vector<Glyph>& Glyphs() const { return _glyphs; }
  // `visible`: how many characters show, tags not counted; -1 all.
  void Draw(DrawList& list, const Matrix& place, const Look& look, int visible = -1) const;

  // Without a limit if `maxWidth` is 0.
  static Vector2 Measure(const std::string& text, const TextStyle& style, float maxWidth = 0);
  static std::string WithoutTags(std::string_view text);

private:
  void DrawAll(DrawList& list, const Matrix& place, const Look& look, int visible) const;

  std::string _text;
  TextStyle _style;
  Vector2 _box, _size;
  std::vector<Glyph> _glyphs;
  class Font* _font = nullptr;
};

}  // namespace engine
