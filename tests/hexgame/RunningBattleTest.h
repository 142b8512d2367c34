/*
 * Lets a test play a real battle in the gameplay scene, headless and in fixed time steps. SetUp
 * fixes the random numbers, starts collecting logged errors and plays stage 1 until its intro is
 * over; TearDown fails the test if an error was logged. Tests move time on with Play and may start
 * another stage with PlayStage. The static accessors need a loaded battle.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "frameworks/core/Utils/Random.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

// The scene of a battle, without pictures. It may log no error.
class RunningBattleTest : public testing::Test {
protected:
  void SetUp() override {
    Orvo::QDUtils::FixAllRandom(Seed());
    // Set before the scene loads, so that errors while loading count too.
    engine::Log::Listen([this](engine::LogLevel level, std::string_view text) {
      if (level == engine::LogLevel::Error) errors.emplace_back(text);
    });
    PlayStage(1);
  }
  // Called from SetUp and not from a constructor, so a derived test can override it.
  virtual uint64_t Seed() const { return 1; }
  void TearDown() override {
    // The listener holds this fixture's address and must be gone before the fixture is.
    engine::Log::Listen(nullptr);
    EXPECT_THAT(errors, testing::IsEmpty());
  }

  // Until its battle has begun.
  void PlayStage(int stage) {
    // Before the first scene has loaded there may be no player, and then no stage is selected.
    if (PlayerDataManager* player = PlayerDataManager::Instance()) player->Profile()->SelectStage(stage);
    application.LoadScene("scene_gameplay");
    Play(1.5);
    while (Battle().IsPausedBy(PauseReason::Intro)) Play(0.1);  // a long board
  }
  void Play(double seconds) { application.StepFor(seconds, 1.0 / 30); }

  static GamePlayManager& Battle() { return *GamePlayManager::Instance(); }
  static StageManager& Stage() { return *Battle().StageManager(); }
  static BuildingManager& Buildings() { return *Battle().BuildingManager(); }
  static TD::TDObjectManager& Combat() { return *TD::TDObjectManager::Instance(); }
  static void Kill(TD::Unit& unit) { unit.Die(nullptr, nullptr, nullptr, nullptr); }

  engine::Application application{{.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9}};
  std::vector<std::string> errors;
};

}  // namespace Tarnholm
