/*
 * Checks how units and bodies move: whom a chaser follows and where it stops, how movers share a
 * grid of cells, and where a jump ends. The chasing test lets whole frames run, while the other
 * two call the body directly with time steps of their own.
 */
#include "CombatTest.h"
#include "TDFramework/Controllers/Movement.h"
#include "TDFramework/offered/Ways.h"

namespace TD {

class ControllerTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    // A Walker is a Chaser that moves through a navigation agent, and both must pass the same
    // test. The target groups stand in order of preference, Tower before Guest.
    AddTemplates(R"([
      { "name": "Chaser", "template": "Foe", "components": [
          { "type": "Unit", "Id": "Chaser", "UnitGroup": "Chaser", "Controller": "." },
          { "type": "FollowTargetController", "Unit": ".", "AroundRadius": 1,
            "LstSortingTarget": [{ "GroupIds": ["Tower"] }, { "GroupIds": ["Guest", "Nobody"] }] }] },
      { "name": "Walker", "template": "Chaser", "components": [
          { "type": "Unit", "Id": "Walker" }, { "type": "FollowTargetController", "Agent": "." },
          { "type": "NavigationAgent" }] },
      { "name": "Tower", "template": "Hero", "components": [{ "type": "Unit", "Id": "Tower", "UnitGroup": "Tower" }] },
      { "name": "Guest", "template": "Hero", "components": [{ "type": "Unit", "Id": "Guest", "UnitGroup": "Guest" }] },
      { "name": "AvoidGrid", "components": [
          { "type": "AvoidGridSystem", "CellSize": 1, "TransMin": "Min", "TransMax": "Max" }],
        "children": [{ "name": "Min" }, { "name": "Max", "position": [10, 10] }] }
    ])");
  }
};

TEST_F(ControllerTest, ChasesTheNearestOfTheFirstGroupThatHasOne) {
  for (const char* kind : {"Chaser", "Walker"}) {
    Unit* guest = Spawn("Guest", {-3, 0});
    Unit* chaser = Spawn(kind, {0, 0});
    RunFor(1.5);
    EXPECT_THAT(PlaceOf(chaser), IsAt(-1.5, 0, 0.05)) << kind;  // a unit a second
    Unit* tower = Spawn("Tower", {3, 0});
    RunFor(5);
    // The guest is nearer, but the tower's group comes first. The chaser has 3.5 units to go and
    // stops AroundRadius, 1, short of the tower at 3.
    EXPECT_THAT(PlaceOf(chaser), IsAt(2, 0, 0.05)) << kind;
    tower->Delete();
    RunFor(0.3);
    // With the tower gone it turns back towards the guest.
    EXPECT_LT(PlaceOf(chaser).x, 1.9f) << kind;

    // With somebody to strike it stands.
    Weapon* sword = Arm(chaser, "Sword");
    sword->Radar()->Setup({"Blue"});
    // From anywhere on the field the guest is now within reach.
    sword->Data().AttackRange = 50;
    sword->ApplyAttackRange();
    // Gives the radar time to find the guest before the place is noted.
    RunFor(0.6);
    engine::Vector2 place = PlaceOf(chaser);
    RunFor(1);
    EXPECT_THAT(PlaceOf(chaser), IsAt(place.x, place.y, 1e-5)) << kind;
    // The second round needs a field without the first one's units.
    chaser->Delete();
    guest->Delete();
  }
}

TEST_F(ControllerTest, MoversKeepOffEachOthersCells) {
  auto* grid = engine::Clone(engine::Templates::Find<AvoidGridSystem>("AvoidGrid"));
  Frame();
  auto newMover = [&] {
    auto* mover = engine::SceneObject::Create("Mover")->AddComponent<FakeRigibody>();
    mover->SetUseAvoidMoving(true);
    mover->ChangeAvoidGridSystem(grid);
    return mover;
  };
  FakeRigibody *one = newMover(), *other = newMover();
  EXPECT_TRUE(one->Move({1.5f, 1.5f}, 0.02f));
  // Both points lie in the same cell, and a mover is not stopped by the cell it holds itself.
  EXPECT_TRUE(one->Move({1.7f, 1.2f}, 0.02f));
  EXPECT_TRUE(other->Move({0.5f, 1.5f}, 0.02f));
  // The first mover holds this cell, so the move is refused and the place stays as it was.
  EXPECT_FALSE(other->Move({1.1f, 1.5f}, 1));
  EXPECT_THAT(PlaceOf(other), IsAt(0.5, 1.5, 0));
  EXPECT_TRUE(other->Move({1.1f, 1.5f}, 1));  // after two seconds of being blocked it goes through
  // By moving on, it has freed the cell it came from.
  EXPECT_FALSE(grid->IsBlocked(engine::Vector2(0.5f, 1.5f)));
  EXPECT_TRUE(grid->IsBlocked(engine::Vector2(1.5f, 1.5f)));
  one->Owner()->SetActive(false);  // dead units leave no blocked cell behind
  EXPECT_FALSE(grid->IsBlocked(engine::Vector2(1.5f, 1.5f)));
  // The grid begins at (0, 0); beyond its edge there is no cell that could block.
  EXPECT_TRUE(other->Move({-5, -5}, 0.02f));
}

TEST_F(ControllerTest, JumpsLandOnThePoint) {
  auto* body = engine::SceneObject::Create("Jumper")->AddComponent<FakeRigibody>();
  body->Jump({3, 1});
  float highest = 0;
  int frames = 0;
  // The limit of 100 ends the loop even if the body never lands. A jump must take under 60 frames,
  // 1.2 seconds.
  for (; body->IsJumping() && frames < 100; ++frames) {
    body->JumpUpdateDt(0.02f);
    highest = std::max(highest, PlaceOf(body).y);
  }
  EXPECT_LT(frames, 60);
  // A straight line to the target would not rise above 1, so this shows an arc.
  EXPECT_GT(highest, 1.4f);
  EXPECT_THAT(PlaceOf(body), IsAt(3, 1, 0));
}

}  // namespace TD
