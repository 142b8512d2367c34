#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TextId.h"
#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"

// The enemies on the field, where they appear, and who fights against whom.

namespace TD {
class Unit;
}

namespace Quillora {

// True if the unit is on the field, dead or alive.
bool IsUnitAvailable(const TD::Unit* unit);
bool IsUnitAlive(const TD::Unit* unit);

// Who fights against whom, and how each side walks.
class BattleSides {
  DESCRIBED(BattleSides)
public:
  TD::TextId EnemyTeam() const { return _enemyTeamId; }

  // Lets a unit fight the other side: enemies walk to the left along the row that they stand in, everybody
  // else to the right along the lane. A unit without a controller for this battle gets one.
  void PrepareController(TD::Unit& unit, float laneY) const;

private:
  TD::TextId _playerTeamId = "Blue";
  TD::TextId _enemyTeamId = "Red";
};

// The places at a room's end where enemies appear. They are numbered row by row, from the upper right to the
// left:
//
//   4  3  2  1
//   8  7  6  5   <- the lane
//  12 11 10  9
class EnemySpawnGrid {
  DESCRIBED(EnemySpawnGrid)
public:
  // "1;5;9": each once, kept within the grid. Anything but numbers is left out.
  std::vector<int> ParseSpawnSlots(std::string_view text) const;
  // Slot 0: on the lane, at the end.
  engine::Vector2 ResolveEnemySpawnPosition(int slot, float roomEndX, float laneY) const;
  // Rows count from the upper one. Slot 0 is in that of the lane.
  int MaxSlot() const { return Rows() * Cols(); }
  int Rows() const { return std::max(_enemySpawnGridRows, 1); }
  int RowOf(int slot) const { return slot > 0 ? (std::min(slot, MaxSlot()) - 1) / Cols() : Rows() / 2; }

private:
  int Cols() const { return std::max(_enemySpawnGridCols, 1); }
  float _enemySpawnAnchorX = 0;  // the grid's distance from the room's end
  float _enemySpawnAnchorY = 0;  // and from the lane
  int _enemySpawnGridRows = 3, _enemySpawnGridCols = 4;
  float _enemySpawnRowSpacing = 0.8f, _enemySpawnColSpacing = 0.8f;
  float _enemySpawnRowShift = 0;  // how much nearer every second row stands
};

// The enemies on the field, each with the room that it belongs to.
class BattleEnemies {
  DESCRIBED(BattleEnemies)
public:
  struct Order {
    std::string_view UnitId;    // where there is no such unit, the fallback one comes
    std::string_view ConfigId;  // its row in the enemy table; blank: that of the unit
    float HpScale = 1, AtkScale = 1;
    bool ScalesTemplate = true;  // also scale units that the table doesn't know
    int Slot = 0;
  };
  // None, logged, if there is no unit to make it of.
  TD::Unit* Spawn(const Order& order, engine::Vector2 place, int room, const BattleSides& sides, float laneY);

  // Tells each enemy of a room where to stop and fight. Call it once all of them have appeared.
  void SpreadOut(int room, const EnemySpawnGrid& grid);

  // Takes the dead off the list, and tells room and place of each.
  void CleanupEnemyList(const std::function<void(int room, engine::Vector3 place)>& onDead);
  void DeleteAllEnemies();     // silently
  void DeleteLivingEnemies();  // the same; who is falling already goes by himself
  bool HasAliveEnemyInRoom(int room) const;
  void SetPause(bool pause);

private:
  struct EnemyRuntime {
    TD::LifeRef<TD::Unit> Unit;
    int Room;
    int Slot;
    bool IsFighter;            // strikes with his hands
    float Reach;               // its attack range
    engine::Vector3 Position;  // as last seen
  };

  TD::Unit* CreateUnit(std::string_view unitId) const;
  static float WidthOf(const TD::Unit& unit);
  struct Stand {
    const EnemyRuntime* Enemy;
    float Width;
    float Front;     // as near as it may come
    float Distance;  // from the wizard
  };
  void KeepInPicture(std::vector<Stand>& row) const;

  std::string _fallbackEnemyUnitId = "Slime";
  // Enemies sometimes strike a heavy blow. That makes battles differ, so a lost one may be won at the next
  // try.
  float _enemyCritRate = 0, _enemyCritDamage = 0;
  // Where they stop to fight: not all at once in front of him, but side by side, and never out of their own
  // reach. Lengths are parts of an enemy's width, but for the nearest and the farthest stand.
  float _enemyFrontReach = 1;          // the part of its attack range up to which the first of a row comes
  float _enemyNearestStand = 99;       // a fighter's front comes at least so near
  std::vector<float> _enemyRowStands;  // how much farther away each row begins
  float _enemyStandSpacing = 0;        // to the next one of the row
  float _enemyFarthestStand = 99;      // still in the picture
  std::vector<EnemyRuntime> _enemyUnits;
};

}  // namespace Quillora
