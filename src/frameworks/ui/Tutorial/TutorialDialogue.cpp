/*
 * Plays a list of messages one by one, each with its text, its buttons and up to two characters.
 * Show starts at message 0, PlayAMessage sets up the characters and starts the text, and the text
 * effect calls CompleteAMessage, which offers the next button. A click there moves _index on until
 * the list is used up. Each message passes from the manager to its two sides, and from a side to
 * the character that stands there.
 */
#include "frameworks/ui/Tutorial/TutorialDialogue.h"

namespace Sorvani::Tutorial {

using namespace engine;
using Orvo::UI::UIAnimationComponent;
using Orvo::UI::VisibilityState;

DESCRIBE(DialogueNPCInfo) {
  FIELDS(Npc, NpcName, UseLocalization, Emotion);
}
DESCRIBE(DialogueMessage) {
  FIELDS(NpcLeft, NpcRight, SpeakingSide, Content, UseLocalization, CanQuickSpeak, CanSkip);
}
DESCRIBE(TutorialDialogueNPC) {
  FIELDS(_key, _animator, _lstImgs, _talkingScale, _talkingColor, _noTalkingScale, _noTalkingColor);
}
DESCRIBE(TutorialDialogueNPCPosition) {
  FIELDS(_transContainer, _lstNpcs, _objNpcName, _txtNpcName, _npc);
}
DESCRIBE(TutorialDialogueNPCManager) {
  FIELDS(_npcLeft, _npcRight);
}
DESCRIBE(TutorialDialogueAnim) {
  FIELDS(_lstAnimComps);
}
DESCRIBE(TutorialDialogue) {
  FIELDS(_doTextMessage, _objBtnQuickSpeak, _objBtnNext, _objBtnSkip, _uiAnimArrowNext, _npcComp, _animComp);
  METHODS(OnBtnQuickSpeakClick, OnBtnNextClick, OnBtnSkipClick);
}

namespace {

constexpr float HideSeconds = 0.5f;

void SetActive(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}

}  // namespace

void TutorialDialogueNPC::Show(SceneObject* container, const std::string& emotion, bool isSpeaking) {
  Owner()->SetActive(true);
  Owner()->SetParent(container);
  Owner()->SetLocalPosition({});
  if (_animator && !emotion.empty()) _animator->Player().Play(emotion);
  float scale = isSpeaking ? _talkingScale : _noTalkingScale;
  Owner()->SetLocalScale({scale, scale, 1});
  for (const Ref<Graphic>& image : _lstImgs) {
    if (image) image->SetColor(isSpeaking ? _talkingColor : _noTalkingColor);
  }
}

void TutorialDialogueNPC::Hide() {
  Owner()->SetActive(false);
}

void TutorialDialogueNPCPosition::Setup(const std::string& npcKey, const std::string& npcName,
                                        const std::string& emotion, bool isTalking) {
  Owner()->SetActive(true);
  _npcKey = npcKey;
  if (_txtNpcName) _txtNpcName->SetText(npcName);
  TutorialDialogueNPC* next = nullptr;
  for (const Ref<TutorialDialogueNPC>& npc : _lstNpcs) {
    // The first character with the key wins; a later one with the same key is passed over.
    if (!next && npc && npc->Key() == npcKey) next = npc;
  }
  // The old character is hidden only if another takes its place, so one that stays for several
  // messages remains active throughout. A key that is not in the list makes next null and leaves
  // the place empty.
  if (_npc && _npc != next) _npc->Hide();
  _npc = next;
  if (next) next->Show(_transContainer, emotion, isTalking);
  if (_objNpcName) _objNpcName->SetActive(isTalking);
}

void TutorialDialogueNPCPosition::Hide() {
  // _npc is kept, so the next Setup can still compare it with the character it finds.
  if (_npc) _npc->Hide();
  if (_objNpcName) _objNpcName->SetActive(false);
  Owner()->SetActive(false);
}

void TutorialDialogueNPCManager::Setup(const DialogueNPCInfo& left, const DialogueNPCInfo& right,
                                       bool speakingSide) {
  auto setUp = [](TutorialDialogueNPCPosition* side, const DialogueNPCInfo& info, bool isTalking) {
    if (!side) return;
    if (info.Npc.empty()) return side->Hide();
    side->Setup(info.Npc, info.NpcName, info.Emotion, isTalking);
  };
  // With SpeakingSide false the left one talks and the right one listens; true turns this round.
  setUp(_npcLeft, left, !speakingSide);
  setUp(_npcRight, right, speakingSide);
}

void TutorialDialogueNPCManager::HideAll() {
  if (_npcLeft) _npcLeft->Hide();
  if (_npcRight) _npcRight->Hide();
}

void TutorialDialogueAnim::Show() {
  for (const Ref<UIAnimationComponent>& part : _lstAnimComps) {
    if (part) part->Show();
  }
}

void TutorialDialogueAnim::Hide(bool instant) {
  for (const Ref<UIAnimationComponent>& part : _lstAnimComps) {
    // Relies on the order of the enum: a part whose state comes after Shown is left alone.
    if (part && part->VisibilityState() <= VisibilityState::Shown) part->Hide(instant);
  }
}

void TutorialDialogue::Show(std::vector<DialogueMessage> messages, Callback onComplete, Callback onSkip) {
  // A hide that is still waiting would otherwise switch the box off during the new dialogue.
  _hide.Stop();
  _index = 0;
  _lstMessages = std::move(messages);
  _onComplete = std::move(onComplete);
  _onSkip = std::move(onSkip);
  Owner()->SetActive(true);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  if (_animComp) _animComp->Show();
  if (!_lstMessages.empty()) return PlayAMessage(_lstMessages[0]);
  // A copy is called, because the callback may start another dialogue with Show, which replaces
  // _onComplete while it runs.
  if (Callback complete = _onComplete) complete();
}

void TutorialDialogue::PlayAMessage(const DialogueMessage& message) {
  // Next is withheld until the text effect reports that it is done.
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
  // _index stays as it is; going on to another message is left to the next button.
  _doTextMessage->Stop();
}

void TutorialDialogue::OnBtnNextClick() {
  ++_index;
  // With two messages, the first click makes _index 1 and plays the second one; the next click
  // makes it 2, which is past the end, and completes the dialogue.
  if (_index < _lstMessages.size()) return PlayAMessage(_lstMessages[_index]);
  if (Callback complete = _onComplete) complete();
}

void TutorialDialogue::OnBtnSkipClick() {
  if (Callback skip = _onSkip) skip();
}

void TutorialDialogue::Hide(bool instant) {
  // One hide at a time: a second call starts the half second anew.
  _hide.Stop();
  _hide = StartRoutine(HideCorountine(instant));
}

Routine TutorialDialogue::HideCorountine(bool instant) {
  if (_animComp) _animComp->Hide(instant);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  // The buttons go before the wait, so none can be tapped while the box is leaving.
  SetActive(_objBtnNext, false);
  SetActive(_objBtnQuickSpeak, false);
  SetActive(_objBtnSkip, false);
  co_await Seconds(HideSeconds);
  Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
