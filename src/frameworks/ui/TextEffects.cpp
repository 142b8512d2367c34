/*
 * Types text into labels over time, counts a remaining time down on a label, and writes the
 * version. TweenDoText keeps message, callback and tween together: Play starts them, and both the
 * tween's end and Stop lead to Complete. The countdown is filled by Setup and driven by Tick,
 * while SetText both writes the time and notices its end.
 */
#include "frameworks/ui/TextEffects.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenDoText) {
  FIELDS(_txt, _talkSpeed, _minDuration);
}

Tween TypeText(Label* label, const std::string& text, float talkSpeed, float minDuration) {
  label->SetText(text);
  label->SetVisibleCharacters(0);
  // With 0.04 seconds a character and a minimum of 1.3, 20 characters would need 0.8 seconds and
  // get 1.3, while 50 get their full 2.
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
  // Tween and callback leave their members before the call, so the callback may start another Play
  // without its new state being wiped afterwards. A second Complete finds no callback and does
  // nothing.
  _tweener = {};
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

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITimeRemainCountdown) {
  FIELDS(_txtTime, _canTextTimeOutEmpty, _onlyShowDayForMoreThan1Day);
}
DESCRIBE(UIAppVersion) {
  FIELDS(_txt);
}

void UITimeRemainCountdown::Setup(double second, std::string customTimeoutText, Callback<void()> cb) {
  _second = second;
  _customTimeoutText = std::move(customTimeoutText);
  OnTimeOutCallback = std::move(cb);
  _hasCalledCallback = false;
  SetText();
}

void UITimeRemainCountdown::SetText() {
  auto write = [this](const std::string& text) {
    if (_txtTime) _txtTime->SetText(text);
  };
  if (_second > 0) {
    return write(_onlyShowDayForMoreThan1Day ? Orvo::DateUtils::ParseTimeSpanToString2(_second)
                                             : Orvo::DateUtils::ParseTimeSpanToString(_second));
  }
  write(_customTimeoutText.empty() && !_canTextTimeOutEmpty ? "00:00:00" : _customTimeoutText);
  // The flag is set before the call, so a callback that writes the text again isn't called twice.
  // Setup clears it for the next countdown.
  if (std::exchange(_hasCalledCallback, true)) return;
  // Calls a copy, because the callback may use Setup and so replace the member while it runs.
  if (Callback<void()> callback = OnTimeOutCallback) callback();
}

Routine UITimeRemainCountdown::Tick() {
  // Goes on below zero, so a later Setup is picked up by the same loop. Its first second may be
  // shorter, as the beat isn't restarted.
  while (true) {
    co_await Seconds(1);
    _second -= 1;
    SetText();
  }
}

void UIAppVersion::OnStart() {
  if (_txt) _txt->SetText("prod_" + Device::VersionText());
}

}  // namespace Sorvani::UI
