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

class BuildingController;

// What would have helped in a battle. The popup "BattleLose" has a sentence for each.
enum class DefeatLesson {
  None,
  TrainTroop,  // one that fought is far behind the others
  TrainAll,    // all are far behind what the stage opens
  SpendGold,
  SoldiersEarly,
  MoreFarms,
  MoreBarracks,
  ArmShooters,  // no workshop stood beside them
  ArmTroops,    // nor beside any others
  LeaveReach,   // of a watchtower: it shot at his barracks
  ArrowTowers,  // against one
  FaceTheGate,  // his troops went to one that was nearer
  GrowCastle,
  FarmsByWindmill,
  FreeLandForMines,
  TakeCrystals,
  BarracksSooner,  // he has fallen before his first perk
  FittingPerks,
};

struct DefeatAdvice {
  DefeatLesson Lesson = DefeatLesson::None;
  int Number = 0;     // that its sentence names: a level, the gold that was left, or how many there were
  float Weight = 0;   // how many of a hundred even battles it costs
  float Seconds = 0;  // for how long he held out
};

// What a player was told after his defeats in a stage, until he wins there or leaves the game.
class DefeatMemory {
public:
  static DefeatMemory& Of(int stage);
  static void Forget(int stage);

  // Picks the lesson that weighs most. If the player was told that one already, others that weigh nearly as
  // much go first. It never contradicts what he was told last.
  DefeatAdvice Tell(const std::vector<DefeatAdvice>& lessons);
  // Whether the player followed the last advice and held out for longer.
  bool HasFollowed(const std::vector<DefeatAdvice>& lessons) const;

private:
  std::vector<DefeatAdvice> _told;
};

// Watches how the player builds and who strikes him, and tells once the battle is lost.
class DefeatLessons : public engine::Component {
  COMPONENT(DefeatLessons)
public:
  void Begin();
  std::vector<DefeatAdvice> Find() const;  // at least one, the heaviest first
  TroopId FindUntrained() const;           // the one that TrainTroop is about, or none
  std::string FindVictor() const;  // which kind has done the most harm, a watchtower too; "" without any
  bool IsOffered(BuildingId id) const { return _offered.contains(id); }  // by this battle's shop so far

protected:
  void OnUpdate() override;

private:
  struct Town {  // the player's
    std::map<BuildingId, int> Buildings;
    int Size = 0, FreeLand = 0;
    int Unarmed = 0, UnarmedShooters = 0;  // barracks without a workshop next door
    int Windmills = 0;                     // farms and banks that have one there
    int LandOfMines = 0;                   // free tiles around the best of them

    int Count(std::initializer_list<BuildingId> ids) const;
    int Farms() const;
    int Barracks() const;
    int Shooters() const;
  };

  void LookAround();
  static Town LookAtTown();
  void NoteShotBarracks();
  void NoteHarm(float seconds);
  void NoteGold();
  void NoteOffers();
  int GoldLeft() const;             // what he hadn't spent while it could still have helped
  float HarmOfWatchtowers() const;  // as a part of all damage
  void AddTraining(std::vector<DefeatAdvice>& lessons) const;
  void AddBuilding(std::vector<DefeatAdvice>& lessons) const;
  void AddNeighbours(std::vector<DefeatAdvice>& lessons) const;
  void AddWatchtowers(std::vector<DefeatAdvice>& lessons) const;

  float _seconds = 0, _untilLook = 0;
  Town _early, _largest;                // after the first minute, and ever
  std::map<std::string, double> _harm;  // damage, by the kind of enemy
  std::set<TroopId> _fighters;
  std::set<BuildingId> _offered;
  std::deque<int> _gold;  // at each of the last looks around
  int _castleStar = 1;
  float _firstFoe = -1, _firstTroop = -1;                // when they came; below 0: nobody has
  std::set<const BuildingController*> _shot;             // barracks that a watchtower shoots at
  int _shotBarracks = 0;                                 // how many that were, in all
  bool _hasCrystals = false, _hasTakenCrystals = false;  // near his land
};

}  // namespace Tarnholm
