#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/TextLayout.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIHelpers.h"

// Texts that write themselves, count down, have pictures in them, or a frame that follows them.

namespace Orvo::UI {

// Counts UTF-16 units, in which text speeds and indexes are given.
inline int CountCharacters(std::string_view text) {
  int count = 0;
  for (unsigned char byte : text) {
    if ((byte & 0xC0) != 0x80) count += byte < 0xF0 ? 1 : 2;
  }
  return count;
}

// A word that stands for a picture.
struct IconName {
  std::string name;
  const engine::Sprite* sprite = nullptr;
  DESCRIBED(IconName)
};

// Where a link stands in the text. Its indexes count four corners for each character, tags included.
struct HrefInfo {
  int startIndex = 0, endIndex = 0;
  std::string name;                 // its target
  std::vector<engine::Rect> boxes;  // one for each line, from the label's centre
};

// Sits beside a label and adds pictures and links to its text:
//
//   Get 5 [gem] in the <a href=shop>shop</a>!
//
// It doesn't listen for taps: whoever wants links to work asks for their boxes.
class UITextPic : public engine::Component {
  COMPONENT(UITextPic)
public:
  engine::Event<const std::string&> onHrefClick;  // for the host to raise

  const std::string& Text() const { return _text; }
  void SetText(std::string text);
  // What the label shows: icon names as places for pictures, links in their colour.
  const std::string& GetOutputText() const { return _outputText; }
  const std::vector<HrefInfo>& Links() const { return _hrefInfos; }

protected:
  void OnWake() override;
  void OnRectChanged() override { Place(); }

private:
  struct Span {
    size_t begin, end;  // bytes of the output text
  };
  void BuildOutputText();
  void Place();
  void PlacePictures(const std::vector<engine::TextLayout::Glyph>& glyphs);
  void FindLinkBoxes(const std::vector<engine::TextLayout::Glyph>& glyphs);
  engine::Image* PictureAt(size_t index);

  std::string _text;
  std::vector<IconName> inspectorIconList;
  float ImageScalingFactor = 1;  // of the font's size
  std::string hyperlinkColor = "blue";
  engine::Vector2 imageOffset;

  engine::Ref<engine::Label> _label;
  std::string _outputText;
  std::vector<HrefInfo> _hrefInfos;
  std::vector<Span> _hrefSpans;
  std::vector<engine::Ref<engine::Image>> _imagesPool;
};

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

}  // namespace Sorvani::UI
