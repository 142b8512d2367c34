#include "hexgame/Battle/StageManager.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Battle/SceneGameplay.h"
#include "hexgame/Board/BoardEffects.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingEnemySpawnGateController.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmAnalyticsManager.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/UIBattleEndPopup.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

using engine::EnumName;
using engine::Log;
using Orvo::Format;
using Orvo::UI::UIManager;

DESCRIBE(StageHexCoord) {
  FIELDS(Q, R);
}
DESCRIBE(StageManager) {
  FIELDS(_stageId, _gridBehaviour, _buildingManager, _shop, _introSequence, _enemySpawnRadius, _autoStart);
}

namespace {

constexpr float LastStand = 0.4f;  // of its hit points

// Windows don't pile up.
void PutAway(PopupName name) {
  const UIManager* ui = UIManager::Instance();
  if (auto* popup = ui ? ui->GetPopup(EnumName(name)) : nullptr) popup->HideNow();
}

// Whether a win there, or a defeat, counts for that.
bool IsForStreak(int stage) {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Profile()) return false;
  return stage > player->Profile()->GetCompletedStage() || stage == ConfigStage::MaxStage;
}

}  // namespace

GateConfigMap BuildGateConfigMap(int stageId) {
  return BuildGateConfigMapFromRecords(ConfigManager::StageGateSpawn->GetStageGateSpawns(stageId));
}

GateConfigMap BuildGateLoopConfigMap(int stageId) {
  return BuildGateConfigMapFromRecords(ConfigManager::StageGateSpawnLoop->GetStageGateSpawns(stageId));
}

GateConfigMap BuildGateConfigMapFromRecords(Orvo::RecordList<const ConfigStageGateSpawnRecord> rows) {
  std::map<int, std::map<int, StageSpawnWave>> gates;  // their waves, by index
  for (const ConfigStageGateSpawnRecord& row : rows) {
    auto [wave, isNew] = gates[row.GateIndex].try_emplace(row.WaveIndex);
    if (isNew) wave->second.Delay = std::max(0.0f, row.WaveDelay);
    if (row.EnemyId.empty() || row.Count <= 0) continue;
    wave->second.Spawns.push_back({.EnemyId = row.EnemyId,
                                   .Count = row.Count,
                                   .SpawnInterval = std::max(0.0f, row.SpawnInterval),
                                   .HpScale = row.HpScale > 0 ? row.HpScale : 1,
                                   .AtkScale = row.AtkScale > 0 ? row.AtkScale : 1,
                                   .DelayOffset = std::max(0.0f, row.WaveDelay - wave->second.Delay)});
  }
  GateConfigMap plans;
  for (auto& [gate, waves] : gates) {
    for (auto& [index, wave] : waves) plans[gate].Waves.push_back(std::move(wave));
  }
  return plans;
}

void PrepareStage(int stageId) {
  const auto* board = engine::Templates::Find<HexGridBehaviour>("Board");
  const ConfigStageRecord* stage = ConfigManager::Stage->GetStage(stageId);
  if (!board || !stage) return;
  std::vector<std::string> names{board->LandOf(stage->Chapter), EnumName(PopupName::GamePlay)};
  for (const ConfigStageBuildingRecord& row : ConfigManager::StageBuilding->GetStageBuildings(stageId)) {
    names.push_back(EnumName(row.Id));
  }
  for (int slot = 0; slot < 3; ++slot) {
    const std::string& box = ConfigManager::StageShopPool->GetBoxId(stageId, 0, slot);
    for (const ConfigBoxShopPoolRecord& offer : ConfigManager::BoxShopPool->GetBoxPools(box)) {
      names.push_back(EnumName(offer.Id));
    }
  }
  for (const ConfigTroopRecord& troop : ConfigManager::Troop->Records()) {
    if (troop.Star == 1) names.push_back(EnumName(troop.Id));
  }
  for (EnemyId enemy : TholmUtils::GetListEnemyIdByStage(stageId)) names.push_back(EnumName(enemy));
  engine::Templates::Prepare(names);
}

void StageManager::OnEnable() {
  UIRogueliteChoicePopup::OnPopupClosed.Add(this, &StageManager::HandleRogueliteChoiceClosed);
}

void StageManager::OnStart() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->RegisterStageManager(this);
  if (_autoStart) StartStage(_stageId);
}

void StageManager::OnDisable() {
  UIRogueliteChoicePopup::OnPopupClosed.Remove(this, &StageManager::HandleRogueliteChoiceClosed);
}

void StageManager::OnDestroy() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->UnregisterStageManager(this);
}

// The beginning --------------------------------------------------------------------------------------------

const ConfigStageRecord* StageManager::SetupBoard(int stageId) {
  _activeStageId = stageId;
  _isEnded = _waitingIntro = _choiceShowing = _hasMetEnemies = _isLastStandShown = false;
  _redBuildingAlive = _redEnemyAlive = _levelChoices = 0;
  _gates.clear();
  _pendingChoices.clear();
  _offers.clear();

  ConfigManager::Init();
  const auto news = TholmUtils::GetNewsByStage();
  const auto newcomer = news.find(stageId);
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
  }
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
  SetupGates(stageId);
  ShowPopup(PopupName::GamePlay);
  if (_shop) _shop->SetupForStage();
  if (!_introSequence) return CheckWinLose();
  _waitingIntro = true;
  _introSequence->OnIntroFinished.Remove(this, &StageManager::HandleIntroFinished);
  _introSequence->OnIntroFinished.Add(this, &StageManager::HandleIntroFinished);
  _introSequence->PlayIntro();
}

BuildingController* StageManager::SpawnBuilding(const ConfigStageBuildingRecord& row,
                                                const ConfigStageRecord& stage) {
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
  if (building->Team() == BuildingTeam::Red && !building->IsCastleBuilding()) {
    ApplyRedBuildingScale(building->Unit(), stage.RedBuildingHpScale, stage.RedBuildingAtkScale);
  }
  HexCoord coord = GetPlacementCoord(row, *building);
  if (!_buildingManager->TryPlaceAtCoord(building, coord, true)) {
    Log::Warning(Format("StageManager: Failed to place building {0} at {1}.", id, coord.ToString()));
  }
  bool isBlue = building->Team() == BuildingTeam::Blue;
  if (isBlue && building->HasCoord() && !building->IsUnderConstruction() && !building->IsCastleBuilding()) {
    building->CompleteConstruction(true);
  }
  RegisterBuilding(*building, row);
  return building;
}

void StageManager::ApplyRedBuildingScale(TD::Unit* unit, float hpScale, float atkScale) {
  unit->Stat().MaxHP *= NormalizeScale(hpScale);
  unit->Stat().Attack *= NormalizeScale(atkScale);
  unit->ResetHP();
}

// A castle that doesn't fit where it should stands in the middle of the bottom row.
HexCoord StageManager::GetPlacementCoord(const ConfigStageBuildingRecord& row,
                                         const BuildingController& building) const {
  HexCoord coord(row.Q, row.R);
  if (building.Team() == BuildingTeam::Blue && building.IsCastleBuilding() && !Fits(building, coord)) {
    _gridBehaviour->TryGetCenterCoordOfRowFromBottom(0, coord);
  }
  return coord;
}

bool StageManager::Fits(const BuildingController& building, HexCoord coord) const {
  std::vector<HexCoord> footprint;
  building.GetFootprintCoords(coord, footprint);
  return std::all_of(footprint.begin(), footprint.end(), [&](HexCoord cell) {
    const HexTile* tile = _buildingManager->TryGetTile(cell);
    return tile && !_buildingManager->TryGetBuildingAt(cell) && building.CanPlaceOn(tile->Area);
  });
}

void StageManager::RegisterBuilding(BuildingController& building, const ConfigStageBuildingRecord& row) {
  if (building.Team() == BuildingTeam::Red) {
    ++_redBuildingAlive;
    building.Unit()->OnDie.Add(this, [this, &building] { HandleRedBuildingDie(building); });
    building.Unit()->OnTakeDamage.Add(this, [this, &building](auto&&...) { ShowLastStand(building); });
  } else if (building.Team() == BuildingTeam::Blue && building.IsCastleBuilding()) {
    building.Unit()->OnDie.Add(this, [this] { EndStage(false); });
  }
  if (auto* gate = dynamic_cast<BuildingEnemySpawnGateController*>(&building)) {
    _gates.push_back({gate, row.GateIndex});
  }
}

void StageManager::SetupGates(int stageId) {
  GateConfigMap plans = BuildGateConfigMap(stageId), loops = BuildGateLoopConfigMap(stageId);
  for (const Gate& gate : _gates) {
    gate.controller->Setup(plans[gate.index], loops[gate.index], _enemySpawnRadius,
                           {this, [this](TD::Unit* unit) { RegisterEnemy(unit); }},
                           {this, [this] { CheckWinLose(); }});
  }
}

void StageManager::HandleIntroFinished() {
  if (!std::exchange(_waitingIntro, false)) return;
  _introSequence->OnIntroFinished.Remove(this, &StageManager::HandleIntroFinished);
  CheckWinLose();
}

// The battle -----------------------------------------------------------------------------------------------

void StageManager::RegisterEnemy(TD::Unit* unit) {
  ++_redEnemyAlive;
  _hasMetEnemies = true;
  if (unit->ID() == _newcomer) Introduce(*unit);
  auto* enemy = dynamic_cast<EnemyController*>(unit->Controller());
  int exp = enemy ? enemy->RogueliteExp() : 0;
  unit->OnDie.Add(this, [this, exp] { HandleRedEnemyDie(exp); });
}

void StageManager::Meet(const std::string& id) {
  if (id == _newcomer) _newcomer.clear();
}

void StageManager::Introduce(const TD::Unit& unit) {
  constexpr float Seconds = 2.5f;
  Orvo::UI::PlaySFX("curse");
  ShowFloatingText(unit.Owner()->Position() + engine::Vector3(0, unit.Height()),
                   BuildingInfo::GetName(std::exchange(_newcomer, "")) + "!", {.Duration = Seconds});
}

void StageManager::HandleRedEnemyDie(int rogueliteExp) {
  if (_isEnded) return;
  _redEnemyAlive = std::max(0, _redEnemyAlive - 1);
  GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->BuffManager()) battle->BuffManager()->AddRogueliteExp(rogueliteExp);
  CheckWinLose();
}

void StageManager::HandleRedBuildingDie(const BuildingController& building) {
  if (_isEnded) return;
  _redBuildingAlive = std::max(0, _redBuildingAlive - 1);
  const ConfigBuildingRecord* row = building.Config();
  if (row && row->Type == BuildingType::Tower && row->GrantRogueliteChoiceOnDestroy) {
    EnqueueTowerRogueliteChoice();
  }
  CheckWinLose();
}

// Whoever is building at home sees it fall, too.
void StageManager::ShowLastStand(const BuildingController& building) {
  if (_isLastStandShown || _redBuildingAlive != 1 || building.Unit()->GetHpRatio() > LastStand) return;
  const GamePlayManager* battle = GamePlayManager::Instance();
  auto* scroll = battle && battle->Camera() ? battle->Camera()->GetComponent<CameraDragVertical>() : nullptr;
  _isLastStandShown = scroll && scroll->TryShow(building.Owner()->Position().y);
}

bool StageManager::TryGetNextEnemyIncomingTime(float& remainingSeconds) const {
  bool isComing = false;
  remainingSeconds = 0;
  if (_isEnded) return false;
  for (const Gate& gate : _gates) {
    float seconds;
    if (!gate.controller || !gate.controller->TryGetNextSpawnTime(seconds)) continue;
    remainingSeconds = isComing ? std::min(remainingSeconds, seconds) : seconds;
    isComing = true;
  }
  return isComing;
}

// Perk choices ---------------------------------------------------------------------------------------------

void StageManager::Enqueue(UIRogueliteChoicePopup::Source source) {
  if (!_isEnded) _pendingChoices.push_back(source);
}

void StageManager::OnUpdate() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const bool isTouching =
      std::any_of(engine::Input::Touches().begin(), engine::Input::Touches().end(),
                  [](const engine::Touch& touch) { return touch.Phase != engine::TouchPhase::Stationary; });
  if (isTouching && battle && !battle->IsPaused()) _touchedAt = engine::Time::RealNow();
  if (!_choiceShowing && !_pendingChoices.empty()) TryShowNextRogueliteChoice();
}

void StageManager::TryShowNextRogueliteChoice() {
  constexpr double secondsToReach = 0.6;  // for the next building, when one has been set down
  GamePlayManager* battle = GamePlayManager::Instance();
  const bool isAway = battle && battle->IsPausedBy(PauseReason::Return);
  const bool isBuilding =
      BuildingTouchDrag::IsAnyDragging() || engine::Time::RealNow() < _touchedAt + secondsToReach;
  while (!isAway && !isBuilding && !_choiceShowing && !_pendingChoices.empty()) {
    PutAway(PopupName::BuildingUpgrade);
    _shownChoice = _pendingChoices.front();
    _choiceShowing = ShowPopup(PopupName::RogueliteChoice,
                               UIRogueliteChoicePopup::Param{_shownChoice, std::exchange(_offers, {})});
    _pendingChoices.pop_front();
  }
  if (battle) battle->SetPaused(PauseReason::RogueliteChoice, _choiceShowing);
}

void StageManager::HandleRogueliteChoiceClosed() {
  _choiceShowing = false;
  TryShowNextRogueliteChoice();
}

// The end --------------------------------------------------------------------------------------------------

void StageManager::CheckWinLose() {
  if (!_isEnded && !_waitingIntro && _redBuildingAlive <= 0 && _redEnemyAlive <= 0) EndStage(true);
}

void StageManager::EndStage(bool isWin) {
  if (std::exchange(_isEnded, true)) return;
  _pendingChoices.clear();
  PutAway(PopupName::BuildingUpgrade);
  PutAway(PopupName::RogueliteChoice);
  // What the player still holds would hang above the popup.
  if (BuildingController* held = BuildingTouchDrag::CurrentDraggingBuilding()) {
    held->Drag()->CancelDrag();
  }
  GamePlayManager* battle = GamePlayManager::Instance();
  BuffManager* perks = battle ? battle->BuffManager() : nullptr;
  const int level = perks ? perks->Level() : 0;
  if (perks) perks->Finish();
  const bool endsStreak = !isWin && EndsStreak(_activeStageId), isForStreak = IsForStreak(_activeStageId);
  RunningBattle::Forget();
  // Leaving before anybody has come would pay better than fighting.
  std::vector<TholmItemInfo> rewards = PayStage(_activeStageId, isWin || _hasMetEnemies ? level : 0, isWin);
  if (isWin) {
    OnWin();
    if (battle) battle->CelebrateTroops();
    const int streak = isForStreak ? PlayerDataManager::Instance()->Profile()->WinStreak() : 0;
    ShowPopup(PopupName::BattleWin, UIWinPopup::Param{_activeStageId, level, rewards, false, streak});
    TholmAnalyticsManager::LevelCompleted();
  } else {
    OnLose();
    ShowPopup(PopupName::BattleLose, UILosePopup::Param{_activeStageId, level, rewards, endsStreak});
    TholmAnalyticsManager::LevelFailed();
  }
}

// Rewards --------------------------------------------------------------------------------------------------

bool EndsStreak(int lostStage) {
  return IsForStreak(lostStage) && PlayerDataManager::Instance()->Profile()->WinStreak() > 0;
}

std::optional<TholmItemInfo> GetBattleReward(std::string_view text, double times) {
  std::optional<TholmItemInfo> item = TholmUtils::ParseStringToItemInfo(text);
  if (!item || times <= 0) return std::nullopt;
  if (item->Type == ItemType::Coin) times *= 1 + PlayerDataManager::GetSkillStat(SkillId::CoinBonus);
  item->Quantity = engine::RoundEven(item->Quantity * times);
  return item;
}

std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin) {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
  if (!row) return {};
  std::vector<TholmItemInfo> rewards;
  auto add = [&](const std::optional<TholmItemInfo>& reward) {
    if (reward) rewards.push_back(*reward);
  };
  add(GetBattleReward(row->ProgressionReward, rogueliteLevel));
  if (isWin) add(GetBattleReward(row->CompleteReward));

  PlayerDataManager* player = PlayerDataManager::Instance();
  PlayerProfile* profile = player ? player->Profile() : nullptr;
  if (!profile) return rewards;
  profile->NoteBattle(isWin);
  if (isWin) {
    if (profile->ClaimStageFirstReward(stage)) {
      player->NewRewards = player->AddListItem(row->FirstReward, SourceReason::ChapterReward, true, false);
    }
    if (IsForStreak(stage)) {
      // After the last step the streak starts anew: nobody should have to lose for that.
      const int steps = ConfigManager::Winstreak->Records().Count();
      const int streak = profile->WinStreak() >= steps ? 1 : profile->WinStreak() + 1;
      if (const ConfigWinstreakRecord* step = ConfigManager::Winstreak->GetRecordByWinstreakCount(streak)) {
        rewards.push_back(
            {engine::EnumName(ItemType::Coin), ItemType::Coin, static_cast<double>(step->Reward)});
      }
      profile->SetWinStreak(streak);
    }
    profile->CompleteStage(stage);
  } else if (IsForStreak(stage)) {
    profile->SetWinStreak(0);
  }
  return player->AddListItem(rewards, isWin ? SourceReason::BattleWin : SourceReason::BattleLose, true,
                             false);
}

}  // namespace Tarnholm
