#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "hexgame/Hex/HexGrid.h"

// The board as single tiles.

namespace Tarnholm {

class HexGridBehaviour;

// One tile as it is seen. A drag lays other pictures over it for a while.
class HexTileObject : public engine::Component {
  COMPONENT(HexTileObject)
public:
  // Makes it new, whatever was done to it before.
  void Setup(HexGridBehaviour* gridBehaviour, const HexTile& tile, const engine::Sprite* sprite,
             engine::Vector3 position, engine::Vector3 scale, int sortingOrder);
  void UpdateArea(HexArea area, const engine::Sprite* sprite);

  engine::SpriteRenderer* Renderer() const { return _renderer; }
  HexGridBehaviour* GridBehaviour() const { return _gridBehaviour; }
  HexCoord Coord() const { return _coord; }
  HexArea Area() const { return _area; }

  void SetSpriteOverride(const engine::Sprite* sprite);  // none changes nothing
  void ResetSprite();
  // What lies on the tile itself, as long as nothing else is laid over it; none: the land's own picture.
  void SetGround(const engine::Sprite* sprite);
  void SetSortingOrderOverride(int order);
  void ResetSortingOrder();
  void SetTint(engine::Color color);
  void SetTintAlpha(float alpha);
  void ResetTint();

  void StartFadePulse(float targetAlpha, float duration);  // there and back without end
  void StopFadePulse();                                    // leaves the colour as it is
  void PlayPulse(float scaleMultiplier, float duration);   // grows and shrinks once

private:
  engine::Ref<engine::SpriteRenderer> _renderer;
  engine::Ref<HexGridBehaviour> _gridBehaviour;
  HexCoord _coord;
  HexArea _area = HexArea::Neutral;
  engine::Color _baseColor;
  const engine::Sprite* _baseSprite = nullptr;
  const engine::Sprite* _ground = nullptr;
  bool _spriteOverrideActive = false;
  int _baseSortingOrder = 0;
  bool _sortingOverrideActive = false;
  engine::Vector3 _baseScale{1, 1, 1};
  engine::Tween _fadeTween, _pulseTween;
};

// Shows the board: one tile object for each tile, with a picture of its area. They are made anew whenever
// areas change, so don't keep pointers to them.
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
