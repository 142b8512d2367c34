/*
 * Checks that StageToolFiles reads stage and building tables in several layouts and saves them
 * without losing what it doesn't understand. Each test works on the copies in OwnTables: it writes
 * a table, loads it, changes records or leaves them alone, saves and compares the file. The last
 * test kills a forked process in the middle of saving to see that a file is never left half
 * written.
 */
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

#include "OwnTables.h"
#include "hextools/StageTool/StageToolFiles.h"

namespace Tarnholm {

class StageFilesTest : public testing::Test {
protected:
  // The reference points into the loaded records, so it is good until the next load. A text that
  // yields no row makes at(0) throw.
  const ConfigStageRecord& ReadStage(const std::string& text) {
    tables.Write("ConfigStage", text);
    files.LoadAllConfigs();
    return files.StageRecords().Rows().at(0).Value;
  }
  auto ReadBuildings(const std::string& rows) {
    tables.Write("ConfigStageBuilding", rows);
    files.LoadAllConfigs();
    return files.StageBuildingRecords().Rows();
  }

  // Stands before files so that the asset root is set when files is made and still there when it
  // is destroyed.
  OwnTables tables;
  StageToolFiles files;
};

TEST_F(StageFilesTest, WhatNobodyChangedIsWrittenByteForByte) {
  // Notes between the rows, a column that the game doesn't know, cells that are no numbers, an unknown
  // building.
  std::string stages = tables.Read("ConfigStage"), buildings = tables.Read("ConfigStageBuilding");
  // The first line break ends the header, so this adds a column at its end.
  stages.replace(stages.find('\n'), 1, "\tAuthor\n");
  // Puts an empty line and a note before stage 7 and before stage 100. After the header and six
  // stages the empty line is the 8th and the note the 9th, which the message below names.
  for (const char* row : {"\n7\t", "\n100\t"}) stages.insert(stages.find(row), "\n\n// a note\twith a TAB");
  stages += "101\t1\tOdd\tmany\t12\t5\t2\t6\tTRUE\tFALSE\tNormal\t\t\t\t\t1\t1\tme\t\t\n";
  // Goes in at the end of stage 1: a building with an unknown name, then a row that breaks off
  // after its name.
  buildings.insert(buildings.find("\n2\t"), "\n1\tNoSuchBuilding\t1\t2\t-3\t-1\tFALSE\n1\tRock");
  tables.Write("ConfigStage", stages);
  tables.Write("ConfigStageBuilding", buildings);
  files.LoadAllConfigs();
  EXPECT_THAT(files.Message(), testing::HasSubstr("ConfigStage, line 9: there is no stage's number"));
  EXPECT_THAT(files.Message(), testing::HasSubstr("4 more"));
  EXPECT_TRUE(files.SaveAllConfigs());
  EXPECT_EQ(tables.Read("ConfigStage"), stages);
  EXPECT_EQ(tables.Read("ConfigStageBuilding"), buildings);

  // A change touches its own cell only.
  auto& odd = *files.StageRecords().FindIf([](const auto& row) { return row.Value.Stage == 101; });
  ConfigStageRecord changed = odd.Value;
  // A TAB inside a name would split the cell, so it is saved as a space.
  changed.StageName = "Odd\tone";
  files.StageRecords().Change(odd, changed);
  EXPECT_TRUE(files.SaveAllConfigs());
  stages.replace(stages.find("\tOdd\t"), 5, "\tOdd one\t");
  EXPECT_EQ(tables.Read("ConfigStage"), stages);
}

TEST_F(StageFilesTest, KeepsTheLineBreaksOfTheFile) {
  std::string text = "Stage\tStageName\r\n3\tThree\r\n";
  EXPECT_EQ(ReadStage(text).StageName, "Three");
  files.SaveAllConfigs();
  // The file had two columns. Saving fills in the missing ones, and the row still ends with the
  // file's own line break.
  EXPECT_THAT(tables.Read("ConfigStage"), testing::EndsWith("\t1\t1\r\n"));
}

TEST_F(StageFilesTest, ReadsStagesOfAnyLayout) {
  // Columns are found by the header's names, whatever their order or case, after an optional sep=
  // line. The missing chapter becomes 1.
  const ConfigStageRecord* row = &ReadStage("sep=\t\nmode\tStageName\tStage\nhard\tHill\t5\n");
  EXPECT_EQ(std::tuple(row->Stage, row->StageName, row->Mode, row->Chapter),
            std::tuple(5, "Hill", StageMode::Hard, 1));
  // The first stages' files had eight columns and no header.
  row = &ReadStage("5\tHill\t40\t12\t5\t2\t6\tTRUE\tx\ty\tz\n");
  // Just the first eight cells count: x, y and z must not land in the chapter, the mode or the
  // note, which keep their defaults.
  EXPECT_EQ(std::tuple(row->StageName, row->StartGold, row->TotalRows, row->ClampToBottomRowBounds),
            std::tuple("Hill", 40, 12, true));
  EXPECT_EQ(std::tuple(row->Chapter, row->Mode, row->RedBuildingHpScale, row->Note),
            std::tuple(1, StageMode::Normal, 1.0f, ""));
  // Without a header, twelve cells are today's order before the game's.
  row = &ReadStage("5\t2\tHill\t40\t12\t5\t2\t6\t1\tGem:1\tTRUE\t2\n");
  // With twelve cells the second is the chapter, so the name moves to the third; the last cell, 2,
  // is the mode Hard.
  EXPECT_EQ(std::tuple(row->Chapter, row->FirstReward, row->Repeatable, row->Mode),
            std::tuple(2, "Gem:1", true, StageMode::Hard));
  // A mode may be a name in any case, with blanks around it, or a number. What fits neither, such
  // as 7, x or an empty cell, becomes Normal.
  for (auto [cell, mode] : {std::pair("hard", StageMode::Hard),
                            {"2", StageMode::Hard},
                            {"7", StageMode::Normal},
                            {"x", StageMode::Normal},
                            {"", StageMode::Normal},
                            {" Easy ", StageMode::Easy}}) {
    EXPECT_EQ(ReadStage(fmt::format("Stage\tMode\n1\t{}\n", cell)).Mode, mode) << cell;
  }
  for (auto [cell, scale] : {std::pair("0.5", 0.5f), {"1.125", 1.125f}, {"a lot", 1.0f}, {"", 1.0f}}) {
    EXPECT_EQ(ReadStage(fmt::format("Stage\tRedBuildingHpScale\n1\t{}\n", cell)).RedBuildingHpScale, scale)
        << cell;
  }
}

TEST_F(StageFilesTest, ReadsBuildings) {
  auto rows = ReadBuildings(
      "sep=\t\nheader\n3\tRock\t\t-2\t5\tx\t1\n3\t17\t2\t0\t0\t0\tno\n3\tcastle\t1\t0\t0\t0\t0\n3\tRock\n");
  ASSERT_EQ(rows.size(), 4u);
  const ConfigStageBuildingRecord &first = rows[0].Value, &second = rows[1].Value;
  // An empty star becomes 1, a gate that is no number becomes -1, and 1 counts as locked.
  EXPECT_EQ(std::tuple(first.Star, first.Q, first.R, first.GateIndex, first.Locked),
            std::tuple(1, -2, 5, -1, true));
  // A building may be given by its number: 17 is Rock.
  EXPECT_EQ(std::tuple(second.Id, second.Star, second.Locked), std::tuple(BuildingId::Rock, 2, false));
  // The unknown castle and the row that is too short stay in the list, marked as not read, so that
  // saving can keep them.
  EXPECT_FALSE(rows[2].IsRead || rows[3].IsRead);
  // A building stands where the header belongs: nobody may lose it.
  EXPECT_EQ(ReadBuildings("3\tRock\t1\t0\t0\t-1\tFALSE\n").size(), 1u);
  EXPECT_EQ(ReadBuildings("sep=\t\n3\tRock\t1\t0\t0\t-1\tFALSE\n").size(), 1u);
}

TEST_F(StageFilesTest, WritesBuildingsAsTheGameWantsThem) {
  ReadBuildings("header\n3\t17\t2\t0\t0\t0\tno\n");
  EXPECT_TRUE(files.SaveAllConfigs());
  // Nothing was changed by hand, yet 17 is written as Rock and no as FALSE.
  EXPECT_THAT(tables.Read("ConfigStageBuilding"), testing::HasSubstr("\n3\tRock\t2\t0\t0\t0\tFALSE\n"));
}

TEST_F(StageFilesTest, FindsItsFolderHoweverItIsWritten) {
  engine::Type type = engine::TypeOf<StageToolFiles>();
  // The field is reached by its name through the engine's type data. The reference leads into
  // files itself, so each assignment below changes the folder it uses.
  auto& folder = *static_cast<std::string*>(type.FindField("_configFolderRelative")->In(&files));
  for (const char* text : {"Assets/hexgame/tables", "\\Assets\\hexgame\\tables\\", "/hexgame/tables/"}) {
    folder = text;
    EXPECT_EQ(files.GetConfigPath("ConfigStage.tsv"), tables.Path("ConfigStage")) << text;
  }
  // A blank folder means the root of the assets.
  folder = " ";
  EXPECT_EQ(files.GetConfigPath("a"), engine::Assets::Root() + "/a");
}

TEST_F(StageFilesTest, ADesignersOwnFolderMayHoldSheets) {
  const std::string sheet = files.GetConfigPath("ConfigStage.csv");
  // Now only the .csv exists. Saving must go back to it and not create a .tsv beside it, or there
  // would be two versions of the stages.
  std::filesystem::rename(tables.Path("ConfigStage"), sheet);
  files.LoadAllConfigs();
  EXPECT_EQ(files.Message(), "");
  files.StageRecords().Change(*files.StageRecords().Find(1), {.Stage = 1, .StageName = "Mine"});
  EXPECT_TRUE(files.SaveAllConfigs());
  EXPECT_THAT(engine::ReadFile(sheet).value_or(""), testing::HasSubstr("\tMine\t"));
  EXPECT_FALSE(std::filesystem::exists(tables.Path("ConfigStage")));
}

TEST_F(StageFilesTest, NeverReplacesWhatSomebodyElseWroteMeanwhile) {
  files.LoadAllConfigs();
  std::string other = tables.Read("ConfigStage") + "101\tnew\n";
  tables.Write("ConfigStage", other);
  // The refused save leaves the other text in place but takes note of it, so saving a second time
  // goes through.
  EXPECT_FALSE(files.SaveAllConfigs());
  EXPECT_THAT(files.Message(), testing::HasSubstr("changed elsewhere"));
  EXPECT_EQ(tables.Read("ConfigStage"), other);
  EXPECT_TRUE(files.SaveAllConfigs()) << "he knows it now";
}

TEST_F(StageFilesTest, KilledWhileSavingLeavesAWholeFile) {
  // Sets how many times a process is killed; without it there are 10 rounds.
  const char* wanted = std::getenv("QUILLORA_KILLS");
  std::mt19937 random(std::random_device{}());
  files.LoadAllConfigs();
  // The first index is the version, the second the file: 0 for stages, 1 for buildings. The
  // process below switches between just these two versions, so any other content is a broken save.
  std::string texts[2][2];
  for (int i : {0, 1}) {
    files.StageRecords().Change(*files.StageRecords().Find(1), {.Stage = 1, .StartGold = i});
    files.StageBuildingRecords().Change(*files.StageBuildingRecords().Find(1), {.Stage = 1, .Star = 1 + i});
    ASSERT_TRUE(files.SaveAllConfigs());
    texts[i][0] = tables.Read("ConfigStage");
    texts[i][1] = tables.Read("ConfigStageBuilding");
  }
  for (int kills = wanted ? std::atoi(wanted) : 10; kills > 0; --kills) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    pid_t editor = fork();
    if (editor == 0) {
      // The process killed before may have left the other version on disk. Without loading again,
      // saving would be refused as changed elsewhere.
      files.LoadAllConfigs();
      for (int i = 0;; ++i) {
        files.StageRecords().Change(*files.StageRecords().Find(1), {.Stage = 1, .StartGold = i % 2});
        files.StageBuildingRecords().Change(*files.StageBuildingRecords().Find(1),
                                            {.Stage = 1, .Star = 1 + i % 2});
        // The byte after the first save tells the parent that saving is under way. _exit skips the
        // destructors; otherwise OwnTables would delete the folder that the parent still uses.
        if (!files.SaveAllConfigs() || (i == 0 && write(ends[1], "", 1) != 1)) _exit(1);
      }
    }
    // With its own writing end closed, the parent's read returns 0 if the process ends early,
    // instead of waiting forever.
    close(ends[1]);
    char begun;
    ASSERT_EQ(read(ends[0], &begun, 1), 1);
    // Up to 10 milliseconds, so that the kills hit different moments of a save.
    usleep(std::uniform_int_distribution<useconds_t>(0, 10000)(random));
    kill(editor, SIGKILL);
    // The process has to be gone before the files are read.
    waitpid(editor, nullptr, 0);
    close(ends[0]);
    // Each file is compared by itself: a kill between the two may leave them at different
    // versions, but each must be whole.
    EXPECT_THAT(tables.Read("ConfigStage"), testing::AnyOf(texts[0][0], texts[1][0]));
    EXPECT_THAT(tables.Read("ConfigStageBuilding"), testing::AnyOf(texts[0][1], texts[1][1]));
  }
}

}  // namespace Tarnholm
