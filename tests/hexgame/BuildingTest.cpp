/*
 * Plays through the life of a building: it earns, is dropped, dragged, built, upgraded, sold or
 * destroyed, and holds troops or a resource mine. Some tests call the board directly, others move
 * a finger through the driver, which also passes through the camera, the shop and the trash can.
 * Tile pictures tell which highlight is showing. The last test mixes all this at random and checks
 * after each step that the board's list, its tiles and the buildings still agree.
 */
#include "BoardTest.h"
#include "engine/input/Input.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Building/BuildingEconomyController.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/UI/BuildingInfo.h"

namespace Tarnholm {

using enum BuildingId;
using engine::Vector2;

class BuildingTest : public BoardTest {
protected:
  BuildingController* New(BuildingId id) { return BuildingManager::CreateBuilding(id, 1); }
  // Puts a unit onto a tile without any barracks. Its place and health are set before Play() sets
  // it going; tests that need it to stay there set its speed to 0 afterwards.
  TD::Unit* Send(TD::TextId id, HexCoord place) {
    TD::Unit* unit = TD::TDObjectManager::Instance()->CreateUnit(id);
    EXPECT_TRUE(unit) << id.Text();
    unit->Owner()->SetPosition(PlaceOf(place));
    unit->Stat().MaxHP = 100;
    unit->Play();
    return unit;
  }
  // The picture the tile shows right now, including a highlight laid over it by a drag.
  static const engine::Sprite* Picture(HexCoord place) {
    return Board().GridRenderer()->TryGetTile(place)->Renderer()->GetSprite();
  }
};

// Gold -----------------------------------------------------------------------------------------------------

struct GoldCase {
  const char* What;
  std::vector<std::pair<BuildingId, HexCoord>> Buildings;
  double Seconds;
  int Gold;
};

TEST_F(BuildingTest, EarnsWhatItsNeighboursLetIt) {
  // The times lie just past one payment, so each case sees a single one. A farm earns 3, and two
  // windmills beside it add 3 each: 3 + 2 * 3 = 9. The one at (1, -6) is two tiles away and adds
  // nothing. A windmill beside the mine takes one of its free tiles but helps it too, which makes
  // 13 instead of 12. Castles gain nothing from windmills, and a bank's earnings don't reach the
  // purse.
  for (const GoldCase& test : std::vector<GoldCase>{
           {"a farm", {{Farmland, {3, -6}}}, 4.1, 3},
           {"between windmills",
            {{Farmland, {3, -6}}, {WindmillBarn, {2, -6}}, {WindmillBarn, {4, -7}}},
            4.1,
            9},
           {"windmills further off don't count", {{Farmland, {3, -6}}, {WindmillBarn, {1, -6}}}, 4.1, 3},
           {"a mine on free land", {{Mine, {3, -6}}}, 5.1, 12},
           {"with a neighbour", {{Mine, {3, -6}}, {WindmillBarn, {2, -6}}}, 5.1, 13},
           {"a castle", {{Castle, {3, -6}}, {WindmillBarn, {2, -6}}}, 4.1, 3},
           {"a bank keeps it", {{Bank, {3, -6}}, {WindmillBarn, {2, -6}}}, 4.1, 0}}) {
    Battle().SetGold(0);
    std::vector<BuildingController*> buildings;
    for (auto [id, place] : test.Buildings) buildings.push_back(Place(id, place));
    Play(test.Seconds);
    EXPECT_EQ(Battle().Gold(), test.Gold) << test.What;
    // Clears the tiles for the next case, which uses the same ones again.
    for (BuildingController* building : buildings) building->Unit()->Delete();
  }
}

TEST_F(BuildingTest, BankFillsUpAndIsPaidOutOnce) {
  auto* bank = Place<BuildingBankController>(Bank, {3, -6});
  EXPECT_EQ(bank->GetSkinName(), "Bank_1");
  Play(12.1);
  // The number in the skin's name follows how full the bank is, not its star, which stays 1
  // throughout.
  EXPECT_EQ(bank->StoredGold(), 36);
  EXPECT_EQ(bank->GetSkinName(), "Bank_2");
  Play(20);
  // At 36 in 12 seconds it would have about 96 by now, so it has stopped at its limit of 72.
  EXPECT_EQ(bank->StoredGold(), 72);
  EXPECT_EQ(bank->GetSkinName(), "Bank_3");
  bank->Sell();
  // Selling pays out what was stored and nothing on top.
  EXPECT_EQ(Battle().Gold(), 72);

  bank = Place<BuildingBankController>(Bank, {3, -6});
  Play(4.1);
  // Death, unlike a sale, pays nothing. The second that follows lets the bank disappear before
  // another is put on the same tile.
  bank->Unit()->Die(nullptr, nullptr, nullptr, nullptr);
  Play(1);
  bank = Place<BuildingBankController>(Bank, {3, -6});
  EXPECT_EQ(bank->StoredGold(), 0) << "what burnt with another bank is lost";
}

TEST_F(BuildingTest, SellsForATenth) {
  BuildingController* farm = Place(Farmland, {3, -6}, 3);
  farm->Sell();
  EXPECT_EQ(Battle().Gold(), 4);
  EXPECT_FALSE(Board().TryGetBuildingAt({3, -6}));
  Place(Castle, {3, -6})->Sell();
  // A castle can't be sold; Sell() leaves it standing.
  EXPECT_TRUE(Board().TryGetBuildingAt({3, -6}));
}

// Placing --------------------------------------------------------------------------------------------------

struct DropCase {
  BuildingId Id;
  HexCoord Place;
  DropResult Result;
};

// The wide KnightBarracks covers its own tile and the one to the right. From (2, -6) it would
// reach the farm at (3, -6), from (6, -7) it would leave the row, which ends at 6, and from (4,
// -6) it fits on 4 and 5. Each building is deleted after its drop, so no case blocks another and
// the farm alone remains.
TEST_F(BuildingTest, StandsOnlyWhereItMay) {
  Place(Farmland, {3, -6});
  for (const DropCase& test :
       std::vector<DropCase>{{WindmillBarn, {2, -6}, DropResult::Placed},
                             {WindmillBarn, {3, -6}, DropResult::Invalid},    // taken
                             {WindmillBarn, {2, -4}, DropResult::Invalid},    // nobody's land
                             {WindmillBarn, {0, -7}, DropResult::Invalid},    // no tile
                             {KnightBarracks, {2, -6}, DropResult::Invalid},  // one half taken
                             {KnightBarracks, {6, -7}, DropResult::Invalid},  // one half outside
                             {KnightBarracks, {4, -6}, DropResult::Placed}}) {
    BuildingController* building = New(test.Id);
    EXPECT_EQ(Board().TryDrop(building, PlaceOf(test.Place)), test.Result) << test.Place.ToString();
    building->Unit()->Delete();
  }
  EXPECT_EQ(Board().Buildings().size(), 1u);
}

TEST_F(BuildingTest, LeadsUnitsAroundRocks) {
  Place(Rock, {2, -4});
  EXPECT_TRUE(Board().IsBlockedWorldPosition(PlaceOf({2, -4})));
  EXPECT_FALSE(Board().IsBlockedWorldPosition(PlaceOf({2, -5})));
  // The straight way from (2, -5) to (1, -2) crosses the rock's tile, so the unit has to turn
  // aside.
  engine::Vector3 here = PlaceOf({2, -5}), goal = PlaceOf({1, -2});
  // Moving 0.05 at a time, 200 steps allow a way of 10 units at most, so walking in circles fails
  // the check after the loop.
  for (int i = 0; i < 200 && (goal - here).Length() > 0.1f; ++i) {
    ASSERT_TRUE(Board().TryGetMovePositionAvoidingBlocks(here, goal, 0.05f, here));
    ASSERT_FALSE(Board().IsBlockedWorldPosition(here.XY()));
  }
  EXPECT_LT((goal - here).Length(), 0.11f);
  // Who has already arrived gets no further move.
  EXPECT_FALSE(Board().TryGetMovePositionAvoidingBlocks(goal, goal, 0.05f, here));
}

TEST_F(BuildingTest, NobodyTurnsBackAndForthBeforeAWall) {
  // Three rocks side by side form the wall. The enemy behind it can't move, so the soldier has one
  // fixed goal and must choose a way around and keep to it; after 12 seconds he has to be above
  // the wall's row.
  for (HexCoord place : {HexCoord(-1, -2), HexCoord(0, -2), HexCoord(1, -2)}) Place(Rock, place);
  const TD::Unit* soldier = Send("Soldier", {0, -4});
  Send("Normal1", {-1, -1})->Stat().Speed = 0;
  Play(12);
  EXPECT_GT(soldier->Owner()->Position().y, PlaceOf({0, -2}).y);
}

// Dragging -------------------------------------------------------------------------------------------------

TEST_F(BuildingTest, FollowsAFingerAndReturnsFromWhereItMayNotStand) {
  BuildingController* farm = Place(Farmland, {3, -6});
  int layer = farm->Owner()->Layer();
  // Carry() leaves the finger down, so the state in the middle of the drag can be checked until
  // Drop() lifts it. Meanwhile the building's old tile is free and its layer is another one.
  driver.Carry(PixelsOf({3, -6}), PixelsOf({2, -3}), 0.2);
  EXPECT_EQ(BuildingTouchDrag::CurrentDraggingBuilding(), farm);
  EXPECT_NE(farm->Owner()->Layer(), layer);
  EXPECT_FALSE(Board().TryGetBuildingAt({3, -6}));
  EXPECT_EQ(Picture({2, -3})->Name, "hex_tile_invalid");
  driver.Drop(PixelsOf({2, -3}));
  // Time for the flight back to the old tile, after which the layer and the tile's picture must be
  // as before.
  Play(0.3);
  EXPECT_EQ(Board().TryGetBuildingAt({3, -6}), farm);
  EXPECT_EQ(farm->Owner()->Layer(), layer);
  EXPECT_NE(Picture({2, -3})->Name, "hex_tile_invalid");

  driver.Drag(PixelsOf({3, -6}), PixelsOf({1, -5}), 0.2);
  EXPECT_EQ(Board().TryGetBuildingAt({1, -5}), farm);
  Place(TowerEnemyArrow1, {0, -1});
  driver.Drag(PixelsOf({0, -1}), PixelsOf({2, -5}), 0.2);
  EXPECT_TRUE(Board().TryGetBuildingAt({0, -1})) << "that isn't his";
  driver.Carry(PixelsOf({1, -5}), PixelsOf({2, -3}), 0.2);
  // Locking ends the drag while the finger is still down, and the farm goes back to (1, -5), where
  // it stood last. Lifting the finger afterwards must not place anything: the farm and the tower
  // make two.
  farm->SetLocked(true);
  EXPECT_EQ(Board().TryGetBuildingAt({1, -5}), farm) << "whatever ends a drag, nobody is left in the air";
  EXPECT_FALSE(BuildingTouchDrag::IsAnyDragging());
  driver.Drop(PixelsOf({2, -3}));
  EXPECT_EQ(Board().Buildings().size(), 2u);
}

TEST_F(BuildingTest, AWideOneStandsWhereverEitherHalfIsUnderTheFinger) {
  Place(Farmland, {3, -6});
  BuildingController* hall = Place(KnightBarracks, {4, -6});
  // The right half would land on the farm if the hall stood at (2, -6). It moves one to the left
  // instead and covers 1 and 2, so its right half is under the finger.
  driver.Carry(PixelsOf({4, -6}), PixelsOf({2, -6}), 0.2);
  EXPECT_EQ(Picture({1, -6})->Name, "hex_tile_valid");
  EXPECT_EQ(Picture({2, -6})->Name, "hex_tile_valid");
  EXPECT_NEAR(hall->Owner()->Position().x, PlaceOf({1, -6}).x, 0.05f) << "it hangs over the marked tiles";
  driver.Drop(PixelsOf({2, -6}));
  EXPECT_EQ(hall->Coord(), HexCoord(1, -6)) << "to the right it is taken";
  // With the finger on the farm's tile, both ways of standing there would cover the farm, so the
  // hall returns.
  driver.Drag(PixelsOf({1, -6}), PixelsOf({3, -6}), 0.2);
  EXPECT_EQ(hall->Coord(), HexCoord(1, -6)) << "nothing but a taken tile under the finger";
}

TEST_F(BuildingTest, ItsTouchOutlastsTheFallOfAnother) {
  Place(Farmland, {3, -6});
  BuildingController* other = Place(Farmland, {5, -6});
  engine::Input::AddTouch(0, engine::TouchPhase::Began, PixelsOf({3, -6}));
  Play(0.1);
  ASSERT_TRUE(BuildingTouchDrag::IsAnyTouching());
  // Whether anything is touched is asked of all buildings together. The one that goes was not the
  // one touched, so it must not end the other's touch.
  other->Unit()->Delete();
  EXPECT_TRUE(BuildingTouchDrag::IsAnyTouching()) << "else the board would scroll under the finger";
  engine::Input::AddTouch(0, engine::TouchPhase::Ended, PixelsOf({3, -6}));
  Play(0.1);
  EXPECT_FALSE(BuildingTouchDrag::IsAnyTouching());
}

TEST_F(BuildingTest, IsSoldInTheTrashCan) {
  Place(Farmland, {3, -6});
  ASSERT_TRUE(driver.Run(fmt::format("drag {},{} to Trash", PixelsOf({3, -6}).x, PixelsOf({3, -6}).y)));
  EXPECT_EQ(Battle().Gold(), 2);
  EXPECT_TRUE(Board().Buildings().empty());
  // A castle finds no can, and whoever comes after it finds one again.
  Place(Castle, {3, -6});
  // The can disappears only while the castle is carried. The castle's star still has to be known
  // then, although it stands on no tile.
  driver.Carry(PixelsOf({3, -6}), PixelsOf({1, -5}), 0.2);
  EXPECT_FALSE(Battle().TrashCan()->IsActiveAndEnabled());
  EXPECT_EQ(Board().GetCastleStar(BuildingTeam::Blue), 1) << "else the shop would think that there is none";
  driver.Drop(PixelsOf({1, -5}));
  EXPECT_TRUE(Battle().TrashCan()->IsActiveAndEnabled());
  Board().TryGetBuildingAt({1, -5})->Unit()->Delete();
  // One from the shop isn't anybody's yet.
  ASSERT_TRUE(driver.Run("drag Offers/Farmland to Trash"));
  EXPECT_EQ(Battle().Gold(), 2);
  EXPECT_TRUE(Board().Buildings().empty());
  // It doesn't land behind the can either, when the board has been scrolled up.
  Grid().Setup(24, 24, 0, 12, false);
  const Vector2 can = Orvo::UI::ScreenPointOf(Battle().TrashCan());
  const HexCoord behind = Grid().Layout()->WorldToHex(Battle().Camera()->ScreenToWorld(can).XY());
  ASSERT_EQ(Board().TryGetTile(behind)->Area, HexArea::Blue);
  ASSERT_TRUE(driver.Run("drag Offers/Farmland to Trash"));
  EXPECT_TRUE(Board().Buildings().empty());
}

TEST_F(BuildingTest, IsBuiltBeforeItWorks) {
  ASSERT_TRUE(
      driver.Run(fmt::format("drag Offers/Farmland to {},{}", PixelsOf({3, -6}).x, PixelsOf({3, -6}).y)));
  BuildingController* farm = Board().TryGetBuildingAt({3, -6});
  ASSERT_TRUE(farm && farm->IsUnderConstruction());
  EXPECT_TRUE(farm->Unit()->Invulnerable);
  // It can't be moved while it is being built.
  driver.Drag(PixelsOf({3, -6}), PixelsOf({1, -5}), 0.2);
  EXPECT_EQ(farm->Coord(), HexCoord(3, -6));
  Play(2);
  EXPECT_FALSE(farm->IsUnderConstruction() || farm->Unit()->Invulnerable);
  EXPECT_EQ(Battle().Gold(), 0);
  Play(4.1);
  EXPECT_EQ(Battle().Gold(), 3);
}

// Upgrades -------------------------------------------------------------------------------------------------

TEST_F(BuildingTest, FollowsItsCastle) {
  BuildingController* castle = Place(Castle, {3, -7});
  BuildingController* farm = Place(Farmland, {1, -6});
  BuildingController* rock = Place(Rock, {2, -3});
  int offers = 0, blue = Grid().CountTilesInArea(HexArea::Blue);
  Board().OnCastleStarChanged.Add(castle, [&](BuildingTeam, int star) { offers = star; });
  BuildingUpgradeInfo info;
  // Only the castle can be upgraded by hand here; the farm gets its stars from it.
  EXPECT_FALSE(Board().TryGetUpgradeInfo(farm, info));
  EXPECT_TRUE(Board().TryGetUpgradeInfo(castle, info));
  EXPECT_EQ(info.Cost, 100);
  Battle().SetGold(99);
  EXPECT_FALSE(Board().TryUpgradeFromPopup(castle));
  Battle().SetGold(100);
  EXPECT_TRUE(Board().TryUpgradeFromPopup(castle));
  EXPECT_EQ(Battle().Gold(), 0);
  // The price is paid and listeners hear of star 2 right away, while the castle and the farm reach
  // it only when the five seconds are over.
  EXPECT_EQ(offers, 2) << "at once";
  EXPECT_EQ(farm->Star(), 1);
  Play(5.1);
  EXPECT_EQ(castle->Star(), 2);
  EXPECT_EQ(farm->Star(), 2);
  EXPECT_EQ(rock->Star(), 1);
  // One more row becomes blue. The rows have 6, 5 and 6 tiles from the bottom, so the next one has
  // 5.
  EXPECT_EQ(Grid().CountTilesInArea(HexArea::Blue), blue + 5);
  // Seven tries with plenty of gold each time, so only the highest star can stop them: 5 for the
  // castle and 3 for the farm.
  for (int star = 3; star <= 9; ++star) {
    Battle().SetGold(1000);
    Board().TryUpgradeFromPopup(castle);
    Play(5.1);
  }
  EXPECT_EQ(castle->Star(), 5);
  EXPECT_EQ(farm->Star(), 3);
  // At the highest star the call fails but still fills in the info, with -1 in place of a price.
  EXPECT_FALSE(Board().TryGetUpgradeInfo(castle, info));
  EXPECT_TRUE(info.IsMax);
  EXPECT_EQ(info.Cost, -1);
}

// Barracks -------------------------------------------------------------------------------------------------

TEST_F(BuildingTest, ACastlePromisesOnlyWhatItsNextStarBrings) {
  BuildingController* castle = Place(Castle, {3, -6});
  for (auto [star, promise] : {std::pair{1, "a star for all your buildings"},
                               {3, "land for barracks"},
                               {4, "the gates crumble"},
                               {5, "as far as it can"}}) {
    // ApplyStar() sets the star without gold or waiting, so each text can be read at once. It
    // speaks of the star that comes next.
    castle->ApplyStar(star);
    EXPECT_NE(BuildingInfo::GetDescription(*castle).find(promise), std::string::npos) << star;
  }
}

TEST_F(BuildingTest, TrainsNoMoreThanItCanHouse) {
  auto* barracks = Place<BuildingMilitaryController>(SwordsmanBarracks, {3, -6});
  // At 8 seconds each there would have been time for five, so it is the room that limits them to
  // three.
  Play(40);
  EXPECT_EQ(barracks->LocalTroopCount(), 3);
  const TD::UnitList& units = TD::TDObjectManager::Instance()->GetUnitsById("Soldier");
  ASSERT_EQ(units.size(), 3u);
  units.front()->Die(nullptr, nullptr, nullptr, nullptr);
  // No time has passed since the death, so the replacement must have been trained already and
  // waiting for room.
  EXPECT_EQ(barracks->LocalTroopCount(), 3) << "the next one stood ready";
  Play(4);
  EXPECT_EQ(barracks->LocalTroopCount(), 3);
  barracks->Unit()->Delete();
  EXPECT_EQ(units.size(), 3u) << "they outlive it";
}

// Resource mines -------------------------------------------------------------------------------------------

TEST_F(BuildingTest, MineBelongsToWhoeverStoodOnItLast) {
  // Neutral land, which neither side starts with.
  const HexCoord place{2, -3};
  auto* mine = Place<BuildingResourceMineController>(ResourceMine, place);
  Play(0.2);
  EXPECT_EQ(Picture(place)->Name, "hex_tile_mine_free");
  TD::Unit* soldier = Send("Soldier", place);
  soldier->Stat().Speed = 0;
  Play(4.3);
  EXPECT_TRUE(mine->IsActive());
  EXPECT_EQ(Battle().Gold(), 6);
  soldier->Delete();
  // The soldier is gone, but the mine stays his side's. Growing the blue land also changes the
  // tiles, and the mine must show its picture on them again.
  Grid().ExpandBlueZoneRows(1);
  Play(0.1);
  EXPECT_EQ(Picture(place)->Name, "hex_tile_mine_taken") << "also on new tiles";
  BuildingController* farm = New(Farmland);
  Board().UpdateDragHighlight(farm, PlaceOf(place));
  EXPECT_EQ(Picture(place)->Name, "hex_tile_invalid");
  Board().ClearDragHighlight();
  // Clearing the highlight has to bring back the mine's own picture, not that of a plain tile.
  EXPECT_EQ(Picture(place)->Name, "hex_tile_mine_taken") << "and once a drag has passed";
  TD::Unit* enemy = Send("Normal1", place);
  enemy->Stat().Speed = 0;
  Play(0.2);
  EXPECT_FALSE(mine->IsActive());
  Play(5);
  // The mine would have paid again within these 5 seconds if it still belonged to blue.
  EXPECT_EQ(Battle().Gold(), 6);
}

// Anything at any time --------------------------------------------------------------------------------------

TEST_F(BuildingTest, NeverStandsTwiceOrNowhere) {
  // A fixed seed makes each run take the same steps, so the step number in a message leads back to
  // the same failure.
  engine::RandomGenerator dice(7);
  // The range is the size of the test window in pixels.
  auto anywhere = [&] { return Vector2(dice.Range(0.0f, 540.0f), dice.Range(0.0f, 960.0f)); };
  auto anyone = [&]() -> BuildingController* {
    const auto& all = Board().Buildings();
    return all.empty() ? nullptr : all[static_cast<size_t>(dice.Range(0, static_cast<int>(all.size())))];
  };
  for (int step = 0; step < 600; ++step) {
    // Refills the board, since buildings are sold and destroyed along the way.
    if (Board().Buildings().size() < 12) {
      BuildingController* built = New(static_cast<BuildingId>(dice.Range(0, 18)));
      const std::vector<HexTile>& tiles = Grid().Grid()->Tiles();
      HexCoord place = tiles[static_cast<size_t>(dice.Range(0, static_cast<int>(tiles.size())))].Coord;
      if (!Board().TryPlaceAtCoord(built, place, true)) {
        // One that found no place has to go, or it would break the rule below that a living
        // building has a tile.
        built->Unit()->Delete();
      } else if (dice.Value() < 0.5f) {
        built->BeginBuild();
      }
    }
    BuildingController* building = anyone();
    // Six times in ten the finger starts on a building, if there is one; otherwise anywhere, which
    // may be empty land or the interface.
    Vector2 from = building && dice.Value() < 0.6f ? PixelsOf(building->Coord()) : anywhere();
    driver.Carry(from, anywhere(), 0.05);
    // Between 0 and 11, and 7 to 11 do nothing, so many drags end undisturbed. The deed falls
    // while the finger is still down and hits the carried building if there is one, which is the
    // hardest moment for it.
    int deed = dice.Range(0, 12);
    building = BuildingTouchDrag::CurrentDraggingBuilding() ? BuildingTouchDrag::CurrentDraggingBuilding()
                                                            : anyone();
    if (deed == 0 && building) building->SetLocked(true);
    if (deed == 1 && building) building->Unit()->Die(nullptr, nullptr, nullptr, nullptr);
    if (deed == 2 && building) building->Sell();
    if (deed == 3) Grid().ExpandBlueZoneRows(dice.Range(-1, 2));
    if (deed == 4) Board().TryUpgradeFromPopup(Board().GetCastle(BuildingTeam::Blue));
    if (deed == 5) Battle().SetPaused(PauseReason::Settings, dice.Value() < 0.5f);
    if (deed == 6 && building) building->UpgradeInstant(dice.Range(0, 4));
    driver.Drop(anywhere());
    // The wait may be close to nothing, so the rules have to hold right after the drop as well as
    // after a while.
    Play(dice.Range(0.0f, 0.4f));
    ASSERT_FALSE(BuildingTouchDrag::IsAnyDragging());
    for (BuildingController* one : Board().Buildings()) {
      ASSERT_TRUE(one->HasCoord() && one->Owner()->IsActiveInHierarchy()) << step;
      // A wide building must be found on both of its tiles, and no other may claim one of them.
      for (HexCoord cell : one->OccupiedCoords()) ASSERT_EQ(Board().TryGetBuildingAt(cell), one) << step;
    }
    for (const HexTile& tile : Grid().Grid()->Tiles()) {
      BuildingController* there = Board().TryGetBuildingAt(tile.Coord);
      // The other way round: a tile may not remember a building that has left the list.
      ASSERT_TRUE(!there || testing::Value(Board().Buildings(), testing::Contains(there))) << step;
      std::string picture = Picture(tile.Coord)->Name;
      // With no drag going on, no tile may keep a picture that belongs to one.
      ASSERT_THAT(picture, testing::Not(testing::AnyOf("hex_tile_valid", "hex_tile_invalid", "hex_tile_near",
                                                       "hex_tile_faded")))
          << step;
    }
    ASSERT_GE(Battle().Gold(), 0);
    for (TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Blue")) {
      // Soldiers are blue units too and give null here. A living blue building without a tile
      // would have been lost during a drag.
      auto* lost = dynamic_cast<BuildingController*>(unit->Controller());
      ASSERT_TRUE(!lost || !unit->IsAlive() || lost->HasCoord()) << lost->ID() << " in step " << step;
    }
  }
  // Otherwise the rules could hold simply because hardly anything was ever placed.
  EXPECT_GT(Board().Buildings().size(), 5u) << "it got something done";
}

}  // namespace Tarnholm
