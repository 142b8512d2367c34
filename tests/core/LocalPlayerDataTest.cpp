/*
 * Takes the player's currencies, statistics, account and inventories through first start, restart,
 * damage and pause, and compares what the live objects answer with what the store holds. A typical
 * test calls Init, changes something through the static LocalPlayerData and reads the document
 * back with GetPlayerData, which shows that the change was written and not only remembered.
 * Restart stands for the next run of the game, and Init has to follow it before saved amounts are
 * seen again. The inventory and remote model tests make their own objects and load them by hand
 * instead.
 */
#include "CoreTest.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"
#include "frameworks/core/LocalPlayerData/PlayerInventory.h"
#include "frameworks/core/offered/LocalViews.h"

namespace Orvo {

using engine::Store;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

class LocalPlayerDataTest : public CoreTest {
protected:
  // Reads the saved document instead of the live currencies. The document must exist and hold the
  // currency, as at throws for a name it does not know.
  static double Stored(const std::string& currency) {
    return LocalPlayerData::GetPlayerData<CurrenciesModel>("Currency")->Currencies.at(currency);
  }
};

TEST_F(LocalPlayerDataTest, FirstStartWritesNothing) {
  LocalPlayerData::Init();
  EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), 0);
  EXPECT_EQ(LocalPlayerData::GetLoginType(), LoginType::None);
  for (const char* key : {"Currency", "Statistic", "Account"}) EXPECT_FALSE(Store::Exists(key)) << key;
}

TEST_F(LocalPlayerDataTest, ChangesSurviveARestart) {
  LocalPlayerData::Init();
  // An update replaces the amount and saves at once, adding one to Version: three updates leave
  // 12.9, not 15.9, and Version 3.
  for (double amount : {1.0, 2.0, 12.9}) LocalPlayerData::Currencies->UpdateCurrency({"Gold", amount});
  LocalPlayerData::SetAccountInfo("r1", LoginType::Google, "c1");
  Restart();
  // First amounts only fill gaps. Gold was saved as 12.9, so its 100 is ignored; Gem was not, so
  // it starts at 5.
  LocalPlayerData::Init({{"Gold", 100}, {"Gem", 5}});
  EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), 12.9);
  EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gem"), 5);  // the first amount, not yet saved
  EXPECT_EQ(LocalPlayerData::GetRemoteId(), "r1");
  EXPECT_EQ(LocalPlayerData::GetLoginType(), LoginType::Google);
  auto saved = LocalPlayerData::GetPlayerData<CurrenciesModel>("Currency");
  EXPECT_EQ(saved->Version, 3);
  EXPECT_THAT(saved->Currencies, ElementsAre(Pair("Gold", 12.9)));
}

TEST_F(LocalPlayerDataTest, EveryCallerOfInitGetsTheSameData) {
  LocalPlayerData::Init();
  // The 7 stays in memory only, so an Init that read the store again would bring Gold back to 0.
  LocalPlayerData::Pause = true;
  LocalPlayerData::Currencies->UpdateCurrency({"Gold", 7});
  PlayerCurrencies* currencies = LocalPlayerData::Currencies.get();
  LocalPlayerData::Init();
  EXPECT_EQ(LocalPlayerData::Currencies.get(), currencies);
  EXPECT_EQ(currencies->GetCurrency("Gold"), 7);
}

TEST_F(LocalPlayerDataTest, DamagedDocumentsAreKept) {
  // These are cut off, a bare number, a field of the wrong type, null and an array: some are valid
  // JSON, but none is a usable document.
  for (const char* text :
       {"{\"Currencies\":{\"Gold\":5", "5", "{\"Version\":4,\"Currencies\":\"Gold\"}", "null", "[]"}) {
    log.clear();
    Store::Write("Currency", text);
    Restart();
    LocalPlayerData::Init();
    EXPECT_THAT(log, testing::Contains("Load Data Error Currency"));
    EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), 0);
    LocalPlayerData::Currencies->UpdateCurrency({"Gold", 1});
    // The count begins again at 1 even after the text that says Version 4, so nothing readable is
    // taken over from a damaged document.
    EXPECT_EQ(LocalPlayerData::GetPlayerData<CurrenciesModel>("Currency")->Version, 1);
  }
  // After five damaged texts the last is found under 1 and the third under 3: a new one does not
  // wipe out those before it.
  EXPECT_EQ(Store::Read("Currency.damaged-1"), "[]");
  EXPECT_EQ(Store::Read("Currency.damaged-3"), "{\"Version\":4,\"Currencies\":\"Gold\"}");
}

TEST_F(LocalPlayerDataTest, ADamagedDocumentGoesOnFromTheOlderCopy) {
  LocalPlayerData::Init();
  LocalPlayerData::Currencies->UpdateCurrency({{"Gold", 7}, {"Gem", 8}});
  Restart();
  // The text breaks off inside a name, after a complete Gold and Ore. A reader that kept what it
  // had so far would give Gold 1 and Ore 2.
  Store::Write("Currency", R"({"Version": 9, "Currencies": {"Gold": 1, "Ore": 2, "Gem)");
  Store::Flush();
  Store::Abandon();
  Restart();
  LocalPlayerData::Init();
  EXPECT_EQ(Stored("Gem"), 8);
  EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), 7);
  EXPECT_FALSE(LocalPlayerData::Currencies->HasCurrency("Ore")) << "nothing of the damaged one is mixed in";
}

TEST_F(LocalPlayerDataTest, WhatWasNeverLoadedIsNeverSaved) {
  LocalPlayerData::Init();
  LocalPlayerData::Currencies->UpdateCurrency({"Gold", 50});
  LocalPlayerData::Reset();
  // After Reset the currencies can still be changed, but they hold nothing from the store. Saving
  // them now would replace the 50 with 1, so the save is refused and logged.
  LocalPlayerData::Currencies->UpdateCurrency({"Gold", 1});
  EXPECT_THAT(log, ElementsAre(HasSubstr("never loaded: Currency")));
  EXPECT_EQ(Stored("Gold"), 50);
  LocalPlayerData::Init();
  EXPECT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), 50);
}

TEST_F(LocalPlayerDataTest, PauseHoldsChangesBack) {
  LocalPlayerData::Init();
  LocalPlayerData::Pause = true;
  LocalPlayerData::Currencies->UpdateCurrency({"Gold", 1});
  EXPECT_FALSE(Store::Exists("Currency"));
  LocalPlayerData::Pause = false;
  // Gem is named twice in one call: the last amount counts, and the call is one save, so Version
  // is 1. That save writes the whole model and so brings along the Gold changed during the pause.
  LocalPlayerData::Currencies->UpdateCurrency({{"Gem", 2}, {"Gem", 3}});
  auto saved = LocalPlayerData::GetPlayerData<CurrenciesModel>("Currency");
  EXPECT_EQ(saved->Version, 1);
  EXPECT_THAT(saved->Currencies, ElementsAre(Pair("Gem", 3), Pair("Gold", 1)));
  EXPECT_FALSE(LocalPlayerData::GetPlayerData<CurrenciesModel>(""));
}

TEST_F(LocalPlayerDataTest, CurrencyViewsTellOfTheirChanges) {
  LocalPlayerData::Init({{"Gold", 10}});
  std::vector<std::string> told;
  // LogEarn and LogSpend are shared by the class and tell whole numbers; OnValueChange belongs to
  // one view and tells the exact amounts.
  LocalCurrency::LogEarn.Add(engine::Always,
                             [&](const std::string& name, int amount, int total, const std::string& reason) {
                               told.push_back(fmt::format("earned {} {} {} {}", name, amount, total, reason));
                             });
  LocalCurrency::LogSpend.Add(engine::Always,
                              [&](const std::string& name, int amount, int total, const std::string& reason) {
                                told.push_back(fmt::format("spent {} {} {} {}", name, amount, total, reason));
                              });
  LocalCurrency gold("Gold");
  gold.OnValueChange.Add(engine::Always,
                         [&](double from, double to) { told.push_back(fmt::format("{} to {}", from, to)); });
  // Adding 0 tells nobody, and neither does the refused Subtract of 20 from 12.9 further down.
  gold.Add(0, "nothing");
  // 10 + 2.9 is told as 12.9 by the view first, then as earned 2 with a total of 12, both cut to
  // whole numbers.
  gold.Add(2.9, "find");
  EXPECT_FALSE(gold.Subtract(20, "shop"));
  // An amount of 0 is never enough, even with 12.9 at hand.
  EXPECT_FALSE(gold.IsEnough(0));
  EXPECT_TRUE(gold.Subtract(12.9, ""));
  EXPECT_THAT(told, ElementsAre("10 to 12.9", "earned Gold 2 12 find", "12.9 to 0"));
  // The listeners get the largest int, as 1e300 does not fit, while the store keeps the exact
  // amount.
  gold.Add(1e300, "cheat");
  EXPECT_EQ(told.back(), "earned Gold 2147483647 2147483647 cheat");
  EXPECT_EQ(Stored("Gold"), 1e300);
}

TEST_F(LocalPlayerDataTest, StatisticsKeepTheirTime) {
  engine::Time::SetUtcSource([] { return 1700000000.0; });
  LocalPlayerData::Init();
  // The true adds a second entry, KillsTime, with the UTC seconds of the change. Deaths is updated
  // without it and gets no time.
  LocalPlayerData::Statistics->UpdateStatistic({{"Kills", 4}}, true);
  LocalStatistic("Deaths").Update(2);
  EXPECT_THAT(LocalPlayerData::GetPlayerData<StatisticsModel>("Statistic")->Statistics,
              ElementsAre(Pair("Deaths", 2), Pair("Kills", 4), Pair("KillsTime", 1700000000)));
  // The source is shared by the whole process, so the fixed time would otherwise reach into later
  // tests.
  engine::Time::SetUtcSource({});
}

TEST_F(LocalPlayerDataTest, InventoriesCountUpToTheirLimit) {
  PlayerInventory<int> bag("Bag");
  bag.Load({{"Map", {.Count = 1, .Param = 3}}});
  // Items given to Load as a first stock do not count towards the total. At the end it is again
  // exactly the 2147483647 of Ore, without the Map.
  EXPECT_EQ(bag.GetTotal(), 0);
  std::vector<std::string> told;
  bag.OnCountChange.Add(engine::Always,
                        [&](const std::string& id, int from, int to, const std::string& reason) {
                          told.push_back(fmt::format("{} {} to {} {}", id, from, to, reason));
                        });
  // The 7 is the item's Param. The next Add names none and leaves it alone, as the reloaded bag
  // shows.
  EXPECT_TRUE(bag.Add("Ore", 3, "mine", 7));
  EXPECT_TRUE(bag.Add("Ore", 1, "mine"));
  bag.SetLimit(5);
  // 4 Ore and 2 Herb would make 6, over the limit of 5. Nothing is added, yet Herb is now known
  // with a count of 0.
  EXPECT_FALSE(bag.Add("Herb", 2, "field"));
  ASSERT_TRUE(bag.GetItem("Herb"));
  EXPECT_EQ(bag.GetCount("Herb"), 0);
  // A Subtract takes all or nothing: 5 of 4 is refused, while 4 of 4 leaves the item in place at
  // 0.
  EXPECT_FALSE(bag.Subtract("Ore", 5, "sale"));
  EXPECT_TRUE(bag.Subtract("Ore", 4, "sale"));
  EXPECT_TRUE(bag.GetItem("Ore"));
  EXPECT_THAT(told, ElementsAre("Ore 0 to 3 mine", "Ore 3 to 4 mine", "Ore 4 to 0 sale"));

  // A limit of 0 means no limit, so only the range of int holds the counts back.
  bag.SetLimit(0);
  EXPECT_TRUE(bag.Add("Ore", 2147483647, "cheat"));
  EXPECT_FALSE(bag.Add("Ore", 1, "cheat"));  // would begin again below zero
  // Herb itself is at 0, but the total is already at the largest int.
  EXPECT_FALSE(bag.Add("Herb", 1, "cheat"));

  // A second inventory of the same name finds what the first one saved, so the Map's 9 gives way
  // to the saved 1.
  PlayerInventory<int> again("Bag");
  again.Load({{"Map", {.Count = 9}}});
  EXPECT_EQ(again.GetCount("Map"), 1);
  EXPECT_EQ(again.GetParam("Ore"), 7);
  EXPECT_EQ(again.GetTotal(), 2147483647);
}

TEST_F(LocalPlayerDataTest, RemoteModelsAreCopies) {
  PlayerCurrencies currencies;
  currencies.Load();
  CurrenciesModel remote;
  remote.Currencies = {{"Gold", 3}, {"Gem", 4}};
  currencies.SetRemoteModel(engine::ToJson(remote));
  EXPECT_EQ(currencies.GetCurrency("Gem"), 4);
  // Text that cannot be read leaves the model from before in place. Taking a remote model does not
  // save it either.
  currencies.SetRemoteModel("{");
  EXPECT_EQ(currencies.GetCurrency("Gem"), 4);
  EXPECT_FALSE(Store::Exists("Currency"));

  PlayerCurrencies fresh;
  fresh.SetRemoteModel(engine::ToJson(remote));
  // This one never had a Load. The update writes the whole model, so Gem reaches the store
  // although only Gold changed.
  fresh.UpdateCurrency({"Gold", 5});
  EXPECT_EQ(Stored("Gem"), 4) << "what came from the service counts as loaded";
}

}  // namespace Orvo
