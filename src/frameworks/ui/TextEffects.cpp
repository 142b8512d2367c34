#include "frameworks/ui/TextEffects.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE_ENUM(SizerMode, None, Horizontal, Vertical, Both)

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

  Vector2 wanted = Text->PreferredSize(std::max(MaxX(), 1.0f));
  Vector2 size = GetRect()->Size();
  if (Follows(SizerMode::Horizontal)) size.x = std::min(std::max(wanted.x, MinX()), MaxX()) + Padding.x;
  if (Follows(SizerMode::Vertical)) size.y = std::min(std::max(wanted.y, MinY()), MaxY()) + Padding.y;
  Resize(size);
  _lastVersion = Text->Version();
  _lastSize = GetRect()->Size();
  _lastControlAxes = ControlAxes;
  _forceRefresh = false;
  OnChangeSizeEvent(Text->GetRect()->Size());
}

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
  if (std::exchange(_hasCalledCallback, true)) return;
  if (Callback<void()> callback = OnTimeOutCallback) callback();
}

Routine UITimeRemainCountdown::Tick() {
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
