// What scripts can do on any board besides tapping: ./play tarnholm board --do "build Farmland 2 3 -5"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Units/EnemyController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

namespace {

// Null without a battle; the steps below test it before they use the board.
BuildingManager* Board() {
  GamePlayManager* battle = GamePlayManager::Instance();
  return battle ? battle->BuildingManager() : nullptr;
}

// Tests whether both numbers could be read, not their values, so 0 is a valid coordinate.
std::optional<HexCoord> ReadPlace(std::string_view q, std::string_view r) {
  std::optional<int> column = engine::ParseInt(q), row = engine::ParseInt(r);
  return column && row ? std::optional(HexCoord{*column, *row}) : std::nullopt;
}

// Takes four words: "Farmland 2 3 -5" is star 2 at Q=3, R=-5. Each later value is read only if the
// earlier ones are there, so a place implies a star and the words it is read from.
bool Build(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  auto id = engine::ParseEnum<BuildingId>(words[0], true);
  std::optional<int> star = words.size() == 4 ? engine::ParseInt(words[1]) : std::nullopt;
  std::optional<HexCoord> place = star ? ReadPlace(words[2], words[3]) : std::nullopt;
  BuildingController* building =
      Board() && id && place ? BuildingManager::CreateBuilding(*id, *star) : nullptr;
  if (!building) return answer = "which one, at which star, on which tile? Farmland 2 3 -5", false;
  if (Board()->TryPlaceAtCoord(building, *place, true)) {
    building->CompleteConstruction(true);
    return true;
  }
  // The building was created before its place was tried, so after a refusal its unit has to go
  // again, or it would stay behind without a tile.
  building->Unit()->Delete();
  return answer = "there is no room on that tile", false;
}

// Takes a name and a tile. The unit is created last in the chain of conditions, so bad arguments
// leave none behind. The tile is turned into a position without asking whether the board has it or
// whether it is occupied.
bool Send(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<HexCoord> place = words.size() == 3 ? ReadPlace(words[1], words[2]) : std::nullopt;
  TD::TDObjectManager* units = TD::TDObjectManager::Instance();
  TD::Unit* unit = Board() && units && place ? units->CreateUnit(words[0]) : nullptr;
  if (!unit) return answer = "whom, and to which tile? Normal1 2 -2", false;
  unit->Owner()->SetPosition(Board()->GridBehaviour()->Layout()->HexToWorld(*place));
  // A unit gets its stats according to the controller it carries, and both cases come before Play,
  // so that it does not start without them.
  if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
  if (auto* troop = unit->GetComponent<TroopController>()) {
    troop->Setup(engine::ParseEnum<TroopId>(words[0]).value_or(TroopId::None), 1, {}, {});
  }
  unit->Play();
  return true;
}

// The test of Board() also covers the battle itself, which is why Instance() can be followed
// unchecked below. The amount is passed on as read, 0 included.
bool GiveGold(std::string_view arguments, std::string& answer) {
  std::optional<int> amount = engine::ParseInt(arguments);
  if (!amount || !Board()) return answer = "how much, and in which battle?", false;
  GamePlayManager::Instance()->AddGold(*amount);
  return true;
}

// Adds the steps while the program starts, before main; the bool exists just to have an
// initialiser that runs.
const bool added = [] {
  using engine::Driver;
  Driver::AddStep("build", "a building at some star on a tile: build Farmland 2 3 -5", Build);
  Driver::AddStep("send", "a fighter to a tile: send Normal1 2 -2", Send);
  Driver::AddStep("gold", "for the battle: gold 100", GiveGold);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
