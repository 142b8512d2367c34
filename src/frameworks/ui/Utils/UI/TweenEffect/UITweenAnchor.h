#pragma once

#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace Sorvani::UI {

// Base of panels that slide in and out along one axis. The two don't stop each other's waiting.
class UITweenAnchor : public engine::Component {
  COMPONENT(UITweenAnchor)
public:
  // Complete when the panel has arrived; at once if it is inactive.
  engine::Task<> Show(bool instant) { return Slide(ShownPlace(), instant, true); }
  engine::Task<> Hide(bool instant) { return Slide(HiddenPlace(), instant, false); }

protected:
  virtual float ShownPlace() const = 0;
  virtual float HiddenPlace() const = 0;
  virtual engine::Tween SlideTo(float place, float seconds) = 0;
  virtual void SetDrawn(bool) {}

  void OnDisable() override { engine::Tweens::Kill(_rTrans); }

  engine::Ref<engine::RectTransform> _rTrans;
  float _duration = 0.5f;
  engine::Ease _ease = engine::Ease::Linear;  // of showing

private:
  engine::Task<> Slide(float place, bool instant, bool shows);
};

class UITweenAnchorX : public UITweenAnchor {
  COMPONENT(UITweenAnchorX)
protected:
  float ShownPlace() const override { return _xShow; }
  float HiddenPlace() const override { return _xHide; }
  engine::Tween SlideTo(float place, float seconds) override;

private:
  float _xShow = 0, _xHide = 0;
};

// Also switches a canvas: on from the beginning of a show, off at the end of a hide.
class UITweenAnchorY : public UITweenAnchor {
  COMPONENT(UITweenAnchorY)
public:
  float YShow() const { return _yShow; }
  void SetYShow(float yShow) { _yShow = yShow; }

protected:
  float ShownPlace() const override { return _yShow; }
  float HiddenPlace() const override { return _yHide; }
  engine::Tween SlideTo(float place, float seconds) override;
  void SetDrawn(bool drawn) override;
  void OnWake() override;

private:
  engine::Ref<engine::Canvas> _canvas;
  float _yShow = 0, _yHide = 0;
};

}  // namespace Sorvani::UI
