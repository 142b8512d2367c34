#pragma once

#include "engine/tween/Ease.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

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

  engine::Ref<engine::Slider> _slider;

private:
  void ShowText();
  engine::Routine FillRoutine(float target);
  engine::Routine BumpRoutine();

  engine::Ref<engine::RectTransform> _bumpTarget;  // none: the slider's fill
  engine::Ref<engine::Label> _label;
  int _expCurrent = 0, _expMax = 1000;
  float _fillDuration = 0.4f;
  float _bumpScale = 1.06f, _bumpDuration = 0.16f;
  engine::Curve _easeCurve;

  engine::Vector3 _baseScale{1, 1, 1};
  engine::RoutineHandle _fillRoutine, _bumpRoutine;
};

}  // namespace Orvo::UI
