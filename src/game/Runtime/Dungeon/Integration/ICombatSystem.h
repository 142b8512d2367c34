#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

namespace Quillora::Dungeon::Integration {

// Multiply what the enemy has.
struct EnemyStats {
  float Hp = 1;
  float Atk = 1;
};

// One enemy to fight.
struct EncounterData {
  std::string EnemyId;
  int Stage = 1;
  int Wave = 1;
  int SpawnSlot = 1;
  EnemyStats Stats;
  std::vector<std::string_view> Tags;  // what kind of fight it is
};

// The battle in which a dungeon's enemies fight the wizard.
class ICombatSystem {
public:
  // With the id that StartEncounter was given, once for each enemy. One that can't be spawned counts as
  // killed, so this may be raised inside StartEncounter.
  engine::Event<const std::string&> OnEnemyKilled;
  engine::Event<> OnPlayerDefeated;

  virtual ~ICombatSystem() = default;
  virtual bool IsPlayerDefeated() const = 0;
  virtual int GetCurrentRoomIndex() const = 0;  // where the wizard stands, from 1
  virtual void StartEncounter(const EncounterData& encounterData) = 0;
  virtual void EndEncounter() = 0;  // takes away whom the run has brought
};

}  // namespace Quillora::Dungeon::Integration
