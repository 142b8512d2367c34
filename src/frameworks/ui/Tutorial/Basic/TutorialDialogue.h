#pragma once

#include "engine/base/Callback.h"
#include "frameworks/ui/Tutorial/Basic/TutorialDialogueNPC.h"
#include "frameworks/ui/UIAnimation/UIAnimationComponent.h"
#include "frameworks/ui/Utils/UI/TweenEffect/TweenDoText.h"

namespace Sorvani::Tutorial {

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

}  // namespace Sorvani::Tutorial
