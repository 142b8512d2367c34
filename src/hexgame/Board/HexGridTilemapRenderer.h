#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "hexgame/Hex/HexGrid.h"

namespace Tarnholm {

class HexGridBehaviour;

// Draws the whole board at once, for places where nobody needs its single tiles: a preview, a small map. It
// shows the areas as they were when the board was built.
class HexGridTilemapRenderer : public engine::Renderer {
  COMPONENT(HexGridTilemapRenderer)
public:
  void Render();

  engine::Rect WorldBounds() const override { return _bounds; }
  void Draw(engine::DrawList& list) override;

protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

private:
  struct Cell {
    engine::Vector2 Center;
    const engine::Sprite* Tile;
  };
  const engine::Sprite* TileOf(HexArea area) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;
  const engine::Sprite* _tileNeutral = nullptr;
  const engine::Sprite* _tileBlue = nullptr;  // none: the neutral one
  const engine::Sprite* _tileRed = nullptr;
  bool _clearBeforeRender = true, _renderOnStart = true;

  std::vector<Cell> _cells;  // the upper rows first
  engine::Rect _bounds;
};

}  // namespace Tarnholm
