/*
 * Shows experience in two layers. LevelBar keeps the total and the level and cuts a gain into
 * steps that end at a level's border; ExpSlider gets a maximum and a value for a step, turns them
 * into a share from 0 to 1 and glides its slider there. The gliding, the swelling and the climb
 * through levels are routines, and starting one first stops the one before it of the same kind, so
 * that two never write the same value. LevelBar waits for the slider's fill duration between
 * steps, so a change of that duration also changes the pace of level-ups.
 */
#include "frameworks/ui/ExpBar.h"

#include "engine/base/Log.h"
#include "engine/time/Time.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ExpSlider) {
  FIELDS(_slider, _bumpTarget, _label, _expCurrent, _expMax, _fillDuration, _bumpScale, _bumpDuration,
         _easeCurve);
  METHODS(SetMaxExp, SetExp, AddExp, PlayBump);
}
DESCRIBE(LevelBar) {
  FIELDS(_level, _totalExp, _expUI, _onLevelUp, _onReachMaxLevel, _onExpChanged);
  METHODS(SetTotalExp, AddExp);
}

void ExpSlider::OnWake() {
  if (!_slider) return Log::Error(GetType().Name + " missing Slider reference.", this);
  if (!_bumpTarget) _bumpTarget = _slider->FillRect();
  // The scale at rest, read once before a bump can change it. Bumps multiply this value and end on
  // it; reading it again in mid-bump would let the size creep up.
  if (_bumpTarget) _baseScale = _bumpTarget->Owner()->LocalScale();
  // A maximum of 0 would make the division below fail, and the clamp needs an upper end that isn't
  // under 0.
  _expMax = std::max(1, _expMax);
  _expCurrent = std::clamp(_expCurrent, 0, _expMax);
  _slider->SetLimits(0, 1, false);
  _slider->SetValue(static_cast<float>(_expCurrent) / static_cast<float>(_expMax));
  ShowText();
}

// What is hidden on its way has arrived when it is seen again.
void ExpSlider::OnDisable() {
  if (_slider && _fillRoutine.IsRunning()) _slider->SetValue(_fillTarget);
  if (_bumpTarget && _bumpRoutine.IsRunning()) _bumpTarget->Owner()->SetLocalScale(_baseScale);
}

void ExpSlider::SetMaxExp(int maxExp) {
  _expMax = std::max(1, maxExp);
  // Going through SetExp fits the old value to the new maximum: 80 of 100 becomes 50 of 50 when
  // the maximum drops to 50.
  SetExp(_expCurrent);
}

void ExpSlider::SetExp(int exp) {
  _expCurrent = std::clamp(exp, 0, _expMax);
  PlayFillTo(static_cast<float>(_expCurrent) / static_cast<float>(_expMax));
}

void ExpSlider::AddExp(int amount) {
  if (amount == 0) return;
  // Added in 64 bits, since the sum could overflow an int before it is clamped. A negative amount
  // takes away, down to 0; what goes over the maximum is lost, so 90 of 100 plus 30 gives 100.
  SetExp(static_cast<int>(std::clamp<int64_t>(int64_t{_expCurrent} + amount, 0, _expMax)));
  PlayBump();
}

void ExpSlider::ShowText() {
  if (_label) _label->SetText(fmt::format("{}/{}", _expCurrent, _expMax));
}

void ExpSlider::PlayFillTo(float target01) {
  ShowText();
  _fillRoutine.Stop();
  if (!_slider) return;
  if (!IsActiveAndEnabled()) return _slider->SetValue(target01);  // nobody sees it glide
  // Set before the routine starts, because FillRoutine reads its goal from here, as does
  // OnDisable.
  _fillTarget = target01;
  _fillRoutine = StartRoutine(FillRoutine());
}

Routine ExpSlider::FillRoutine() {
  const float start = _slider->Value();
  // A bar that is already there, or a duration of 0, skips the loop, so the division by the
  // duration is never by 0.
  for (float elapsed = 0; start != _fillTarget && elapsed < _fillDuration;) {
    elapsed += Time::RealDelta();
    _slider->SetValue(Lerp(start, _fillTarget, _easeCurve.Evaluate(Clamp01(elapsed / _fillDuration))));
    co_await NextFrame();
  }
  // Lands exactly on the target, whatever the curve gives at its end.
  _slider->SetValue(_fillTarget);
}

void ExpSlider::PlayBump() {
  _bumpRoutine.Stop();
  if (_bumpTarget && IsActiveAndEnabled()) _bumpRoutine = StartRoutine(BumpRoutine());
}

Routine ExpSlider::BumpRoutine() {
  SceneObject* target = _bumpTarget->Owner();
  const float half = std::max(0.01f, _bumpDuration / 2);
  for (bool grows : {true, false}) {
    for (float elapsed = 0; elapsed < half;) {
      elapsed += Time::RealDelta();
      const float part = Clamp01(elapsed / half);
      // Rises fast and slows towards the top, then falls slowly at first. Half way through either
      // part the height is 0.75, which with a scale of 1.06 gives 1.045.
      const float height = grows ? 1 - (1 - part) * (1 - part) : 1 - part * part;
      target->SetLocalScale(_baseScale * Lerp(1, _bumpScale, height));
      co_await NextFrame();
    }
  }
  target->SetLocalScale(_baseScale);
}

void LevelBar::Bind(Callback<int(int)> totalExpForLevel, Callback<int(int)> levelFromTotalExp,
                    Callback<bool(int)> isMaxLevel) {
  _fnTotalExpForLevel = std::move(totalExpForLevel);
  _fnLevelFromTotalExp = std::move(levelFromTotalExp);
  _fnIsMaxLevel = std::move(isMaxLevel);
  RecomputeLevel();
}

void LevelBar::SetTotalExp(int totalExp) {
  _totalExp = std::max(0, totalExp);
  RecomputeLevel();
}

void LevelBar::RecomputeLevel() {
  _level = std::max(1, _fnLevelFromTotalExp(_totalExp));
  // The last level has no next one to count towards, so it is shown as a full bar, 1 of 1.
  if (_fnIsMaxLevel(_level)) return ShowExp(1, 1);
  ShowExp(GetExpToNext(_level), _totalExp - _fnTotalExpForLevel(_level));
}

int LevelBar::GetExpToNext(int level) const {
  return _fnIsMaxLevel(level) ? 0 : std::max(1, _fnTotalExpForLevel(level + 1) - _fnTotalExpForLevel(level));
}

void LevelBar::ShowExp(int max, int exp) {
  if (!_expUI) return;
  // The maximum goes first, as SetExp clamps to it: 150 sent against an old maximum of 100 would
  // be cut.
  _expUI->SetMaxExp(max);
  _expUI->SetExp(exp);
}

void LevelBar::ReachMaxLevel() {
  // The flag is set before the event is raised, so a handler that leads back here doesn't raise it
  // again.
  if (!std::exchange(_reachedMaxNotified, true)) _onReachMaxLevel();
  ShowExp(1, 1);
}

void LevelBar::AddExp(int amount) {
  if (amount <= 0) return;
  _animRoutine.Stop();
  _animRoutine = StartRoutine(AnimateAddExp(amount));
  if (_expUI) _expUI->PlayBump();
}

// With the default rules, a total of 250 and a gain of 180, the steps are 50 (level 3 full), 100
// (level 4 full) and 30, which leaves level 5 at 30 of 100.
Routine LevelBar::AnimateAddExp(int amount) {
  while (amount > 0) {
    if (_fnIsMaxLevel(_level)) {
      ReachMaxLevel();
      co_return;
    }

    const int base = _fnTotalExpForLevel(_level), need = GetExpToNext(_level);
    const int step = std::min(base + need - _totalExp, amount);
    _totalExp += step;
    amount -= step;
    // The total is already new here but the level is still the old one; a listener that needs the
    // new level waits for _onLevelUp.
    _onExpChanged();
    if (_expUI) {
      ShowExp(need, _totalExp - base);
      co_await NextFrame();
      // The reference is tested again, as the bar may have gone during the frame before.
      co_await RealSeconds(_expUI ? _expUI->GetFillDuration() : 0);
    }

    if (_totalExp < base + need) continue;
    ++_level;
    _onLevelUp(_level);
    if (_fnIsMaxLevel(_level)) {
      ReachMaxLevel();
      co_return;
    }

    if (!_expUI) continue;
    ShowExp(GetExpToNext(_level), 0);
    co_await NextFrame();
    // A shorter pause than for a fill: 0.4 seconds would give 0.16, which is cut to 0.15. The next
    // ShowExp then takes over from wherever the bar has got to.
    co_await RealSeconds(_expUI ? std::min(_expUI->GetFillDuration() * 0.4f, 0.15f) : 0);
  }
}

}  // namespace Orvo::UI
