#pragma once

#include <memory>

#include "game/Runtime/Dungeon/Config/DungeonConfigRepository.h"
#include "game/Runtime/Dungeon/Core/DungeonStateMachine.h"
#include "game/Runtime/Dungeon/Integration/ICombatSystem.h"
#include "game/Runtime/Dungeon/Integration/IEntryCostConsumer.h"
#include "game/Runtime/Dungeon/Integration/IMainBattleController.h"
#include "game/Runtime/Dungeon/Modes/DungeonModeFactory.h"
#include "game/Runtime/Dungeon/Persistence/IDungeonProgressStore.h"
#include "game/Runtime/Dungeon/Persistence/PlayerDataDungeonKeyInventory.h"
#include "game/Runtime/Dungeon/Rewards/IRewardReceiver.h"
#include "game/Runtime/Dungeon/Rewards/RewardCalculator.h"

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
  DungeonSystem(DungeonSurroundings surroundings, int dailyKeys);

  DungeonSurroundings Surroundings;
  Config::DungeonConfigRepository Repository;
  Modes::DungeonModeFactory ModeFactory;
  Rewards::RewardCalculator RewardCalculator;
  Persistence::PlayerDataDungeonKeyInventory KeyInventory;
  Core::DungeonManager Manager;
  Core::DungeonStateMachine StateMachine;
};

}  // namespace Quillora::Dungeon
