#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/Tutorial/TutorialOverlay.h"
#include "frameworks/ui/UIFocusMask.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/offered/Effects.h"
#include "frameworks/ui/offered/Texts.h"

// The dialogue box, and the characters who speak in it.

namespace Sorvani::Tutorial {

// One of the two characters of a dialogue, for one message.
struct DialogueNPCInfo {
  std::string Npc = "Darro";  // key of the character; empty hides this side
  std::string NpcName = "Darro";
  bool UseLocalization = true;
  std::string Emotion;  // a clip; empty: as it was

  DESCRIBED(DialogueNPCInfo)
};

struct DialogueMessage {
  DialogueNPCInfo NpcLeft, NpcRight;
  bool SpeakingSide = false;  // true: the right one speaks
  std::string Content;
  bool UseLocalization = true;
  bool CanQuickSpeak = true;  // a tap completes the text
  bool CanSkip = false;

  DESCRIBED(DialogueMessage)
};

// A character of a dialogue: large and bright while it speaks, smaller and grey while it listens.
class TutorialDialogueNPC : public engine::Component {
  COMPONENT(TutorialDialogueNPC)
public:
  const std::string& Key() const { return _key; }
  void Show(engine::SceneObject* container, const std::string& emotion, bool isSpeaking);
  void Hide();

private:
  std::string _key;
  engine::Ref<engine::RigGraphic> _animator;  // may be none
  std::vector<engine::Ref<engine::Graphic>> _lstImgs;
  float _talkingScale = 1, _noTalkingScale = 0.7f;
  engine::Color _talkingColor, _noTalkingColor{0.5f, 0.5f, 0.5f, 1};
};

// One side of the dialogue: the characters that may stand there, and a plate with the speaker's name.
class TutorialDialogueNPCPosition : public engine::Component {
  COMPONENT(TutorialDialogueNPCPosition)
public:
  const std::string& NpcKey() const { return _npcKey; }
  void Setup(const std::string& npcKey, const std::string& npcName, const std::string& emotion,
             bool isTalking);
  void Hide();

private:
  engine::Ref<engine::SceneObject> _transContainer;
  std::vector<engine::Ref<TutorialDialogueNPC>> _lstNpcs;
  engine::Ref<engine::SceneObject> _objNpcName;
  engine::Ref<engine::Label> _txtNpcName;
  engine::Ref<TutorialDialogueNPC> _npc;  // who stands there

  std::string _npcKey;
};

class TutorialDialogueNPCManager : public engine::Component {
  COMPONENT(TutorialDialogueNPCManager)
public:
  virtual void Setup(const DialogueNPCInfo& left, const DialogueNPCInfo& right, bool speakingSide);
  void HideAll();

private:
  engine::Ref<TutorialDialogueNPCPosition> _npcLeft, _npcRight;
};

// The parts of the dialogue box that come and go with it.
class TutorialDialogueAnim : public engine::Component {
  COMPONENT(TutorialDialogueAnim)
public:
  void Show();
  void Hide(bool instant);

private:
  std::vector<engine::Ref<Orvo::UI::UIAnimationComponent>> _lstAnimComps;
};

// A talk between two characters, one message at a time. At its end, or when the player skips it, it tells its
// caller, who decides when to hide it.
class TutorialDialogue : public engine::Component {
  COMPONENT(TutorialDialogue)
public:
  using Callback = engine::Callback<void()>;

  // An empty list is complete at once.
  void Show(std::vector<DialogueMessage> messages, Callback onComplete = {}, Callback onSkip = {});
  // Gone half a second later, also at once.
  void Hide(bool instant);

  void OnBtnQuickSpeakClick();
  void OnBtnNextClick();
  void OnBtnSkipClick();

private:
  void PlayAMessage(const DialogueMessage& message);
  void CompleteAMessage();
  engine::Routine HideCorountine(bool instant);

  engine::Ref<Utils::TweenDoText> _doTextMessage;
  engine::Ref<engine::SceneObject> _objBtnQuickSpeak, _objBtnNext, _objBtnSkip;
  engine::Ref<Orvo::UI::UIAnimationComponent> _uiAnimArrowNext;
  engine::Ref<TutorialDialogueNPCManager> _npcComp;
  engine::Ref<TutorialDialogueAnim> _animComp;

  std::vector<DialogueMessage> _lstMessages;
  Callback _onComplete, _onSkip;
  size_t _index = 0;
  engine::RoutineHandle _hide;
};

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
