/*
 * Keeps the tile objects in step with the grid. Each update of the areas runs Render, which hands
 * the existing objects out again in the order of the grid's tiles, makes those that are lacking
 * and destroys those left over. The list and the map are filled together, so a lookup by
 * coordinate finds the object that was set up last.
 */
#include "hexgame/Board/HexGridSpriteRenderer.h"

#include "hexgame/Board/HexGridBehaviour.h"

namespace Tarnholm {

using engine::Sprite;

DESCRIBE(HexGridSpriteRenderer) {
  FIELDS(_gridBehaviour, _tilePrefab, _spriteNeutral, _spriteBlue, _spriteRed, _moreNeutral, _moreBlue,
         _moreRed, _clearBeforeRender, _renderOnStart, _tileScale, _tileZ, _sortingOrder);
}

void HexGridSpriteRenderer::OnEnable() {
  if (!_gridBehaviour) _gridBehaviour = GetComponentInParent<HexGridBehaviour>();
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Add(this, &HexGridSpriteRenderer::Render);
}
void HexGridSpriteRenderer::OnStart() {
  // Catches a grid whose update came before this object was listening.
  if (_renderOnStart) Render();
}
void HexGridSpriteRenderer::OnDisable() {
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Remove(this, &HexGridSpriteRenderer::Render);
}

void HexGridSpriteRenderer::Render() {
  HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  if (!grid) return;
  std::vector<engine::Ref<HexTileObject>> reusable;
  if (_clearBeforeRender) {
    // The swap empties the list and keeps the old objects at hand. The map holds plain pointers
    // and must not outlive them.
    reusable.swap(_spawned);
    _tileMap.Clear();
  }
  std::size_t used = 0;
  for (const HexTile& tile : grid->Tiles()) {
    HexTileObject* object = used < reusable.size() ? reusable[used++].Get() : nullptr;
    // Either the old objects are used up or this one is gone.
    if (!object) object = CreateTile();
    engine::Vector3 position(grid->Layout()->HexToWorld(tile.Coord), _tileZ);
    object->Setup(_gridBehaviour, tile, SpriteOf(tile), position, _tileScale, _sortingOrder);
    _spawned.push_back(object);
    _tileMap.Set(tile.Coord, object);
  }
  // With 50 old objects and 40 tiles, the last 10 go here.
  for (; used < reusable.size(); ++used) {
    if (reusable[used]) engine::Destroy(reusable[used]->Owner());
  }
}

HexTileObject* HexGridSpriteRenderer::CreateTile() {
  HexTileObject* tile = nullptr;
  if (_tilePrefab) tile = engine::Clone(_tilePrefab.Get(), Owner());
  // A bare object is enough, as Setup adds the sprite renderer.
  if (!tile) tile = engine::SceneObject::Create("HexTile", Owner())->AddComponent<HexTileObject>();
  tile->Owner()->SetSiblingIndex(
      0);  // tiles come from the bottom up; the lower ones are drawn over the upper
  return tile;
}

const Sprite* HexGridSpriteRenderer::SpriteOf(const HexTile& tile) const {
  const Sprite* first = tile.Area == HexArea::Red    ? _spriteRed
                        : tile.Area == HexArea::Blue ? _spriteBlue
                                                     : nullptr;
  const auto* more = tile.Area == HexArea::Red    ? &_moreRed
                     : tile.Area == HexArea::Blue ? &_moreBlue
                                                  : &_moreNeutral;
  // A land without its own picture borrows the neutral one, but still mixes in its own further
  // looks.
  if (!first) first = _spriteNeutral;
  // The same tile always looks the same, its neighbours mostly differ.
  uint32_t mixed =
      static_cast<uint32_t>(tile.Coord.Q) * 0x9E3779B1u + static_cast<uint32_t>(tile.Coord.R) * 0x85EBCA77u;
  // One look more than the list has, for the first picture. With two in the list, Q 0 and R 1 give
  // 34283, which leaves 2: the second of the list.
  std::size_t look = (mixed >> 16) % (more->size() + 1);
  return look == 0 ? first : (*more)[look - 1];
}

}  // namespace Tarnholm
