#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Fades a part of the screen in, and out again if it is told so.
class TutorialFadeSetting : public TutorialStepSetting {
  COMPONENT(TutorialFadeSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

protected:
  void OnDisable() override;

private:
  engine::Ref<engine::CanvasGroup> _canvasGroup;
  float _from = 0, _to = 0;
  float _delay = 0, _duration = 0.5f;
  int _loops = 1;         // the step waits for the first only
  bool _instant = false;  // fully visible after the delay, whatever `_to` says
  bool _isHide = false, _isHideInstant = false;

  engine::Tween _tweener;
};

}  // namespace Sorvani::Tutorial
