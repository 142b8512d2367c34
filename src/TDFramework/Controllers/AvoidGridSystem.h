#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace TD {

struct GridCell {
  bool isBlocked = false;
};

// Cells that movers reserve, so that they don't stand on each other. What lies outside is always free.
class AvoidGridSystem : public engine::Component {
  COMPONENT(AvoidGridSystem)
public:
  struct Cell {
    int Row = -1, Column = -1;
    bool operator==(const Cell&) const = default;
  };

  Cell WorldToCell(engine::Vector2 worldPos) const;
  bool IsInBounds(Cell cell) const;
  bool IsBlocked(Cell cell) const;
  bool IsBlocked(engine::Vector2 worldPos) const { return IsBlocked(WorldToCell(worldPos)); }
  void SetBlocked(Cell cell, bool blocked);
  void Reset();  // frees all

protected:
  void OnStart() override;

private:
  float cellSize = 0.1f;
  engine::Ref<engine::SceneObject> _transMin, _transMax;
  engine::Vector2 _minWorld, _maxWorld;
  int _rows = 0, _cols = 0;
  std::vector<GridCell> _grid;
};

}  // namespace TD
