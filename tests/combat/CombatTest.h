/*
 * Gives battle tests a freshly reset engine, a few templates and a scene with one battle manager,
 * and lets them drive time by hand. A derived fixture calls this SetUp() first and then adds its
 * own templates, which may build on the ones here. Tests bring in fighters with Spawn() and Arm(),
 * and cause damage directly with Hit() or by letting frames pass. TearDown() compares the errors
 * logged meanwhile with those the test announced.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Coroutine.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace TD {

// A battle without pictures, whose frames a test runs itself.
//
// There are fighters of two teams without weapons, "Hero" (Blue) and "Foe" (Red): 100 hit points, attack 10,
// no critical hits. Other templates are added by the tests, often built from these and from the weapons
// "Sword" and "Bow" with its "Arrow". A "Ball" hits what it touches, a "Boom" all around it.
class CombatTest : public testing::Test {
protected:
  void SetUp() override {
    // Comes before the rest, since the game, the seed, the log listener and the templates are all
    // set for the whole process.
    engine::ResetProcessState();
    engine::Assets::SetGame("none");  // no templates but these
    // With a fixed seed, chances fall the same way in each run.
    engine::Random::Seed(1);
    // Listening starts before the templates are loaded, so that errors in them count as well.
    engine::Log::Listen([this](engine::LogLevel level, std::string_view text) {
      if (level >= engine::LogLevel::Error) errors.emplace_back(text);
    });
    // Hero and Foe name just what differs from Combatant. Both weapons look for Red, so a test
    // that arms a Foe has to call Setup() on the radar.
    AddTemplates(R"([
      { "name": "Combatant", "components": [
          { "type": "Unit", "UnitGroup": "Fighter", "Stat": { "MaxHP": 100, "Attack": 10, "Speed": 20 } },
          { "type": "CircleCollider", "Radius": 0.4 }, { "type": "UnitCollider", "Unit": "." } ] },
      { "name": "Hero", "template": "Combatant", "components": [{ "type": "Unit", "Id": "Hero", "TeamId": "Blue" }] },
      { "name": "Foe", "template": "Combatant", "components": [{ "type": "Unit", "Id": "Foe", "TeamId": "Red" }] },
      { "name": "Sword", "components": [
          { "type": "Weapon", "Id": "Sword", "Radar": ".", "Data": { "WeaponType": "Melee", "AttackRange": 1.5,
            "MeleeData": { "DealDamageMoment": 0.2, "DamageData": { "effects": "Impact" } } } },
          { "type": "RadarScanner", "LstTargetTeam": ["Red"] } ] },
      { "name": "Bow", "components": [
          { "type": "Weapon", "Id": "Bow", "Radar": ".", "Data": { "WeaponType": "Ranged", "AttackRange": 10,
            "RangedData": { "ProjectileId": "Arrow", "ProjectileShootMultipleType": "MultiTarget",
              "ProjectileData": { "FlyConfigure": { "StopAtTarget": true },
                "DealCollisionDamage": true, "CollisionDamage": { "effects": "Impact" } } } } },
          { "type": "RadarScanner", "LstTargetTeam": ["Red"] } ] },
      { "name": "Arrow", "components": [{ "type": "Projectile", "Id": "Arrow" }] },
      { "name": "Ball", "components": [
          { "type": "Projectile", "Id": "Ball", "TargetStrategy": "ColliderEnter", "Radar": "." },
          { "type": "RadarCollider2D" }, { "type": "CircleCollider", "Radius": 0.2 } ] },
      { "name": "Boom", "components": [
          { "type": "Explosion", "Id": "Boom", "Radar": "." }, { "type": "RadarScanner", "TimeScan": 0 } ] }
    ])");
    // The manager names its containers after the children below, so the two must agree. Shots and
    // explosions share one container, and so do both kinds of effects.
    ASSERT_TRUE(engine::Scenes::LoadText(R"({ "objects": [
      { "name": "Battle", "components": [
          { "type": "TemplateResourceManager" },
          { "type": "TDObjectManager", "TdResourceManager": ".", "UnitContainer": "Units",
            "ProjectileContainer": "Shots", "ExplosionContainer": "Shots", "UnitEffectContainer": "Effects",
            "VisualEffectContainer": "Effects", "WeaponContainer": "Weapons", "UiEffectContainer": "Signs" } ],
        "children": [{ "name": "Units" }, { "name": "Shots" }, { "name": "Effects" }, { "name": "Weapons" },
                      { "name": "Signs" }] }
    ] })",
                                         "battle"));
    battle = TDObjectManager::Instance();
    ASSERT_TRUE(battle);
    // One frame of no length lets the new scene run once before the test begins, without moving
    // time on.
    Frame(0);
  }
  void TearDown() override {
    // Number, text and order must match. A test that provokes errors lists them in expectedErrors.
    EXPECT_THAT(errors, testing::ElementsAreArray(expectedErrors));
    // The listener points to this fixture, which is about to go.
    engine::Log::Listen(nullptr);
    engine::ResetProcessState();
  }

  // The assertion leaves just this function: a failure is recorded, and the caller runs on.
  static void AddTemplates(std::string_view json) { ASSERT_TRUE(engine::Templates::AddText(json, "test")); }

  static void Frame(double seconds = 0.02) {
    engine::Application::Advance(seconds);
    // Destroyed objects are cleared away here, so they are gone when the frame returns.
    engine::World::RunDestruction();
  }
  static void RunFor(double seconds, double frame = 0.02) {
    // Adding 0.5 rounds to the nearest whole number of frames: a quotient of 14.999 gives 15 and
    // not 14. Less than half a frame runs none.
    for (int i = 0; i < static_cast<int>(seconds / frame + 0.5); ++i) Frame(frame);
  }

  Unit* Spawn(TextId id, engine::Vector2 position) {
    Unit* unit = battle->CreateUnit(id);
    EXPECT_TRUE(unit) << id.Text();
    unit->Owner()->SetPosition(position);
    // The place is set first, so that the unit starts to play where it belongs.
    unit->Play();
    return unit;
  }
  Weapon* Arm(Unit* unit, TextId id) {
    Weapon* weapon = unit->Equip(id);
    EXPECT_TRUE(weapon) << id.Text();
    return weapon;
  }
  // Strikes at once, without a swing or a flight. The weapon adds its bonuses and hears of the hit
  // through its events.
  static void Hit(Unit* target, Unit* source, const DealDamageData& data, Weapon* weapon = nullptr) {
    target->TakeDamage(data.GetDealDamageRuntime(source, weapon, nullptr, nullptr));
  }
  static engine::Vector2 PlaceOf(const engine::Component* component) {
    return component->Owner()->Position().XY();
  }

  TDObjectManager* battle = nullptr;
  std::vector<std::string> errors, expectedErrors;
};

}  // namespace TD

namespace engine {
// It stands in the namespace of Vector2 because GoogleTest finds it through the argument's type;
// failures then show readable positions.
inline void PrintTo(const Vector2& v, std::ostream* out) {
  *out << "(" << v.x << ", " << v.y << ")";
}
}  // namespace engine

// Each axis is compared by itself, so the tolerance is a square: with 0.1, being off by 0.09 on
// both axes still passes. A tolerance of 0 asks for the exact float.
MATCHER_P3(IsAt, x, y, tolerance, "") {
  return std::abs(arg.x - static_cast<float>(x)) <= tolerance &&
         std::abs(arg.y - static_cast<float>(y)) <= tolerance;
}
