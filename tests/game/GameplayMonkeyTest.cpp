#include <cstdlib>
#include <random>

#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "frameworks/ui/Tutorial/Basic/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/Utils/ScreenPlace.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

// Somebody taps the running game without any sense.
class GameplayMonkeyTest : public RunningGameTest {
protected:
  void SetUp() override {
    RunningGameTest::SetUp();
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
        return driver.TapAt(Roll(5) ? PlaceOfAnyButton() : Vector2(Roll(540), Roll(960)), Roll(6) / 60.0);
    }
  }
  // Of one that can be reached, if it finds one.
  Vector2 PlaceOfAnyButton() {
    std::vector<Button*> buttons = UIManager::Instance()->Owner()->GetComponentsInChildren<Button>();
    Vector2 place;
    for (int tries = 0; tries < 10; ++tries) {
      Button* button = buttons[static_cast<size_t>(Roll(static_cast<int>(buttons.size())))];
      place = Orvo::UI::ScreenPointOf(button);
      std::vector<SceneObject*> hit = Pointers::ObjectsAt(place);
      if (!hit.empty() && hit.front()->IsChildOf(button->Owner())) break;
    }
    return place;
  }

  void ListenToSales() {
    auto* popup =
        dynamic_cast<UI::VelmoraCraftChoicePopup*>(UIManager::Instance()->GetPopup("VelmoraCraftChoice"));
    if (!popup || std::exchange(listens, true)) return;
    popup->OnChoiceResolved.Add(Always, [this](bool, int paid) { gold += paid; });
  }

  // Whatever is open can be closed, and then the player can craft or decide.
  void ExpectNothingIsStuck() {
    Play(3);
    for (const char* popup : {"MessageBox", "VelmoraCraftChoice", "VelmoraSpellInfo"}) {
      if (auto* shown = UIManager::GetVisiblePopup(popup)) shown->Hide(false);
    }
    Play(0.5);
    ASSERT_TRUE(UIManager::GetVisiblePopup("VelmoraGameplay"));
    EXPECT_FALSE(Sorvani::Tutorial::TutorialManager::Instance()->CurrentStep());
    EXPECT_TRUE(driver.Tap(Game().HasPendingCraft() ? "Panel/PendingCraft" : "BtnCraft")) << "under a cover";
  }

  void ExpectBooksToBalance() {
    EXPECT_EQ(Balance(CurrencyType::Essence), essence - Game().Inventory()->TotalCraftCount());
    EXPECT_EQ(Balance(CurrencyType::Gold), gold);
  }

  static int64_t Balance(CurrencyType currency) { return Game().Wallet()->Get(currency); }
  int Roll(int sides) { return static_cast<int>(_random() % static_cast<unsigned>(sides)); }

  Driver driver{application};
  int64_t essence = 0, gold = 0;  // all that ever came in
  bool listens = false;

private:
  std::mt19937 _random{8};
};

TEST_F(GameplayMonkeyTest, NothingGetsStuckAndNothingIsLost) {
  const char* wanted = std::getenv("MONKEY_TAPS");  // for long runs
  const int taps = wanted ? std::atoi(wanted) : 20000, tapsBetweenLooks = 500;
  for (int tap = 1; tap <= taps && !HasFailure(); ++tap) {
    SCOPED_TRACE(tap);
    Step();
    ListenToSales();
    if (tap % tapsBetweenLooks) continue;
    ExpectNothingIsStuck();
    ExpectBooksToBalance();
  }
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), taps / 200) << "it hardly played";
}

}  // namespace Quillora
