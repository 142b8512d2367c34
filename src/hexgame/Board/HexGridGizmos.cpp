/*
 * Outlines the tiles of the grid as closed ribbons and lets the mouse pick among them. OnUpdate
 * turns presses into a selected tile, the tiles around it and a path, and Draw shows these later
 * through ColorOf. The grid is asked for again in each call, because a rebuild replaces it.
 */
#include "hexgame/Board/HexGridGizmos.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Ribbon.h"
#include "engine/input/Input.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Hex/HexAlgorithms.h"
#include "hexgame/Hex/HexPathfinder.h"

namespace Tarnholm {

DESCRIBE(HexGridGizmos) {
  BASE(engine::Renderer);
  FIELDS(_gridBehaviour, _mainCamera, _highlightRange);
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
    // The old path began at the previous selection, so it goes with it.
    _path.clear();
  } else if (engine::Input::WasMousePressed(1) && _selected) {
    // The selection stays, so further presses try other ends from the same start.
    _path = HexPathfinder(*grid).TryFindPath(*_selected, pointed);
  }
}

engine::Color HexGridGizmos::ColorOf(const HexTile& tile) const {
  // The first match wins: a selected tile that also lies on the path is cyan, not yellow, and a
  // blocked one shows red only outside of path, selection and range.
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
  // A little less than the hex size, so that the outlines of neighbours don't lie on the same
  // line.
  float radius = 0.98f * grid->Layout()->HexSize();
  // With 30 degrees the corners are at 30, 90, 150 and so on, and the one at 90 points straight
  // up.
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

}  // namespace Tarnholm
