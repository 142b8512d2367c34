/*
 * Runs the real menu scene without a window and reads its labels to check what a player is told on
 * coming back. SetUp makes the player's progress; the tests then change it, let hours pass and
 * open the menu again, since the greeting is made when the scene opens or the application resumes.
 * Texts depend on the game's own tables, so a change of prices or stages can change what is
 * expected here.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"

namespace Tarnholm {

// The menu as somebody sees it who has won twenty stages and spent his coins.
class ReturningPlayerTest : public testing::Test {
protected:
  void SetUp() override {
    // Opened before the player is fetched, as Instance() may be null until a scene has loaded.
    Open();
    PlayerDataManager& player = *PlayerDataManager::Instance();
    player.Profile()->CompleteStage(20);
    player.Troops()->SetTroopLevel(TroopId::Soldier, 12);
    player.Tutorial()->SetTroopsComplete(true);
    player.Tutorial()->SetSkillTreeComplete(true);
  }
  void Open() {
    application.LoadScene("scene_main");
    application.StepFor(2, 1.0 / 30);
  }
  // The path has to lead to an object with a Label.
  static std::string TextOf(const char* path) {
    return engine::World::Find(path)->GetComponent<engine::Label>()->Text();
  }
  static bool IsGreeted() {
    // The speech is an instance made while the menu runs, so it may be missing altogether; that
    // counts as no greeting.
    const engine::SceneObject* speech = engine::World::Find("GuideSpeech(Clone)");
    return speech && speech->IsActive();
  }

  engine::Application application{{.Game = "hexgame", .Headless = true, .Draws = false}};
};

TEST_F(ReturningPlayerTest, IsGreetedAfterHours) {
  Open();
  EXPECT_FALSE(IsGreeted());
  application.LetTimePass(2 * 3600);
  Open();
  EXPECT_FALSE(IsGreeted()) << "that is no absence";
  application.LetTimePass(6 * 3600);
  Open();
  EXPECT_TRUE(IsGreeted());
  // Compares the 43 characters of the expected sentence, because a second line may follow it.
  EXPECT_EQ(TextOf("GuideSpeech(Clone)/Text").substr(0, 43), "Welcome back! One more win buys an upgrade.");
  // Opening the menu again without time passing must not repeat the greeting.
  Open();
  EXPECT_FALSE(IsGreeted());

  application.Pause();
  application.LetTimePass(6 * 3600);
  application.Resume();
  application.StepFor(2, 1.0 / 30);
  EXPECT_TRUE(IsGreeted()) << "the game slept in the background";
}

TEST_F(ReturningPlayerTest, HearsWhatHeCanDoAndWhatHisNextWinBrings) {
  PlayerDataManager& player = *PlayerDataManager::Instance();
  std::string promise;
  // Returns the first line and leaves the rest in promise. Without a line break, find gives npos,
  // npos + 1 wraps to 0, and both hold the whole text.
  const auto greeting = [&] {
    application.LetTimePass(6 * 3600);
    Open();
    const std::string text = TextOf("GuideSpeech(Clone)/Text");
    promise = text.substr(text.find('\n') + 1);
    return text.substr(0, text.find('\n'));
  };
  Open();
  player.Coin()->Add(500, "");
  EXPECT_EQ(greeting(), "Welcome back! You can upgrade your troops.");
  // An empty purse rules out the advice to upgrade, so the next chest gets its turn.
  player.Coin()->Subtract(player.Coin()->Value(), "");
  player.Profile()->CompleteStage(24);
  EXPECT_EQ(greeting(), "Welcome back! Win stage 25 to open a chest!");
  player.Profile()->CompleteStage(ConfigStage::MaxStage);
  Open();  // and meets all troops
  // Top levels for the troops and, below, all skill nodes leave nothing to recommend but playing.
  for (const TroopData& troop : player.Troops()->GetAllTroopData()) {
    player.Troops()->SetTroopLevel(troop.Id, ConfigManager::TroopLevel->Records().Count());
  }
  player.SkillTree()->SetUnlockedSkillNumber(ConfigManager::SkillTreeUnlock->Records().Count());
  EXPECT_EQ(greeting(), "Welcome back! Your troops are ready!");
  PayStage(ConfigStage::MaxStage, 0, true);
  // The purse was empty before PayStage, so it now holds exactly what the win has paid, and the
  // promise made beforehand must name that sum.
  EXPECT_EQ(promise, fmt::format("Rest has filled your streak: {} coins for a win!", player.Coin()->Value()));
}

TEST_F(ReturningPlayerTest, HearsOfNewTroopsUntilHeHasUpgradedThem) {
  PlayerDataManager& player = *PlayerDataManager::Instance();
  // Takes the stage from the table and completes the one before it, so the stage that brings the
  // troop is next.
  player.Profile()->CompleteStage(ConfigManager::TroopUnlock->GetTroopUnlock(TroopId::Cavalry)->Stage - 1);
  Open();
  EXPECT_EQ(TextOf("GuideSpeech(Clone)/Text"), "Knights join you, at level 1.\nUpgrade them in Troops!");
  player.Troops()->SetTroopLevel(TroopId::Cavalry, 2);
  // No time has passed in this test: the news of a troop needs no absence, and ends once its level
  // is above 1.
  Open();
  EXPECT_FALSE(IsGreeted());
}

TEST_F(ReturningPlayerTest, SeesHowFarTheNextChestIsAndWhatTheStagesBring) {
  Open();
  // SetUp has completed stage 20, and the next chest is at 25.
  EXPECT_EQ(TextOf("Adventure/Container/Safe/Chest/Wins/Text"), "Stage 25");
  const std::pair<const char*, bool> news[] = {
      {"Chapters/3/2", false}, {"Chapters/3/4", true}, {"Chapters/3/6", true}};
  for (const auto& [stage, isNew] : news) {
    EXPECT_EQ(engine::World::Find(std::string(stage) + "/News")->IsActive(), isNew) << stage;
  }
}

}  // namespace Tarnholm
