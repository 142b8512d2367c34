/*
 * Flies single projectiles through a simulated battle and checks where they go, whom they hurt and
 * what is left once they end. The fixture gives a hero a paused bow and keeps one shared
 * ProjectileData. A typical test edits that data, calls Shoot, lets simulated time pass with
 * RunFor, and then reads places, lost health or object counts. Units, weapons and projectiles come
 * out of pools, so several tests use one object twice to see that its former life leaves no trace.
 */
#include "CombatTest.h"
#include "TDFramework/Damage/Explosion.h"

namespace TD {

using engine::Vector2;
using testing::ElementsAre;

class ProjectileTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    hero = Spawn("Hero", {0, 0});
    bow = Arm(hero, "Bow");
    // A paused bow fires nothing by itself, so the only shots in the air are those a test makes
    // with Shoot.
    bow->Pause = true;
    data = std::make_shared<ProjectileData>();
    data->FlyConfigure.StopAtTarget = true;
    data->DealCollisionDamage = true;
    data->CollisionDamage.effects = DealDamageDataFlags::Impact;
    // Longer than any run in these tests, so age ends a shot only where a test shortens this.
    data->LifeTime = 20;
  }
  // Takes the place of the bow's own attack. The shot starts at the hero and heads for "to"; "at"
  // is the unit it is meant for, which may stand elsewhere or be null. It reads hero, bow and data
  // at the moment of the call, so a test must set them beforehand.
  Projectile* Shoot(TextId id, Vector2 to, Unit* at = nullptr) {
    FlyTargetParam param;
    param.Target = at;
    param.StartPos = PlaceOf(hero);
    param.TargetPos = to;
    param.Direction = (to - param.StartPos).Normalized();
    Projectile* shot = battle->CreateProjectile(id);
    shot->Setup(data, param, hero, bow);
    return shot;
  }
  // Counted from the maximum, so a unit that comes back from the pool with full health reads 0
  // again.
  static double LostBy(Unit* unit) { return unit->GetMaxHP() - unit->GetRemainHp(); }

  Unit* hero;
  Weapon* bow;
  std::shared_ptr<ProjectileData> data;
};

// Each row: where a flight of that kind is after so many seconds.
TEST_F(ProjectileTest, EachKindOfFlightTakesItsOwnWay) {
  struct Case {
    const char* name;
    FlyConfigure fly;
    double seconds;
    Vector2 place;
  };
  using enum ProjectileFlyType;
  // A straight shot covers Speed / 20 units a second: 200 for 0.2 seconds gives 2. Homing takes
  // Speed as it is, so 5 for 0.4 seconds gives 2 as well. An arc at 20 needs one second for these
  // 4 units, with its peak of 3 at half time; a slow phase of 0.5 holds it there from 0.5 to 1.0
  // and delays the landing to 1.5. The long arc needs 4 seconds, so after 6 it has gone on for 2
  // more at one unit a second. The boomerang with an extra 2 turns at 4 + 2 = 6.
  const Case cases[] = {
      {"straight, 10 units a second", {.Type = Straight, .Speed = 200}, 0.2, {2, 0}},
      {"straight goes on", {.Type = Straight, .Speed = 200}, 1, {10, 0}},
      {"straight stops", {.Type = Straight, .StopAtTarget = true, .Speed = 200}, 1, {4, 0}},
      {"arc, half way up", {.Type = Arc, .Speed = 20}, 0.5, {2, 3}},
      {"arc, landed after a second", {.Type = Arc, .Speed = 20}, 1.02, {4, 0}},
      {"arc, hanging at its peak", {.Type = Arc, .Speed = 20, .ArcSlowDuration = 0.5f}, 0.9, {2, 3}},
      {"arc, landed later", {.Type = Arc, .Speed = 20, .ArcSlowDuration = 0.5f}, 1.52, {4, 0}},
      {"homing counts unscaled", {.Type = Homing, .Speed = 5}, 0.4, {2, 0}},
      {"homing never passes its target", {.Type = Homing, .Speed = 400}, 0.1, {4, 0}},
      {"following arc rises", {.Type = ArcFollowTarget, .Speed = 20}, 0.5, {2, 3}},
      {"following arc dives straight", {.Type = ArcFollowTarget, .Speed = 20}, 0.76, {3, 1.5f}},
      {"idle", {.Type = Idle}, 3, {0, 0}},
      {"boomerang, beyond", {.Type = Boomerang, .Speed = 200, .BoomerangExtraDistance = 2}, 0.6, {6, 0}},
      {"boomerang, waiting", {.Type = Boomerang, .Speed = 200, .BoomerangWaitAtPeak = 1}, 1.3, {4, 0}},
      {"boomerang, on its way back", {.Type = Boomerang, .Speed = 200}, 0.6, {2, 0}},
      {"boomerang, home", {.Type = Boomerang, .Speed = 200}, 2, {0, 0}},
      {"long arc, then straight", {.Type = ArcThenStraight, .Speed = 20}, 4, {4, 0}},
      {"straight after its arc",
       {.Type = ArcThenStraight, .Speed = 20, .ArcContinueDirect = {0, -2}},
       6,
       {4, -2}},
  };
  Unit* foe = Spawn("Foe", {4, 0});
  // The same foe serves every row, so the shots that reach it must not wear it down.
  foe->Invulnerable = true;
  // A shot that blew up on arrival would be gone before its place could be read.
  data->ExploseWhenFlyComplete = false;
  for (const Case& c : cases) {
    data->FlyConfigure = c.fly;
    Projectile* shot = Shoot("Arrow", {4, 0}, foe);
    RunFor(c.seconds);
    EXPECT_THAT(PlaceOf(shot), IsAt(c.place.x, c.place.y, 0.07f)) << c.name;
    // Giving it back lets the next row fly a used projectile, which must not carry over anything
    // from the row before.
    battle->ReturnProjectile(shot);
  }
}

// However the seconds are cut into frames, a shot is in the same place.
TEST_F(ProjectileTest, FrameTimesDontMatterToAFlight) {
  using enum ProjectileFlyType;
  data->ExploseWhenFlyComplete = false;
  for (ProjectileFlyType type : {Straight, Arc, ArcThenStraight, Idle}) {
    data->FlyConfigure = {.Type = type, .Speed = 30, .ArcSlowDuration = 0.2f, .ArcSlowPercentSpeed = 0.3f};
    std::vector<Vector2> places;
    // The same 0.6 seconds are cut into 120, 30 and 6 frames. The slow phase at the peak makes
    // this harder for the arcs, since a frame of 0.1 can begin at one pace and end at another. The
    // finest cut, places[0], is the yardstick for the others.
    for (double frame : {0.005, 0.02, 0.1}) {
      Projectile* shot = Shoot("Arrow", {3, 1});
      RunFor(0.6, frame);
      places.push_back(PlaceOf(shot));
      battle->ReturnProjectile(shot);
    }
    for (Vector2 place : places)
      EXPECT_THAT(place, IsAt(places[0].x, places[0].y, 1e-4)) << engine::EnumName(type);
  }
}

TEST_F(ProjectileTest, ArcsKeepInsideBounds) {
  for (bool stops : {true, false}) {
    engine::SceneObject* ball = engine::SceneObject::Create("Ball");
    std::unique_ptr<ProjectileFly> fly = ProjectileFly::Create(ProjectileFlyType::Arc, ball);
    bool isComplete = false;
    fly->OnComplete = {engine::Always, [&] { isComplete = true; }};
    // The bounds start at -1 and are 3 high, so their top is at 2, below the peak of the arc. Both
    // settings hold the ball at exactly 2; they differ in whether touching the edge also completes
    // the flight.
    fly->SetBounds({-1, -1, 11, 3}, stops);
    FlyTargetParam param;
    param.TargetPos = {8, 0};
    fly->Start({.Type = ProjectileFlyType::Arc, .Speed = 20}, param);
    // 25 steps of 0.02 make half a second, about when an arc at this speed is at its peak.
    for (int i = 0; i < 25; ++i) fly->UpdateDt(0.02f);
    EXPECT_EQ(isComplete, stops);
    EXPECT_EQ(ball->Position().y, 2);
    engine::Destroy(ball);
    engine::World::RunDestruction();
  }
}

TEST_F(ProjectileTest, HitsItsTargetAtTheEndUnlessThatIsDead) {
  Unit* foe = Spawn("Foe", {4, 0});
  Shoot("Arrow", {4, 0}, foe);
  // Four units take about 0.4 seconds, so the two checks lie just before and just after the hit,
  // at 0.36 and 0.44.
  RunFor(0.36);
  EXPECT_EQ(LostBy(foe), 0);
  RunFor(0.08);
  EXPECT_EQ(LostBy(foe), 10);
  // The hero and the foe: weapons are not counted, and the arrow is already back in its pool.
  EXPECT_EQ(battle->ObjectCount(), 2);

  data->CreateExplosion = true;
  data->ExplosionId = "Boom";
  Shoot("Arrow", {4, 0}, foe);
  // The target vanishes while the arrow is under way, so there is nobody left to hit on arrival.
  foe->Delete();
  RunFor(0.46);
  EXPECT_EQ(battle->ObjectCount(), 2);  // the hero, and the explosion all the same
}

// The pool hands the same unit out again while shots at its last life are still in the air.
TEST_F(ProjectileTest, SparesTheNextLifeOfItsTarget) {
  Unit* foe = Spawn("Foe", {4, 0});
  data->CollisionDamage.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::Stun;
  // Outlasts the second that follows, so a stun that reached the wrong life would still be there
  // to see.
  data->CollisionDamage.Stun.Duration = 5;
  // The flight takes about 0.4 seconds. After 0.1 the unit is reborn with the arrow still in the
  // air; after 1.0 the arrow has arrived while the unit lay in its pool.
  for (double delay : {0.1, 1.0}) {
    Shoot("Arrow", {4, 0}, foe);
    Frame();
    foe->Delete();
    RunFor(delay);
    ASSERT_EQ(Spawn("Foe", {-4, 0}), foe);
    RunFor(1);
    EXPECT_EQ(LostBy(foe), 0) << delay;
    EXPECT_TRUE(foe->Stuns().empty()) << delay;
  }
  // Nor does a shot that follows its target swing round to it.
  foe->Owner()->SetPosition({4, 0});
  // This flight would rise to (2, 3) at 0.5 seconds with its target at (4, 0). The unit is reborn
  // at (-4, 0) after 0.3, and the shot must still reach that same peak.
  data->FlyConfigure = {.Type = ProjectileFlyType::ArcFollowTarget, .Speed = 20};
  Projectile* shot = Shoot("Arrow", {4, 0}, foe);
  RunFor(0.3);
  foe->Delete();
  ASSERT_EQ(Spawn("Foe", {-4, 0}), foe);
  RunFor(0.2);
  EXPECT_THAT(PlaceOf(shot), IsAt(2, 3, 0.07f));
}

TEST_F(ProjectileTest, PenetrationCountsWhomItTouches) {
  std::vector<Unit*> foes;
  for (int i = 0; i < 4; ++i) foes.push_back(Spawn("Foe", {2.0f + static_cast<float>(i), 0}));
  auto hurt = [&] {
    return std::count_if(foes.begin(), foes.end(), [](Unit* foe) { return LostBy(foe) > 0; });
  };
  // 5 units a second, so the 8 units take 1.6 seconds and end within each run of 2.
  data->FlyConfigure.Speed = 100;
  data->Penetration = 2;
  Shoot("Ball", {8, 0});
  RunFor(2);
  EXPECT_EQ(hurt(), 2);
  // Zero means no limit. The shot goes through the two foes already hurt and reaches the other two
  // as well.
  data->Penetration = 0;
  Shoot("Ball", {8, 0});
  RunFor(2);
  EXPECT_EQ(hurt(), 4);
  // Used again right where it ended, it meets the same unit anew.
  Unit* last = foes.back();
  last->ResetHP();
  // The ball is put straight onto the foe at x = 5, where the round before ended. A touch
  // remembered from that round would count as old and do no harm; instead the loss grows to 10, 20
  // and 30.
  for (int i = 1; i <= 3; ++i) {
    data->Penetration = 1;
    Projectile* shot = Shoot("Ball", {8, 0});
    shot->Owner()->SetPosition({5, 0});
    RunFor(0.1);
    EXPECT_EQ(LostBy(last), 10 * i);
  }
}

TEST_F(ProjectileTest, BouncesFromOneToTheNext) {
  Unit* near = Spawn("Foe", {4, 0});
  Unit* next = Spawn("Foe", {5, 0});
  Unit* last = Spawn("Foe", {5, 1});
  Unit* far = Spawn("Foe", {5, 6});
  data->Bounce.Enable = true;
  data->Bounce.MaxBounceCount = 5;
  // The first hop is 1 unit long and so is the second, but the far foe is 5 away from the last one
  // and stays out of reach. The chain ends there after two of its five bounces: it does not return
  // to the near foe, though that one is within range.
  data->Bounce.SearchRange = 2;
  data->Bounce.DamageMultiplierPerBounce = 0.5f;
  data->CreateExplosion = true;
  data->ExplosionId = "Boom";
  Shoot("Arrow", {4, 0}, near);
  RunFor(0.9);
  EXPECT_EQ(LostBy(near), 10);
  EXPECT_EQ(LostBy(next), 5);
  EXPECT_EQ(LostBy(last), 2.5);
  EXPECT_EQ(LostBy(far), 0);
  EXPECT_EQ(battle->ObjectCount(), 5 + 3);  // an explosion for each hit, none at the end
}

TEST_F(ProjectileTest, ExplosionsHitWhomTheShotsWeaponTargets) {
  // The bomb's scanner names no teams of its own, so whom the explosion may hurt has to come from
  // the bow.
  AddTemplates(R"({ "name": "Bomb", "components": [
      { "type": "Projectile", "Id": "Bomb", "Radar": "." }, { "type": "RadarScanner", "TimeScan": 0 } ] })");
  Unit* friendly = Spawn("Hero", {4, 0});
  std::vector<Unit*> foes;
  for (int i = 0; i < 5; ++i) foes.push_back(Spawn("Foe", {4, 0.2f * static_cast<float>(i)}));
  Unit* far = Spawn("Foe", {4, 3});
  data->DealCollisionDamage = false;
  data->CreateExplosion = true;
  data->ExplosionId = "Boom";
  // Centred on (4, 0), this takes in the five foes, the last of them 0.8 away, and leaves out the
  // one at a distance of 3.
  data->Explosion.Range = 2;
  data->Explosion.DealCollisionDamage = true;
  data->Explosion.CollisionDamage.effects = DealDamageDataFlags::Impact;
  data->Explosion.Penetration = 2;
  data->Explosion.StayInterval = 0.3f;
  data->Explosion.StayDamage.effects = DealDamageDataFlags::Impact;
  // One pulse does 10 * (1 - 0.9) = 1. Penetration limits the first blow to two foes but not the
  // pulses: three of them bring the second foe to 13 and the fifth, spared at first, to 3.
  data->Explosion.StayDamage.Impact.AttackAddPercent = -0.9f;
  Shoot("Bomb", {4, 0});
  RunFor(0.46);
  EXPECT_EQ(LostBy(foes[0]), 10);
  EXPECT_EQ(LostBy(foes[1]), 10);
  EXPECT_EQ(LostBy(foes[2]), 0);
  RunFor(2);
  EXPECT_NEAR(LostBy(foes[1]), 13, 1e-4);
  EXPECT_NEAR(LostBy(foes[4]), 3, 1e-4);
  EXPECT_EQ(LostBy(friendly) + LostBy(far), 0);
}

TEST_F(ProjectileTest, ABoomerangGivesItsWeaponBackHoweverItEnds) {
  // DisableSpawner hides the bow while the boomerang is away. The checks below end the flight in
  // turn by coming home, by running out of life and by being given back early.
  data->FlyConfigure = {.Type = ProjectileFlyType::Boomerang, .DisableSpawner = true};
  data->Penetration = 0;
  Shoot("Arrow", {4, 0});
  EXPECT_FALSE(bow->Owner()->IsActive());
  RunFor(1);
  EXPECT_TRUE(bow->Owner()->IsActive());

  // Runs out before the turning point, which takes about 0.4 seconds to reach.
  data->LifeTime = 0.3f;
  Shoot("Arrow", {4, 0});
  RunFor(0.4);
  EXPECT_TRUE(bow->Owner()->IsActive());

  Projectile* shot = Shoot("Arrow", {4, 0});
  battle->ReturnProjectile(shot);
  EXPECT_TRUE(bow->Owner()->IsActive());

  Shoot("Arrow", {4, 0});
  hero->RemoveAllWeapon();  // it lies in its pool, and stays there
  RunFor(1);
  EXPECT_FALSE(bow->Owner()->IsActive());
}

TEST_F(ProjectileTest, ABeamFollowsItsWeaponsFirstTarget) {
  data->FlyConfigure.Type = ProjectileFlyType::HitScan;
  data->DealCollisionDamage = false;
  data->StayInterval = 0.2f;
  data->StayDamage.effects = DealDamageDataFlags::Impact;
  Unit* foe = Spawn("Foe", {0, 4});
  // The target stands straight up while the shot is sent to the right, so a rotation of 90 can
  // only come from the radar's list. Half a second holds two pulses of 0.2, which makes 20 damage.
  bow->Radar()->Scan();
  Projectile* beam = Shoot("Arrow", {4, 0}, foe);
  RunFor(0.5);
  EXPECT_NEAR(beam->Owner()->Rotation(), 90, 0.01f);
  EXPECT_EQ(LostBy(foe), 20);
  // In the hands of another weapon it follows that one.
  battle->ReturnProjectile(beam);
  Unit* other = Spawn("Hero", {3, 4});
  // Armed before the first bow is given up; otherwise the pool could hand out that same bow again.
  // Shoot reads the fixture's fields, so hero and bow are switched before the next shot.
  Weapon* second = Arm(other, "Bow");
  second->Pause = true;
  second->Radar()->Scan();
  hero->RemoveAllWeapon();
  bow = second;
  hero = other;
  ASSERT_EQ(Shoot("Arrow", {4, 0}, foe), beam);
  // From (3, 4) the foe at (0, 4) lies exactly to the left, hence 180.
  RunFor(0.1);
  EXPECT_NEAR(beam->Owner()->Rotation(), 180, 0.01f);
}

TEST_F(ProjectileTest, WaitsBeforeItGoesBack) {
  AddTemplates(
      R"({ "name": "Slow", "components": [{ "type": "Projectile", "Id": "Slow", "DestroyDelay": 0.5 }] })");
  Projectile* shot = Shoot("Slow", {1, 0});
  // One unit takes 0.1 seconds, and the delay of 0.5 then keeps the object until 0.6. The checks
  // at 0.3 and 0.7 fall on either side of that.
  RunFor(0.3);
  EXPECT_FALSE(shot->IsRunning());
  EXPECT_TRUE(shot->Owner()->IsActive());
  RunFor(0.4);
  EXPECT_FALSE(shot->Owner()->IsActive());
}

}  // namespace TD
