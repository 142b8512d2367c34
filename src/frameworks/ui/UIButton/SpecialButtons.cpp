/*
 * Reacts to clicks on two special buttons. One mutes or unmutes effects and music together, led by
 * the state of the effects; the other flips a toggle and reports the result.
 */
#include "frameworks/ui/UIButton/SpecialButtons.h"

#include "frameworks/core/AudioManager.h"

namespace Orvo::UI {

DESCRIBE(UISoundButton) {
  FIELDS(_stgSoundOn, _stgSoundOff);
  METHODS(OnBtnSoundClick);
}

void UISoundButton::OnBtnSoundClick() {
  if (AudioManager* audio = AudioManager::Instance()) {
    const bool isMute = !audio->IsMuteSfx();
    audio->MuteSfx(isMute);
    audio->MuteMusic(isMute);
    audio->PlaySFX("toggle");  // silent when it has just been switched off
  }
  RefreshSound();
}

void UISoundButton::RefreshSound() {
  const AudioManager* audio = AudioManager::Instance();
  // Without an audio manager the sound counts as on.
  Utils::QDToggle* look = audio && audio->IsMuteSfx() ? _stgSoundOff : _stgSoundOn;
  if (look) look->Show();
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

DESCRIBE(UIToggleButton) {
  FIELDS(_toggle, _onClickChangeEvent, _interaction);
  METHODS(OnButtonClick, SetValue, SetInteraction);
}

void UIToggleButton::OnButtonClick() {
  // The lock holds for clicks only; SetValue still changes the toggle.
  if (!_interaction || !_toggle) return;
  _toggle->SetOn(!_toggle->IsOn());
  // Read back from the toggle, so listeners get the value it holds after its own listeners have
  // run.
  _onClickChangeEvent(_toggle->IsOn());
}

void UIToggleButton::SetValue(bool value) {
  if (_toggle) _toggle->SetOn(value);
}

}  // namespace Sorvani::UI
