#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "TDFramework/Core/Life.h"
#include "engine/scene/SceneObject.h"

namespace TD {
class Unit;
}

namespace Quillora {

class BattleSides;
class EnemySpawnGrid;

// The enemies on the field, each with the room that it belongs to.
class BattleEnemies {
  DESCRIBED(BattleEnemies)
public:
  struct Order {
    std::string_view UnitId;    // where there is no such unit, the fallback one comes
    std::string_view ConfigId;  // its row in the enemy table; blank: that of the unit
    float HpScale = 1, AtkScale = 1;
    bool ScalesTemplate = true;  // if the table doesn't know it
    int Slot = 0;
  };
  // None, logged, if there is no unit to make it of.
  TD::Unit* Spawn(const Order& order, engine::Vector2 place, int room, const BattleSides& sides, float laneY);

  // Gives all of a room their stands. Call it once they are there.
  void SpreadOut(int room, const EnemySpawnGrid& grid);

  // Takes the dead off the list, and tells room and place of each.
  void CleanupEnemyList(const std::function<void(int room, engine::Vector3 place)>& onDead);
  void DeleteAllEnemies();  // silently
  bool HasAliveEnemyInRoom(int room) const;
  void SetPause(bool pause);

private:
  struct EnemyRuntime {
    TD::LifeRef<TD::Unit> Unit;
    int Room;
    int Slot;
    float Range;               // to which its weapons reach by themselves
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
  // Where they stop to fight: not all at once in front of him, but side by side. Lengths are parts of an
  // enemy's width, but for the nearest and the farthest stand.
  float _enemyFrontReach = 1;          // the part of its attack range up to which the first of a row comes
  float _enemyNearestStand = 99;       // nobody is first farther away than this
  std::vector<float> _enemyRowStands;  // how much farther away each row begins
  float _enemyStandSpacing = 0;        // to the next one of the row
  float _enemyFarthestStand = 99;      // still in the picture
  std::vector<EnemyRuntime> _enemyUnits;
};

}  // namespace Quillora
