#include "engine/gallery/ControlsPage.h"

#include <fmt/format.h>

#include "engine/tween/Tween.h"

namespace engine {

DESCRIBE(ControlsPage) {
  FIELDS(_slider, _ring, _percent, _greeting, _count, _field, _colors, _tints, _tinted, _lights, _lit,
         _popup);
  METHODS(Count, OpenPopup);
}
DESCRIBE(GalleryPopup) {
  METHODS(Hide);
}

void ControlsPage::OnWake() {
  if (_slider) {
    _slider->OnChanged.Add(this, &ControlsPage::ShowVolume);
    ShowVolume(_slider->Value());
  }
  if (_field) {
    _field->OnChanged.Add(this, [this](const std::string& name) {
      if (_greeting) _greeting->SetText(name.empty() ? "Who are you?" : fmt::format("Hello, {}!", name));
    });
  }
  if (_colors) {
    _colors->OnChanged.Add(this, [this](int index) {
      if (_tinted && index < static_cast<int>(_tints.size()))
        ColorTo(_tinted, _tints[static_cast<size_t>(index)], 0.3f);
    });
  }
  if (_lights) {
    _lights->OnChanged.Add(this, [this](bool on) {
      if (_lit) FadeTo(_lit, on ? 1 : 0.25f, 0.3f);
    });
  }
}

void ControlsPage::ShowVolume(float volume) {
  if (_ring) _ring->SetFillAmount(volume / 100);
  if (_percent) _percent->SetText(fmt::format("{:.0f} %", volume));
}

void ControlsPage::Count() {
  if (_count) _count->SetText(fmt::format("{}", ++_taps));
}

void ControlsPage::OpenPopup() {
  if (_popup) _popup->Show();
}

void GalleryPopup::Show() {
  Owner()->SetActive(true);
  FadeTo(GetComponent<CanvasGroup>(), 1, 0.2f).SetFrom(0);
  if (SceneObject* panel = Owner()->Find("Panel")) {
    ScaleTo(panel, 1, 0.25f).SetFrom(0.6f).SetEase(Ease::OutBack);
  }
}

void GalleryPopup::Hide() {
  SceneObject* popup = Owner();
  FadeTo(GetComponent<CanvasGroup>(), 0, 0.15f).OnComplete([popup] { popup->SetActive(false); });
}

}  // namespace engine
