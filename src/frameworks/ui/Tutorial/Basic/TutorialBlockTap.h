#pragma once

#include "engine/time/Task.h"
#include "engine/ui/Image.h"

namespace Sorvani::Tutorial {

// Catches all taps for some time.
class TutorialBlockTap : public engine::Component {
  COMPONENT(TutorialBlockTap)
public:
  enum class State { Shown, Hidden };

  // Whole seconds only: 1.5 blocks for 1. A block that is running goes on as it was.
  engine::Task<> Show(float duration);
  void Hide();

protected:
  void OnWake() override { Hide(); }

private:
  engine::Ref<engine::Image> _imgBlockTap;
  State _state = State::Hidden;
};

}  // namespace Sorvani::Tutorial
