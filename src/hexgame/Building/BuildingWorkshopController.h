#pragma once

#include "hexgame/Building/BuildingController.h"
#include "hexgame/Config/TroopTables.h"

// Buildings that strengthen those next to them.

namespace Tarnholm {

class BuildingEngineerGuildController;

// Strengthens buildings of its team next door, as long as both stand there. Looks around five times a second.
class BuildingSupportController : public BuildingController {
  COMPONENT(BuildingSupportController)
public:
  void UpdateDT(float dt) override;

protected:
  void OnDisable() override;
  void ForgetWork() override;
  void OnConstructionCompleted() override;

  virtual bool Supports(const BuildingController& neighbor) const = 0;  // `neighbor` is of its own team
  virtual void Support(BuildingController& neighbor) = 0;
  virtual void Withdraw(BuildingController& neighbor) = 0;
  void RefreshBuffs();
  void ClearBuffs();

private:
  float _refreshInterval = 0.2f;
  std::vector<engine::Ref<BuildingController>> _buffed;
  float _refreshTimer = 0;
};

// An item that a workshop hands out, and what comes with it.
struct EquipmentBuffSource {
  EquipmentType Type = EquipmentType::None;
  int Star = 1;
  float EfficiencyMultiplier = 1;  // already in the three below
  float AttackPercent = 0;         // fractions
  float HPPercent = 0;
  float SpeedValue = 0;
};

// Equips the troops of barracks next door. Engineers beside it make it better.
class BuildingWorkshopController : public BuildingSupportController {
  COMPONENT(BuildingWorkshopController)
public:
  const std::vector<EquipmentBuffSource>& EquipmentSources() const { return _equipmentSources; }
  void SetEfficiencySource(BuildingEngineerGuildController* source, float bonusPercent);
  void RemoveEfficiencySource(BuildingEngineerGuildController* source);
  float GetHelpValue(const ConfigBuildingRecord& row) const override;

protected:
  void OnWake() override;
  void OnEnable() override;
  bool Supports(const BuildingController& neighbor) const override;
  void Support(BuildingController& neighbor) override;
  void Withdraw(BuildingController& neighbor) override;
  std::string NameHelp(BuildingHelp help, const BuildingController& target) const override;
  float GetHelpValueNow() const override;

private:
  void RebuildEquipment();
  void HandOutAnew();
  void RebuildEfficiencyMultiplier();
  std::vector<EquipmentBuffSource> _equipmentSources;
  std::vector<std::pair<BuildingEngineerGuildController*, float>> _efficiencySources;
  float _efficiencyMultiplier = 1;
};

// Makes workshops next door better.
class BuildingEngineerGuildController : public BuildingSupportController {
  COMPONENT(BuildingEngineerGuildController)
public:
  float EfficiencyBonusPercent() const { return GetHelpValueNow() / 100; }  // a fraction
  float GetHelpValue(const ConfigBuildingRecord& row) const override;

protected:
  bool Supports(const BuildingController& neighbor) const override;
  void Support(BuildingController& neighbor) override;
  void Withdraw(BuildingController& neighbor) override;
  std::string NameHelp(BuildingHelp help, const BuildingController& target) const override;
};

}  // namespace Tarnholm
