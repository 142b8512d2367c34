/*
 * Picks a building's still picture by a name made of its id and star.
 */
#include "hexgame/Building/BuildingSpriteRenderer.h"

#include "engine/graphics/SpriteRenderer.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

DESCRIBE(BuildingSpriteRenderer) {
  BASE(BuildingRenderer);
  FIELDS(_spriteRenderer);
}

void BuildingSpriteRenderer::ApplyStar() {
  std::string id = _building->ID();
  if (!_spriteRenderer || id.empty()) return;
  std::string name = id + "_" + std::to_string(_building->Star()), site = id + "_build";
  // A missing site picture falls back to the star's own; if that is missing too, the sprite is
  // cleared.
  if (_building->IsUnderConstruction() && engine::Sprite::Exists(site)) name = site;
  _spriteRenderer->SetSprite(engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : nullptr);
}

}  // namespace Tarnholm
