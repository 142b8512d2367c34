/*
 * Puts spell crafting and the upgrading of the probability level through their public calls and
 * compares the outcome with fixed numbers or ranges. A craft has two steps: the preview rolls a
 * spell and counts as a craft, while the slots stay as they are until the result is applied or its
 * conflict resolved. Several tests rely on previews that are never applied. Where chance decides,
 * a fixed seed keeps the verdict the same from run to run. The config tables are shared through
 * VelmoraConfigManager, so tests with special needs put a small table of their own there before
 * they roll.
 */
#include <cmath>

#include "GameTest.h"
#include "engine/base/Random.h"
#include "game/Runtime/Config/ConfigFirstCraftSpell.h"
#include "game/Runtime/Config/ConfigProbabilityLevel.h"
#include "game/Runtime/Config/ConfigSpellSubStatCount.h"
#include "game/Runtime/Config/ConfigSpellSubStatValue.h"
#include "game/Runtime/Data/VelmoraSpellSubStatService.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

// GoogleTest constructs the fixture, both systems included, before it calls SetUp, and does so
// anew for each test. No test inherits slots, craft counts or promises from another.
class CraftingTest : public GameTest {
protected:
  void SetUp() override {
    GameTest::SetUp();
    LoadTables();
    engine::Random::Seed(7);
  }

  // Returns a copy of the previewed spell and drops the rest of the result. The craft counter and
  // any queue of promised spells move on, but the book stays as it was, so thousands of crafts can
  // run without a slot conflict.
  VelmoraItem Craft() { return *inventory.TryCraftPreview(probability).CraftedItem; }
  // Uses up the crafts whose spell is fixed by number in the FirstCraftSpell table. Numbers begin
  // with 1, hence the + 1. The loop ends because each preview raises TotalCraftCount until a
  // number has no row.
  void SkipFirstCrafts() {
    while (VelmoraConfigManager::FirstCraftSpell->Get(inventory.TotalCraftCount() + 1)) Craft();
  }

  VelmoraProbabilitySystem probability;
  VelmoraInventorySystem inventory;
};

TEST_F(CraftingTest, FirstCraftsFillTheBook) {
  for (int i = 0; i < VelmoraInventorySystem::SLOT_COUNT; ++i) {
    // With the book empty at the start, each of these crafts has to land in a slot that is still
    // free. Two crafts for one slot would already ask for a choice here.
    VelmoraCraftResult result = inventory.TryCraftPreview(probability);
    EXPECT_FALSE(result.RequiresChoice);
    EXPECT_TRUE(inventory.ApplyCraftResult(result));
    EXPECT_FALSE(inventory.ApplyCraftResult(result)) << "the slot is taken now";
  }
  EXPECT_THAT(inventory.GetAllSlots(), testing::Each(testing::NotNull()));

  VelmoraCraftResult next = inventory.TryCraftPreview(probability);
  EXPECT_TRUE(next.RequiresChoice);
  EXPECT_EQ(next.ExistingItem, inventory.GetSlot(next.SlotIndex));
  // Applying a result that needs a choice succeeds but leaves the old spell in place. Only
  // ResolveCraftConflictEquip swaps in the new one, and it equips it as well.
  EXPECT_TRUE(inventory.ApplyCraftResult(next));
  EXPECT_EQ(next.ExistingItem, inventory.GetSlot(next.SlotIndex)) << "nobody has chosen yet";
  EXPECT_TRUE(inventory.ResolveCraftConflictEquip(next.SlotIndex, next.CraftedItem));
  EXPECT_EQ(inventory.GetEquipped(), next.CraftedItem);
}

TEST_F(CraftingTest, DrawsMatchTheirWeights) {
  constexpr int crafts = 10000;
  // Crafts with a fixed spell would distort the shares, so they have to be over before counting
  // begins.
  SkipFirstCrafts();
  for (int level : {1, 12, 30}) {
    probability.LoadState(level, false, 0, false, false);
    std::vector<int> rarities(10), elements(8);
    for (int i = 0; i < crafts; ++i) {
      VelmoraItem item = Craft();
      // Rarities are numbered from 1 and the weights are listed in the same order, so Common
      // belongs at index 0.
      ++rarities[static_cast<std::size_t>(item.GetRarity()) - 1];
      // The index of the slot that a spell belongs to stands for its element here, with eight
      // equally likely.
      ++elements[static_cast<std::size_t>(inventory.ResolveSlotIndexBySpellIdForSetup(item.SpellId))];
    }
    // Four standard deviations: one seed in ten thousand would miss that.
    auto expectShare = [](int count, double share) {
      // For a weight of 250 the share is 0.25: 2500 crafts are expected, one deviation is about
      // 43, and a count up to 173 away passes. A weight of 0 leaves no tolerance at all, so such a
      // rarity must not come up once.
      EXPECT_NEAR(count, crafts * share, 4 * std::sqrt(crafts * share * (1 - share)));
    };
    const std::vector<int>& weights = probability.CurrentConfig()->ParseWeights();
    for (std::size_t i = 0; i < weights.size(); ++i) expectShare(rarities[i], weights[i] / 1000.0);
    for (int count : elements) expectShare(count, 1 / 8.0);
  }
}

// Negative and unreadable weights count for nothing but keep their position: in "-5;x;3" the 3
// still belongs to the third rarity, Rare. If all weights are 0, the roll falls back to Common. A
// twelfth weight lands on Divine, and two weights of 2147483647 add up to more than an int can
// hold, yet must still give one of the first two rarities.
TEST_F(CraftingTest, UnusualWeightsHaveAnAnswer) {
  const std::tuple<const char*, VelmoraRarity, VelmoraRarity> cases[] = {
      {"0;0;5", VelmoraRarity::Rare, VelmoraRarity::Rare},
      {"0;0;0", VelmoraRarity::Common, VelmoraRarity::Common},
      {"", VelmoraRarity::Common, VelmoraRarity::Common},
      {"-5;x;3", VelmoraRarity::Rare, VelmoraRarity::Rare},
      {"0;0;0;0;0;0;0;0;0;0;0;1", VelmoraRarity::Divine, VelmoraRarity::Divine},
      {"2147483647;2147483647", VelmoraRarity::Common, VelmoraRarity::Uncommon}};
  for (auto [weights, least, most] : cases) {
    VelmoraConfigManager::ProbabilityLevel = std::make_shared<ConfigProbabilityLevel>();
    VelmoraConfigManager::ProbabilityLevel->LoadFromString(
        fmt::format("header\n1\t0\t0\t0\t{}\t1\t\t0", weights));
    // One roll could hit the expected range by luck, so each row is rolled twenty times.
    for (int i = 0; i < 20; ++i) EXPECT_THAT(probability.RollRarity(), AllOf(Ge(least), Le(most))) << weights;
  }
}

// The digit in a spell id is its rarity. A spell rarer than the best of its element so far starts
// at level 1 to 10, an equal one lands near the best level, and a lesser one gets 95 to 100. The
// crafts aren't applied, so this best can't come from the slots.
TEST_F(CraftingTest, LevelsFollowTheBestOfTheElement) {
  SkipFirstCrafts();
  // The blank entry is passed over and the space before Fire_2a is trimmed. That leaves four
  // spells, as many as each round crafts after the first ones, so each round begins with Fire_4a
  // again.
  inventory.ConfigureScriptedCraftOrder({"Fire_4a", " ", "Fire_4a", " Fire_2a", "Fire_5a"}, true, true);
  for (int round = 0; round < 50; ++round) {
    inventory.LoadState({}, false);
    SkipFirstCrafts();
    int first = Craft().Level;
    EXPECT_THAT(first, AllOf(Ge(1), Le(10)));
    int repeated = Craft().Level;
    // After a first level of 8, anything from 3 to 18 passes.
    EXPECT_THAT(repeated, AllOf(Ge(first - 5), Le(first + 10)));
    EXPECT_THAT(Craft().Level, AllOf(Ge(95), Le(100)));
    EXPECT_THAT(Craft().Level, AllOf(Ge(1), Le(10)));
  }
}

// Promised spells come before the fixed first crafts, which is why this test doesn't skip those.
// Ids are trimmed and levels are brought into 1 to 100: 0 becomes 1 and 500 becomes 100.
TEST_F(CraftingTest, PromisedCraftsComeInTheirOrder) {
  int saves = 0;
  inventory.OnChanged.Add([&] { ++saves; });
  inventory.SetGuaranteedCraft(" Dark_7a ", 0);
  inventory.SetGuaranteedCraft("Wind_4a", 500);
  EXPECT_EQ(saves, 2);
  VelmoraSpellModel saved;
  // The promises have to survive saving and loading, or a restart would lose them.
  inventory.SaveState(saved);
  inventory.LoadState(saved, false);
  VelmoraItem dark = Craft(), wind = Craft();
  EXPECT_EQ(dark.SpellId, "Dark_7a");
  EXPECT_EQ(dark.Level, 1);
  EXPECT_EQ(wind.SpellId, "Wind_4a");
  EXPECT_EQ(wind.Level, 100);
  EXPECT_EQ(inventory.TotalCraftCount(), 2) << "they count as crafts";
  inventory.SetGuaranteedCraft("Dark_7a", 1);
  inventory.SetGuaranteedCraft("", 1);
  EXPECT_NE(Craft().SpellId, "Dark_7a");
}

// With a slot list passed in, the preview decides by that list. The inventory's own slots stay
// empty throughout, so the choice asked for by the second craft can only come from the snapshot.
TEST_F(CraftingTest, BatchesDecideByTheirOwnSlots) {
  VelmoraItems slots = inventory.CreateSlotSnapshot();
  inventory.ConfigureScriptedCraftOrder({"Ice_1a", "Ice_2a"}, false, true);
  SkipFirstCrafts();
  VelmoraCraftResult first = inventory.TryCraftPreview(probability, &slots);
  EXPECT_FALSE(first.RequiresChoice);
  // The preview doesn't write to the list. The caller has to enter each result before the next
  // preview, or two spells of one element would both seem to find a free slot.
  slots[static_cast<std::size_t>(first.SlotIndex)] = first.CraftedItem;
  VelmoraCraftResult second = inventory.TryCraftPreview(probability, &slots);
  EXPECT_TRUE(second.RequiresChoice);
  EXPECT_EQ(second.ExistingItem, first.CraftedItem);
}

// Seven spells leave only slot 7 free, and the first Rock_3a goes there. With the book full, the
// second one replaces Ice_1a in slot 2, the only spell of rarity 1, and does so without asking.
TEST_F(CraftingTest, SpellsWithoutAnElementTakeTheWeakestSlot) {
  VelmoraItems slots;
  for (const char* id :
       {"Fire_2a", "Lightning_2a", "Ice_1a", "Wind_2a", "Earth_5a", "Arcane_5a", "Light_5a"}) {
    slots.push_back(inventory.CreateVelmoraForSetup(id, 1));
  }
  inventory.ApplyPresetSlots(slots, -1, false);
  inventory.SetGuaranteedCraft("Rock_3a", 1);
  inventory.SetGuaranteedCraft("Rock_3a", 1);
  VelmoraCraftResult result = inventory.TryCraftPreview(probability);
  EXPECT_EQ(result.SlotIndex, 7) << "an empty one";
  inventory.ApplyCraftResult(result);
  result = inventory.TryCraftPreview(probability);
  EXPECT_EQ(result.SlotIndex, 2);
  EXPECT_FALSE(result.RequiresChoice);
}

TEST_F(CraftingTest, GivenSpellsAreCopiedAndNumberedOn) {
  VelmoraItems slots = {nullptr,
                        std::make_shared<VelmoraItem>(VelmoraItem{.InstanceId = 7, .SpellId = "Ice_4a"})};
  // Slot 0 is asked for but empty, so the equipped slot moves on to the first filled one.
  inventory.ApplyPresetSlots(slots, 0, false);
  EXPECT_EQ(inventory.EquippedSlotIndex(), 1);
  EXPECT_NE(inventory.GetSlot(1), slots[1]);
  EXPECT_TRUE(inventory.GetSlot(1)->SubStatsInitialized);
  // New instance ids continue after the highest one given, here 7, so that no two spells share an
  // id.
  EXPECT_EQ(inventory.CreateVelmoraForSetup("Fire_1a", 1)->InstanceId, 8);
  inventory.Equip(0);
  EXPECT_EQ(inventory.EquippedSlotIndex(), 1) << "there is nothing to equip";

  // Stage, wave, then the expected rarity and level. The levels fit four a stage, held within 1 to
  // 100: stage 5 gives 20, stage 0 gives 1, and stage 50 stops at 100 in place of 200.
  const std::tuple<int, int, int, int> enemies[] = {
      {1, 0, 1, 4}, {5, 2, 3, 20}, {0, 0, 1, 1}, {50, 9, 10, 100}};
  for (auto [stage, wave, rarity, level] : enemies) {
    VelmoraItem enemy = *inventory.CreateEnemyVelmora(stage, wave);
    EXPECT_EQ(static_cast<int>(enemy.GetRarity()), rarity) << stage;
    EXPECT_EQ(enemy.Level, level) << stage;
  }
}

TEST_F(CraftingTest, CraftsWithoutTablesGiveFire) {
  engine::ResetProcessState();
  VelmoraItem item = Craft();
  EXPECT_EQ(item.SpellId, "Fire_1a");
  EXPECT_FALSE(item.SubStatsInitialized) << "they are rolled once the tables are there";
  LoadTables();
  VelmoraSpellSubStatService::EnsureInitialized(item);
  EXPECT_TRUE(item.SubStatsInitialized);
}

TEST_F(CraftingTest, ExtraStatsNeverRepeat) {
  VelmoraConfigManager::SpellSubStatCount = std::make_shared<ConfigSpellSubStatCount>();
  // The limits are odd on purpose: the lower one is above the upper one for Common, and negative
  // for Rare. Common asks for 7 stats, but the pool for defence has 6, and none may be used twice.
  VelmoraConfigManager::SpellSubStatCount->LoadFromString("header\nCommon\t7\t2\nRare\t-3\t0\nEpic\t0\t2");
  VelmoraConfigManager::SpellSubStatValue = std::make_shared<ConfigSpellSubStatValue>();
  VelmoraConfigManager::SpellSubStatValue->LoadFromString("header\nCritChance\t0.012345\t0.01");
  auto roll = [](const char* id) { return VelmoraSpellSubStatService::RollSubStats({.SpellId = id}); };

  std::vector<VelmoraSpellSubStat> all = roll("Earth_1a");
  EXPECT_EQ(all.size(), 6u) << "as many as there are for defence";
  for (SpellSubStatType type : VelmoraSpellSubStatService::GetPool(SpellType::Defense)) {
    auto found = std::find_if(all.begin(), all.end(), [&](const auto& stat) { return stat.Type == type; });
    ASSERT_NE(found, all.end());
    // CritChance has its limits reversed too; the value comes from the first, rounded to four
    // decimals. Types without a row get 0.
    EXPECT_EQ(found->Value, type == SpellSubStatType::CritChance ? 0.0123f : 0);
  }
  EXPECT_TRUE(roll("Fire_3a").empty());
  std::vector<int> counts(3);
  // Epic allows 0, 1 or 2 stats, about 100 rolls each. A floor of 60 lies almost five standard
  // deviations below that. More than two stats would make at() throw.
  for (int i = 0; i < 300; ++i) ++counts.at(roll("Fire_4a").size());
  EXPECT_THAT(counts, testing::Each(Ge(60)));
}

// Uses four short levels of its own, so that prices and waits are round numbers. A row holds what
// it takes to leave its level, but the reward for having reached it.
class ProbabilityLevelTest : public GameTest {
protected:
  void SetUp() override {
    GameTest::SetUp();
    VelmoraConfigManager::ProbabilityLevel = std::make_shared<ConfigProbabilityLevel>();
    VelmoraConfigManager::ProbabilityLevel->LoadFromString(
        "header\n"
        "1\t100\t600\t30\t1\t1\t\t0\n"
        "2\t0\t600000\t0\t1\t1\tIce_2a\t3\n"
        "3\t0\t0\t5\t1\t1\tFire_2a\t3\n"
        "4\t0\t0\t0\t1\t1\t\t0\n");
    wallet.Set(CurrencyType::Gold, 150);
  }

  CurrencyWallet wallet;
  VelmoraProbabilitySystem probability;
};

TEST_F(ProbabilityLevelTest, UpgradesArePaidWaitedForAndApplied) {
  EXPECT_FALSE(probability.TryApplyUpgrade());
  EXPECT_TRUE(probability.TryStartUpgrade(wallet));
  EXPECT_FALSE(probability.TryStartUpgrade(wallet));
  // Of the 150 gold, 100 is gone once: the refused second start took nothing.
  EXPECT_EQ(wallet.Get(CurrencyType::Gold), 50);
  EXPECT_EQ(probability.GetSpeedUpGemCost(), 30);
  probability.Tick(299);
  // The price shrinks with the wait and is rounded up: 301 of 600 seconds are left, and 30 * 301 /
  // 600 is 15.05. Even the last hundredth of a second costs 1.
  EXPECT_EQ(probability.GetSpeedUpGemCost(), 16);  // 15.05
  EXPECT_FALSE(probability.TrySpeedUpWithGem(wallet)) << "no gems";
  probability.Tick(300.99f);
  EXPECT_EQ(probability.GetSpeedUpGemCost(), 1);
  probability.Tick(1);
  EXPECT_TRUE(probability.IsUpgradeCompleted());
  // A finished wait doesn't raise the level by itself; that takes TryApplyUpgrade.
  EXPECT_EQ(probability.CurrentLevel(), 1);
  EXPECT_TRUE(probability.TryApplyUpgrade());
  EXPECT_EQ(probability.CurrentLevel(), 2);

  EXPECT_TRUE(probability.TryStartUpgrade(wallet));
  EXPECT_TRUE(probability.IsSpeedUpFree());
  // These frames add up to 100 seconds. Near 600000 neighbouring floats are 0.0625 apart, so
  // taking 1 / 120 from a single float would round back to the same number every time.
  for (int frame = 0; frame < 12000; ++frame) probability.Tick(1 / 120.0f);
  EXPECT_NEAR(probability.UpgradeRemainSeconds(), 599900, 0.1) << "long waits don't stand still";
  EXPECT_TRUE(probability.TrySpeedUpWithGem(wallet));
  EXPECT_TRUE(probability.TryApplyUpgrade());

  EXPECT_TRUE(probability.TryStartUpgrade(wallet));
  EXPECT_TRUE(probability.TryApplyUpgrade()) << "no time to wait for";
  EXPECT_FALSE(probability.TryStartUpgrade(wallet)) << "the last level";
}

TEST_F(ProbabilityLevelTest, SavedStatesAreMadeToFit) {
  struct Case {
    int level;
    bool isUpgrading;
    float remain;
    bool isCompleted;
    // Level, upgrading, remaining seconds and completed, in the order in which the test reads them
    // back.
    std::tuple<int, bool, float, bool> loaded;
  };
  // Levels are brought into 1 to 4, and the last level drops its upgrade since nothing follows. A
  // running wait with time left overrules the completed flag, one with no time left counts as
  // completed, and seconds without an upgrade are dropped.
  const Case cases[] = {{0, false, 0, false, {1, false, 0, false}},
                        {99, true, 50, true, {4, false, 0, false}},
                        {2, true, 50, true, {2, true, 50, false}},
                        {2, true, 0, true, {2, false, 0, true}},
                        {2, false, 50, false, {2, false, 0, false}}};
  for (const Case& c : cases) {
    probability.LoadState(c.level, c.isUpgrading, c.remain, c.isCompleted, false);
    EXPECT_EQ(std::tuple(probability.CurrentLevel(), probability.IsUpgrading(),
                         probability.UpgradeRemainSeconds(), probability.IsUpgradeCompleted()),
              c.loaded);
  }
}

TEST_F(ProbabilityLevelTest, EachLevelRewardsOnce) {
  VelmoraInventorySystem inventory;
  int mask = 0;
  EXPECT_FALSE(probability.TryGrantLevelReward(mask, inventory));
  for (int level : {2, 3, 2}) {
    probability.LoadState(level, false, 0, false, false);
    probability.TryGrantLevelReward(mask, inventory);
  }
  // Each level sets the bit of its own number, 1 << 2 and 1 << 3. The caller keeps the mask, and
  // it alone tells which rewards were given.
  EXPECT_EQ(mask, 4 + 8);
  EXPECT_EQ(inventory.TryCraftPreview(probability).CraftedItem->SpellId, "Ice_2a");
  EXPECT_EQ(inventory.TryCraftPreview(probability).CraftedItem->SpellId, "Fire_2a");
  // Had the second visit to level 2 paid again, another Ice_2a would come here.
  EXPECT_EQ(inventory.TryCraftPreview(probability).CraftedItem->SpellId, "Fire_1a");
}

}  // namespace Quillora
