/*
 * Lets buildings strengthen their neighbours, and takes the help back when either side goes. The
 * support class looks around at intervals, compares the result with _buffed and calls Support for
 * newcomers and Withdraw for those that left. Workshops enter themselves as an equipment source at
 * barracks, and engineer guilds enter a bonus at workshops. A change at a guild thus runs through
 * the workshop's multiplier and equipment list before it reaches the barracks.
 */
#include "hexgame/Building/BuildingWorkshopController.h"

#include <algorithm>
#include <cmath>

#include "frameworks/core/Utils/Format.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

DESCRIBE(BuildingSupportController) {
  BASE(BuildingController);
  FIELDS(_refreshInterval);
}
DESCRIBE(BuildingWorkshopController) {
  BASE(BuildingSupportController);
}
DESCRIBE(BuildingEngineerGuildController) {
  BASE(BuildingSupportController);
}

void BuildingSupportController::UpdateDT(float dt) {
  // Nothing is handed out while this returns true; OnConstructionCompleted makes the first round
  // afterwards.
  if (UpdateConstruction(dt)) return;
  if (!HasCoord()) return ClearBuffs();
  _refreshTimer += dt;
  if (_refreshTimer < _refreshInterval) return;
  // Starts from zero and drops what was over, so a long frame brings one refresh, not several.
  _refreshTimer = 0;
  RefreshBuffs();
}

void BuildingSupportController::RefreshBuffs() {
  std::vector<engine::Ref<BuildingController>> current;
  auto has = [](const auto& list, const BuildingController* building) {
    return std::find(list.begin(), list.end(), building) != list.end();
  };
  for (BuildingController* neighbor : Around().Buildings) {
    // Each building is listed once, even if Around names it twice, so Support and Withdraw stay in
    // pairs.
    if (Supports(*neighbor) && !has(current, neighbor)) current.push_back(neighbor);
  }
  // From here on _buffed is the new list, and the old one serves only to find the differences.
  // Buildings in both lists get no call at all.
  std::vector<engine::Ref<BuildingController>> before = std::exchange(_buffed, current);
  for (BuildingController* neighbor : before) {
    // A reference that yields null has nobody left to withdraw from.
    if (neighbor && !has(current, neighbor)) Withdraw(*neighbor);
  }
  for (BuildingController* neighbor : current) {
    if (!has(before, neighbor)) Support(*neighbor);
  }
}

void BuildingSupportController::ClearBuffs() {
  // The list is emptied before the first Withdraw, so a second call finds nothing to do. UpdateDT
  // relies on this when it calls here every frame for a building without a place.
  for (BuildingController* neighbor : std::exchange(_buffed, {})) {
    if (neighbor) Withdraw(*neighbor);
  }
}

void BuildingSupportController::OnDisable() {
  BuildingController::OnDisable();
  ClearBuffs();
}

void BuildingSupportController::ForgetWork() {
  _refreshTimer = 0;
  ClearBuffs();
}

void BuildingSupportController::OnConstructionCompleted() {
  BuildingController::OnConstructionCompleted();
  // Helps at once instead of waiting for the next interval, which then counts from now.
  _refreshTimer = 0;
  RefreshBuffs();
}

// Workshop -------------------------------------------------------------------------------------------------

void BuildingWorkshopController::OnWake() {
  BuildingSupportController::OnWake();
  // The equipment rows are chosen by star, so a new star needs a new list.
  OnStarChanged.Add(this, &BuildingWorkshopController::HandOutAnew);
}

void BuildingWorkshopController::OnEnable() {
  BuildingSupportController::OnEnable();
  // Only fills the list; the barracks get it with a later refresh.
  RebuildEquipment();
}

// Barracks that stand there already get it, too.
void BuildingWorkshopController::HandOutAnew() {
  // Without this, RefreshBuffs would find the same barracks in both lists and not call Support on
  // them, and they would not be told of the new equipment.
  ClearBuffs();
  RebuildEquipment();
  RefreshBuffs();
}

void BuildingWorkshopController::RebuildEquipment() {
  _equipmentSources.clear();
  for (const ConfigBuildingWorkshopRecord& row :
       ConfigManager::BuildingWorkshop->GetByIdAndStar(ID(), Star())) {
    // If no other rows remain, the list stays empty and Supports turns everybody down.
    if (row.EquipmentType == EquipmentType::None) continue;
    // The multiplier is worked into the values here, so the list must be built again when it
    // changes. An attack of 0.2 with a multiplier of 1.5 becomes 0.3. An item star below 1 counts
    // as 1.
    _equipmentSources.push_back({.Type = row.EquipmentType,
                                 .Star = std::max(row.EquipmentStar, 1),
                                 .EfficiencyMultiplier = _efficiencyMultiplier,
                                 .AttackPercent = _efficiencyMultiplier * row.AddAtkPercent,
                                 .HPPercent = _efficiencyMultiplier * row.AddHPPercent,
                                 .SpeedValue = _efficiencyMultiplier * row.AddSpeedValue});
  }
}

void BuildingWorkshopController::SetEfficiencySource(BuildingEngineerGuildController* source,
                                                     float bonusPercent) {
  // A guild that reports again replaces its old bonus instead of adding a second one.
  std::erase_if(_efficiencySources, [&](const auto& known) { return known.first == source; });
  _efficiencySources.emplace_back(source, std::max(0.0f, bonusPercent));
  RebuildEfficiencyMultiplier();
}

void BuildingWorkshopController::RemoveEfficiencySource(BuildingEngineerGuildController* source) {
  // A guild that was not known changes nothing, and the barracks are left alone.
  if (std::erase_if(_efficiencySources, [&](const auto& known) { return known.first == source; })) {
    RebuildEfficiencyMultiplier();
  }
}

void BuildingWorkshopController::RebuildEfficiencyMultiplier() {
  // Summed afresh from 1 each time, so no rounding errors pile up. Bonuses add and do not
  // multiply: two guilds with 0.25 each give 1.5.
  _efficiencyMultiplier = 1;
  for (const auto& [guild, bonus] : _efficiencySources) _efficiencyMultiplier += bonus;
  HandOutAnew();
}

bool BuildingWorkshopController::Supports(const BuildingController& neighbor) const {
  // The static_casts in Support and Withdraw rest on this dynamic_cast, as only buildings that
  // passed here get into _buffed.
  return !_equipmentSources.empty() && Helps(neighbor, BuildingHelp::Equipment) &&
         dynamic_cast<const BuildingMilitaryController*>(&neighbor);
}
void BuildingWorkshopController::Support(BuildingController& neighbor) {
  static_cast<BuildingMilitaryController&>(neighbor).SetEquipmentSource(this);
}
void BuildingWorkshopController::Withdraw(BuildingController& neighbor) {
  static_cast<BuildingMilitaryController&>(neighbor).RemoveEquipmentSource(this);
}

std::string BuildingWorkshopController::NameHelp(BuildingHelp help, const BuildingController& target) const {
  if (help != BuildingHelp::Equipment) return BuildingSupportController::NameHelp(help, target);
  float hp = 0, attack = 0, speed = 0;
  for (const EquipmentBuffSource& item : _equipmentSources) {
    hp += item.HPPercent;
    attack += item.AttackPercent;
    speed += item.SpeedValue;
  }
  std::string text;
  for (auto [value, label] : {std::pair(hp, "+HP"), {attack, "+ATK"}, {speed, "+SPD"}}) {
    // Only values that differ from zero are named, so HP and attack without speed give "+HP +ATK".
    if (std::abs(value) > 0.0001f) text += std::string(text.empty() ? "" : " ") + label;
  }
  return text;
}

float BuildingWorkshopController::GetHelpValue(const ConfigBuildingRecord& row) const {
  float attack = 0, hp = 0, speed = 0;
  for (const ConfigBuildingWorkshopRecord& item :
       ConfigManager::BuildingWorkshop->GetByIdAndStar(row.Id, row.Star)) {
    if (item.EquipmentType == EquipmentType::None) continue;
    // Attack and HP turn from fractions into percent, 0.15 into 15, while speed stays as it is.
    // The multiplier is left out here, because GetHelpValueNow applies it.
    attack += item.AddAtkPercent * 100;
    hp += item.AddHPPercent * 100;
    speed += item.AddSpeedValue;
  }
  return BuildingBuffDescriptionUtils::ResolvePrimaryValue(attack, hp, speed, 0);
}

float BuildingWorkshopController::GetHelpValueNow() const {
  return _efficiencyMultiplier * BuildingSupportController::GetHelpValueNow();
}

// Guild ----------------------------------------------------------------------------------------------------

bool BuildingEngineerGuildController::Supports(const BuildingController& neighbor) const {
  // As with the workshop, this check is what makes the static_casts below valid.
  return Helps(neighbor, BuildingHelp::Efficiency) &&
         dynamic_cast<const BuildingWorkshopController*>(&neighbor);
}
void BuildingEngineerGuildController::Support(BuildingController& neighbor) {
  static_cast<BuildingWorkshopController&>(neighbor).SetEfficiencySource(this, EfficiencyBonusPercent());
}
void BuildingEngineerGuildController::Withdraw(BuildingController& neighbor) {
  static_cast<BuildingWorkshopController&>(neighbor).RemoveEfficiencySource(this);
}

float BuildingEngineerGuildController::GetHelpValue(const ConfigBuildingRecord& row) const {
  // In percent: 0.25 in the table gives 25, and a row without a bonus counts as 10.
  // EfficiencyBonusPercent divides by 100 again for the workshop.
  return row.BonusPercent > 0 ? 100 * row.BonusPercent : 10;
}

std::string BuildingEngineerGuildController::NameHelp(BuildingHelp help,
                                                      const BuildingController& target) const {
  if (help != BuildingHelp::Efficiency) return BuildingSupportController::NameHelp(help, target);
  return Orvo::Format("+{0:0.#}% EFF", GetHelpValueNow());
}

}  // namespace Tarnholm
