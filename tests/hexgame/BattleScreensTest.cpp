/*
 * Plays real stages and checks what the battle screen does with cards, taps, popups and pauses.
 * Some tests call the handlers of shop slots and buttons directly, others queue touches that the
 * next frames pick up. The fixture begins a stage and fixes the gold, Carry brings a card from the
 * shop to a hex, and Choice finds the perk popup if it is open. Time passes only through Play and
 * Step, so each wait between an action and its check is part of what is tested. Stage, board and
 * combat are shared by all steps of a test, and a test that needs another stage calls PlayStage
 * again.
 */
#include "RunningBattleTest.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Board/HexTileObject.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIBattleEndPopup.h"
#include "hexgame/UI/UIBuildingPopups.h"
#include "hexgame/UI/UIPerks.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

class BattleScreensTest : public RunningBattleTest {
protected:
  // Gold is set after the stage has begun, so that prices are compared with a known 50, whatever
  // the stage itself gives.
  void SetUp() override {
    RunningBattleTest::SetUp();
    PlayStage(5);
    Battle().SetGold(50);
  }

  static BuildingShopUI& Shop() { return *Stage().Shop(); }
  static BuildingShopSlotUI& Slot(int index) { return *Shop().GetSlot(index); }
  // Pointer events carry screen points, so the hex goes through the board's layout and then the
  // camera. The result holds for the camera as it stands now; after a move or a new stage it must
  // be asked for again.
  static engine::PointerEvent Over(HexCoord coord) {
    engine::Vector2 place = Buildings().GridBehaviour()->Layout()->HexToWorld(coord);
    return {.Position = Battle().Camera()->WorldToScreen(place)};
  }
  // The drag begins over the target already, without a way from the slot to it. The 0.1 s lets
  // some frames see the card there before it is dropped. Nothing is checked here, since a refused
  // drop is as good a result as a purchase; the caller looks at the board.
  void Carry(int slot, HexCoord to) {
    Slot(slot).OnBeginDrag(Over(to));
    Slot(slot).OnDrag(Over(to));
    Play(0.1);
    Slot(slot).OnEndDrag(Over(to));
  }
  // Null when the popup is not known to the manager and also when it is known but inactive, so a
  // test can use the result as "is a choice open".
  static UIRogueliteChoicePopup* Choice() {
    auto* popup = Orvo::UI::UIManager::Instance()->GetPopup("RogueliteChoice");
    bool isOpen = popup && popup->Owner()->IsActiveInHierarchy();
    return isOpen ? dynamic_cast<UIRogueliteChoicePopup*>(popup) : nullptr;
  }
};

TEST_F(BattleScreensTest, AnOfferIsPaidWhereItStandsAndElseComesBack) {
  // A copy, because the slot is emptied by the drag and the offer is compared later.
  const BuildingShopItem offer = Slot(1).Item().value();
  Carry(1, {0, 0});  // the horde's land
  EXPECT_FALSE(Slot(1).Item());
  // Right after the refused drop the slot is still empty; the card needs a moment to come back.
  Play(0.5);
  EXPECT_EQ(Battle().Gold(), 50);
  EXPECT_EQ(Slot(1).Item()->Id, offer.Id);
  EXPECT_EQ(Buildings().TryGetBuildingAt({0, 0}), nullptr);

  // No frame passes between the beginning and the end of this drag. The gold drops to one below
  // the price while the card is in the hand, so the price has to be compared again at the drop.
  Slot(1).OnBeginDrag(Over({3, -6}));
  Battle().SetGold(offer.Cost - 1);  // spent elsewhere in the meantime
  Slot(1).OnEndDrag(Over({3, -6}));
  EXPECT_EQ(Buildings().TryGetBuildingAt({3, -6}), nullptr);
  EXPECT_TRUE(Slot(1).Item());

  // Exactly the price is enough and leaves 0, which makes the other card below unaffordable.
  Battle().SetGold(offer.Cost);
  Carry(1, {3, -6});
  ASSERT_NE(Buildings().TryGetBuildingAt({3, -6}), nullptr);
  EXPECT_EQ(Buildings().TryGetBuildingAt({3, -6})->Id(), offer.Id);
  EXPECT_EQ(Battle().Gold(), 0);
  EXPECT_FALSE(Slot(1).Item());
  Carry(0, {4, -6});  // too expensive now
  EXPECT_EQ(Buildings().TryGetBuildingAt({4, -6}), nullptr);
}

TEST_F(BattleScreensTest, ADraggedBuildingIsUnderTheFingerAndMarksItsNeighboursInTheSameFrame) {
  Battle().SetGold(500);
  // The neighbours are marked for a certain building, so the shop is paid until slot 1 has it. One
  // reroll costs 5, so 50 of them take 250 of the 500 gold at most.
  for (int rerolls = 0; Slot(1).Item()->Id != BuildingId::WindmillBarn && rerolls < 50; ++rerolls) {
    Shop().OnRerollClick();
  }
  Slot(1).OnBeginDrag(Over({3, -6}));
  for (HexCoord coord : {HexCoord(2, -5), HexCoord(4, -6)}) {
    Slot(1).OnDrag(Over(coord));
    // A single frame: a building that glides after the finger or lags one frame behind would miss
    // the 0.01 below. Two tiles are visited so that a building that stays where it first appeared
    // fails too.
    application.Step(1.0 / 60);
    const engine::Vector2 place = Buildings().GridBehaviour()->Layout()->HexToWorld(coord);
    const engine::Vector3 building = BuildingTouchDrag::CurrentDraggingBuilding()->Owner()->Position();
    EXPECT_NEAR(building.x, place.x, 0.01f);
    EXPECT_NEAR(building.y, place.y, 0.01f);
    // The tile one step lower in Q: for (2, -5) that is (1, -5), for (4, -6) it is (3, -6).
    const HexTileObject* neighbour = Buildings().GridRenderer()->TryGetTile({coord.Q - 1, coord.R});
    EXPECT_EQ(neighbour->Renderer()->GetSprite()->Name, "hex_tile_near");
  }
  // Nothing can be built on this hex, so the drag ends without a purchase.
  Slot(1).OnEndDrag(Over({0, 0}));
  Play(0.5);
}

TEST_F(BattleScreensTest, AWatchtowerShowsItsRangeToWhomItReaches) {
  PlayStage(12);
  Battle().SetGold(500);
  std::vector<const TD::Radar*> radars;
  for (const BuildingController* building : Buildings().Buildings()) {
    if (building->Id() == BuildingId::TowerEnemyArrow1)
      radars.push_back(building->Unit()->Weapons().front()->Radar());
  }
  ASSERT_FALSE(radars.empty());
  // Counts pairs of tower and tile by whether the tower reaches the tile. Both keys must turn up
  // in the end, otherwise the comparison in the loop would have seen just one of the two answers.
  std::map<bool, int> tiles;
  Slot(1).OnBeginDrag(Over({3, -6}));
  for (const HexTile& tile : Buildings().GridBehaviour()->Grid()->Tiles()) {
    const HexCoord coord = tile.Coord;
    // Only free hexes on the player's side, where the building could really stand.
    if (tile.Area != HexArea::Blue || Buildings().TryGetBuildingAt(coord)) continue;
    Slot(1).OnDrag(Over(coord));
    application.Step(1.0 / 60);
    const engine::Vector2 place = Buildings().GridBehaviour()->Layout()->HexToWorld(coord);
    for (const TD::Radar* radar : radars) {
      // Measured from the tower to the middle of the tile, the border included. The sign has to
      // agree after one frame, both when it appears and when it goes.
      const bool isReached = (radar->Owner()->Position().XY() - place).Length() <= radar->Range();
      EXPECT_EQ(radar->RadarRenderer()->Owner()->IsActive(), isReached) << coord.ToString();
      ++tiles[isReached];
    }
  }
  EXPECT_EQ(tiles.size(), 2u) << "some are in reach, some aren't";
  Slot(1).OnEndDrag(Over({0, 0}));
  // Checked without another frame: the drop itself has to hide the ranges, even though it was
  // refused.
  for (const TD::Radar* radar : radars) EXPECT_FALSE(radar->RadarRenderer()->Owner()->IsActive());
}

TEST_F(BattleScreensTest, ABuildingTellsAboutItselfHoweverSlowlyItIsTapped) {
  const engine::Vector2 castle = Over(Buildings().GetCastle(BuildingTeam::Blue)->Coord()).Position;
  // A short tap and a long press. In both the card has to wait for the release, because a finger
  // that is still down may become a drag.
  for (const double seconds : {0.1, 2.0}) {
    engine::Input::AddTouch(0, engine::TouchPhase::Began, castle);
    Play(seconds);
    EXPECT_FALSE(Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade")) << "it may be dragged yet";
    engine::Input::AddTouch(0, engine::TouchPhase::Ended, castle);
    Play(0.5);
    ASSERT_TRUE(Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade")) << seconds;
    // The next round expects that no card is visible while the finger is down, so this one has to
    // be gone first.
    Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade")->HideNow();
    Play(0.5);
  }
}

TEST_F(BattleScreensTest, TheShopFillsItselfWhenAllIsSoldAndWhenItIsPaid) {
  Battle().SetGold(500);
  const HexCoord places[] = {{3, -6}, {4, -6}, {5, -6}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(Slot(i).Item());
    Carry(i, places[i]);
    // The third sale empties the shop and refills it at once, so an empty slot can be expected
    // only after the first two.
    if (i < 2) EXPECT_FALSE(Slot(i).Item());
  }
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(Slot(i).Item()) << i;

  // Pays for one reroll and not for two: 7 - 5 = 2, and the second click finds too little and must
  // leave the 2 alone.
  Battle().SetGold(7);
  Shop().OnRerollClick();
  EXPECT_EQ(Battle().Gold(), 2);
  Shop().OnRerollClick();
  EXPECT_EQ(Battle().Gold(), 2);
}

TEST_F(BattleScreensTest, ABarTellsWhoseFightersAreStronger) {
  // Puts a unit straight into the fight, without barracks or gate. Depending on which controller
  // it has, it is prepared as an enemy or as a troop before Play starts it.
  const auto send = [](const char* id, engine::Vector2 place = {}) {
    TD::Unit* unit = Combat().CreateUnit(id);
    unit->Owner()->SetPosition(place);
    if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
    if (auto* troop = unit->GetComponent<TroopController>()) troop->Setup(TroopId::Soldier, 1, {}, {});
    unit->Play();
  };
  const engine::SceneObject* bar = engine::World::Find("Balance/Bar");
  // Below 0.5 the horde is stronger, above it the player. The value is read anew at each call.
  const auto part = [&] { return bar->GetComponent<engine::Slider>()->Value(); };
  send("Soldier");
  Play(0.5);
  EXPECT_FALSE(bar->IsActive()) << "nobody is there to fight";
  send("Normal1");
  Play(0.7);
  ASSERT_TRUE(bar->IsActive());
  const float before = part();
  for (int i = 0; i < 4; ++i) send("Elite1");
  Play(0.7);
  EXPECT_LT(part(), before);
  EXPECT_LT(part(), 0.5f);

  for (int i = 0; i < 40; ++i) send("Cavalry");
  Play(0.7);
  EXPECT_GT(part(), 0.5f);
  // The 40 riders are still there and outnumber these twelve. The bar must turn all the same,
  // because strength counts by where it stands.
  const engine::Vector2 castle = Buildings().GetCastle(BuildingTeam::Blue)->Unit()->GetPosition();
  for (int i = 0; i < 12; ++i) send("Normal1", castle);
  Play(0.7);
  EXPECT_LT(part(), 0.5f) << "they are too far away to save the castle";
}

TEST_F(BattleScreensTest, PaidCardsAreNewOnesOrCostNothing) {
  // The kinds in the three slots in their order, with nullopt for an empty one, so that two looks
  // at the shop can be compared as a whole.
  const auto cards = [] {
    std::vector<std::optional<BuildingId>> ids;
    for (int i = 0; i < 3; ++i) {
      ids.push_back(Slot(i).Item() ? std::optional(Slot(i).Item()->Id) : std::nullopt);
    }
    return ids;
  };
  for (const auto& [stage, hasAlwaysOthers] : {std::pair(1, false), {20, true}}) {
    SCOPED_TRACE(stage);
    PlayStage(stage);
    int isNew = 0;
    std::map<std::optional<BuildingId>, int> offered;
    for (int i = 0; i < 30; ++i) {
      const auto before = cards();
      // Exactly the price of one reroll, set anew each time: afterwards 0 means paid and 5 means
      // not charged.
      Battle().SetGold(5);
      // Read before the click, because the button has to tell beforehand whether paying would
      // bring anything. Afterwards it would speak of the next reroll.
      const auto look = engine::World::Find("Bar/BtnReroll")->GetComponent<Orvo::UI::UIButtonLook>()->Kind;
      Shop().OnRerollClick();
      EXPECT_EQ(Battle().Gold(), cards() == before ? 5 : 0);
      EXPECT_EQ(look == Orvo::UI::UIButtonKind::Disabled, cards() == before);
      if (cards() == before) continue;
      ++isNew;
      for (const auto& id : cards()) ++offered[id];
    }
    EXPECT_GE(isNew, 5);
    // In stage 20 each of the 30 clicks must bring new cards; in stage 1 at least 5 do, but some
    // click must find nothing else to offer.
    EXPECT_EQ(isNew == 30, hasAlwaysOthers);
    // Only cards that a paid reroll brought are counted, three for each. With 30 of them that
    // makes 90 cards, of which this kind may be 8 at most.
    EXPECT_LE(offered[BuildingId::SwordsmanBarracks], 8) << "what was offered counts, bought or not";
  }
}

TEST_F(BattleScreensTest, ANewBuildingIsMarkedUntilThePlayerHasReadAboutItOrBoughtIt) {
  const auto isMarked = [](int slot) { return Slot(slot).Owner()->Find("New")->IsActive(); };
  // The ASSERT leaves only this lambda, not the test, which would go on with whatever card is in
  // slot 2. Slots are checked for being filled before their kind is read.
  const auto findBlacksmith = [] {
    const auto isThere = [] { return Slot(2).Item() && Slot(2).Item()->Id == BuildingId::Blacksmith; };
    for (int i = 0; i < 50 && !isThere(); ++i) Shop().OnRerollClick();
    ASSERT_TRUE(isThere());
  };
  // Each way to lose the mark gets a stage begun afresh, and the mark has to be there again at its
  // start.
  for (bool isRead : {true, false}) {
    PlayStage(4);
    Battle().SetGold(500);
    findBlacksmith();
    ASSERT_TRUE(isMarked(2));
    // Reading another card must not take the mark from this one.
    Slot(1).OnClick();
    EXPECT_TRUE(isMarked(2));
    if (isRead) {
      Slot(2).OnClick();
    } else {
      Carry(2, {4, -6});
      // The purchase emptied the slot, so the same building has to be offered again to see that it
      // comes without the mark.
      findBlacksmith();
    }
    EXPECT_FALSE(isMarked(2));
  }
}

TEST_F(BattleScreensTest, PaidCardsAreOtherKindsThanThoseThatWereJustSold) {
  Battle().SetGold(500);
  for (const HexCoord place : {HexCoord(3, -6), HexCoord(4, -6), HexCoord(5, -6)}) {
    const BuildingId sold = Slot(1).Item()->Id;
    Carry(1, place);
    ASSERT_FALSE(Slot(1).Item());
    Shop().OnRerollClick();
    EXPECT_NE(Slot(1).Item()->Id, sold);
  }
}

TEST_F(BattleScreensTest, WhoKeepsPayingSeesAllThatAPlaceHas) {
  PlayStage(73);
  // With the card that is there at the start and six paid ones, slot 2 has to show seven different
  // kinds in a row. insert gives false in second as soon as one repeats.
  std::set seen{Slot(2).Item()->Id};
  for (int i = 0; i < 6; ++i) {
    Battle().SetGold(5);
    Shop().OnRerollClick();
    EXPECT_TRUE(seen.insert(Slot(2).Item()->Id).second) << engine::EnumName(Slot(2).Item()->Id);
  }
}

TEST_F(BattleScreensTest, ChoicesComeOneAfterTheOtherAndThePauseLastsAsLongAsAnyoneNeedsIt) {
  // Two levels in one moment, and a tower.
  Battle().BuffManager()->AddRogueliteExp(ConfigManager::RogueliteLevel->GetLevel(3)->Exp);
  for (TD::Unit* red : TD::UnitList(Combat().GetUnitsByTeam("Red"))) {
    if (red->ID() == "TowerEnemyArrow1") Kill(*red);
  }
  // Two levels and one tower make three choices. The first opens within a second; each later one
  // must still be absent about a second after the last was taken, and be there four seconds later.
  for (int taken = 1; taken <= 3; ++taken) {
    Play(1);
    if (taken > 1) {
      EXPECT_FALSE(Choice() || Combat().IsPause) << "a while to fight";
      Play(4);
    }
    ASSERT_TRUE(Choice());
    EXPECT_TRUE(Combat().IsPause);
    // Another popup opens and closes on top of the choice. Closing it must not end the pause that
    // the choice still needs.
    ShowPopup(PopupName::BattleSetting, UIBattleSettingPopup::Param{});
    Play(0.5);
    Orvo::UI::UIManager::Instance()->GetPopup("BattleSetting")->Hide(true);
    EXPECT_TRUE(Combat().IsPause);
    // Whoever is quick takes one all the same.
    Choice()->Items()[0]->OnBtnClick();
    Choice()->Items()[1]->OnBtnClick();
    Play(0.1);
    // Stars are summed instead of counting entries, so a perk with two stars counts as two. Each
    // round may add just one, though two cards were clicked.
    int perks = 0;
    for (const auto& [id, perk] : Battle().BuffManager()->AllPerks()) perks += perk.Star;
    EXPECT_EQ(perks, taken);
  }
  Play(1);
  EXPECT_FALSE(Choice());
  EXPECT_FALSE(Combat().IsPause);
}

TEST_F(BattleScreensTest, AChoiceWaitsForWhoIsBuilding) {
  // Both points are taken before the first touch, while nothing is in the hand.
  const engine::Vector2 slot = Orvo::UI::ScreenPointOf(&Slot(0)), tile = Over({3, -6}).Position;
  engine::Input::AddTouch(0, engine::TouchPhase::Began, slot);
  Play(0.1);
  // The choice is queued while the finger rests on the card, before any drag has begun.
  Stage().EnqueueLevelUpRogueliteChoice();
  Play(0.3);
  EXPECT_FALSE(Choice() || Combat().IsPause) << "he reaches for it";
  engine::Input::AddTouch(0, engine::TouchPhase::Moved, tile);
  engine::Input::AddTouch(0, engine::TouchPhase::Ended, tile);
  Play(0.3);
  EXPECT_TRUE(Buildings().TryGetBuildingAt({3, -6}));
  EXPECT_FALSE(Choice() || Combat().IsPause) << "another may follow";
  // The choice is held back for a moment after the building stands: 0.3 s after the release it
  // must be absent, 0.8 s after it must be open.
  Play(0.5);
  EXPECT_TRUE(Choice() && Combat().IsPause);
}

TEST_F(BattleScreensTest, AChoiceWaitsForWhoIsReading) {
  Slot(0).OnClick();
  Play(1);
  Stage().EnqueueLevelUpRogueliteChoice();
  Play(2);
  Orvo::UI::UIPopup* card = Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade");
  ASSERT_TRUE(card);
  EXPECT_FALSE(Choice());
  card->Hide(false);
  Play(1);
  EXPECT_TRUE(Choice() && Combat().IsPause);
}

TEST_F(BattleScreensTest, WhoLacksALittleGoldForHisCastleSeesItComeIn) {
  BuildingController* castle = Buildings().GetCastle(BuildingTeam::Blue);
  BuildingUpgradeInfo next;
  ASSERT_TRUE(Buildings().TryGetCastleUpgradeInfo(BuildingTeam::Blue, next));
  // With half the price the game pauses for the reader, and with the full price too. With 90
  // percent it runs on, so that the missing gold can still come in while the card is open.
  for (const auto& [percent, stops] : {std::pair(50, true), std::pair(90, false), std::pair(100, true)}) {
    SCOPED_TRACE(percent);
    // Multiplied first, because percent / 100 alone would be 0 for 50 and for 90.
    Battle().SetGold(next.Cost * percent / 100);
    ShowPopup(PopupName::BuildingUpgrade, UIBuildingUpgradePopup::Param{.Building = castle});
    Play(0.1);
    EXPECT_EQ(Combat().IsPause, stops);
    Stage().EnqueueLevelUpRogueliteChoice();
    Play(0.5);
    EXPECT_FALSE(Choice()) << "he is reading";
    Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade")->Hide(false);
    Play(2);
    ASSERT_TRUE(Choice());
    Choice()->Items()[0]->OnBtnClick();
    // Lets the choice and its pause pass, so that the next round begins in a running battle.
    Play(5);
  }
}

TEST_F(BattleScreensTest, AChoiceWaitsForWhatThereIsToSee) {
  // The announcement lasts 2.5 s: after 2 s the choice must still wait, after 4 s it must be open.
  Stage().Announce({}, "Horde King!", 2.5f);
  Stage().EnqueueLevelUpRogueliteChoice();
  Play(2);
  EXPECT_FALSE(Choice());
  Play(2);
  ASSERT_TRUE(Choice());
  Choice()->Items()[0]->OnBtnClick();
  Play(5);
  EXPECT_FALSE(Choice());
  for (BuildingController* building : Buildings().Buildings()) {
    // A gate with a tenth of its strength holds the choice back, but not for ever. After 5 s it
    // still waits, after 10 s it opens although the gate stands.
    if (building->Id() == BuildingId::EnemySpawnGate1) building->Unit()->SetHPRatio(0.1f);
  }
  Stage().EnqueueLevelUpRogueliteChoice();
  Play(5);
  EXPECT_FALSE(Choice()) << "the gate falls any moment";
  Play(5);
  EXPECT_TRUE(Choice()) << "it holds";
}

TEST_F(BattleScreensTest, NobodyTakesAPerkThatHeHasNotSeen) {
  // Each touch gets its own frame, and the length of that frame is what the test varies. The
  // card's place is asked for at each tap. Needs an open choice; returns how many perks the player
  // has afterwards.
  auto tap = [this](double frame) {
    const engine::Vector2 perk = Orvo::UI::ScreenPointOf(Choice()->Items()[1].Get());
    engine::Input::AddTouch(0, engine::TouchPhase::Began, perk);
    application.Step(frame);
    engine::Input::AddTouch(0, engine::TouchPhase::Ended, perk);
    application.Step(frame);
    return Battle().BuffManager()->AllPerks().size();
  };
  Stage().EnqueueLevelUpRogueliteChoice();
  // Stops at the first frame in which the choice exists, so the next tap falls right into its
  // opening.
  for (int frames = 0; frames < 10 && !Choice(); ++frames) application.Step(1);
  ASSERT_TRUE(Choice());
  // These frames last a second each, longer than the 0.8 s that are enough below. The tap must not
  // count even so.
  EXPECT_EQ(tap(1), 0u) << "on a slow phone, in the frame in which it opens";
  EXPECT_EQ(tap(0.05), 0u);
  Play(0.8);
  EXPECT_EQ(tap(0.05), 1u);
}

TEST_F(BattleScreensTest, ABuildingFollowsTheQuickestFinger) {
  BuildingController* castle = Buildings().GetCastle(BuildingTeam::Blue);
  engine::Input::AddTouch(0, engine::TouchPhase::Began, Over(castle->Coord()).Position);
  // The whole drag is queued before a single frame runs. Were only the last touch looked at, the
  // castle would stay where it was.
  engine::Input::AddTouch(0, engine::TouchPhase::Moved, Over({3, -6}).Position);
  engine::Input::AddTouch(0, engine::TouchPhase::Ended, Over({3, -6}).Position);
  Play(0.5);
  EXPECT_EQ(castle->Coord(), HexCoord(3, -6));
}

TEST_F(BattleScreensTest, WhoHasEveryPerkFightsOn) {
  // Takes perks one by one until none is left to draw.
  BuffManager& perks = *Battle().BuffManager();
  while (!perks.RandomLstPerk(1).empty()) perks.AddPerk(perks.RandomLstPerk(1)[0]);
  // Both kinds of choice are asked for. With nothing to offer, neither may open or leave the
  // battle paused.
  Stage().EnqueueLevelUpRogueliteChoice();
  Stage().EnqueueTowerRogueliteChoice();
  Play(1);
  EXPECT_FALSE(Choice() || Combat().IsPause);
  EXPECT_FALSE(Stage().IsEnded());
}

TEST_F(BattleScreensTest, TheLastTowerBringsVictoryAndNoChoice) {
  Slot(0).OnClick();
  Play(0.5);
  EXPECT_TRUE(Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade"));
  // The first round kills all of the horde but its towers, the second the towers. So the last blow
  // falls on a tower, which would bring a choice if the battle went on.
  for (bool towers : {false, true}) {
    for (TD::Unit* red : TD::UnitList(Combat().GetUnitsByTeam("Red"))) {
      if ((red->ID() == "TowerEnemyArrow1") == towers) Kill(*red);
    }
  }
  Play(1);
  EXPECT_TRUE(Stage().IsWon());
  EXPECT_FALSE(Choice() || Combat().IsPause);
  EXPECT_FALSE(Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade"));
}

TEST_F(BattleScreensTest, AfterADefeatTheSameStageCanBeTriedAgainAtOnce) {
  Stage().EndStage(false);
  Play(1.5);
  // The popup is used without a check, so it has to be visible after these 1.5 s.
  dynamic_cast<UILosePopup*>(Orvo::UI::UIManager::GetVisiblePopup("BattleLose"))->OnReplayClick();
  Play(3);
  EXPECT_EQ(Battle().CurrentStageId(), 5);
  EXPECT_FALSE(Stage().IsEnded() || Combat().IsPause);
}

TEST_F(BattleScreensTest, ADefeatSpeaksOnlyOfWhatTheStagesHaveBrought) {
  PlayStage(1);
  Stage().EndStage(false);
  Play(1.5);
  // A path of object names in the scene: renaming any of them breaks the lookups below.
  const std::string panel = "BattleLose/Container/Sheet/Panel/";
  EXPECT_EQ(engine::World::Find(panel + "Why")->GetComponent<engine::Label>()->Text(),
            "Have soldiers ready before the horde comes.");
  EXPECT_TRUE(engine::World::Find(panel + "Card/NoCoins")->IsActive()) << "nobody had come yet";
}

TEST_F(BattleScreensTest, TheFirstLessonLeavesOutWhatWasBoughtBefore) {
  PlayStage(1);
  // Bought directly after the stage has begun, without the 2 s that the next test waits. The
  // lesson then has to go on with slot 0 instead of asking for this one.
  Carry(1, {4, -6});
  ASSERT_NE(Buildings().TryGetBuildingAt({4, -6}), nullptr);
  Play(3);
  Carry(0, {3, -5});
  ASSERT_NE(Buildings().TryGetBuildingAt({3, -5}), nullptr);
  Play(3);
  Battle().SetGold(100);
  Carry(2, {4, -5});
  EXPECT_NE(Buildings().TryGetBuildingAt({4, -5}), nullptr);
}

TEST_F(BattleScreensTest, TheFirstLessonAcceptsOnlyWhatItShows) {
  PlayStage(1);
  Play(2);
  // First the right card on a wrong tile, then a wrong card on the right tile. Both are refused.
  Carry(0, {4, -5});
  Carry(1, {3, -5});
  EXPECT_EQ(Buildings().TryGetBuildingAt({4, -5}), nullptr);
  EXPECT_EQ(Buildings().TryGetBuildingAt({3, -5}), nullptr);
  // Gives the refused cards time to return to their slots before one is taken again.
  Play(0.5);
  Carry(0, {3, -5});
  EXPECT_NE(Buildings().TryGetBuildingAt({3, -5}), nullptr);
  Play(2);
  Carry(1, {3, -7});
  EXPECT_NE(Buildings().TryGetBuildingAt({3, -7}), nullptr);
  Play(2);
  Battle().SetGold(100);
  // The tile that was refused at the start is accepted now that the lesson has come to it.
  Carry(2, {4, -5});
  EXPECT_NE(Buildings().TryGetBuildingAt({4, -5}), nullptr);
}

}  // namespace Tarnholm
