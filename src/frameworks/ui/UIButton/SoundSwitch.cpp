/*
 * Mutes or unmutes music and effects together and updates the picture. The music's state decides
 * for both, so they agree after a switch even if they differed.
 */
#include "frameworks/ui/UIButton/SoundSwitch.h"

#include "frameworks/core/Audio/AudioManager.h"

namespace Orvo::UI {

DESCRIBE(SoundSwitch) {
  FIELDS(_image, _on, _off);
  METHODS(Switch);
}

void SoundSwitch::Switch() {
  if (AudioManager* audio = AudioManager::Instance()) {
    bool isMute = !audio->IsMuteMusic();
    audio->MuteMusic(isMute);
    audio->MuteSfx(isMute);
  }
  Refresh();
}

void SoundSwitch::Refresh() {
  const AudioManager* audio = AudioManager::Instance();
  // Without an audio manager it shows the picture for on.
  if (_image) _image->SetSprite(audio && audio->IsMuteMusic() ? _off : _on);
}

}  // namespace Orvo::UI
