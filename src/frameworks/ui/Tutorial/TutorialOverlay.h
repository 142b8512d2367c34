#pragma once

#include "engine/time/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIHelpers.h"

// What lies over the screen during a lesson: a dark cover, one that catches taps, and the skip button.

namespace Sorvani::Tutorial {

// Dims the whole screen behind what the player is to look at. A new show or hide ends the running one
// quietly.
class TutorialOverlay : public Orvo::ManualSingletonMono<TutorialOverlay> {
  COMPONENT(TutorialOverlay)
public:
  struct Param {
    float Alpha = 0;       // 0 to 1
    bool RayCast = false;  // nothing below can be tapped
  };

  engine::Task<> Show(Param p, float delaySecond = 0);
  engine::Task<> Hide();

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<engine::Image> _imgOverlay;
  float _durSecond = 0.25f;

  Orvo::UI::NewestWish _newest;
};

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

// The button with which the player may skip a step.
class TutorialSkip : public engine::Component {
  COMPONENT(TutorialSkip)
public:
  // Shows the button at a corner of the screen, after a while; not if it is hidden before that.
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
