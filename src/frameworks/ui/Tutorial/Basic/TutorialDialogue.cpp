/*
 * Plays a list of dialogue messages one by one and reports when the player is through or skips.
 * Show stores the list and the callbacks and starts the first message. When its text is out, the
 * text component calls CompleteAMessage, which offers the next button, and OnBtnNextClick moves
 * _index on.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialDialogue.h"

namespace Sorvani::Tutorial {

using namespace engine;
using Orvo::UI::UIAnimationComponent;
using Orvo::UI::VisibilityState;

namespace {

// The same wait whatever the animations need; a part that takes longer to hide is cut off with the
// box.
constexpr float HideSeconds = 0.5f;

void SetActive(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}

}  // namespace

DESCRIBE(TutorialDialogueAnim) {
  FIELDS(_lstAnimComps);
}
DESCRIBE(TutorialDialogue) {
  FIELDS(_doTextMessage, _objBtnQuickSpeak, _objBtnNext, _objBtnSkip, _uiAnimArrowNext, _npcComp, _animComp);
  METHODS(OnBtnQuickSpeakClick, OnBtnNextClick, OnBtnSkipClick);
}

void TutorialDialogueAnim::Show() {
  for (const Ref<UIAnimationComponent>& part : _lstAnimComps) {
    if (part) part->Show();
  }
}

void TutorialDialogueAnim::Hide(bool instant) {
  for (const Ref<UIAnimationComponent>& part : _lstAnimComps) {
    // Relies on the order of the enum: parts in a state up to Shown are hidden, those in a later
    // state are left alone.
    if (part && part->VisibilityState() <= VisibilityState::Shown) part->Hide(instant);
  }
}

void TutorialDialogue::Show(std::vector<DialogueMessage> messages, Callback onComplete, Callback onSkip) {
  // A Hide still in its wait would otherwise switch the box off in the middle of the new talk.
  _hide.Stop();
  _index = 0;
  _lstMessages = std::move(messages);
  _onComplete = std::move(onComplete);
  _onSkip = std::move(onSkip);
  Owner()->SetActive(true);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  if (_animComp) _animComp->Show();
  if (!_lstMessages.empty()) return PlayAMessage(_lstMessages[0]);
  // Calls a copy, as the callback may start the next talk with Show, which replaces _onComplete.
  if (Callback complete = _onComplete) complete();
}

void TutorialDialogue::PlayAMessage(const DialogueMessage& message) {
  // Next stays away until the text is out, so a message can't be passed over half typed.
  SetActive(_objBtnNext, false);
  SetActive(_objBtnQuickSpeak, message.CanQuickSpeak);
  SetActive(_objBtnSkip, message.CanSkip);
  if (_npcComp) _npcComp->Setup(message.NpcLeft, message.NpcRight, message.SpeakingSide);
  _doTextMessage->Play(message.Content, 0, 0, {this, [this] { CompleteAMessage(); }});
}

void TutorialDialogue::CompleteAMessage() {
  SetActive(_objBtnNext, true);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StartLoopAnimation();
}

void TutorialDialogue::OnBtnQuickSpeakClick() {
  // Stop calls the same callback as the natural end, so the next button appears this way too. Once
  // the text is out the callback is spent, and a further click changes nothing.
  _doTextMessage->Stop();
}

void TutorialDialogue::OnBtnNextClick() {
  ++_index;
  // With three messages, the third click makes the index 3, which is past the end, and the talk is
  // complete.
  if (_index < _lstMessages.size()) return PlayAMessage(_lstMessages[_index]);
  if (Callback complete = _onComplete) complete();
}

void TutorialDialogue::OnBtnSkipClick() {
  if (Callback skip = _onSkip) skip();
}

void TutorialDialogue::Hide(bool instant) {
  // A repeated Hide starts the wait afresh, so the box goes half a second after the latest call.
  _hide.Stop();
  _hide = StartRoutine(HideCorountine(instant));
}

Routine TutorialDialogue::HideCorountine(bool instant) {
  if (_animComp) _animComp->Hide(instant);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  SetActive(_objBtnNext, false);
  SetActive(_objBtnQuickSpeak, false);
  SetActive(_objBtnSkip, false);
  co_await Seconds(HideSeconds);
  Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
