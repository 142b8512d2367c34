/*
 * Plays the game with random touches of two fingers and checks after each step that the board
 * still agrees with itself. MoveFinger keeps track of which finger is down and sends touches to
 * places from ChoosePlace. ExpectOrder holds at any moment of a battle, even in the middle of a
 * drag, while ExpectRest needs the fingers lifted and a second to settle. The random numbers come
 * from one seed, so the same settings give the same choices.
 */
#include <cstdlib>

#include "RunningBattleTest.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Board/HexTileObject.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"

namespace Tarnholm {

using engine::TouchPhase;
using engine::Vector2;

// Two fingers tap, drag, hold and let go anywhere and at any moment, while the phone now and then goes to
// sleep. MONKEY_TAPS=100000 plays for longer, MONKEY_SEED=2 another game.
class HastyFingersTest : public RunningBattleTest {
protected:
  static int Setting(const char* name, int usual) {
    const char* text = std::getenv(name);
    // A text that is no number gives 0, which for MONKEY_TAPS means that no step is played.
    return text ? std::atoi(text) : usual;
  }
  template <class T>
  static std::vector<T*> All(bool includeInactive = false) {
    std::vector<T*> all;
    for (const engine::SceneObject* root : engine::World::Roots()) {
      for (T* found : root->GetComponentsInChildren<T>(includeInactive)) all.push_back(found);
    }
    return all;
  }
  template <class List>
  const auto& AnyOf(const List& list) {
    // The upper end of Range is left out, so the index fits, but the list must not be empty. The
    // reference points into the list, so one from a temporary list has to be used within the same
    // expression.
    return list[static_cast<size_t>(random.Range(0, static_cast<int>(list.size())))];
  }
  static Vector2 ScreenOf(HexCoord coord) {
    return Battle().Camera()->WorldToScreen(Buildings().GridBehaviour()->Layout()->HexToWorld(coord));
  }

  Vector2 ChoosePlace() {
    // Of eight equal chances two go to the shop, one each to a button, the trash can and a
    // building, and three to a tile. If there is no building, that chance goes to a tile too.
    switch (random.Range(0, 8)) {
      case 0:
      case 5:
        return Orvo::UI::ScreenPointOf(Stage().Shop()->GetSlot(random.Range(0, 3)));
      case 1:
        return Orvo::UI::ScreenPointOf(AnyOf(All<engine::Button>()));
      case 2:
        return Battle().TrashCan() ? Orvo::UI::ScreenPointOf(Battle().TrashCan()) : Vector2();
      case 3:
        if (!Buildings().Buildings().empty()) return ScreenOf(AnyOf(Buildings().Buildings())->Coord());
        [[fallthrough]];
      default: {
        const std::vector<HexTile>& tiles = Buildings().GridBehaviour()->Grid()->Tiles();
        const int blue = Buildings().GridBehaviour()->CountTilesInArea(HexArea::Blue);  // they come first
        // Two times out of three the tile is a blue one. This relies on the blue tiles standing at
        // the front of the list, so that an index below their count hits one of them.
        return ScreenOf(random.Range(0, 3) > 0 ? tiles[static_cast<size_t>(random.Range(0, blue))].Coord
                                               : AnyOf(tiles).Coord);
      }
    }
  }

  // It touches, then lets go there (a tap) or wanders about and lets go somewhere else.
  void MoveFinger(int finger) {
    Vector2& place = places[finger];
    // A finger that is up can only go down. One that is down moves in two turns out of three and
    // then mostly stays down, so it lifts in 1/3 + 2/3 * 1/3 = 5/9 of its turns. One lift in nine
    // is a cancelled touch.
    if (!isDown[finger]) {
      place = ChoosePlace();
      engine::Input::AddTouch(finger, TouchPhase::Began, place);
      isDown[finger] = true;
      return;
    }
    if (random.Range(0, 3) > 0) {
      place = ChoosePlace();
      engine::Input::AddTouch(finger, TouchPhase::Moved, place);
      if (random.Range(0, 3) > 0) return;
    }
    engine::Input::AddTouch(finger, random.Range(0, 9) == 0 ? TouchPhase::Cancelled : TouchPhase::Ended,
                            place);
    isDown[finger] = false;
  }

  void LiftFingers() {
    for (int finger : {0, 1}) {
      // The exchange clears the mark and tells whether the finger was down, so no touch ends that
      // never began.
      if (std::exchange(isDown[finger], false)) engine::Input::AddTouch(finger, TouchPhase::Ended, {});
    }
  }

  void ExpectOrder() const {
    // The ASSERTs leave only this method. BreakNothing ends its loop through HasFailure.
    ASSERT_GE(Battle().Gold(), 0);
    for (const BuildingController* building : Buildings().Buildings()) {
      ASSERT_TRUE(building->HasCoord());
      for (HexCoord cell : building->OccupiedCoords())
        ASSERT_EQ(Buildings().TryGetBuildingAt(cell), building);
    }
  }

  static bool StandsForAReason() {
    const bool mayStand = Orvo::UI::UIManager::GetVisiblePopup("RogueliteChoice") ||
                          Orvo::UI::UIManager::GetVisiblePopup("BattleReturn") ||
                          Orvo::UI::UIManager::GetVisiblePopup("BattleSetting") ||
                          Orvo::UI::UIManager::GetVisiblePopup("BuildingUpgrade");
    // It works both ways: a battle that stands without one of these popups is as wrong as one that
    // runs behind them.
    return Combat().IsPause == mayStand;
  }

  // Nobody touches anything any more.
  void ExpectRest() {
    EXPECT_FALSE(BuildingTouchDrag::IsAnyDragging());
    EXPECT_FALSE(BuildingTouchDrag::IsAnyTouching());
    for (const BuildingController* building : All<BuildingController>()) {
      // Fallen buildings may be without a place, so only living ones are asked.
      if (building->Unit()->IsAlive()) EXPECT_TRUE(building->HasCoord()) << building->ID() << " is nowhere";
    }
    for (const HexTileObject* tile : Buildings().GridRenderer()->Tiles()) {
      const std::string look(tile->Renderer()->GetSprite()->Name);
      EXPECT_THAT(look, testing::Not(testing::AnyOf("hex_tile_valid", "hex_tile_invalid", "hex_tile_near",
                                                    "hex_tile_faded")));
      EXPECT_EQ(tile->Renderer()->GetColor().a, 1);
    }
    if (!StandsForAReason()) Play(1);  // a popup may just be coming or going
    EXPECT_TRUE(StandsForAReason());
  }

  uint64_t Seed() const override { return static_cast<uint64_t>(Setting("MONKEY_SEED", 7)); }

  // Seed is called while the object is still being built. That works because it reads the
  // environment and no member.
  engine::RandomGenerator random{Seed()};
  bool isDown[2] = {};
  Vector2 places[2];
};

TEST_F(HastyFingersTest, WhatIsCarriedWhenACallComesIsNotBuilt) {
  PlayStage(2);
  HexCoord free;
  for (const HexTile& tile : Buildings().GridBehaviour()->Grid()->Tiles()) {
    if (tile.Area == HexArea::Blue && !Buildings().TryGetBuildingAt(tile.Coord)) free = tile.Coord;
  }
  const size_t before = Buildings().Buildings().size();
  engine::Input::AddTouch(0, TouchPhase::Began, Orvo::UI::ScreenPointOf(Stage().Shop()->GetSlot(0)));
  Play(0.1);
  engine::Input::AddTouch(0, TouchPhase::Moved, ScreenOf(free));
  Play(0.2);
  ASSERT_TRUE(BuildingTouchDrag::IsAnyDragging());
  // The finger is still down over a free blue tile, where letting go could have built something.
  application.Pause();
  application.Resume();
  Play(1);
  EXPECT_FALSE(BuildingTouchDrag::IsAnyDragging());
  EXPECT_EQ(Buildings().Buildings().size(), before);
}

TEST_F(HastyFingersTest, BreakNothing) {
  PlayStage(12);
  for (int step = 0, steps = Setting("MONKEY_TAPS", 3000); step < steps && !HasFailure(); ++step) {
    if (GamePlayManager::Instance() == nullptr || Stage().IsEnded()) {
      // The marks have to be cleared before the next battle, or its first touch there could be a
      // move without a beginning.
      LiftFingers();
      PlayStage(random.Range(2, 100));
    }
    // The comparison is the finger's number: finger 1 gets one turn in four, finger 0 the rest.
    MoveFinger(random.Range(0, 4) == 0);
    if (random.Range(0, 12) == 0) Battle().AddGold(40);
    if (random.Range(0, 150) == 0) {
      application.Pause();
      application.Resume();
      // The pause takes the touches away, so both fingers must begin anew.
      isDown[0] = isDown[1] = false;
    }
    application.Step(random.Range(0.01f, 0.15f));
    if (GamePlayManager::Instance() == nullptr) continue;  // he gave up
    ExpectOrder();
    // The stricter check comes on every hundredth step. The second played before it can end the
    // battle, so that is asked again.
    if (step % 100 != 99) continue;
    LiftFingers();
    Play(1);
    if (GamePlayManager::Instance() && !Stage().IsEnded()) ExpectRest();
    if (HasFailure()) ADD_FAILURE() << "after " << step << " steps";
  }
}

}  // namespace Tarnholm
