/*
 * Runs a small game without a window and plays it by script. SetUp makes the application and its
 * driver and loads TestScene, where a Diary on the Hero writes down what happens. The tests read
 * the Diary directly, through the script's expectations, or through the Store after a pause or an
 * end. When a step fails its reason is logged, and the fixture keeps the last logged line for the
 * test to look at.
 */
#include "engine/app/Driver.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>
#include <thread>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/inner/WindowEvents.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine_tests {

using namespace engine;

// Writes down what happens to it, and saves when the phone says goodbye.
class Diary : public Component {
  COMPONENT(Diary)
public:
  std::string Lines;
  int Taps = 0;

  void Tap() { ++Taps; }

protected:
  void OnStart() override {
    Lines += "start ";
    GetComponent<Collider>()->OnEnter.Add(Always, [this](Collider*) { Lines += "contact "; });
    // The routine waits for the next frame before its first line, so it is silent in the frame of
    // the start.
    StartRoutine(Write());
    TweenTo(Always, [] { return 0.0f; }, [this](float) { Lines += "tween "; }, 1, 0.001f);
  }
  void OnUpdate() override { Lines += "update "; }
  void OnLateUpdate() override { Lines += "late "; }
  // Writes without Flush(): saving is up to the application, and that is what the tests look for.
  void OnPause(bool paused) override { Store::Write("Diary", paused ? "paused" : "resumed"); }
  void OnQuit() override { Store::Write("Diary", "quit"); }

private:
  Routine Write() {
    co_await NextFrame();
    Lines += "routine ";
    co_await EndOfFrame();
    Lines += "end ";
  }
};
DESCRIBE(Diary) {
  FIELDS(Lines, Taps);
  METHODS(Tap);
}

// Hero and Foe are given no position, so their circles overlap and the first step reports a
// contact. Craft lies in the middle of the screen, where a tap at 50%,50% meets it. Popup comes
// after it and stretches over the Hud, so it covers the button once it is switched on.
constexpr const char* TestScene = R"({ "objects": [
  { "name": "Hero", "components": [ { "type": "CircleCollider" }, { "type": "Diary" } ] },
  { "name": "Foe", "components": [ { "type": "CircleCollider" } ] },
  { "name": "Hud", "rect": {}, "components": [ { "type": "Canvas" } ], "children": [
    { "name": "Craft", "rect": { "size": [400, 200] },
      "components": [ { "type": "Image" }, { "type": "Button", "OnClick": "/Hero.Tap", "TargetGraphic": "." } ],
      "children": [ { "name": "Text", "rect": { "anchors": "stretch" },
        "components": [ { "type": "Label", "Text": "<color=#FF0000>Craft</color> now" } ] } ] },
    { "name": "Popup", "active": false, "rect": { "anchors": "stretch" }, "components": [ { "type": "Image" } ] }
  ] } ] })";

class DriverTest : public testing::Test {
protected:
  void SetUp() override {
    ApplicationSettings settings;
    settings.Headless = true;
    settings.Draws = false;
    settings.WindowSize = {540, 960};
    settings.DataFolder = folder;
    application = std::make_unique<Application>(settings);
    driver = std::make_unique<Driver>(*application);
    ASSERT_TRUE(Scenes::LoadText(TestScene, "test"));
    Log::Listen([this](LogLevel, std::string_view text) { lastLine = text; });
  }
  void TearDown() override {
    // The listener holds this fixture, so it has to go before the fixture does. The application
    // ends before its folder is removed, because quitting still saves.
    Log::Listen({});
    application.reset();
    std::filesystem::remove_all(folder);
  }
  Diary* Hero() { return World::Find("Hero")->GetComponent<Diary>(); }

  // The process number keeps tests that run side by side out of each other's files.
  const std::string folder = testing::TempDir() + "driver-" + std::to_string(getpid());
  std::unique_ptr<Application> application;
  std::unique_ptr<Driver> driver;
  std::string lastLine;
};

TEST_F(DriverTest, AFrameHasItsOrder) {
  application->Step(0.02);
  // Contacts come before the update, tweens after it. The tween lasts 0.001 seconds and is over
  // within this step of 0.02, so the second step lacks it; there the routine goes on, once between
  // update and late update and once at the end.
  EXPECT_EQ(Hero()->Lines, "start contact update tween late ");
  Hero()->Lines.clear();
  application->Step(0.02);
  EXPECT_EQ(Hero()->Lines, "update routine late end ");
}

TEST_F(DriverTest, PlaysByScript) {
  // Taps by name, by path and by the shown text without its colour tags make 3, the middle of the
  // screen 4, the new screen 5 and the direct call 6. A small first letter does no harm: lines
  // finds Lines.
  EXPECT_TRUE(driver->Run(R"(
    // three ways to the same button
    tap Craft; tap Hud/Craft; tap "Craft now"
    expect Hero.Taps = 3; expect Hero.Diary.Taps > 2; expect Hero.Diary.lines ~ update
    expect no Popup; expect Craft.size.x = 400; expect Craft.Button.targetGraphic = Hud/Craft; tap 50%,50%; expect Hero.Taps = 4
    screen 1080x2400 notch; tap Craft; expect Hero.Taps = 5; call Hero.Tap; expect Hero.Taps = 6)"))
      << lastLine;
  EXPECT_EQ(Device::ScreenSize(), (Vector2{1080, 2400}));
  EXPECT_LT(Device::SafeArea().Top(), 2400);
}

TEST_F(DriverTest, FindsCopiesByTheNameOfWhatTheyWereMadeFrom) {
  SceneObject* copy = Clone(World::Find("Foe"));
  copy->SetLocalPosition({3, 4});
  // While the first Foe is there, the plain name means that one. Once it is destroyed, the name
  // leads to the copy at x = 3; the frame run before lets the destruction take place.
  EXPECT_TRUE(driver->Run("expect Foe.position.x = 0; expect Foe(Clone).position.x = 3")) << lastLine;
  Destroy(World::Find("Foe"));
  EXPECT_TRUE(driver->Run("frames 1; expect Foe.position.x = 3; expect no Foe#2")) << lastLine;
}

TEST_F(DriverTest, SaysWhyAStepFails) {
  for (auto [step, reason] :
       std::vector<std::pair<std::string, std::string>>{{"tap Carft", "did you mean \"Craft\"?"},
                                                        {"tpa Craft", "did you mean \"tap\"?"},
                                                        {"tap Popup", "it is switched off"},
                                                        {"tap \"Sell\"", "nothing shows \"Sell\""},
                                                        {"tap Craft#2", "only 1 of \"Craft\""},
                                                        {"expect Hero.Taps = 7", "it is 0"},
                                                        {"expect Hero.Tips = 7", "has no \"Tips\""},
                                                        {"expect Popup", "it is hidden"},
                                                        {"expect no Craft", "it is shown"},
                                                        {"screen wide", "which size?"},
                                                        {"call Hero.Tpa", "did you mean \"Tap\"?"},
                                                        {"scene nowhere", "there is no such scene"}}) {
    // The frame is step 1, so the failing one must be named as step 2 and quoted as it was
    // written.
    EXPECT_FALSE(driver->Run("frames 1; " + step));
    EXPECT_NE(lastLine.find("step 2, \"" + step + "\""), std::string::npos) << lastLine;
    EXPECT_NE(lastLine.find(reason), std::string::npos) << lastLine;
  }
  World::Find("Popup")->SetActive(true);
  // A tap goes where a finger would, so it fails and names what lies on top instead of pressing
  // the button through it.
  EXPECT_FALSE(driver->Tap("Craft"));
  EXPECT_NE(lastLine.find("\"Hud/Popup\" covers it"), std::string::npos) << lastLine;
}

TEST_F(DriverTest, TakesStepsLineByLineAndGoesOnAfterAMistake) {
  // The first line stops at its mistake after one tap and skips the rest; the second line taps
  // again, which makes 2. After quit nothing more is run, so the last tap doesn't count.
  std::istringstream lines("tap Craft; tap Carft; tap Craft\ntap Craft\nquit\ntap Craft");
  testing::internal::CaptureStdout();
  EXPECT_FALSE(driver->RunLines(lines));
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "failed\ndone\ndone\n");
  EXPECT_EQ(Hero()->Taps, 2);
}

TEST_F(DriverTest, GamesAddStepsAndValues) {
  int gold = 5;
  Driver::AddStep("give", "gold", [&](std::string_view amount, std::string& answer) {
    gold += std::stoi(std::string(amount));
    answer = "given";
    return true;
  });
  // The doubled braces come out of fmt as single ones: {"Gold": 15} after 5 + 10. The script finds
  // Gold within this text.
  Driver::AddValue("Wallet", [&] { return fmt::format(R"({{"Gold": {}}})", gold); });
  EXPECT_TRUE(driver->Run("give 10; expect Wallet.Gold = 15")) << lastLine;
  EXPECT_NE(Driver::Help().find("give"), std::string::npos);
}

TEST_F(DriverTest, WhatThePhoneDoesToAGame) {
  double before = Time::UtcSeconds();
  EXPECT_TRUE(driver->Run("frames 1; away 8h")) << lastLine;
  EXPECT_NEAR(Time::UtcSeconds() - before, 8 * 3600, 1);
  EXPECT_EQ(Store::Read("Diary"), "resumed");

  application->Pause();
  // Drops what is not saved yet, so the "paused" read below was on the disk when Pause() returned.
  Store::Abandon();
  ASSERT_TRUE(Store::Open("quillora"));
  EXPECT_EQ(Store::Read("Diary"), "paused") << "a pause has saved before it returns";

  application.reset();
  Assets::SetDataFolder(folder);
  ASSERT_TRUE(Store::Open("quillora"));
  EXPECT_EQ(Store::Read("Diary"), "quit");
  Store::Close();
}

TEST_F(DriverTest, KilledAndStartedAgainItGoesOnFromWhatWasSaved) {
  ASSERT_TRUE(application->LoadScene("gallery"));
  Store::Write("Level", "1");
  application->Step(0.02);
  // No step follows this write, so it is lost with the killed game, and the 1 from before the step
  // is found.
  Store::Write("Level", "2");
  EXPECT_TRUE(driver->Run("kill 3d; expect scene = gallery; tap Tabs/Magic; expect Pages/Magic")) << lastLine;
  EXPECT_EQ(Store::Read("Level"), "1");
}

TEST_F(DriverTest, TheWindowTurnsEventsIntoInputAndPauses) {
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
  {
    // Must be gone before SDL's events are shut down, hence the block.
    WindowEvents window(*application);
    auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
    // SDL gives places as parts of the window, with y from the top: 0.5 * 540 = 270, and 0.25 from
    // the top is 0.75 * 960 = 720 from below.
    auto finger = [&](uint32_t type, int64_t id, float x) {
      SDL_Event event{};
      event.type = type;
      event.tfinger.fingerId = id;
      event.tfinger.x = x;
      event.tfinger.y = 0.25f;
      push(event);
    };
    auto touches = [&] {
      // Pump() takes in the waiting events before BeginFrame() makes them the state of this frame.
      // The second number in the text is the phase: 0 when a finger comes down, 2 while it rests,
      // 3 when it goes, 4 when it is broken off.
      window.Pump();
      Input::BeginFrame();
      std::string text;
      for (const Touch& touch : Input::Touches()) {
        text += fmt::format("{} {} {:.0f},{:.0f}; ", touch.Id, static_cast<int>(touch.Phase),
                            touch.Position.x, touch.Position.y);
      }
      return text;
    };
    // The system's large numbers become 0 and 1, and 0 is free again once its finger has gone.
    finger(SDL_FINGERDOWN, 9'000'000'001, 0.5f);
    finger(SDL_FINGERDOWN, 9'000'000'002, 1);
    EXPECT_EQ(touches(), "0 0 270,720; 1 0 540,720; ");
    finger(SDL_FINGERUP, 9'000'000'001, 0.5f);
    EXPECT_EQ(touches(), "0 3 270,720; 1 2 540,720; ");
    finger(SDL_FINGERDOWN, 9'000'000'003, 0);
    EXPECT_EQ(touches(), "1 2 540,720; 0 0 0,720; ");

    // A phone stops the program right after this event, so it counts before anybody asks for events.
    SDL_Event background{};
    background.type = SDL_APP_WILLENTERBACKGROUND;
    push(background);
    // SDL calls its event watchers within SDL_PushEvent(), so this can hold without a Pump().
    EXPECT_EQ(Store::Read("Diary"), "paused");
    EXPECT_EQ(touches(), "1 4 540,720; 0 4 0,720; ") << "nobody will tell when they let go";
    background.type = SDL_APP_DIDENTERFOREGROUND;
    push(background);
    EXPECT_EQ(Store::Read("Diary"), "resumed");

    // Some phones tell it on a thread of their own, while a frame may run here.
    background.type = SDL_APP_TERMINATING;
    // An event from another thread must wait for the next Pump() here, or the pause could run into
    // the middle of a frame. join() makes sure that it has been pushed.
    std::thread(push, background).join();
    EXPECT_EQ(Store::Read("Diary"), "resumed");
    touches();
    EXPECT_EQ(Store::Read("Diary"), "paused");

    SDL_Event mouse{};  // made of a touch by the system
    mouse.type = SDL_MOUSEBUTTONDOWN;
    mouse.button.which = SDL_TOUCH_MOUSEID;
    mouse.button.button = SDL_BUTTON_LEFT;
    // The finger itself already comes as a touch; taken as a mouse too, it would count twice.
    push(mouse);
    EXPECT_EQ(touches(), "");
    EXPECT_FALSE(Input::HasMouse());

    SDL_Event close{};
    close.type = SDL_WINDOWEVENT;
    close.window.event = SDL_WINDOWEVENT_CLOSE;
    bool isSaved = false;
    application->SetMayClose({Always, [&] { return isSaved; }});
    // The refusal goes first, because after a granted close IsQuitting() would already be true.
    for (bool saved : {false, true}) {
      isSaved = saved;
      push(close);
      window.Pump();
      EXPECT_EQ(Application::IsQuitting(), saved);
    }

    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    for (int code : {SDLK_k, SDLK_AC_BACK}) {
      key.key.keysym.sym = code;
      push(key);
    }
    touches();
    EXPECT_TRUE(Input::WasKeyPressed("K"));
    EXPECT_TRUE(Input::WasKeyPressed("Escape")) << "a phone's back key";
  }
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

}  // namespace engine_tests
