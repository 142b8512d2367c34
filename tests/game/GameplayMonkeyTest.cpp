#include "MonkeyTest.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

// Somebody taps the running game without any sense.
class GameplayMonkeyTest : public MonkeyTest {
protected:
  void SetUp() override {
    MonkeyTest::SetUp();
    essence = Balance(CurrencyType::Essence);
    gold = Balance(CurrencyType::Gold);
    Battle().OnMainModeEnemyKillGoldAwarded.Add(Always, [this](Vector3, int64_t paid) { gold += paid; });
  }

  void Step() {
    switch (Roll(100)) {
      case 0:
        return Play(Roll(90) / 60.0);
      case 1:
        if (Roll(5)) return;
        essence += 30;
        return Game().Wallet()->Add(CurrencyType::Essence, 30);
      case 2:
        if (Roll(20)) return;
        application.Pause();
        return application.Resume();
      case 3:
        if (Roll(20)) return;
        UIManager::HideAllPopups(Roll(2));
        Play(0.3);
        return UIManager::ShowPopup("VelmoraGameplay");
      default:
        return TapAnywhere();
    }
  }

  void ListenToSales() {
    auto* popup =
        dynamic_cast<UI::VelmoraCraftChoicePopup*>(UIManager::Instance()->GetPopup("VelmoraCraftChoice"));
    if (!popup || std::exchange(listens, true)) return;
    popup->OnChoiceResolved.Add(Always, [this](bool, int paid) { gold += paid; });
  }

  void FollowUpgrades() {
    const VelmoraProbabilitySystem& level = *Game().Probability();
    const bool isBought = level.IsUpgrading() || level.IsUpgradeCompleted();
    if (isBought && !hasUpgrade) gold -= level.CurrentConfig()->UpgradeGoldCost;
    hasUpgrade = isBought;
    Game().IdleReward()->LoadState(0, 120, 0);  // the chest stays empty
  }

  // Whatever is open can be closed, and then the player can craft or decide.
  void ExpectNothingIsStuck() {
    Play(3);
    for (int i = 0; i < 10; ++i) {
      Orvo::UI::UIPopup* top = UIManager::GetTopVisiblePopup();
      if (top && top->Name() != "VelmoraGameplay") top->Hide(false);
      Play(0.5);  // a choice waits for all others
    }
    ASSERT_TRUE(UIManager::GetVisiblePopup("VelmoraGameplay"));
    EXPECT_FALSE(Sorvani::Tutorial::TutorialManager::Instance()->CurrentStep());
    EXPECT_TRUE(driver.Tap(Game().HasPendingCraft() ? "Panel/PendingCraft" : "BtnCraft")) << "under a cover";
  }

  void ExpectBooksToBalance() {
    EXPECT_EQ(Balance(CurrencyType::Essence), essence - Game().Inventory()->TotalCraftCount());
    EXPECT_EQ(Balance(CurrencyType::Gold), gold);
  }

  static int64_t Balance(CurrencyType currency) { return Game().Wallet()->Get(currency); }
  int64_t essence = 0, gold = 0;  // all that ever came in
  bool listens = false, hasUpgrade = false;
};

TEST_F(GameplayMonkeyTest, NothingGetsStuckAndNothingIsLost) {
  const int taps = Taps(20000), tapsBetweenLooks = 500;
  for (int tap = 1; tap <= taps && !HasFailure(); ++tap) {
    SCOPED_TRACE(tap);
    Step();
    ListenToSales();
    FollowUpgrades();
    if (tap % tapsBetweenLooks) continue;
    ExpectNothingIsStuck();
    ExpectBooksToBalance();
    GoTo(1, 1);  // dungeons and pets have monkeys of their own
  }
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), taps / 400) << "it hardly played";
}

}  // namespace Quillora
