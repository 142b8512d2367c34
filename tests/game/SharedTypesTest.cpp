/*
 * Pins down shared helpers and value types: text made from numbers, durations and enumerators, the
 * worth of an item, a character's default stats, random picks and reward strings. The item tests
 * hang on the static tables of VelmoraConfigManager: one works without them, the next fills them
 * in one after the other, so that the same item changes its worth as they arrive.
 */
#include "GameTest.h"
#include "engine/data/Json.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/Popups.h"
#include "game/offered/Toolbox.h"

namespace Quillora {

using SharedTypesTest = GameTest;

TEST_F(SharedTypesTest, NumbersAndDurationsAreShort) {
  // Two decimals are kept and trailing zeros dropped. Rounding can carry into the next suffix:
  // 999999 is 999.999K, which would read 1000K and so becomes 1M. T is the last suffix, hence
  // 1000T, and what rounds to zero loses its minus sign.
  const std::pair<double, const char*> numbers[] = {
      {0, "0"},         {999, "999"},    {999.996, "1000"}, {1234, "1.23K"}, {1.5e6, "1.5M"}, {999999, "1M"},
      {-1500, "-1.5K"}, {1e15, "1000T"}, {12.5, "12.5"},    {0.004, "0"},    {1e6, "1M"},     {-0.001, "0"}};
  for (auto [number, text] : numbers) EXPECT_EQ(VelmoraUtils::FormatNumber(number), text) << number;

  // At most two units are shown, and empty ones are skipped: 86405 is one day and 5 seconds, 3725
  // loses its last 5 seconds. Fractions are cut off, not rounded. 1e20 fits no int and is held at
  // 2147483647 seconds, which is 24855 days and 3 hours.
  const std::pair<float, const char*> durations[] = {{-5, "0s"},          {0, "0s"},        {59.9f, "59s"},
                                                     {3725, "1h 2m"},     {86405, "1d 5s"}, {90061, "1d 1h"},
                                                     {1e20f, "24855d 3h"}};
  for (auto [seconds, text] : durations) EXPECT_EQ(VelmoraUtils::FormatDuration(seconds), text) << seconds;
}

TEST_F(SharedTypesTest, NamesOfEnumeratorsAreIds) {
  EXPECT_EQ(VelmoraUtils::GetDisplayName(VelmoraRarity::Mythic), "Grand Magus");
  // A value without an enumerator falls back to its number instead of an empty text.
  EXPECT_EQ(VelmoraUtils::GetDisplayName(static_cast<VelmoraRarity>(11)), "11");
  EXPECT_EQ(PopupNameExtensions::ToConfigName(PopupName::ProbabilityInfomation), "ProbabilityInfomation");
  EXPECT_EQ(PopupNameExtensions::ToConfigName(PopupName::None), "");
  EXPECT_EQ(PopupNameExtensions::ToConfigName(static_cast<PopupName>(99)), "99");
  EXPECT_EQ(DungeonModeTypeExtensions::ToConfigValue(DungeonModeType::BossRush), "BossRush");
  EXPECT_EQ(DungeonModeTypeExtensions::ToConfigValue(DungeonModeType::None), "");
  // Case and outer spaces are forgiven, a space inside the name is not.
  EXPECT_EQ(DungeonModeTypeExtensions::ParseOrNone(" bossrush "), DungeonModeType::BossRush);
  EXPECT_EQ(DungeonModeTypeExtensions::ParseOrNone("boss rush"), DungeonModeType::None);
  EXPECT_EQ((BattleProgress{2, 10, 3}.ToString()), "2-10-3");
}

TEST_F(SharedTypesTest, ItemsWithoutTablesLiveByTheirId) {
  // The digits after the underscore are the rarity, held between 1 and 10: 12 becomes 10, 0
  // becomes 1. Missing digits give 1, and so does a number too long for an int.
  const std::pair<const char*, int> rarities[] = {{"Fire_3a", 3},          {"Fire_12b", 10}, {"Fire_0a", 1},
                                                  {"Fire_a", 1},           {"Fire", 1},      {"", 1},
                                                  {"Fire_99999999999a", 1}};
  for (auto [id, rarity] : rarities) {
    EXPECT_EQ(static_cast<int>(VelmoraItem{.SpellId = id}.GetRarity()), rarity) << id;
  }
  VelmoraItem item{.SpellId = "Ice_3a", .Level = 100};
  EXPECT_EQ(item.GetElement(), "Ice");
  EXPECT_TRUE(item.GetIsAttackSpell());
  EXPECT_EQ(item.GetHpBonus(), 0);
  EXPECT_EQ(item.GetAttackBonus(), 52.5);
  EXPECT_EQ(item.GetScore(), 525);
}

TEST_F(SharedTypesTest, ItemsAreWorthWhatTheTablesSay) {
  VelmoraConfigManager::Spell = std::make_shared<ConfigSpell>();
  VelmoraConfigManager::Spell->LoadFromString(
      "header\nEarth_1a\tDefense\tCommon\t0.006\t9\t\t0\nFire_1a\tAttack\tCommon\t9\t1\t\t0\n");
  // The shield's id differs from its row in case and in the last letter, and still finds it.
  VelmoraItem shield{.SpellId = "earth_1b", .Level = 0}, flame{.SpellId = "Fire_1a", .Level = 90};
  EXPECT_EQ(shield.GetHpBonus(), 10.01) << "no rarity table yet";
  VelmoraConfigManager::RarityStat = std::make_shared<ConfigRarityStat>();
  VelmoraConfigManager::RarityStat->LoadFromString("header\nCommon\t40\t100\t50\t2\t1\n");
  // The rarity's 100 replaces the 10 used before, the spell's own 0.006 is added, and the sum is
  // rounded to two decimals. Level 0 counts as level 1, so nothing is taken off.
  EXPECT_EQ(shield.GetHpBonus(), 100.01);
  EXPECT_EQ(shield.GetAttackBonus(), 0);
  EXPECT_EQ(shield.GetElement(), "Earth");
  // 50 comes from the rarity, 39 from the levels above the first at 1 each, and 1 from the spell's
  // row.
  EXPECT_EQ(flame.GetAttackBonus(), 50 + 39 + 1) << "level 90 counts as the highest, 40";
  EXPECT_EQ(flame.GetHpBonus(), 0);
}

TEST_F(SharedTypesTest, CharacterDefaultsStayInRange) {
  VelmoraCharacterDefaultsConfig config;
  EXPECT_EQ(config.ToSnapshot(), VelmoraCharacterDefaultsSnapshot::CreateFallback());
  std::string error;
  // Each of these values is out of range. The snapshot, not the parser, is expected to pull them
  // back, for instance a critical rate of 1.7 to 1.
  ASSERT_TRUE(engine::FromJson(config, R"({"_maxHp": 0, "_attack": -3, "_critRate": 1.7, "_critDamage": -1,
                                          "_weaponAttackRange": 0, "_weaponMaxReloadCount": -2})",
                               error))
      << error;
  VelmoraCharacterDefaultsRuntime::SetActiveConfig(&config);
  VelmoraCharacterDefaultsSnapshot current = VelmoraCharacterDefaultsRuntime::Current();
  EXPECT_EQ(current.MaxHp, 1);
  EXPECT_EQ(current.Attack, 0.01);
  EXPECT_EQ(current.CritRate, 1);
  EXPECT_EQ(current.CritDamage, 0);
  EXPECT_EQ(current.WeaponAttackRange, 0.01f);
  EXPECT_EQ(current.WeaponMaxReloadCount, 0);
  // The config lives on this test's stack, so it must not stay active once the test is over.
  VelmoraCharacterDefaultsRuntime::SetActiveConfig(nullptr);
  EXPECT_EQ(VelmoraCharacterDefaultsRuntime::Current().MaxHp, 100);
}

TEST_F(SharedTypesTest, RandomPicksAndRewardTexts) {
  std::vector<int> numbers = {1, 2, 3, 4};
  // Distinct picks end when the list is used up, so 9 out of 4 gives all four. The other function
  // may repeat itself and does return 9.
  EXPECT_THAT(TholmUtils::GetListRandomDistinctValueInList(numbers, 9),
              testing::UnorderedElementsAre(1, 2, 3, 4));
  EXPECT_TRUE(TholmUtils::GetListRandomDistinctValueInList(numbers, 0).empty());
  EXPECT_EQ(TholmUtils::GetListRandomInList(numbers, 9)->size(), 9u);
  EXPECT_FALSE(TholmUtils::GetListRandomInList(std::vector<int>(), 1));
  // Only "c" has any weight. A hundred draws would show up a picker that lets a weight of zero
  // through now and then.
  std::map<std::string, float> weights = {{"a", 0}, {"b", 0}, {"c", 5}};
  for (int i = 0; i < 100; ++i) EXPECT_EQ(TholmUtils::GetRandomKeyInDict(weights, true), "c");

  // Only entries of the form id:min_max count, so "bad", "gem:5" and the empty one vanish. Merging
  // adds up equal ids in the order they first appear: gold is 10 plus 1 to 3, gem is just 1.
  auto items = TholmUtils::ParseStringToListItemInfo("gold:10_10;bad;gem:5;gold:1_3;;gem:1_1");
  std::vector<QLItemInfo> merged = TholmUtils::MergeItemInList(items);
  ASSERT_EQ(merged.size(), 2u);
  EXPECT_EQ(merged[0].Id, "gold");
  EXPECT_THAT(merged[0].Quantity, testing::AllOf(testing::Ge(11), testing::Le(13)));
  EXPECT_EQ(merged[1].Quantity, 1);
}

}  // namespace Quillora
