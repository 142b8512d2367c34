#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

// What covers the screen while something loads, a scene or less.

namespace Sorvani::Utils {

// A picture behind the loading bar.
class SorvaniOverlayLoadingBackground : public engine::Component {
  COMPONENT(SorvaniOverlayLoadingBackground)
public:
  engine::Ref<engine::RectTransform> RTrans;

  virtual void Show() { Owner()->SetActive(true); }
  virtual void Hide() { Owner()->SetActive(false); }
};

// Covers the screen while a scene loads.
class SorvaniOverlayLoading : public engine::Component {
  COMPONENT(SorvaniOverlayLoading)
public:
  // Without a background it picks one of its own. One that is given is used this once, and destroyed.
  void Show(bool instant, SorvaniOverlayLoadingBackground* bg = nullptr);
  void Hide(bool instant);
  bool IsShowing() const { return _isShowing; }

  // Both also show the bar. A part is rounded up: 0.051 reads 6%.
  void SetPercent(int percent);
  void SetPercent(float value);
  void EnableSlider(bool value);
  SorvaniOverlayLoadingBackground* RandomBackground() const;

protected:
  void OnDisable() override { _tweener.Kill(); }

private:
  void EndHide();
  void Take(SorvaniOverlayLoadingBackground* bg);

  engine::Ref<engine::CanvasGroup> _canvasGroup;
  engine::Ref<engine::SceneObject> _bgContainer;
  engine::Ref<engine::Slider> _sliderLoad;
  engine::Ref<engine::Label> _txtPercent;
  float _tweenDuration = 0.2f;
  engine::Ref<SorvaniOverlayLoadingBackground> _defaultBackgorund, _curBackground;
  std::vector<engine::Ref<SorvaniOverlayLoadingBackground>> _lstRandomizedBackgrounds;

  bool _isShowing = false;
  engine::Tween _tweener;
};

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

// Writes the game's version: prod_1.2.3.
class UIAppVersion : public engine::Component {
  COMPONENT(UIAppVersion)
protected:
  void OnStart() override;

private:
  engine::Ref<engine::Label> _txt;
};

}  // namespace Sorvani::UI
