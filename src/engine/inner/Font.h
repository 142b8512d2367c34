#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/inner/Atlas.h"

namespace engine {

class LetterTexture;

// The straight piece of a closed outline; insides lie to one side of all of them.
struct OutlinePiece {
  Vector2 From, To;
};

// A picture that tells each texel's distance to the nearest outline: 128 on it, 255 `spread` texels inside, 0
// as far outside. The rows go downward from the top; the outline's y points up, (0, 0) at the picture's lower
// left.
//
// FreeType can draw such pictures too, but takes 250 times as long: 1.5 s for the letters of one screen.
std::vector<uint8_t> DrawDistances(const std::vector<OutlinePiece>& outline, int width, int height,
                                   int spread);

// One letter's measures, in parts of the text's size.
struct Letter {
  float Advance = 0;
  // Its picture, from the point where it begins on the base line. Nothing for blanks.
  float Left = 0, Bottom = 0, Width = 0, Height = 0;
  unsigned Glyph = 0;
  // Where its picture is, once it has been drawn.
  bool IsPlaced = false;
  Atlas::Region Region;
};

// The game's font, Dosis ExtraBold, and others for the letters that it lacks. All sizes and outlines are
// drawn from one picture of each letter, which tells the distance to the letter's edge.
class Font {
public:
  static constexpr int PictureSize = 64;  // texels of the text's size
  static constexpr int Spread = 10;       // texels to both sides of an edge in which distances are told

  ~Font();

  // The first that has every letter of the text.
  static Font& For(std::string_view text);

  Letter& Find(uint32_t code);
  float Kerning(const Letter& left, const Letter& right) const;
  float Ascent() const;
  float LineHeight() const;
  // Draws the letter for the texture if that hasn't happened yet.
  void Place(Letter& letter);

  // Sends new letters to the texture. A new texture gets all of them again.
  static void Upload(LetterTexture& texture);
  static void ForgetPictures();

private:
  struct Face;
  explicit Font(std::unique_ptr<Face> face);
  friend struct Fonts;
  std::unique_ptr<Face> _face;
};

}  // namespace engine
