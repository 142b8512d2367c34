/*
 * Plays tutorial dialogues with their speakers, and starts and ends the effects of a tutorial
 * step. A dialogue walks through its messages by index: each is typed out, the next button appears
 * when the typing completes, and a tap on it plays the following message or, after the last, calls
 * the completion callback. The settings below share a pattern of Show and Hide tasks. Some await
 * their effect and so hold up whoever awaits them, while others only start it and return.
 */
#include "frameworks/ui/offered/Tutorial.h"

#include "engine/ui/Fades.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/UIHelpers.h"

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
DESCRIBE(TutorialAutoNextSetting) {
  FIELDS(_tutStep, Milisecond);
}
DESCRIBE(TutorialSkipSetting) {
  FIELDS(_skip, _alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
}
DESCRIBE(TutorialOnOffObjectSetting) {
  FIELDS(_lstObjs, _delaySecond, _isHide);
}
DESCRIBE(TutorialFocusMaskSetting) {
  FIELDS(_rTransPoint, _shape, _scale, _delaySecond, _hideWhenNextStep);
}
DESCRIBE(TutorialFadeSetting) {
  FIELDS(_canvasGroup, _from, _to, _delay, _duration, _loops, _instant, _isHide, _isHideInstant);
}
DESCRIBE(TutorialDoTextSetting) {
  FIELDS(_txt, _talkSpeed, _delay, _loops);
}
DESCRIBE(TutorialDialogueSetting) {
  FIELDS(_dialogue, _lstMessages, OnComplete, OnSkip);
}
DESCRIBE(TutorialHandMoveSetting) {
  FIELDS(_lstPoints, _delaySecond, _durSecond, _isLoop);
}

namespace {

constexpr float HideSeconds = 0.5f;

void SetActive(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}

}  // namespace

void TutorialDialogueNPC::Show(SceneObject* container, const std::string& emotion, bool isSpeaking) {
  Owner()->SetActive(true);
  // The parent is set before the position and scale, which are relative to it. The figure thus
  // lands on the container's origin wherever it stood before.
  Owner()->SetParent(container);
  Owner()->SetLocalPosition({});
  // An empty emotion leaves the running animation alone.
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
  // The first figure with the key is taken. If none has it, the former one is hidden and the place
  // stays active with only the name.
  TutorialDialogueNPC* next = nullptr;
  for (const Ref<TutorialDialogueNPC>& npc : _lstNpcs) {
    if (!next && npc && npc->Key() == npcKey) next = npc;
  }
  // A figure that speaks again isn't hidden in between, so only its emotion, scale and colour
  // change.
  if (_npc && _npc != next) _npc->Hide();
  _npc = next;
  if (next) next->Show(_transContainer, emotion, isTalking);
  if (_objNpcName) _objNpcName->SetActive(isTalking);
}

void TutorialDialogueNPCPosition::Hide() {
  if (_npc) _npc->Hide();
  if (_objNpcName) _objNpcName->SetActive(false);
  Owner()->SetActive(false);
}

// The speaking side is false for the left and true for the right. A side without a key is hidden
// whole, even if it is the one speaking.
void TutorialDialogueNPCManager::Setup(const DialogueNPCInfo& left, const DialogueNPCInfo& right,
                                       bool speakingSide) {
  auto setUp = [](TutorialDialogueNPCPosition* side, const DialogueNPCInfo& info, bool isTalking) {
    if (!side) return;
    if (info.Npc.empty()) return side->Hide();
    side->Setup(info.Npc, info.NpcName, info.Emotion, isTalking);
  };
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
    // Rests on the order of the enum: parts in a state after Shown aren't told to hide.
    if (part && part->VisibilityState() <= VisibilityState::Shown) part->Hide(instant);
  }
}

void TutorialDialogue::Show(std::vector<DialogueMessage> messages, Callback onComplete, Callback onSkip) {
  // A hide still waiting from before would otherwise switch the new dialogue off in the middle of
  // its first message.
  _hide.Stop();
  _index = 0;
  _lstMessages = std::move(messages);
  _onComplete = std::move(onComplete);
  _onSkip = std::move(onSkip);
  Owner()->SetActive(true);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  if (_animComp) _animComp->Show();
  if (!_lstMessages.empty()) return PlayAMessage(_lstMessages[0]);
  // Called through a copy, since the callback may call Show again and replace _onComplete while it
  // runs. With no messages the dialogue completes at once.
  if (Callback complete = _onComplete) complete();
}

// The next button stays away until the message is fully shown; whether typing can be cut short or
// the dialogue skipped is up to each message.
void TutorialDialogue::PlayAMessage(const DialogueMessage& message) {
  SetActive(_objBtnNext, false);
  SetActive(_objBtnQuickSpeak, message.CanQuickSpeak);
  SetActive(_objBtnSkip, message.CanSkip);
  if (_npcComp) _npcComp->Setup(message.NpcLeft, message.NpcRight, message.SpeakingSide);
  _doTextMessage->Play(message.Content, 0, 0, {this, [this] { CompleteAMessage(); }});
}

// Reached both when the typing ends by itself and through the quick speak button, as stopping the
// text calls the same callback.
void TutorialDialogue::CompleteAMessage() {
  SetActive(_objBtnNext, true);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StartLoopAnimation();
}

void TutorialDialogue::OnBtnQuickSpeakClick() {
  _doTextMessage->Stop();
}

void TutorialDialogue::OnBtnNextClick() {
  ++_index;
  if (_index < _lstMessages.size()) return PlayAMessage(_lstMessages[_index]);
  if (Callback complete = _onComplete) complete();
}

// Neither stops the typing nor hides the dialogue; that is left to the callback.
void TutorialDialogue::OnBtnSkipClick() {
  if (Callback skip = _onSkip) skip();
}

void TutorialDialogue::Hide(bool instant) {
  _hide.Stop();
  _hide = StartRoutine(HideCorountine(instant));
}

Routine TutorialDialogue::HideCorountine(bool instant) {
  if (_animComp) _animComp->Hide(instant);
  if (_uiAnimArrowNext) _uiAnimArrowNext->StopLoopAnimation();
  SetActive(_objBtnNext, false);
  SetActive(_objBtnQuickSpeak, false);
  SetActive(_objBtnSkip, false);
  // The object stays active for half a second so that its parts can play their hiding, which
  // switching it off would cut short. An instant hide waits just as long.
  co_await Seconds(HideSeconds);
  Owner()->SetActive(false);
}

namespace {

constexpr float ShortestSeconds = 1.3f;

void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) {
    if (object) object->SetActive(active);
  }
}

}  // namespace

Task<> TutorialAutoNextSetting::Show() {
  // Started but not awaited, so the step doesn't wait for the time that leads out of it.
  Waiting();
  co_return;
}

Task<> TutorialAutoNextSetting::Waiting() {
  // Zero or less means no automatic step. Otherwise 1500 waits 1.5 seconds, and the object is
  // checked again afterwards because it may have been switched off meanwhile.
  if (Milisecond <= 0) co_return;
  co_await Seconds(Milisecond / 1000.0);
  if (Owner()->IsActive() && _tutStep) _tutStep->Next();
}

Task<> TutorialSkipSetting::Show() {
  if (_skip) _skip->Show(_alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
  co_return;
}

Task<> TutorialSkipSetting::Hide() {
  if (_skip) _skip->Hide();
  co_return;
}

Task<> TutorialOnOffObjectSetting::Show() {
  Waiting();
  co_return;
}

Task<> TutorialOnOffObjectSetting::Hide() {
  if (!_isHide) co_return;
  // Comes before the switching off, since a show still in its delay could otherwise turn the
  // objects on again.
  _newest.Cancel();
  SetAllActive(_lstObjs, false);
}

// The objects are off during the delay, even if they were on before, and come on only if the wait
// returns true.
Task<> TutorialOnOffObjectSetting::Waiting() {
  _newest.Begin();
  SetAllActive(_lstObjs, false);
  if (co_await _newest.Wait(_delaySecond)) SetAllActive(_lstObjs, true);
}

Task<> TutorialFocusMaskSetting::Show() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  if (!mask || !_rTransPoint) co_return;
  // The target's screen point is worked out before the delay begins.
  co_await mask->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _scale.XY(), _shape}, _delaySecond);
}

Task<> TutorialFocusMaskSetting::Hide() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  if (mask && _hideWhenNextStep) co_await mask->Hide();
}

Task<> TutorialFadeSetting::Show() {
  if (!_canvasGroup) co_return;
  _tweener.Kill();
  _canvasGroup->SetAlpha(_from);
  if (_instant) {
    if (_delay > 0) co_await Delay(_delay);
    _canvasGroup->SetAlpha(1);
    co_return;
  }
  _tweener = FadeTo(_canvasGroup, _to, _duration).SetDelay(_delay).SetLoops(_loops);
  // Covers the delay and a single run: 0.2 and 0.5 seconds wait 0.7. Further loops go on after
  // Show has returned.
  co_await Delay(_duration + _delay);
}

Task<> TutorialFadeSetting::Hide() {
  if (!_canvasGroup) co_return;
  // Comes before the check of _isHide, so that a looping fade ends with its step even when the
  // group is to stay visible.
  _tweener.Kill();
  if (!_isHide) co_return;
  if (_isHideInstant) {
    _canvasGroup->SetAlpha(0);
  } else {
    _tweener = FadeTo(_canvasGroup, 0, _duration);
  }
  // An instant hide waits for the duration as well, so both ways take the same time for whoever
  // awaits them.
  co_await Delay(_duration);
}

void TutorialFadeSetting::OnDisable() {
  _tweener.Kill();
}

Task<> TutorialDoTextSetting::Show() {
  if (!_txt) co_return;
  _tweener.Kill();
  // Types the text the label already holds. The tween isn't awaited, so Show returns while the
  // letters still appear.
  _tweener = Utils::TypeText(_txt, _txt->Text(), _talkSpeed, ShortestSeconds);
  _tweener.SetDelay(_delay).SetLoops(_loops);
}

void TutorialDoTextSetting::OnDisable() {
  _tweener.Kill();
}

Task<> TutorialHandMoveSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand) co_return;
  TutorialHand::MoveParam param{{}, _durSecond, _isLoop};
  // The markers' order is the hand's path, and each gives its rotation and scale along with its
  // place. Empty entries are left out, which joins their neighbours directly.
  for (const Ref<RectTransform>& marker : _lstPoints) {
    if (!marker) continue;
    const SceneObject* object = marker->Owner();
    param.LstPoints.push_back(
        {Orvo::UI::ScreenPointOf(marker), object->LocalRotation(), object->LocalScale().XY()});
  }
  co_await hand->ShowMove(std::move(param), static_cast<float>(_delaySecond));
}

Task<> TutorialHandMoveSetting::Hide() {
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
