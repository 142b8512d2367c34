/*
 * Connects the Quillora game to RunChaos through three callbacks. Begin sets up the runtime and
 * starts the simple player, Play adds random earnings, eggs and jumps to other stages on top of
 * what that player does, and Shown turns the state into a list of numbers. They share no state of
 * their own but go through the game's singletons, fetched anew at each call.
 */
#include "Chaos.h"
#include "engine/base/Random.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

using namespace Quillora;

namespace {

// A remainder of 123456 at level 7 gives 123456007, so a change of either shows, as long as levels
// stay below 1000. An empty slot gives 0.
int64_t Tell(const std::shared_ptr<VelmoraItem>& spell) {
  return spell ? static_cast<int64_t>(std::hash<std::string>()(spell->SpellId) % 1'000'000) * 1000 +
                     spell->Level
               : 0;
}

// The order must match the names in main, where the 3 covers gold, gems and essence. Chapter 3,
// stage 7 becomes 3007.
std::vector<int64_t> Shown() {
  const VelmoraPrototypeGame& game = *VelmoraPrototypeGame::Instance();
  VelmoraPlayerDataManager& saved = *VelmoraPlayerDataManager::Instance();
  const VelmoraProfileModel& profile = saved.Profile()->Model();
  std::vector<int64_t> shown{game.Wallet()->Get(CurrencyType::Gold),
                             game.Wallet()->Get(CurrencyType::Gem),
                             game.Wallet()->Get(CurrencyType::Essence),
                             game.Inventory()->TotalCraftCount(),
                             profile.LastChapter * 1000 + profile.LastStage,
                             profile.HighestChapter * 1000 + profile.HighestStage,
                             game.Probability()->CurrentLevel(),
                             static_cast<int64_t>(saved.Pet()->Model().PetsOwned.size()),
                             static_cast<int64_t>(saved.Pet()->Model().OwnedEggs.size())};
  for (const auto& spell : saved.Spell()->Model().Slots) shown.push_back(Tell(spell));
  return shown;
}

void Begin() {
  VelmoraPrototypeGame::Instance()->InitializeRuntime();
  SimplePlayer::Begin(0.3f);
}

void Play() {
  VelmoraPrototypeGame& game = *VelmoraPrototypeGame::Instance();
  auto now = [](int oneOf) { return engine::Random::Range(0, oneOf) == 0; };
  if (now(4)) game.Wallet()->Add(CurrencyType::Gold, engine::Random::Range(1, 1000));
  if (now(8)) game.Wallet()->Add(CurrencyType::Essence, engine::Random::Range(1, 50));
  if (now(10)) game.Wallet()->Add(CurrencyType::Gem, engine::Random::Range(1, 20));
  if (now(20)) VelmoraPlayerDataManager::Instance()->Pet()->AddEggs({{.Id = "egg_rare"}});
  // The text in answer is dropped; a refused move simply leaves the battle where it is.
  if (std::string answer; now(20))
    game.TryCheatMoveToChapterStage(engine::Random::Range(1, 35), engine::Random::Range(1, 9), answer);
}

}  // namespace

int main(int argc, char** argv) {
  return RunChaos(argc, argv,
                  {"game",
                   "game",
                   Begin,
                   Play,
                   Shown,
                   {"gold", "gems", "essence", "crafts", "battle", "furthest battle", "book", "pets", "eggs",
                    "spell 1", "spell 2", "spell 3", "spell 4", "spell 5", "spell 6", "spell 7", "spell 8"},
                   3});
}
