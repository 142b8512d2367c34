#include "frameworks/ui/UIButton/SpecialButtons.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/AudioManager.h"

namespace Orvo::UI {

DESCRIBE(UILongPressEventTrigger) {
  FIELDS(durationThreshold, onLongPress);
}
DESCRIBE(UISoundButton) {
  FIELDS(_stgSoundOn, _stgSoundOff);
  METHODS(OnBtnSoundClick);
}

void UILongPressEventTrigger::OnPointerDown(const engine::PointerEvent&) {
  _isPointerDown = true;
  _timePressStarted = engine::Time::Now();
}

void UILongPressEventTrigger::OnUpdate() {
  if (!_isPointerDown || engine::Time::Now() - _timePressStarted <= durationThreshold) return;
  _isPointerDown = false;
  onLongPress();
}

void UISoundButton::OnBtnSoundClick() {
  if (AudioManager* audio = AudioManager::Instance()) {
    const bool isMute = !audio->IsMuteSfx();
    audio->MuteSfx(isMute);
    audio->MuteMusic(isMute);
  }
  RefreshSound();
}

void UISoundButton::RefreshSound() {
  const AudioManager* audio = AudioManager::Instance();
  Utils::QDToggle* look = audio && audio->IsMuteSfx() ? _stgSoundOff : _stgSoundOn;
  if (look) look->Show();
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

DESCRIBE(UIToggleButton) {
  FIELDS(_toggle, _onClickChangeEvent, _interaction);
  METHODS(OnButtonClick, SetValue, SetInteraction);
}
DESCRIBE(UIListSelectedInteraction) {
  FIELDS(_lstUISelectable, _interactable);
  METHODS(SetInteractable);
}

void UIToggleButton::OnButtonClick() {
  if (!_interaction || !_toggle) return;
  _toggle->SetOn(!_toggle->IsOn());
  _onClickChangeEvent(_toggle->IsOn());
}

void UIToggleButton::SetValue(bool value) {
  if (_toggle) _toggle->SetOn(value);
}

void UIListSelectedInteraction::SetInteractable(bool interactable) {
  _interactable = interactable;
  for (const engine::Ref<engine::Selectable>& selectable : _lstUISelectable) {
    if (selectable) selectable->SetInteractable(interactable);
  }
}

void UIListSelectedInteraction::RemoveSelectable(engine::Selectable* selectable) {
  auto found = std::find(_lstUISelectable.begin(), _lstUISelectable.end(), selectable);
  if (found != _lstUISelectable.end()) _lstUISelectable.erase(found);
}

}  // namespace Sorvani::UI
