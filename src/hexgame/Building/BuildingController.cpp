/*
 * Carries a building through its life on the board: set up from a config row, placed on cells,
 * built or upgraded over time, then working in cycles until it dies or is sold. UpdateDT drives
 * it: construction comes first and blocks the rest, after that a timer fills and Work(), which the
 * kinds override, runs for each full cycle. Setup has to come before BeginBuild, as it supplies
 * the row and clears the construction state of an earlier use. The row in _config feeds hit
 * points, cells, times and yield. The managers belong to a battle, so they are looked up at each
 * use and may be absent.
 */
#include "hexgame/Building/BuildingController.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/scene/Scenes.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/BoardEffects.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"

namespace Tarnholm {

DESCRIBE(BuildingController) {
  BASE(TD::UnitController);
  FIELDS(_star, _blocksMovement, _allowedZones, _drag, _cooldownSlider, _constructionSlider, _buffVisual,
         _adjacentHighlightSprite, _upgradeIndicator, _upgradeAttentionScale, _upgradeAttentionDuration);
  PARTS(_ties);
}

DESCRIBE(BuildingProgress) {
  FIELDS(Cooldown, Construction, NextStar, Stored);
}

BuildingManager* BuildingController::Manager() {
  return BuildingManager::InBattle();
}

bool BuildingController::IsInStageEditor() {
  return engine::Scenes::ActiveName() == "scene_tool";
}

const BuildingController* BuildingController::TemplateOf(const std::string& id) {
  return engine::Templates::Find<BuildingController>(id);
}

std::string BuildingController::ID() const {
  return _unit ? _unit->ID().Text() : std::string();
}

std::string BuildingController::GetSkinName() const {
  return ID() + "_" + std::to_string(_star);
}

std::string BuildingController::Land() {
  const BuildingManager* manager = Manager();
  const HexGridBehaviour* board = manager ? manager->GridBehaviour() : nullptr;
  return board ? board->Land() : std::string();
}

HexArea BuildingController::GetTeamArea() const {
  switch (_team) {
    case BuildingTeam::Blue:
      return HexArea::Blue;
    case BuildingTeam::Red:
      return HexArea::Red;
    case BuildingTeam::Neutral:
      return HexArea::Neutral;
  }
}

// Looked up on first use and then kept. A failed search isn't remembered, so a building without
// this component searches again on each call.
BuildingTouchDrag* BuildingController::Drag() {
  if (!_drag) _drag = Owner()->GetComponentInChildren<BuildingTouchDrag>(true);
  return _drag;
}

// Life -----------------------------------------------------------------------------------------------------

void BuildingController::OnWake() {
  if (!_cooldownSlider) _cooldownSlider = Owner()->GetComponentInChildren<SpriteFillBar>(true);
  // One bar can serve both purposes. SetWorking depends on this when it hides the one before it
  // shows the other.
  if (!_constructionSlider) _constructionSlider = _cooldownSlider;
  if (!_buffVisual) _buffVisual = Owner()->GetComponentInChildren<BuildingBuffVisualComponent>(true);
  _id = engine::ParseEnum<BuildingId>(ID());
  // The size at rest, taken before any pulse can change it. SetUpgradeAttention scales from it and
  // returns to it.
  _baseScale = Owner()->LocalScale();
  SetUpgradeIndicatorVisible(false);
}

void BuildingController::OnEnable() {
  ListenToDeath();
}

// Death, sale and disabling each report the removal to the manager, so it can hear of the same
// building more than once.
void BuildingController::OnDisable() {
  if (_unit) _unit->OnDie.Remove(this, &BuildingController::HandleUnitDie);
  if (BuildingManager* manager = Manager()) manager->RemoveBuilding(this);
}

// Called by both OnEnable and Setup. Removing the handler first keeps it from being registered
// twice, which would handle one death two times.
void BuildingController::ListenToDeath() {
  if (!_unit) return;
  _unit->OnDie.Remove(this, &BuildingController::HandleUnitDie);
  _unit->OnDie.Add(this, &BuildingController::HandleUnitDie);
}

void BuildingController::HandleUnitDie() {
  if (BuildingTouchDrag* drag = Drag()) drag->SetInteractionEnabled(false);  // whoever holds it lets go
  if (BuildingManager* manager = Manager()) manager->RemoveBuilding(this);
}

// The team is set before the config is applied, because the hit point bonus depends on it.
// Afterwards the building still counts as not built: its ties stay hidden until BeginBuild has run
// its course.
void BuildingController::Setup(const ConfigBuildingRecord* config, BuildingTeam team, int star) {
  _isUnderConstruction = _isBuilt = false;
  _pendingStar = 0;
  SetWorking(true);
  _config = config;
  _team = team;
  ApplyConfig();
  ApplyStar(star);
  ListenToDeath();
  ShowSigns();
}

// Leaves the construction fields alone; Setup clears those.
void BuildingController::Reset() {
  _isLocked = false;
  SetUpgradeAttention(false);
  ForgetWork();
}

// Looks for the row of this star and keeps the present row if there is none. The star itself is
// held between 1 and the row's maximum: with a maximum of 3, a 5 becomes 3 and a 0 becomes 1.
// Listeners are told last, when row, hit points and star are in place.
void BuildingController::ApplyStar(int star) {
  if (_unit && !ID().empty()) {
    if (const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(ID(), star)) _config = row;
  }
  ApplyConfig();
  _star = std::max(star, 1);
  if (_config) _star = std::min(_star, _config->GetMaxStar());
  OnStarChanged(this);
}

// Does nothing until both row and unit are there. The maximum is set before the bonus, since
// RefreshRogueliteBonus also redraws the health bar.
void BuildingController::ApplyConfig() {
  if (!_config || !_unit) return;
  _unit->Stat().MaxHP = _config->HP;
  RefreshRogueliteBonus();
  // A row without zones leaves the present ones standing, such as those from the template.
  if (!_config->Zone.empty()) _allowedZones = ParseZones(_config->Zone);
  _footprintOffsets = ParseFootprint(_config->Footprint);
  // A new row may bring another footprint, so a placed building works out its cells again.
  if (_hasCoord) GetFootprintCoords(_coord, _occupiedCoords);
}

// Computes the whole bonus anew and overwrites the old one, so repeated calls don't add up. A
// negative perk bonus counts as 0, and only the blue team gets the player's skill on top.
void BuildingController::RefreshRogueliteBonus() {
  if (!_unit) return;
  const BuffManager* perks = BuffManager::InBattle();
  float bonus = perks ? std::max(0.0f, perks->GetBuildingHpBonus()) : 0;
  if (_team == BuildingTeam::Blue) bonus += PlayerDataManager::GetSkillStat(SkillId::BuildingHP);
  _unit->StatBonus().HPAddPercent = bonus;
  _unit->RefreshHealthBar();
}

// Place ----------------------------------------------------------------------------------------------------

bool BuildingController::CanPlaceOn(HexArea area) const {
  return _allowedZones.empty() ||
         std::find(_allowedZones.begin(), _allowedZones.end(), area) != _allowedZones.end();
}

void BuildingController::GetFootprintCoords(HexCoord origin, std::vector<HexCoord>& results) const {
  results.clear();
  // Without a footprint a building covers just its origin.
  if (_footprintOffsets.empty()) results.push_back(origin);
  for (HexCoord offset : _footprintOffsets) results.push_back(origin + offset);
}

// Goes around each occupied cell and skips those of the building itself and those already found.
// Two adjoining cells thus give 8 neighbours, not 12: each loses the other one, and two are
// shared.
void BuildingController::GetNeighborCoords(std::vector<HexCoord>& results) const {
  results.clear();
  if (!_hasCoord) return;
  for (HexCoord cell : _occupiedCoords) {
    for (HexCoord near : cell.GetNeighbors()) {
      if (!near.IsIn(_occupiedCoords) && !near.IsIn(results)) results.push_back(near);
    }
  }
}

void BuildingController::SetCoord(HexCoord coord) {
  _coord = coord;
  _hasCoord = true;
  GetFootprintCoords(coord, _occupiedCoords);
  ShowTies();
}

// The flag and the cells go first, so that ShowSigns already sees a building that is off the
// board.
void BuildingController::ClearCoord() {
  _hasCoord = false;
  _occupiedCoords.clear();
  if (_buffVisual) _buffVisual->DisableVisuals();
  ShowSigns();
}

void BuildingController::ShowTies() {
  if (_buffVisual && _isBuilt && _hasCoord) _buffVisual->EnableVisuals();
}

// Construction ---------------------------------------------------------------------------------------------

void BuildingController::SetLocked(bool locked) {
  _isLocked = locked;
  // Unlocking during construction doesn't make it movable; SetWorking does that when the work is
  // done.
  if (BuildingTouchDrag* drag = Drag()) drag->SetInteractionEnabled(!_isLocked && !_isUnderConstruction);
}

void BuildingController::BeginBuild() {
  if (_config) StartConstruction(_config->BuildTime, 0);
}

void BuildingController::BeginUpgrade(int targetStar, const ConfigBuildingRecord* targetConfig) {
  if (targetConfig) StartConstruction(targetConfig->UpgradeTime, targetStar);
}

// Skips the building site altogether: nothing is paused and ForgetWork isn't called, so cooldown
// and stored goods survive the upgrade.
void BuildingController::UpgradeInstant(int targetStar) {
  if (targetStar <= 0) return;
  ApplyStar(targetStar);
  OnConstructionCompleted();
  OnDropRequested(this);
  if (BuildingManager* manager = Manager()) manager->RefreshUpgradeIndicators();
}

// A request made while another one is running is dropped. Without a duration, or in the stage
// editor, the result is there at once and OnConstructionChanged isn't raised. Past that point the
// duration is above 0, which ShowConstruction needs for its division.
void BuildingController::StartConstruction(float duration, int upgradeTo) {
  if (_isUnderConstruction) return;
  if (duration <= 0 || IsInStageEditor()) {
    if (upgradeTo >= 1) return ApplyStar(upgradeTo);
    _isBuilt = true;
    return ShowTies();
  }

  _isUnderConstruction = true;
  // An upgrade also takes the built state away, so ShowTies shows nothing until it is complete.
  _isBuilt = false;
  _constructionDuration = duration;
  _constructionTimer = 0;
  _pendingStar = upgradeTo;
  SetWorking(false);
  SetUpgradeIndicatorVisible(false);
  SetUpgradeAttention(false);
  OnConstructionChanged(this);
  OnConstructionStarted();
}

// Off: a building site, which can't be hurt or moved and shows how far it is.
void BuildingController::SetWorking(bool working) {
  if (BuildingTouchDrag* drag = Drag()) drag->SetInteractionEnabled(working && !_isLocked);
  if (_unit) {
    _unit->Invulnerable = !working;
    for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
      if (weapon) weapon->Pause = !working;
    }
  }
  // Both bars may be the same object, so the cooldown is hidden first. The other way round, the
  // progress of the site would vanish as soon as it was shown.
  HideCooldown();
  if (!_constructionSlider) return;
  _constructionSlider->SetVisible(!working);
  _constructionSlider->SetValue(1);
}

// The bar runs from full to empty: after 3 of 12 seconds it stands at 0.75.
void BuildingController::ShowConstruction() {
  if (_constructionSlider) _constructionSlider->SetValue(1 - _constructionTimer / _constructionDuration);
}

// Also returns true in the frame that completes the construction, so production starts with the
// next update.
bool BuildingController::UpdateConstruction(float dt) {
  if (!_isUnderConstruction) return false;
  _constructionTimer += dt;
  ShowConstruction();
  if (_constructionTimer >= _constructionDuration) CompleteConstruction(false);
  return true;
}

void BuildingController::CompleteConstruction(bool forceComplete) {
  if (!_isUnderConstruction && !forceComplete) return;
  // Taken out before anyone is notified: a listener that asks for Progress() finds no upgrade
  // pending any more. 0 stands for a new building, which keeps its star.
  int newStar = std::exchange(_pendingStar, 0);
  _isUnderConstruction = false;
  _isBuilt = true;
  SetWorking(true);
  // Raised while the old star still holds; OnStarChanged follows from ApplyStar.
  OnConstructionChanged(this);

  BuildingManager* manager = Manager();
  bool isCastleUpgrade = newStar > 0 && IsCastleBuilding();
  if (newStar > 0) ApplyStar(newStar);
  if (isCastleUpgrade && manager) manager->HandleCastleUpgradeCompleted(this);
  OnConstructionCompleted();
  if (!manager) return;
  HexGridBehaviour* board = manager->GridBehaviour();
  // A finished upgrade of the blue castle opens one more row of land. The manager has dealt with
  // the upgrade by then.
  if (isCastleUpgrade && _team == BuildingTeam::Blue && board && !IsInStageEditor())
    board->ExpandBlueZoneRows(1);
  manager->RefreshUpgradeIndicators();
}

// The ties disappear for as long as the building is a site, and whatever it had begun or stored is
// lost.
void BuildingController::OnConstructionStarted() {
  if (_buffVisual) _buffVisual->DisableVisuals();
  ForgetWork();
}

void BuildingController::OnConstructionCompleted() {
  ShowTies();
}

// Production -----------------------------------------------------------------------------------------------

bool BuildingController::CanProduce() const {
  const StageManager* stage = StageManager::InBattle();
  return _hasCoord && _config && (!stage || stage->IsOn());
}

float BuildingController::GetEffectiveCooldown() {
  const float cooldown = _config ? _config->Cooldown : 0;
  const BuffManager* perks = BuffManager::InBattle();
  float bonus = perks ? perks->GetBuildingSpawnSpeedBonus() : 0;
  return cooldown <= 0 || bonus <= 0 ? cooldown : std::max(0.01f, (1 - bonus) * cooldown);
}

// CanProduce is asked first because it also makes sure that there is a row to read.
float BuildingController::GetCycle() {
  const bool works = CanProduce() && _config->SpawnValue > 0 && CanWork();
  return works ? std::max(0.0f, GetEffectiveCooldown()) : 0;
}

void BuildingController::UpdateDT(float dt) {
  if (UpdateConstruction(dt)) return;
  const float cycle = GetCycle();
  // While it rests the timer keeps its value, and the cycle later goes on from there.
  if (cycle <= 0) return HideCooldown();
  _cooldownTimer += dt;
  ShowCooldown(_cooldownTimer / cycle);
  if (_cooldownTimer >= cycle) WorkWhileFull();
}

bool BuildingController::IsCooldownFull() {
  const float cycle = GetCycle();
  return cycle > 0 && _cooldownTimer >= cycle;
}

// A long frame may be worth several cycles.
void BuildingController::WorkWhileFull() {
  while (IsCooldownFull()) {
    if (!Work()) return ForgetDelay();
    _cooldownTimer -= GetEffectiveCooldown();
  }
}

void BuildingController::ForgetDelay() {
  _cooldownTimer = std::min(_cooldownTimer, GetEffectiveCooldown());
}

// Construction is -1 unless something is being built, because the timer keeps its last value after
// completion.
BuildingProgress BuildingController::Progress() const {
  return {.Cooldown = _cooldownTimer,
          .Construction = _isUnderConstruction ? _constructionTimer : -1,
          .NextStar = _pendingStar,
          .Stored = Stored()};
}

// Starts the same construction again, then moves its timer to the saved second. Cooldown and
// stored goods must come last: starting a construction calls ForgetWork, which would wipe them.
void BuildingController::GoOnFrom(const BuildingProgress& progress) {
  if (progress.Construction >= 0 && progress.NextStar > 0) {
    BeginUpgrade(progress.NextStar, ConfigManager::Building->GetByIdAndStar(ID(), progress.NextStar));
  } else if (progress.Construction >= 0) {
    BeginBuild();
  }
  _constructionTimer = std::max(0.0f, progress.Construction);
  if (_isUnderConstruction) ShowConstruction();
  _cooldownTimer = progress.Cooldown;
  SetStored(progress.Stored);
}

// Free land multiplies the building's own yield, and the neighbours' yields are added after that.
// With a yield of 5, three free tiles and a helping neighbour that yields 4, it makes 5 * 3 + 4 =
// 19. If free land counts and there is none, only the neighbours' part remains. Off the board it
// is the bare value of the row.
int BuildingController::GetGoldPerCycle() {
  int gold = _config ? _config->SpawnValue : 0;
  if (!_config || !_hasCoord) return gold;
  if (_ties.FreeTiles == BuildingHelp::Gold) gold *= static_cast<int>(Around().FreeTiles.size());
  for (const BuildingController* other : Around().Buildings) {
    if (other->Helps(*this, BuildingHelp::Gold)) gold += other->_config->SpawnValue;
  }
  return gold;
}

void BuildingController::ShowCooldown(float progress) {
  if (!_cooldownSlider) return;
  _cooldownSlider->SetVisible(true);
  _cooldownSlider->SetValue(progress);
}

void BuildingController::HideCooldown() {
  if (_cooldownSlider) _cooldownSlider->SetVisible(false);
}

// Returns the building's own buffer, which the next call fills again; copy what has to last
// longer.
const Surroundings& BuildingController::Around() {
  if (BuildingManager* manager = Manager()) {
    manager->RefreshSurroundings(*this, _around);
  } else {
    _around = {};
  }
  return _around;
}

// Selling --------------------------------------------------------------------------------------------------

void BuildingController::Sell() {
  if (IsCastleBuilding()) return;
  // Worked out before OnSold, which may empty the building. The manager then lets go of it before
  // its object is deleted.
  int amount = GetSellRefundAmount();
  OnSold();
  ApplySellRefund(amount);
  Orvo::UI::PlaySFX("sell_building");
  if (BuildingManager* manager = Manager()) manager->RemoveBuilding(this);
  if (_unit) {
    _unit->Delete();
  } else {
    engine::Destroy(Owner());
  }
}

// A tenth of the cost in the row of the present star, rounded down: 125 gives back 12. A negative
// cost counts as 0.
int BuildingController::GetSellRefundAmount() const {
  if (!_config) return 0;
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(ID(), _star);
  int cost = std::max(0, (row ? row : _config)->Cost);
  return engine::ToInt32(std::floor(0.1f * static_cast<float>(cost)));
}

void BuildingController::ApplySellRefund(int amount) {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(amount);
}

// Hints ----------------------------------------------------------------------------------------------------

void BuildingController::SetUpgradeIndicatorVisible(bool visible) {
  if (_upgradeIndicator) _upgradeIndicator->SetActive(visible);
}

void BuildingController::SetUpgradeAttention(bool enabled) {
  // The running tween is itself the state, so repeated calls neither restart the pulse nor reset
  // the size.
  if (enabled == _upgradeAttentionTween.IsAlive()) return;
  if (!enabled) {
    _upgradeAttentionTween.Kill();
    // Killing the tween can leave the building at any size between the two ends, hence the return
    // to its base size.
    Owner()->SetLocalScale(_baseScale);
    return;
  }
  // The pulse only ever shrinks, at most to half. At 0.9 it swings between full size and nine
  // tenths.
  float factor = std::clamp(_upgradeAttentionScale, 0.5f, 1.0f);
  _upgradeAttentionTween = ScaleTo(Owner(), _baseScale * factor, _upgradeAttentionDuration)
                               .SetEase(engine::Ease::InOutSine)
                               .SetLoops(-1, engine::LoopType::Yoyo);
}

}  // namespace Tarnholm
