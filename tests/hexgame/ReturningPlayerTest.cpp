#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

// The menu as somebody sees it who has won twenty stages and spent his coins.
class ReturningPlayerTest : public testing::Test {
protected:
  void SetUp() override {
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
  static std::string TextOf(const char* path) {
    return engine::World::Find(path)->GetComponent<engine::Label>()->Text();
  }
  static bool IsGreeted() {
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
  EXPECT_EQ(TextOf("GuideSpeech(Clone)/Text"),
            "Welcome back! The horde has missed you.\nNew in stage 21: Raven");
  Open();
  EXPECT_FALSE(IsGreeted());

  application.Pause();
  application.LetTimePass(6 * 3600);
  application.Resume();
  application.StepFor(2, 1.0 / 30);
  EXPECT_TRUE(IsGreeted()) << "the game slept in the background";
}

TEST_F(ReturningPlayerTest, SeesHowFarTheNextChestIsAndWhatTheStagesBring) {
  Open();
  EXPECT_EQ(TextOf("Adventure/Container/Safe/Chest/Wins/Text"), "5 wins");
  const std::pair<const char*, bool> news[] = {
      {"Chapters/3/2", false}, {"Chapters/3/4", true}, {"Chapters/3/6", true}};
  for (const auto& [stage, isNew] : news) {
    EXPECT_EQ(engine::World::Find(std::string(stage) + "/News")->IsActive(), isNew) << stage;
  }
}

}  // namespace Tarnholm
