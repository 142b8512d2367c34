/*
 * Finds which circles touch and tells them who entered, stayed or left, without testing every
 * pair. Circles register with the grid when enabled. At each interval a pass copies them into a
 * snapshot, sorts that into cells, tests circles in the same or adjacent cells and reports the
 * contacts. Listeners run in that last step and may change registrations, so it works on the
 * snapshot and checks registration numbers. RadarSpatialGrid listens to one circle and passes the
 * units behind the others to its radar.
 */
#include "TDFramework/offered/SpatialGridCollision.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

namespace TD {

using engine::Vector2;

DESCRIBE(RadarSpatialGrid) {
  BASE(Radar);
  FIELDS(_spObject);
}
DESCRIBE(QDCircle2DObject) {
  FIELDS(_radius, _collisionMask);
}
DESCRIBE(SpatialGridCollision) {
  FIELDS(_gridCellSize, _worldMin, _worldMax, _interval, _initOnCreate);
}

namespace {

constexpr double MostCells = 1 << 22;

// From where to where something of this size reaches on one axis, in cells.
int CellOf(float position, float min, float size) {
  // Rounds down, not towards zero, so positions below the minimum get negative cells: with a
  // minimum of 0 and a size of 2, 5 gives 2 and -1 gives -1.
  return engine::ToInt32(std::floor(static_cast<double>(position - min) / static_cast<double>(size)));
}

}  // namespace

void QDCircle2DObject::OnEnable() {
  if (SpatialGridCollision* grid = SpatialGridCollision::Instance()) grid->RegisterObject(this);
}
void QDCircle2DObject::OnDisable() {
  if (SpatialGridCollision* grid = SpatialGridCollision::Instance()) grid->UnregisterObject(this);
}

// Listeners may take this circle, or others, off the grid.
void QDCircle2DObject::HandleCollision(std::span<const engine::Ref<QDCircle2DObject>> current) {
  auto holds = [](const auto& list, QDCircle2DObject* other) {
    return std::find(list.begin(), list.end(), other) != list.end();
  };
  uint32_t registration = _registration;
  // The older list now holds the last pass's contacts. The other is filled just before each
  // report, so a circle that wasn't reported because of an early return isn't recorded as touched.
  std::swap(_previousCollisions, _olderCollisions);
  _previousCollisions.clear();
  for (const engine::Ref<QDCircle2DObject>& other : current) {
    if (!other || other->_gridIndex < 0) continue;
    _previousCollisions.push_back(other);
    if (holds(_olderCollisions, other)) {
      OnColliderStay(other);
    } else {
      OnColliderEnter(other);
    }
    // The number is compared as well, since a listener may have taken this circle off and put it
    // back, which makes the rest of this report outdated.
    if (_gridIndex < 0 || _registration != registration) return;
  }
  for (const engine::Ref<QDCircle2DObject>& other : _olderCollisions) {
    // A circle taken off between two passes is missing from the current ones too, so its exit is
    // reported here as long as it still exists.
    if (!other || holds(current, other)) continue;
    OnColliderExit(other);
    if (_gridIndex < 0 || _registration != registration) return;
  }
}

void SpatialGridCollision::OnWake() {
  _instance = this;
  if (_initOnCreate) InitGrid(true);
}

void SpatialGridCollision::OnEnable() {
  StartRoutine(PassLoop());
}

engine::Routine SpatialGridCollision::PassLoop() {
  // Read once, so a later change to _interval doesn't reach a loop that is already running.
  const float interval = _interval;
  while (true) {
    if (_isInit) RunPass();
    co_await engine::Seconds(interval);
  }
}

void SpatialGridCollision::RegisterObject(QDCircle2DObject* object) {
  static uint32_t registrations = 0;
  if (object->_gridIndex >= 0) return;
  object->_gridIndex = static_cast<int>(_objects.size());
  // A fresh number for each registration lets a pass tell a circle that stayed from one that left
  // and came back.
  object->_registration = ++registrations;
  _objects.push_back(object);
}

void SpatialGridCollision::UnregisterObject(QDCircle2DObject* object) {
  if (object->_gridIndex < 0) return;
  // Leaves a hole instead of erasing, so that the indexes of the other circles stay right until
  // the next pass closes it.
  _objects[static_cast<size_t>(object->_gridIndex)] = nullptr;
  object->_gridIndex = -1;
}

void SpatialGridCollision::InitGrid(bool force) {
  // The number of cells is worked out only here, so a change of world corners or cell size needs a
  // call with force.
  if (_isInit && !force) return;
  _isInit = true;
  _gridWidth = _gridHeight = 0;
  Vector2 size;
  if (_worldMin && _worldMax) size = _worldMax->Position().XY() - _worldMin->Position().XY();
  // Rounded up so that a partly covered last cell counts: 10 units with cells of 4 give 3 columns.
  double columns = std::ceil(size.x / _gridCellSize.x), rows = std::ceil(size.y / _gridCellSize.y);
  // Checked as doubles before the casts, so a huge world can't overflow an int; 2048 x 2048 cells
  // are just allowed. Infinity or NaN from a cell size of 0 fails here too. The grid then stays 0
  // x 0 and passes run without finding contacts.
  if (columns > 0 && rows > 0 && columns * rows <= MostCells) {
    _gridWidth = static_cast<int>(columns);
    _gridHeight = static_cast<int>(rows);
  } else {
    engine::Log::Error(fmt::format("A collision grid of {} x {} cells finds nothing", columns, rows), this);
  }
}

SpatialGridCollision::Cell SpatialGridCollision::WorldToGridIndex(Vector2 pos) const {
  Vector2 min = _worldMin ? _worldMin->Position().XY() : Vector2();
  return {CellOf(pos.x, min.x, _gridCellSize.x), CellOf(pos.y, min.y, _gridCellSize.y)};
}

void SpatialGridCollision::RunPass() {
  // Each step needs what the one before left in the members. Listeners are called last, when the
  // lists are complete.
  CollectCircles();
  FillCells();
  FindContacts();
  TellCircles();
}

void SpatialGridCollision::CollectCircles() {
  std::erase(_objects, nullptr);
  _circles.clear();
  for (QDCircle2DObject* object : _objects) {
    // Closing the holes has moved objects forward, so each index is set anew; UnregisterObject
    // needs it to clear the right entry.
    object->_gridIndex = static_cast<int>(_circles.size());
    // Copied so that the whole pass works with the same values. The layer becomes one bit to test
    // against masks: layer 3 gives 8.
    _circles.push_back({object, object->_registration, object->Position(), object->Radius(),
                        object->CollisionMask(), 1u << object->Owner()->Layer()});
  }
}

// Sorts the circles by the cells that their squares touch: counts them for each cell, then fills them in.
void SpatialGridCollision::FillCells() {
  // One entry more than there are cells: it gets no count of its own and becomes the total, which
  // closes the last cell's range.
  _cellStarts.assign(static_cast<size_t>(_gridWidth * _gridHeight) + 1, 0);
  if (_gridWidth == 0 || _gridHeight == 0) return;
  Vector2 min = _worldMin->Position().XY(), max = _worldMax->Position().XY();
  auto forEachCell = [&](const Circle& circle, auto visit) {
    Vector2 reach{circle.Radius, circle.Radius};
    Vector2 low = circle.Position - reach, high = circle.Position + reach;
    // Circles wholly outside the world are left out; those partly outside are cut to the grid's
    // cells by the loops below.
    if (high.x < min.x || max.x < low.x || high.y < min.y || max.y < low.y) return;
    Cell from = WorldToGridIndex(low), to = WorldToGridIndex(high);
    for (int x = std::max(from.x, 0); x <= std::min(to.x, _gridWidth - 1); ++x) {
      for (int y = std::max(from.y, 0); y <= std::min(to.y, _gridHeight - 1); ++y) {
        // Cells are numbered column by column: with a height of 10, cell (2, 3) is 23. CirclesIn
        // must use the same numbering.
        visit(static_cast<size_t>(x * _gridHeight + y));
      }
    }
  };
  for (const Circle& circle : _circles) {
    forEachCell(circle, [&](size_t cell) { ++_cellStarts[cell]; });
  }
  int end = 0;
  // Turns counts into the ends of the ranges: 2, 0, 3 and the extra 0 become 2, 2, 5, 5. Filling
  // then counts them down to the starts 0, 2, 2, 5.
  for (int& start : _cellStarts) start = end += start;
  _cellCircles.resize(static_cast<size_t>(end));
  // Backwards, so that each cell's start ends up before its first circle.
  for (size_t i = _circles.size(); i-- > 0;) {
    forEachCell(_circles[i], [&](size_t cell) {
      _cellCircles[static_cast<size_t>(--_cellStarts[cell])] = static_cast<int>(i);
    });
  }
}

std::span<const int> SpatialGridCollision::CirclesIn(int x, int y) const {
  // Neighbours of cells at the rim may lie outside the grid and count as empty.
  if (x < 0 || y < 0 || x >= _gridWidth || y >= _gridHeight) return {};
  size_t cell = static_cast<size_t>(x * _gridHeight + y);
  return {_cellCircles.data() + _cellStarts[cell], _cellCircles.data() + _cellStarts[cell + 1]};
}

void SpatialGridCollision::FindContacts() {
  // Four of the eight neighbours are enough, because the other four look back from their side: (1,
  // 1) looks at (2, 1), so (2, 1) needn't look at (1, 1).
  constexpr Cell Neighbours[] = {{1, 0}, {0, 1}, {1, 1}, {1, -1}};
  _contacts.clear();
  for (int x = 0; x < _gridWidth; ++x) {
    for (int y = 0; y < _gridHeight; ++y) {
      std::span<const int> here = CirclesIn(x, y);
      if (here.empty()) continue;
      for (size_t i = 0; i < here.size(); ++i) {
        for (size_t j = i + 1; j < here.size(); ++j) TestPair(here[i], here[j]);
      }
      for (Cell offset : Neighbours) {
        for (int other : CirclesIn(x + offset.x, y + offset.y)) {
          for (int one : here) TestPair(one, other);
        }
      }
    }
  }
  // A pair may have met in several cells.
  std::sort(_contacts.begin(), _contacts.end());
  _contacts.erase(std::unique(_contacts.begin(), _contacts.end()), _contacts.end());
}

// Only the first one's mask decides whether the two are looked at.
void SpatialGridCollision::TestPair(int first, int second) {
  const Circle &a = _circles[static_cast<size_t>(first)], &b = _circles[static_cast<size_t>(second)];
  if (first == second || !(a.Mask & b.Layer)) return;
  float reach = a.Radius + b.Radius;
  // Compares squares to avoid a root. Circles that just touch count: radii 1 and 2 with centres 3
  // apart give 9 against 9.
  if ((a.Position - b.Position).LengthSquared() > reach * reach) return;
  _contacts.push_back({first, second});
  // Stored once for each listener; the second hears of the first only if its own mask includes
  // that layer.
  if (b.Mask & a.Layer) _contacts.push_back({second, first});
}

void SpatialGridCollision::TellCircles() {
  auto isStillThere = [](const Circle& circle) {
    return circle.Object && circle.Object->_registration == circle.Registration;
  };
  // One cursor serves all circles, which needs the contacts in the order of their listeners. It
  // has to move past the contacts of circles that are gone as well, so those are skipped only
  // after the inner loop.
  size_t next = 0;
  for (size_t i = 0; i < _circles.size(); ++i) {
    _current.clear();
    for (; next < _contacts.size() && _contacts[next].Listener == static_cast<int>(i); ++next) {
      const Circle& other = _circles[static_cast<size_t>(_contacts[next].Other)];
      if (isStillThere(other)) _current.emplace_back(other.Object);
    }
    const Circle& circle = _circles[i];
    // Taking a circle off leaves its registration number, so the index must be checked too. For
    // the other circle HandleCollision does that.
    if (!isStillThere(circle) || circle.Object->_gridIndex < 0) continue;
    // Also called without contacts if there were some before, or the exits would go unreported.
    if (!_current.empty() || !circle.Object->_previousCollisions.empty())
      circle.Object->HandleCollision(_current);
  }
}

// RadarSpatialGrid -----------------------------------------------------------------------------------------

void RadarSpatialGrid::OnWake() {
  if (!_spObject) return;
  // Stays aren't listened to, so a circle that remains in range isn't passed on again at each
  // pass.
  _spObject->OnColliderEnter.Add(this, &RadarSpatialGrid::OnCircleEnter);
  _spObject->OnColliderExit.Add(this, &RadarSpatialGrid::OnCircleExit);
}

void RadarSpatialGrid::SetRange(float range) {
  Radar::SetRange(range);
  // Uses _range as the base class has left it, not the argument, so that circle and radar agree.
  if (_spObject) _spObject->SetRadius(_range);
}

// Used again, it meets everything anew, also what it touched last time.
void RadarSpatialGrid::OnDisable() {
  Radar::OnDisable();
  if (_spObject) _spObject->ForgetCollisions();
}

void RadarSpatialGrid::OnCircleEnter(QDCircle2DObject* other) {
  OnUnitEnter(UnitCollider::UnitBehind(*other));
}
void RadarSpatialGrid::OnCircleExit(QDCircle2DObject* other) {
  OnUnitExit(UnitCollider::UnitBehind(*other));
}

}  // namespace TD
