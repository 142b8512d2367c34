/*
 * Slides a panel to its shown or hidden place through one shared routine, for which the derived
 * classes supply the axis, the places and, for the vertical one, a canvas to switch.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/UITweenAnchor.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITweenAnchor) {
  FIELDS(_rTrans, _duration, _ease);
}
DESCRIBE(UITweenAnchorX) {
  BASE(UITweenAnchor);
  FIELDS(_xShow, _xHide);
}
DESCRIBE(UITweenAnchorY) {
  BASE(UITweenAnchor);
  FIELDS(_canvas, _yShow, _yHide);
}

Task<> UITweenAnchor::Slide(float place, bool instant, bool shows) {
  if (shows) SetDrawn(true);
  Tweens::Kill(_rTrans);
  // An inactive panel is placed without waiting: the slide gets zero seconds and is completed by
  // hand.
  bool atOnce = instant || !Owner()->IsActiveInHierarchy();
  Tween slide = SlideTo(place, atOnce ? 0 : _duration);
  // Hiding keeps the tween's own default ease.
  if (shows) slide.SetEase(_ease);
  if (atOnce) {
    slide.Complete();
  } else {
    co_await Delay(_duration);
  }
  SetDrawn(shows);
}

Tween UITweenAnchorX::SlideTo(float place, float seconds) {
  return AnchorMoveXTo(_rTrans, place, seconds);
}

Tween UITweenAnchorY::SlideTo(float place, float seconds) {
  return AnchorMoveYTo(_rTrans, place, seconds);
}

void UITweenAnchorY::OnWake() {
  if (!_canvas) _canvas = GetComponent<Canvas>();
}

void UITweenAnchorY::SetDrawn(bool drawn) {
  if (_canvas) _canvas->SetDrawn(drawn);
}

}  // namespace Sorvani::UI
