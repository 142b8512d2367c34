#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/sound/Sound.h"

namespace Orvo {

enum class AudioType { SFX, BGM };
DESCRIBED_ENUM(AudioType)

// Sounds that code plays by a number.
enum class AudioName { TapButton = 50 };
DESCRIBED_ENUM(AudioName)

// One sound that can be played by name.
struct AudioData {
  std::string audioName;
  AudioType type = AudioType::SFX;
  const engine::Sound* audioClip = nullptr;
  std::vector<const engine::Sound*> otherTakes;  // played in turns with the clip, at random
  float volume = 1;
  int priority = 128;      // 0 is the most important
  float spatialBlend = 0;  // 1: fades with the distance; only for sounds from a source of their own
  bool isLooping = false;
  bool playOnAwake = false;
  DESCRIBED(AudioData)
};

// A list of sounds: assets/<...>/sounds/<name>.json.
struct AudioDatabase {
  std::string Name;
  std::vector<AudioData> database;

  static const AudioDatabase* FindAsset(std::string_view name);
  DESCRIBED(AudioDatabase)
};

// Names the lists that a game uses.
struct AudioDataManager {
  static constexpr const char* AUDIO_DATA_MANAGER_FILE_NAME = "AudioDataManager";
  std::vector<const AudioDatabase*> database;

  // None, with an error in the log, if the file is missing.
  static const AudioDataManager* Instance();
  DESCRIBED(AudioDataManager)
};

}  // namespace Orvo
