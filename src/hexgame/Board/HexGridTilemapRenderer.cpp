/*
 * Draws the board from a copy of the grid. Render turns the tiles into centres and pictures, sorts
 * them and stores the bounds; Draw only goes through that list. A change of areas alone is not
 * heard here, so the copy stays until the next rebuild or call of Render.
 */
#include "hexgame/Board/HexGridTilemapRenderer.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

DESCRIBE(HexGridTilemapRenderer) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _tileNeutral, _tileBlue, _tileRed, _clearBeforeRender, _renderOnStart);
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
  // Otherwise the tiles are added to those of earlier calls.
  if (_clearBeforeRender) _cells.clear();
  for (const HexTile& tile : grid->Tiles())
    _cells.push_back({grid->Layout()->HexToWorld(tile.Coord), TileOf(tile.Area)});
  // Higher centres come first and are drawn first, so lower tiles cover them. Centres (0,2),
  // (1,0), (0,0) end up as (0,2), (0,0), (1,0).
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
    // A cell has no picture if neither its area nor the neutral land has one. The matrix only
    // moves the picture to the centre, without turning or scaling it.
    if (cell.Tile)
      list.Picture(cell.Tile, cell.Tile->InWorld, {1, 0, cell.Center.x, 0, 1, cell.Center.y}, _look);
  }
}

}  // namespace Tarnholm
