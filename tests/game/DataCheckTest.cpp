/*
 * Runs DataCheck over the game's own tables, once as they are and then once for each small change
 * to a table's text. The changed text comes through a source set on TextAsset, so the files stay
 * untouched and loading and checking work as usual. Each round starts from a reset process state,
 * sets the source, loads the tables and then checks them, in this order.
 */
#include "DataCheck.h"

#include "GameTest.h"
#include "engine/data/Assets.h"
#include "frameworks/core/ConfigSystem/TextAsset.h"

namespace Quillora {

using DataCheckTest = GameTest;

TEST_F(DataCheckTest, TheGamesTablesAreSound) {
  LoadTables();
  EXPECT_THAT(log, testing::IsEmpty());
  EXPECT_THAT(DataCheck::Run(), testing::IsEmpty());
}

// Each change alone would leave out a row, block a stage or show nonsense without anybody noticing.
TEST_F(DataCheckTest, FindsWhatPlayersWouldFindOtherwise) {
  struct Change {
    const char* table;
    const char* from;
    const char* to;
    const char* finding;
  };
  // Each text to be replaced holds enough neighbouring cells to hit the right row, because just
  // its first occurrence is changed. The weights 75;20;5, for example, add up to 100, and 75;20;6
  // to the 101 in the finding.
  const Change changes[] = {
      {"QL_ConfigItemType", "\tgem\t0\t0\t\n", "\tgem\t0\t0\n",
       "QL_ConfigItemType line 3: 6 cells in place of 7"},
      {"QL_ConfigEnemy", "Slime\tMelee\t12", "Slime\tMelee\t",
       "QL_ConfigEnemy line 2, HP: \"\" is no double"},
      {"QL_ConfigEnemy", "Slime\tMelee\t12", "Slime\tMelee\t1,2",
       "QL_ConfigEnemy line 2, HP: \"1,2\": the comma"},
      {"QL_ConfigEnemy", "Id\tClass", "Class\tId", "QL_ConfigEnemy line 1, Id: the header says"},
      {"QL_ConfigSpell", "Fire_2a\tAttack\tUncommon", "Fire_2a\t\tUncommon", "line 3, SpellType: is empty"},
      {"QL_ConfigEnemy", "Cactus\tRanged\t18\t18\t2.4\t0.5\t4.2", "Cactus\tRanged\t18\t18\t2.4\t0.5\t5.5",
       "QL_ConfigEnemy line 10, AttackRange: Cactus would stand out of the wizard's reach"},
      {"QL_ConfigEnemy", "Slime\tMelee\t12\t26", "Slime\tMelee\t12\t0",
       "QL_ConfigEnemy line 2, Speed: Slime would never"},
      {"QL_ConfigEnemy", "0.8\t2\t", "0.8\t0.7\t",
       "QL_ConfigEnemy line 2, AttackRange: Slime would walk past"},
      {"QL_ConfigBattleStageWave", "1\t1\t2\tSlime", "1\t1\t3\tSlime", "room 2 of stage 1-1 is missing"},
      {"QL_ConfigBattleStageWave", "1\t1\t1\tSlime", "1\t1\t1\tslime",
       "line 2, EnemyUnitId: there is no enemy \"slime\""},
      {"QL_ConfigBattleStageMap", "8\t4\n", "", "QL_ConfigBattleStageMap: chapter 8 has no map"},
      {"QL_ConfigRarityStat", "Rare\t100\t40", "Rare\t100\t39",
       "QL_ConfigRarityStat line 4, BaseHp: Rare is no stronger"},
      {"QL_ConfigSpell", "Ice_4a\tAttack\tEpic", "Ice_4a\tAttack\tRare", "Rarity: Ice_4a isn't Rare"},
      {"QL_DungeonStageReward", "HammerThief\t2\t3", "HammerThief\t2\t2", "HammerThief 2-3 pays nothing"},
      {"QL_DungeonBossEggProbability", "75;20;5", "75;20;6", "line 2, RarityWeights: add up to 101"},
      {"QL_ConfigPetEgg", "Common:85;Rare:15", "85;15", "QL_ConfigPetEgg line 2, PetRate: adds up to 0"},
      {"QL_ConfigNameAndDescription", "egg_rare\t", "Egg_rare\t", "egg_rare has no name"},
  };
  for (const Change& change : changes) {
    engine::ResetProcessState();
    bool isMade = false;
    // The function holds isMade and change by reference, so the tables have to be loaded within
    // this round.
    Orvo::TextAsset::SetSource([&](std::string_view name) {
      std::optional<std::string> text = engine::Assets::ReadText(fmt::format("tables/{}.tsv", name));
      // Other tables pass through unsearched, even one without a text.
      std::size_t at = name == change.table ? text->find(change.from) : std::string::npos;
      if (at != std::string::npos) {
        text->replace(at, std::string_view(change.from).size(), change.to);
        isMade = true;
      }
      return text;
    });
    LoadTables();
    // Tells a text no longer in the table from a fault that the check overlooks.
    EXPECT_TRUE(isMade) << change.table << " has no " << change.from;
    // One change may cause further findings, so it's enough that one of them contains the expected
    // words.
    EXPECT_THAT(DataCheck::Run(), testing::Contains(testing::HasSubstr(change.finding)));
  }
}

}  // namespace Quillora
