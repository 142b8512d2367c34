/*
 * Samples a running battle twice a second and, when asked, turns the samples into weighted advice
 * about what cost the player most. OnUpdate feeds the looks, which gather counts, times and damage
 * in the members; Begin must clear these before a new battle. Find then lets the four Add methods
 * push candidates, drops the light ones, sorts the rest and appends a fallback. DefeatMemory
 * keeps, per stage, what was told before, and Tell uses that to choose one advice from such a list
 * without repeating or contradicting itself too readily.
 */
#include "hexgame/Battle/DefeatLessons.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/ProcessState.h"
#include "engine/time/Time.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingEconomyController.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

using enum BuildingId;

DESCRIBE(DefeatLessons) {}

namespace {

constexpr float Interval = 0.5f;    // seconds between two looks around
// Counts looks, not seconds: 60 looks at 0.5 seconds each make the 30 seconds. It is also the
// length of the gold history, so a change of Interval changes that span too.
constexpr size_t LooksToHelp = 60;  // in half a minute barracks are built, and their soldiers march
constexpr float FirstMinute = 70;   // with its beginning, in which nobody builds

// Asks the neighbours whether they help this building, not the other way round. Without neighbours
// the answer is false.
bool IsHelped(BuildingController& building, BuildingHelp help) {
  const std::vector<BuildingController*>& around = building.Around().Buildings;
  return std::any_of(around.begin(), around.end(),
                     [&](const BuildingController* other) { return other->Helps(building, help); });
}

// So near that soldiers can reach it from barracks on the player's land.
bool IsNearLand(const BuildingController& mine) {
  // A mine that some threat already reaches doesn't count, however near it is. Otherwise one blue
  // tile at a distance of 3 or less is enough.
  constexpr int FewTiles = 3;
  const BuildingManager& board = *BuildingManager::InBattle();
  if (!board.FindThreatsTo(mine.Owner()->Position().XY()).empty()) return false;
  return std::ranges::any_of(board.GridBehaviour()->Grid()->Tiles(), [&mine](const HexTile& tile) {
    return tile.Area == HexArea::Blue && tile.Coord.DistanceTo(mine.Coord()) <= FewTiles;
  });
}

// Whether following one lesson works against the other.
bool AreOpposed(DefeatLesson a, DefeatLesson b) {
  using enum DefeatLesson;
  // Farms compete with both army lessons, so the two are treated as one side. The order of the
  // arguments doesn't matter. The two fallback lessons of Find oppose nothing, which leaves Tell
  // something to choose even when it is bound.
  const auto isArmy = [](DefeatLesson lesson) { return lesson == MoreBarracks || lesson == SoldiersEarly; };
  return (a == MoreFarms && isArmy(b)) || (b == MoreFarms && isArmy(a)) ||
         (a == LeaveReach && b == FaceTheGate) || (a == FaceTheGate && b == LeaveReach);
}

// A std::map keeps references to its entries valid while other stages are added, so what Of
// returns stays usable until that stage is forgotten or the map is cleared.
std::map<int, DefeatMemory> memories;  // by stage
const engine::ProcessState forgetDefeats([] { memories.clear(); });

}  // namespace

// Creates an empty memory at the first request for a stage, so callers needn't check for one.
DefeatMemory& DefeatMemory::Of(int stage) {
  return memories[stage];
}
void DefeatMemory::Forget(int stage) {
  memories.erase(stage);
}

// Needs both signs: after a defeat at 100 seconds he must now last at least 120, and the last
// lesson must be gone from the new list. The first entry's time is enough, since Find gives the
// same one to its whole list.
bool DefeatMemory::HasFollowed(const std::vector<DefeatAdvice>& lessons) const {
  constexpr float Felt = 1.2f;  // times as long
  if (_told.empty() || lessons.empty() || lessons.front().Seconds < Felt * _told.back().Seconds) return false;
  return std::ranges::find(lessons, _told.back().Lesson, &DefeatAdvice::Lesson) == lessons.end();
}

DefeatAdvice DefeatMemory::Tell(const std::vector<DefeatAdvice>& lessons) {
  constexpr float SaidBefore = 0.6f;  // what it then weighs, each time
  // Must be worked out before the new advice is added to _told, because it compares with the last
  // one. Once he has followed that advice, its opposite is allowed again.
  const bool isBound = !_told.empty() && !HasFollowed(lessons);
  DefeatAdvice best;
  // Starts below 0 so that a fallback with weight 0 can still be picked.
  float most = -1;
  for (const DefeatAdvice& advice : lessons) {
    if (isBound && AreOpposed(advice.Lesson, _told.back().Lesson)) continue;
    const auto times = static_cast<float>(std::ranges::count(_told, advice.Lesson, &DefeatAdvice::Lesson));
    // A lesson of weight 30 that was told twice counts 30 * 0.6 * 0.6 = 10.8, so a fresh one of 12
    // goes first. The stored advice keeps its full weight.
    const float weight = advice.Weight * std::pow(SaidBefore, times);
    // On a tie the earlier one stays, so the order of the list decides.
    if (weight <= most) continue;
    best = advice;
    most = weight;
  }
  _told.push_back(best);
  return best;
}

int DefeatLessons::Town::Count(std::initializer_list<BuildingId> ids) const {
  int count = 0;
  for (BuildingId id : ids) {
    if (const auto found = Buildings.find(id); found != Buildings.end()) count += found->second;
  }
  return count;
}
int DefeatLessons::Town::Farms() const {
  return Count({Farmland, Bank, Mine});
}
int DefeatLessons::Town::Shooters() const {
  return Count({ArcheryBarracks, WizardUniversity});
}
int DefeatLessons::Town::Barracks() const {
  return Shooters() + Count({SwordsmanBarracks, KnightBarracks});
}

// The times of the first foe and troop begin at -1 because 0 could be a real time. With _untilLook
// at 0, the first update in a running stage looks around at once.
void DefeatLessons::Begin() {
  _seconds = _untilLook = 0;
  _shot.clear();
  _shotBarracks = 0;
  _early = _largest = {};
  _harm.clear();
  _fighters.clear();
  _offered.clear();
  _gold.clear();
  _castleStar = 1;
  _firstFoe = _firstTroop = -1;
  _hasCrystals = _hasTakenCrystals = false;
}

void DefeatLessons::OnUpdate() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const StageManager* stage = StageManager::InBattle();
  // While the stage is off or paused neither clock moves, so the times measured here are playing
  // time.
  if (!stage || !stage->IsOn() || battle->IsPaused()) return;
  _seconds += engine::Time::Delta();
  if ((_untilLook -= engine::Time::Delta()) > 0) return;
  _untilLook = Interval;
  LookAround();
  NoteOffers();
  NoteGold();
  NoteHarm(Interval);
}

void DefeatLessons::NoteGold() {
  _gold.push_back(GamePlayManager::Instance()->Gold());
  if (_gold.size() > LooksToHelp) _gold.pop_front();
}

int DefeatLessons::GoldLeft() const {
  // The lowest amount in the window is what lay idle throughout: with 200 gold that once fell to
  // 30, the answer is 30. Before the window is full it is 0, so a very short battle is never
  // blamed on saved gold.
  return _gold.size() < LooksToHelp ? 0 : *std::ranges::min_element(_gold);
}

void DefeatLessons::NoteOffers() {
  const BuildingShopUI* shop = StageManager::InBattle()->Shop();
  for (int i = 0; shop && i < shop->SlotCount(); ++i) {
    // Slots are sampled at each look and the set only grows, so a building counts as offered even
    // after it has left the shop. Locked items don't count.
    if (const auto& item = shop->GetSlot(i)->Item(); item && !item->Locked) _offered.insert(item->Id);
  }
}

// Counts, for each kind of enemy with somebody in reach, the damage that it does in this time.
void DefeatLessons::NoteHarm(float seconds) {
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red")) {
    for (const TD::Weapon* weapon : unit->Weapons()) {
      // An estimate: each weapon that can attack at this moment is taken to have done so for the
      // whole interval. A weapon of 10 damage per second adds 5 per look.
      if (weapon && weapon->CanAttack()) _harm[unit->ID()] += weapon->GetDamagePerSecond() * seconds;
    }
  }
}

void DefeatLessons::LookAround() {
  if (_firstTroop < 0 && GamePlayManager::Instance()->ActiveTroopCount() > 0) _firstTroop = _seconds;
  for (const BuildingController* building : BuildingManager::InBattle()->Buildings()) {
    if (const auto* crystals = dynamic_cast<const BuildingResourceMineController*>(building)) {
      // Both flags stick once set, so crystals that were within reach at one look still count
      // later.
      _hasCrystals |= IsNearLand(*crystals);
      _hasTakenCrystals |= crystals->IsActive();
    }
    if (building->Team() == BuildingTeam::Blue && building->Id() == Castle) _castleStar = building->Star();
  }
  NoteShotBarracks();
  const Town town = LookAtTown();
  // On equal size the newer town wins, so rearranged neighbours and changed land are taken over. A
  // town that is being destroyed doesn't replace the larger one.
  if (town.Size >= _largest.Size) _largest = town;
  // Follows the largest town until 70 seconds have passed and then stays frozen. It must come
  // after the line above, or it would lag one look behind.
  if (_seconds < FirstMinute) _early = _largest;
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Blue")) {
    const auto* troop = dynamic_cast<const TroopController*>(unit->Controller());
    if (troop && troop->Id() != TroopId::None) _fighters.insert(troop->Id());
  }
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red")) {
    // Red units with another kind of controller don't start this clock.
    if (_firstFoe < 0 && dynamic_cast<const EnemyController*>(unit->Controller())) _firstFoe = _seconds;
  }
}

DefeatLessons::Town DefeatLessons::LookAtTown() {
  Town town;
  for (BuildingController* building : BuildingManager::InBattle()->Buildings()) {
    // Buildings without an id or a config are left out, which is what makes it valid to read both
    // below.
    if (building->Team() != BuildingTeam::Blue || !building->Id() || !building->Config()) continue;
    const BuildingId id = *building->Id();
    ++town.Buildings[id];
    ++town.Size;
    // The bool adds 1 for each helped farm or bank, so the sum can't exceed their number.
    if (id == Farmland || id == Bank) town.Windmills += IsHelped(*building, BuildingHelp::Gold);
    if (building->Config()->Type == BuildingType::Military && !IsHelped(*building, BuildingHelp::Equipment)) {
      // Shooters are counted in both numbers, so UnarmedShooters is a part of Unarmed.
      ++town.Unarmed;
      town.UnarmedShooters += id == ArcheryBarracks || id == WizardUniversity;
    }
    if (id == Mine) {
      // Keeps the mine with the most free tiles around it. A town without mines stays at 0.
      town.LandOfMines = std::max(town.LandOfMines, static_cast<int>(building->Around().FreeTiles.size()));
    }
  }
  town.FreeLand = BuildingManager::InBattle()->CountFreeLand();
  return town;
}

// A barracks counts as shot when it is damaged and a threat reaches it at the same look. Damage
// alone could come from elsewhere, and reach alone does no harm yet.
void DefeatLessons::NoteShotBarracks() {
  const BuildingManager& board = *BuildingManager::InBattle();
  std::set<const BuildingController*> shot;
  for (const BuildingController* building : board.Buildings()) {
    if (building->Team() != BuildingTeam::Blue || !building->Config()) continue;
    if (building->Config()->Type != BuildingType::Military || building->Unit()->GetHpRatio() >= 1) continue;
    if (!board.FindThreatsTo(building->Unit()->GetPosition()).empty()) shot.insert(building);
  }
  // Adds those that weren't in the previous look's set, so one under lasting fire counts once, but
  // again if it drops out and returns. The old pointers are merely compared, never followed. The
  // new set may replace the old one only after this count.
  _shotBarracks += static_cast<int>(
      std::ranges::count_if(shot, [this](const auto* building) { return !_shot.contains(building); }));
  _shot = std::move(shot);
}

TroopId DefeatLessons::FindUntrained() const {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  const PlayerTroops* troops = player ? player->Troops() : nullptr;
  if (!troops || _fighters.empty()) return TroopId::None;
  // Looks at the least trained fighter alone. If that one isn't far behind or can't be upgraded,
  // no other is tried.
  const TroopId last =
      *std::ranges::min_element(_fighters, {}, [&](TroopId id) { return troops->GetTroopLevel(id); });
  return troops->IsFarBehind(last) && troops->CanUpgradeTroop(last) ? last : TroopId::None;
}

// The weights come from thousands of battles of players who play by themselves: what a town had after its
// first minute, and whether it won.
std::vector<DefeatAdvice> DefeatLessons::Find() const {
  std::vector<DefeatAdvice> lessons;
  AddTraining(lessons);
  AddBuilding(lessons);
  AddNeighbours(lessons);
  AddWatchtowers(lessons);
  constexpr float Felt = 3;
  // The Add methods may push weights of 0 or below where nothing was amiss; this is where those
  // disappear.
  std::erase_if(lessons, [](const DefeatAdvice& advice) { return advice.Weight < Felt; });
  std::ranges::stable_sort(lessons, std::greater(), &DefeatAdvice::Weight);
  const bool hasPerks = BuffManager::InBattle()->Level() > 1;
  // Added after the filter and the sort, since its weight of 0 would be erased by the one and its
  // place at the end is wanted after the other. It guarantees that the list isn't empty.
  lessons.push_back({.Lesson = hasPerks ? DefeatLesson::FittingPerks : DefeatLesson::BarracksSooner});
  for (DefeatAdvice& advice : lessons) advice.Seconds = _seconds;
  return lessons;
}

void DefeatLessons::AddTraining(std::vector<DefeatAdvice>& lessons) const {
  constexpr float PerLevel = 4, AllWeak = 60;
  const PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Troops()) return;
  const int best = player->Troops()->GetBestLevel();
  if (const TroopId untrained = FindUntrained(); untrained != TroopId::None) {
    const int level = player->Troops()->GetTroopLevel(untrained);
    // With the best troop at level 8 and this one at 5, the weight is 4 * 3 = 12.
    lessons.push_back({DefeatLesson::TrainTroop, level, PerLevel * static_cast<float>(best - level)});
  }
  if (player->Troops()->AreWeakFor(GamePlayManager::Instance()->CurrentStageId()))
    lessons.push_back({DefeatLesson::TrainAll, best, AllWeak});
}

void DefeatLessons::AddBuilding(std::vector<DefeatAdvice>& lessons) const {
  constexpr int GoldForTwo = 80, EnoughFarms = 5, EnoughBarracks = 5, TownForStar = 7;
  constexpr float PerFarm = 6, PerBarracks = 10, PerStar = 25, PerGold = 0.15f, PerSecondLate = 2,
                  NoTroops = 60;
  constexpr float SecondsForStar = 80;
  const int farms = _early.Farms(), barracks = _early.Barracks(), gold = GoldLeft();
  const auto missing = [](int count, int enough) { return static_cast<float>(std::max(enough - count, 0)); };

  // Before that time the early town is still changing, so it isn't judged.
  if (_seconds >= FirstMinute) {
    lessons.push_back({DefeatLesson::MoreFarms, farms, PerFarm * missing(farms, EnoughFarms)});
    // Barracks lost to fire count as built: 2 early ones and 1 shot leave 2 missing, a weight of
    // 20. The sentence still names the early number.
    lessons.push_back({DefeatLesson::MoreBarracks, barracks,
                       PerBarracks * missing(barracks + _shotBarracks, EnoughBarracks)});
  }
  if (_firstTroop < 0) {
    // Barracks that were shot before they had trained anybody came early enough.
    lessons.push_back({DefeatLesson::SoldiersEarly, 0, _shotBarracks > 0 ? 0 : NoTroops});
  } else if (_firstFoe >= 0) {
    // Soldiers at 40 seconds against a foe at 25 weigh 2 * 15 = 30. Soldiers who came first give a
    // negative weight, which Find drops.
    lessons.push_back({DefeatLesson::SoldiersEarly, 0, PerSecondLate * (_firstTroop - _firstFoe)});
  }
  // Unspent gold is held against him only if there was land to build on. 100 gold weigh 15.
  if (gold >= GoldForTwo && _largest.FreeLand > 0)
    lessons.push_back({DefeatLesson::SpendGold, gold, PerGold * static_cast<float>(gold)});

  const ConfigBuildingRecord* castle = ConfigManager::Building->GetByIdAndStar(engine::EnumName(Castle), 1);
  // Expects one more star per 80 seconds, with half a star of grace. At 240 seconds a castle with
  // 2 stars weighs 25 * (3 - 1 - 0.5) = 37.5; with 1 star the cap of 2 limits it to 50.
  const float starsByThen = _seconds / SecondsForStar;
  if (castle && _castleStar < castle->GetMaxStar() && _largest.Size >= TownForStar)
    lessons.push_back({DefeatLesson::GrowCastle, _castleStar,
                       PerStar * std::min(starsByThen - static_cast<float>(_castleStar - 1) - 0.5f, 2.0f)});
}

// Judges the largest town, and blames a missing neighbour only if this battle's shop has offered
// such a building.
void DefeatLessons::AddNeighbours(std::vector<DefeatAdvice>& lessons) const {
  constexpr float PerArmed = 9, PerArmedShooter = 12, PerWindmill = 4, LandOrCrystals = 6;
  constexpr int LandForMine = 3, FarmsAtWindmill = 3;
  if (IsOffered(Blacksmith))
    lessons.push_back(
        {DefeatLesson::ArmShooters, 0, PerArmedShooter * static_cast<float>(_largest.UnarmedShooters)});
  // One unarmed barracks is tolerated: 1 weighs nothing, 3 weigh 9 * 2 = 18.
  if (IsOffered(Blacksmith) || IsOffered(Armory) || IsOffered(Stables))
    lessons.push_back(
        {DefeatLesson::ArmTroops, _largest.Unarmed, PerArmed * static_cast<float>(_largest.Unarmed - 1)});
  // Caps the farms at 3, so a big town isn't asked to put them all at windmills. Four farms with 1
  // helped weigh 4 * (3 - 1) = 8.
  if (const int farms = std::min(_largest.Count({Farmland, Bank}), FarmsAtWindmill);
      farms > 1 && IsOffered(WindmillBarn))
    lessons.push_back(
        {DefeatLesson::FarmsByWindmill, 0, PerWindmill * static_cast<float>(farms - _largest.Windmills)});
  if (_largest.LandOfMines < LandForMine && IsOffered(Mine))
    lessons.push_back({DefeatLesson::FreeLandForMines, 0, LandOrCrystals});
  if (_hasCrystals && !_hasTakenCrystals) lessons.push_back({DefeatLesson::TakeCrystals, 0, LandOrCrystals});
}

void DefeatLessons::AddWatchtowers(std::vector<DefeatAdvice>& lessons) const {
  constexpr float ToBlame = 0.2f, Tower = 6, PerHarm = 50, PerShotBarracks = 16;
  // Comes before the check of harm, because shot barracks count even if watchtowers did little of
  // the total damage.
  lessons.push_back({DefeatLesson::LeaveReach, 0, PerShotBarracks * static_cast<float>(_shotBarracks)});
  const float harm = HarmOfWatchtowers();
  // From a fifth of all damage on, towers are to blame. At 0.4 facing the gate weighs 20 and arrow
  // towers 6 + 20 = 26.
  if (harm < ToBlame) return;
  if (_largest.Count({TowerArrow, TowerFire, TowerFrost}) == 0 && IsOffered(TowerArrow))
    lessons.push_back({DefeatLesson::ArrowTowers, 0, Tower + PerHarm * harm});
  if (!_fighters.empty()) lessons.push_back({DefeatLesson::FaceTheGate, 0, PerHarm * harm});
}

float DefeatLessons::HarmOfWatchtowers() const {
  double all = 0;
  for (const auto& [kind, harm] : _harm) all += harm;
  const auto towers = _harm.find(engine::EnumName(TowerEnemyArrow1));
  // A share between 0 and 1: 30 of 120 damage gives 0.25. If no watchtower was ever noted, it is
  // 0.
  return towers == _harm.end() ? 0 : static_cast<float>(towers->second / all);
}

std::string DefeatLessons::FindVictor() const {
  // A watchtower strikes soldiers far from home; it is others who bring down a castle.
  const auto most = std::ranges::max_element(_harm, {}, [](const auto& kind) {
    // Halved for the comparison alone: a watchtower with 100 counts as 50 and loses to another
    // kind with 60.
    return kind.first == engine::EnumName(TowerEnemyArrow1) ? kind.second / 2 : kind.second;
  });
  return most == _harm.end() ? "" : most->first;
}

}  // namespace Tarnholm
