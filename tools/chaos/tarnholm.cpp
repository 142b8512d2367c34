/*
 * Connects the Tarnholm game to RunChaos. Begin puts a HumanPlayer on the battle's owner if there
 * is a battle, Play randomly ends stages, earns, spends and completes lessons, and Shown reads
 * back the player data that these change. The singletons are fetched at each call, and the battle
 * may be null.
 */
#include "Chaos.h"
#include "engine/base/Random.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hextools/Players/HumanPlayer.h"

using namespace Tarnholm;

namespace {

// The order must match the names in main, of which the first two are amounts. Troops are the sum
// of their levels; lessons are 1 for troops, 2 for the skill tree and 3 for both.
std::vector<int64_t> Shown() {
  const PlayerDataManager& player = *PlayerDataManager::Instance();
  int64_t levels = 0;
  for (const TroopData& troop : player.Troops()->GetAllTroopData()) levels += troop.Level;
  return {static_cast<int64_t>(player.Coin()->Value()),
          static_cast<int64_t>(player.Gem()->Value()),
          player.Profile()->GetCompletedStage(),
          levels,
          player.SkillTree()->GetUnlockedSkillNumber(),
          player.Tutorial()->IsCompleteTroops() + 2 * player.Tutorial()->IsCompleteSkillTree()};
}

void Begin() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->Owner()->AddComponent<HumanPlayer>();
}

void Play() {
  PlayerDataManager& player = *PlayerDataManager::Instance();
  if (auto* greeting = Orvo::UI::UIManager::GetVisiblePopup("BattleReturn")) greeting->OnCloseClick();
  auto now = [](int oneOf) { return engine::Random::Range(0, oneOf) == 0; };
  // None in the menu, which tells of one that can't go on.
  const GamePlayManager* battle = GamePlayManager::Instance();
  // The null test must stay first, and a stage that has already ended isn't ended again.
  if (battle && now(20) && !battle->StageManager()->IsEnded()) battle->StageManager()->EndStage(now(2));
  if (now(5)) player.Coin()->Add(engine::Random::Range(1, 200), "");
  if (now(10)) player.Gem()->Add(engine::Random::Range(1, 20), "");
  if (now(10)) HumanPlayer::SpendCoins();
  // Goes one beyond the stage completed so far, so the number moves on in single steps.
  if (now(40)) player.Profile()->CompleteStage(player.Profile()->GetCompletedStage() + 1);
  if (now(40)) player.Tutorial()->SetTroopsComplete(true);
  if (now(40)) player.Tutorial()->SetSkillTreeComplete(true);
}

}  // namespace

int main(int argc, char** argv) {
  return RunChaos(argc, argv,
                  {"hexgame",
                   "scene_gameplay",
                   Begin,
                   Play,
                   Shown,
                   {"coins", "gems", "stage", "troops", "skills", "lessons"},
                   2});
}
