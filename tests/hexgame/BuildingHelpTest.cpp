/*
 * Checks how neighbouring buildings help each other: from the config tables alone, in shorter
 * cooldowns, in stronger troops, in the perks on offer and in what is shown while a building is
 * carried. Buildings are put down with Place() and work at once, whereas New() makes one that
 * stands nowhere yet. Neighbours of a tile (q, r) are (q ± 1, r), (q, r ± 1), (q + 1, r - 1) and
 * (q - 1, r + 1), which decides most of the coordinates below.
 */
#include "BoardTest.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

using enum BuildingId;

// What buildings do for each other.
class BuildingHelpTest : public BoardTest {
protected:
  BuildingController* New(BuildingId id) { return BuildingManager::CreateBuilding(id, 1); }
};

TEST_F(BuildingHelpTest, IsKnownOfWhatWasNeverBuilt) {
  // Read straight from the table for star 1, so no building has to exist.
  auto row = [](BuildingId id) -> const ConfigBuildingRecord& {
    return *ConfigManager::Building->GetByIdAndStar(engine::EnumName(id), 1);
  };
  auto ties = [&](BuildingId id) -> const BuildingTies& { return BuildingTies::Of(row(id)); };
  using testing::ElementsAre;
  EXPECT_THAT(ties(Armory).HelpFor(ArcheryBarracks),
              ElementsAre(BuildingHelp::Equipment, BuildingHelp::Speed));
  EXPECT_THAT(ties(WindmillBarn).HelpFor(Mine), ElementsAre(BuildingHelp::Gold));
  EXPECT_THAT(ties(WindmillBarn).HelpFor(Castle), testing::IsEmpty());
  EXPECT_THAT(ties(Castle).HelpFor(std::nullopt), testing::IsEmpty());
  EXPECT_EQ(ties(Mine).FreeTiles, BuildingHelp::Gold);
  EXPECT_EQ(BuildingBuffDescriptionUtils::GetValue(row(Farmland)), row(Farmland).SpawnValue);
  EXPECT_FLOAT_EQ(BuildingBuffDescriptionUtils::GetValue(row(ArcheryBarracks)), 6);
}

TEST_F(BuildingHelpTest, TrainsFasterAmongTheRightNeighbours) {
  auto* archers = Place<BuildingMilitaryController>(ArcheryBarracks, {3, -6});
  EXPECT_FLOAT_EQ(archers->GetEffectiveCooldown(), 9);
  Place(Blacksmith, {2, -6});
  Place(Armory, {4, -7});
  // Both workshops touch (3, -6). Together they take 12 % off, from 9 to 7.92 seconds.
  EXPECT_FLOAT_EQ(archers->GetEffectiveCooldown(), 9 * 0.88f);
  auto* soldiers = Place<BuildingMilitaryController>(SwordsmanBarracks, {1, -5});
  Place(SwordsmanBarracks, {5, -6});
  // (5, -6) is far from (1, -5), yet a second barracks of the same kind takes 2 % off: 8 becomes
  // 7.84 seconds.
  EXPECT_FLOAT_EQ(soldiers->GetEffectiveCooldown(), 8 * 0.98f) << "wherever the other one is";
  auto* wizards = Place<BuildingMilitaryController>(WizardUniversity, {3, -5});
  // Three times 4.5 % makes 13.5 % off, from 14 to 12.11 seconds.
  EXPECT_FLOAT_EQ(wizards->GetEffectiveCooldown(), 14 * (1 - 3 * 0.045f));
}

TEST_F(BuildingHelpTest, PerksAreOfferedToATownThatCanUseThem) {
  using enum RogueliteChoiceId;
  BuffManager& perks = *engine::SceneObject::Create("Perks")->AddComponent<BuffManager>();
  const auto helps = [&](RogueliteChoiceId perk) { return perks.HelpsTown(perk); };
  EXPECT_FALSE(helps(ArcherHpRare));
  Place(ArcheryBarracks, {3, -6});
  EXPECT_TRUE(helps(ArcherHpRare) && helps(TroopAtkEpic));
  Place(SwordsmanBarracks, {1, -5});
  // One barracks of each kind is only half of the army, which isn't enough for a perk that serves
  // a single kind. Two more swordsmen's barracks make it three of four.
  EXPECT_FALSE(helps(ArcherHpRare) || helps(SwordsmanHpRare)) << "neither are most of the army";
  for (HexCoord place : {HexCoord(2, -5), HexCoord(3, -5)}) Place(SwordsmanBarracks, place);
  EXPECT_TRUE(helps(SwordsmanBarracksSpawnSpeedLegendary));

  auto* castle = Place<BuildingController>(Castle, {4, -7});
  Battle().SetGold(0);
  EXPECT_TRUE(helps(PlayerTokenReceiveRare) && helps(PlayerTokenPer20sRare) &&
              helps(PlayerExpPerUpgradeRare));
  Battle().SetGold(1000);
  EXPECT_FALSE(helps(PlayerTokenReceiveRare));
  EXPECT_TRUE(helps(PlayerExpPerUpgradeRare)) << "the castle can still grow";
  // At star 5 the castle can't grow any more, so neither gold nor experience for upgrades is of
  // use, even with an empty purse.
  castle->ApplyStar(5);
  Battle().SetGold(0);
  EXPECT_FALSE(helps(PlayerTokenReceiveRare) || helps(PlayerExpPerUpgradeRare));
  castle->ApplyStar(1);
  perks.Setup(1);
  // Perks also depend on how far the battle has come. At level 4 those that pay off slowly drop
  // out, and with 100 more experience the small attack bonus does too, while the epic one stays.
  perks.AddRogueliteExp(ConfigManager::RogueliteLevel->GetLevel(4)->Exp);
  EXPECT_TRUE(helps(TroopAtkRare) && helps(PlayerTokenReceiveRare));
  EXPECT_FALSE(helps(PlayerTokenPer20sLegendary) || helps(PlayerExpPerUpgradeLegendary)) << "too slow now";
  perks.AddRogueliteExp(100);
  EXPECT_TRUE(!helps(TroopAtkRare) && helps(TroopAtkEpic)) << "small ones are for the beginning";
}

TEST_F(BuildingHelpTest, WorkshopsEquipNewTroopsNextDoor) {
  // Soldiers come about every 8 seconds. The first wait of 9 puts each later check roughly a
  // second after a new one, and deleting him leaves only the next one to be found. The -1 keeps
  // "nobody came" apart from "no bonus".
  auto trained = [&](int seconds) {
    Play(seconds);
    const TD::UnitList soldiers = TD::TDObjectManager::Instance()->GetUnitsById("Soldier");
    if (soldiers.empty()) return -1.0f;
    const float bonus = soldiers.front()->StatBonus().AttackAddPercent;
    soldiers.front()->Delete();
    return bonus;
  };
  Place(SwordsmanBarracks, {3, -6});
  EXPECT_EQ(trained(9), 0);
  BuildingController* smith = Place(Blacksmith, {2, -6});
  EXPECT_FLOAT_EQ(trained(8), 0.4f);
  smith->UpgradeInstant(2);
  EXPECT_FLOAT_EQ(trained(8), 0.55f) << "as it follows its castle";
  smith->Sell();
  EXPECT_EQ(trained(8), 0);
  // The guild touches the smith's tile (2, -6) but not the barracks at (3, -6), so it can only
  // help through the smith. It is there first and has to notice the newcomer. A smith of star 1
  // gives 0.4, and 0.4 * (1 + 1.5) = 1.
  Place(EngineerGuild, {1, -6});
  Play(0.1);
  Place(Blacksmith, {2, -6});
  Play(0.3);  // until the engineers have seen it
  EXPECT_FLOAT_EQ(trained(8), 1) << "they make it better by 150 %";
}

// A farm and its windmill, whichever of them is carried.
TEST_F(BuildingHelpTest, CarriedBuildingsShowWhoWouldGain) {
  auto chainsAt = [&](BuildingController* carried, HexCoord place) {
    Board().UpdateDragHighlight(carried, PlaceOf(place));
    // A little longer than one step of 1/60 second, so that the chains are updated before they are
    // counted.
    Play(0.02);
    const auto& children = Board().Owner()->Children();
    return std::count_if(children.begin(), children.end(), [](const engine::SceneObject* child) {
      return child->Name().starts_with("BuffLine");
    });
  };
  Place(Farmland, {2, -6});
  Place(Farmland, {4, -6});
  Place(SwordsmanBarracks, {3, -5});
  BuildingController* mill = New(WindmillBarn);
  // (3, -6) touches both farms and the barracks, but a windmill does nothing for barracks, so
  // there are two chains and not three.
  EXPECT_EQ(chainsAt(mill, {3, -6}), 2);
  EXPECT_EQ(chainsAt(mill, {5, -6}), 1);
  EXPECT_EQ(chainsAt(mill, {4, -6}), 0) << "it can't stand there";
  EXPECT_TRUE(Board().TryPlaceAtCoord(mill, {3, -6}, false));
  BuildingController* farm = New(Farmland);
  // Now the one that gains is carried: (3, -7) touches the windmill and also the farm at (2, -6),
  // which doesn't help it.
  EXPECT_EQ(chainsAt(farm, {3, -7}), 1);
  Board().ClearDragHighlight();
  EXPECT_EQ(chainsAt(nullptr, {3, -7}), 0);
}

TEST_F(BuildingHelpTest, ChainsShowOnceTheHelperIsBuilt) {
  // The three gaps are the building, its star and its seconds of construction. The table is
  // replaced so that the windmill takes two seconds with star 1 and none with star 2.
  constexpr const char* row = "{}\tEconomy\tBlue\tBlue\t\t{}\t2\t100\t4\t2\t0\t30\t0\t0\t{}\t1\t0\tFALSE\n";
  ConfigManager::Building->LoadFromString("header\n" + fmt::format(row, "Farmland", 1, 2) +
                                          fmt::format(row, "WindmillBarn", 1, 2) +
                                          fmt::format(row, "WindmillBarn", 2, 0));
  auto chains = [&](int star, HexCoord place) {
    BuildingController* mill = Place(WindmillBarn, place, star);
    mill->BeginBuild();
    Play(0.1);
    // Counts the chains of this windmill only, so the first one doesn't disturb the second check.
    return mill->BuffVisual()->Owner()->Children().size();
  };
  Place(Farmland, {2, -6});
  EXPECT_EQ(chains(1, {3, -6}), 0) << "it takes two seconds";
  EXPECT_EQ(chains(2, {1, -6}), 1) << "it stands at once";
}

TEST_F(BuildingHelpTest, ACarriedWorkshopMarksWhereItWouldHelp) {
  auto marked = [&](HexCoord place) {
    return Board().GridRenderer()->TryGetTile(place)->Renderer()->GetSprite()->Name == "hex_tile_faded";
  };
  Place(SwordsmanBarracks, {2, -6});
  Place(Blacksmith, {5, -6});
  // An armory helps the barracks and a guild helps the smith, so each marks the free tile beside
  // its own partner: (1, -6) by the barracks, (5, -7) by the smith.
  for (auto [id, besideBarracks] : {std::pair(EngineerGuild, false), {Armory, true}}) {
    Place(id, {4, -7});
    driver.Carry(PixelsOf({4, -7}), PixelsOf({3, -3}), 0.2);
    EXPECT_EQ(marked({1, -6}), besideBarracks) << engine::EnumName(id);
    EXPECT_EQ(marked({5, -7}), !besideBarracks) << engine::EnumName(id);
    // (3, -3) isn't blue, so the building flies back to (4, -7). It is removed there to free the
    // tile for the next round.
    driver.Drop(PixelsOf({3, -3}));
    Play(0.3);
    Board().TryGetBuildingAt({4, -7})->Unit()->Delete();
  }
}

}  // namespace Tarnholm
