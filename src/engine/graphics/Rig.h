#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct RigData;

struct RigClip {
  std::string Name;
  float Duration = 0;
  bool Loops = false;
};

// A character's bones, parts, skins and clips, shared by all who show it: assets/<...>/rigs/<name>.json.
struct Rig {
  std::string Name;
  std::vector<RigClip> Clips;
  std::vector<std::string> Skins;
  std::unique_ptr<RigData> Data;

  const RigClip* FindClip(std::string_view name) const;
  static const Rig* FindAsset(std::string_view name);
  Rig();
  ~Rig();
};

}  // namespace engine
