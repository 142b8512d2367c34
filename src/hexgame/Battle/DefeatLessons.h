#pragma once

#include <map>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// What would have helped in a battle, the most helpful first. The popup "BattleLose" has a sentence for each.
enum class DefeatLesson {
  SpendGold,
  SoldiersEarly,
  MoreFarms,
  ArmShooters,  // no workshop stood beside them
  ArrowTowers,  // against a watchtower
  GrowCastle,
  FarmsByWindmill,
  FreeLandForMines,
  MoreBarracks,
};

// Watches how the player builds, and tells once the battle is lost.
class DefeatLessons : public engine::Component {
  COMPONENT(DefeatLessons)
public:
  void Begin();
  std::vector<DefeatLesson> Find() const;  // empty if he has done all of it
  static EnemyId FindVictor();             // whose kind has the most left; none without any

protected:
  void OnUpdate() override;

private:
  void LookAround();
  int MostOf(std::initializer_list<BuildingId> ids) const;
  static bool IsOffered(BuildingId id);

  float _seconds = 0, _untilLook = 0;
  std::map<BuildingId, int> _most;  // that have stood at a time
  int _castleStar = 1;
  bool _hasTroops = false;
  bool _hasArmedShooters = false, _hasWindmillAtWork = false, _hasWatchtower = false;
  int _landOfMines = 0;  // free tiles around the best of them
};

}  // namespace Tarnholm
