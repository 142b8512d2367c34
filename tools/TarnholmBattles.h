#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hextools/Players/HumanPlayer.h"

namespace Tarnholm {

struct BattleResult {
  bool IsWon = false, HasEnded = false;
  double Seconds = 0;
  // At its end: since when the horde's fighters have had less than half the player's health.
  double SecondsDecided = 0;
  double SecondsIdle = 0;   // at its end: since the player last built something
  double CastleHealth = 1;  // at its worst
  int Perks = 0, MostFighters = 0, Gold = 0;
  bool HasMetAll = false;  // whom the stage announces, and the king of a hard one
};

// Of all that fight for a team; buildings don't count.
inline double HealthOfFighters(const char* team) {
  double health = 0;
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam(team)) {
    if (unit->IsAlive() && dynamic_cast<const BoardUnitController*>(unit->Controller())) {
      health += unit->GetRemainHp();
    }
  }
  return health;
}

// The mightiest of a hard stage's horde; none in others.
inline std::string KingOf(int stage) {
  const ConfigEnemyRecord* king = nullptr;
  if (ConfigManager::Stage->GetStage(stage)->Mode != StageMode::Hard) return "";
  for (EnemyId id : TholmUtils::GetListEnemyIdByStage(stage)) {
    const ConfigEnemyRecord* enemy = ConfigManager::Enemy->GetById(id);
    if (enemy && (!king || enemy->RogueliteExp > king->RogueliteExp)) king = enemy;
  }
  return king ? engine::EnumName(king->Id) : "";
}

inline bool IsBuilding() {
  const std::vector<BuildingController*>& buildings = BuildingManager::InBattle()->Buildings();
  return std::any_of(buildings.begin(), buildings.end(), [](const BuildingController* building) {
    return building->Team() == BuildingTeam::Blue && building->IsUnderConstruction();
  });
}

template <class Number>
Number Median(std::vector<Number> values) {
  if (values.empty()) return 0;
  const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
  std::nth_element(values.begin(), middle, values.end());
  return *middle;
}

// Lets somebody play a stage that he has just lost so often, without pictures and in long frames. `meddle` is
// called after each of them.
inline BattleResult PlayBattle(engine::Application& application, int stage,
                               PlayerKind kind = PlayerKind::Average, int defeats = 0,
                               const std::function<void(const BattleResult&)>& meddle = {}) {
  constexpr double Frame = 0.1, LongestBattle = 900;
  PlayerDataManager::Instance()->Profile()->SelectStage(stage);
  application.LoadScene("scene_gameplay");
  application.Step(Frame);
  const GamePlayManager& battle = *GamePlayManager::Instance();
  battle.Owner()->AddComponent<HumanPlayer>()->SetKind(kind, defeats);
  const TD::TDObjectManager& fighters = *TD::TDObjectManager::Instance();
  BattleResult result;
  const std::string king = KingOf(stage);
  bool hasMetKing = king.empty();
  double decided = 0, built = 0;
  while (!battle.StageManager()->IsEnded() && result.Seconds < LongestBattle) {
    application.Step(Frame);
    if (!fighters.IsPause) result.Seconds += Frame;
    result.Perks = battle.BuffManager()->Level() - 1;
    if (HealthOfFighters("Red") >= 0.5 * HealthOfFighters("Blue")) decided = result.Seconds;
    if (IsBuilding()) built = result.Seconds;
    hasMetKing = hasMetKing || !fighters.GetUnitsById(king).empty();
    const BuildingController* castle = battle.BuildingManager()->GetCastle(BuildingTeam::Blue);
    result.CastleHealth = std::min<double>(result.CastleHealth, castle ? castle->Unit()->GetHpRatio() : 0);
    const size_t count = fighters.GetUnitsByTeam("Blue").size() + fighters.GetUnitsByTeam("Red").size();
    result.MostFighters = std::max(result.MostFighters, static_cast<int>(count));
    if (meddle) meddle(result);
  }
  result.IsWon = battle.StageManager()->IsWon();
  result.SecondsDecided = result.Seconds - decided;
  result.SecondsIdle = result.Seconds - built;
  result.Gold = battle.Gold();
  const bool awaitsNewcomer = engine::ParseEnum<EnemyId>(battle.StageManager()->Newcomer()).has_value();
  result.HasMetAll = hasMetKing && !awaitsNewcomer;
  result.HasEnded = battle.StageManager()->IsEnded();
  return result;
}

}  // namespace Tarnholm
