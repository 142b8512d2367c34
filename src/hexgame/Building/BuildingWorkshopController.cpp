#include "hexgame/Building/BuildingWorkshopController.h"

#include <algorithm>
#include <cmath>

#include "frameworks/core/Utils/Format.h"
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
  FIELDS(_efficiencyBonusPercent);
}

void BuildingSupportController::UpdateDT(float dt) {
  if (UpdateConstruction(dt)) return;
  if (!HasCoord()) return ClearBuffs();
  _refreshTimer += dt;
  if (_refreshTimer < _refreshInterval) return;
  _refreshTimer = 0;
  RefreshBuffs();
}

void BuildingSupportController::RefreshBuffs() {
  std::vector<engine::Ref<BuildingController>> current;
  auto has = [](const auto& list, const BuildingController* building) {
    return std::find(list.begin(), list.end(), building) != list.end();
  };
  for (BuildingController* neighbor : Around().Buildings) {
    if (neighbor->Team() == Team() && Supports(*neighbor) && !has(current, neighbor))
      current.push_back(neighbor);
  }
  std::vector<engine::Ref<BuildingController>> before = std::exchange(_buffed, current);
  for (BuildingController* neighbor : before) {
    if (neighbor && !has(current, neighbor)) Withdraw(*neighbor);
  }
  for (BuildingController* neighbor : current) {
    if (!has(before, neighbor)) Support(*neighbor);
  }
}

void BuildingSupportController::ClearBuffs() {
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
  _refreshTimer = 0;
  RefreshBuffs();
}

// Workshop -------------------------------------------------------------------------------------------------

void BuildingWorkshopController::OnWake() {
  BuildingSupportController::OnWake();
  OnStarChanged.Add(this, &BuildingWorkshopController::HandleStarChanged);
}

void BuildingWorkshopController::OnEnable() {
  BuildingSupportController::OnEnable();
  RebuildEquipment();
}

void BuildingWorkshopController::HandleStarChanged() {
  RebuildEquipment();
  RefreshBuffs();
}

void BuildingWorkshopController::RebuildEquipment() {
  _equipmentSources.clear();
  for (const ConfigBuildingWorkshopRecord& row :
       ConfigManager::BuildingWorkshop->GetByIdAndStar(ID(), Star())) {
    if (row.EquipmentType == EquipmentType::None) continue;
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
  std::erase_if(_efficiencySources, [&](const auto& known) { return known.first == source; });
  _efficiencySources.emplace_back(source, std::max(0.0f, bonusPercent));
  RebuildEfficiencyMultiplier();
}

void BuildingWorkshopController::RemoveEfficiencySource(BuildingEngineerGuildController* source) {
  if (std::erase_if(_efficiencySources, [&](const auto& known) { return known.first == source; })) {
    RebuildEfficiencyMultiplier();
  }
}

void BuildingWorkshopController::RebuildEfficiencyMultiplier() {
  _efficiencyMultiplier = 1;
  for (const auto& [guild, bonus] : _efficiencySources) _efficiencyMultiplier += bonus;
  HandleStarChanged();
}

bool BuildingWorkshopController::Supports(const BuildingController& neighbor) const {
  return !_equipmentSources.empty() && dynamic_cast<const BuildingMilitaryController*>(&neighbor);
}
void BuildingWorkshopController::Support(BuildingController& neighbor) {
  static_cast<BuildingMilitaryController&>(neighbor).SetEquipmentSource(this);
}
void BuildingWorkshopController::Withdraw(BuildingController& neighbor) {
  static_cast<BuildingMilitaryController&>(neighbor).RemoveEquipmentSource(this);
}

EquipmentBuffSource BuildingWorkshopController::SumBonuses() const {
  EquipmentBuffSource sum;
  for (const EquipmentBuffSource& item : _equipmentSources) {
    sum.AttackPercent += item.AttackPercent;
    sum.HPPercent += item.HPPercent;
    sum.SpeedValue += item.SpeedValue;
  }
  return sum;
}

std::string BuildingWorkshopController::BuildBuffText(const BuildingController* source,
                                                      const BuildingController* target) const {
  const auto* barracks = dynamic_cast<const BuildingMilitaryController*>(target);
  if (!barracks) return "";
  EquipmentBuffSource sum = SumBonuses();
  bool isFaster =
      (barracks->Id() == BuildingId::ArcheryBarracks || barracks->Id() == BuildingId::KnightBarracks) &&
      barracks->Config() && barracks->Config()->BonusPercent * 100 > 0.0001f;
  std::string text;
  auto add = [&](bool applies, const char* label) {
    if (applies) text += std::string(text.empty() ? "" : " ") + label;
  };
  add(std::abs(sum.HPPercent) > 0.0001f, "+HP");
  add(std::abs(sum.AttackPercent) > 0.0001f, "+ATK");
  add(std::abs(sum.SpeedValue) > 0.0001f, "+SPD");
  add(isFaster, "+PS");
  return text;
}

std::string BuildingWorkshopController::BuildBuffTextDescription() const {
  EquipmentBuffSource sum = SumBonuses();
  return BuildingBuffDescriptionUtils::Format(
      BuildingBuffDescriptionUtils::GetTemplate(ID()),
      BuildingBuffDescriptionUtils::ResolvePrimaryValue(sum.AttackPercent * 100, sum.HPPercent * 100,
                                                        sum.SpeedValue, 0));
}

// Guild ----------------------------------------------------------------------------------------------------

bool BuildingEngineerGuildController::Supports(const BuildingController& neighbor) const {
  return dynamic_cast<const BuildingWorkshopController*>(&neighbor);
}
void BuildingEngineerGuildController::Support(BuildingController& neighbor) {
  static_cast<BuildingWorkshopController&>(neighbor).SetEfficiencySource(this, _efficiencyBonusPercent);
}
void BuildingEngineerGuildController::Withdraw(BuildingController& neighbor) {
  static_cast<BuildingWorkshopController&>(neighbor).RemoveEfficiencySource(this);
}

std::string BuildingEngineerGuildController::BuildBuffText(const BuildingController* source,
                                                           const BuildingController* target) const {
  if (const auto* barracks = dynamic_cast<const BuildingMilitaryController*>(target)) {
    return barracks->BuildBuffText(source, target);
  }
  float percent = _efficiencyBonusPercent * 100;
  return percent > 0 ? Orvo::Format("+{0:0.#}% EFF", percent) : "";
}

std::string BuildingEngineerGuildController::BuildBuffTextDescription() const {
  return BuildingBuffDescriptionUtils::Format(BuildingBuffDescriptionUtils::GetTemplate(ID()),
                                              std::max(0.0f, _efficiencyBonusPercent * 100));
}

}  // namespace Tarnholm
