#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingRenderer.h"
#include "hexgame/Hex/HexCoord.h"
#include "hexgame/Hex/HexGrid.h"

// A board and buildings of plain pictures, and lists of tiles.

namespace Tarnholm {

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

// For developers: outlines all tiles in their area's colour. A tap marks a tile and those around it, the
// second mouse button shows the way from there.
class HexGridGizmos : public engine::Renderer {
  COMPONENT(HexGridGizmos)
public:
  engine::Rect WorldBounds() const override;
  void Draw(engine::DrawList& list) override;

protected:
  void OnUpdate() override;

private:
  engine::Color ColorOf(const HexTile& tile) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<engine::Camera> _mainCamera;
  int _highlightRange = 3;

  std::optional<HexCoord> _selected;
  std::vector<HexCoord> _highlighted, _path;
};

// Draws a building by one still picture for each star: Farmland_2, and Farmland_build while it is built.
class BuildingSpriteRenderer : public BuildingRenderer {
  COMPONENT(BuildingSpriteRenderer)
protected:
  void ApplyStar() override;
  void ApplyConstruction() override { ApplyStar(); }

private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
};

// Sets of tiles around and between others. Whether a board has them is another question.
class HexAlgorithms {
public:
  static std::vector<HexCoord> GetRing(HexCoord center, int radius);        // exactly that far away
  static std::vector<HexCoord> GetSpiral(HexCoord center, int radius);      // the centre, then ring by ring
  static std::vector<HexCoord> GetWithinRange(HexCoord center, int range);  // column by column
  static std::vector<HexCoord> GetLine(HexCoord a, HexCoord b);             // both included
};

}  // namespace Tarnholm
