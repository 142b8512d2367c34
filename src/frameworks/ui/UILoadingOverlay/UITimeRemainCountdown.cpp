/*
 * Counts seconds down and writes the rest to a label. Setup stores the time and draws at once, the
 * routine begun in OnEnable subtracts one each second and draws again, and the first draw at zero
 * or below runs the callback.
 */
#include "frameworks/ui/UILoadingOverlay/UITimeRemainCountdown.h"

#include "frameworks/core/Utils/DateUtils.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITimeRemainCountdown) {
  FIELDS(_txtTime, _canTextTimeOutEmpty, _onlyShowDayForMoreThan1Day);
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
  // Tick goes on below zero, so this flag keeps the callback to one run per Setup.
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

}  // namespace Sorvani::UI
