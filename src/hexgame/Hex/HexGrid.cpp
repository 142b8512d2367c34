/*
 * Holds a board of tiles and finds the cheapest way across it. The tiles lie in one vector, and an
 * index map turns a coordinate into a position there, so whatever adds or removes a tile must
 * change both together. The builders clear the board and then make their tiles through
 * GetOrCreateTile. The pathfinder only reads the grid: it keeps its own map of visits and a queue
 * of open tiles, and follows the visits backwards once it takes the goal from the queue.
 */
#include "hexgame/Hex/HexGrid.h"

#include <cmath>

namespace Tarnholm {

HexTile& HexGrid::GetOrCreateTile(HexCoord coord) {
  if (HexTile* tile = TryGetTile(coord)) return *tile;
  // Read before the tile is added, the size is the position it will get: the fourth tile gets 3.
  _index.Set(coord, static_cast<int>(_tiles.size()));
  // The reference holds only until tiles are next added or removed, as that can move them in
  // memory.
  return _tiles.emplace_back(coord);
}

bool HexGrid::RemoveTile(HexCoord coord) {
  int index = _index.Get(coord);
  if (index < 0) return false;
  _tiles.erase(_tiles.begin() + index);
  _index.Set(coord, -1);
  // The tiles behind the gap have slid down by one. With 5 tiles and index 2 removed, those that
  // were at 3 and 4 are entered as 2 and 3.
  for (int i = index; i < static_cast<int>(_tiles.size()); ++i) {
    _index.Set(_tiles[static_cast<std::size_t>(i)].Coord, i);
  }
  return true;
}

void HexGrid::Clear() {
  _tiles.clear();
  _index.Clear();
}

std::vector<HexTile*> HexGrid::GetNeighbors(HexCoord coord) {
  std::vector<HexTile*> neighbors;
  for (HexCoord near : coord.GetNeighbors()) {
    if (HexTile* tile = TryGetTile(near)) neighbors.push_back(tile);
  }
  return neighbors;
}

void HexGrid::BuildAxialRect(int minQ, int maxQ, int minR, int maxR) {
  Clear();
  for (int q = minQ; q <= maxQ; ++q) {
    for (int r = minR; r <= maxR; ++r) GetOrCreateTile({q, r});
  }
}

void HexGrid::BuildHexagon(int radius) {
  Clear();
  radius = std::max(radius, 0);
  for (int q = -radius; q <= radius; ++q) {
    // These bounds keep Y within the radius too. For radius 1, Q -1 gets R 0 to 1, Q 0 gets -1 to
    // 1 and Q 1 gets -1 to 0: 7 tiles.
    for (int r = std::max(-radius, -q - radius); r <= std::min(radius, -q + radius); ++r) {
      GetOrCreateTile({q, r});
    }
  }
}

void HexGrid::BuildRowRect(int totalRows, int maxTilesPerRow) {
  Clear();
  if (maxTilesPerRow <= 0) return;
  bool isSkewed = _layout && _layout->Orientation() == HexOrientation::PointyTop;
  for (int row = 0; row < totalRows; ++row) {
    int count = row % 2 == 0 ? maxTilesPerRow : std::max(maxTilesPerRow - 1, 1);
    int r = row - totalRows + 1;
    float left = -static_cast<float>(count - 1) / 2.0f;
    if (isSkewed) left -= static_cast<float>(r) / 2.0f;
    // Rounded down, because a cast alone would turn -0.5 into 0. With 3 rows of at most 4 in
    // PointyTop, row 0 has R -2, left is -1.5 + 1 = -0.5, and Q runs from -1 to 2.
    int firstQ = static_cast<int>(std::floor(left));
    for (int j = 0; j < count; ++j) GetOrCreateTile({firstQ + j, r});
  }
}

namespace {

// A binary heap with the lowest priority on top. Among equal ones its shape decides, so it is written out:
// what comes first must not depend on the machine.
class PriorityQueue {
public:
  bool IsEmpty() const { return _heap.empty(); }
  void Enqueue(HexCoord item, int priority) {
    std::size_t i = _heap.size();
    _heap.push_back({item, priority});
    while (i > 0 && _heap[i].priority < _heap[(i - 1) / 2].priority) {
      std::swap(_heap[i], _heap[(i - 1) / 2]);
      i = (i - 1) / 2;
    }
  }
  HexCoord Dequeue() {
    HexCoord top = _heap.front().item;
    _heap.front() = _heap.back();
    _heap.pop_back();
    for (std::size_t i = 0;;) {
      std::size_t least = i;
      for (std::size_t child : {2 * i + 1, 2 * i + 2}) {
        if (child < _heap.size() && _heap[child].priority < _heap[least].priority) least = child;
      }
      if (least == i) return top;
      std::swap(_heap[i], _heap[least]);
      i = least;
    }
  }

private:
  struct Entry {
    HexCoord item;
    int priority;
  };
  std::vector<Entry> _heap;
};

struct Visit {
  int Cost = -1;  // the lowest known from the start; -1: not reached
  HexCoord From;
  bool IsClosed = false;
  bool operator==(const Visit&) const = default;
};

std::vector<HexCoord> WayBack(const HexMap<Visit>& visits, HexCoord start, HexCoord goal) {
  std::vector<HexCoord> path{goal};
  while (path.back() != start) path.push_back(visits.Get(path.back()).From);
  std::reverse(path.begin(), path.end());
  return path;
}

}  // namespace

std::vector<HexCoord> HexPathfinder::TryFindPath(HexCoord start, HexCoord goal) const {
  auto walkable = [this](HexCoord coord) {
    const HexTile* tile = _grid.TryGetTile(coord);
    return tile && tile->Walkable ? tile : nullptr;
  };
  if (!walkable(start) || !walkable(goal)) return {};

  HexMap<Visit> visits;
  PriorityQueue open;
  visits.Set(start, {0, start, false});
  open.Enqueue(start, start.DistanceTo(goal));

  while (!open.IsEmpty()) {
    HexCoord current = open.Dequeue();
    Visit here = visits.Get(current);
    if (here.IsClosed) continue;
    if (current == goal) return WayBack(visits, start, goal);
    here.IsClosed = true;
    visits.Set(current, here);
    for (HexCoord near : current.GetNeighbors()) {
      const HexTile* tile = walkable(near);
      if (!tile) continue;
      Visit known = visits.Get(near);
      int cost = here.Cost + tile->MoveCost();
      // A way of equal cost doesn't replace the known one, so the first one found stays.
      if (known.Cost >= 0 && cost >= known.Cost) continue;
      visits.Set(near, {cost, current, known.IsClosed});
      open.Enqueue(near, cost + near.DistanceTo(goal));
    }
  }
  return {};
}

}  // namespace Tarnholm
