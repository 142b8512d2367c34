#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/describe/Describe.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"

namespace TD {

// A sound that is heard at most once in `cooldown` seconds of game time.
struct SoundGroup {
  std::string soundName;
  float cooldown = 0.1f;
  DESCRIBED(SoundGroup)
};

// Plays combat sounds by name. Those that many objects make at once stand in a group.
class SoundEffectManager : public Orvo::ManualSingletonMono<SoundEffectManager> {
  COMPONENT(SoundEffectManager)
public:
  void TryPlay(const std::string& soundName);
  // The same for things in a battle without a manager: silent. An empty name is silent too.
  static void Play(const std::string& soundName);

protected:
  void OnStart() override;

private:
  struct Throttle {
    float Cooldown;
    double LastPlayTime;
  };
  std::vector<SoundGroup> _soundGroups;
  std::unordered_map<std::string, Throttle> _throttles;
};

}  // namespace TD
