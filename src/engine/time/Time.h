#pragma once

#include <cstdint>
#include <functional>

namespace engine {

// The clocks. All of them stand still within a frame and move on between frames; the application (or a test)
// sets by how much.
class Time {
public:
  static float Delta() { return _delta; }          // game time since the last frame, at most 1/3 s
  static float RealDelta() { return _realDelta; }  // the same, whatever the time scale
  static double Now() { return _now; }             // game time since start
  static double RealNow() { return _realNow; }     // real time since start
  // Real time in which the player could watch: a long frame counts only for a moment, since nothing new was
  // seen.
  static double SeenNow() { return _seenNow; }
  static int64_t Frame() { return _frame; }

  static float Scale() { return _scale; }  // 0 stops game time
  static void SetScale(float scale);

  static int64_t UtcTicks();   // 100 ns each, since the year 1
  static double UtcSeconds();  // since 1970

  // For the application: begins the next frame, `seconds` of real time after the last.
  static void Advance(double seconds);
  // Where the two UTC functions take their time from: seconds since 1970. None: the system's clock.
  static void SetUtcSource(std::function<double()> source);

private:
  inline static float _delta = 0, _realDelta = 0, _scale = 1;
  inline static double _now = 0, _realNow = 0, _seenNow = 0;
  inline static int64_t _frame = 0;
};

}  // namespace engine
