/*
 * Searches for the cheapest path with A*: the queue hands out the tile whose cost so far plus
 * distance to the goal is lowest. The visits remember for each reached tile its cost and the tile
 * before it, from which WayBack builds the result. A cheaper way to a tile enters it in the queue
 * again, and the outdated entry is dropped when its turn comes.
 */
#include "hexgame/Hex/HexPathfinder.h"

#include <algorithm>

namespace Tarnholm {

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
  // Needs a heap that isn't empty. The last entry takes the top place and sinks below smaller
  // children: from priorities 3, 5, 4 it returns the 3 and leaves 4, 5.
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

// The goal must have been reached from start, or the chain of From would not lead there. If both
// are the same tile, the path is that one tile.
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
    // A tile queued at cost 5 and again at cost 3 is closed by the cheaper entry; the other one
    // ends here.
    if (here.IsClosed) continue;
    if (current == goal) return WayBack(visits, start, goal);
    here.IsClosed = true;
    visits.Set(current, here);
    for (HexCoord near : current.GetNeighbors()) {
      const HexTile* tile = walkable(near);
      if (!tile) continue;
      Visit known = visits.Get(near);
      // The cost is that of entering the neighbour, so the start tile itself is free. As MoveCost
      // is at least 1, the distance in steps can't exceed the cost still to come.
      int cost = here.Cost + tile->MoveCost();
      if (known.Cost >= 0 && cost >= known.Cost) continue;
      visits.Set(near, {cost, current, known.IsClosed});
      open.Enqueue(near, cost + near.DistanceTo(goal));
    }
  }
  return {};
}

}  // namespace Tarnholm
