#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"
#include "game/Runtime/Dungeon/DungeonModes.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/Dungeon/DungeonRun.h"
#include "game/Runtime/Dungeon/DungeonStateMachine.h"
#include "game/Runtime/Dungeon/RewardCalculator.h"

// What dungeons need of the game around them, and everything that they are made of.

namespace Quillora::Dungeon::Integration {

// The campaign's battle, which a run borrows.
class IMainBattleController {
public:
  virtual ~IMainBattleController() = default;
  virtual void Pause() = 0;   // the campaign makes room
  virtual void Resume() = 0;  // and goes on
  virtual bool IsPaused() const = 0;
};

// What a battle controller may also be: it can stand still while a result is shown.
class IMainBattleHoldController {
public:
  virtual ~IMainBattleHoldController() = default;
  virtual void SetHoldState(bool isHeld) = 0;
};

// Takes what it costs to enter, other than dungeon keys.
class IEntryCostConsumer {
public:
  virtual ~IEntryCostConsumer() = default;
  // All of it, or nothing and a reason that the player can read.
  virtual bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) = 0;
};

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

namespace Quillora::Dungeon::Rewards {

// Gives the player what he has won.
class IRewardReceiver {
public:
  virtual ~IRewardReceiver() = default;
  virtual void GrantReward(const RewardGrant& reward) = 0;
};

}  // namespace Quillora::Dungeon::Rewards

namespace Quillora::Dungeon {

// What a scene gives its dungeons.
struct DungeonSurroundings {
  std::unique_ptr<Integration::IMainBattleController> MainBattleController;
  std::unique_ptr<Integration::ICombatSystem> CombatSystem;
  std::unique_ptr<Rewards::IRewardReceiver> RewardReceiver;
  std::unique_ptr<Integration::IEntryCostConsumer> EntryCostConsumer;
  std::unique_ptr<Persistence::IDungeonProgressStore> ProgressStore;
};

// Everything that dungeons are made of, put together.
struct DungeonSystem {
  // Throws a std::runtime_error if the tables or the saved data can't be used.
  DungeonSystem(DungeonSurroundings surroundings, int dailyKeys)
      : Surroundings(std::move(surroundings)),
        KeyInventory(dailyKeys),
        Manager(Repository, ModeFactory, RewardCalculator, Surroundings.RewardReceiver.get(),
                *Surroundings.CombatSystem, *Surroundings.EntryCostConsumer, KeyInventory,
                *Surroundings.ProgressStore),
        StateMachine(Manager, *Surroundings.MainBattleController) {
    Repository.LoadAll();
  }

  DungeonSurroundings Surroundings;
  Config::DungeonConfigRepository Repository;
  Modes::DungeonModeFactory ModeFactory;
  Rewards::RewardCalculator RewardCalculator;
  Persistence::PlayerDataDungeonKeyInventory KeyInventory;
  Core::DungeonManager Manager;
  Core::DungeonStateMachine StateMachine;
};

}  // namespace Quillora::Dungeon
