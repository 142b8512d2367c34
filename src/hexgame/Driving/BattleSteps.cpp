// What scripts can do and read in a battle: ./play tarnholm scene_gameplay --do "stage 3; build Farmland 3
// -7; wait 60; print Battle"
#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Driver.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/Units/EnemyController.h"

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

bool Build(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  GamePlayManager* battle = GamePlayManager::Instance();
  auto id = engine::ParseEnum<BuildingId>(words[0], true);
  if (words.size() < 3 || !battle || !id) return answer = "what, and where? Farmland 3 -7", false;
  int star = words.size() > 3 ? engine::ParseInt(words[3]).value_or(0) : 1;
  BuildingController* building = BuildingManager::CreateBuilding(*id, star);
  if (!building) return answer = "there is no such building", false;
  HexCoord place(engine::ParseInt(words[1]).value_or(0), engine::ParseInt(words[2]).value_or(0));
  if (battle->BuildingManager()->TryPlaceAtCoord(building, place, true)) {
    building->CompleteConstruction(true);
    return true;
  }
  building->Unit()->Delete();
  return answer = "there is no room", false;
}

bool GiveGold(std::string_view arguments, std::string& answer) {
  std::optional<int> amount = engine::ParseInt(arguments);
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!amount || !battle) return answer = "how much, and in which battle?", false;
  battle->AddGold(*amount);
  return true;
}

bool Send(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  int count = engine::ParseInt(words.back()).value_or(1);
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  GamePlayManager* battle = GamePlayManager::Instance();
  auto board = battle ? battle->BuildingManager()->GridBehaviour()->CenterBounds() : std::nullopt;
  if (!combat || !board) return answer = "there is no battle", false;
  for (int i = 0; i < count; ++i) {
    TD::Unit* unit = combat->CreateUnit(words.front());
    if (!unit) return answer = "who? Elite1 3", false;
    unit->Owner()->SetPosition({engine::Random::Range(board->x, board->Right()), board->Top() - 3});
    if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
    unit->Play();
  }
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
  Driver::AddStep("build", "a finished building on a free tile, maybe at another star: build Farmland 3 -7 2",
                  Build);
  Driver::AddStep("gold", "for this battle: gold 100", GiveGold);
  Driver::AddStep("send", "more enemies, at the upper end of the board: send Elite1 3", Send);
  Driver::AddValue("Battle", Battle);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
