#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// What would have helped in a battle, the most helpful first. The popup "BattleLose" has a sentence for each.
enum class DefeatLesson {
  TrainTroop,  // one that fought is far behind the others
  TrainAll,    // all are far behind what the stage opens
  SpendGold,
  SoldiersEarly,
  MoreFarms,
  ArmShooters,  // no workshop stood beside them
  ArmTroops,    // nor beside any others
  ArrowTowers,  // against a watchtower
  FaceTheGate,  // his troops went to one that was nearer
  GrowCastle,
  FarmsByWindmill,
  FreeLandForMines,
  TakeCrystals,
  MoreBarracks,
  BarracksSooner,  // he has fallen before his first perk
  FittingPerks,
};

struct DefeatAdvice {
  DefeatLesson Lesson = DefeatLesson::SpendGold;
  int Number = 0;  // that its sentence names: a level, the gold that was left, or how many there were
};

// Watches how the player builds and who strikes him, and tells once the battle is lost.
class DefeatLessons : public engine::Component {
  COMPONENT(DefeatLessons)
public:
  void Begin();
  std::vector<DefeatAdvice> Find() const;  // at least one
  TroopId FindUntrained() const;           // whom TrainTroop means, or none
  std::string FindVictor() const;  // which kind has done the most harm, a watchtower too; "" without any
  static bool IsOffered(BuildingId id);  // in this stage's shop, as far as he has come

protected:
  void OnUpdate() override;

private:
  void LookAround();
  void NoteHarm(float seconds);
  void NoteGold();
  int GoldLeft() const;  // that lay there while it could still have helped
  int MostOf(std::initializer_list<BuildingId> ids) const;
  bool AreWatchtowersToBlame() const;  // for a good part of the harm

  float _seconds = 0, _untilLook = 0;
  std::map<BuildingId, int> _most;      // that have stood at a time
  std::map<std::string, double> _harm;  // by who does it
  std::set<TroopId> _fighters;
  std::deque<int> _gold;                // of the last looks around
  int _largestTown = 0, _landLeft = 0;  // free tiles beside the largest town
  int _castleStar = 1;
  bool _hasTroops = false;
  bool _hasArmedShooters = false, _hasArmedTroops = false, _hasWindmillAtWork = false;
  bool _hasWatchtower = false, _hasCrystals = false;
  int _landOfMines = 0;  // free tiles around the best of them
};

}  // namespace Tarnholm
