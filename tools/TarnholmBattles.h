#pragma once

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/app/Application.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Driving/HumanPlayer.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

struct BattleResult {
  bool IsWon = false, HasEnded = false;
  double Seconds = 0;
  int Perks = 0, MostFighters = 0;
};

// Lets somebody play a stage, without pictures and in long frames.
inline BattleResult PlayBattle(engine::Application& application, int stage,
                               PlayerKind kind = PlayerKind::Average) {
  constexpr double Frame = 0.1, LongestBattle = 900;
  PlayerDataManager::Instance()->Profile()->SelectStage(stage);
  application.LoadScene("scene_gameplay");
  application.Step(Frame);
  const GamePlayManager& battle = *GamePlayManager::Instance();
  battle.Owner()->AddComponent<HumanPlayer>()->SetKind(kind);
  const TD::TDObjectManager& fighters = *TD::TDObjectManager::Instance();
  BattleResult result;
  while (!battle.StageManager()->IsEnded() && result.Seconds < LongestBattle) {
    application.Step(Frame);
    if (!fighters.IsPause) result.Seconds += Frame;
    const size_t count = fighters.GetUnitsByTeam("Blue").size() + fighters.GetUnitsByTeam("Red").size();
    result.MostFighters = std::max(result.MostFighters, static_cast<int>(count));
  }
  result.IsWon = battle.StageManager()->IsWon();
  result.HasEnded = battle.StageManager()->IsEnded();
  result.Perks = battle.BuffManager()->Level() - 1;
  return result;
}

}  // namespace Tarnholm
