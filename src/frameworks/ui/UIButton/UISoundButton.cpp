/*
 * Switches sound effects and music together and shows the toggle that matches.
 */
#include "frameworks/ui/UIButton/UISoundButton.h"

#include "frameworks/core/Audio/AudioManager.h"

namespace Orvo::UI {

DESCRIBE(UISoundButton) {
  FIELDS(_stgSoundOn, _stgSoundOff);
  METHODS(OnBtnSoundClick);
}

void UISoundButton::OnBtnSoundClick() {
  if (AudioManager* audio = AudioManager::Instance()) {
    // Read from the effects alone, so both end up in the same state even if they differed before.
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
