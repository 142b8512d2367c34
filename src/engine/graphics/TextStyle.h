#pragma once

#include "engine/describe/Describe.h"

namespace engine {

enum class TextAlign { Left, Center, Right };
DESCRIBED_ENUM(TextAlign)
enum class TextVerticalAlign { Top, Middle, Bottom };
DESCRIBED_ENUM(TextVerticalAlign)

// How a text looks. Tags in it: <color=#RRGGBB> (or #RRGGBBAA, or a plain name such as red), <size=40>, <b>,
// each with its end; what is no tag is text. <quad name=Gold size=40 width=1 /> stands for a picture of that
// name in the line; a name that no sprite has leaves its place free.
struct TextStyle {
  float Size = 40;  // design pixels, or world units in the world
  engine::Color Color;
  float Outline = 0;  // width in design pixels; drawn once more below by 7 % of the size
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

}  // namespace engine
