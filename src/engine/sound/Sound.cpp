/*
 * Finds sound assets by name, opening each file once to learn its length and caching the result
 * until the process state is reset.
 */
#include "engine/sound/Sound.h"

#include <fmt/format.h>

#include <memory>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/sound/SoundFile.h"
#include "engine/sound/SoundMixer.h"

namespace engine {

namespace {
TextMap<std::unique_ptr<Sound>> sounds;  // none for those that can't be played
ProcessState forgetSounds([] {
  // The mixer forgets its sounds before they are destroyed.
  SoundMixer::Get().Forget();
  sounds.clear();
});
}  // namespace

const Sound* Sound::FindAsset(std::string_view name) {
  if (auto known = sounds.find(name); known != sounds.end()) return known->second.get();
  // The null entry is stored before loading, so a failed name is remembered and isn't read or
  // logged again.
  std::unique_ptr<Sound>& sound = sounds[std::string(name)];
  auto found = std::make_unique<Sound>();
  found->Name = name;
  std::string reason = "there is no such sound";
  std::optional<std::string> bytes = Assets::ReadText(found->File());
  if (std::unique_ptr<SoundFile> file = bytes ? SoundFile::Open(std::move(*bytes), reason) : nullptr) {
    found->Length = file->Length();
    sound = std::move(found);
  } else {
    Log::Error(fmt::format("{}: {}", found->File(), reason));
  }
  return sound.get();
}

}  // namespace engine
