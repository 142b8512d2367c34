/*
 * Drives the interface with 100000 pseudo-random actions and looks after every 500 of them whether
 * it can still be used. Step picks one action from a roll, and mostly that is a tap anywhere on
 * the screen; the rarer ones open, close or destroy popups, wait or change the scene. The rolls
 * come from one generator with a fixed seed, so a roll that is added or removed shifts the actions
 * after it.
 */
#include <random>

#include "UiTestBase.h"
#include "frameworks/ui/LoadingCover.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UITooltip.h"
#include "frameworks/ui/offered/SceneLoading.h"
#include "frameworks/ui/offered/Tutorial.h"

namespace Orvo::UI {

using namespace engine;
using Sorvani::SorvaniSceneManager;
using Sorvani::Tutorial::TutorialManager;

// Somebody taps, opens, closes and changes scenes without any sense.
class MonkeyTest : public UiTestBase {
protected:
  // Nine steps in ten are taps, and each numbered case comes once in a hundred. Some roll again:
  // all popups are hidden in 1 step of 500, all are destroyed in 1 of 1000, and the scene changes
  // in 1 of 1000.
  void Step() {
    switch (Roll(100)) {
      case 0:
        return UIManager::ShowPopup("GalleryPopup");
      case 1:
        // Two answers in three let the box close; after the third it has to stay open.
        return UIManager::ShowMessage("Monkey", "Banana?", Type(),
                                      {Always, [this](auto) { return Roll(3) > 0; }});
      case 2:
        return UIManager::ShowAlert("Banana", Roll(2) ? AlertType::Normal : AlertType::Error);
      case 3:
        if (!Roll(5)) UIManager::HideAllPopups(Roll(2));
        return;
      case 4:
        if (UIPopup* popup = UIManager::GetTopVisiblePopup()) popup->OnBackClick();
        return;
      case 5:
        if (UIPopup* popup = UIManager::Instance()->GetPopup("GalleryPopup")) popup->Hide(Roll(2));
        return;
      case 6:
        return SorvaniSceneManager::Instance()->Finish();
      case 7:
        return Wait(Roll(60) / 60.0);
      case 8:
        if (Roll(10)) return;
        if (Roll(2)) return Roll(2) ? Scenes::Load("ui") : Transition::Load("ui");
        return SorvaniSceneManager::Instance()->ChangeScene("ui");
      case 9:
        if (!Roll(10)) UIManager::DestroyAllPopups();
        return;
      default:
        TapAnywhere();
    }
  }

  void TapAnywhere() {
    Vector2 place(Roll(1080), Roll(1920));
    Press(place);
    if (!Roll(4)) Wait(Roll(20) / 60.0);
    Release(Roll(10) ? place : Vector2(Roll(1080), Roll(1920)));
  }

  // Closes what is meant to be closed, and then nothing may be left.
  void ExpectNothingIsStuck() {
    SorvaniSceneManager::Instance()->Finish();
    Wait(4);
    auto* tutorial = TutorialManager::Instance();
    // A step without a button is skipped. Five tries at most, so that a tutorial which does not
    // move on fails the check below instead of holding the test forever.
    for (int tries = 0; tutorial->CurrentStep() && tries < 5; ++tries) {
      auto button = World::Find(fmt::format("Steps/{}/Target/Button", tutorial->CurrentStep()->Name()));
      button ? Tap("Steps/" + tutorial->CurrentStep()->Name() + "/Target/Button")
             : tutorial->CurrentStep()->Skip();
      Wait(2);
    }
    EXPECT_FALSE(tutorial->CurrentStep());
    UIManager::HideAllPopups(false);
    Get<Sorvani::Tutorial::TutorialDialogue>("UI/Canvas/Dialogue")->Hide(true);
    Sorvani::UI::UITooltip::Instance()->OnBtnOverlayClick();
    Wait(2);

    for (UIPopup* popup : UIManager::Instance()->Owner()->GetComponentsInChildren<UIPopup>(true)) {
      EXPECT_EQ(popup->VisibilityState(), VisibilityState::Hidden) << popup->Name();
    }
    for (const char* page : {"Windows", "Parts", "Effects", "Lessons", "Map", "Buttons"}) {
      // A tap and not a direct call, since a cover left behind would take it and the page would
      // stay switched off.
      Tap(fmt::format("Gallery/Tabs/{}", page));
      EXPECT_TRUE(Find(fmt::format("Gallery/Pages/{}", page))->IsActive()) << "under a cover";
    }
  }

  // Gives 0 to sides - 1; sides must be above 0.
  int Roll(int sides) { return static_cast<int>(_random() % static_cast<unsigned>(sides)); }
  UIMessageBox::MessageBoxType Type() { return static_cast<UIMessageBox::MessageBoxType>(Roll(4)); }

private:
  std::mt19937 _random{5};
};

TEST_F(MonkeyTest, NothingGetsStuck) {
  constexpr int Steps = 100000, StepsBetweenLooks = 500;
  Scenes::LoadText(R"({"objects": [{"name": "Switcher", "template": "SceneSwitcher"}]})", "first");
  Scenes::Load("ui");
  Wait(0.1);
  for (int step = 1; step <= Steps && !HasFailure() && Errors.empty(); ++step) {
    SCOPED_TRACE(step);
    Step();
    if (step % StepsBetweenLooks == 0) ExpectNothingIsStuck();
  }
}

}  // namespace Orvo::UI
