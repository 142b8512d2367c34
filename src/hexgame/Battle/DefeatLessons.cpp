#include "hexgame/Battle/DefeatLessons.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/time/Time.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

using enum BuildingId;

DESCRIBE(DefeatLessons) {}

namespace {

constexpr float Interval = 0.5f;    // seconds between two looks around
constexpr size_t LooksToHelp = 60;  // in half a minute barracks are built, and their soldiers march

bool IsHelped(BuildingController& building, BuildingHelp help) {
  const std::vector<BuildingController*>& around = building.Around().Buildings;
  return std::any_of(around.begin(), around.end(),
                     [&](const BuildingController* other) { return other->Helps(building, help); });
}

}  // namespace

void DefeatLessons::Begin() {
  _seconds = _untilLook = 0;
  _most.clear();
  _harm.clear();
  _fighters.clear();
  _gold.clear();
  _largestTown = _landLeft = 0;
  _castleStar = 1;
  _hasTroops = _hasArmedShooters = _hasArmedTroops = _hasWindmillAtWork = false;
  _hasWatchtower = _hasCrystals = false;
  _landOfMines = 0;
}

void DefeatLessons::OnUpdate() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const StageManager* stage = StageManager::InBattle();
  if (!stage || !stage->IsOn() || battle->IsPaused()) return;
  _seconds += engine::Time::Delta();
  if ((_untilLook -= engine::Time::Delta()) > 0) return;
  _untilLook = Interval;
  LookAround();
  NoteGold();
  NoteHarm(Interval);
}

void DefeatLessons::NoteGold() {
  _gold.push_back(GamePlayManager::Instance()->Gold());
  if (_gold.size() > LooksToHelp) _gold.pop_front();
}

int DefeatLessons::GoldLeft() const {
  return _gold.size() < LooksToHelp ? 0 : *std::ranges::min_element(_gold);
}

// As much as those who have somebody in reach do to him in that time.
void DefeatLessons::NoteHarm(float seconds) {
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red")) {
    for (const TD::Weapon* weapon : unit->Weapons()) {
      if (weapon && weapon->CanAttack()) _harm[unit->ID()] += weapon->GetDamagePerSecond() * seconds;
    }
  }
}

void DefeatLessons::LookAround() {
  _hasTroops |= GamePlayManager::Instance()->ActiveTroopCount() > 0;
  _hasWatchtower = false;
  std::map<BuildingId, int> town;
  for (BuildingController* building : BuildingManager::InBattle()->Buildings()) {
    const BuildingId id = building->Id().value_or(Rock);
    _hasWatchtower |= id == TowerEnemyArrow1;
    _hasCrystals |= id == ResourceMine;
    if (building->Team() != BuildingTeam::Blue) continue;
    ++town[id];
    if (id == Castle) _castleStar = building->Star();
    if (id == Farmland || id == Bank) _hasWindmillAtWork |= IsHelped(*building, BuildingHelp::Gold);
    if (building->Config() && building->Config()->Type == BuildingType::Military) {
      const bool isArmed = IsHelped(*building, BuildingHelp::Equipment);
      _hasArmedTroops |= isArmed;
      _hasArmedShooters |= isArmed && (id == ArcheryBarracks || id == WizardUniversity);
    }
    if (id == Mine)
      _landOfMines = std::max(_landOfMines, static_cast<int>(building->Around().FreeTiles.size()));
  }
  int size = 0;
  for (const auto& [id, count] : town) {
    _most[id] = std::max(_most[id], count);
    size += count;
  }
  if (size >= _largestTown) {
    _largestTown = size;
    _landLeft = BuildingManager::InBattle()->CountFreeLand();
  }
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Blue")) {
    const auto* troop = dynamic_cast<const TroopController*>(unit->Controller());
    if (troop && troop->Id() != TroopId::None) _fighters.insert(troop->Id());
  }
}

TroopId DefeatLessons::FindUntrained() const {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  const PlayerTroops* troops = player ? player->Troops() : nullptr;
  if (!troops || _fighters.empty()) return TroopId::None;
  const TroopId last =
      *std::ranges::min_element(_fighters, {}, [&](TroopId id) { return troops->GetTroopLevel(id); });
  return troops->IsFarBehind(last) && troops->CanUpgradeTroop(last) ? last : TroopId::None;
}

int DefeatLessons::MostOf(std::initializer_list<BuildingId> ids) const {
  int count = 0;
  for (BuildingId id : ids) {
    if (const auto found = _most.find(id); found != _most.end()) count += found->second;
  }
  return count;
}

bool DefeatLessons::IsOffered(BuildingId id) {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  for (int level = 1; level <= battle.BuffManager()->Level(); ++level) {
    for (int slot = 0; slot < 3; ++slot) {
      const std::string& box = ConfigManager::StageShopPool->GetBoxId(battle.CurrentStageId(), level, slot);
      const std::vector<BuildingId> offers = ConfigManager::BoxShopPool->GetUsualOffers(box);
      if (std::ranges::find(offers, id) != offers.end()) return true;
    }
  }
  return false;
}

std::vector<DefeatAdvice> DefeatLessons::Find() const {
  constexpr int GoldForTwo = 80, FewFarms = 4, FewBarracks = 4, LandForMine = 3;
  constexpr float SecondsForStar = 60;
  const int farms = MostOf({Farmland, Bank, Mine}), shooters = MostOf({ArcheryBarracks, WizardUniversity});
  const int barracks = shooters + MostOf({SwordsmanBarracks, KnightBarracks});
  const int towers = MostOf({TowerArrow, TowerFire, TowerFrost}), gold = GoldLeft();
  const PlayerDataManager* player = PlayerDataManager::Instance();
  const TroopId untrained = FindUntrained();
  const ConfigBuildingRecord* castle = ConfigManager::Building->GetByIdAndStar(engine::EnumName(Castle), 1);

  std::vector<DefeatAdvice> lessons;
  const auto add = [&](bool isTrue, DefeatLesson lesson, int number = 0) {
    if (isTrue) lessons.push_back({lesson, number});
  };
  using enum DefeatLesson;
  if (player && player->Troops()) {
    add(untrained != TroopId::None, TrainTroop, player->Troops()->GetTroopLevel(untrained));
    add(player->Troops()->AreWeakFor(GamePlayManager::Instance()->CurrentStageId()), TrainAll,
        player->Troops()->GetBestLevel());
  }
  add(gold >= GoldForTwo && _landLeft > 0, SpendGold, gold);
  add(!_hasTroops, SoldiersEarly);
  const bool lacksTower = towers == 0 && IsOffered(TowerArrow);
  const bool isShotAt = _hasWatchtower && AreWatchtowersToBlame();
  add(lacksTower && isShotAt, ArrowTowers);
  add(!_fighters.empty() && isShotAt, FaceTheGate);
  add(farms < FewFarms, MoreFarms, farms);
  add(shooters > 0 && !_hasArmedShooters && IsOffered(Blacksmith), ArmShooters);
  add(shooters < barracks && !_hasArmedTroops &&
          (IsOffered(Blacksmith) || IsOffered(Armory) || IsOffered(Stables)),
      ArmTroops);
  add(castle && _castleStar < castle->GetMaxStar() &&
          _seconds > SecondsForStar * static_cast<float>(_castleStar),
      GrowCastle);
  add(barracks < FewBarracks, MoreBarracks, barracks);
  add(MostOf({Farmland, Bank}) > 1 && !_hasWindmillAtWork && IsOffered(WindmillBarn), FarmsByWindmill);
  add(_landOfMines < LandForMine && IsOffered(Mine), FreeLandForMines);
  add(_hasCrystals && MostOf({ResourceMine}) == 0, TakeCrystals);
  lessons.push_back({BuffManager::InBattle()->Level() > 1 ? FittingPerks : BarracksSooner});
  return lessons;
}

bool DefeatLessons::AreWatchtowersToBlame() const {
  constexpr double Part = 0.2;
  double all = 0;
  for (const auto& [kind, harm] : _harm) all += harm;
  const auto towers = _harm.find(engine::EnumName(TowerEnemyArrow1));
  return towers != _harm.end() && towers->second >= Part * all;
}

std::string DefeatLessons::FindVictor() const {
  const auto most = std::ranges::max_element(_harm, {}, [](const auto& kind) { return kind.second; });
  return most == _harm.end() ? "" : most->first;
}

}  // namespace Tarnholm
