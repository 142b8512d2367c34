/*
 * Fades a loading cover with a background picture in and out, and writes a version label. Show and
 * Hide share one flag and one tween: a repeated call is ignored, and an opposite one kills the
 * running fade before it goes on. Take puts a background in place, and EndHide switches the cover
 * off and clears away a borrowed picture.
 */
#include "frameworks/ui/LoadingCover.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/ui/Fades.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(SorvaniOverlayLoadingBackground) {
  FIELDS(RTrans);
}
DESCRIBE(SorvaniOverlayLoading) {
  FIELDS(_canvasGroup, _bgContainer, _sliderLoad, _txtPercent, _tweenDuration, _defaultBackgorund,
         _curBackground, _lstRandomizedBackgrounds);
}

void SorvaniOverlayLoading::Show(bool instant, SorvaniOverlayLoadingBackground* bg) {
  if (std::exchange(_isShowing, true)) return;
  // An unfinished fade-out has to stop here, as its end would switch the cover off again.
  _tweener.Kill();
  if (!bg) bg = RandomBackground();
  if (bg) Take(bg);
  Owner()->SetActive(true);
  _canvasGroup->SetAlpha(instant ? 1 : 0);
  if (!instant) _tweener = FadeTo(_canvasGroup, 1, _tweenDuration);
}

void SorvaniOverlayLoading::Take(SorvaniOverlayLoadingBackground* bg) {
  if (bg->Owner()->Parent() != _bgContainer && bg->RTrans) {
    bg->Owner()->SetParent(_bgContainer, false);
    bg->Owner()->SetLocalScale(1);
    bg->Owner()->SetLocalRotation(0);
    bg->RTrans->SetOffsetMin({});
    bg->RTrans->SetOffsetMax({});
  }
  // Hiding comes first, so that taking the current background again leaves it shown.
  if (_curBackground) _curBackground->Hide();
  _curBackground = bg;
  bg->Show();
}

void SorvaniOverlayLoading::Hide(bool instant) {
  if (!std::exchange(_isShowing, false)) return;
  _tweener.Kill();
  if (instant) return EndHide();
  _tweener = FadeTo(_canvasGroup, 0, _tweenDuration).OnComplete(this, [this] { EndHide(); });
}

void SorvaniOverlayLoading::EndHide() {
  Owner()->SetActive(false);
  const auto& own = _lstRandomizedBackgrounds;
  // A picture that is neither the default nor in the list was passed in from outside. It is
  // destroyed below, and the default, if there is one, becomes current.
  bool isOwn =
      _curBackground == _defaultBackgorund || std::find(own.begin(), own.end(), _curBackground) != own.end();
  if (!_curBackground || isOwn) return;
  if (_defaultBackgorund) _defaultBackgorund->Show();
  Destroy(_curBackground->Owner());
  _curBackground = _defaultBackgorund;
}

void SorvaniOverlayLoading::SetPercent(int percent) {
  if (_sliderLoad) _sliderLoad->SetValue(static_cast<float>(percent) / 100);
  if (_txtPercent) _txtPercent->SetText(std::to_string(percent) + "%");
  EnableSlider(true);
}

void SorvaniOverlayLoading::SetPercent(float value) {
  // In single precision: 0.05 is 5, not a little more.
  float percent = value * 100.0f;
  SetPercent(static_cast<int>(std::ceil(percent)));
}

void SorvaniOverlayLoading::EnableSlider(bool value) {
  if (_sliderLoad) _sliderLoad->Owner()->SetActive(value);
}

SorvaniOverlayLoadingBackground* SorvaniOverlayLoading::RandomBackground() const {
  // Null makes Show keep the current picture. The check also keeps the remainder below from
  // dividing by zero.
  if (_lstRandomizedBackgrounds.empty()) return nullptr;
  // A random number of its own, so that the picture never changes what happens in the game.
  return _lstRandomizedBackgrounds[engine::Random::NewSeed() % _lstRandomizedBackgrounds.size()];
}

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

DESCRIBE(UIAppVersion) {
  FIELDS(_txt);
}

void UIAppVersion::OnStart() {
  if (_txt) _txt->SetText("prod_" + engine::Device::VersionText());
}

}  // namespace Sorvani::UI
