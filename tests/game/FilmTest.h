#pragma once

#include <filesystem>
#include <fstream>
#include <sstream>

#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/scene/World.h"
#include "game/CPI/CpiModeController.h"

namespace Quillora {

// Films a mode after somebody has played. Whatever happens in it, also if it is killed on the spot, the
// player's saved game stays the same to the byte.
class FilmTest : public RunningGameTest {
protected:
  explicit FilmTest(const char* scene) : scene(scene) {}

  void SetUp() override {
    RunningGameTest::SetUp();
    Equip("Fire_1a", 2);
    Play(0.1);
    engine::Store::Flush(true);  // so that all of it is in one file
    saved = ReadSavedGame();
    ASSERT_FALSE(saved.empty());
    ASSERT_TRUE(application.LoadScene(scene));
    Play(0.1);
  }
  void TearDown() override {
    EXPECT_TRUE(ReadSavedGame() == saved) << "the player's game has changed";
    application.Kill();
    EXPECT_TRUE(ReadSavedGame() == saved) << "the kill has changed the player's game";
    RunningGameTest::TearDown();
  }

  template <class Mode>
  static Mode& Find() {
    return *engine::World::Find("Mode")->GetComponent<Mode>();
  }
  // Until it ends; false if the wizard is lost.
  bool SeeTheEnd(double atMost = 60) {
    auto& mode = Find<Cpi::CpiModeController>();
    driver.WaitUntil([&] { return !mode.IsRunning(); }, atMost);
    return mode.RunState() == Cpi::CpiRunState::CompletedPaused;
  }

  engine::Driver driver{application};

private:
  static std::string ReadSavedGame() {
    std::ifstream file(engine::Assets::DataFolder() + "/quillora.save", std::ios::binary);
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
  }

  const char* scene;
  std::string saved;
};

}  // namespace Quillora
