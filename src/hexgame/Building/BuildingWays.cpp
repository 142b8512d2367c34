// The part of the BuildingManager that leads troops and enemies around buildings in their way.

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Hex/HexGrid.h"

namespace Tarnholm {

using engine::Vector2;
using engine::Vector3;

// Asks only for a building, not for a tile, so a cell off the board can pass as free.
// TryGetMovePositionAvoidingBlocks therefore checks TryGetTile as well.
bool BuildingManager::IsBlocked(HexCoord coord) const {
  const BuildingController* building = TryGetBuildingAt(coord);
  return building && building->BlocksMovement();
}

bool BuildingManager::IsBlockedWorldPosition(Vector2 worldPosition) const {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  return layout && IsBlocked(layout->WorldToHex(worldPosition));
}

bool BuildingManager::TryGetMovePositionAvoidingBlocks(Vector3 currentPosition, Vector3 targetPosition,
                                                       float moveDistance, Vector3& movePosition) const {
  // Set before the first return, so that a caller who gets false stays where he is.
  movePosition = currentPosition;
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  Vector2 current = currentPosition.XY(), way = targetPosition.XY() - current;
  // Closer than 0.01 to the target there is no direction left to normalize.
  if (moveDistance <= 0 || !layout || way.LengthSquared() < 0.0001f) return false;

  Vector2 step = current + way.Normalized() * moveDistance;
  if (!IsBlocked(layout->WorldToHex(step))) {
    movePosition = {step, currentPosition.z};
    return true;
  }

  // Towards the free neighbour that is nearest to the goal. Whoever stands inside a block goes straight
  // there.
  HexCoord here = layout->WorldToHex(current), goal = layout->WorldToHex(targetPosition.XY());
  bool isInside = IsBlocked(here);
  // -1 means none found yet; 0 is a real distance, when the neighbour is the goal itself.
  int nearest = -1;
  for (HexCoord near : here.GetNeighbors()) {
    if (!TryGetTile(near) || IsBlocked(near)) continue;
    Vector2 center = layout->HexToWorld(near);
    if ((center - current).LengthSquared() < 0.0001f) continue;
    Vector2 candidate = current + (center - current).Normalized() * moveDistance;
    // From a free cell, a step that would end in a block is no use. From inside a block, a short
    // step may well end in the same block, so the neighbour's centre is taken instead, even if it
    // is farther than moveDistance.
    if (IsBlocked(layout->WorldToHex(candidate))) {
      if (!isInside) continue;
      candidate = center;
    }
    int distance = near.DistanceTo(goal);
    // On a tie the neighbour that came first stays.
    if (nearest >= 0 && distance >= nearest) continue;
    nearest = distance;
    movePosition = {candidate, currentPosition.z};
  }
  return nearest >= 0;
}

bool BuildingManager::IsBlockedBetween(Vector2 from, Vector2 to) const {
  // Looks at a point every 0.25 units, without the end itself: a length of 1 is tested at 0, 0.25,
  // 0.5 and 0.75. If both points are the same, the loop does not run, so nothing is divided by
  // zero.
  const float length = Vector2::Distance(from, to);
  for (float way = 0; way < length; way += 0.25f) {
    if (IsBlockedWorldPosition(engine::Lerp(from, to, way / length))) return true;
  }
  return false;
}

std::vector<Vector2> BuildingManager::FindWayAroundBlocks(Vector2 place, Vector2 target) const {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!layout) return {};
  // The search gets its own copy of the grid, with walkable marks made from the buildings of this
  // moment.
  HexGrid grid = *_gridBehaviour->Grid();
  for (HexTile& tile : grid.Tiles()) tile.Walkable = !IsBlocked(tile.Coord);

  // Fighters may stand a little beside the board.
  auto nearestTile = [&](Vector2 position) {
    const HexCoord here = layout->WorldToHex(position);
    if (grid.Contains(here)) return here;
    // Off the board, the first neighbour on it stands in; with none, the cell itself goes to the
    // pathfinder.
    const std::vector<HexTile*> near = grid.GetNeighbors(here);
    return near.empty() ? here : near.front()->Coord;
  };

  std::vector<Vector2> way;
  for (HexCoord tile : HexPathfinder(grid).TryFindPath(nearestTile(place), nearestTile(target))) {
    way.push_back(layout->HexToWorld(tile));
    // The rest of the path is dropped once the target can be reached in a straight line. The start
    // tile alone never ends it, and the target itself is not added.
    if (way.size() > 1 && !IsBlockedBetween(way.back(), target)) break;
  }
  if (way.size() > 1 && !IsBlockedBetween(place, way[1])) way.erase(way.begin());  // that would lead back
  return way;
}

std::vector<const TD::Radar*> BuildingManager::FindThreatsTo(Vector2 place) const {
  std::vector<const TD::Radar*> threats;
  for (const BuildingController* building : _buildings) {
    if (building->Team() != BuildingTeam::Red) continue;
    for (const TD::Weapon* weapon : building->Unit()->Weapons()) {
      const TD::Radar* radar = weapon ? weapon->Radar() : nullptr;
      // Range counts from the radar's owner, and its edge is still within. A building with several
      // weapons can add several radars.
      if (radar && Vector2::Distance(radar->Owner()->Position().XY(), place) <= radar->Range())
        threats.push_back(radar);
    }
  }
  return threats;
}

}  // namespace Tarnholm
