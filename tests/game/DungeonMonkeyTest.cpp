#include "MonkeyTest.h"
#include "engine/time/Time.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"

namespace Quillora {

using engine::Time;
using Orvo::UI::UIManager;

// The same around the dungeons: their list, runs and rewards.
class DungeonMonkeyTest : public MonkeyTest {
protected:
  void SetUp() override {
    MonkeyTest::SetUp();
    GoTo(2, 15);
    VelmoraCraftResult craft;
    Game().CraftVelmora(craft);  // so that the first lesson doesn't begin
    Game().ApplyCraftResult(craft);
    Dungeons().OnRunStarted.Add(engine::Always, [this](auto&&) { ++runs; });
    Dungeons().OnRewardGranted.Add(engine::Always, [this](auto&&) { ++rewards; });
  }

  static VelmoraDungeonRuntimeService& Dungeons() { return *VelmoraDungeonRuntimeService::Instance(); }

  void Step() {
    std::string reason;
    switch (Roll(150)) {
      case 0:
        Dungeons().TryCheatResetDungeonKeysToMax(reason);
        return;
      case 1:  // for once he fights it out
        for (int i = 0; i < 300 && Dungeons().IsInDungeon(); ++i) {
          KillEnemies();
          Play(0.1);
        }
        return;
      case 2:
        if (Dungeons().IsInDungeon() && Roll(3) == 0) Kill(Wizard());
        return;
      case 3:
        if (Roll(10)) return;
        application.Pause();
        return application.Resume();
      case 4:
        return Play(Roll(90) / 60.0);
      default:
        return TapAnywhere();
    }
  }

  // From wherever he is, a player finds back to the campaign, and it goes on.
  void ExpectTheWayBack() {
    auto isBack = [] {  // the wizard meets no king while a window lies over the battle
      const Orvo::UI::UIPopup* top = UIManager::GetTopVisiblePopup();
      return top && top->Name() == "VelmoraGameplay";
    };
    Play(1);  // what is only just opening
    for (int tries = 0; tries < 20 && !isBack(); ++tries) {
      Orvo::UI::UIPopup* top = UIManager::Instance()->PopupManager()->GetTopPopup();
      if (top && top->Name() == "VelmoraDungeonGameplay") {
        if (Dungeons().IsInDungeon()) driver.Tap("BtnLeave");
      } else if (top && !top->Controller()->IsScreen) {
        top->OnCloseClick();
      } else {
        driver.Tap("Tabs/Battle");
      }
      Play(1);
    }
    ASSERT_TRUE(isBack());
    EXPECT_FALSE(Battle().IsExternalCombatMode());
    EXPECT_FALSE(Battle().IsExternallyPaused());
    EXPECT_FALSE(Dungeons().HasPendingRunResult());
    const BattleProgress before = Battle().GetProgress();
    for (int i = 0; i < 100 && Battle().GetProgress() == before; ++i) {
      KillEnemies();
      Play(0.2);
    }
    EXPECT_NE(Battle().GetProgress(), before) << "the campaign stands still";
    GoTo(2, 15);
  }

  int runs = 0, rewards = 0;
};

TEST_F(DungeonMonkeyTest, TheCampaignAlwaysGoesOn) {
  const int taps = Taps(12000), tapsBetweenLooks = 600;
  for (int tap = 1; tap <= taps && !HasFailure(); ++tap) {
    SCOPED_TRACE(tap);
    Step();
    if (tap % tapsBetweenLooks == 0) ExpectTheWayBack();
  }
  EXPECT_GT(runs, taps / 1000) << "it hardly went there";
  EXPECT_GT(rewards, taps / 2000);
}

}  // namespace Quillora
