/*
 * Loads small tab-separated texts into a table and checks the records, the lookups by index and
 * the exact messages logged. Coins, the table most tests use, builds three indexes after a load
 * and notes that it did. Further loads add to the records already there, so counts within a test
 * build up. The fixture gathers the log in a vector, which the tests compare or clear between
 * steps.
 */
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/DateUtils.h"

namespace Orvo {

// Declared out of order on purpose of the check for empty cells: the lowest value is Gold, which
// is neither the first enumerator nor the default of Coin's Kind.
enum class Metal { Tin = 3, Gold = 1 };

struct Coin {
  int Id = 0;
  Metal Kind = Metal::Tin;
  std::string Name;
  float Weight = 0;
  int64_t Worth = 0;
  bool Round = false;
  DESCRIBED(Coin)
};
DESCRIBE(Coin) {
  FIELDS(Id, Kind, Name, Weight, Worth, Round);
}

class Coins : public ConfigDataTable<Coin> {
public:
  // Never set back, so it tells whether any load so far has got as far as the indexes.
  bool HasRebuilt = false;

protected:
  void RebuildIndex() override {
    HasRebuilt = true;
    // Without true a repeated value is reported in the log; the two fields below may repeat
    // freely.
    RebuildIndexByField("Id");
    RebuildIndexByField("Kind", true);
    RebuildIndexByField("Name", true);
  }
};

constexpr const char* Header = "Id\tKind\tName\tWeight\tWorth\tRound\n";

class ConfigDataTableTest : public testing::Test {
protected:
  void SetUp() override {
    engine::Log::Listen([this](engine::LogLevel, std::string_view text) { log.emplace_back(text); });
  }
  // The listener holds this fixture's address, so it has to go before the fixture does.
  void TearDown() override { engine::Log::Listen(nullptr); }

  std::vector<std::string> log;
  Coins coins;
};

TEST_F(ConfigDataTableTest, ReadsEveryKindOfCell) {
  // The first row has blanks around a cell, quotes, a thousands comma, a plus sign and a number
  // beyond 32 bits. The line of blanks is skipped, and a surplus cell at the end is dropped
  // without a message.
  coins.LoadFromString(std::string(Header) +
                       "1\tgold\t  a \"b\" \t1,234.5\t+9000000000\tTRUE\r\n"
                       "   \r\n"
                       " 2 \t\t\t-1e2\t-1\t0\tone cell more\n");
  ASSERT_EQ(coins.Records().Count(), 2);
  const Coin& first = coins.Records()[0];
  EXPECT_EQ(first.Kind, Metal::Gold);
  EXPECT_EQ(first.Name, "a \"b\"");
  EXPECT_EQ(first.Weight, 1234.5f);
  EXPECT_EQ(first.Worth, 9000000000);
  EXPECT_TRUE(first.Round);
  const Coin& second = coins.Records()[1];
  EXPECT_EQ(second.Id, 2);
  EXPECT_EQ(second.Kind, Metal::Gold) << "an empty cell is the lowest value";
  EXPECT_EQ(second.Name, "");
  EXPECT_EQ(second.Weight, -100);
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(ConfigDataTableTest, LeavesOutWhatDoesNotFitAndSaysWhy) {
  // One cell is wrong in each row: no Id, a fraction for a whole number, an enumerator given by
  // number, no Weight, yes for a bool, nan, and a blank inside a number.
  const char* refused[] = {
      "\tgold\tx\t1\t1\t1",    "1.5\tgold\tx\t1\t1\t1", "1\t3\tx\t1\t1\t1",      "1\tgold\tx\t\t1\t1",
      "1\tgold\tx\t1\t1\tyes", "1\tgold\tx\tnan\t1\t1", "1\tgold\tx\t1\t1 1\t1",
  };
  for (const char* line : refused) coins.LoadFromString(std::string(Header) + line);
  EXPECT_FALSE(coins.HasData());
  // The indexes are rebuilt even when a load keeps no row.
  EXPECT_TRUE(coins.HasRebuilt);
  // A refused row logs three messages, so entries 3 to 5 belong to the second row. The first of
  // them gives the column counted from 0, the cell, the field and its type.
  ASSERT_EQ(log.size(), 3 * std::size(refused));
  EXPECT_EQ(log[3], "Conver Error 0-1.5-Id-int");
  EXPECT_EQ(log[4], "Load config Orvo.Coin line 2 error text:1.5\tgold\tx\t1\t1\t1");
  EXPECT_EQ(log[5], "\"1.5\" under Id can't be read as int");
  EXPECT_EQ(log[6], "Conver Error 1-3-Kind-Orvo.Metal");

  log.clear();
  coins.LoadFromString(std::string("sep=\t\n") + Header + "\n5\tgold\tlost its tabs\n7\ttin\t\t0\t0\t1");
  EXPECT_THAT(log, testing::ElementsAre("5\tgold\tlost its tabs", "Load config Orvo.Coin line 4 error 3,6"));
  ASSERT_EQ(coins.Records().Count(), 1);
  EXPECT_EQ(coins.Records()[0].Id, 7);
}

TEST_F(ConfigDataTableTest, FilesCountTheirOwnLinesAndTakeAnyLineEnd) {
  std::string path = testing::TempDir() + "coins.csv";
  auto load = [&](const std::string& text) {
    std::ofstream(path, std::ios::binary) << text;
    coins.LoadFromFilePath(path);
  };
  // A byte order mark, a sep line and three ways to end a line. Files leave the sep line and the
  // blank line out of the count: with the header as 1, the short row is 4 and the last one 5.
  load(std::string("\xEF\xBB\xBFsep=\t\r\n") + Header +
       "1\ttin\ta\t1\t1\t1\r2\ttin\tb\t1\t1\t1\r\n\r\n3\ttin\r\nx\ttin\tb\t1\t1\t1");
  EXPECT_EQ(coins.Records().Count(), 2);
  EXPECT_THAT(log, testing::ElementsAre("3\ttin", "Load config " + path + " line 4 error 2,6", "x",
                                        "Load config " + path + " line 5 error text:x\ttin\tb\t1\t1\t1",
                                        "\"x\" under Id can't be read as int"));
  // An empty file leaves the earlier records in place.
  load("");
  EXPECT_EQ(coins.Records().Count(), 2);
  std::remove(path.c_str());
  // A file that can't be read throws, unlike a missing asset path, which is no more than logged.
  EXPECT_THROW(coins.LoadFromFilePath(path), std::runtime_error);
  EXPECT_THROW(coins.LoadFromFilePath(testing::TempDir()), std::runtime_error);
}

TEST_F(ConfigDataTableTest, FindsRecordsByFieldAndKeepsThemInPlace) {
  std::string rows = std::string(Header) + "5\ttin\tx\t1\t1\t1\n6\tgold\tX\t1\t1\t1\n5\ttin\tx\t2\t1\t1\n";
  coins.LoadFromString(rows);
  EXPECT_THAT(log, testing::ElementsAre("Trung id: Orvo.Coin,5",
                                        "5 appears twice in column Id; the first row counts"));
  // Both rows with Id 5 are kept and found together; the lookup of a single record gives the
  // first.
  EXPECT_EQ(coins.GetRecordsByIndex("Id", 5).Count(), 2);
  const Coin* first = coins.GetRecordByIndex("Id", 5);
  EXPECT_EQ(first, &coins.Records()[0]);
  // Case counts, or the X of the second row would make it 3.
  EXPECT_EQ(coins.GetRecordsByIndex("Name", "x").Count(), 2);
  EXPECT_EQ(coins.GetRecordByIndex("Kind", Metal::Gold)->Id, 6);
  EXPECT_EQ(coins.GetRecordByIndex("Id", 7), nullptr);
  EXPECT_EQ(coins.GetRecordByIndex("Weight", 1), nullptr) << "a field without an index";
  // The key must have the field's type: a text for a number throws instead of finding nothing.
  EXPECT_ANY_THROW(coins.GetRecordByIndex("Id", "5"));

  coins.LoadFromString(rows);
  EXPECT_EQ(coins.Records().Count(), 6);
  EXPECT_EQ(coins.GetRecordsByIndex("Id", 5).Count(), 4);
  // Callers may hold pointers to records across a load, so the storage must not move them when it
  // grows.
  EXPECT_EQ(coins.GetRecordByIndex("Id", 5), first) << "loading more moves nothing";
}

struct Jubilee {
  DateTime Day;
  DESCRIBED(Jubilee)
};
DESCRIBE(Jubilee) {
  FIELDS(Day);
}

TEST_F(ConfigDataTableTest, ReadsDates) {
  ConfigDataTable<Jubilee> jubilees;
  // The first row alone is kept: the second has no time of day, and 30 February does not exist.
  jubilees.LoadFromString("Day\n2024-03-01 18:30:00,250\n2024-03-01\n2024-02-30 00:00:00,000\n");
  ASSERT_EQ(jubilees.Records().Count(), 1);
  EXPECT_EQ(DateUtils::DateToUtcSecond(jubilees.Records()[0].Day), 1709317800);
}

TEST_F(ConfigDataTableTest, EmptyTextsLeaveTheTableAlone) {
  coins.LoadFromString("");
  coins.LoadFromAssetBundle(nullptr, "none");
  coins.LoadFromAssetPath("there/is/none");
  // Loads that bring no text stop before the indexes are touched.
  EXPECT_FALSE(coins.HasRebuilt);
  EXPECT_THAT(log, testing::ElementsAre("not found or not readable"));
}

}  // namespace Orvo
