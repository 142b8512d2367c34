// What scripts can do and read in this game besides tapping: ./play game --do "player; wait 10m; print
// Progress"
#include <fmt/format.h>

#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Driving/SimplePlayer.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

namespace {

// Reads the first word as the currency and the last as the amount. If either can't be read, or
// there is no wallet yet, the step fails with a hint as its answer.
bool Give(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<CurrencyType> currency = engine::ParseEnum<CurrencyType>(words.front(), true);
  std::optional<int64_t> amount = engine::ParseInt64(words.back());
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!currency || !amount || !game || !game->Wallet())
    return answer = "of what, and how much? Essence 100", false;
  game->Wallet()->Add(*currency, *amount);
  return true;
}

// "2-5" is chapter 2, stage 5. A single number serves as both, so "3" means 3-3. Once the numbers
// are read, the game decides whether the move is possible and fills in the answer itself.
bool GoToStage(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> numbers = engine::Split(arguments, '-');
  std::optional<int> chapter = engine::ParseInt(numbers.front()), stage = engine::ParseInt(numbers.back());
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!chapter || !stage || !game) return answer = "which one? 2-5", false;
  return game->TryCheatMoveToChapterStage(*chapter, *stage, answer);
}

// The answer is JSON, with the word null while there is no game; the doubled braces stand for
// single ones in the format.
std::string Wallet() {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game || !game->Wallet()) return "null";
  auto get = [&](CurrencyType currency) { return game->Wallet()->Get(currency); };
  return fmt::format(R"({{"Essence": {}, "Gold": {}, "Gem": {}}})", get(CurrencyType::Essence),
                     get(CurrencyType::Gold), get(CurrencyType::Gem));
}

std::string Progress() {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game || !game->BattleManager()) return "null";
  // The quotes make it a JSON string, while Power below is a bare number.
  return fmt::format("\"{}\"", game->BattleManager()->GetProgress().ToString());
}

std::string Power() {
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  return game ? std::to_string(game->Power()) : "null";
}

// Exists for its initializer, which registers the steps and values during static initialization,
// so nobody has to call it. The driver must therefore accept them before main begins.
const bool added = [] {
  using engine::Driver;
  Driver::AddStep("give", "CURRENCY AMOUNT  such as Essence 100", Give);
  Driver::AddStep("stage", "CHAPTER-STAGE  goes there", GoToStage);
  Driver::AddStep("player", "crafts and improves by itself from now on",
                  [](std::string_view, std::string&) { return SimplePlayer::Begin() != nullptr; });
  Driver::AddValue("Wallet", Wallet);
  Driver::AddValue("Progress", Progress);
  Driver::AddValue("Power", Power);
  return true;
}();

}  // namespace

}  // namespace Quillora
