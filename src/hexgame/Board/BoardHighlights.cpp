/*
 * Keeps three sets of cells and, when one changes, redraws the tiles that were in it and those
 * that are now. A redraw works out the tile's look afresh from all three sets, so these may
 * overlap and change in any order. The pulse of the fade is handled apart from that, as it has to
 * start and stop just once for a cell.
 */
#include "hexgame/Board/BoardHighlights.h"

#include <algorithm>

namespace Tarnholm {

DESCRIBE(BoardHighlights) {
  FIELDS(_dragValidSprite, _dragInvalidSprite, _adjacentHighlightSortingOrder, _workshopNeighborFadeSprite,
         _workshopNeighborFadeAlpha, _workshopNeighborFadeDuration);
}

void BoardHighlights::ShowFootprint(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                    bool valid) {
  if (cells == _footprint && valid == _isValid) return;
  _isValid = valid;
  // After the swap, cells holds the old footprint. Going from tiles A and B to B and C, A gets its
  // other look back and B is merely drawn twice.
  _footprint.swap(cells);
  Refresh(tiles, cells);
  Refresh(tiles, _footprint);
}

void BoardHighlights::ShowAdjacent(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                   const engine::Sprite* sprite) {
  // Nothing can be shown without a picture, so this counts as an empty set and clears the former
  // tiles.
  if (!sprite) cells.clear();
  if (cells == _adjacent && sprite == _adjacentSprite) return;
  _adjacentSprite = sprite;
  _adjacent.swap(cells);
  Refresh(tiles, cells);
  Refresh(tiles, _adjacent);
}

void BoardHighlights::ShowFade(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells) {
  if (cells == _fade) return;
  _fade.swap(cells);
  for (HexCoord cell : cells) {
    HexTileObject* tile = tiles.TryGetTile(cell);
    // A cell that stays in the set is skipped here and in the loop below, so its pulse runs on
    // undisturbed.
    if (!tile || cell.IsIn(_fade)) continue;
    tile->StopFadePulse();
    tile->ResetTint();
  }
  for (HexCoord cell : _fade) {
    HexTileObject* tile = tiles.TryGetTile(cell);
    if (tile && !cell.IsIn(cells)) {
      tile->StartFadePulse(_workshopNeighborFadeAlpha, _workshopNeighborFadeDuration);
    }
  }
  Refresh(tiles, cells);
  Refresh(tiles, _fade);
}

void BoardHighlights::Forget() {
  // If the old cells were kept, showing the same ones on the new tiles would return early and draw
  // nothing.
  _footprint.clear();
  _adjacent.clear();
  _fade.clear();
}

void BoardHighlights::Refresh(const HexGridSpriteRenderer& tiles, const std::vector<HexCoord>& cells) const {
  for (HexCoord cell : cells) {
    if (HexTileObject* tile = tiles.TryGetTile(cell)) Refresh(*tile, cell);
  }
}

void BoardHighlights::Refresh(HexTileObject& tile, HexCoord cell) const {
  const engine::Sprite* sprite = nullptr;
  // The adjacent look alone raises the order, so a tile that passes from it to another look must
  // first lose it.
  tile.ResetSortingOrder();
  if (cell.IsIn(_footprint)) {
    sprite = _isValid ? _dragValidSprite : _dragInvalidSprite;
  } else if (cell.IsIn(_adjacent)) {
    sprite = _adjacentSprite;
    tile.SetSortingOrderOverride(_adjacentHighlightSortingOrder);
  } else if (cell.IsIn(_fade)) {
    sprite = _workshopNeighborFadeSprite;
  }
  if (sprite) {
    tile.SetSpriteOverride(sprite);
  } else {
    tile.ResetSprite();
  }
}

}  // namespace Tarnholm
