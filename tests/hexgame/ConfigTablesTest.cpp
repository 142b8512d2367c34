/*
 * Checks how rows of tab-separated text become game settings: which of two rows wins, which row
 * answers for a level between two others, and how bad numbers are replaced. The first test looks
 * at the tables that ConfigManager holds. The later ones mostly fill a table of their own through
 * LoadFromString and then ask its lookup.
 */
#include "TarnholmTest.h"
#include "hexgame/Battle/StagePlan.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/PlayerData/TholmUtils.h"

namespace Tarnholm {

using HexTablesTest = TarnholmTest;

TEST_F(HexTablesTest, ShippedTablesLoadWithoutAWord) {
  EXPECT_THAT(saidWhileLoading, testing::IsEmpty());
  for (auto [name, table] : ConfigManager::Tables()) EXPECT_TRUE(table->HasData()) << name;
  EXPECT_EQ(ConfigManager::Stage->Records().Count(), ConfigStage::MaxStage);
}

TEST_F(HexTablesTest, OfTwoRowsForTheSameTheRightOneCounts) {
  ConfigBuilding buildings;
  std::string rest = "\tMain\tBlue\t\t\t1\t1\t{}\t0\t0\t0\t0\t0\t0\t0\t0\t0\t0\n";
  buildings.LoadFromString("header\nCastle" + fmt::format(fmt::runtime(rest), 5) + "Castle" +
                           fmt::format(fmt::runtime(rest), 7));
  EXPECT_EQ(buildings.GetByIdAndStar("Castle", 1)->HP, 7) << "the later one";
  EXPECT_FALSE(buildings.GetByIdAndStar("castle", 1));
  ConfigTroopLevel levels;
  // The rule is the opposite of the buildings': the first row for level 3 stays.
  levels.LoadFromString("header\n3\t0.1\t0\t0\t0\n3\t0.2\t0\t0\t0\n");
  EXPECT_EQ(levels.GetTroopLevel(3)->HpAddPercent, 0.1f) << "the earlier one";
}

TEST_F(HexTablesTest, TheShopTakesTheNearestPerkLevel) {
  ConfigStageShopPool pools;
  pools.LoadFromString("header\n7\t1\ta\t\tc\t\n7\t4\td\te\tf\t\n7\t8\tg\th\ti\t\n");
  // There are rows for levels 1, 4 and 8. Level 6 is two away from both 4 and 8 and takes the
  // lower. A blank box stays blank, while slot 5, which no row has, gives the first box.
  const struct {
    int level, slot;
    const char* box;
  } cases[] = {{5, 0, "d"}, {6, 0, "d"}, {7, 0, "g"}, {0, 0, "a"}, {99, 2, "i"}, {1, 1, ""}, {1, 5, "a"}};
  for (auto [level, slot, box] : cases)
    EXPECT_EQ(pools.GetBoxId(7, level, slot), box) << level << " " << slot;
  EXPECT_EQ(pools.GetBoxId(8, 1, 0), "");
}

TEST_F(HexTablesTest, PerksTellWhatTheyGive) {
  using enum RogueliteChoiceId;
  // A half isn't rounded up: 2.5 shows as 2, and 0.125 is 12.5 percent and shows as 12. Star 4 has
  // no value, so it gives 0.
  ConfigRogueliteChoiceRecord perk{.Star1 = 2.5f, .Star2 = 0.125f, .Description = "{0}!"};
  perk.Id = PlayerTokenReceiveRare;
  EXPECT_EQ(perk.GetDescription(1), "2!");
  perk.Id = TroopHpRare;
  EXPECT_EQ(perk.GetDescription(2), "12!");
  EXPECT_EQ(perk.GetDescription(4), "0!");

  ConfigRogueliteLevel levels;
  levels.LoadFromString("header\n1\t0\n2\t10\n3\t25\n");
  for (auto [exp, level] : {std::pair{-1, 0}, {0, 1}, {9, 1}, {10, 2}, {24, 2}, {25, 3}, {999, 3}}) {
    EXPECT_EQ(levels.GetLevelByExp(exp), level) << exp;
  }
}

TEST_F(HexTablesTest, RewardTexts) {
  const std::pair<const char*, double> amounts[] = {{"Coin:100", 100}, {"Coin:2.5", 2.5}, {"Coin:5:9", 5}};
  for (auto [text, amount] : amounts)
    EXPECT_EQ(TholmUtils::ParseStringToItemInfo(text)->Quantity, amount) << text;
  // An amount must be readable as a whole: a range with one bad end, such as 5_x, gives nothing,
  // just like an unknown type.
  for (const char* text : {"", "Coin", "Coin:", ":5", "Coin:abc", "Coin:_", "Coin:5_x", "Stone:5"}) {
    EXPECT_FALSE(TholmUtils::ParseStringToItemInfo(text)) << text;
  }
  for (int i = 0; i < 50; ++i) {
    double amount = TholmUtils::ParseStringToItemInfo("Coin:10_20")->Quantity;
    EXPECT_TRUE(amount >= 10 && amount <= 20 && amount == static_cast<int>(amount)) << amount;
  }
  auto merged =
      TholmUtils::MergeItemInList(TholmUtils::ParseStringToListItemInfo("Coin:1;;Gem:2;bad;Coin:3"));
  ASSERT_EQ(merged.size(), 2u);
  EXPECT_EQ(merged[0].Quantity, 4);
}

// Rows: gate, wave, delay, enemies, count, interval, scales.
TEST_F(HexTablesTest, RowsBecomeWaves) {
  ConfigStageGateSpawn spawns;
  spawns.LoadFromString(
      "header\n"
      "1\t0\t2\t5\tWolf\t1\t-2\t0\t-1\n"
      "1\t0\t1\t3\tNormal1\t1\t1\t1.5\t2\n"
      "1\t1\t0\t4\tWolf\t3\t1\t1\t1\n"
      "1\t1\t0\t10\tWolf\t2\t1\t1\t1\n"
      "1\t1\t0\t1\tWolf\t2\t1\t1\t1\n"
      "1\t1\t3\t-7\tWolf\t0\t1\t1\t1\n"
      "2\t1\t0\t4\tWolf\t3\t1\t1\t1\n");
  // The first column is the stage, so the row of stage 2 must not turn up here.
  GateConfigMap gates = BuildGateConfigMapFromRecords(spawns.GetStageGateSpawns(1));
  ASSERT_EQ(gates.size(), 2u);
  const std::vector<StageSpawnWave>&first = gates[0].Waves, &second = gates[1].Waves;
  ASSERT_EQ(first.size(), 2u);
  EXPECT_EQ(first[0].Delay, 3) << "by their index, whatever the order of the rows";
  EXPECT_EQ(first[0].Spawns[0].HpScale, 1.5f);
  EXPECT_EQ(first[1].Spawns[0].HpScale, 1);
  EXPECT_EQ(first[1].Spawns[0].SpawnInterval, 0);
  ASSERT_EQ(second[0].Spawns.size(), 3u);
  EXPECT_EQ(second[0].Delay, 4);
  // The first row of a wave sets its delay, here 4. Later rows keep their distance from it: 10 - 4
  // = 6, while 1 - 4 = -3 is raised to 0.
  EXPECT_EQ(second[0].Spawns[1].DelayOffset, 6);
  EXPECT_EQ(second[0].Spawns[2].DelayOffset, 0);
  // A row with a count of 0 still makes a wave, one without enemies, and its delay of -7 is raised
  // to 0.
  EXPECT_TRUE(second[1].Spawns.empty());
  EXPECT_EQ(second[1].Delay, 0);
}

}  // namespace Tarnholm
