/*
 * Turns an amount of experience into a share of the maximum and moves a slider to it over several
 * frames. The setters clamp the amount and meet in PlayFillTo, which writes the text at once and
 * lets a routine move the bar after it. The bump runs as a second routine of its own, on the scale
 * alone, so it can overlap a fill without disturbing it.
 */
#include "frameworks/ui/ExpBar/ExpSlider.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/time/Time.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ExpSlider) {
  FIELDS(_slider, _bumpTarget, _label, _expCurrent, _expMax, _fillDuration, _bumpScale, _bumpDuration,
         _easeCurve);
  METHODS(SetMaxExp, SetExp, AddExp, PlayBump);
}

void ExpSlider::OnWake() {
  if (!_slider) return Log::Error(GetType().Name + " missing Slider reference.", this);
  if (!_bumpTarget) _bumpTarget = _slider->FillRect();
  // Kept as the size to return to, so a bump that is stopped half way and started anew still works
  // from the true size.
  if (_bumpTarget) _baseScale = _bumpTarget->Owner()->LocalScale();
  _expMax = std::max(1, _expMax);
  _expCurrent = std::clamp(_expCurrent, 0, _expMax);
  _slider->SetLimits(0, 1, false);
  _slider->SetValue(static_cast<float>(_expCurrent) / static_cast<float>(_expMax));
  ShowText();
}

void ExpSlider::SetMaxExp(int maxExp) {
  _expMax = std::max(1, maxExp);
  // The current amount may now be too high, and its share has changed in any case; SetExp sees to
  // both.
  SetExp(_expCurrent);
}

void ExpSlider::SetExp(int exp) {
  _expCurrent = std::clamp(exp, 0, _expMax);
  PlayFillTo(static_cast<float>(_expCurrent) / static_cast<float>(_expMax));
}

void ExpSlider::AddExp(int amount) {
  if (amount == 0) return;
  // The wider type keeps a huge amount from wrapping round: near the top of the int range a gain
  // would otherwise turn negative and empty the bar.
  SetExp(static_cast<int>(std::clamp<int64_t>(int64_t{_expCurrent} + amount, 0, _expMax)));
  PlayBump();
}

void ExpSlider::ShowText() {
  if (_label) _label->SetText(fmt::format("{}/{}", _expCurrent, _expMax));
}

void ExpSlider::PlayFillTo(float target01) {
  ShowText();
  // The old glide has to end first, or both would set the slider in the same frame. The new one
  // starts from the value reached so far, so the bar doesn't jump.
  _fillRoutine.Stop();
  if (!_slider) return;
  if (!IsActiveAndEnabled()) return _slider->SetValue(target01);  // nobody sees it glide
  _fillRoutine = StartRoutine(FillRoutine(target01));
}

Routine ExpSlider::FillRoutine(float target) {
  const float start = _slider->Value();
  // Time is added before the slider is set, so the first pass already moves it.
  for (float elapsed = 0; start != target && elapsed < _fillDuration;) {
    elapsed += Time::RealDelta();
    _slider->SetValue(Lerp(start, target, _easeCurve.Evaluate(Clamp01(elapsed / _fillDuration))));
    co_await NextFrame();
  }
  _slider->SetValue(target);
}

void ExpSlider::PlayBump() {
  _bumpRoutine.Stop();
  if (_bumpTarget && IsActiveAndEnabled()) _bumpRoutine = StartRoutine(BumpRoutine());
}

Routine ExpSlider::BumpRoutine() {
  SceneObject* target = _bumpTarget->Owner();
  // Half the duration for each direction, and at least 0.01 so that the division below has
  // something to divide by.
  const float half = std::max(0.01f, _bumpDuration / 2);
  for (bool grows : {true, false}) {
    for (float elapsed = 0; elapsed < half;) {
      elapsed += Time::RealDelta();
      const float part = Clamp01(elapsed / half);
      const float height = grows ? 1 - (1 - part) * (1 - part) : 1 - part * part;
      target->SetLocalScale(_baseScale * Lerp(1, _bumpScale, height));
      co_await NextFrame();
    }
  }
  // The last pass has brought the factor back to 1; this sets the scale without rounding.
  target->SetLocalScale(_baseScale);
}

}  // namespace Orvo::UI
