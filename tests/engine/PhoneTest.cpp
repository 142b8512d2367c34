/*
 * Puts a whole application through what a phone does to it: the graphics context is lost, and a
 * second thread keeps reporting low memory and pauses while documents are written. Afterwards the
 * picture must equal the one from before, and a second application on the same folder must read
 * the last text of each document.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Store.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

void Tell(uint32_t type) {
  SDL_Event event{};
  event.type = type;
  // SDL copies the event into its queue and takes it from any thread, so a local one will do.
  SDL_PushEvent(&event);
}

// As phones do it to a game that was away for long.
void TakeGraphicsAway() {
  SDL_GLContext old = SDL_GL_GetCurrentContext();
  // The old context is released before it is deleted, and a new one is current before the engine
  // hears of the loss, so that it can rebuild at once.
  SDL_GL_MakeCurrent(Screen::Window(), nullptr);
  SDL_GL_DeleteContext(old);
  SDL_GL_MakeCurrent(Screen::Window(), SDL_GL_CreateContext(Screen::Window()));
  Tell(SDL_RENDER_DEVICE_RESET);
}

TEST(PhoneTest, OutlivesLostGraphicsLowMemoryAndPausesInMidSave) {
  const std::string folder = testing::TempDir() + "phone-" + std::to_string(getpid());
  const ApplicationSettings settings{.SaveName = "phone", .DataFolder = folder, .WindowSize = {270, 480}};
  constexpr int Rounds = 120, Documents = 7;
  auto text = [](int round) {
    // Length and ending both depend on the round, so an older or a cut-off document can't pass for
    // the newest.
    return std::string(static_cast<std::size_t>(300 + round), 'x') + std::to_string(round);
  };
  int errors = Log::ErrorCount();
  {
    Application application(settings);
    ASSERT_TRUE(application.IsReady() && Screen::Window());
    application.SetPace(1e6);
    ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
        {"name": "Camera", "components": [{"type": "Camera", "BackgroundColor": "#204060"}]},
        {"name": "Slime", "components": [{"type": "SpriteRenderer", "Sprite": "slime"}]},
        {"name": "Text", "position": [0, 2], "components": [{"type": "TextRenderer", "Text": "Battle"}]}]})",
                                 "phone"));
    application.StepFor(0.2);
    Screen::Draw();
    const Bitmap before = Screen::Read();

    std::atomic<bool> isOver = false;
    std::thread system([&] {  // tells it on a thread of its own
      // The flag is looked at between rounds of three, so the last word is always that the game is
      // back in the foreground.
      while (!isOver) {
        for (uint32_t type : {SDL_APP_LOWMEMORY, SDL_APP_WILLENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND}) {
          Tell(type);
          SDL_Delay(1);
        }
      }
    });
    for (int round = 0; round < Rounds; ++round) {
      Store::Write("Document" + std::to_string(round % Documents), text(round));
      if (round % 30 == 0) TakeGraphicsAway();
      application.StepFor(1.0 / 60);
    }
    isOver = true;
    // The thread refers to the local isOver and must end before that does.
    system.join();
    application.StepFor(0.2);
    Screen::Draw();
    EXPECT_EQ(Screen::Read().Pixels, before.Pixels);
  }
  {
    Application application(settings);
    // Rounds 113 to 119 are the last seven and wrote each of the seven documents once.
    for (int round = Rounds - Documents; round < Rounds; ++round) {
      EXPECT_EQ(Store::Read("Document" + std::to_string(round % Documents)), text(round));
    }
  }
  EXPECT_EQ(Log::ErrorCount(), errors);
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace engine
