#include "hexgame/Battle/RunningBattle.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Json.h"
#include "engine/data/Store.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/SceneGameplay.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

using engine::EnumName;
using engine::Store;
using Orvo::LocalPlayerData;
using Orvo::UI::UIManager;
using Orvo::UI::VisibilityState;

DESCRIBE(BuildingSnapshot) {
  FIELDS(Id, Star, Q, R, Locked, Health, Gate);
  PARTS(Progress);
}
DESCRIBE(OutfitSnapshot) {
  FIELDS(Items, Health, Attack, Speed);
}
DESCRIBE(TroopSnapshot) {
  FIELDS(Id, Star, Place, Health, Home, Outfit);
}
DESCRIBE(EnemySnapshot) {
  FIELDS(Id, Place, Health, HpScale, AtkScale);
}
DESCRIBE(BattleSnapshot) {
  BASE(LocalBaseModel);
  FIELDS(Tables, Gold, LandWon, Newcomer, HasMetEnemies, Perks, Exp, Choices, Offers, Shop, Buildings,
         Outfits, Troops, Enemies);
}

namespace {

constexpr const char* Key = "Battle";
constexpr const char* SnapshotKey = "BattleSnapshot";
constexpr int MostTries = 2;

struct BattleModel : Orvo::LocalBaseModel {
  int Stage = 0;
  int Tries = 0;  // to go on with it that came to nothing
  DESCRIBED(BattleModel)
};
DESCRIBE(BattleModel) {
  BASE(LocalBaseModel);
  FIELDS(Stage, Tries);
}

bool isOurs = false;  // it has begun, or gone on, since the game was started
std::string tables;   // their version
const engine::ProcessState forgetRunningBattle([] {
  isOurs = false;
  tables.clear();
});

const std::string& TablesVersion() {
  if (tables.empty()) tables = ConfigManager::Version();
  return tables;
}

BattleModel Read() {
  return *LocalPlayerData::GetPlayerData<BattleModel>(Key);
}

// An older copy of a damaged one may be of a battle that is decided: then there is none.
std::optional<BattleSnapshot> ReadSnapshot() {
  const std::optional<std::string> text = Store::Read(SnapshotKey);
  BattleSnapshot snapshot;
  std::string error;
  const bool isWhole = text && engine::FromJson(snapshot, *text, error) && snapshot.Tables == TablesVersion();
  return isWhole ? std::optional(std::move(snapshot)) : std::nullopt;
}

}  // namespace

int RunningBattle::CutOffStage() {
  return isOurs ? 0 : Read().Stage;
}

void RunningBattle::Begin(int stage) {
  Forget();
  BattleModel battle;
  battle.Stage = stage;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  isOurs = true;
}

void RunningBattle::Keep(BattleSnapshot snapshot) {
  if (BattleModel battle = Read(); battle.Tries > 0) {
    battle.Tries = 0;
    LocalPlayerData::UpdatePlayerData(Key, battle);
  }
  snapshot.Tables = TablesVersion();
  LocalPlayerData::UpdatePlayerData(SnapshotKey, snapshot);
}

void RunningBattle::Forget() {
  Store::Remove(Key);
  Drop();
}

void RunningBattle::Drop() {
  Store::Remove(SnapshotKey);
  isOurs = false;
}

bool RunningBattle::TryToGoOn() {
  BattleModel battle = Read();
  if (CutOffStage() == 0 || battle.Tries >= MostTries || !ReadSnapshot()) return false;
  ++battle.Tries;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  return true;
}

std::optional<BattleSnapshot> RunningBattle::TakeCutOff() {
  if (CutOffStage() == 0) return {};
  isOurs = true;
  return ReadSnapshot();
}

namespace {

// The living fighters of a team, in the order in which they came.
template <class Controller, class Action>
void ForEachFighter(const char* team, Action action) {
  for (TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam(team)) {
    auto* fighter = dynamic_cast<Controller*>(unit->Controller());
    if (fighter && unit->IsRunning() && unit->IsAlive()) action(*unit, *fighter);
  }
}

// As fine as anybody sees it: it is stored every few seconds.
float Rough(double value) {
  return static_cast<float>(std::round(value * 1000) / 1000);
}
float HealthOf(const TD::Unit& unit) {
  return std::max(0.001f, Rough(unit.GetHpRatio()));
}
engine::Vector2 PlaceOf(const TD::Unit& unit) {
  const engine::Vector3 place = unit.Owner()->Position();
  return {Rough(place.x), Rough(place.y)};
}

void AddBuildings(const std::vector<BuildingController*>& buildings, BattleSnapshot& snapshot) {
  for (const BuildingController* building : buildings) {
    BuildingProgress progress = building->Progress();
    progress.Cooldown = Rough(progress.Cooldown);
    progress.Construction = Rough(progress.Construction);
    snapshot.Buildings.push_back({.Id = *building->Id(),
                                  .Star = building->Star(),
                                  .Q = building->Coord().Q,
                                  .R = building->Coord().R,
                                  .Locked = building->IsLocked(),
                                  .Health = HealthOf(*building->Unit()),
                                  .Progress = progress});
  }
}

void AddTroops(const std::vector<BuildingController*>& buildings, BattleSnapshot& snapshot) {
  ForEachFighter<TroopController>("Blue", [&](TD::Unit& unit, const TroopController& troop) {
    const TD::UnitStatBonus& bonus = troop.ExtraBonus();
    const OutfitSnapshot outfit{troop.Equipment(), bonus.HPAddPercent, bonus.AttackAddPercent,
                                bonus.SpeedAddValue};
    auto& outfits = snapshot.Outfits;
    const auto worn = std::find(outfits.begin(), outfits.end(), outfit);
    const auto home = std::find_if(buildings.begin(), buildings.end(), [&](BuildingController* building) {
      auto* barracks = dynamic_cast<BuildingMilitaryController*>(building);
      return barracks && barracks->HasTrained(&unit);
    });
    snapshot.Troops.push_back(
        {.Id = troop.Id(),
         .Star = troop.Star(),
         .Place = PlaceOf(unit),
         .Health = HealthOf(unit),
         .Home = home == buildings.end() ? -1 : static_cast<int>(home - buildings.begin()),
         .Outfit = static_cast<int>(worn - outfits.begin())});
    if (worn == outfits.end()) outfits.push_back(outfit);
  });
}

void AddEnemies(BattleSnapshot& snapshot) {
  ForEachFighter<EnemyController>("Red", [&](TD::Unit& unit, const EnemyController& enemy) {
    const ConfigEnemyRecord* row = ConfigManager::Enemy->GetById(enemy.EnemyId());
    if (!row) return;
    snapshot.Enemies.push_back({.Id = enemy.EnemyId(),
                                .Place = PlaceOf(unit),
                                .Health = HealthOf(unit),
                                .HpScale = static_cast<float>(unit.Stat().MaxHP / row->HP),
                                .AtkScale = static_cast<float>(unit.Stat().Attack / row->Attack)});
  });
}

}  // namespace

std::optional<BattleSnapshot> StageManager::TakeSnapshot() const {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  const auto* choice = UIManager::Instance()->GetPopup(EnumName(PopupName::RogueliteChoice));
  const bool isChosen = _choiceShowing && choice && choice->VisibilityState() == VisibilityState::Hiding;
  if (_isEnded || isChosen || BuildingTouchDrag::IsAnyDragging()) return {};

  BattleSnapshot snapshot;
  snapshot.Gold = battle.Gold();
  snapshot.LandWon = _gridBehaviour->WonBlueZoneRows();
  snapshot.Newcomer = _newcomer;
  snapshot.HasMetEnemies = _hasMetEnemies;
  const BuffManager& perks = *battle.BuffManager();
  snapshot.Exp = perks.TotalExp();
  for (const auto& [id, perk] : perks.AllPerks()) snapshot.Perks[id] = perk.Star;
  snapshot.Offers = _offers;
  if (_choiceShowing) {
    snapshot.Choices.push_back(_shownChoice);
    // Until it comes, in the next frame, it still has those of the last time.
    if (choice && choice->VisibilityState() != VisibilityState::Hidden) {
      snapshot.Offers = static_cast<const UIRogueliteChoicePopup*>(choice)->Offers();
    }
  }
  snapshot.Choices.insert(snapshot.Choices.end(), _pendingChoices.begin(), _pendingChoices.end());
  for (int level = 1 + _levelChoices; level < perks.Level(); ++level) {  // the bar still goes up to these
    snapshot.Choices.push_back(UIRogueliteChoicePopup::Source::LevelUp);
  }
  snapshot.Shop = _shop->Offers();
  AddBuildings(_buildingManager->Buildings(), snapshot);
  for (const Gate& gate : _gates) {
    if (!gate.controller || !gate.controller->HasCoord()) continue;
    const auto& buildings = _buildingManager->Buildings();
    const auto place = std::find(buildings.begin(), buildings.end(), gate.controller) - buildings.begin();
    GateClock clock = gate.controller->Clock();
    clock.Index = gate.index;
    snapshot.Buildings[static_cast<std::size_t>(place)].Gate = clock;
  }
  AddTroops(_buildingManager->Buildings(), snapshot);
  AddEnemies(snapshot);
  return snapshot;
}

bool StageManager::GoOnFrom(int stageId, const BattleSnapshot& snapshot) {
  const ConfigStageRecord* stage = SetupBoard(stageId);
  if (!stage) return false;
  GamePlayManager& battle = *GamePlayManager::Instance();
  battle.SetGold(snapshot.Gold);
  battle.BuffManager()->GoOnFrom(snapshot.Exp, snapshot.Perks);
  _gridBehaviour->ExpandBlueZoneRows(snapshot.LandWon);
  _newcomer = snapshot.Newcomer;
  if (!RestoreBuildings(snapshot, *stage) || !RestoreFighters(snapshot)) return false;
  _hasMetEnemies = snapshot.HasMetEnemies;
  _pendingChoices.assign(snapshot.Choices.begin(), snapshot.Choices.end());
  _offers = snapshot.Offers;
  _levelChoices = battle.BuffManager()->Level() - 1;
  ShowPopup(PopupName::GamePlay);
  _shop->SetupForStage();
  _shop->GoOnWith(snapshot.Shop);
  _introSequence->SkipIntro();
  return true;
}

bool StageManager::RestoreBuildings(const BattleSnapshot& snapshot, const ConfigStageRecord& stage) {
  for (const BuildingSnapshot& was : snapshot.Buildings) {
    const int gate = was.Gate ? was.Gate->Index : 0;
    BuildingController* building = SpawnBuilding(
        {.Id = was.Id, .Star = was.Star, .Q = was.Q, .R = was.R, .GateIndex = gate, .Locked = was.Locked},
        stage);
    if (!building || !building->HasCoord()) return false;
    building->GoOnFrom(was.Progress);
    building->Unit()->SetHPRatio(was.Health);
  }
  SetupGates(_activeStageId);
  for (std::size_t i = 0; i < snapshot.Buildings.size(); ++i) {
    auto* gate = dynamic_cast<BuildingEnemySpawnGateController*>(_buildingManager->Buildings()[i]);
    if (gate && snapshot.Buildings[i].Gate) gate->SetClock(*snapshot.Buildings[i].Gate);
  }
  return true;
}

bool StageManager::RestoreFighters(const BattleSnapshot& snapshot) {
  TD::TDObjectManager& combat = *TD::TDObjectManager::Instance();
  const std::vector<BuildingController*>& buildings = _buildingManager->Buildings();
  for (const TroopSnapshot& was : snapshot.Troops) {
    TD::Unit* unit = combat.CreateUnit(EnumName(was.Id));
    auto* troop = unit ? dynamic_cast<TroopController*>(unit->Controller()) : nullptr;
    const auto worn = static_cast<std::size_t>(was.Outfit), home = static_cast<std::size_t>(was.Home);
    if (!troop || worn >= snapshot.Outfits.size()) return false;
    const OutfitSnapshot& outfit = snapshot.Outfits[worn];
    unit->Owner()->SetPosition(engine::Vector3(was.Place, 0));
    troop->Setup(
        was.Id, was.Star, outfit.Items,
        {.HPAddPercent = outfit.Health, .SpeedAddValue = outfit.Speed, .AttackAddPercent = outfit.Attack});
    unit->Play();
    unit->SetHPRatio(was.Health);
    GamePlayManager::Instance()->RegisterTroop(unit);
    auto* barracks =
        home < buildings.size() ? dynamic_cast<BuildingMilitaryController*>(buildings[home]) : nullptr;
    if (barracks) barracks->RegisterLocalTroop(unit);
  }
  for (const EnemySnapshot& was : snapshot.Enemies) {
    TD::Unit* unit = combat.CreateUnit(EnumName(was.Id));
    auto* enemy = unit ? dynamic_cast<EnemyController*>(unit->Controller()) : nullptr;
    if (!enemy) return false;
    unit->ResetStatBonus();
    unit->Owner()->SetPosition(engine::Vector3(was.Place, 0));
    enemy->ApplyStatScale(was.HpScale, was.AtkScale);
    unit->Play();
    unit->SetHPRatio(was.Health);
    RegisterEnemy(unit);
  }
  return true;
}

}  // namespace Tarnholm
