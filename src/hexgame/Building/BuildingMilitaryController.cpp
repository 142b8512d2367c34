/*
 * Runs the buildings that fight. A military building shortens its configured cooldown by the help
 * of neighbours, distant buildings and battle perks. Work opens a batch and puts out as many
 * troops as the building's own limit leaves room for; the rest stay owed in
 * _pendingSpawnRemaining. Each troop is tracked through its die and delete events, so that losing
 * one frees a place and the batch can go on. Items of the workshops added as equipment sources are
 * merged beforehand and handed to each troop at its setup. Towers take their attack and weapon
 * values from a table row.
 */
#include "hexgame/Building/BuildingMilitaryController.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/SpriteRenderer.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

DESCRIBE(BuildingMilitaryController) {
  BASE(BuildingController);
  FIELDS(_troopClass, _spawnRadius, _debugCooldown, _maxTroopIndicator, _cooldownSpeedText,
         _showCooldownChangeText, _cooldownTextColor, _cooldownTextIcon, _cooldownTextDuration,
         _cooldownTextOffset);
}
DESCRIBE(BuildingTowerController) {
  BASE(BuildingController);
}
DESCRIBE(BuildingRockController) {
  BASE(BuildingController);
}

// Speed ----------------------------------------------------------------------------------------------------

float BuildingMilitaryController::GetEffectiveCooldown() {
  if (!Config()) return 0;
  if (Config()->Cooldown <= 0) return Config()->Cooldown;
  const BuffManager* perks = BuffManager::InBattle();
  float perk = 0;
  if (perks && Id()) perk = perks->GetBuildingSpawnSpeedBonus() + perks->GetBarracksSpawnSpeedBonus(*Id());
  // Brings _helpNextDoor and _helpFromAfar up to date, which the next statement reads.
  CountSpeedHelp();
  float neighbors =
      std::max(0.0f, Config()->BonusPercent) * static_cast<float>(_helpNextDoor + _helpFromAfar);
  // The shares are added up first, not applied one after the other. With a cooldown of 10, a
  // BonusPercent of 0.1, three helpers and a perk of 0.2 this is 10 * (1 - 0.3 - 0.2) = 5. Shares
  // that sum to 1 or more give zero or less, so callers must expect that.
  return Config()->Cooldown * (1 - neighbors - std::max(0.0f, perk));
}

// Counts again only when the board's version differs from the one at the last count, which keeps
// it cheap to call with each cooldown query. The building never counts as its own helper.
void BuildingMilitaryController::CountSpeedHelp() {
  const Surroundings& around = Around();
  if (std::exchange(_helpVersion, around.BoardVersion) == around.BoardVersion) return;
  auto count = [this](const std::vector<BuildingController*>& buildings, BuildingHelp help) {
    return static_cast<int>(std::count_if(
        buildings.begin(), buildings.end(),
        [&](const BuildingController* other) { return other != this && other->Helps(*this, help); }));
  };
  _helpNextDoor = count(around.Buildings, BuildingHelp::Speed);
  // Free tiles can help like buildings do, one for each tile, if this building's ties say so.
  if (Ties().FreeTiles == BuildingHelp::Speed) _helpNextDoor += static_cast<int>(around.FreeTiles.size());
  _helpFromAfar = Manager() ? count(Manager()->Buildings(), BuildingHelp::SpeedAfar) : 0;
}

void BuildingMilitaryController::ShowSpeed(float cooldown) {
  if (!_cooldownSpeedText) return;
  _cooldownSpeedText->Owner()->SetActive(cooldown > 0);
  if (cooldown <= 0) return;
  // Turns saved time into a speed figure: a cooldown of 8 instead of 10 saves 0.2 and reads 120%.
  // A cooldown longer than the configured one still reads 100%.
  float saved = std::max(0.0f, (Config()->Cooldown - cooldown) / Config()->Cooldown);
  _cooldownSpeedText->SetText(std::to_string(engine::ToInt32(engine::RoundEven(100 + 100 * saved))) + "%");
}

// Says so when there are more or fewer barracks to learn from. One that is only carried is still there.
void BuildingMilitaryController::ShowHelpFromAfar() {
  // Returns before _shownHelpFromAfar is touched, so a change that lasts beyond the drag is still
  // told after it.
  if (!_showCooldownChangeText || BuildingTouchDrag::IsAnyDragging()) return;
  const int before = std::exchange(_shownHelpFromAfar, _helpFromAfar);
  // A negative count means that nothing has been recorded yet; the first count is remembered
  // without a text.
  if (before < 0 || before == _helpFromAfar) return;
  ShowFloatingText(
      Owner()->Position() + _cooldownTextOffset, _helpFromAfar > before ? "+PS" : "-PS",
      {.TextColor = _cooldownTextColor, .Icon = _cooldownTextIcon, .Duration = _cooldownTextDuration});
}

void BuildingMilitaryController::LogCooldown(float dt, float cooldown) {
  // Time is added up only while _debugCooldown is on, as the condition stops at its first part
  // otherwise.
  if (!_debugCooldown || (_debugCooldownTimer += dt) < 1) return;
  _debugCooldownTimer = 0;
  engine::Log::Info(Orvo::Format(
      "[BuildingMilitaryController] {0} team={1} baseCd={2} effCd={3} spawnValue={4} "
      "troopClass={5} pending={6}",
      ID(), Team(), Config()->Cooldown, cooldown, Config()->SpawnValue, _troopClass, _pendingSpawnRemaining));
}

// Training -------------------------------------------------------------------------------------------------

int BuildingMilitaryController::GetLocalTroopLimit() const {
  return Config() ? std::max(0, Config()->TroopLimitAdd) : 0;
}

bool BuildingMilitaryController::IsAtLocalMax() {
  // A limit of 0 never counts as reached. The cooldown must be full too, so the sign stays off
  // while the next batch is still on its way.
  int limit = GetLocalTroopLimit();
  return limit > 0 && LocalTroopCount() >= limit && IsCooldownFull();
}

void BuildingMilitaryController::UpdateDT(float dt) {
  BuildingController::UpdateDT(dt);
  // Comes before the early return, so that the signs are also put out while the building is under
  // construction.
  ShowSigns();
  if (IsUnderConstruction() || !CanProduce()) return;
  const float cycle = GetCycle();
  // Without a positive cycle the rest of a begun batch is dropped, not kept for later.
  if (cycle <= 0) _pendingSpawnRemaining = 0;
  ShowHelpFromAfar();
  LogCooldown(dt, cycle);
}

void BuildingMilitaryController::ShowSigns() {
  ShowMaxTroops(!IsUnderConstruction() && IsAtLocalMax());
  ShowSpeed(IsUnderConstruction() ? 0 : GetCycle());
}

// Starts a new batch only when the last one is fully out, otherwise goes on with what is owed.
// With a SpawnValue of 3, a limit of 5 and 4 alive, one troop comes out, 2 stay pending and the
// result is false; the next call tries those 2.
bool BuildingMilitaryController::Work() {
  ForgetDelay();
  if (_pendingSpawnRemaining <= 0) _pendingSpawnRemaining = Config()->SpawnValue;
  // Can be negative if the limit has dropped below the number alive; SpawnTroops then does nothing
  // and returns 0.
  int capacity = GetLocalTroopLimit() - LocalTroopCount();
  _pendingSpawnRemaining -= SpawnTroops(std::min(_pendingSpawnRemaining, capacity));
  return _pendingSpawnRemaining <= 0;
}

// Returns how many troops really came out, which may be fewer than asked for. Work subtracts just
// this number, so a unit that could not be created stays owed.
int BuildingMilitaryController::SpawnTroops(int count) {
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  GamePlayManager* battle = GamePlayManager::Instance();
  int spawned = 0;
  for (int i = 0; manager && i < count; ++i) {
    Troop troop = ChooseTroop();
    // The choice would be the same for the rest of the batch, so there is no point in going on.
    if (troop.Id == TroopId::None) break;
    TD::Unit* unit = manager->CreateUnit(engine::EnumName(troop.Id));
    if (!unit) continue;
    unit->Owner()->SetPosition(Owner()->Position() + engine::Random::InsideUnitCircle() * _spawnRadius);
    // Star, equipment and bonus are set before the unit is started below.
    if (auto* soldier = dynamic_cast<TroopController*>(unit->Controller())) {
      soldier->Setup(troop.Id, troop.Star, BuildEquipmentForTroop(troop.Id), _workshopBonus);
    }
    if (!unit->IsRunning()) unit->Play();
    if (battle) battle->RegisterTroop(unit);
    RegisterLocalTroop(unit);
    ++spawned;
  }

  if (spawned > 0) TD::SoundEffectManager::Play("barracks_spawn");
  return spawned;
}

BuildingMilitaryController::Troop BuildingMilitaryController::ChooseTroop() const {
  Troop troop = ChooseFromDeck();
  return troop.Id != TroopId::None ? troop : ChooseLowestRarity();
}

// Takes the first troop of the right class in deck order. If the table has no row for it at the
// building's star, it comes with star 1.
BuildingMilitaryController::Troop BuildingMilitaryController::ChooseFromDeck() const {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return {};
  for (TroopId id : battle->TroopDeck()) {
    if (id == TroopId::None || GamePlayManager::GetTroopClass(*ConfigManager::Troop, id) != _troopClass)
      continue;
    return {id, ConfigManager::Troop->GetTroop(id, Star()) ? Star() : 1};
  }
  return {};
}

BuildingMilitaryController::Troop BuildingMilitaryController::ChooseLowestRarity() const {
  auto rows = ConfigManager::Troop->GetListTroopByClass(_troopClass, Star());
  // With no troop of this class at the building's star, those of star 1 stand in. Among equal
  // rarities the first row wins; with no row left the result has the id None, which ends the
  // spawning.
  if (rows.empty()) rows = ConfigManager::Troop->GetListTroopByClass(_troopClass, 1);
  std::erase_if(rows, [](const ConfigTroopRecord* row) { return row->Id == TroopId::None; });
  auto lowest = std::min_element(
      rows.begin(), rows.end(),
      [](const ConfigTroopRecord* a, const ConfigTroopRecord* b) { return a->Rarity < b->Rarity; });
  return lowest == rows.end() ? Troop() : Troop{(*lowest)->Id, (*lowest)->Star};
}

// Its living troops ----------------------------------------------------------------------------------------

void BuildingMilitaryController::RegisterLocalTroop(TD::Unit* unit) {
  // Whichever event comes first takes the troop off the list. The tokens are kept because both
  // handlers must be removed then.
  auto remove = [this, unit] { HandleLocalTroopRemoved(unit); };
  _spawnedTroops[unit] = {unit->OnDie.Add(this, remove), unit->OnDelete.Add(this, remove)};
}

// Does nothing for a unit that is no longer tracked. The entry is erased before the sign and the
// work are looked at, since both depend on LocalTroopCount and would still see the place as taken.
void BuildingMilitaryController::HandleLocalTroopRemoved(TD::Unit* unit) {
  auto found = _spawnedTroops.find(unit);
  if (found == _spawnedTroops.end()) return;
  unit->OnDie.Remove(found->second.Die);
  unit->OnDelete.Remove(found->second.Delete);
  _spawnedTroops.erase(found);
  ShowMaxTroops(IsAtLocalMax());
  WorkWhileFull();  // one that is owed already comes at once
}

void BuildingMilitaryController::ClearLocalTroopTracking() {
  // The troops live on, but no longer count for this building, and their events no longer reach
  // it. The map is emptied before the handlers are removed.
  for (auto& [unit, handlers] : std::exchange(_spawnedTroops, {})) {
    unit->OnDie.Remove(handlers.Die);
    unit->OnDelete.Remove(handlers.Delete);
  }
  ShowMaxTroops(false);
  ShowSpeed(0);
}

void BuildingMilitaryController::ShowMaxTroops(bool isMax) {
  if (_maxTroopIndicator) _maxTroopIndicator->SetActive(isMax);
}

void BuildingMilitaryController::OnDisable() {
  BuildingController::OnDisable();
  ClearLocalTroopTracking();
}

void BuildingMilitaryController::ForgetWork() {
  BuildingController::ForgetWork();
  _pendingSpawnRemaining = 0;
  // Back to "nothing recorded", so that the next count brings up no floating text.
  _shownHelpFromAfar = -1;
}

// Equipment ------------------------------------------------------------------------------------------------

void BuildingMilitaryController::SetEquipmentSource(BuildingWorkshopController* source) {
  // Adding the same workshop again moves it to the end and reads its items anew, without counting
  // them twice. The pointers are not owned: a workshop has to be removed before it is destroyed,
  // as each rebuild reads all of them.
  std::erase(_equipmentSources, source);
  _equipmentSources.push_back(source);
  RebuildEquipment();
}

void BuildingMilitaryController::RemoveEquipmentSource(BuildingWorkshopController* source) {
  if (std::erase(_equipmentSources, source)) RebuildEquipment();
}

// Starts from nothing each time, so a workshop that has gone leaves no remainder in the sums. Two
// items with an HPPercent of 0.1 and 0.2 give an HPAddPercent of 0.3.
void BuildingMilitaryController::RebuildEquipment() {
  _combinedEquipment.clear();
  _workshopBonus = {};
  for (const BuildingWorkshopController* workshop : _equipmentSources) {
    for (const EquipmentBuffSource& item : workshop->EquipmentSources()) {
      _combinedEquipment.push_back(item);
      _workshopBonus.HPAddPercent += item.HPPercent;
      _workshopBonus.AttackAddPercent += item.AttackPercent;
      _workshopBonus.SpeedAddValue += item.SpeedValue;
    }
  }
}

// Finds the piece this troop wears for each item type. A type without one is logged and skipped,
// and the other items still count; a star below 1 is raised to 1.
std::vector<EquipmentInfo> BuildingMilitaryController::BuildEquipmentForTroop(TroopId id) const {
  std::vector<EquipmentInfo> equipment;
  for (const EquipmentBuffSource& item : _combinedEquipment) {
    EquipmentId worn = ConfigManager::TroopEquipment->GetEquipmentId(id, item.Type);
    if (worn == EquipmentId::None) {
      engine::Log::Error(
          Orvo::Format("BuildingMilitaryController: No equipment found for troop {0} and equipment type {1}",
                       id, item.Type));
      continue;
    }
    equipment.push_back({worn, std::max(1, item.Star), item.HPPercent, item.AttackPercent, item.SpeedValue});
  }
  return equipment;
}

// Towers ---------------------------------------------------------------------------------------------------

void BuildingTowerController::OnWake() {
  BuildingController::OnWake();
  OnStarChanged.Add(this, &BuildingTowerController::ApplyTowerConfig);
}

void BuildingTowerController::OnEnable() {
  BuildingController::OnEnable();
  // The event reports only changes of star, so the values for the present star are set here.
  ApplyTowerConfig();
}

void BuildingTowerController::ApplyTowerConfig() {
  const ConfigTowerRecord* row = ConfigManager::Tower->GetByIdAndStar(ID(), Star());
  // Without a row for this id and star the tower keeps the values it has.
  if (!row || !Unit()) return;
  Unit()->Stat().Attack = row->Attack;
  for (const engine::Ref<TD::Weapon>& weapon : Unit()->Weapons()) {
    if (weapon) ApplyWeaponRow(*weapon, *row);
  }
}

}  // namespace Tarnholm
