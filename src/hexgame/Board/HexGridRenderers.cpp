#include "hexgame/Board/HexGridRenderers.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(HexGridTilemapRenderer) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _tileNeutral, _tileBlue, _tileRed, _clearBeforeRender, _renderOnStart);
}
DESCRIBE(HexGridBackgroundScaler) {
  FIELDS(_gridBehaviour, _background, _padding, _keepAspect, _fitWidth, _fitHeight, _centerToGrid,
         _autoScaleOnEnable, _centerOffset);
}
DESCRIBE(HexGridGizmos) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _mainCamera, _highlightRange);
}
DESCRIBE(BoardHighlights) {
  FIELDS(_dragValidSprite, _dragInvalidSprite, _adjacentHighlightSortingOrder, _workshopNeighborFadeSprite,
         _workshopNeighborFadeAlpha, _workshopNeighborFadeDuration);
}

void HexGridTilemapRenderer::OnEnable() {
  Renderer::OnEnable();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Add(this, &HexGridTilemapRenderer::Render);
}
void HexGridTilemapRenderer::OnStart() {
  if (_renderOnStart) Render();
}
void HexGridTilemapRenderer::OnDisable() {
  Renderer::OnDisable();
  if (_gridBehaviour) _gridBehaviour->OnGridRebuilt.Remove(this, &HexGridTilemapRenderer::Render);
}

void HexGridTilemapRenderer::Render() {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;
  if (_clearBeforeRender) _cells.clear();
  for (const HexTile& tile : grid->Tiles())
    _cells.push_back({grid->Layout()->HexToWorld(tile.Coord), TileOf(tile.Area)});
  std::sort(_cells.begin(), _cells.end(), [](const Cell& a, const Cell& b) {
    return a.Center.y != b.Center.y ? a.Center.y > b.Center.y : a.Center.x < b.Center.x;
  });
  _bounds = _gridBehaviour->Bounds().value_or(engine::Rect());
}

const engine::Sprite* HexGridTilemapRenderer::TileOf(HexArea area) const {
  const engine::Sprite* tile = area == HexArea::Red ? _tileRed : area == HexArea::Blue ? _tileBlue : nullptr;
  return tile ? tile : _tileNeutral;
}

void HexGridTilemapRenderer::Draw(engine::DrawList& list) {
  for (const Cell& cell : _cells) {
    if (cell.Tile)
      list.Picture(cell.Tile, cell.Tile->InWorld, {1, 0, cell.Center.x, 0, 1, cell.Center.y}, _look);
  }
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
  Vector2 target = board->Size() + _padding * 2, size = sprite->SizeInWorld();
  if (size.x <= 0 || size.y <= 0) return;
  engine::SceneObject* object = _background->Owner();
  object->SetLocalScale({FindScale({target.x / size.x, target.y / size.y}), object->LocalScale().z});
  if (_centerToGrid) object->SetPosition({board->Center() + _centerOffset, object->Position().z});
}

Vector2 HexGridBackgroundScaler::FindScale(Vector2 ratio) const {
  if (!_keepAspect) {
    engine::Vector3 scale = _background->Owner()->LocalScale();
    return {_fitWidth ? ratio.x : scale.x, _fitHeight ? ratio.y : scale.y};
  }
  float both = _fitWidth && _fitHeight ? std::max(ratio.x, ratio.y)
               : _fitWidth             ? ratio.x
               : _fitHeight            ? ratio.y
                                       : 1;
  return {both, both};
}

void HexGridGizmos::OnUpdate() {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid || !_mainCamera) return;
  HexCoord pointed =
      grid->Layout()->WorldToHex(_mainCamera->ScreenToWorld(engine::Input::MousePosition()).XY());
  if (!grid->Contains(pointed)) return;
  if (engine::Input::WasMousePressed(0)) {
    _selected = pointed;
    _highlighted = HexAlgorithms::GetWithinRange(pointed, _highlightRange);
    _path.clear();
  } else if (engine::Input::WasMousePressed(1) && _selected) {
    _path = HexPathfinder(*grid).TryFindPath(*_selected, pointed);
  }
}

engine::Color HexGridGizmos::ColorOf(const HexTile& tile) const {
  if (tile.Coord.IsIn(_path)) return {0, 1, 1};
  if (tile.Coord == _selected) return {1, 0.92f, 0.016f};
  if (tile.Coord.IsIn(_highlighted)) return {1, 0.6f, 0.1f};
  if (!tile.Walkable) return {1, 0, 0};
  return tile.Area == HexArea::Red    ? engine::Color{1, 0.3f, 0.3f}
         : tile.Area == HexArea::Blue ? engine::Color{0.2f, 0.6f, 1}
                                      : engine::Color::White;
}

engine::Rect HexGridGizmos::WorldBounds() const {
  return _gridBehaviour ? _gridBehaviour->Bounds().value_or(engine::Rect()) : engine::Rect();
}

void HexGridGizmos::Draw(engine::DrawList& list) {
  const HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;
  float radius = 0.98f * grid->Layout()->HexSize();
  float turn = grid->Layout()->Orientation() == HexOrientation::PointyTop ? 30 : 0;
  for (const HexTile& tile : grid->Tiles()) {
    engine::Vector2 center = grid->Layout()->HexToWorld(tile.Coord);
    std::vector<engine::RibbonPoint> corners;
    for (int k = 0; k < 6; ++k) {
      float angle = (60 * static_cast<float>(k) + turn) * engine::DegreesToRadians;
      corners.push_back({center + engine::Vector2(std::cos(angle), std::sin(angle)) * radius, 0.05f, {}});
    }
    engine::DrawRibbon(list, corners, true, nullptr, {}, {.Tint = ColorOf(tile)});
  }
}

void BoardHighlights::ShowFootprint(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                    bool valid) {
  if (cells == _footprint && valid == _isValid) return;
  _isValid = valid;
  _footprint.swap(cells);
  Refresh(tiles, cells);
  Refresh(tiles, _footprint);
}

void BoardHighlights::ShowAdjacent(const HexGridSpriteRenderer& tiles, std::vector<HexCoord> cells,
                                   const engine::Sprite* sprite) {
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
