/*
 * Describes the fields of the sound assets and finds the assets by name in the sounds folder.
 */
#include "frameworks/core/Audio/AudioData.h"

#include "engine/base/Log.h"
#include "frameworks/core/Utils/DataAsset.h"

namespace Orvo {

DESCRIBE_ENUM(AudioType, SFX, BGM)
DESCRIBE_ENUM(AudioName, TapButton)

DESCRIBE(AudioData) {
  FIELDS(audioName, type, audioClip, otherTakes, volume, priority, spatialBlend, isLooping, playOnAwake);
}
DESCRIBE(AudioDatabase) {
  FIELDS(Name, database);
}
DESCRIBE(AudioDataManager) {
  FIELDS(database);
}

const AudioDatabase* AudioDatabase::FindAsset(std::string_view name) {
  return FindDataAsset<AudioDatabase>("sounds/" + std::string(name));
}

const AudioDataManager* AudioDataManager::Instance() {
  const std::string name = AUDIO_DATA_MANAGER_FILE_NAME;
  const AudioDataManager* asset = FindDataAsset<AudioDataManager>("sounds/" + name);
  // The caller still gets null and has to check for it. The asset is looked up on each call, as no
  // result is kept here, so the error can be logged more than once.
  if (!asset) engine::Log::Error("Cannot load audiodatamanager " + name);
  return asset;
}

}  // namespace Orvo
