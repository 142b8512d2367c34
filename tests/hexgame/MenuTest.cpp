#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/PlayerSkillTree.h"
#include "hexgame/PlayerData/PlayerTroops.h"
#include "hexgame/PlayerData/PlayerTutorial.h"
#include "hexgame/PlayerData/TholmCurrency.h"

namespace Tarnholm {

using namespace engine;
using Orvo::UI::UIManager;

// The game's first scene, without pictures. It may log no error.
class MenuTest : public testing::Test {
protected:
  // As it is after so many won stages, with the lessons learnt and what has opened told.
  void Begin(int wonStages) {
    errors = Log::ErrorCount();
    application.LoadScene("scene_main");
    Play(0.1);
    if (wonStages == 0) return;
    Player().Profile()->CompleteStage(wonStages);
    Player().Tutorial()->SetTroopsComplete(true);
    Player().Tutorial()->SetSkillTreeComplete(true);
    application.LoadScene("scene_main");
    Play(1);
  }
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errors); }
  void Play(double seconds) { application.StepFor(seconds, 1.0 / 60); }
  void Tap(std::string_view place) {
    EXPECT_TRUE(driver.Tap(place)) << place;
    Play(0.7);
  }
  static PlayerDataManager& Player() { return *PlayerDataManager::Instance(); }
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    return found ? found->GetComponent<Label>()->Text() : "none";
  }
  static bool IsOpen(const char* popup) { return UIManager::GetVisiblePopup(popup) != nullptr; }

  Application application{{.Game = "hexgame", .Headless = true, .Draws = false}};
  Driver driver{application};
  int errors = 0;
};

TEST_F(MenuTest, ANewPlayerIsInHisFirstBattleWithoutATap) {
  Begin(0);
  Play(4);
  EXPECT_EQ(Scenes::ActiveName(), "scene_gameplay");
}

TEST_F(MenuTest, TwoPressesAreOneBattle) {
  Begin(6);
  EXPECT_EQ(TextOf("Adventure/Container/Safe/Ribbon/Text").substr(0, 2), "7.");
  auto* adventure = dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"));
  adventure->OnBtnStartClick();
  adventure->OnBtnStartClick();
  Play(4);
  EXPECT_EQ(Scenes::ActiveName(), "scene_gameplay");
  EXPECT_TRUE(IsOpen("GamePlay")) << "the way out of the menu must not close the battle's screen";
}

TEST_F(MenuTest, OnlyStagesThatMayBePlayedHaveAButton) {
  Begin(6);
  const std::string play = "StageInfo/Container/Panel/BtnPlay";
  const std::pair<const char*, bool> cases[] = {{"1", false}, {"3", true}, {"7", true}, {"9", false}};
  for (auto [stage, mayPlay] : cases) {
    Tap(std::string("Chapters/1/") + stage);
    EXPECT_EQ(World::Find(play)->IsActive(), mayPlay) << stage;
    UIManager::GetVisiblePopup("StageInfo")->Hide(true);
  }
}

TEST_F(MenuTest, CoinsBuyLevelsAndSkillsOnceEach) {
  Begin(8);
  Player().Coin()->Add(40, "test");
  Tap("Tabs/Troops");
  Tap("Troops/Container/Safe/Upgrade/BtnGold");
  EXPECT_EQ(Player().Troops()->GetTroopLevel(TroopId::Soldier), 2);
  EXPECT_EQ(Player().Coin()->Value(), 13);
  driver.Tap("Troops/Container/Safe/Upgrade/BtnGold");
  EXPECT_EQ(Player().Coin()->Value(), 13) << "too dear";
  Tap("Tabs/Skills");
  Tap("SkillTree/Container/Safe/Next/Button/BtnGold");
  driver.Tap("SkillTree/Container/Safe/Next/Button/BtnGold");
  EXPECT_EQ(Player().SkillTree()->GetUnlockedSkillNumber(), 1);
  EXPECT_EQ(Player().Coin()->Value(), 0);
}

}  // namespace Tarnholm
