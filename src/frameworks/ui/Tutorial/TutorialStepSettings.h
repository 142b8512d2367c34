#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/TutorialDialogue.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/Tutorial/TutorialOverlay.h"
#include "frameworks/ui/UIFocusMask.h"
#include "frameworks/ui/UIHelpers.h"

// What a lesson's step can do.

namespace Sorvani::Tutorial {

// Goes on by itself after a while. A step that isn't fully shown by then waits for the player.
class TutorialAutoNextSetting : public TutorialStepSetting {
  COMPONENT(TutorialAutoNextSetting)
public:
  engine::Task<> Show() override;

private:
  engine::Task<> Waiting();

  engine::Ref<TutorialStep> _tutStep;
  int Milisecond = 0;  // 0: never
};

// Lets a step's button be pressed once, and only while the step is fully shown. What the button does is told
// elsewhere.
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
  int _milisecondDelay = 0;
  bool _inactiveAfterClick = true;
};

// Switches objects off for a while, at the beginning of the step.
class TutorialOnOffObjectSetting : public TutorialStepSetting {
  COMPONENT(TutorialOnOffObjectSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Task<> Waiting();

  std::vector<engine::Ref<engine::SceneObject>> _lstObjs;
  float _delaySecond = 0;
  bool _isHide = false;  // and off when the step ends
  Orvo::UI::NewestWish _newest;
};

// Dims the screen. Unless told so, the cover stays for the next step.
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

// Covers the screen except for a hole around a marker.
class TutorialFocusMaskSetting : public TutorialStepSetting {
  COMPONENT(TutorialFocusMaskSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  Utils::FocusMaskShape _shape = Utils::FocusMaskShape::Circle;
  engine::Vector3 _scale{1, 1, 1};
  float _delaySecond = 0;
  bool _hideWhenNextStep = true;
};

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

// Types out what stands in a label.
class TutorialDoTextSetting : public TutorialStepSetting {
  COMPONENT(TutorialDoTextSetting)
public:
  engine::Task<> Show() override;

protected:
  void OnDisable() override;

private:
  engine::Ref<engine::Label> _txt;
  float _talkSpeed = 0.04f;  // seconds for a character
  float _delay = 0;
  int _loops = 0;

  engine::Tween _tweener;
};

// Holds the talk that belongs to a step. Whoever starts the dialogue takes it from here; the step itself
// doesn't.
class TutorialDialogueSetting : public TutorialStepSetting {
  COMPONENT(TutorialDialogueSetting)
public:
  engine::SceneEvent OnComplete, OnSkip;

  TutorialDialogue* Dialogue() const { return _dialogue; }
  const std::vector<DialogueMessage>& LstMessages() const { return _lstMessages; }

private:
  engine::Ref<TutorialDialogue> _dialogue;
  std::vector<DialogueMessage> _lstMessages;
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

// Lets the hand glide once along markers; the step is shown when it has arrived.
class TutorialHandMoveSetting : public TutorialStepSetting {
  COMPONENT(TutorialHandMoveSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  std::vector<engine::Ref<engine::RectTransform>> _lstPoints;
  int _delaySecond = 0;
  float _durSecond = 0.5f;  // from marker to marker
  bool _isLoop = true;
};

}  // namespace Sorvani::Tutorial
