#pragma once

#include <limits>
#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIHelpers.h"

// Labels that write themselves, and frames that follow a text.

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

// Which sides follow the text.
enum class SizerMode { None, Horizontal, Vertical, Both };
DESCRIBED_ENUM(SizerMode)

// Keeps its rectangle as large as a text, within limits.
class RichTextSizer : public engine::Component {
  COMPONENT(RichTextSizer)
public:
  using Mode = SizerMode;

  engine::Ref<engine::Label> Text;
  bool ResizeTextObject = true;  // the label's own rectangle too
  engine::Vector2 Padding;
  engine::Vector2 MaxSize{1000, std::numeric_limits<float>::infinity()}, MinSize;
  SizerMode ControlAxes = SizerMode::Both;
  Orvo::UI::SceneValueEvent<engine::Vector2> OnChangeSizeEvent;  // with the label's size

  // Fits anew in the next frame, whether anything has changed or not.
  virtual void Refresh() { _forceRefresh = true; }

protected:
  virtual float MinX() const;
  virtual float MinY() const;
  virtual float MaxX() const;
  virtual float MaxY() const;

  void OnUpdate() override;

private:
  bool Follows(SizerMode axis) const { return (static_cast<int>(ControlAxes) & static_cast<int>(axis)) != 0; }
  void Resize(engine::Vector2 size);

  uint32_t _lastVersion = 0;  // of the label
  SizerMode _lastControlAxes = SizerMode::None;
  engine::Vector2 _lastSize;
  bool _forceRefresh = true;
};

// Keeps a sprite behind a text in the world as large as the text.
class BgAutoResizeFollowText : public engine::Component {
  COMPONENT(BgAutoResizeFollowText)
public:
  void OnChangeSize(engine::Vector2 textSize);

private:
  engine::Ref<engine::SpriteRenderer> _sprBg;
  engine::Ref<engine::RectTransform> _rTransText;
  engine::Vector2 _padding{0.2f, 0};
};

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
