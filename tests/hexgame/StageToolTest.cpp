/*
 * Works the stage editor with scripted clicks, typing and waiting, and compares what it shows and
 * says with the rows it writes to the tables. Each test starts in scene_tool, makes its changes
 * through the driver or the tool itself, and then reads the board, the tool's message or the
 * table's text. Some tests go on into the battle that the editor starts and come back from it.
 * Whatever a test expects, it also fails if the count of logged errors has changed by its end.
 */
#include <fmt/format.h>

#include "OwnTables.h"
#include "RunningBattleTest.h"
#include "engine/app/Driver.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hextools/StageTool/StageToolController.h"

namespace Tarnholm {

// The editor, used by its mouse and keyboard. It may log no error.
class StageToolTest : public testing::Test {
protected:
  // The application takes its settings when it is built, so a derived fixture that needs pictures
  // has to pass this on here.
  explicit StageToolTest(bool draws = false)
      : application({.Game = "hexgame", .WindowSize = {540, 960}, .Headless = true, .Draws = draws}) {
    // Counted before the scene is loaded, so that errors from loading the editor are found in
    // TearDown, too.
    errors = engine::Log::ErrorCount();
    application.LoadScene("scene_tool");
    application.StepFor(0.1);
  }
  void TearDown() override { EXPECT_EQ(engine::Log::ErrorCount(), errors); }

  // A failed assertion leaves only this function. The test goes on, though it is marked as failed.
  void Do(std::string_view script) { ASSERT_TRUE(driver.Run(script)); }
  void OpenStage(int stage) {
    Do(fmt::format("click Stage; click Stage Id; type {}; click Select Stage", stage));
  }
  // Looked up at each call, because loading a scene replaces the objects and a kept reference
  // would outlive its own.
  static StageToolController& Tool() { return *engine::World::FindFirst<StageToolController>(); }
  static BuildingManager& Board() { return *engine::World::FindFirst<BuildingManager>(); }
  static int Rows() { return Board().GridBehaviour()->RowCount(); }
  static engine::Vector2 PixelsOf(HexCoord coord) {
    return GamePlayManager::Instance()->Camera()->WorldToScreen(
        Board().GridBehaviour()->Layout()->HexToWorld(coord));
  }
  // Returns the stage's rows as they stand in the file, in their order. The tab after the number
  // keeps stage 1 from matching 10 or 101.
  std::string RowsOf(int stage) {
    std::string rows, text = tables.Read("ConfigStageBuilding");
    for (std::string_view line : engine::Split(text, '\n')) {
      if (line.starts_with(fmt::format("{}\t", stage))) rows += fmt::format("{}\n", line);
    }
    return rows;
  }

  // Declared before the application, so the tables are there before it starts and outlive it.
  OwnTables tables;
  engine::Application application;
  engine::Driver driver{application};
  int errors = 0;
};

TEST_F(StageToolTest, EveryStageIsSavedAsItWas) {
  // Each save is compared with the text from before the first one, so small changes can't pile up
  // unseen over the hundred stages.
  std::string stages = tables.Read("ConfigStage"), buildings = tables.Read("ConfigStageBuilding");
  for (int stage = 1; stage <= 100; ++stage) {
    Tool().SelectStage(stage);
    ASSERT_TRUE(Tool().SaveAllConfigs());
    ASSERT_EQ(tables.Read("ConfigStage"), stages) << stage;
    ASSERT_EQ(tables.Read("ConfigStageBuilding"), buildings) << stage;
  }
}

TEST_F(StageToolTest, AStageIsMadePlayedAndChangedWithoutARestart) {
  // This stage has no row yet, so the editor offers an empty board of 12 rows.
  OpenStage(101);
  EXPECT_EQ(Rows(), 12);
  EXPECT_THAT(Board().Buildings(), testing::IsEmpty());
  Do("click Total Rows; type 9; click Buildings; click Castle; click Spawn Building; click Red;"
     "click EnemySpawnGate1; click Spawn Building; click Gate Index##selected; type 0; click Stage; click "
     "Save and Play; wait 1.5");
  EXPECT_EQ(engine::Scenes::ActiveName(), "scene_gameplay");
  EXPECT_EQ(Rows(), 9);
  EXPECT_EQ(Board().Buildings().size(), 2u);
  // The editor chooses the coordinates, so the pattern leaves them open, but within one line. The
  // castle has no gate index, which is -1, and the gate has the 0 typed above.
  EXPECT_THAT(RowsOf(101),
              testing::ContainsRegex(
                  "101\tCastle\t1\t[^\n]*\t-1\tFALSE\n101\tEnemySpawnGate1\t1\t[^\n]*\t0\tFALSE\n"));
  float seconds = 0;
  EXPECT_TRUE(StageManager::InBattle()->TryGetNextEnemyIncomingTime(seconds)) << "it has a horde";

  // What the player wins there isn't his.
  PlayerDataManager& player = *PlayerDataManager::Instance();
  PayStage(5, 0, true);
  // Makes sure that there is something to take back; otherwise the checks after the return would
  // prove nothing.
  ASSERT_FALSE(player.Profile()->NewRewards().empty());
  Do("tap BtnBack; wait 0.2");
  EXPECT_EQ(player.Profile()->GetCompletedStage(), 0);
  EXPECT_EQ(player.Coin()->Value(), 0);
  EXPECT_TRUE(player.Profile()->NewRewards().empty());
  EXPECT_EQ(Rows(), 9) << "goes on with that stage";
  // The second battle has to take the new number of rows without a restart of the application.
  Do("click Total Rows; type 10; click Save and Play; wait 0.2");
  EXPECT_EQ(Rows(), 10);
}

TEST_F(StageToolTest, ATriedBattleIsThatOfTheEditorAndItsEndLeadsBack) {
  // Leaves a battle of stage 30 cut off in the middle, which the tried battles of stage 7 must not
  // replace.
  Do("scene scene_gameplay; stage 30; scene scene_gameplay; wait 5");
  application.Kill();  // the player's own battle: it shall wait for him
  for (const char* end : {"won", "lost"}) {
    application.LoadScene("scene_tool");
    application.StepFor(0.1);
    OpenStage(7);
    Do("click Save and Play; wait 2");
    EXPECT_EQ(GamePlayManager::Instance()->CurrentStageId(), 7);
    Do(fmt::format("end {}; wait 2; tap BtnContinue; wait 3", end));
    EXPECT_EQ(engine::Scenes::ActiveName(), "scene_tool") << end;
  }
  // Another sudden end: what counts is the battle that is still stored after it.
  application.Kill();
  EXPECT_EQ(RunningBattle::CutOffStage(), 30);
}

TEST_F(StageToolTest, BuildingsAreMovedByTheMouseAndRemoved) {
  OpenStage(1);
  engine::Vector2 from = PixelsOf({0, 0}), to = PixelsOf({1, -1}), wrong = PixelsOf({1, -4});
  // The wrong place comes first. The gate has to stay at {0, 0} after it, or the second drag would
  // take hold of nothing.
  driver.Drag(from, wrong, 0.2);
  EXPECT_TRUE(Board().TryGetBuildingAt({0, 0})) << "a gate stands in the red land only";
  driver.Drag(from, to, 0.2);
  // The building at {4, -3} goes, and the gate is saved with its new coordinates 1 and -1.
  Do("click Buildings; click Remove 4,-3; click Stage; click Save CSV");
  EXPECT_EQ(RowsOf(1),
            "1\tCastle\t1\t4\t-7\t-1\tFALSE\n1\tEnemySpawnGate1\t1\t1\t-1\t0\tFALSE\n1\tRock\t2\t-1\t-2\t-"
            "1\tFALSE\n");
  Do("click Buildings; click Clear Stage Buildings; click Stage; click Save CSV");
  // A cleared stage leaves no rows at all.
  EXPECT_EQ(RowsOf(1), "");
}

TEST_F(StageToolTest, RowsThatCantBeShownStayUntilTheStageIsCleared) {
  // At a star that no table has, beyond everything, on an occupied tile, and off the board.
  std::string odd =
      "1\tCastle\t9\t4\t-7\t-1\tFALSE\n1\tRock\t1\t-2147483648\t2147483647\t-1\tFALSE\n"
      "1\tRock\t0\t0\t0\t-1\tTRUE\n1\tRock\t1\t50\t50\t-1\tFALSE\n";
  tables.Write("ConfigStageBuilding",
               "Stage\tId\tStar\tQ\tR\tGateIndex\tLocked\n1\tBank\t1\t0\t0\t-1\tFALSE\n" + odd);
  Do("click Load CSV; click Save CSV");
  // The rows that can't be shown come back word for word, behind the one that can.
  EXPECT_EQ(RowsOf(1), "1\tBank\t1\t0\t0\t-1\tFALSE\n" + odd);
  Do("click Buildings; click Clear Stage Buildings; click Stage; click Save CSV");
  EXPECT_EQ(RowsOf(1), "");
}

TEST_F(StageToolTest, StrangeInputIsToldAndChangesNothing) {
  std::string stages = tables.Read("ConfigStage");
  // Too large for 32 bits. The field keeps its old number, and the message tells which.
  Do("click Start Gold; type 99999999999");
  EXPECT_THAT(Tool().Message(),
              testing::MatchesRegex(
                  "Start Gold takes a whole number below two billion, not \"99999999999\": [0-9]+ stays\\."));
  Do("click Save CSV");
  EXPECT_EQ(tables.Read("ConfigStage"), stages);
  Do("click Total Rows; type 1000000; click Apply Grid");
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("too large"));
  // A board that was refused must not be played either, so the editor's scene stays.
  Do("click Save and Play; wait 0.1; expect scene = scene_tool");
  Do("click Total Rows; type 8; click Note; key End");
  // A tab or a line break would split the row of a table that is separated by tabs. Both are saved
  // as spaces, and the next row still begins with 2.
  engine::Input::AddText("\tand\nmore");
  Do("frames 2; click Save CSV");
  EXPECT_THAT(tables.Read("ConfigStage"),
              testing::ContainsRegex("\tsoldiers, farms and more\t[0-9.]+\t[0-9.]+\n2\t"));
}

TEST_F(StageToolTest, ChangesAreNotDroppedAtTheFirstPress) {
  Do("click Start Gold; type 77; click Stage Id; type 2; click Select Stage");
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("Press again"));
  // The first press only asks, so the buildings of the stage before are still there.
  EXPECT_THAT(Board().Buildings().size(), 4u);
  Do("click Select Stage");
  EXPECT_EQ(Tool().Message(), "");
  // Whoever is asked, goes on working and presses another time, is asked again.
  Do("click Start Gold; type 78; click Stage Id; type 3; click Select Stage; click Start Gold; type 79; "
     "click Select Stage");
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("Press again"));
  Do("click Load CSV");
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("Press again")) << "another button";
  // The second press of Load CSV goes through and drops the changes. Then clearing stage 2 makes a
  // new one, over which Reload Buildings has to ask.
  Do("click Load CSV; click Stage Id; type 2; click Select Stage; click Buildings; click Clear Stage "
     "Buildings; click Stage;"
     "click Reload Buildings");
  EXPECT_THAT(Board().Buildings(), testing::IsEmpty());
  Do("click Reload Buildings");
  EXPECT_THAT(Board().Buildings(), testing::Not(testing::IsEmpty()));
  // A number that was typed to select a stage must not put this one into its row.
  std::string stages = tables.Read("ConfigStage");
  Do("click Stage Id; type 7; click Save CSV");
  EXPECT_EQ(Tool().Message(), "There is a stage 7 already. Press again to put stage 2 in its place.");
  EXPECT_EQ(tables.Read("ConfigStage"), stages);
  // Nothing was changed here, so nobody asks.
  OpenStage(101);
  OpenStage(3);
  EXPECT_EQ(Tool().Message(), "");
}

TEST_F(StageToolTest, TheWindowClosesOverChangesAtTheSecondPressOnly) {
  Do("click Start Gold; type 77");
  application.CloseWindow();
  EXPECT_FALSE(engine::Application::IsQuitting());
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("Close the window again"));
  // After saving there is nothing to lose, so one request is enough to close.
  Do("click Save CSV");
  application.CloseWindow();
  EXPECT_TRUE(engine::Application::IsQuitting());
}

TEST_F(StageToolTest, SettingsShowTheShopAndNeverHideThePanel) {
  Do("expect no Hud/Shop; click Settings; click Hide Shop UI; click Apply Shop UI; expect Hud/Shop");
  // Whatever they say, they can be changed back: a click fails where nothing is.
  Do("click Field Height; type -50; click Panel Width; type 99999; click Panel Padding; type 30000;"
     "click Base Font; type 9999; click Stage; click Settings; click Dock To Bottom; click Stage");
}

TEST_F(StageToolTest, WorksWithoutAnyFile) {
  for (const char* table : {"ConfigStage", "ConfigStageBuilding"})
    std::filesystem::remove(tables.Path(table));
  Do("click Load CSV");
  EXPECT_THAT(Tool().Message(), testing::HasSubstr("not found at"));
  // Without files the editor falls back to an empty stage of 12 rows, and saving it writes a table
  // with a row for stage 1.
  EXPECT_EQ(Rows(), 12);
  Do("click Save CSV");
  EXPECT_THAT(tables.Read("ConfigStage"),
              testing::EndsWith("\n1\t1\tStage 1\t50\t12\t5\t2\t6\tTRUE\tFALSE\tNormal\t\t\t\t\t1\t1\n"));
}

class DrawnStageToolTest : public StageToolTest {
protected:
  DrawnStageToolTest() : StageToolTest(true) {}
};

TEST_F(DrawnStageToolTest, ThePanelLiesOverTheGameUntilItsSceneEnds) {
  // Draws first, since Read gives the pixels of what was drawn. The point lies within both window
  // sizes used below, so one check serves the editor and the game.
  auto panel = [&] {
    engine::Screen::Draw();
    return engine::Screen::Read().At(40, 860) == engine::Color::FromHex(0x16245AFF);
  };
  // The editor widens the window that the fixture opened at 540 by 960, and leaving its scene has
  // to undo that.
  EXPECT_EQ(engine::Screen::Size(), engine::Vector2(1600, 900));
  EXPECT_TRUE(panel());
  application.LoadScene("board");
  application.StepFor(0.1);
  EXPECT_EQ(engine::Screen::Size(), engine::Vector2(540, 960));
  EXPECT_FALSE(panel());
}

}  // namespace Tarnholm
