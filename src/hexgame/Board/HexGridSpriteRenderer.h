#pragma once

#include "hexgame/Board/HexTileObject.h"

namespace Tarnholm {

// Shows the board: one tile object for each tile, with the picture of its area. Tile objects are made anew
// whenever areas change, so nobody keeps one.
class HexGridSpriteRenderer : public engine::Component {
  COMPONENT(HexGridSpriteRenderer)
public:
  void Render();
  HexTileObject* TryGetTile(HexCoord coord) const { return _tileMap.Get(coord); }  // or none
  const std::vector<engine::Ref<HexTileObject>>& Tiles() const { return _spawned; }

protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

private:
  const engine::Sprite* SpriteOf(HexArea area) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<HexTileObject> _tilePrefab;
  const engine::Sprite* _spriteNeutral = nullptr;
  const engine::Sprite* _spriteBlue = nullptr;
  const engine::Sprite* _spriteRed = nullptr;
  bool _clearBeforeRender = true, _renderOnStart = true;
  engine::Vector3 _tileScale{1, 1, 1};
  float _tileZ = 0;
  int _sortingOrder = 0;

  std::vector<engine::Ref<HexTileObject>> _spawned;
  HexMap<HexTileObject*> _tileMap;
};

}  // namespace Tarnholm
