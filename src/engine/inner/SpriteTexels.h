#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/inner/SvgDrawing.h"

namespace engine {

// Where the pixels of known sprites come from. May be asked on any thread.
class SpriteLibrary {
public:
  // None, with a reason, if the drawing has gone or broken since.
  static std::optional<SvgDrawing> DrawingOf(const Sprite& sprite, std::string& error);
  // Tells one drawing from another without making it again.
  static uint64_t HashOf(const Sprite& sprite);
  // The pixels of a sprite that was made from some; none for all others.
  static std::shared_ptr<const Bitmap> BitmapOf(const Sprite& sprite);
  static std::vector<std::string> AllNames();
  static const Sprite* Known(int id);  // none with such a number yet
};

// A sprite as the atlas takes it: premultiplied, surrounded by a margin that repeats its edge, and twice more
// at half and quarter size, so that it stays smooth where it is drawn smaller.
struct SpriteTexels {
  static constexpr int Levels = 3;
  static constexpr int Step = 1 << (Levels - 1);  // places and sizes in the atlas are multiples of it
  static constexpr int Margin = 4;

  // A side with its margin.
  static int Padded(int side) { return (side + 2 * Margin + Step - 1) / Step * Step; }

  int Width = 0, Height = 0;              // of the picture itself
  int PaddedWidth = 0, PaddedHeight = 0;  // with the margin
  std::array<std::vector<uint32_t>, Levels> Texels;
};

struct SpriteOrder {
  const engine::Sprite* Sprite = nullptr;
  int Width = 0, Height = 0;  // in texels
  int Zoom = 0;               // how many steps larger than the design it is wanted
  bool operator==(const SpriteOrder&) const = default;
};

// Draws sprites from their sources, several at once, or takes them from the cache on disk where they are
// still the same. What can't be drawn is logged and stays clear.
std::vector<SpriteTexels> DrawSprites(const std::vector<SpriteOrder>& orders);

// Begins to draw sprites on another thread. DrawSprites takes them from there, and waits if they aren't
// finished: the result is the same, only sooner. Sprites that the next call doesn't name again are forgotten.
// In a browser, the page's helpers draw them into the cache.
void DrawSpritesAhead(const std::vector<SpriteOrder>& orders);

// Only in a browser's page: its helpers draw these sprites before all others. Each call asks for some and
// takes them off the list. False if there is nothing to wait for.
bool AwaitSprites(std::vector<SpriteOrder>& orders);

// Called by a helper of the page: draws a sprite and returns its file for the cache; empty if it can't be
// drawn.
std::string SpriteFile(const std::string& text, int width, int height, uint64_t source);

// An SVG text that says it is that large, as premultiplied texels; empty, with a reason, if it can't be
// drawn.
std::vector<uint32_t> DrawSvg(const std::string& text, int width, int height, std::string& error);

}  // namespace engine
