/*
 * Builds small config tables from rows written in the tests and checks how lookups treat letter
 * case, blanks, repeated keys, missing rows and fallbacks. Most tests hand TableOf rows whose
 * fields are parted by '|' and compare record pointers or single fields; some fill the raw text of
 * one record and let it parse itself. The last two use the tables VelmoraConfigManager holds
 * statically, so there the order of loading, overriding and restoring matters.
 */
#include "GameTest.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"

namespace Quillora {

using ConfigTablesTest = GameTest;

// A row of the id's own comes first. Without one, a final b or c leads to the a row of the same
// number: Dark_2C ends at Dark_2a, while Ice_3b keeps its own.
TEST_F(ConfigTablesTest, SpellsAreFoundInAnyCaseAndByTheVariantsOfOlderSaves) {
  auto spells = TableOf<ConfigSpell>({"Fire_1a|Attack|Common|0|0||4", "Dark_2a|Defense|Uncommon|0|0||6",
                                      "Ice_3a|Attack|Rare|0|0|Ice|1", "Ice_3b|Attack|Rare|0|0|Ice|2",
                                      "ICE_3A|Attack|Epic|0|0|Ice|3"});
  EXPECT_EQ(spells->Get(" fire_1A ")->WeaponId, "Fire_1a") << "a blank weapon is the spell's own";
  EXPECT_EQ(spells->Get("Dark_2b"), spells->Get("Dark_2a"));
  EXPECT_EQ(spells->NormalizeSpellIdAlias("Dark_2C"), "Dark_2a");
  EXPECT_EQ(spells->Get("Ice_3b")->SellGold, 2) << "the variant has its own row";
  EXPECT_EQ(spells->Get("Ice_3a")->SellGold, 3) << "of two rows the last counts";
  // The first Ice_3a row still counts as Rare here, although the lookup by id yields the Epic row
  // that came after it.
  EXPECT_EQ(spells->GetByRarity(VelmoraRarity::Rare).Count(), 2);
  // Besides blanks: a letter past c, a missing number, a number with something before it, and a
  // proper variant whose a row doesn't exist.
  for (const char* unknown : {"", " ", "Dark_2d", "Dark_b", "Dark_x2b", "Fire_3b"}) {
    EXPECT_EQ(spells->Get(unknown), nullptr) << unknown;
  }
  EXPECT_EQ(spells->NormalizeSpellIdAlias(" Fire_3b "), "Fire_3b");
}

TEST_F(ConfigTablesTest, RaritiesMustGrowStrictly) {
  auto rows = [](double attackOfFive) {
    auto table = std::make_shared<ConfigRarityStat>();
    std::string text = "header\n";
    for (int r = 1; r <= 10; ++r) {
      double base = 100.0 * r;
      text += fmt::format("{}\t11\t{}\t{}\t9\t9\n", engine::EnumName(static_cast<VelmoraRarity>(r)), base,
                          r == 5 ? attackOfFive : base);
    }
    table->LoadFromString(text);
    return table;
  };
  EXPECT_TRUE(rows(500)->ValidateStrictRarityOrder());
  // 490 still beats the plain 400 of the fourth rarity. It fails because growth by level is taken
  // in: the fourth at its top level reaches 490, but not 500.
  EXPECT_FALSE(rows(490)->ValidateStrictRarityOrder()) << "no better than the highest level below";
  EXPECT_FALSE(TableOf<ConfigRarityStat>({"Common|1|1|1|0|0"})->ValidateStrictRarityOrder());
}

TEST_F(ConfigTablesTest, WeightsAreReadInTheirThreeForms) {
  ConfigProbabilityLevelRecord level;
  level.RarityWeights = "10;20;;x;-5";
  // Empty and unreadable parts become 0 instead of being dropped, so later weights keep their
  // index.
  EXPECT_THAT(level.ParseWeights(), testing::ElementsAre(10, 20, 0, 0, -5));
  // The same address twice means that the record keeps its parsed weights. They must still follow
  // the text, as clearing it shows.
  EXPECT_EQ(&level.ParseWeights(), &level.ParseWeights());
  level.RarityWeights.clear();
  EXPECT_TRUE(level.ParseWeights().empty());

  using testing::ElementsAre;
  using testing::Pair;
  auto all = [](const PetRarityWeights& weights) { return std::vector(weights.begin(), weights.end()); };
  ConfigPetEggRecord egg;
  egg.PetRate = "RARE : 40;common:60;None:5;Epic:x;Mythic:5:1;Epic:-1";
  // Pairs keep the order of the text. None, a weight that is no number and a part with two colons
  // are skipped, so Epic gets the -1 of its second mention.
  EXPECT_THAT(all(egg.ParsePetRates()),
              ElementsAre(Pair(PetRarity::Rare, 40), Pair(PetRarity::Common, 60), Pair(PetRarity::Epic, -1)));
  egg.PetRate = "70;25;5";
  EXPECT_TRUE(egg.ParsePetRates().IsEmpty());

  ConfigDungeonBossEggProbabilityRecord boss;
  // Unlike an egg, a boss reads bare numbers by place. The unreadable x leaves Rare out
  // altogether, while -5 is kept as 0.
  boss.RarityWeights = "10;x;-5;1;1;1;7";
  EXPECT_FALSE(boss.ParseRarityWeights().Contains(PetRarity::Rare));
  EXPECT_EQ(boss.ParseRarityWeights().Get(PetRarity::Epic), 0) << "never below 0";
  EXPECT_EQ(boss.ParseRarityWeights().Get(PetRarity::Mythic), 1);
  boss.RarityWeights = "Common:5;bad";
  EXPECT_THAT(all(boss.ParseRarityWeights()), ElementsAre(Pair(PetRarity::Common, 5)));
}

TEST_F(ConfigTablesTest, TheCampaignKnowsItsRooms) {
  auto waves = TableOf<ConfigBattleStageWave>({"2|1|3|Bat|1|1|1|5|0|77", "1|1|1|Slime|1|1|1|5|0|0",
                                               "0|1|1|Bat|2|1|1|5|0|0", "1|2|1|Bat|2|1|1|5|0|0",
                                               "1|1|2|Bat|2|1|1|5|0|0"});
  EXPECT_EQ(waves->GetMaxChapter(), 2);
  EXPECT_EQ(waves->GetMaxStage(), 2);
  EXPECT_EQ(waves->GetMaxWave(1, 1), 2);
  EXPECT_EQ(waves->GetMaxWave(2, 1), 3);
  EXPECT_EQ(waves->GetMaxWave(3, 1), 0);
  // Stages are numbered through all chapters in order: 1-1 is 1, 1-2 is 2 and 2-1 is 3, in place
  // of the 77 in its row.
  EXPECT_EQ(waves->GetStageUniqueId(1, 2), 2);
  EXPECT_EQ(waves->Get(2, 1, 3)->StageUniqueId, 3) << "whatever the file says";
  EXPECT_EQ(waves->GetStageUniqueId(2, 2), 0);

  std::vector<const ConfigBattleStageWaveRecord*> room;
  // A 0 counts as 1, in rows and in questions, so the Bat of chapter 0 shares room 1-1-1 with
  // Slime. Get returns the first of the two in file order.
  EXPECT_EQ(waves->CopyRecords(0, 0, 0, room), 2);
  EXPECT_EQ(room[0], waves->Get(1, 1));
  EXPECT_EQ(room[1]->EnemyUnitId, "Bat");
  EXPECT_EQ(waves->CopyRecords(1, 3, 1, room), 0);
  EXPECT_TRUE(room.empty());

  ConfigBattleStageWave none;
  EXPECT_EQ(none.GetMaxChapter(), 1);
  EXPECT_EQ(none.GetMaxStage(), 0);
  auto maps = TableOf<ConfigBattleStageMap>({"0|4", "2|2"});
  EXPECT_EQ(maps->Get(1)->MapId, 4);
  EXPECT_EQ(maps->Get(3), nullptr);
}

TEST_F(ConfigTablesTest, DefenceSpellsFallBackToTheirElement) {
  auto effects = TableOf<ConfigDefenseSpellEffect>({"Dark_2a|1|1|0|0|0|1|0|", "Dark_5a|2|1|0|0|0|1|0|"});
  // The variant rule of the spells holds here too. The element is a last resort, used only if the
  // caller names it.
  EXPECT_EQ(effects->Get("dark_2b")->CooldownSeconds, 1);
  EXPECT_EQ(effects->Get("Dark_9a"), nullptr);
  EXPECT_EQ(effects->Get("Dark_9a", " dark ")->CooldownSeconds, 2) << "the element's last row";
  auto weapons = TableOf<ConfigAttackSpellWeapon>({"Fire_1a|1|1|1|1|0|0"});
  EXPECT_NE(weapons->Get("FIRE_1A"), nullptr);
  EXPECT_EQ(weapons->Get("Fire_1b"), nullptr) << "weapons have no variants";
}

TEST_F(ConfigTablesTest, DungeonsCountStagesOverAllChapters) {
  auto waves = TableOf<ConfigDungeonStageWave>({"BossRush|1|1|1|Boss||1|1", "BossRush|1|1|3|Boss||1|1",
                                                "BossRush|1|2|1|Boss||1|1", "BossRush|2|1|2|Boss||1|1"});
  EXPECT_EQ(waves->GetMaxWave("BossRush", 1, 1), 3);
  // Two stages in chapter 1 and one in chapter 2 make 3; the highest stage number alone would be
  // 2.
  EXPECT_EQ(waves->GetMaxStage(" bossrush "), 3);
  EXPECT_EQ(waves->GetMaxChapter("HammerThief"), 0);
  EXPECT_NE(waves->Get("BossRush", 2, 1, 2), nullptr);
  EXPECT_EQ(waves->Get("bossrush", 2, 1, 2), nullptr) << "here the letter case counts";

  // After the level come the chapter and stage from which it holds. Levels 4 and 3 both start at
  // 3-1, where the higher level wins whatever the row order.
  auto eggs = TableOf<ConfigDungeonBossEggProbability>(
      {"BossRush|1|1|1|1", "BossRush|2|2|5|1", "BossRush|4|3|1|1", "BossRush|3|3|1|1"});
  auto levelAt = [&](int chapter, int stage) {
    return eggs->ResolveForProgress("BossRush", chapter, stage)->Level;
  };
  EXPECT_EQ(levelAt(2, 4), 1);
  EXPECT_EQ(levelAt(2, 5), 2);
  EXPECT_EQ(levelAt(9, 1), 4);
  EXPECT_EQ(eggs->ResolveForProgress("HammerThief", 1, 1), nullptr);
  auto late = TableOf<ConfigDungeonBossEggProbability>({"BossRush|8|5|2|1", "BossRush|7|5|1|1"});
  EXPECT_EQ(late->ResolveForProgress("BossRush", 1, 1)->Level, 7) << "nothing is reached: the earliest";
}

TEST_F(ConfigTablesTest, PetsGrowWithExperience) {
  auto row = [](int level, int exp) {
    return fmt::format("{}|{}|0|0|0|0|0|1|1|1|1|1|1|1|1|1|1|1|1", level, exp);
  };
  // Levels 3 to 5 all need 30, and the highest of them is reached. Experience below the 5 of level
  // 1 still gives level 1 and not null.
  auto levels = TableOf<ConfigPetLevelUp>({row(1, 5), row(2, 10), row(4, 30), row(5, 30), row(3, 30)});
  const std::pair<int, int> cases[] = {{2, 1}, {9, 1}, {10, 2}, {30, 5}, {500, 5}};
  for (auto [exp, level] : cases) EXPECT_EQ(levels->GetByExp(exp, PetRarity::Common)->Level, level) << exp;
  EXPECT_EQ(levels->Get(1)->GetExp(PetRarity::None), 0);
  EXPECT_EQ(levels->Get(1)->GetHpFactor(PetRarity::None), 1);
  EXPECT_EQ(ConfigPetLevelUp().GetByExp(1, PetRarity::Common), nullptr);
}

TEST_F(ConfigTablesTest, RewardsAreClassifiedByTheFirstRuleThatFits) {
  // A row can match by exact id, number range or prefix. A range from 0 to 0 matches nothing, or
  // the id 0 would become a Coin.
  auto types = TableOf<ConfigItemType>(
      {"Coin|a|Money|gold|0|0|", "Gem|b|Money||100|200|", "Egg|a|Money||0|0|egg_", "None|c|||0|0|"});
  EXPECT_EQ(types->GetItemType("gold"), ItemType::Coin);
  EXPECT_EQ(types->GetItemType("150"), ItemType::Gem);
  EXPECT_EQ(types->GetItemType("egg_rare"), ItemType::Egg);
  EXPECT_EQ(types->GetItemType("Gold"), ItemType::None);
  EXPECT_EQ(types->GetItemType("0"), ItemType::None);
  EXPECT_THAT(types->GetSubCategoryInCategory("Money"), testing::ElementsAre("a", "b"));
}

TEST_F(ConfigTablesTest, ManagerLoadsWhatItCanAndOnlyOnce) {
  VelmoraConfigManager::Init();
  EXPECT_THAT(log, testing::ElementsAre("VelmoraConfigManager instance not found."));
  EXPECT_FALSE(VelmoraConfigManager::Enemy);

  log.clear();
  // No value means a missing asset, a bare header one without rows; each has its own message.
  // Either way a table object exists afterwards.
  Orvo::TextAsset::SetSource([](std::string_view name) {
    return name == "QL_ConfigEnemy" ? std::optional<std::string>() : "header\n";
  });
  LoadTables();
  EXPECT_THAT(log, testing::Contains("Config asset missing: QL_ConfigEnemy"));
  EXPECT_THAT(log, testing::Contains("Config asset without rows: QL_ConfigSpell"));
  EXPECT_THAT(log, testing::Contains(testing::StartsWith("Rarity config invalid")));
  EXPECT_EQ(VelmoraConfigManager::Tables().size(), 23u);
  EXPECT_FALSE(VelmoraConfigManager::Enemy->HasData());
  log.clear();
  // Loading again would log the missing and empty assets a second time.
  VelmoraConfigManager::Init();
  EXPECT_TRUE(log.empty());
}

TEST_F(ConfigTablesTest, EnemyOverridesAreTakenBack) {
  LoadTables();
  std::shared_ptr<ConfigEnemy> own = VelmoraConfigManager::Enemy;
  VelmoraEnemyConfigOverrideSnapshot snapshot;
  std::string error;
  // Having no override text is a success that changes nothing, and the snapshot stays invalid.
  EXPECT_TRUE(VelmoraEnemyConfigOverride::TryApply(nullptr, snapshot, error));
  EXPECT_FALSE(snapshot.IsValid());

  Orvo::TextAsset enemies{"Enemies", "header\nSlime\tMelee\t1\t2\t3\t4\t5\t6\t7\n"};
  EXPECT_TRUE(VelmoraEnemyConfigOverride::TryApply(&enemies, snapshot, error));
  EXPECT_EQ(VelmoraConfigManager::Enemy->Get(" Slime ")->ReloadTime, 7);
  EXPECT_EQ(VelmoraConfigManager::Enemy->Get("slime"), nullptr);
  VelmoraEnemyConfigOverride::Restore(snapshot);
  EXPECT_EQ(VelmoraConfigManager::Enemy, own);
}

}  // namespace Quillora
