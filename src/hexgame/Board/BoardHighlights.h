#pragma once

#include "hexgame/Board/HexTileObject.h"

namespace Tarnholm {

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
