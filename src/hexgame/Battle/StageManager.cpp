/*
 * Runs a stage from its tables to its end. A battle begins in StartStage or goes on in GoOnFrom;
 * both lay the board with SetupBoard, place buildings with SpawnBuilding and wire the gates with
 * SetupGates. From then on events drive it: gates report the enemies they send, deaths lower the
 * two counts of red buildings and red enemies, and CheckWinLose looks at both counts after each
 * change. EndStage is the one way out, for a victory as for the fall of the castle, and the
 * handlers of red deaths do nothing after it.
 */
#include "hexgame/Battle/StageManager.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/data/Store.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "hexgame/Battle/BattleEnding.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/DefeatLessons.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/PerkChoices.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Battle/SceneGameplay.h"
#include "hexgame/Battle/StagePlan.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingEnemySpawnGateController.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hexgame/PlayerData/TholmAnalyticsManager.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIBattleEndPopup.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

using engine::EnumName;
using engine::Log;
using Orvo::Format;

DESCRIBE(StageManager) {
  FIELDS(_stageId, _gridBehaviour, _buildingManager, _shop, _perkChoices, _ending, _lessons, _introSequence,
         _enemySpawnRadius, _autoStart);
}

StageManager* StageManager::InBattle() {
  GamePlayManager* battle = GamePlayManager::Instance();
  return battle ? battle->StageManager() : nullptr;
}

int StageManager::SecondsUntilCrumbled() {
  const StageManager* stage = InBattle();
  return stage && stage->_ending ? stage->_ending->SecondsLeft() : 0;
}

void StageManager::OnStart() {
  // Registered before the stage starts, so that InBattle() already finds this object for whatever
  // StartStage sets going.
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->RegisterStageManager(this);
  if (_autoStart) StartStage(_stageId);
}

void StageManager::OnDestroy() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->UnregisterStageManager(this);
}

// The beginning --------------------------------------------------------------------------------------------

const ConfigStageRecord* StageManager::SetupBoard(int stageId) {
  // The state of the last battle is cleared before anything can fail. The counts start at zero
  // because RegisterBuilding and RegisterEnemy count up again, for a new battle as for a stored
  // one.
  _activeStageId = stageId;
  _isEnded = _waitingIntro = false;
  _redBuildingAlive = _redEnemyAlive = 0;
  _gates.clear();

  ConfigManager::Init();
  const auto news = TholmUtils::GetNewsByStage();
  const auto newcomer = news.find(stageId);
  // Nobody is announced in a stage that doesn't count for the streak. An empty id also switches
  // off the hurrying of gates in RegisterBuilding.
  _newcomer = newcomer == news.end() || !IsForStreak(stageId) ? "" : newcomer->second;
  const ConfigStageRecord* stage = ConfigManager::Stage->GetStage(stageId);
  if (!stage) {
    Log::Error(Format("StageManager: Stage record not found for stage {0}.", stageId));
    return nullptr;
  }
  if (GamePlayManager* battle = GamePlayManager::Instance()) {
    battle->InitCamera();
    battle->SetGold(stage->StartGold);
    battle->SetCurrentStage(stageId);
    if (BuffManager* perks = battle->BuffManager()) perks->Setup(stageId);
    _perkChoices->Begin();
    _ending->Begin();
    _lessons->Begin();
  }
  // Taken from the tables and not from _gates, because a stored battle whose gates have all fallen
  // comes back with _gates empty. IsDecided must then still be true, while a stage that never had
  // a gate must not count as decided.
  const auto buildings = ConfigManager::StageBuilding->GetStageBuildings(stageId);
  _hasGates = std::any_of(buildings.begin(), buildings.end(), [](const ConfigStageBuildingRecord& row) {
    return row.Id == BuildingId::EnemySpawnGate1;
  });
  _gridBehaviour->ShowLand(stage->Chapter, stageId);
  _gridBehaviour->Setup(std::max(0, stage->TotalRows), stage->BlueZoneRows, stage->RedZoneRows,
                        std::max(0, stage->MaxTilesPerRow), stage->ClampToBottomRowBounds);
  return stage;
}

void StageManager::StartStage(int stageId) {
  const ConfigStageRecord* stage = SetupBoard(stageId);
  if (!stage) return;
  for (const ConfigStageBuildingRecord& row : ConfigManager::StageBuilding->GetStageBuildings(stageId)) {
    SpawnBuilding(row, *stage);
  }
  // Comes after the loop, since RegisterBuilding has to collect the gates in _gates first.
  SetupGates(stageId);
  ShowPopup(PopupName::GamePlay);
  if (_shop) _shop->SetupForStage();
  // Without an intro nothing holds the battle back, so the first check is made here. With one it
  // is made in HandleIntroFinished.
  if (!_introSequence) return CheckWinLose();
  // Set before PlayIntro, because HandleIntroFinished ignores the event while this is false. Until
  // then CheckWinLose can't end the battle.
  _waitingIntro = true;
  // Removing first keeps a single subscription even if StartStage runs again before an intro has
  // finished.
  _introSequence->OnIntroFinished.Remove(this, &StageManager::HandleIntroFinished);
  _introSequence->OnIntroFinished.Add(this, &StageManager::HandleIntroFinished);
  _introSequence->PlayIntro();
}

BuildingController* StageManager::SpawnBuilding(const ConfigStageBuildingRecord& row,
                                                const ConfigStageRecord& stage) {
  // A star of 0 or less in the table counts as 1.
  int star = std::max(1, row.Star);
  std::string id = EnumName(row.Id);
  if (!ConfigManager::Building->GetByIdAndStar(id, star)) {
    Log::Error(Format("StageManager: ConfigBuildingRecord not found for {0} star {1}.", id, star));
    return nullptr;
  }
  BuildingController* building = BuildingManager::CreateBuilding(row.Id, star);
  if (!building) {
    Log::Error("StageManager: Unit prefab not found for " + id + ".");
    return nullptr;
  }
  building->SetLocked(row.Locked);
  // The red castle keeps the strength of its own record; the scales of the stage are for the other
  // red buildings.
  if (building->Team() == BuildingTeam::Red && !building->IsCastleBuilding()) {
    ApplyRedBuildingScale(building->Unit(), stage.RedBuildingHpScale, stage.RedBuildingAtkScale);
  }
  HexCoord coord = GetPlacementCoord(row, *building);
  // A failed placement is only logged here, and the building is returned without a coord.
  // RestoreBuildings checks for that and gives up.
  if (!_buildingManager->TryPlaceAtCoord(building, coord, true)) {
    Log::Warning(Format("StageManager: Failed to place building {0} at {1}.", id, coord.ToString()));
  }
  bool isBlue = building->Team() == BuildingTeam::Blue;
  // What the stage gives the player stands finished from the start. In a stored battle
  // RestoreBuildings sets the real progress afterwards.
  if (isBlue && building->HasCoord() && !building->IsUnderConstruction() && !building->IsCastleBuilding()) {
    building->CompleteConstruction(true);
  }
  RegisterBuilding(*building, row);
  return building;
}

void StageManager::ApplyRedBuildingScale(TD::Unit* unit, float hpScale, float atkScale) {
  // The scales multiply the present stats, so a second call on the same unit would add up. With
  // 100 MaxHP a scale of 1.5 gives 150, while 0 or a negative scale leaves 100. Health is reset
  // last, when MaxHP is final.
  unit->Stat().MaxHP *= NormalizeScale(hpScale);
  unit->Stat().Attack *= NormalizeScale(atkScale);
  unit->ResetHP();
}

// A castle that doesn't fit where it should stands in the middle of the bottom row.
HexCoord StageManager::GetPlacementCoord(const ConfigStageBuildingRecord& row,
                                         const BuildingController& building) const {
  HexCoord coord(row.Q, row.R);
  // Only the player's castle is moved to another cell. Any other building keeps the coord of its
  // row, and TryPlaceAtCoord decides whether it can stand there.
  if (building.Team() == BuildingTeam::Blue && building.IsCastleBuilding() && !Fits(building, coord)) {
    _gridBehaviour->TryGetCenterCoordOfRowFromBottom(0, coord);
  }
  return coord;
}

bool StageManager::Fits(const BuildingController& building, HexCoord coord) const {
  // Each cell under the building needs a tile, must be free and must lie in an area the building
  // accepts. One bad cell is enough to refuse the place.
  std::vector<HexCoord> footprint;
  building.GetFootprintCoords(coord, footprint);
  return std::all_of(footprint.begin(), footprint.end(), [&](HexCoord cell) {
    const HexTile* tile = _buildingManager->TryGetTile(cell);
    return tile && !_buildingManager->TryGetBuildingAt(cell) && building.CanPlaceOn(tile->Area);
  });
}

void StageManager::RegisterBuilding(BuildingController& building, const ConfigStageBuildingRecord& row) {
  if (building.Team() == BuildingTeam::Red) {
    // Counted here and taken off in HandleRedBuildingDie, so each red building that is spawned
    // holds back the victory until it dies.
    ++_redBuildingAlive;
    building.Unit()->OnDie.Add(this, [this, &building] { HandleRedBuildingDie(building); });
  } else if (building.Team() == BuildingTeam::Blue && building.IsCastleBuilding()) {
    building.Unit()->OnDie.Add(this, [this] { EndStage(false); });
  }
  if (auto* gate = dynamic_cast<BuildingEnemySpawnGateController*>(&building)) {
    _gates.push_back({gate, row.GateIndex});
    // An enemy that the stage announces comes before his gate falls.
    gate->Unit()->OnTakeDamage.Add(this, [this, gate](auto&&...) {
      constexpr float Shaken = 0.4f;
      // With 100 health the gate begins to hurry at 39 left, not at 40. Each further hit asks
      // again until Introduce or Meet has cleared _newcomer.
      if (!_newcomer.empty() && gate->Unit()->GetHpRatio() < Shaken) gate->HurryTo(_newcomer);
    });
  }
}

void StageManager::SetupGates(int stageId) {
  // A gate without rows in a table gets an empty plan from operator[], so a stage may leave out
  // its single waves or its loops.
  GateConfigMap plans = BuildGateConfigMap(stageId), loops = BuildGateLoopConfigMap(stageId);
  for (const Gate& gate : _gates) {
    gate.controller->Setup(plans[gate.index], loops[gate.index], _enemySpawnRadius,
                           {this, [this](TD::Unit* unit) { RegisterEnemy(unit); }},
                           {this, [this] { CheckWinLose(); }});
  }
}

void StageManager::HandleIntroFinished() {
  // Acts once, and only if StartStage was waiting. GoOnFrom leaves the flag false, so an event
  // from SkipIntro would change nothing.
  if (!std::exchange(_waitingIntro, false)) return;
  _introSequence->OnIntroFinished.Remove(this, &StageManager::HandleIntroFinished);
  CheckWinLose();
}

// The battle -----------------------------------------------------------------------------------------------

void StageManager::RegisterEnemy(TD::Unit* unit) {
  // Gates call this for each enemy they send, and RestoreFighters for each stored one. Enemies
  // still to come aren't in the count.
  ++_redEnemyAlive;
  if (unit->ID() == _newcomer) Introduce(*unit);
  // The experience is read now and kept in the handler, so nothing has to be asked of the unit
  // when it dies. A unit without an EnemyController gives 0.
  auto* enemy = dynamic_cast<EnemyController*>(unit->Controller());
  int exp = enemy ? enemy->RogueliteExp() : 0;
  unit->OnDie.Add(this, [this, exp] { HandleRedEnemyDie(exp); });
}

void StageManager::Meet(const std::string& id) {
  if (id == _newcomer) _newcomer.clear();
}

void StageManager::Introduce(const TD::Unit& unit) {
  constexpr float Seconds = 2.5f;
  constexpr float AboveGateBar = 0.6f;  // the gate's health is at its foot, where he comes out
  Orvo::UI::PlaySFX("curse");
  // The exchange empties _newcomer while its name is being looked up. The second enemy of that
  // kind therefore comes without an announcement, and the gates stop hurrying.
  Announce(unit.Owner()->Position() + engine::Vector3(0, unit.Height() + AboveGateBar),
           BuildingInfo::GetName(std::exchange(_newcomer, "")) + "!", Seconds);
}

engine::Task<> StageManager::Tell(std::string text) {
  constexpr float Seconds = 3;
  // The stage can go away between two frames, so self is tested before any member is read, in the
  // loop and again after it. The text is a parameter by value and thus outlives the caller's
  // string.
  const engine::Ref<StageManager> self = this;
  while (self && !_isEnded && GamePlayManager::Instance()->IsPaused()) co_await engine::NextFrame();
  if (!self || _isEnded) co_return;
  _perkChoices->WaitFor(Seconds);
  // IsPast lets the message be dropped when the battle ends while it is still waiting or showing.
  Orvo::UI::UIManager::Tell({.Text = std::move(text), .IsPast = {this, [this] { return _isEnded; }}});
}

void StageManager::Announce(const engine::Vector3& place, std::string text, float seconds) {
  ShowFloatingText(place, std::move(text), {.Duration = seconds});
  _perkChoices->WaitFor(seconds);
}

void StageManager::HandleRedEnemyDie(int rogueliteExp) {
  if (_isEnded) return;
  _redEnemyAlive = std::max(0, _redEnemyAlive - 1);
  // Experience comes before the check: if this was the last enemy, EndStage reads the level right
  // away, and the level sets the reward.
  if (BuffManager* perks = BuffManager::InBattle()) perks->AddRogueliteExp(rogueliteExp);
  CheckWinLose();
}

void StageManager::HandleRedBuildingDie(const BuildingController& building) {
  if (_isEnded) return;
  _redBuildingAlive = std::max(0, _redBuildingAlive - 1);
  const ConfigBuildingRecord* row = building.Config();
  // Added before CheckWinLose, because EnqueueTowerRogueliteChoice takes nothing more once the
  // battle has ended.
  if (row && row->Type == BuildingType::Tower && row->GrantRogueliteChoiceOnDestroy) {
    EnqueueTowerRogueliteChoice();
  }
  CheckWinLose();
}

bool StageManager::IsDecided() const {
  // A gate that is gone altogether counts as fallen, like one that no longer has a coord.
  return _hasGates && std::none_of(_gates.begin(), _gates.end(), [](const Gate& gate) {
           return gate.controller && gate.controller->HasCoord();
         });
}

bool StageManager::TryGetNextEnemyIncomingTime(float& remainingSeconds) const {
  bool isComing = false;
  remainingSeconds = 0;
  if (_isEnded) return false;
  for (const Gate& gate : _gates) {
    float seconds;
    if (!gate.controller || !gate.controller->TryGetNextSpawnTime(seconds)) continue;
    // The first gate with a time sets the value and later ones can only lower it: 7 and then 4
    // seconds give 4. Taking the minimum from the start would always leave the initial 0.
    remainingSeconds = isComing ? std::min(remainingSeconds, seconds) : seconds;
    isComing = true;
  }
  return isComing;
}

void StageManager::EnqueueTowerRogueliteChoice() {
  if (!_isEnded) _perkChoices->Add(PerkSource::TowerDestroy);
}

void StageManager::EnqueueLevelUpRogueliteChoice() {
  if (!_isEnded) _perkChoices->Add(PerkSource::LevelUp);
}

// The end --------------------------------------------------------------------------------------------------

void StageManager::CheckWinLose() {
  // Both counts must be zero. If the last red building falls while two enemies still walk, the
  // battle goes on until the second of them is dead.
  if (!_isEnded && !_waitingIntro && _redBuildingAlive <= 0 && _redEnemyAlive <= 0) EndStage(true);
}

void StageManager::EndStage(bool isWin) {
  // The first result stands. A castle that falls after the victory, or a last enemy that dies
  // after the defeat, can't pay or show a popup again.
  if (std::exchange(_isEnded, true)) return;
  PutAway(PopupName::BuildingUpgrade);
  _perkChoices->Finish();
  BuildingTouchDrag::PutBackHeld();
  BuffManager* perks = BuffManager::InBattle();
  // Read before Finish, since the level is needed below for the rewards and the popup.
  const int level = perks ? perks->Level() : 0;
  if (perks) perks->Finish();
  // Both are asked before PayStage, which sets the streak anew and marks a won stage as completed.
  // Afterwards the answers could be different.
  const bool endsStreak = !isWin && EndsStreak(_activeStageId), isForStreak = IsForStreak(_activeStageId);
  RunningBattle::Forget();
  const BuildingController* castle = _buildingManager->GetCastle(BuildingTeam::Blue);
  // A defeat with the castle still alive means that the player has left. At level 3 he is paid for
  // 2.
  const bool hasGivenUp = !isWin && castle && castle->Unit()->IsAlive();
  // The first level is for who fights to the end: leaving at once would pay better than a victory.
  std::vector<TholmItemInfo> rewards = PayStage(_activeStageId, hasGivenUp ? level - 1 : level, isWin);
  if (isWin) {
    DefeatMemory::Forget(_activeStageId);
    OnWin();
    if (GamePlayManager* battle = GamePlayManager::Instance()) battle->CelebrateTroops();
    // Read after PayStage, so the popup shows the streak with this victory in it.
    const int streak = isForStreak ? PlayerDataManager::Instance()->Profile()->WinStreak() : 0;
    ShowPopup(PopupName::BattleWin, UIWinPopup::Param{.Stage = _activeStageId,
                                                      .RogueliteLevel = level,
                                                      .Rewards = rewards,
                                                      .Streak = streak,
                                                      .HaveGatesCrumbled = _ending->HaveGatesCrumbled()});
    TholmAnalyticsManager::LevelCompleted();
    engine::Store::Protect();
  } else {
    OnLose();
    UILosePopup::Param defeat{_activeStageId, level, rewards, endsStreak};
    const std::vector<DefeatAdvice> lessons = _lessons->Find();
    DefeatMemory& memory = DefeatMemory::Of(_activeStageId);
    defeat.HasFollowedLast = memory.HasFollowed(lessons);
    defeat.Lesson = memory.Tell(lessons);
    defeat.Untrained = _lessons->FindUntrained();
    // Whoever gave up wasn't beaten by anybody, so a victor is named only if the castle fell.
    if (!hasGivenUp) defeat.Victor = _lessons->FindVictor();
    ShowPopup(PopupName::BattleLose, std::move(defeat));
    TholmAnalyticsManager::LevelFailed();
  }
}

// As it is kept -------------------------------------------------------------------------------------------

std::optional<BattleSnapshot> StageManager::TakeSnapshot() const {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  const std::optional<EarnedPerkChoices> earned = _perkChoices->Earned();
  // An empty result covers the perk choices too: Earned() gives nothing at moments when they can't
  // be stored.
  if (_isEnded || !earned || BuildingTouchDrag::IsAnyDragging()) return {};

  BattleSnapshot snapshot;
  snapshot.Gold = battle.Gold();
  snapshot.LandWon = _gridBehaviour->WonBlueZoneRows();
  snapshot.Newcomer = _newcomer;
  const BuffManager& perks = *battle.BuffManager();
  snapshot.Exp = perks.TotalExp();
  for (const auto& [id, perk] : perks.AllPerks()) snapshot.Perks[id] = perk.Star;
  snapshot.Earned = *earned;
  snapshot.Shop = _shop->Offers();
  snapshot.AddBuildings(_buildingManager->Buildings());
  for (const Gate& gate : _gates) {
    if (!gate.controller || !gate.controller->HasCoord()) continue;
    const auto& buildings = _buildingManager->Buildings();
    // The snapshot lists the buildings in the order of Buildings(), so the gate's position there
    // is also its place in the snapshot. A gate that is third in the list puts its clock into
    // snapshot.Buildings[2]. The clock carries the gate's index, by which SetupGates finds its
    // waves again.
    const auto place = std::find(buildings.begin(), buildings.end(), gate.controller) - buildings.begin();
    GateClock clock = gate.controller->Clock();
    clock.Index = gate.index;
    snapshot.Buildings[static_cast<std::size_t>(place)].Gate = clock;
  }
  snapshot.AddFighters(_buildingManager->Buildings());
  return snapshot;
}

bool StageManager::GoOnFrom(int stageId, const BattleSnapshot& snapshot) {
  const ConfigStageRecord* stage = SetupBoard(stageId);
  if (!stage) return false;
  GamePlayManager& battle = *GamePlayManager::Instance();
  // Replaces the StartGold that SetupBoard has just given. The newcomer below is replaced
  // likewise, as the player may have met him already.
  battle.SetGold(snapshot.Gold);
  battle.BuffManager()->GoOnFrom(snapshot.Exp, snapshot.Perks);
  // The won rows must belong to the player before the buildings that stand on them are placed.
  _gridBehaviour->ExpandBlueZoneRows(snapshot.LandWon);
  _newcomer = snapshot.Newcomer;
  // On failure the board stays half set up, so the caller has to start the stage anew or leave it.
  // The enemy counts aren't stored: both calls build them up by registering everything again.
  if (!RestoreBuildings(snapshot, *stage) || !RestoreFighters(snapshot)) return false;
  _perkChoices->Begin(snapshot.Earned);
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
    // Progress and health come after SpawnBuilding, which finishes the player's buildings and
    // resets red health. Health is a share: 0.5 of a MaxHP scaled to 150 gives 75.
    building->GoOnFrom(was.Progress);
    building->Unit()->SetHPRatio(was.Health);
  }
  // The gates get their plans first and then their clocks, which tell how far they had come in
  // them.
  SetupGates(_activeStageId);
  for (std::size_t i = 0; i < snapshot.Buildings.size(); ++i) {
    // Building i of the snapshot has to be Buildings()[i]. This holds because they were placed one
    // by one in that order on an empty board.
    auto* gate = dynamic_cast<BuildingEnemySpawnGateController*>(_buildingManager->Buildings()[i]);
    if (gate && snapshot.Buildings[i].Gate) gate->SetClock(*snapshot.Buildings[i].Gate);
  }
  return true;
}

bool StageManager::RestoreFighters(const BattleSnapshot& snapshot) {
  const std::vector<BuildingController*>& buildings = _buildingManager->Buildings();
  for (const TroopSnapshot& was : snapshot.Troops) {
    TD::Unit* unit = snapshot.Revive(was);
    if (!unit) return false;
    GamePlayManager::Instance()->RegisterTroop(unit);
    // Home is a position in Buildings(), so the buildings must be restored before. A negative one
    // becomes huge in the cast and fails the bound: such a troop joins the battle without a
    // barracks.
    const auto home = static_cast<std::size_t>(was.Home);
    auto* barracks =
        home < buildings.size() ? dynamic_cast<BuildingMilitaryController*>(buildings[home]) : nullptr;
    if (barracks) barracks->RegisterLocalTroop(unit);
  }
  for (const EnemySnapshot& was : snapshot.Enemies) {
    TD::Unit* unit = BattleSnapshot::Revive(was);
    if (!unit) return false;
    RegisterEnemy(unit);
  }
  return true;
}

}  // namespace Tarnholm
