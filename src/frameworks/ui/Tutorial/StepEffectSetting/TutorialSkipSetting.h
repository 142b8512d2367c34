/*
 * Holds where and when a step's skip button appears, and whether a click hides it.
 */
#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/Basic/TutorialSkip.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Offers the skip button.
class TutorialSkipSetting : public TutorialStepSetting {
  COMPONENT(TutorialSkipSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<TutorialSkip> _skip;
  engine::AnchorCorner _alignment = engine::AnchorCorner::LowerCenter;
  engine::Vector2 _anchorPos;
  // In thousandths of a second, unlike the overlay and tip settings: 1500 is 1.5 seconds.
  int _milisecondDelay = 0;
  bool _inactiveAfterClick = true;
};

}  // namespace Sorvani::Tutorial
