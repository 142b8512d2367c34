#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"

// Labels that write themselves.

namespace Orvo::UI {

// In 16-bit units, as text speeds and indexes are meant.
inline int CountCharacters(std::string_view text) {
  int count = 0;
  for (unsigned char byte : text) {
    if ((byte & 0xC0) != 0x80) count += byte < 0xF0 ? 1 : 2;
  }
  return count;
}

}  // namespace Orvo::UI

namespace Sorvani::Utils {

// Types a text out, letter by letter.
class TweenDoText : public engine::Component {
  COMPONENT(TweenDoText)
public:
  // A message that comes while another is typed takes its place; the other's callback is dropped unheard.
  void Play(std::string message, float delaySecond, int loops, engine::Callback<void()> completeCb);
  // Shows all of it, and calls the callback.
  void Stop();
  bool IsTweenerRunning() const { return _tweener.IsAlive(); }

  engine::Label* Txt() const { return _txt; }
  float TalkSpeed() const { return _talkSpeed; }  // seconds for a character
  void SetTalkSpeed(float talkSpeed) { _talkSpeed = talkSpeed; }

protected:
  void OnDisable() override;

private:
  void Complete();

  engine::Ref<engine::Label> _txt;
  float _talkSpeed = 0.04f;
  float _minDuration = 1.3f;

  engine::Tween _tweener;
  std::string _message;
  engine::Callback<void()> _completeCb;
};

// Empties the label and reveals the text in it. At least `minDuration`, unless the text is longer.
engine::Tween TypeText(engine::Label* label, const std::string& text, float talkSpeed, float minDuration);

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

// A label that counts down, second by second, and tells once when the time is over.
class UITimeRemainCountdown : public engine::Component {
  COMPONENT(UITimeRemainCountdown)
public:
  engine::Callback<void()> OnTimeOutCallback;

  void Setup(double second, std::string customTimeoutText = {}, engine::Callback<void()> cb = {});
  void SetText();

protected:
  void OnEnable() override { StartRoutine(Tick()); }

private:
  engine::Routine Tick();

  engine::Ref<engine::Label> _txtTime;
  bool _canTextTimeOutEmpty = false;         // else 00:00:00 without a text of its own
  bool _onlyShowDayForMoreThan1Day = false;  // 2d in place of 02d05h

  double _second = 0;
  std::string _customTimeoutText;
  bool _hasCalledCallback = false;
};

// Writes the game's version: prod_1.2.3.
class UIAppVersion : public engine::Component {
  COMPONENT(UIAppVersion)
protected:
  void OnStart() override;

private:
  engine::Ref<engine::Label> _txt;
};

}  // namespace Sorvani::UI
