/*
 * Runs the game from its first scene without drawing and checks the menu: the map, the tabs,
 * lessons, purchases and rewards, and the way into a battle and back. Begin sets the player's
 * progress and loads the scene again so that the menu is built from it; the tests then tap through
 * the driver or call the popups directly and let time pass with Play. Several tests load the scene
 * again or kill the game to see what was kept. TearDown compares the number of logged errors with
 * the one that the test noted at its start.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Menu/TabBarGlobalManager.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/UIPerks.h"
#include "hexgame/UI/UIRewardPopup.h"
#include "ui/ScreenCheck.h"

namespace Tarnholm {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;

// The game's first scene, without pictures. It may log no error.
class MenuTest : public testing::Test {
protected:
  // As it is after so many won stages, with the lessons learnt and what has opened told.
  void Begin(int wonStages) {
    errors = Log::ErrorCount();
    application.LoadScene("scene_main");
    Play(0.1);
    // With no stage won the lessons stay open, so the player is led on as a new one.
    if (wonStages == 0) return;
    Player().Profile()->CompleteStage(wonStages);
    Player().Tutorial()->SetTroopsComplete(true);
    Player().Tutorial()->SetSkillTreeComplete(true);
    // The menu from the first load still shows the old progress, so it is built a second time.
    application.LoadScene("scene_main");
    Play(1);
  }
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errors); }
  void Play(double seconds) { application.StepFor(seconds, 1.0 / 60); }
  void Tap(std::string_view place) {
    // A tap that the driver can't make fails the test. Where a button may refuse, the tests call
    // the driver themselves.
    EXPECT_TRUE(driver.Tap(place)) << place;
    Play(0.7);
  }
  static PlayerDataManager& Player() { return *PlayerDataManager::Instance(); }
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    // A missing object gives "none" instead of a crash, but an object that is found must have a
    // Label.
    return found ? found->GetComponent<Label>()->Text() : "none";
  }
  static bool IsOpen(const char* popup) { return UIManager::GetVisiblePopup(popup) != nullptr; }
  static StageManager* Battle() { return StageManager::InBattle(); }
  void StartBattle() {
    // The Adventure popup must be the one that is open, because the result of the cast isn't
    // checked.
    dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"))->OnBtnStartClick();
    ASSERT_TRUE(driver.WaitUntil([] { return Battle() != nullptr; }, 5));
    Play(0.1);
  }

  // The driver keeps to this application, so the application has to be declared before it.
  Application application{{.Game = "hexgame", .Headless = true, .Draws = false}};
  Driver driver{application};
  int errors = 0;
};

TEST_F(MenuTest, ANewPlayerIsInHisFirstBattleWithoutATap) {
  Begin(0);
  Play(4);
  EXPECT_EQ(Scenes::ActiveName(), "scene_gameplay");
}

TEST_F(MenuTest, ASlowStartLeadsThereToo) {
  // Begin isn't used because it plays its first moments in short frames. Here even those take 0.3
  // seconds each, and so the error count for TearDown has to be taken by hand.
  errors = Log::ErrorCount();
  application.LoadScene("scene_main");
  application.StepFor(8, 0.3);
  EXPECT_EQ(Scenes::ActiveName(), "scene_gameplay");
}

TEST_F(MenuTest, TwoPressesAreOneBattle) {
  Begin(6);
  EXPECT_EQ(TextOf("Adventure/Container/Safe/Ribbon/Text").substr(0, 2), "7.");
  auto* adventure = dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"));
  adventure->OnBtnStartClick();
  // The second press comes before any frame has passed, while the first is still being carried
  // out.
  adventure->OnBtnStartClick();
  Play(4);
  EXPECT_EQ(Scenes::ActiveName(), "scene_gameplay");
  EXPECT_TRUE(IsOpen("GamePlay")) << "the way out of the menu must not close the battle's screen";
}

TEST_F(MenuTest, TheMapShowsTheNextStageInItsMiddle) {
  Begin(46);
  const SceneObject* view = World::Find("Saga/View");
  // Chapters have ten stages, so after 46 wins the next stage, 47, is number 7 of chapter 5. Both
  // heights are compared within the view, with one unit of tolerance.
  const float place = view->ToLocal(World::Find("Chapters/5/7")->Position()).y;
  EXPECT_NEAR(place, view->GetRect()->LocalRect().Center().y, 1);
}

TEST_F(MenuTest, AnIslandToComeSaysWhatIsNewThere) {
  Begin(8);
  const SceneObject* sign = World::Find("Chapters/2/Sign");
  ASSERT_TRUE(sign && sign->IsActive());
  const auto news = TholmUtils::GetNewsByStage();
  // The second island holds stages 11 to 20. Its sign must show one icon for each entry of news in
  // that range.
  const auto isThere = [](const auto& entry) { return entry.first > 10 && entry.first <= 20; };
  const auto icons = World::Find("Chapters/2/Sign/News")->Children();
  EXPECT_EQ(std::count_if(icons.begin(), icons.end(), [](const auto& icon) { return icon->IsActive(); }),
            std::count_if(news.begin(), news.end(), isThere));
  Begin(10);
  EXPECT_FALSE(World::Find("Chapters/2/Sign")->IsActive());
}

TEST_F(MenuTest, AfterTheLastStageTheMapSaysWhatIsLeftToWin) {
  Begin(99);
  EXPECT_TRUE(World::Find("Chapters/10/10/Glow")->IsActive());
  EXPECT_FALSE(World::Find("Content/Goals")->IsActive());
  Begin(100);
  EXPECT_FALSE(World::Find("Chapters/10/10/Glow")->IsActive()) << "it is won";
  ASSERT_TRUE(World::Find("Content/Goals")->IsActive());
  EXPECT_EQ(TextOf("Goals/Goals/Goal/Text"), "1/30");
  EXPECT_FALSE(World::Find("Goals/Goals/Goal/Crown")->IsActive());
  // Level 30 completes the goal that stood at 1/30. The player leaves the map and comes back
  // before the crown is looked for.
  Player().Troops()->SetTroopLevel(TroopId::Soldier, 30);
  Tap("Troops");
  Tap("Adventure");
  EXPECT_TRUE(World::Find("Goals/Goals/Goal/Crown")->IsActive());
}

TEST_F(MenuTest, ALessonAsksForNothingThatCantBeDoneOrIsDone) {
  // Three stages are won, so only coins, level and skills decide. Without coins no lesson comes,
  // since nothing could be bought. With 100 coins the troops come first, then the skills once the
  // soldier has level 2, and nothing once a skill is owned too.
  Begin(3);
  struct {
    double Coins;
    int Level, Skills;
    const char* Lesson;
  } const cases[] = {{0, 1, 0, ""},
                     {100, 1, 0, "Troop_TapMenu"},
                     {100, 2, 0, "Skill_TapMenu"},
                     {100, 2, 1, ""},
                     {0, 2, 0, ""}};
  for (const auto& [coins, level, skills, lesson] : cases) {
    Player().Tutorial()->SetTroopsComplete(false);
    Player().Tutorial()->SetSkillTreeComplete(false);
    // Taking away what is there and then adding gives the exact amount, whatever the case before
    // has left.
    Player().Coin()->Subtract(Player().Coin()->Value(), "");
    Player().Coin()->Add(coins, "");
    Player().Troops()->SetTroopLevel(TroopId::Soldier, level);
    Player().SkillTree()->SetUnlockedSkillNumber(skills);
    // The lessons were just set back to open, and the freshly loaded menu then has to choose one
    // or none.
    application.LoadScene("scene_main");
    Play(2);
    const auto* step = Sorvani::Tutorial::TutorialManager::Instance()->CurrentStep();
    EXPECT_EQ(step ? step->Step() : "", lesson) << coins << " coins, level " << level;
  }
}

TEST_F(MenuTest, OnlyStagesThatMayBePlayedHaveAButton) {
  Begin(6);
  const std::string play = "StageInfo/Container/Panel/BtnPlay";
  const std::pair<const char*, bool> cases[] = {{"1", true}, {"3", true}, {"7", true}, {"9", false}};
  for (auto [stage, mayPlay] : cases) {
    Tap(std::string("Chapters/1/") + stage);
    EXPECT_EQ(World::Find(play)->IsActive(), mayPlay) << stage;
    // The window is closed at once, or it would lie over the map when the next stage is tapped.
    UIManager::GetVisiblePopup("StageInfo")->Hide(true);
  }
}

TEST_F(MenuTest, MessagesCoverNeitherNumbersNorButtons) {
  Begin(20);
  for (const char* screen : {"Tabs/Adventure", "Tabs/Troops", "Tabs/Skills", "Chapters/3/1"}) {
    SCOPED_TRACE(screen);
    // The stage is on the map, so the Adventure tab has to be open before it can be tapped.
    if (screen[0] == 'C') Tap("Tabs/Adventure");
    Tap(screen);
    UIManager::Tell({.Text = "Welcome back! One more win buys an upgrade.\nNew enemy in stage 21: Raven",
                     .IsSpeech = true});
    UIManager::Tell({.Text = "A new skill is waiting in the Skill Tree!"});
    EXPECT_EQ(Orvo::UI::ScreenCheck::FindSmallTexts(), "");
    // Counts what was shown in the 80 looks over eight seconds. Without a lower limit the test
    // would also pass if no message ever appeared.
    size_t shown = 0;
    for (int i = 0; i < 80; ++i) {
      Play(0.1);
      EXPECT_EQ(Orvo::UI::ScreenCheck::FindCovered(), "");
      shown += Orvo::UI::ScreenCheck::Shown().size();
    }
    EXPECT_GT(shown, 55u);
  }
}

TEST_F(MenuTest, HoweverQuicklyTabsChangeOneScreenStays) {
  Begin(8);
  const char* screens[] = {"Adventure", "Troops", "SkillTree"};
  RandomGenerator random(5);
  for (int i = 0; i < 200 && !HasFailure(); ++i) {
    int tab = 0;
    std::string story;
    for (int tap = 0; tap < 4; ++tap) {
      tab = random.Range(0, 3);
      // Up to 19 frames lie between two changes, so a new one often comes while the last is still
      // moving. Zero frames means two changes in the same frame.
      const int frames = random.Range(0, 20);
      story += fmt::format("{}, {} frames, ", screens[tab], frames);
      UITholmGlobal::Instance()->MainMenu()->OnTabChange(static_cast<TabBarState>(tab));
      Play(frames / 60.0);
    }
    Play(0.8);
    // Only the screen of the last change may be open, and the story in the failure text tells how
    // to get there again.
    for (int j = 0; j < 3; ++j) EXPECT_EQ(IsOpen(screens[j]), j == tab) << screens[j] << " after " << story;
  }
  Tap("Tabs/Troops");
  EXPECT_TRUE(driver.Run("key Escape; wait 1"));
  EXPECT_TRUE(IsOpen("Adventure") && !IsOpen("Troops"));
}

TEST_F(MenuTest, CoinsBuyLevelsAndSkillsOnceEach) {
  Begin(8);
  Player().Coin()->Add(40, "test");
  Tap("Tabs/Troops");
  Tap("Troops/Container/Safe/Upgrade/BtnGold");
  EXPECT_EQ(Player().Troops()->GetTroopLevel(TroopId::Soldier), 2);
  EXPECT_EQ(Player().Coin()->Value(), 13);
  // The driver is called directly because the button may refuse this tap, which Tap would report
  // as a failure. The 13 coins that are left must not change; the first skill then costs exactly
  // these.
  driver.Tap("Troops/Container/Safe/Upgrade/BtnGold");
  EXPECT_EQ(Player().Coin()->Value(), 13) << "too dear";
  Tap("Tabs/Skills");
  Tap("SkillTree/Container/Safe/Next/Button/BtnGold");
  driver.Tap("SkillTree/Container/Safe/Next/Button/BtnGold");
  EXPECT_EQ(Player().SkillTree()->GetUnlockedSkillNumber(), 1);
  EXPECT_EQ(Player().Coin()->Value(), 0);
}

TEST_F(MenuTest, TheFirstWinOfAStageBringsItsReward) {
  Begin(14);
  StartBattle();
  Battle()->EndStage(true);
  Play(1);
  Tap("BtnContinue");
  Play(3);
  ASSERT_TRUE(IsOpen("Reward"));
  auto tiles = UIManager::GetVisiblePopup("Reward")->Owner()->GetComponentsInChildren<UITholmItem>();
  ASSERT_EQ(tiles.size(), 2u) << "coins and gems";
  EXPECT_EQ(tiles[1]->Owner()->Find("Normal/Amount")->GetComponent<Label>()->Text(), "5");
  EXPECT_EQ(Player().Gem()->Value(), 5);
  // Loading the menu again must not bring the reward back, as it has been shown once.
  application.LoadScene("scene_main");
  Play(1);
  EXPECT_FALSE(IsOpen("Reward")) << "it was told already";
}

TEST_F(MenuTest, AChestIsShownAlsoIfTheGameEndedBeforeTheMap) {
  Begin(14);
  StartBattle();
  Battle()->EndStage(true);
  Play(1);
  // The game dies after the win but before the player has pressed on. The next start still has to
  // show the chest, while the gems are those of a single payment.
  application.Kill();
  Play(3);
  EXPECT_TRUE(IsOpen("Reward"));
  EXPECT_EQ(Player().Gem()->Value(), 5) << "paid once";
}

// Objects, and listeners of what outlives scenes.
std::vector<int> CountWhatIsThere() {
  int objects = 0;
  // It is a std::function so that it can call itself for the children. Inactive objects are
  // counted too, since nothing is filtered out.
  std::function<void(const SceneObject&)> count = [&](const SceneObject& object) {
    ++objects;
    for (const SceneObject* child : object.Children()) count(*child);
  };
  for (const SceneObject* root : World::Roots()) count(*root);
  const PlayerDataManager& player = *PlayerDataManager::Instance();
  return {objects, player.Coin()->OnChangeValue.Count(), player.Gem()->OnChangeValue.Count(),
          UIRogueliteChoicePopup::OnPopupClosed.Count(),
          static_cast<int>(FeatureLockingManager::LstObjs().size())};
}

TEST_F(MenuTest, BattlesLeaveNothingBehindInTheMenu) {
  Begin(6);
  Player().Troops()->SetTroopLevel(TroopId::Soldier, 6);  // else he is warned once
  application.LoadScene("scene_main");
  Play(1);
  // Counted in a freshly loaded menu, the same state in which each battle ends.
  const std::vector<int> atFirst = CountWhatIsThere();
  for (int i = 0; i < 5; ++i) {
    StartBattle();
    Play(1 + i);
    // The battles are lost, so no progress changes the map, and a different count means that
    // something was left behind. Each one lasts a second longer than the last, so they end at
    // different moments.
    Battle()->EndStage(false);
    Play(1);
    Tap("BtnContinue");
    Play(3);
    EXPECT_EQ(CountWhatIsThere(), atFirst);
  }
}

// What a player would miss, or find twice.
struct Progress {
  // Two of these are compared around a kill, so a value that has to survive one belongs in here.
  double Coins, Gems;
  int Stage, WinStreak, Skills, SoldierLevel;
  // The defaulted comparison also brings the == that ASSERT_EQ needs.
  auto operator<=>(const Progress&) const = default;

  static Progress Now() {
    const PlayerDataManager& player = *PlayerDataManager::Instance();
    // The values are given by position, so they must stay in the order of the members.
    return {player.Coin()->Value(),
            player.Gem()->Value(),
            player.Profile()->GetCompletedStage(),
            player.Profile()->WinStreak(),
            player.SkillTree()->GetUnlockedSkillNumber(),
            player.Troops()->GetTroopLevel(TroopId::Soldier)};
  }
};

// Somebody who wins, loses and spends, and whose phone dies at any moment. tests/kill-while-saving runs it
// longer.
TEST_F(MenuTest, AKillLosesNothingAndPaysNothingTwice) {
  const char* wanted = std::getenv("QUILLORA_KILLS");
  RandomGenerator random(11);
  Begin(3);
  // QUILLORA_KILLS sets the number of kills; without it there are twelve.
  for (int kills = wanted ? std::atoi(wanted) : 12; kills > 0; --kills) {
    Progress saved = Progress::Now();
    for (int frames = random.Range(1, 500); frames > 0; --frames) {
      application.Step(1.0 / 30);
      // Noted after the step and before the player does anything. If the kill follows an action
      // with no step in between, the state from before that action is the one expected.
      saved = Progress::Now();
      // The player acts in about one step of twenty; in the others the game just runs on.
      if (random.Range(0, 20) > 0) continue;
      UIPopup* popup = UIManager::GetTopVisiblePopup();
      // A running battle is ended first, and won three times out of four. Otherwise the map leads
      // to spending and the next battle, and any other popup is closed so that the way there
      // opens.
      if (StageManager* battle = Battle(); battle && !battle->IsEnded()) {
        battle->EndStage(random.Range(0, 4) > 0);
      } else if (auto* menu = dynamic_cast<UIAdventurePopup*>(popup)) {
        driver.Run("spend");
        menu->OnBtnStartClick();
      } else if (popup) {
        popup->OnCloseClick();
      }
    }
    application.Kill();
    // Only a short step is played before the comparison, so that the new start can read its data
    // but the game hardly goes on.
    application.Step(0.1);
    ASSERT_EQ(Progress::Now(), saved);
  }
  double gems = 0;
  // Begin has won the first three stages, so the chests count from stage 4. Their gems must add up
  // to exactly what the player owns: a chest lost in a kill would make it less, one paid twice
  // more.
  for (int stage = 4; stage <= Player().Profile()->GetCompletedStage(); ++stage) {
    const std::string& chest = ConfigManager::Stage->GetStage(stage)->FirstReward;
    for (const TholmItemInfo& item : TholmUtils::ParseStringToListItemInfo(chest)) {
      if (item.Type == ItemType::Gem) gems += item.Quantity;
    }
  }
  // At least stages 4 and 5 must have been won, or the sum would prove little.
  EXPECT_GT(Player().Profile()->GetCompletedStage(), 4);
  EXPECT_EQ(Player().Gem()->Value(), gems);
}

}  // namespace Tarnholm
