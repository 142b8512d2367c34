#pragma once

#include <memory>

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SvgDrawing.h"

namespace engine {

// Where the pixels of known sprites come from. May be asked on any thread.
class SpriteLibrary {
public:
  // None, with a reason, if the drawing has gone or broken since.
  static std::optional<SvgDrawing> DrawingOf(const Sprite& sprite, std::string& error);
  // Of sprites that were made from pixels; none for the others.
  static std::shared_ptr<const Bitmap> BitmapOf(const Sprite& sprite);
};

}  // namespace engine
