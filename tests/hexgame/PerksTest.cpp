/*
 * Checks how BuffManager offers and applies perks and how GamePlayManager keeps the gold that some
 * of them pay. PerksTest puts both components on one scene object and swaps the perk table for a
 * few rows, so that expected numbers can be read off the rows. PerkOffersTest leaves the loaded
 * table in place and looks for rules that hold over many random draws. Setup starts a battle for
 * the perks and has to come before drawing or adding them.
 */
#include <limits>

#include "TarnholmTest.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Config/PerkTables.h"

namespace Tarnholm {

using enum RogueliteChoiceId;
using enum RogueliteChoiceRarity;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class PerksTest : public TarnholmTest {
protected:
  void SetUp() override {
    TarnholmTest::SetUp();
    engine::SceneObject* object = engine::SceneObject::Create("Battle");
    battle = object->AddComponent<GamePlayManager>();
    perks = object->AddComponent<BuffManager>();
    Offer(
        "TroopHpRare\tRare\t3\t1\t0.1\t0.2\t0.4\t1\t{0}\thealth\n"
        "TroopAtkEpic\tEpic\t1\t1\t0.5\t0\t0\t1\t{0}\tattack\n"
        "KnightAtkLegendary\tLegendary\t3\t5\t1\t2\t3\t0\t{0}\tattack of knights\n"
        "PlayerTokenReceiveEpic\tEpic\t3\t9\t30\t50\t50\t0\t{0}\tgold\n"
        "PlayerTokenPer20sRare\tRare\t3\t9\t2.5\t4\t5\t0\t{0}\tincome\n");
  }
  // Replaces the whole table, so a test can call it again with rows of its own. The first line
  // stands in for the header, which is not read as a perk.
  static void Offer(const std::string& rows) {
    ConfigManager::RogueliteChoice = std::make_unique<ConfigRogueliteChoice>();
    ConfigManager::RogueliteChoice->LoadFromString("header\n" + rows);
  }

  GamePlayManager* battle;
  BuffManager* perks;
};

TEST_F(PerksTest, APerkGrowsUntilItLeavesTheOffers) {
  perks->Setup(1);
  // Three are asked for but two come: the other rows have more than 1 in their fourth column and 0
  // in their eighth.
  EXPECT_THAT(perks->RandomLstPerk(3), UnorderedElementsAre(TroopHpRare, TroopAtkEpic));
  // The table's numbers are totals for each star, not steps to add up: the second star gives 0.2,
  // not 0.3. The fourth call finds the perk at its three stars and changes nothing.
  for (float value : {0.1f, 0.2f, 0.4f, 0.4f}) {
    perks->AddPerk(TroopHpRare);
    EXPECT_EQ(perks->GetTroopHpBonus(), value);
  }
  EXPECT_EQ(perks->GetPerkBuff(TroopHpRare)->Star, 3);
  perks->AddPerk(TroopAtkEpic);
  EXPECT_EQ(perks->GetTroopAttackBonus(), 0.5f);
  // The epic perk has a single star, so now both are full and the list comes back empty instead of
  // being padded.
  EXPECT_THAT(perks->RandomLstPerk(3), testing::IsEmpty());
}

TEST_F(PerksTest, TowersLeaveTheBestFirst) {
  perks->Setup(0);
  const RogueliteChoiceRarity best[] = {Legendary, Epic, Rare};
  // Repeated because the draw is random; ElementsAre also checks that the order follows the
  // rarities in best.
  for (int i = 0; i < 20; ++i) {
    EXPECT_THAT(perks->RandomLstPerkByRarityPriority(3, best),
                ElementsAre(KnightAtkLegendary, PlayerTokenReceiveEpic, TroopHpRare));
  }
}

TEST_F(PerksTest, ThoseThatAreAlikeComeOnlyWhereThereAreNoOthers) {
  Offer(
      "TroopHpRare\tRare\t1\t1\t1\t0\t0\t1000\t\thealth\n"
      "TroopHpEpic\tEpic\t1\t1\t2\t0\t0\t1000\t\thealth\n"
      "SwordsmanAtkRare\tRare\t1\t1\t1\t0\t0\t1\t\tattack of soldiers\n");
  perks->Setup(1);
  // The two health rows carry 1000 in the eighth column against 1 here, yet a pair never consists
  // of both: likeness counts before that number.
  for (int i = 0; i < 20; ++i) EXPECT_THAT(perks->RandomLstPerk(2), testing::Contains(SwordsmanAtkRare));
  // With three places and three rows, the second health perk is let in rather than leaving a place
  // empty.
  EXPECT_EQ(perks->RandomLstPerk(3).size(), 3u);
}

class PerkOffersTest : public TarnholmTest {
protected:
  // What the cards for troops and barracks show, with their rarities.
  static std::vector<std::pair<RogueliteChoiceRarity, float>> Percentages(
      const BuffManager& perks, const std::vector<RogueliteChoiceId>& offers) {
    std::vector<std::pair<RogueliteChoiceRarity, float>> shown;
    for (RogueliteChoiceId id : offers) {
      // Relies on the order of the enum: ids from this one on are not troop or barracks perks and
      // are left out of the comparison.
      if (id >= PlayerTokenPerUpgradeLegendary) continue;
      // The bonus so far plus what this card adds, so a perk already taken is compared by its
      // total after the choice.
      shown.emplace_back(ConfigManager::RogueliteChoice->GetRogueliteChoice(id)->Rarity,
                         perks.GetPerkBuffValue(id) + perks.GainFrom(id));
    }
    return shown;
  }
};

TEST_F(PerkOffersTest, NoneIsPlainlyLessThanAnother) {
  auto* perks = engine::SceneObject::Create("Perks")->AddComponent<BuffManager>();
  const std::pair<RogueliteChoiceId, RogueliteChoiceId> alike[] = {
      {TroopHpEpic, SwordsmanHpEpic},    {TroopAtkRare, ArcherAtkEpic},
      {TroopHpLegendary, ArcherHpEpic},  {TroopHpRare, TroopHpLegendary},
      {KnightHpLegendary, KnightHpEpic}, {PlayerTokenPer20sLegendary, PlayerTokenReceiveLegendary}};
  const RogueliteChoiceRarity best[] = {Legendary, Epic, Rare};
  for (int taken = 0; taken < 3; ++taken) {
    perks->Setup(100);
    for (const auto& [one, other] : alike) {
      // With taken at 2 the first of a pair is added twice and the second once, so the two stand
      // at different stars. A perk that is in two pairs collects from both: TroopHpLegendary then
      // gets 2 + 1 = 3.
      for (int i = 0; i < taken; ++i) {
        perks->AddPerk(one);
        if (i > 0) perks->AddPerk(other);
      }
    }
    for (int i = 0; i < 500; ++i) {
      const auto offers = i % 2 ? perks->RandomLstPerk(3) : perks->RandomLstPerkByRarityPriority(3, best);
      EXPECT_EQ(offers.size(), 3u);
      for (const auto& [one, other] : alike) {
        EXPECT_THAT(offers, testing::Not(testing::IsSupersetOf({one, other})));
      }
      for (const auto& [lesser, number] : Percentages(*perks, offers)) {
        for (const auto& [rarer, its] : Percentages(*perks, offers)) {
          // Needs the enum to rise from Rare to Legendary. Equal numbers are allowed, and cards of
          // the same rarity are not compared.
          if (rarer > lesser) EXPECT_GE(its, number) << "a rarer card shows less than the one beside it";
        }
      }
    }
  }
}

TEST_F(PerksTest, TokensAreGold) {
  perks->AddToken(5);
  perks->AddRogueliteExp(5);
  EXPECT_EQ(battle->Gold() + perks->TotalExp(), 0) << "no battle yet";
  perks->Setup(9);
  perks->AddPerk(PlayerTokenReceiveEpic);
  EXPECT_EQ(battle->Gold(), 30);
  perks->AddPerk(PlayerTokenReceiveEpic);
  // Each star pays its own amount when it is taken: 30 for the first and 50 for the second.
  EXPECT_EQ(battle->Gold(), 80);
  perks->AddPerk(PlayerTokenPer20sRare);
  RunFor(45, 0.25);
  // Two spans of 20 seconds fit into 45. Each pays 2.5 as a whole 2, so 80 becomes 84 and not 85.
  EXPECT_EQ(battle->Gold(), 84);
  perks->Setup(9);
  // A new Setup drops the perks of the battle before.
  EXPECT_EQ(perks->GetTokenPer20sBonus(), 0);
}

TEST_F(PerksTest, GoldIsNeverOwed) {
  int changes = 0;
  battle->OnGoldChanged.Add(engine::Always, [&](int) { ++changes; });
  EXPECT_TRUE(battle->TrySpendGold(0));
  battle->AddGold(-3);
  // Spending nothing succeeds, and adding a negative amount is ignored; neither tells the
  // listeners.
  EXPECT_EQ(changes, 0);
  battle->SetGold(4);
  EXPECT_FALSE(battle->TrySpendGold(5));
  EXPECT_TRUE(battle->TrySpendGold(4));
  battle->SetGold(-10);
  EXPECT_EQ(battle->Gold(), 0);
  // The three are SetGold(4), the spending of 4 and SetGold(-10). The last is announced although
  // the gold was 0 already and stays there.
  EXPECT_EQ(changes, 3);
  battle->SetGold(std::numeric_limits<int>::max());  // a designer wants to try everything
  battle->AddGold(1);
  // The sum stops at the largest int instead of overflowing into a debt.
  EXPECT_EQ(battle->Gold(), std::numeric_limits<int>::max());
}

}  // namespace Tarnholm
