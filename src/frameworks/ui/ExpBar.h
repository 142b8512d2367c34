#pragma once

#include <algorithm>

#include "engine/base/Callback.h"
#include "engine/time/Routine.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIHelpers.h"

// Bars of experience.

namespace Orvo::UI {

// A bar of experience: it glides to what it is to show, tells it as "40/100", and swells a little when
// something is added. It counts real time, so it goes on while the game stands still.
class ExpSlider : public engine::Component {
  COMPONENT(ExpSlider)
public:
  void SetMaxExp(int maxExp);  // at least 1
  void SetExp(int exp);        // clamped to the maximum
  void AddExp(int amount);
  void PlayFillTo(float target01);
  void PlayBump();
  float GetFillDuration() const { return _fillDuration; }

protected:
  void OnWake() override;
  void OnDisable() override;

  engine::Ref<engine::Slider> _slider;

private:
  void ShowText();
  engine::Routine FillRoutine();
  engine::Routine BumpRoutine();

  engine::Ref<engine::RectTransform> _bumpTarget;  // none: the slider's fill
  engine::Ref<engine::Label> _label;
  int _expCurrent = 0, _expMax = 1000;
  float _fillDuration = 0.4f;
  float _bumpScale = 1.06f, _bumpDuration = 0.16f;
  engine::Curve _easeCurve;

  engine::Vector3 _baseScale{1, 1, 1};
  float _fillTarget = 0;
  engine::RoutineHandle _fillRoutine, _bumpRoutine;
};

// Keeps a level and all experience so far, and shows on its bar how added experience goes up level by level.
// Without other rules each level takes 100, and there are 99.
class LevelBar : public engine::Component {
  COMPONENT(LevelBar)
public:
  // Sets the rules: the total at which a level begins, the level that a total makes, and whether a level is
  // the last.
  void Bind(engine::Callback<int(int)> totalExpForLevel, engine::Callback<int(int)> levelFromTotalExp,
            engine::Callback<bool(int)> isMaxLevel);
  void SetTotalExp(int totalExp);
  // Shows the gain step by step. What is still left of an earlier gain is dropped.
  void AddExp(int amount);
  int GetLevel() const { return _level; }
  int GetTotalExp() const { return _totalExp; }

  SceneValueEvent<int>& OnLevelUp() { return _onLevelUp; }            // with the new level
  engine::SceneEvent& OnReachMaxLevel() { return _onReachMaxLevel; }  // once
  engine::SceneEvent& OnExpChanged() { return _onExpChanged; }

protected:
  void OnWake() override { RecomputeLevel(); }

private:
  int GetExpToNext(int level) const;
  void RecomputeLevel();  // and shows it
  void ShowExp(int max, int exp);
  void ReachMaxLevel();
  engine::Routine AnimateAddExp(int amount);

  int _level = 1, _totalExp = 0;
  engine::Ref<ExpSlider> _expUI;
  SceneValueEvent<int> _onLevelUp;
  engine::SceneEvent _onReachMaxLevel, _onExpChanged;

  engine::Callback<int(int)> _fnTotalExpForLevel{engine::Always,
                                                 [](int level) { return std::max(0, 100 * level - 100); }};
  engine::Callback<int(int)> _fnLevelFromTotalExp{engine::Always,
                                                  [](int total) { return std::min(total / 100 + 1, 99); }};
  engine::Callback<bool(int)> _fnIsMaxLevel{engine::Always, [](int level) { return level > 98; }};
  bool _reachedMaxNotified = false;
  engine::RoutineHandle _animRoutine;
};

}  // namespace Orvo::UI
