#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"

namespace TD {

// A sound that repeats after a delay, in game time.
struct SoundLoop {
  bool Enable = false;
  std::string Sound;
  float Delay = 0;     // seconds before the first
  float LoopTime = 0;  // seconds between two
  DESCRIBED(SoundLoop)

  void UpdateDt(float dt);
  void Reset();

private:
  float _loopTimer = 0;
  bool _hasStartedLoop = false;
};

// Step sounds, one after the other.
struct WalkSound {
  DESCRIBED(WalkSound)
public:
  void UpdateDt(float dt);
  void Reset();

private:
  std::vector<std::string> _lstWalks;
  float _walkTick = 0.1f;  // seconds between steps
  float _walkTimer = 0;
  size_t _stepWalk = 0;
};

}  // namespace TD
