#pragma once

#include <map>
#include <memory>

#include "TDFramework/Units/UnitStat.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingWorkshopController.h"
#include "hexgame/Units/TroopController.h"

// Buildings that fight, by themselves or by their troops.

namespace engine {
class TextRenderer;
}

namespace Tarnholm {

// Trains troops of one class, a batch each time its cooldown is full, as long as not too many of its own are
// alive. What stands around it makes it faster; workshops next door equip its troops.
class BuildingMilitaryController : public BuildingController {
  COMPONENT(BuildingMilitaryController)
public:
  UnitClass TroopClass() const { return _troopClass; }
  float GetEffectiveCooldown() override;
  std::optional<double> GetStatNow(BuildingStats stat) override {
    return stat == BuildingStats::ProductionTime ? std::optional(GetEffectiveCooldown()) : std::nullopt;
  }
  int GetLocalTroopLimit() const;
  int LocalTroopCount() const { return static_cast<int>(_spawnedTroops.size()); }

  // Counts a soldier as one of this building's own.
  void RegisterLocalTroop(TD::Unit* unit);
  bool HasTrained(TD::Unit* unit) const { return _spawnedTroops.contains(unit); }

  // Lets a workshop equip its troops. The workshop's items are read now, and again when a workshop comes or
  // goes.
  void SetEquipmentSource(BuildingWorkshopController* source);
  void RemoveEquipmentSource(BuildingWorkshopController* source);

  void UpdateDT(float dt) override;
  void ShowSigns() override;

protected:
  void OnDisable() override;
  bool CanWork() const override { return _troopClass != UnitClass::None; }
  bool Work() override;  // a batch, which is finished when all of it is out
  void ForgetWork() override;
  int Stored() const override { return _pendingSpawnRemaining; }
  void SetStored(int stored) override { _pendingSpawnRemaining = stored; }

private:
  struct Troop {
    TroopId Id = TroopId::None;
    int Star = 1;
  };
  void CountSpeedHelp();
  bool IsAtLocalMax();
  int SpawnTroops(int count);
  Troop ChooseTroop() const;
  Troop ChooseFromDeck() const;
  Troop ChooseLowestRarity() const;
  void RebuildEquipment();
  std::vector<EquipmentInfo> BuildEquipmentForTroop(TroopId id) const;
  void HandleLocalTroopRemoved(TD::Unit* unit);
  void ClearLocalTroopTracking();

  void ShowMaxTroops(bool isMax);
  void ShowSpeed(float cooldown);  // 0: not at all
  void ShowHelpFromAfar();
  void LogCooldown(float dt, float cooldown);

  UnitClass _troopClass = UnitClass::None;
  float _spawnRadius = 0.4f;
  bool _debugCooldown = false;  // tells the log once a second what it is waiting for
  engine::Ref<engine::SceneObject> _maxTroopIndicator;
  engine::Ref<engine::TextRenderer> _cooldownSpeedText;
  bool _showCooldownChangeText = true;
  engine::Color _cooldownTextColor{1, 0.9f, 0.2f, 1};
  const engine::Sprite* _cooldownTextIcon = nullptr;
  float _cooldownTextDuration = 0.9f;
  engine::Vector2 _cooldownTextOffset{0, 0.7f};

  float _debugCooldownTimer = 0;
  int _pendingSpawnRemaining = 0;            // troops of this batch that have found no place yet
  int _helpNextDoor = 0, _helpFromAfar = 0;  // how many make it faster
  int _helpVersion = 0;                      // the board's version at that count
  int _shownHelpFromAfar = -1;
  std::vector<BuildingWorkshopController*> _equipmentSources;
  std::vector<EquipmentBuffSource> _combinedEquipment;
  TD::UnitStatBonus _workshopBonus;
  struct Handlers {
    engine::ListenerToken Die, Delete;
  };
  std::map<TD::Unit*, Handlers> _spawnedTroops;
};

// A building with weapons, which are as good as its row in ConfigTower says.
class BuildingTowerController : public BuildingController {
  COMPONENT(BuildingTowerController)
protected:
  void OnWake() override;
  void OnEnable() override;
  bool CanWork() const override { return false; }  // its weapons work by themselves

private:
  void ApplyTowerConfig();
};

// Stands in the way.
class BuildingRockController : public BuildingController {
  COMPONENT(BuildingRockController)
public:
  void UpdateDT(float dt) override {}
};

}  // namespace Tarnholm
