/*
 * Puts the dungeon parts together; members are built in the order in which the header declares
 * them, so whatever Manager and StateMachine refer to must be declared before them.
 */
#include "game/Runtime/Dungeon/DungeonSystem.h"

namespace Quillora::Dungeon {

DungeonSystem::DungeonSystem(DungeonSurroundings surroundings, int dailyKeys)
    : Surroundings(std::move(surroundings)),
      KeyInventory(dailyKeys),
      Manager(Repository, ModeFactory, RewardCalculator, Surroundings.RewardReceiver.get(),
              *Surroundings.CombatSystem, *Surroundings.EntryCostConsumer, KeyInventory,
              *Surroundings.ProgressStore),
      StateMachine(Manager, *Surroundings.MainBattleController) {
  Repository.LoadAll();
}

}  // namespace Quillora::Dungeon
