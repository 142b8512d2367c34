#pragma once

namespace engine {

// The device. Without one everything works, silently: how long a sound lasts is told by the real time of the
// frames, not by the device.
class Audio {
public:
  static void Open();
  static void Close();
  static void Update();  // once a frame
  static void SetSuspended(bool suspended);
  // How many can be heard. There are at most 32: the less important and the older ones make room. Of many
  // equal sounds that start together only a few sound.
  static int VoiceCount();
};

}  // namespace engine
