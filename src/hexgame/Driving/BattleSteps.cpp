// What scripts can do and read in a battle: ./play tarnholm scene_gameplay --do "wait 60; print Battle"
#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Driving/AutoPlayController.h"
#include "hexgame/Driving/HumanPlayer.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/PlayerTutorial.h"

namespace Tarnholm {

namespace {

// Prepares the player's progress for a stage. The stage before it is completed first, then the
// wanted one is selected: "stage 12" completes 11 and selects 12. On bad input the comma
// expression fills in the answer and then returns false.
bool SelectStage(std::string_view arguments, std::string& answer) {
  std::optional<int> stage = engine::ParseInt(arguments);
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!stage || !player) return answer = "which one? 12", false;
  player->Setup();
  player->Profile()->CompleteStage(*stage - 1);
  player->Profile()->SelectStage(*stage);
  // The menu's lessons come with stages 3 and 4.
  if (*stage > 3) player->Tutorial()->SetTroopsComplete(true);
  // Stage 4 sets just the flag for troops, stage 5 and later set both.
  if (*stage > 4) player->Tutorial()->SetSkillTreeComplete(true);
  return true;
}

// Both kinds of player share this step. The component sits on the battle's own object and is
// reused by later calls. Anything but "off" switches it on, also no argument at all. Switching one
// kind on leaves the other as it was, so both can be enabled together.
template <class Player>
bool LetPlay(std::string_view arguments, std::string& answer) {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return answer = "there is no battle", false;
  battle->Owner()->GetOrAddComponent<Player>()->SetEnabled(arguments != "off");
  return true;
}

// Only the exact word "lost" loses; any other argument, or none, wins.
bool EndBattle(std::string_view arguments, std::string& answer) {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle || !battle->StageManager()) return answer = "there is no battle", false;
  battle->StageManager()->EndStage(arguments != "lost");
  return true;
}

// Needs the player's data but no battle, so it also works between battles.
bool Spend(std::string_view, std::string& answer) {
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Coin()) return answer = "there is no player", false;
  HumanPlayer::SpendCoins();
  return true;
}

// Answers with JSON, and with a JSON null while there is no battle to read. The doubled braces in
// the format are literal ones for fmt.
std::string Battle() {
  GamePlayManager* battle = GamePlayManager::Instance();
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!battle || !battle->StageManager() || !combat) return "null";
  auto count = [&](const char* team) { return combat->GetUnitsByTeam(team).size(); };
  return fmt::format(
      R"({{"Stage": {}, "Gold": {}, "PerkLevel": {}, "Ended": {}, "Won": {}, "Blue": {}, "Red": {}}})",
      battle->CurrentStageId(), battle->Gold(), battle->BuffManager()->Level(),
      battle->StageManager()->IsEnded(), battle->StageManager()->IsWon(), count("Blue"), count("Red"));
}

// The initialiser runs when the program starts, so the steps exist without anybody calling for
// them. Driver must therefore accept them before main, whatever the order in which the globals of
// other source files are set up.
const bool registered = [] {
  using engine::Driver;
  Driver::AddStep("stage",
                  "what the next battle plays, all before it being won: stage 12; scene scene_gameplay",
                  SelectStage);
  Driver::AddStep("autoplay", "on or off: a simple bot plays the battle", LetPlay<AutoPlayController>);
  Driver::AddStep("player", "on or off: the battle is played as most people do", LetPlay<HumanPlayer>);
  Driver::AddStep("end", "won or lost: the battle is over", EndBattle);
  Driver::AddStep("spend", "all coins, on troops' levels and skills", Spend);
  Driver::AddValue("Battle", Battle);
  return true;
}();

}  // namespace

}  // namespace Tarnholm
