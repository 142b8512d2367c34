#pragma once

#include <cstdlib>

#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora {

// Somebody taps the running game without any sense.
class MonkeyTest : public RunningGameTest {
protected:
  static int Taps(int usually) {
    const char* wanted = std::getenv("MONKEY_TAPS");  // for long runs
    return wanted ? std::atoi(wanted) : usually;
  }
  void TapAnywhere() {
    if (Roll(50) == 0) {
      driver.Run("key Escape");  // the phone's back key
      return;
    }
    // What has only just come takes no taps. Mostly it waits for that, else it would hardly get anywhere.
    const Orvo::UI::UIPopup* top = Orvo::UI::UIManager::Instance()->PopupManager()->GetTopPopup();
    if (top && !top->TakesTaps() && Roll(4)) Play(0.4);
    driver.TapAt(Roll(5) ? PlaceOfAnyButton() : engine::Vector2(Roll(540), Roll(960)), Roll(6) / 60.0);
  }
  // Of one that can be reached, if it finds one.
  engine::Vector2 PlaceOfAnyButton() {
    std::vector<engine::Button*> buttons =
        Orvo::UI::UIManager::Instance()->Owner()->GetComponentsInChildren<engine::Button>();
    engine::Vector2 place;
    for (int tries = 0; tries < 10; ++tries) {
      engine::Button* button = buttons[static_cast<size_t>(Roll(static_cast<int>(buttons.size())))];
      place = Orvo::UI::ScreenPointOf(button);
      std::vector<engine::SceneObject*> hit = engine::Pointers::ObjectsAt(place);
      if (!hit.empty() && hit.front()->IsChildOf(button->Owner())) break;
    }
    return place;
  }
  int Roll(int sides) { return _random.Range(0, sides); }

  engine::Driver driver{application};

private:
  uint64_t Seed() const override {
    const char* wanted = std::getenv("MONKEY_SEED");  // to play another game
    return wanted ? static_cast<uint64_t>(std::atoi(wanted)) : 8;
  }
  engine::RandomGenerator _random{Seed()};
};

}  // namespace Quillora
