/*
 * Lets a tool change the strength of single stages while the game runs, and brings the player to a
 * stage with the earnings of those before. Horde swaps three of ConfigManager's tables for
 * writable copies read afresh from their text, and keeps references to them. Scaling then edits
 * rows in place, so whatever reads those tables through ConfigManager afterwards sees the new
 * numbers.
 */
#pragma once

#include <fmt/format.h>

#include <cmath>
#include <memory>
#include <string_view>

#include "TarnholmBattles.h"
#include "engine/data/Assets.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/StageRewards.h"

namespace Tarnholm {

// A table whose numbers can be tried out.
template <class Table>
class Adjustable : public Table {
public:
  static Adjustable& PutIn(std::unique_ptr<Table>& place, std::string_view name) {
    auto table = std::make_unique<Adjustable>();
    table->LoadFromString(engine::Assets::ReadText(fmt::format("tables/{}.tsv", name)).value_or(""));
    Adjustable& adjustable = *table;
    // Moving the pointer leaves the table itself where it is, so the returned reference holds for
    // as long as `place` keeps this table. Whatever table `place` owned before is destroyed here.
    place = std::move(table);
    return adjustable;
  }
  template <class Change>
  void ForStage(int stage, Change change) {
    for (auto& row : this->OwnRecords()) {
      if (row.Stage == stage) change(row);
    }
  }
};

// As make_tarnholm_tables.py shares strength out.
inline float HpOf(double strength) {
  // The exponents of health and attack add up to 2, so the product of both grows with the square
  // of strength: at 2 they are about 2.30 and 1.74, together 4. At 1 nothing changes.
  return static_cast<float>(std::pow(strength, 1.2));
}
inline float AttackOf(double strength) {
  return static_cast<float>(std::pow(strength, 0.8));
}

// The hordes of the game that is running, to be made stronger or weaker for a try.
class Horde {
public:
  // Factors multiply what the rows already hold, so calls add up: strength 2 twice equals 4 once.
  // `gates` scales the health of the red buildings directly, while their attack follows
  // `strength`.
  void Scale(int stage, double strength, double gates) {
    const auto wave = [strength](ConfigStageGateSpawnRecord& row) {
      row.HpScale *= HpOf(strength);
      row.AtkScale *= AttackOf(strength);
    };
    _waves.ForStage(stage, wave);
    _loops.ForStage(stage, wave);
    _stages.ForStage(stage, [&](ConfigStageRecord& row) {
      row.RedBuildingHpScale *= static_cast<float>(gates);
      row.RedBuildingAtkScale *= AttackOf(strength);
    });
  }

private:
  // A new Horde puts in fresh tables, which drops earlier scaling and ends the life of the tables
  // that an older Horde refers to.
  Adjustable<ConfigStage>& _stages = Adjustable<ConfigStage>::PutIn(ConfigManager::Stage, "ConfigStage");
  Adjustable<ConfigStageGateSpawn>& _waves =
      Adjustable<ConfigStageGateSpawn>::PutIn(ConfigManager::StageGateSpawn, "ConfigStageGateSpawn");
  Adjustable<ConfigStageGateSpawnLoop>& _loops = Adjustable<ConfigStageGateSpawnLoop>::PutIn(
      ConfigManager::StageGateSpawnLoop, "ConfigStageGateSpawnLoop");
};

// What he has earned and bought on the way there.
inline void ReachStage(int stage) {
  for (int won = 1; won < stage; ++won) {
    const int perks = 2 + won / 30;
    // Two stages in five are paid an extra time first, with one perk fewer: stage 32 pays with 3
    // perks, then with 4. Coins are spent after each stage, not saved up to the end.
    if (won % 5 == 2 || won % 5 == 4) PayStage(won, perks, false);
    PayStage(won, perks + 1, true);
    HumanPlayer::SpendCoins();
  }
}

}  // namespace Tarnholm
