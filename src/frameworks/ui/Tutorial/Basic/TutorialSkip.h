#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Utils/NewestWish.h"

namespace Sorvani::Tutorial {

// The button with which the player may skip a step.
class TutorialSkip : public engine::Component {
  COMPONENT(TutorialSkip)
public:
  // At a corner of the screen, after a while; not if it is hidden before.
  engine::Task<> Show(engine::AnchorCorner alignment, engine::Vector2 anchorPosition, int milisecondDelay,
                      bool inactiveAfterClick);
  void Hide();
  // Asks the tutorial's current step to skip.
  void OnButtonClick();

private:
  engine::Ref<engine::RectTransform> _rTrans;
  bool _inactiveAfterClick = true;
  Orvo::UI::NewestWish _newest;
};

}  // namespace Sorvani::Tutorial
