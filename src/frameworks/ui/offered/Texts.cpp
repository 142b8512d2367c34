/*
 * Types text out, fits rectangles to text, counts time down, and sets pictures and link boxes into
 * a label's text. The sizer checks each frame whether the label, its own size or the followed axes
 * have changed, and measures the text only then or when forced. UITextPic works in two passes:
 * BuildOutputText turns the raw text into tags and byte spans, then Place reads the label's glyphs
 * to find where pictures and links stand. A changed rectangle needs only the second pass.
 */
#include "frameworks/ui/offered/Texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/graphics/Renderer.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenDoText) {
  FIELDS(_txt, _talkSpeed, _minDuration);
}
DESCRIBE(RichTextSizer) {
  FIELDS(Text, ResizeTextObject, Padding, MaxSize, MinSize, ControlAxes, OnChangeSizeEvent);
}
DESCRIBE(BgAutoResizeFollowText) {
  FIELDS(_sprBg, _rTransText, _padding);
  METHODS(OnChangeSize);
}

Tween TypeText(Label* label, const std::string& text, float talkSpeed, float minDuration) {
  label->SetText(text);
  label->SetVisibleCharacters(0);
  // Tags in the text count too. At 0.04 seconds a character and a minimum of 1.3, 20 characters
  // would take 0.8 and so get 1.3 seconds, while 50 get 2.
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
  // Moved out before the call, so that a callback which starts another Play doesn't lose the new
  // callback, and a second Complete finds nothing to call.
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

float RichTextSizer::MinX() const {
  return Follows(SizerMode::Horizontal) ? MinSize.x : GetRect()->Size().x - Padding.x;
}

float RichTextSizer::MinY() const {
  return Follows(SizerMode::Vertical) ? MinSize.y : GetRect()->Size().y - Padding.y;
}

// On an axis that doesn't follow the text, both limits are the present size without the padding.
// When only the height follows, this gives the width to wrap at: a rectangle 300 wide with a
// padding of 20 wraps at 280.
float RichTextSizer::MaxX() const {
  return Follows(SizerMode::Horizontal) ? MaxSize.x : GetRect()->Size().x - Padding.x;
}

float RichTextSizer::MaxY() const {
  return Follows(SizerMode::Vertical) ? MaxSize.y : GetRect()->Size().y - Padding.y;
}

void RichTextSizer::OnUpdate() {
  if (!Text) return;
  Vector2 change = GetRect()->Size() - _lastSize;
  bool isFit = Text->Version() == _lastVersion && std::abs(change.x) < 1e-5f && std::abs(change.y) < 1e-5f &&
               ControlAxes == _lastControlAxes;
  if (isFit && !_forceRefresh) return;

  // A rectangle narrower than its padding would give a width of zero or less, hence the floor of
  // 1.
  Vector2 wanted = Text->PreferredSize(std::max(MaxX(), 1.0f));
  Vector2 size = GetRect()->Size();
  // The limits hold for the text alone and the padding comes on top: a wanted width of 1200 with a
  // limit of 1000 and a padding of 20 gives 1020. If the limits cross, the upper one wins.
  if (Follows(SizerMode::Horizontal)) size.x = std::min(std::max(wanted.x, MinX()), MaxX()) + Padding.x;
  if (Follows(SizerMode::Vertical)) size.y = std::min(std::max(wanted.y, MinY()), MaxY()) + Padding.y;
  Resize(size);
  _lastVersion = Text->Version();
  // Read back after the resize, so that the sizer's own change doesn't count as a new one in the
  // next frame.
  _lastSize = GetRect()->Size();
  _lastControlAxes = ControlAxes;
  _forceRefresh = false;
  OnChangeSizeEvent(Text->GetRect()->Size());
}

// The label gets the same size as the frame, padding included. On an axis that doesn't follow the
// text, each rectangle keeps its own size.
void RichTextSizer::Resize(Vector2 size) {
  for (RectTransform* rect : {GetRect(), ResizeTextObject ? Text->GetRect() : nullptr}) {
    if (!rect) continue;
    Vector2 own = rect->Size();
    rect->SetSize(
        {Follows(SizerMode::Horizontal) ? size.x : own.x, Follows(SizerMode::Vertical) ? size.y : own.y});
  }
}

void BgAutoResizeFollowText::OnChangeSize(Vector2 textSize) {
  if (_sprBg) _sprBg->SetSize(textSize + _padding);
  if (_rTransText) _rTransText->SetAnchoredPosition({0, textSize.y * 0.5f});
}

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITimeRemainCountdown) {
  FIELDS(_txtTime, _canTextTimeOutEmpty, _onlyShowDayForMoreThan1Day);
}

// Writes at once, so a time of zero or less calls the callback before Setup returns. The flag must
// be cleared first, or a second countdown would end unheard.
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
  // The flag is set before the call and the callback is copied, so the callback may itself call
  // Setup to start another countdown.
  if (std::exchange(_hasCalledCallback, true)) return;
  if (Callback<void()> callback = OnTimeOutCallback) callback();
}

// Goes on below zero and rewrites the timeout text each second, so a later Setup is picked up
// without a new routine.
Routine UITimeRemainCountdown::Tick() {
  while (true) {
    co_await Seconds(1);
    _second -= 1;
    SetText();
  }
}

}  // namespace Sorvani::UI

namespace Orvo::UI {

using namespace engine;

DESCRIBE(IconName) {
  FIELDS(name, sprite);
}
DESCRIBE(UITextPic) {
  FIELDS(_text, inspectorIconList, ImageScalingFactor, hyperlinkColor, imageOffset);
}

void UITextPic::OnWake() {
  _label = GetComponent<Label>();
  // A copy has those of its original.
  for (const SceneObject* child : Owner()->Children()) {
    if (auto* image = child->GetComponent<Image>()) _imagesPool.emplace_back(image);
  }
  // A text set before waking wins; the label's own is taken only when there is none.
  if (_text.empty() && _label) _text = _label->Text();
  SetText(_text);
}

void UITextPic::SetText(std::string text) {
  _text = std::move(text);
  if (!_label) return;
  BuildOutputText();
  _label->SetText(_outputText);
  Place();
}

namespace {

// The search goes on behind the inserted text, because a picture's tag contains the very name it
// replaces and would otherwise be replaced without end. For the same reason `what` must not be
// empty.
void ReplaceAll(std::string& text, const std::string& what, const std::string& by) {
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size()) {
    text.replace(at, what.size(), by);
  }
}

// A link with its target and its text, from `from` on: <a href=target>text</a>
struct Link {
  size_t begin = std::string::npos, end = 0;
  std::string_view target, text;
};

// A target that is empty or broken by white space is passed over, and the search goes on behind
// it. A missing closing tag ends the search, since no later link could have one either. The views
// point into `text`, which must outlive the link.
Link FindLink(std::string_view text, size_t from) {
  constexpr std::string_view Open = "<a href=", Close = "</a>";
  for (size_t begin = from; (begin = text.find(Open, begin)) != std::string_view::npos; ++begin) {
    size_t target = begin + Open.size();
    size_t targetEnd = text.find_first_of("> \t\r\n\v\f", target);
    if (targetEnd == std::string_view::npos || targetEnd == target || text[targetEnd] != '>') continue;
    size_t textEnd = text.find(Close, targetEnd + 1);
    if (textEnd == std::string_view::npos) return {};
    return {begin, textEnd + Close.size(), text.substr(target, targetEnd - target),
            text.substr(targetEnd + 1, textEnd - targetEnd - 1)};
  }
  return {};
}

}  // namespace

void UITextPic::BuildOutputText() {
  std::string fixed = _text;
  int size = static_cast<int>(_label->Style().Size);
  for (const IconName& icon : inspectorIconList) {
    if (icon.name.empty()) continue;
    ReplaceAll(fixed, icon.name, fmt::format("<quad name={} size={} width=1 />", icon.name, size));
  }

  _outputText.clear();
  _hrefInfos.clear();
  _hrefSpans.clear();
  size_t cursor = 0;
  for (Link link = FindLink(fixed, 0); link.begin != std::string::npos; link = FindLink(fixed, cursor)) {
    _outputText.append(fixed, cursor, link.begin - cursor);
    _outputText += "<color=" + hyperlinkColor + ">";
    int start = CountCharacters(_outputText);
    // Characters are counted in the output, colour tag included. If "Get " comes before the blue
    // link "shop", 4 + 12 = 16 characters precede the link's text, so its indexes run from 4 * 16
    // = 64 to 4 * 20 - 1 = 79.
    _hrefInfos.push_back(
        {4 * start, 4 * (start + CountCharacters(link.text)) - 1, std::string(link.target), {}});
    // Kept in bytes, unlike the indexes above, because glyphs are matched by their byte in the
    // output text. Entry i here belongs to entry i of _hrefInfos.
    _hrefSpans.push_back({_outputText.size(), _outputText.size() + link.text.size()});
    _outputText += link.text;
    _outputText += "</color>";
    cursor = link.end;
  }
  _outputText.append(fixed, cursor);
}

void UITextPic::Place() {
  if (!_label) return;
  const std::vector<TextLayout::Glyph>& glyphs = _label->Layout().Glyphs();
  PlacePictures(glyphs);
  FindLinkBoxes(glyphs);
}

// Empty references go first, so that an index counts only live pictures. At most one picture is
// added per call, so indexes must be asked for in order, from 0 up.
Image* UITextPic::PictureAt(size_t index) {
  std::erase_if(_imagesPool, [](const Ref<Image>& image) { return !image; });
  if (index < _imagesPool.size()) return _imagesPool[index];
  auto* image = SceneObject::Create("Picture", Owner())->AddComponent<Image>();
  image->Owner()->SetLayer(Owner()->Layer());
  image->SetRaycastTarget(false);
  _imagesPool.emplace_back(image);
  return image;
}

// The text leaves room where icons stand; their pictures are put there.
void UITextPic::PlacePictures(const std::vector<TextLayout::Glyph>& glyphs) {
  constexpr float MiddleOfLine = 0.35f;  // of the font's size, above the base line
  size_t count = 0;
  for (const TextLayout::Glyph& glyph : glyphs) {
    if (glyph.Code != 0 || glyph.Picture) continue;
    // The glyph's source index leads back to its tag in the output text, from which the icon's
    // name is read.
    std::string_view tag = std::string_view(_outputText).substr(static_cast<size_t>(glyph.SourceIndex));
    const engine::Sprite* sprite = nullptr;
    for (const IconName& icon : inspectorIconList) {
      // The space after the name keeps "gem" from matching "gem2". Among icons with the same name
      // the first with a sprite wins.
      if (!sprite && !icon.name.empty() && tag.starts_with("<quad name=" + icon.name + " "))
        sprite = icon.sprite;
    }

    Image* image = PictureAt(count++);
    if (sprite) image->SetSprite(sprite);
    image->SetEnabled(true);
    float size = ImageScalingFactor * _label->Style().Size;
    image->GetRect()->SetSizeDelta({size, size});
    Vector2 middle = glyph.Position + Vector2(glyph.Width * 0.5f, glyph.Size * MiddleOfLine);
    Vector2 center = GetRect()->LocalRect().Center();  // the pivot needn't be there
    image->Owner()->SetLocalPosition(center + middle + imageOffset);
  }

  // Pictures left over from a longer text are switched off and kept for the next one.
  for (; count < _imagesPool.size(); ++count) {
    if (_imagesPool[count]) _imagesPool[count]->SetEnabled(false);
  }
}

void UITextPic::FindLinkBoxes(const std::vector<TextLayout::Glyph>& glyphs) {
  for (size_t i = 0; i < _hrefInfos.size(); ++i) {
    std::vector<Rect>& boxes = _hrefInfos[i].boxes;
    boxes.clear();
    float lastX = 0;
    for (const TextLayout::Glyph& glyph : glyphs) {
      auto at = static_cast<size_t>(glyph.SourceIndex);
      if (at < _hrefSpans[i].begin || at >= _hrefSpans[i].end) continue;
      // A glyph that starts left of the one before it has wrapped to a new line. Glyphs 10 wide at
      // x = 10, 20 and 0 give two boxes: one from 10 with a width of 20, one from 0 with a width
      // of 10.
      bool isNewLine = boxes.empty() || glyph.Position.x < lastX;
      lastX = glyph.Position.x;
      if (isNewLine) boxes.push_back({glyph.Position.x, glyph.Position.y, 0, glyph.Size});
      boxes.back().width = glyph.Position.x + glyph.Width - boxes.back().x;
    }
  }
}

}  // namespace Orvo::UI
