#pragma once

#include "hexgame/Board/HexTileObject.h"

namespace Tarnholm {

// Shows the board: one tile object for each tile, with a picture of its area. They begin anew whenever areas
// change, so nobody keeps one or what he did to it.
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
  const engine::Sprite* SpriteOf(const HexTile& tile) const;
  HexTileObject* CreateTile();

  engine::Ref<HexGridBehaviour> _gridBehaviour;  // none: the one above
  engine::Ref<HexTileObject> _tilePrefab;
  const engine::Sprite* _spriteNeutral = nullptr;
  const engine::Sprite* _spriteBlue = nullptr;  // none: the neutral one
  const engine::Sprite* _spriteRed = nullptr;
  // More looks of the same, mixed in.
  std::vector<const engine::Sprite*> _moreNeutral, _moreBlue, _moreRed;
  bool _clearBeforeRender = true, _renderOnStart = true;
  engine::Vector3 _tileScale{1, 1, 1};
  float _tileZ = 0;
  int _sortingOrder = 0;

  std::vector<engine::Ref<HexTileObject>> _spawned;
  HexMap<HexTileObject*> _tileMap;
};

}  // namespace Tarnholm
