/*
 * Throws 300 random taps, drags, pauses, deaths and restarts at a running film, then checks that a
 * new one can be started and played. The generator has a fixed seed, so each scene gets a
 * repeatable run. FilmTest loads the scene and compares the player's saved game afterwards.
 */
#include <random>

#include "FilmTest.h"
#include "engine/app/Device.h"
#include "engine/ui/Button.h"

namespace Quillora {

// Somebody taps and drags without any sense while a film is on.
class FilmMonkeyTest : public FilmTest, public testing::WithParamInterface<const char*> {
protected:
  FilmMonkeyTest() : FilmTest(GetParam()) {}

  int Roll(int sides) { return static_cast<int>(random() % static_cast<unsigned>(sides)); }
  engine::Vector2 Anywhere() {
    engine::Vector2 screen = engine::Device::ScreenSize();
    return {screen.x * static_cast<float>(Roll(100)) / 100, screen.y * static_cast<float>(Roll(70)) / 100};
  }
  engine::Vector2 OnButton() {
    return engine::World::Find("BtnCraft")->Position().XY();  // the screen's own canvas counts in pixels
  }

  void Step() {
    // Of twelve sides two tap the craft button and four drag. The wizard dies in one of 96 steps,
    // so that films mostly go on for a while.
    switch (Roll(12)) {
      case 0:
        application.Pause();
        return application.Resume();
      case 1:
        return Play(Roll(60) / 20.0);
      case 2:
        if (Roll(8) == 0 && Battle().MainUnit()) Kill(Wizard());
        return;
      case 3:
        Find<Cpi::CpiModeController>().StartMode();
        return;
      case 4:
        return driver.Carry(Anywhere(), Anywhere(), Roll(20) / 60.0);  // and doesn't let go
      case 5:
        return driver.TapAt(Anywhere());
      case 6:
      case 7:
        return driver.TapAt(OnButton(), Roll(10) / 60.0);
      default:
        return driver.Drag(Anywhere(), Anywhere(), Roll(30) / 60.0, 0);
    }
  }

  std::mt19937 random{8};
};

TEST_P(FilmMonkeyTest, CanAlwaysBeFilmedAgain) {
  for (int i = 0; i < 300; ++i) Step();
  // Carry may have left a finger down, which would disturb the tap on the craft button below.
  driver.Drop({});
  auto& mode = Find<Cpi::CpiModeController>();
  // Ends a film that is still running, as the mode has to be stopped before it is started again.
  Kill(Wizard());
  Play(0.5);
  ASSERT_FALSE(mode.IsRunning());
  ASSERT_TRUE(mode.StartMode());
  Play(0.5);
  EXPECT_TRUE(driver.Tap("BtnCraft"));
  Play(2);
  // A card is out.
  EXPECT_FALSE(engine::World::Find("BtnCraft")->GetComponent<engine::Button>()->Interactable());
}

INSTANTIATE_TEST_SUITE_P(Films, FilmMonkeyTest, testing::Values("mode2", "mode4"));

}  // namespace Quillora
