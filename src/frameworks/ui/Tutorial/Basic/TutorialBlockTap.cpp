/*
 * Switches an image on to catch taps and off again after a wait. _state is set before the wait, so
 * a Show that comes meanwhile returns at once.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialBlockTap.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialBlockTap) {
  FIELDS(_imgBlockTap);
  METHODS(Show, Hide);
}

Task<> TutorialBlockTap::Show(float duration) {
  if (_state == State::Shown) co_return;
  _state = State::Shown;
  _imgBlockTap->Owner()->SetActive(true);
  co_await Seconds(std::trunc(duration));
  Hide();
}

void TutorialBlockTap::Hide() {
  _state = State::Hidden;
  if (_imgBlockTap) _imgBlockTap->Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
