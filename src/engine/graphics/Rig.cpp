#include "engine/graphics/Rig.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/graphics/RigData.h"

namespace engine {

namespace {
TextMap<std::unique_ptr<Rig>> rigs;  // none for those that don't exist
ProcessState forgetRigs([] { rigs.clear(); });
}  // namespace

Rig::Rig() = default;
Rig::~Rig() = default;

const RigClip* Rig::FindClip(std::string_view name) const {
  auto found =
      std::find_if(Clips.begin(), Clips.end(), [name](const RigClip& clip) { return clip.Name == name; });
  return found == Clips.end() ? nullptr : &*found;
}

const Rig* Rig::FindAsset(std::string_view name) {
  if (auto known = rigs.find(name); known != rigs.end()) return known->second.get();
  std::unique_ptr<Rig>& rig = rigs[std::string(name)];
  std::string file = fmt::format("rigs/{}.json", name);
  if (std::optional<std::string> text = Assets::ReadText(file)) {
    rig = ReadRig(std::string(name), *text, file);
  } else {
    Log::Error(fmt::format("{}: there is no such rig", file));
  }
  return rig.get();
}

}  // namespace engine
