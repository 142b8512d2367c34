// What scripts can do and read in a battle: ./play tarnholm scene_gameplay --do "wait 60; print Battle"
//
// What scripts can do on any board besides tapping: ./play tarnholm board --do "build Farmland 2 3 -5"

#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"
#include "hextools/Board/BoardSandbox.h"
#include "hextools/Players/AutoPlayController.h"
#include "hextools/Players/HumanPlayer.h"

namespace Tarnholm {

namespace {

// Serves two kinds of scene: a sandbox shows the stage at once, while otherwise the player's
// progress is changed for the next battle. The sandbox is asked first, so there the progress stays
// untouched.
bool SelectStage(std::string_view arguments, std::string& answer) {
  std::optional<int> stage = engine::ParseInt(arguments);
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!stage) return engine::Refuse(answer, "which one? 12");
  if (auto* sandbox = engine::World::FindFirst<BoardSandbox>()) {
    sandbox->Show(std::string(arguments));
    return true;
  }
  if (!player) return engine::Refuse(answer, "there is no player in this scene");
  player->Setup();
  // Stage 12 marks 11 as completed and then selects 12.
  player->Profile()->CompleteStage(*stage - 1);
  player->Profile()->SelectStage(*stage);
  // The menu's lessons come with stages 3 and 4.
  if (*stage > 3) player->Tutorial()->SetTroopsComplete(true);
  // Stage 4 therefore ends only the troops' lesson, and stage 5 or later ends both.
  if (*stage > 4) player->Tutorial()->SetSkillTreeComplete(true);
  return true;
}

// Turns one kind of player on or off as a component of the battle's own object. Only the word off
// disables it; other text, or none, enables it. The two kinds are separate components, so starting
// one does not stop the other.
template <class Player>
bool LetPlay(std::string_view arguments, std::string& answer) {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return engine::Refuse(answer, "there is no battle");
  battle->Owner()->GetOrAddComponent<Player>()->SetEnabled(arguments != "off");
  return true;
}

bool EndBattle(std::string_view arguments, std::string& answer) {
  StageManager* stage = StageManager::InBattle();
  if (!stage) return engine::Refuse(answer, "there is no battle");
  // Only the word lost counts as a defeat; everything else ends the stage as won.
  stage->EndStage(arguments != "lost");
  return true;
}

bool Spend(std::string_view, std::string& answer) {
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Coin()) return engine::Refuse(answer, "there is no player");
  HumanPlayer::SpendCoins();
  return true;
}

// Answers JSON text that scripts can read, or null outside a battle. It relies on a stage in
// battle having its GamePlayManager as well.
std::string Battle() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const StageManager* stage = StageManager::InBattle();
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!stage || !combat) return "null";
  auto count = [&](const char* team) { return combat->GetUnitsByTeam(team).size(); };
  // Doubled braces come out as single ones in fmt, and its bools print as true and false, which
  // JSON takes without quotes.
  return fmt::format(
      R"({{"Stage": {}, "Gold": {}, "PerkLevel": {}, "Ended": {}, "Won": {}, "Blue": {}, "Red": {}}})",
      battle->CurrentStageId(), battle->Gold(), battle->BuffManager()->Level(), stage->IsEnded(),
      stage->IsWon(), count("Blue"), count("Red"));
}

// The constant exists for its initialiser, which registers the steps as the program starts; its
// value is not read.
const bool hasBattleSteps = [] {
  using engine::Driver;
  Driver::AddStep("stage",
                  "what the next battle plays, all before it being won, or what the board shows: "
                  "stage 12; scene scene_gameplay",
                  SelectStage);
  Driver::AddStep("autoplay", "on or off: a simple bot plays the battle", LetPlay<AutoPlayController>);
  Driver::AddStep("player", "on or off: the battle is played as most people do", LetPlay<HumanPlayer>);
  Driver::AddStep("end", "won or lost: the battle is over", EndBattle);
  Driver::AddStep("spend", "all coins, on troops' levels and skills", Spend);
  Driver::AddValue("Battle", Battle);
  return true;
}();

}  // namespace

namespace {

// Both numbers must parse, or there is no place at all; whether the board has such a tile is left
// to the caller.
std::optional<HexCoord> ReadPlace(std::string_view q, std::string_view r) {
  std::optional<int> column = engine::ParseInt(q), row = engine::ParseInt(r);
  return column && row ? std::optional(HexCoord{*column, *row}) : std::nullopt;
}

// A script's first step comes before the scene has laid its board out.
bool WaitForBoard() {
  // Placing needs the board and building needs its table, so both are waited for. If the wait
  // fails, the callers refuse the step.
  return engine::Driver(*engine::Application::Current())
      .WaitUntil([] { return BuildingManager::InBattle() && ConfigManager::Building->HasData(); }, 1);
}

// Reads id, star, column and row in this order: Farmland 2 3 -5 is a Farmland of star 2 at column
// 3, row -5. Every part depends on the one before, so any mistake ends in the same refusal.
bool Build(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  auto id = engine::ParseEnum<BuildingId>(words[0], true);
  std::optional<int> star = words.size() == 4 ? engine::ParseInt(words[1]) : std::nullopt;
  std::optional<HexCoord> place = star ? ReadPlace(words[2], words[3]) : std::nullopt;
  BuildingController* building =
      id && place && WaitForBoard() ? BuildingManager::CreateBuilding(*id, *star) : nullptr;
  if (!building) return engine::Refuse(answer, "which one, at which star, on which tile? Farmland 2 3 -5");
  if (BuildingManager::InBattle()->TryPlaceAtCoord(building, *place, true)) {
    // Ends the construction straight away, so the script's next step finds the building finished.
    building->CompleteConstruction(true);
    return true;
  }
  // The building was made before its tile was tried, so it has to go again when there is no room.
  building->Unit()->Delete();
  return engine::Refuse(answer, "there is no room on that tile");
}

// Takes a unit's name, column and row. The unit is put on its tile and given its figures before
// Play starts it.
bool Send(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<HexCoord> place = words.size() == 3 ? ReadPlace(words[1], words[2]) : std::nullopt;
  TD::TDObjectManager* units = TD::TDObjectManager::Instance();
  TD::Unit* unit = units && place && WaitForBoard() ? units->CreateUnit(words[0]) : nullptr;
  if (!unit) return engine::Refuse(answer, "whom, and to which tile? Normal1 2 -2");
  unit->Owner()->SetPosition(BuildingManager::InBattle()->GridBehaviour()->Layout()->HexToWorld(*place));
  // A unit may carry either controller or neither. An enemy gets its plain stats, with both
  // factors at 1.
  if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
  if (auto* troop = unit->GetComponent<TroopController>()) {
    // A troop whose name is no TroopId is still set up, as None.
    troop->Setup(engine::ParseEnum<TroopId>(words[0]).value_or(TroopId::None), 1, {}, {});
  }
  unit->Play();
  return true;
}

bool GiveGold(std::string_view arguments, std::string& answer) {
  std::optional<int> amount = engine::ParseInt(arguments);
  // Unlike the other two board steps this one does not wait: before the board is there, it
  // refuses.
  if (!amount || !BuildingManager::InBattle())
    return engine::Refuse(answer, "how much, and in which battle?");
  GamePlayManager::Instance()->AddGold(*amount);
  return true;
}

const bool hasBoardSteps = [] {
  using engine::Driver;
  Driver::AddStep("build", "a building at some star on a tile: build Farmland 2 3 -5", Build);
  Driver::AddStep("send", "a fighter to a tile: send Normal1 2 -2", Send);
  Driver::AddStep("gold", "for the battle: gold 100", GiveGold);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
