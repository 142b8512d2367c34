#include "engine/app/Driver.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/RunningGameTest.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

class ProgressScreensTest : public RunningGameTest {
protected:
  void Open(const char* popup) {
    UIManager::ShowPopup(popup);
    Play(0.6);
  }
  void Tap(std::string_view place) { EXPECT_TRUE(_driver.Tap(place)) << place; }
  void StayAway(double seconds) {
    application.Pause();
    application.LetTimePass(seconds);
    application.Resume();
    Play(0.1);
  }
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    return found ? found->GetComponent<Label>()->Text() : "none";
  }
  static int64_t Have(CurrencyType currency) { return Game().Wallet()->Get(currency); }

private:
  Driver _driver{application};
};

TEST_F(ProgressScreensTest, TheChestPaysWhatItShowsAndCloses) {
  GoTo(1, 9);
  StayAway(90);
  Open("VelmoraIdleReward");
  EXPECT_EQ(TextOf("VelmoraIdleReward/Container/Panel/Essence/Amount"), "1");
  const int64_t essence = Have(CurrencyType::Essence), gold = Have(CurrencyType::Gold);
  Tap("VelmoraIdleReward/Container/Panel/BtnCollect");
  EXPECT_EQ(Have(CurrencyType::Essence), essence + 1);
  EXPECT_GE(Have(CurrencyType::Gold), gold + 90);
  Play(1);
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraIdleReward"));
}

TEST_F(ProgressScreensTest, TheChestStaysClosedBeforeItsStage) {
  GoTo(1, 8);
  Open("VelmoraIdleReward");
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraIdleReward"));
}

// Closed in the middle of the rows' effect, it shows the new level at once the next time.
TEST_F(ProgressScreensTest, AnUpgradeIsPaidSkippedAndApplied) {
  GoTo(1, 5);
  Game().Probability()->LoadState(2, false, 0, false, true);
  Game().Wallet()->Set(CurrencyType::Gold, 100000);
  Open("ProbabilityInfomation");
  const std::string panel = "ProbabilityInfomation/Container/Panel/";
  EXPECT_EQ(TextOf(panel + "List/Next"), "Lv.3");
  Tap(panel + "Ready/BtnUpgrade");
  EXPECT_LT(Have(CurrencyType::Gold), 100000);
  EXPECT_TRUE(Game().Probability()->IsUpgrading());
  StayAway(100000);
  Tap(panel + "Done/BtnLevelUp");
  EXPECT_EQ(Game().Probability()->CurrentLevel(), 3);
  UIManager::GetVisiblePopup("ProbabilityInfomation")->Hide(false);
  Play(1);
  Open("ProbabilityInfomation");
  EXPECT_EQ(TextOf(panel + "List/Now"), "Lv.3");
  EXPECT_TRUE(World::Find(panel + "Ready/BtnUpgrade")->IsActiveInHierarchy());
}

}  // namespace Quillora::UI
