#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Board/HexTileObject.h"

// The board as a whole: its background, and what a drag shows on its tiles.

namespace engine {
class SpriteRenderer;
}  // namespace engine

namespace Tarnholm {

class HexGridBehaviour;

// Stretches a picture over the whole board.
class HexGridBackgroundScaler : public engine::Component {
  COMPONENT(HexGridBackgroundScaler)
public:
  void ScaleToGrid();

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  engine::Vector2 FindScale(engine::Vector2 ratio) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;     // none: the one above
  engine::Ref<engine::SpriteRenderer> _background;  // none: the one on this object
  engine::Vector2 _padding;                         // more on each side, world units
  bool _keepAspect = true;                          // then it covers the board rather than leave a gap
  bool _fitWidth = true, _fitHeight = true;
  bool _centerToGrid = true;
  bool _autoScaleOnEnable = true;
  engine::Vector2 _centerOffset;
};

// What a drag shows on the tiles: where the building would stand, which neighbours would profit and where
// else it would do good. Of several on one tile, the first of these is seen.
class BoardHighlights {
  DESCRIBED(BoardHighlights)
public:
  void ShowFootprint(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells, bool valid);
  void ShowAdjacent(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                    const engine::Sprite* sprite);
  void ShowFade(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells);
  void Forget();  // the tiles are new ones and show nothing

private:
  void Refresh(const HexGridSpriteRenderer& tiles, const std::vector<HexCoord>& cells) const;
  void Refresh(HexTileObject& tile, HexCoord cell) const;

  // Without a picture, the tile shows its own.
  const engine::Sprite* _dragValidSprite = nullptr;
  const engine::Sprite* _dragInvalidSprite = nullptr;
  int _adjacentHighlightSortingOrder = 1000;
  const engine::Sprite* _workshopNeighborFadeSprite = nullptr;
  float _workshopNeighborFadeAlpha = 0.6f;
  float _workshopNeighborFadeDuration = 0.35f;

  std::vector<HexCoord> _footprint, _adjacent, _fade;
  bool _isValid = false;
  const engine::Sprite* _adjacentSprite = nullptr;
};

}  // namespace Tarnholm
