/*
 * Fits a background picture to the board and paints what a drag shows on single tiles. The scaler
 * measures the board's bounds when it is enabled, if set so, and after each rebuild. The
 * highlights keep three sets of cells; a change to one stores the new set first and then refreshes
 * the old and the new cells. Refresh decides from all three sets together, so the sets can change
 * independently of each other.
 */
#include "hexgame/Board/HexGridRenderers.h"

#include <algorithm>

#include "engine/graphics/SpriteRenderer.h"
#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(HexGridBackgroundScaler) {
  FIELDS(_gridBehaviour, _background, _padding, _keepAspect, _fitWidth, _fitHeight, _centerToGrid,
         _autoScaleOnEnable, _centerOffset);
}
DESCRIBE(BoardHighlights) {
  FIELDS(_dragValidSprite, _dragInvalidSprite, _adjacentHighlightSortingOrder, _workshopNeighborFadeSprite,
         _workshopNeighborFadeAlpha, _workshopNeighborFadeDuration);
}

void HexGridBackgroundScaler::OnWake() {
  if (!_background) _background = GetComponent<engine::SpriteRenderer>();
}

// Its shape never changes without this, and areas don't matter here.
void HexGridBackgroundScaler::OnEnable() {
  if (!_gridBehaviour) _gridBehaviour = GetComponentInParent<HexGridBehaviour>();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &HexGridBackgroundScaler::ScaleToGrid);
  if (_autoScaleOnEnable) ScaleToGrid();
}

void HexGridBackgroundScaler::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &HexGridBackgroundScaler::ScaleToGrid);
}

void HexGridBackgroundScaler::ScaleToGrid() {
  std::optional<engine::Rect> board = _gridBehaviour ? _gridBehaviour->Bounds() : std::nullopt;
  const engine::Sprite* sprite = _background ? _background->GetSprite() : nullptr;
  if (!board || !sprite) return;
  // A board 10 wide with a padding of 1 gives a target of 12; a picture 4 wide then needs a scale
  // of 3.
  Vector2 target = board->Size() + _padding * 2, size = sprite->SizeInWorld();
  // Both sizes are divisors below.
  if (size.x <= 0 || size.y <= 0) return;
  engine::SceneObject* object = _background->Owner();
  object->SetLocalScale({FindScale({target.x / size.x, target.y / size.y}), object->LocalScale().z});
  // Only x and y move; z is kept, and with it the depth.
  if (_centerToGrid) object->SetPosition({board->Center() + _centerOffset, object->Position().z});
}

Vector2 HexGridBackgroundScaler::FindScale(Vector2 ratio) const {
  if (!_keepAspect) {
    engine::Vector3 scale = _background->Owner()->LocalScale();
    // A side that isn't fitted keeps the scale it has now.
    return {_fitWidth ? ratio.x : scale.x, _fitHeight ? ratio.y : scale.y};
  }
  // The larger ratio covers both sides: for 3 and 2 both become 3, and the picture sticks out
  // above and below. With neither side fitted the scale goes back to 1.
  float both = _fitWidth && _fitHeight ? std::max(ratio.x, ratio.y)
               : _fitWidth             ? ratio.x
               : _fitHeight            ? ratio.y
                                       : 1;
  return {both, both};
}

void BoardHighlights::ShowFootprint(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                    bool valid) {
  if (cells == _footprint && valid == _isValid) return;
  _isValid = valid;
  // After the swap, cells holds the previous footprint. Its tiles are refreshed too, so that those
  // no longer covered get back what belongs there.
  _footprint.swap(cells);
  Refresh(tiles, cells);
  Refresh(tiles, _footprint);
}

void BoardHighlights::ShowAdjacent(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                   const engine::Sprite* sprite) {
  // Without a picture there is nothing to show, so the set becomes empty and the tiles shown
  // before are restored.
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
  // From here on cells holds the old set. A tile in both sets is skipped in both loops, so its
  // pulse runs on without a jump.
  for (HexCoord cell : cells) {
    HexTileObject* tile = tiles.TryGetTile(cell);
    if (!tile || cell.IsIn(_fade)) continue;
    tile->StopFadePulse();
    // Stopping leaves the alpha wherever the pulse was, so the colour has to be put back as well.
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

// Doesn't touch the tiles. If the sets were kept, showing the same cells again would count as no
// change and return early, and the new tiles would stay bare.
void BoardHighlights::Forget() {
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
  // Only adjacent tiles are raised, so a tile that passes from there to the footprint must first
  // drop back to its usual order.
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
    // Reached for a cell in no set, and also for one whose set has no picture.
    tile.ResetSprite();
  }
}

}  // namespace Tarnholm
