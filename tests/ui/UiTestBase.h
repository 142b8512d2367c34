/*
 * Gives the interface tests a whole application to run in, with helpers to load scenes, pass time,
 * touch the screen and find objects. The application is stepped by hand: Frame, Wait and the
 * touches move it on, and a case sees the state they leave. Logged errors gather in Errors, and
 * TearDown compares them with ExpectedErrors.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

// The program without a window, on a screen of 1080 x 1920 pixels, one for each unit of the design. Every
// case must leave a clean log, but for the errors that it expects.
class UiTestBase : public testing::Test {
protected:
  UiTestBase() : _application(Settings()) {
    // Set once the application is built, so errors from its start aren't gathered. The line is
    // only a view and is copied into Errors.
    engine::Log::Listen([this](engine::LogLevel level, std::string_view line) {
      if (level >= engine::LogLevel::Error) Errors.emplace_back(line);
    });
  }
  // The listener holds this, so it goes before the members do; what the application logs while it
  // is destroyed reaches no one here.
  ~UiTestBase() override { engine::Log::Listen(nullptr); }
  // Texts, number and order must all agree: an expected error that doesn't come fails the case
  // too.
  void TearDown() override { EXPECT_THAT(Errors, testing::ElementsAreArray(ExpectedErrors)); }

  static engine::ApplicationSettings Settings() {
    engine::ApplicationSettings settings;
    settings.Headless = true;
    settings.Draws = false;
    settings.WindowSize = {1080, 1920};
    return settings;
  }

  // An interface with these objects on a canvas below the popups.
  void Load(std::string_view objects = "") {
    // The objects are JSON objects parted by commas, without brackets around them, and become
    // children of Screen. ASSERT_TRUE leaves only this function, so after a failure the case
    // itself runs on.
    ASSERT_TRUE(engine::Scenes::LoadText(
        fmt::format(R"({{"objects": [{{"name": "Camera", "components": [{{"type": "Camera"}}]}},
                                     {{"name": "UI", "template": "UIManager"}},
                                     {{"name": "Screen", "layer": 5, "rect": {{}},
                                       "components": [{{"type": "Canvas", "Mode": "Camera", "WorldCamera": "/UI/UICamera"}}],
                                       "children": [{}]}}]}})",
                    objects),
        "test"));
    Frame();
  }
  // A popup of this name and class, without a look.
  static void AddPopup(std::string_view name, std::string_view type, std::string_view controller = "",
                       std::string_view popup = "") {
    // controller and popup are pasted in right behind the type, so if given they must begin with a
    // comma, as in , "Key": 1.
    bool isAdded = engine::Templates::AddText(
        fmt::format(
            R"({{"name": "{}", "template": "PopupRoot", "components": [{{"type": "UIPopupController" {}}}, {{"type": "{}" {}}}]}})",
            name, controller, type, popup),
        "test");
    ASSERT_TRUE(isAdded);
  }

  void Frame() { _application.Step(1.0 / 60); }
  void Wait(double seconds) { _application.StepFor(seconds); }

  static engine::SceneObject* Find(std::string_view path) {
    engine::SceneObject* found = engine::World::Find(path);
    // A missing object fails the case and is returned as null. To check that something is gone,
    // ask World::Find instead.
    EXPECT_TRUE(found) << path;
    return found;
  }
  template <class T>
  static T* Get(std::string_view path) {
    return Find(path)->GetComponent<T>();
  }

  void Press(engine::Vector2 pixels) { Point(pixels, engine::TouchPhase::Began); }
  void Release(engine::Vector2 pixels) { Point(pixels, engine::TouchPhase::Ended); }
  void Tap(engine::Vector2 pixels) {
    // Press and release take a frame each, so that the press is handled before the finger lifts; a
    // tap moves time on by 1/30 second.
    Press(pixels);
    Release(pixels);
  }
  void Tap(std::string_view path) { Tap(PlaceOf(path)); }
  static engine::Vector2 PlaceOf(std::string_view path) {
    engine::Camera* camera = UIManager::Instance() ? UIManager::Instance()->UICamera : nullptr;
    engine::Vector2 corners[4];
    Find(path)->GetRect()->WorldCorners(corners);
    // Corners 0 and 2 lie opposite each other, so their mean is the middle, even of a turned
    // rectangle.
    return engine::WorldToScreen(camera, (corners[0] + corners[2]) * 0.5f);
  }

  // Declared before the application, and therefore still there while it is destroyed.
  std::vector<std::string> Errors, ExpectedErrors;

private:
  void Point(engine::Vector2 pixels, engine::TouchPhase phase) {
    // Finger 0 throughout, so these helpers can't hold two touches at once.
    engine::Input::AddTouch(0, phase, pixels);
    Frame();
  }
  engine::Application _application;
};

}  // namespace Orvo::UI
