#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"

// What a lesson's step can do.

namespace Sorvani::Tutorial {

// Lets a step's button be pressed once, and only while the step is fully shown. What the button does is set
// on the button itself.
class TutorialButtonSetting : public engine::Component {
  COMPONENT(TutorialButtonSetting)
protected:
  void OnWake() override;

private:
  void OnClick();
  void OnStateChange(TutorialStepState state);

  engine::Ref<TutorialStep> _step;
  engine::Ref<engine::Button> _btn;
};

// Dims the screen. The cover stays for the next step unless _hideWhenNextStep is set.
class TutorialOverlaySetting : public TutorialStepSetting {
  COMPONENT(TutorialOverlaySetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  int _alpha = 168;  // of 255
  bool _raycastTarget = true;
  float _delaySecond = 0;
  bool _hideWhenNextStep = false;
};

// Shows the speech bubble at a marker; a mirrored marker mirrors it.
class TutorialTipSetting : public TutorialStepSetting {
  COMPONENT(TutorialTipSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  float _delaySecond = 0;
  std::string _message;
  bool _useLocalization = true;  // the message is a key
  bool _hideWhenNextStep = true;
};

// Lets the hand tap on a marker.
class TutorialHandTouchSetting : public TutorialStepSetting {
  COMPONENT(TutorialHandTouchSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  bool _showCircle = true;
  float _delaySecond = 0;
};

}  // namespace Sorvani::Tutorial
