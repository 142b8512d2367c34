/*
 * Lets a test play a UI by hand, one frame at a time. A test loads objects from JSON text, finds
 * them by path and touches them where they lie on the screen. Each touch is followed by a frame,
 * so the UI has had its turn before the call returns.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

// Runs frames of a UI without an application: a screen of 1080 x 1920 pixels, one unit each.
class UiTest : public testing::Test {
protected:
  void SetUp() override {
    engine::ResetProcessState();
    SetScreen({1080, 1920});
    _errorsBefore = engine::Log::ErrorCount();
  }
  // The comparison is exact, so a test that provokes errors has to set ExpectedErrors to their
  // number; too few fail it as well as too many.
  void TearDown() override {
    EXPECT_EQ(engine::Log::ErrorCount(), _errorsBefore + ExpectedErrors);
    engine::ResetProcessState();
  }

  static void SetScreen(engine::Vector2 size) {
    engine::Device::SetScreen(size, {0, 0, size.x, size.y}, 100);
  }
  static void Load(std::string_view objects) {
    // The text goes inside the array, so several objects are parted by commas; the doubled braces
    // are how fmt writes a single one.
    ASSERT_TRUE(engine::Scenes::LoadText(fmt::format("{{\"objects\": [{}]}}", objects), "test"));
    Frame();
  }
  static void Frame(double seconds = 0.02) {
    engine::Application::Advance(seconds);
    engine::World::RunDestruction();
  }
  static engine::SceneObject* Find(std::string_view path) {
    engine::SceneObject* found = engine::World::Find(path);
    EXPECT_TRUE(found) << path;
    return found;
  }
  template <class T>
  static T* Get(std::string_view path) {
    return Find(path)->GetComponent<T>();
  }
  // Where it lies on the screen.
  static engine::Rect Box(const engine::SceneObject* object) {
    // Corners 0 and 2 are taken as opposite ones: (10, 20) and (110, 70) give a box at 10, 20 of
    // 100 x 50.
    engine::Vector2 corners[4];
    object->GetRect()->WorldCorners(corners);
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
  static engine::Rect Box(std::string_view path) { return Box(Find(path)); }

  static void Press(engine::Vector2 at, int finger = 0) { Point(at, engine::TouchPhase::Began, finger); }
  static void MoveTo(engine::Vector2 at, int finger = 0) { Point(at, engine::TouchPhase::Moved, finger); }
  static void Release(engine::Vector2 at, int finger = 0) { Point(at, engine::TouchPhase::Ended, finger); }
  static void Tap(engine::Vector2 at) {
    Press(at);
    Release(at);
  }
  static void Tap(std::string_view path) { Tap(Box(path).Center()); }

  int ExpectedErrors = 0;

private:
  static void Point(engine::Vector2 at, engine::TouchPhase phase, int finger) {
    engine::Input::AddTouch(finger, phase, at);
    Frame();
  }
  int _errorsBefore = 0;
};

namespace engine {
// GoogleTest finds these by the namespace of their argument, so they have to stand in engine.
inline void PrintTo(const Vector2& v, std::ostream* out) {
  *out << "(" << v.x << ", " << v.y << ")";
}
inline void PrintTo(const Rect& r, std::ostream* out) {
  *out << "(" << r.x << ", " << r.y << ", " << r.width << " x " << r.height << ")";
}
}  // namespace engine
