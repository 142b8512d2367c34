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
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Config/ConfigManager.h"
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
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (words.size() != 3 || !battle || !combat) return answer = "what, and where? Farmland 3 -7", false;
  std::string id(words[0]);
  const ConfigBuildingRecord* config = ConfigManager::Building->GetByIdAndStar(id, 1);
  TD::Unit* unit = config ? combat->CreateUnit(id) : nullptr;
  if (!unit) return answer = "there is no such building", false;
  auto* building = static_cast<BuildingController*>(unit->Controller());
  building->Setup(config, config->Team, 1);
  HexCoord place(engine::ParseInt(words[1]).value_or(0), engine::ParseInt(words[2]).value_or(0));
  if (battle->BuildingManager()->TryPlaceAtCoord(building, place, false)) {
    building->CompleteConstruction(true);
    return true;
  }
  combat->ReturnUnit(unit);
  return answer = "it can't stand there", false;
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
  Driver::AddStep("build", "a finished building on a free tile: build Farmland 3 -7", Build);
  Driver::AddStep("send", "more enemies, at the upper end of the board: send Elite1 3", Send);
  Driver::AddValue("Battle", Battle);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
