/*
 * Reveals a label's text over time with a single tween. Play stores the message and callback; the
 * tween's end and Stop both finish through Complete, which hands the callback over once.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/TweenDoText.h"

#include "engine/ui/Fades.h"
#include "frameworks/ui/UIText/CountCharacters.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenDoText) {
  FIELDS(_txt, _talkSpeed, _minDuration);
}

Tween TypeText(Label* label, const std::string& text, float talkSpeed, float minDuration) {
  label->SetText(text);
  label->SetVisibleCharacters(0);
  // With 0.04 s a character and a minimum of 1.3 s, 10 characters take 1.3 s and 50 take 2 s.
  float seconds = std::max(talkSpeed * static_cast<float>(Orvo::UI::CountCharacters(text)), minDuration);
  return RevealText(label, seconds).SetEase(Ease::Linear);
}

void TweenDoText::Play(std::string message, float delaySecond, int loops, Callback<void()> completeCb) {
  _message = std::move(message);
  _completeCb = std::move(completeCb);
  _tweener.Kill();
  _tweener = TypeText(_txt, _message, _talkSpeed, _minDuration);
  _tweener.SetDelay(delaySecond).SetLoops(loops).OnComplete(this, [this] { Complete(); });
}

void TweenDoText::Complete() {
  _tweener = {};
  // Emptied before the call, so a callback that starts the next message doesn't lose the new
  // callback.
  Callback<void()> callback = std::exchange(_completeCb, {});
  if (callback) callback();
}

void TweenDoText::Stop() {
  _tweener.Kill();
  if (_txt) {
    _txt->SetText(_message);
    _txt->SetVisibleCharacters(-1);
  }
  Complete();
}

void TweenDoText::OnDisable() {
  _tweener.Kill();
}

}  // namespace Sorvani::Utils
