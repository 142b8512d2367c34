/*
 * Gives tween tests a number to animate, hand-fed time and a list for callbacks to write to.
 * Nothing moves until Step is called, so a test decides exactly how much time has passed.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace engine {

class TweenTest : public testing::Test {
protected:
  TweenTest() { ResetProcessState(); }

  // A number that tweens change, eased linearly.
  Tween To(float end, float seconds) {
    return TweenTo(
               Always, [this] { return value; }, [this](float v) { value = v; }, end, seconds)
        .SetEase(Ease::Linear);
  }
  void Step(float seconds) { Tweens::Update(seconds, seconds); }
  std::function<void()> Note(std::string what) {
    return [this, what] { notes.push_back(what); };
  }

  float value = 0;
  std::vector<std::string> notes;
};

}  // namespace engine
