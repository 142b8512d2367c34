/*
 * Finds sprites by name and puts them on images, which are switched off when nothing is found.
 */
#include "hexgame/UI/Icons.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"

namespace Tarnholm {

const engine::Sprite* FindIcon(std::string_view name) {
  return !name.empty() && engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : nullptr;
}

bool ShowIcon(engine::Image* image, std::string_view name) {
  const engine::Sprite* icon = FindIcon(name);
  if (!image) return icon != nullptr;
  // Also set when null, so the former picture doesn't stay.
  image->SetSprite(icon);
  image->SetEnabled(icon != nullptr);
  return icon != nullptr;
}

}  // namespace Tarnholm
