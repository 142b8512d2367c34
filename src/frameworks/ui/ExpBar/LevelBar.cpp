/*
 * Keeps a total of experience and derives the level from it through three replaceable rules.
 * Setting the total jumps straight to the result, while adding to it runs a routine that fills the
 * bar level by level and raises the events on the way. Both end in ShowExp, which does nothing
 * without a bar, so the counting also works unseen.
 */
#include "frameworks/ui/ExpBar/LevelBar.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(LevelBar) {
  FIELDS(_level, _totalExp, _expUI, _onLevelUp, _onReachMaxLevel, _onExpChanged);
  METHODS(SetTotalExp, AddExp);
}

void LevelBar::Bind(Callback<int(int)> totalExpForLevel, Callback<int(int)> levelFromTotalExp,
                    Callback<bool(int)> isMaxLevel) {
  _fnTotalExpForLevel = std::move(totalExpForLevel);
  _fnLevelFromTotalExp = std::move(levelFromTotalExp);
  _fnIsMaxLevel = std::move(isMaxLevel);
  // The stored total may make another level under the new rules. By the default ones 250 is level
  // 3, which begins at 200, and shows as 50 of 100.
  RecomputeLevel();
}

// Can lower the level as well as raise it, and raises none of the events.
void LevelBar::SetTotalExp(int totalExp) {
  _totalExp = std::max(0, totalExp);
  RecomputeLevel();
}

void LevelBar::RecomputeLevel() {
  _level = std::max(1, _fnLevelFromTotalExp(_totalExp));
  if (_fnIsMaxLevel(_level)) return ShowExp(1, 1);
  ShowExp(GetExpToNext(_level), _totalExp - _fnTotalExpForLevel(_level));
}

int LevelBar::GetExpToNext(int level) const {
  // At least 1, so that two levels with the same starting total still have a length to fill.
  return _fnIsMaxLevel(level) ? 0 : std::max(1, _fnTotalExpForLevel(level + 1) - _fnTotalExpForLevel(level));
}

void LevelBar::ShowExp(int max, int exp) {
  if (!_expUI) return;
  _expUI->SetMaxExp(max);
  _expUI->SetExp(exp);
}

void LevelBar::ReachMaxLevel() {
  if (!std::exchange(_reachedMaxNotified, true)) _onReachMaxLevel();
  ShowExp(1, 1);
}

void LevelBar::AddExp(int amount) {
  if (amount <= 0) return;
  _animRoutine.Stop();
  _animRoutine = StartRoutine(AnimateAddExp(amount));
  if (_expUI) _expUI->PlayBump();
}

Routine LevelBar::AnimateAddExp(int amount) {
  while (amount > 0) {
    if (_fnIsMaxLevel(_level)) {
      ReachMaxLevel();
      co_return;
    }
    const int base = _fnTotalExpForLevel(_level), need = GetExpToNext(_level);
    // Takes what the level still lacks or what is left of the gain, whichever is less.
    const int step = std::min(base + need - _totalExp, amount);
    _totalExp += step;
    amount -= step;
    _onExpChanged();
    if (_expUI) {
      ShowExp(need, _totalExp - base);
      co_await NextFrame();
      co_await RealSeconds(_expUI ? _expUI->GetFillDuration() : 0);
    }
    // The gain ended inside the level, so the loop ends too.
    if (_totalExp < base + need) continue;
    ++_level;
    _onLevelUp(_level);
    if (_fnIsMaxLevel(_level)) {
      // Whatever is left of the gain is not added to the total.
      ReachMaxLevel();
      co_return;
    }
    if (!_expUI) continue;
    // Empties the bar for the new level, with its own maximum, before the next step fills it.
    ShowExp(GetExpToNext(_level), 0);
    co_await NextFrame();
    co_await RealSeconds(_expUI ? std::min(_expUI->GetFillDuration() * 0.4f, 0.15f) : 0);
  }
}

}  // namespace Orvo::UI
