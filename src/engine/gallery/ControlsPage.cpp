/*
 * Connects the events of a slider, a text field, a drop-down and a toggle to labels, fill, colour
 * and fade, and runs a popup that animates in and out. OnWake joins them once the described
 * references prove to be set; from then on the handlers do the work. Count and OpenPopup are
 * called by name or from outside and do nothing while the page is inactive.
 */
#include "engine/gallery/ControlsPage.h"

#include <fmt/format.h>

#include "engine/gallery/References.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"

namespace engine {

DESCRIBE(ControlsPage) {
  FIELDS(_slider, _ring, _percent, _greeting, _count, _field, _colors, _tints, _tinted, _lights, _lit,
         _popup);
  METHODS(Count, OpenPopup);
}
DESCRIBE(GalleryMessage) {
  METHODS(Hide);
}

void ControlsPage::OnWake() {
  if (!RequireReferences(this)) return;
  _slider->OnChanged.Add(this, &ControlsPage::ShowVolume);
  ShowVolume(_slider->Value());
  _field->OnChanged.Add(this, [this](const std::string& name) {
    _greeting->SetText(name.empty() ? "Who are you?" : fmt::format("Hello, {}!", name));
  });
  // A negative index becomes a huge size_t, so the one comparison with the size turns away both
  // ends.
  _colors->OnChanged.Add(this, [this](int index) {
    auto color = static_cast<size_t>(index);
    if (color < _tints.size()) ColorTo(_tinted, _tints[color], 0.3f);
  });
  _lights->OnChanged.Add(this, [this](bool on) { FadeTo(_lit, on ? 1 : 0.25f, 0.3f); });
}

void ControlsPage::ShowVolume(float volume) {
  _ring->SetFillAmount(volume / 100);
  _percent->SetText(fmt::format("{:.0f} %", volume));
}

void ControlsPage::Count() {
  if (IsActiveAndEnabled()) _count->SetText(fmt::format("{}", ++_taps));
}

void ControlsPage::OpenPopup() {
  if (IsActiveAndEnabled()) _popup->Show();
}

void GalleryMessage::Show() {
  Owner()->SetActive(true);
  FadeTo(Owner()->GetOrAddComponent<CanvasGroup>(), 1, 0.2f).SetFrom(0);
  if (SceneObject* panel = Owner()->Find("Panel")) {
    ScaleTo(panel, 1, 0.25f).SetFrom(0.6f).SetEase(Ease::OutBack);
  }
}

void GalleryMessage::Hide() {
  // The object is switched off in OnComplete, since doing it at once would cut the fade short.
  FadeTo(Owner()->GetOrAddComponent<CanvasGroup>(), 0, 0.15f).OnComplete(this, [this] {
    Owner()->SetActive(false);
  });
}

}  // namespace engine
