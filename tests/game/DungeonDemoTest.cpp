/*
 * Plays the dungeon demo scene without a window, by key presses, and judges it by its log. It wins
 * runs until the keys of the first mode are spent, sees the next start refused, and then leaves a
 * run of the second mode early.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "game/Runtime/Dungeon/DungeonDemoBootstrap.h"
#include "game/Runtime/Dungeon/DungeonStateMachine.h"

namespace Quillora {

using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;

// A developer tries the rules by keys and reads the log.
TEST(DungeonDemoTest, TellsWhatARunDoesUntilTheKeysAreSpent) {
  engine::Application application({.Headless = true, .Draws = false});
  engine::Driver driver(application);
  std::vector<std::string> lines;
  engine::Log::Listen([&lines](engine::LogLevel, std::string_view text) {
    const std::string_view mine = "[DungeonDemo] ";
    if (text.starts_with(mine)) lines.emplace_back(text.substr(mine.size()));
  });
  ASSERT_TRUE(application.LoadScene("dungeon_demo"));
  application.StepFor(0.1);
  DungeonDemoBootstrap& demo = *DungeonDemoBootstrap::Instance();
  ASSERT_TRUE(demo.IsReady());
  const auto& thief = demo.GetDungeonModes().front();
  for (int keys = demo.GetMaxKeysPerMode(); keys > 0; --keys) {
    EXPECT_EQ(demo.GetAvailableKeysForMode(thief), keys);
    // Otherwise a line of an earlier run could satisfy the checks below.
    lines.clear();
    EXPECT_TRUE(driver.Run("key 1"));
    EXPECT_TRUE(demo.StateMachine()->IsInDungeon());
    // The limit lets a run that never ends fail the test instead of hanging it.
    for (int i = 0; i < 100 && demo.StateMachine()->IsInDungeon(); ++i) driver.Run("key K");
    EXPECT_THAT(lines, Contains(StartsWith("Run ended mode=HammerThief reason=Completed success=True")));
    EXPECT_THAT(lines, Contains(StartsWith("Result reward[0] gold +")));
    EXPECT_THAT(lines, Contains("Auto-claimed 2 rewards."));
  }
  lines.clear();
  EXPECT_TRUE(driver.Run("key 1"));
  EXPECT_THAT(lines, ElementsAre(StartsWith("Not enough dungeon keys")));
  EXPECT_TRUE(driver.Run("key 2; key Escape"));
  EXPECT_THAT(lines, Contains(StartsWith("Run ended mode=BossRush reason=ManualExit success=False")));
  // The listener writes to lines, which is destroyed before the driver and the application;
  // whatever they log while closing mustn't reach it.
  engine::Log::Listen({});
}

}  // namespace Quillora
