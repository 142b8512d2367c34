#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"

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
