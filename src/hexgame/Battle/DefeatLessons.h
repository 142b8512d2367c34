#pragma once

#include <map>
#include <set>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// What would have helped in a battle, the most helpful first. The popup "BattleLose" has a sentence for each.
enum class DefeatLesson {
  TrainTroop,  // one that fought is far behind the others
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
  TroopId FindUntrained() const;           // whom TrainTroop means, or none
  static EnemyId FindVictor();             // whose kind has the most left; none without any

protected:
  void OnUpdate() override;

private:
  void LookAround();
  int MostOf(std::initializer_list<BuildingId> ids) const;
  static int CountFreeLand();
  static bool IsOffered(BuildingId id);

  float _seconds = 0, _untilLook = 0;
  std::map<BuildingId, int> _most;  // that have stood at a time
  std::set<TroopId> _fighters;
  int _largestTown = 0, _landLeft = 0;  // free tiles beside the largest town
  int _castleStar = 1;
  bool _hasTroops = false;
  bool _hasArmedShooters = false, _hasWindmillAtWork = false, _hasWatchtower = false;
  int _landOfMines = 0;  // free tiles around the best of them
};

}  // namespace Tarnholm
