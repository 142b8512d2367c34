/*
 * Divides a rectangle of the world into square cells that can be marked as blocked. OnStart
 * measures it between two scene objects and makes the cells, which lie row by row in one array.
 */
#include "TDFramework/Controllers/AvoidGridSystem.h"

#include <cmath>

#include "engine/base/Log.h"

namespace TD {

DESCRIBE(AvoidGridSystem) {
  FIELDS(cellSize, _transMin, _transMax);
}

void AvoidGridSystem::OnStart() {
  constexpr double mostCells = 1 << 22;
  if (_transMin) _minWorld = _transMin->Position().XY();
  if (_transMax) _maxWorld = _transMax->Position().XY();
  engine::Vector2 size = _maxWorld - _minWorld;
  double rows = std::ceil(size.y / cellSize), cols = std::ceil(size.x / cellSize);
  // Written as a negation so that NaN, as from 0 / 0, fails too. After a failure rows and columns
  // stay 0, so each cell is out of bounds and counts as free.
  if (!(rows > 0 && cols > 0 && rows * cols <= mostCells)) {
    engine::Log::Error(fmt::format("An avoid grid of {} x {} cells reserves nothing", cols, rows), this);
    return;
  }
  _rows = static_cast<int>(rows);
  _cols = static_cast<int>(cols);
  _grid.assign(static_cast<size_t>(_rows * _cols), {});
}

AvoidGridSystem::Cell AvoidGridSystem::WorldToCell(engine::Vector2 worldPos) const {
  // Rounds down, not towards zero: with cells of 0.5 from 0, 0.75 falls in cell 1 and -0.25 in -1,
  // which is outside.
  return {engine::ToInt32(std::floor((worldPos.y - _minWorld.y) / cellSize)),
          engine::ToInt32(std::floor((worldPos.x - _minWorld.x) / cellSize))};
}

bool AvoidGridSystem::IsInBounds(Cell cell) const {
  return cell.Row >= 0 && cell.Row < _rows && cell.Column >= 0 && cell.Column < _cols;
}

bool AvoidGridSystem::IsBlocked(Cell cell) const {
  return IsInBounds(cell) && _grid[static_cast<size_t>(cell.Row * _cols + cell.Column)].isBlocked;
}

void AvoidGridSystem::SetBlocked(Cell cell, bool blocked) {
  if (IsInBounds(cell)) _grid[static_cast<size_t>(cell.Row * _cols + cell.Column)].isBlocked = blocked;
}

void AvoidGridSystem::Reset() {
  for (GridCell& cell : _grid) cell.isBlocked = false;
}

}  // namespace TD
