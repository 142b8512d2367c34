/*
 * Plays through the dungeon windows of the running game by tapping buttons and stepping time, then
 * checks keys, wallet, windows and battle state. A run goes from the tab to the list, to the info
 * window, into the fight, and by way of the reward or the defeat back to the list. OpenInfo, Enter
 * and Fight each do one leg of it and count on the leg before having succeeded. Play between the
 * taps gives windows time to open, as a tap on something that isn't there yet fails the test. Some
 * tests call OnClick directly instead, to press a button before the Driver could.
 */
#include <limits>
#include <random>

#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "engine/data/Store.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Dungeon/DungeonStateMachine.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

// Somebody goes to the dungeons and comes back.
class DungeonScreensTest : public RunningGameTest {
protected:
  void SetUp() override {
    RunningGameTest::SetUp();
    // Battle 2-12 is short of 2-15, where the second dungeon opens. Tests that need that one call
    // GoTo(2, 15) themselves.
    GoTo(2, 12);
    VelmoraCraftResult craft;
    Game().CraftVelmora(craft);  // so that the first lesson doesn't begin
    Game().ApplyCraftResult(craft);
    Play(2);
  }

  void Tap(std::string_view place) { EXPECT_TRUE(_driver.Tap(place)) << place; }
  static bool IsOpen(const char* popup) { return UIManager::GetVisiblePopup(popup) != nullptr; }
  // A missing object fails the test but gives an empty text, so that the remaining checks still
  // run. An object that is found must have a Label.
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    EXPECT_TRUE(found) << path;
    return found ? found->GetComponent<Label>()->Text() : "";
  }
  static VelmoraDungeonRuntimeService& Dungeons() { return *VelmoraDungeonRuntimeService::Instance(); }
  // Counts for HammerThief alone: the daily maximum less what is left. Since keys come back the
  // next day, it also falls back to 0 then.
  static int SpentKeys() {
    return Dungeons().GetMaxKeysPerMode() -
           Dungeons().GetAvailableKeysForMode(*Dungeons().TryGetMode("HammerThief"));
  }
  static int64_t Balance(CurrencyType currency) { return Game().Wallet()->Get(currency); }

  // From the battle to the dungeon's door, and in.
  void OpenInfo(int row = 1) {
    Tap("Tabs/Dungeons");
    Play(0.5);
    Tap(fmt::format("Dungeon_Clone_{:02}/Open/BtnOpen", row));
    Play(0.5);
    ASSERT_TRUE(IsOpen("VelmoraDungeonInfo"));
  }
  void Enter(int row = 1) {
    OpenInfo(row);
    Tap("BtnEnter");
    Play(0.2);
    ASSERT_TRUE(Dungeons().IsInDungeon());
  }
  void Fight() {
    // Gives the run at most 600 rounds of 0.1 seconds, a minute of game time. Running out of them
    // is no failure here, so callers check for the reward window or tap something in it.
    for (int i = 0; i < 600 && Dungeons().IsInDungeon(); ++i) {
      KillEnemies();
      Play(0.1);
    }
    // The reward window comes some time after the run has ended.
    Play(3);
  }

  // On the way from the battle through the first dungeon and back.
  static void DoNextThing() {
    if (Dungeons().IsInDungeon()) return KillEnemies();
    const std::pair<const char*, const char*> buttons[] = {
        {"VelmoraDungeonReward", "Container/Panel/BtnClaim"},
        {"VelmoraDungeonInfo", "Container/Panel/BtnEnter"},
        {"VelmoraDungeonList", "Container/Panel/List/Rows/Dungeon_Clone_01/Open/BtnOpen"}};
    for (auto [popup, path] : buttons) {
      const Orvo::UI::UIPopup* open = UIManager::GetVisiblePopup(popup);
      auto* button = open ? open->Owner()->Find(path)->GetComponent<Button>() : nullptr;
      // A button that can't be pressed yet is passed over, and the next window gets its turn.
      if (button && button->IsInteractable()) return button->OnClick();
    }
    if (IsOpen("VelmoraGameplay"))
      VelmoraUIGlobal::Instance()->MainMenu()->OnTabChange(TabBarState::Dungeons);
  }
  // The ordinal counts stages through all chapters, and is turned into chapter and stage before
  // the reward is looked up. It must lie within the configured stages, as neither result is
  // checked; the caller caps it with GetMaxConfigStage.
  static int EssenceOf(int ordinal) {
    int chapter, stage, gold, essence;
    Dungeons().TryResolveChapterStage("HammerThief", ordinal, chapter, stage);
    Dungeons().TryGetStageReward("HammerThief", chapter, stage, gold, essence);
    return essence;
  }

private:
  Driver _driver{application};
};

TEST_F(DungeonScreensTest, AVictoryPaysAndLeadsBackToTheVeryRoom) {
  // Progress and place are noted before the door is opened, to be compared once the list is closed
  // again.
  const BattleProgress before = Battle().GetProgress();
  const float place = WizardX();
  Enter();
  EXPECT_EQ(TextOf("VelmoraDungeonGameplay/Container/Safe/Difficulty"), "Difficult 1-1");
  EXPECT_FALSE(IsOpen("VelmoraGameplay"));
  Fight();
  ASSERT_TRUE(IsOpen("VelmoraDungeonReward"));
  EXPECT_EQ(SpentKeys(), 0) << "not before he has his reward";
  // Read before the claim, because it is the claim that pays the gold and the essence and takes
  // the key, all within the same tap.
  const int64_t gold = Balance(CurrencyType::Gold), essence = Balance(CurrencyType::Essence);
  Tap("BtnClaim");
  EXPECT_EQ(SpentKeys(), 1);
  EXPECT_GT(Balance(CurrencyType::Gold), gold);
  EXPECT_GT(Balance(CurrencyType::Essence), essence);
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraDungeonList"));
  // The run is over, but the campaign stands still as long as the list is open. Closing the list
  // is what sets it going again.
  EXPECT_TRUE(Battle().IsExternallyPaused());
  Tap("VelmoraDungeonList/Container/Panel/BtnClose");
  Play(0.5);
  EXPECT_TRUE(IsOpen("VelmoraGameplay"));
  EXPECT_FALSE(Battle().IsExternallyPaused());
  EXPECT_EQ(Battle().GetProgress(), before);
  EXPECT_NEAR(WizardX(), place, 1);
  EXPECT_EQ(Wizard().GetHpRatio(), 1);
}

TEST_F(DungeonScreensTest, TheLastBlowIsSeen) {
  Enter();
  // By now the first enemies have to be there, since front() needs at least one.
  Play(1.4);
  const engine::Ref<TD::Unit> last = Enemies().front();
  Kill(Wizard());
  Play(0.5);
  EXPECT_TRUE(last->Owner()->IsActiveInHierarchy()) << "he has won";
  // Lets the defeat play out, so that the tab can be tapped again for a second run.
  Play(4);
  Enter();
  engine::Ref<TD::Unit> fallen;
  while (Dungeons().IsInDungeon()) {
    // Remembers the enemy of the latest frame that had any. Stepping single frames matters here:
    // with longer steps the last one could be cleared away before it is looked at.
    if (!Enemies().empty()) fallen = Enemies().front();
    KillEnemies();
    application.Step(1.0 / 60);
  }
  EXPECT_TRUE(fallen->Owner()->IsActiveInHierarchy());
  Play(0.5);
  // Half a second after the victory the loading curtain must still be fully transparent, or it
  // would cover the last blow.
  EXPECT_EQ(
      World::Find("VelmoraDungeonGameplay/Container/Safe/Loading")->GetComponent<CanvasGroup>()->Alpha(), 0);
}

TEST_F(DungeonScreensTest, QuickTapsDontLoseTheWayBack) {
  VelmoraTabBarGlobalManager* tabs = VelmoraUIGlobal::Instance()->MainMenu();
  tabs->OnTabChange(TabBarState::Dungeons);
  // Twelve frames are 0.2 seconds. In each of them both buttons are pressed if they are active,
  // the info window's first, so a click on the list can follow one that has already begun the run.
  for (int i = 0; i < 12 && !Dungeons().IsInDungeon(); ++i) {  // while the windows are still opening
    for (const char* path :
         {"VelmoraDungeonInfo/Container/Panel/BtnEnter", "Dungeon_Clone_01/Open/BtnOpen"}) {
      const SceneObject* found = World::Find(path);
      if (found && found->IsActiveInHierarchy()) found->GetComponent<Button>()->OnClick();
    }
    application.Step(1.0 / 60);
  }
  ASSERT_TRUE(Dungeons().IsInDungeon());
  Play(1);
  EXPECT_FALSE(IsOpen("VelmoraDungeonList")) << "over the fight";
  Fight();
  // Claiming and changing the tab happen within one frame, so both ask for the list. The tap on
  // the battle's tab must still end the dungeon's combat mode.
  World::Find("VelmoraDungeonReward/Container/Panel/BtnClaim")->GetComponent<Button>()->OnClick();
  tabs->OnTabChange(TabBarState::Dungeons);  // before the list is there
  Play(0.5);
  Tap("Tabs/Battle");
  Play(0.5);
  EXPECT_FALSE(Battle().IsExternalCombatMode());
}

TEST_F(DungeonScreensTest, ClosedTwiceTheBattleIsThereAsWell) {
  VelmoraUIGlobal::Instance()->MainMenu()->OnTabChange(TabBarState::Dungeons);
  application.Step(1.0 / 60);
  application.Step(1.0 / 60);
  // The button and the Escape key both ask for closing before a frame has passed. The second
  // request mustn't cost the player the battle's window, which the first one brings back.
  World::Find("VelmoraDungeonList/Container/Panel/BtnClose")->GetComponent<Button>()->OnClick();
  Input::AddKey("Escape", true);  // before the next frame
  application.Step(1.0 / 60);
  Input::AddKey("Escape", false);
  Play(0.5);
  EXPECT_TRUE(IsOpen("VelmoraGameplay"));
}

TEST_F(DungeonScreensTest, DefeatAndFlightCostNothing) {
  // The first pass ends by death, the second by the leave button. Both show the same text and keep
  // the key, but the screen stays longer the first time: 2.5 seconds after the end it is still
  // open there and already gone on the second pass. After 4.5 seconds the list is open in both.
  for (bool dies : {true, false}) {
    Enter();
    Play(1.4);  // until the screen can be tapped; alone he doesn't last long
    dies ? Kill(Wizard()) : Tap("BtnLeave");
    Play(0.5);
    EXPECT_EQ(TextOf("VelmoraDungeonGameplay/Container/Safe/Loading/Scene/Text"), "You Died!");
    Play(2);
    EXPECT_EQ(IsOpen("VelmoraDungeonGameplay"), dies) << "the first time he reads that he keeps his key";
    Play(2);
    EXPECT_FALSE(IsOpen("VelmoraDungeonReward"));
    ASSERT_TRUE(IsOpen("VelmoraDungeonList"));
    EXPECT_EQ(SpentKeys(), 0);
    // Back to the battle, from where the next pass can enter again.
    Tap("Tabs/Battle");
    Play(0.5);
    EXPECT_TRUE(Battle().IsMainCharacterAlive());
    EXPECT_TRUE(IsOpen("VelmoraGameplay"));
  }
}

TEST_F(DungeonScreensTest, NoWindowHidesHowARunEnds) {
  Enter();
  Play(1.4);
  // Puts a window of another kind over the fight, and Escape is pressed on top of that. Whatever
  // is open when the wizard dies, the dungeon's own screen must be the topmost afterwards.
  UIManager::ShowPopup("VelmoraSpellInfo", Game().Inventory()->GetEquipped());
  Input::AddKey("Escape", true);  // whether he wants to leave
  Play(0.5);
  Input::AddKey("Escape", false);
  Kill(Wizard());
  Play(0.5);
  EXPECT_EQ(UIManager::GetTopVisiblePopup()->Name(), "VelmoraDungeonGameplay");
}

TEST_F(DungeonScreensTest, EggOddsOpenWhereThePlayerHasGot) {
  GoTo(2, 15);
  Enter(2);
  Fight();
  Tap("BtnClaim");
  Play(0.5);
  Tap("Dungeon_Clone_02/Open/BtnOpen");
  Play(0.5);
  // One victory moves the info window on to the next stage, 1-2, while the odds open at 1-1, the
  // stage that was won.
  ASSERT_EQ(TextOf("VelmoraDungeonInfo/Container/Panel/Stage/Text"), "1-2");
  Tap("BtnOdds");
  Play(0.5);
  EXPECT_EQ(TextOf("EggProbabilityInfo/Container/Panel/Stage"), "DIFFICULTY 1-1");
}

TEST_F(DungeonScreensTest, TheNoticeOfADefeatTellsWhenItIsClosed) {
  int closed = 0;
  UI::VelmoraDungeonRunPopupParam defeat;
  // The callback refers to the local counter, so the window must not call it after the test has
  // returned.
  defeat.OnClosed = {Always, [&closed] { ++closed; }};
  UIManager::ShowPopup("VelmoraDungeonFail", defeat);
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraDungeonFail"));
  EXPECT_EQ(closed, 0);
  Tap("VelmoraDungeonFail/Container/Panel/BtnClaim");
  Play(0.5);
  EXPECT_FALSE(IsOpen("VelmoraDungeonFail"));
  EXPECT_EQ(closed, 1);
  // Shown without a parameter, the window doesn't stay open. The counter remains at 1, so the
  // callback of the earlier defeat isn't called again either.
  UIManager::ShowPopup("VelmoraDungeonFail");
  Play(0.5);
  EXPECT_FALSE(IsOpen("VelmoraDungeonFail")) << "without a defeat";
  EXPECT_EQ(closed, 1);
}

TEST_F(DungeonScreensTest, KeysRunOutAndComeBackTheNextDay) {
  Enter();
  Fight();
  Tap("BtnClaim");
  Play(0.5);
  Tap("Dungeon_Clone_01/Open/BtnOpen");
  Play(0.5);
  EXPECT_EQ(TextOf("VelmoraDungeonInfo/Container/Panel/Stage/Text"), "1-2");
  // The claim after the fight has spent the first key, and each sweep spends another until none is
  // left. The gold must rise with the tap on the sweep itself, before its reward window is
  // claimed; if it doesn't, the ASSERT also ends the loop.
  while (SpentKeys() < Dungeons().GetMaxKeysPerMode()) {
    const int64_t gold = Balance(CurrencyType::Gold);
    Tap("BtnSweep");
    ASSERT_GT(Balance(CurrencyType::Gold), gold);
    Play(0.5);
    Tap("BtnClaim");
    Play(0.5);
  }
  EXPECT_FALSE(World::Find("BtnEnter")->GetComponent<Button>()->IsInteractable());
  EXPECT_FALSE(World::Find("BtnSweep")->GetComponent<Button>()->IsInteractable());
  application.LetTimePass(86400);
  // The info window stays open over the change of day and has to enable its buttons by itself.
  Play(1.5);
  EXPECT_TRUE(World::Find("BtnEnter")->GetComponent<Button>()->IsInteractable());
  Tap("VelmoraDungeonInfo/Container/Panel/BtnClose");
  Play(0.5);
  Tap("Dungeon_Clone_01/Open/BtnOpen");
  Play(0.5);
  Tap("BtnEnter");
  Play(0.5);
  EXPECT_TRUE(Dungeons().IsInDungeon()) << "straight from the list, without the campaign in between";
}

TEST_F(DungeonScreensTest, ASavedGameMayTellOfMoreKeysThanCanBeCounted) {
  GoTo(2, 15);
  auto* saved = VelmoraPlayerDataManager::Instance()->Dungeon();
  // Together 3,000,000,000, which is more than an int holds (2,147,483,647). The sum must stop at
  // that limit instead of wrapping to a negative number.
  saved->Model().KeyEntries = {{"HammerThief", 1'500'000'000}, {"BossRush", 1'500'000'000}};
  saved->Save();
  // Written out before the restart, which has to find these entries in the saved game.
  Store::Flush(true);
  Restart();
  Play(1);
  EXPECT_EQ(Dungeons().CountKeys(), std::numeric_limits<int>::max());
}

TEST_F(DungeonScreensTest, LockedDungeonsTellWhereTheyOpen) {
  Tap("Tabs/Dungeons");
  Play(0.5);
  EXPECT_EQ(TextOf("Dungeon_Clone_02/Locked/Text"), "Reach Battle 2-15 to unlock");
  EXPECT_TRUE(World::Find("Tabs/Dungeons/Noti")->IsActiveInHierarchy());
  GoTo(2, 15);
  // The list isn't opened anew: the lock has to vanish from the one on the screen.
  Play(1.5);
  EXPECT_FALSE(World::Find("Dungeon_Clone_02/Locked")->IsActiveInHierarchy());
}

TEST_F(DungeonScreensTest, WhoLeavesTheGameBeforeHisRewardHasIt) {
  Enter();
  Fight();
  ASSERT_TRUE(IsOpen("VelmoraDungeonReward"));
  const int64_t gold = Balance(CurrencyType::Gold);
  // Nobody taps the claim button here. The reward, the key and the completed stage must all be
  // booked nonetheless, and be there after the restart.
  application.Pause();
  Restart();
  EXPECT_GT(Balance(CurrencyType::Gold), gold);
  EXPECT_EQ(SpentKeys(), 1);
  EXPECT_EQ(Dungeons().GetLastCompletedStage("HammerThief"), 1);
}

// Killed at any moment, what a run costs and what it brings are there or not, all of it.
TEST_F(DungeonScreensTest, KeysRewardsAndProgressAreBookedTogether) {
  // A fixed seed, so a failing round named by the trace can be repeated.
  std::mt19937 random(3);
  int booked = 0;
  const int last = Dungeons().GetMaxConfigStage("HammerThief");
  for (int kill = 0; kill < 100 && !HasFailure(); ++kill) {
    SCOPED_TRACE(kill);
    // One second into the next UTC day the keys are full again. SpentKeys after the restart
    // therefore counts the victories of this round alone.
    application.LetTimePass(Orvo::DateUtils::GetSecondTillTomorrow(Orvo::DateUtils::UTCNow()) + 1);
    const int64_t essence = Balance(CurrencyType::Essence);
    const int stage = Dungeons().GetLastCompletedStage("HammerThief");
    // Between 0 and 299 frames of 1/15 second, so the kill comes at some moment within the first
    // 20 seconds, be it in a window, in a fight or between a victory and its claim.
    for (auto frames = random() % 300; frames > 0; --frames) {
      DoNextThing();
      application.Step(1.0 / 15);
    }
    Restart();
    const int wins = SpentKeys();
    booked += wins;
    int64_t prizes = 0;
    // Each key spent stands for one stage won. With stage 4 completed before and two keys spent,
    // the prizes are those of stages 5 and 6; beyond the last configured stage, that one is paid
    // again.
    for (int won = 1; won <= wins; ++won) prizes += EssenceOf(std::min(stage + won, last));
    EXPECT_EQ(Dungeons().GetLastCompletedStage("HammerThief"), std::min(stage + wins, last));
    EXPECT_EQ(Balance(CurrencyType::Essence), essence + prizes);
  }
  // Rounds without a victory would satisfy the checks above trivially, so enough of them must have
  // booked something.
  EXPECT_GT(booked, 20);
}

}  // namespace Quillora
