/*
 * Fades a black layer in, holds it for some real seconds and fades it out again, all in one
 * routine that Show starts and HideImmediate stops. Both work on the alpha of the same group, so
 * an older routine is stopped before a new one starts.
 */
#include "game/Runtime/UI/Gameplay/VelmoraGameplayLoadingOverlay.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/time/Time.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraGameplayLoadingOverlay) {
  FIELDS(_fadeGroup, _imgLoadingBlackLayer, _txtLoadingInfo, _txtTip, _loadingFadeDuration,
         _loadingAutoHideDelay, _tipSeconds);
}

float VelmoraGameplayLoadingOverlay::TotalDisplayDuration() const {
  // Negative fields count as 0. The defaults give 2 * 0.2 + 1 = 1.4 seconds; the time for a tip is
  // not included.
  return 2 * std::max(0.0f, _loadingFadeDuration) + std::max(0.0f, _loadingAutoHideDelay);
}

void VelmoraGameplayLoadingOverlay::Show(std::string_view loadingText, bool fromDark,
                                         const std::string& tip) {
  if (!HasValidReferences()) return;
  Owner()->SetActive(true);
  SetEnabled(true);
  for (SceneObject* part : {_fadeGroup->Owner(), _imgLoadingBlackLayer->Owner(), _txtLoadingInfo->Owner()}) {
    part->SetActive(true);
  }
  _txtLoadingInfo->SetText(IsBlank(loadingText) ? "Loading..." : Trim(loadingText));
  if (_txtTip) _txtTip->SetText(tip);
  StopRoutine(_running);
  if (fromDark) _fadeGroup->SetAlpha(1);
  _running = StartRoutine(ShowThenHide());
}

Routine VelmoraGameplayLoadingOverlay::ShowThenHide() {
  co_await Fade(true);
  const float tipSeconds = _txtTip && !_txtTip->Text().empty() ? _tipSeconds : 0;
  co_await RealSeconds(std::max(0.0f, _loadingAutoHideDelay) + tipSeconds);
  co_await Fade(false);
}

Routine VelmoraGameplayLoadingOverlay::Fade(bool show) {
  // Starts from the present alpha, so a second Show in mid-fade makes no jump. A duration of 0
  // skips the loop and the division.
  const float start = _fadeGroup->Alpha(), end = show ? 1 : 0;
  for (float elapsed = 0; elapsed < _loadingFadeDuration;) {
    elapsed += Time::RealDelta();
    _fadeGroup->SetAlpha(Lerp(start, end, std::min(1.0f, elapsed / _loadingFadeDuration)));
    co_await NextFrame();
  }
  _fadeGroup->SetAlpha(end);
  // Only after the loop: taps pass while it fades in, and are caught until it has faded out.
  SetBlocking(show);
}

void VelmoraGameplayLoadingOverlay::SetBlocking(bool blocks) {
  _fadeGroup->SetInteractable(blocks);
  _fadeGroup->SetBlocksRaycasts(blocks);
}

void VelmoraGameplayLoadingOverlay::HideImmediate() {
  StopRoutine(_running);
  if (!_fadeGroup) return;
  _fadeGroup->SetAlpha(0);
  SetBlocking(false);
}

}  // namespace Quillora::UI
