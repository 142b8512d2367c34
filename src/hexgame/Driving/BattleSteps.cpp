// What scripts can do and read in a battle: ./play tarnholm scene_gameplay --do "wait 60; print Battle"
#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"

namespace Tarnholm {

namespace {

bool SelectStage(std::string_view arguments, std::string& answer) {
  std::optional<int> stage = engine::ParseInt(arguments);
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!stage || !player) return answer = "which one? 12", false;
  player->Setup();
  player->Profile()->SelectStage(*stage);
  return true;
}

std::string Battle() {
  GamePlayManager* battle = GamePlayManager::Instance();
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!battle || !battle->StageManager() || !combat) return "null";
  auto count = [&](const char* team) { return combat->GetUnitsByTeam(team).size(); };
  return fmt::format(R"({{"Stage": {}, "Gold": {}, "PerkLevel": {}, "Ended": {}, "Blue": {}, "Red": {}}})",
                     battle->CurrentStageId(), battle->Gold(), battle->BuffManager()->Level(),
                     battle->StageManager()->IsEnded(), count("Blue"), count("Red"));
}

const bool registered = [] {
  using engine::Driver;
  Driver::AddStep("stage", "what the next battle plays: stage 12; scene scene_gameplay", SelectStage);
  Driver::AddValue("Battle", Battle);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
