/*
 * Times one frame of a simulated fight between two teams, without drawing, for 50 to 800 units,
 * and reports how many heap allocations a frame makes. The replaced global operator new raises a
 * counter that the benchmark reads before and after its loop. Battle resets the process, registers
 * the templates, loads the scene and creates units from those templates by name; then it lets the
 * fight run and fills the pools, so that the timed loop starts in mid-battle. Warm-up and
 * measurement advance the world through the same static Battle::Step.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/app/Application.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"

// Nothing sets this back to zero, and building a Battle raises it too, so a reader must take the
// difference of two readings.
static int64_t allocations = 0;

void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Memory comes from malloc above and so must go back through free. The sized form below is
// replaced too, so that neither kind of delete pairs with another allocator.
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

namespace {

using namespace TD;

// Blue and Red build on Soldier, Staff on Bow. MaxHP of 1e9 against an Attack of 10 keeps the
// number of fighters steady. The layers matter to the constructor: units are on 1 and Ball, the
// only projectile here with a collider, is on 2.
constexpr const char* templates = R"([
  { "name": "Soldier", "components": [
      { "type": "Unit", "Id": "Soldier", "Stat": { "MaxHP": 1e9, "Attack": 10, "CritRate": 0.2, "Speed": 20 } },
      { "type": "CircleCollider", "Radius": 0.4 }, { "type": "UnitCollider", "Unit": "." } ] },
  { "name": "Blue", "template": "Soldier", "layer": 1, "components": [{ "type": "Unit", "Id": "Blue", "TeamId": "Blue" }] },
  { "name": "Red", "template": "Soldier", "layer": 1, "components": [{ "type": "Unit", "Id": "Red", "TeamId": "Red" }] },
  { "name": "Sword", "components": [
      { "type": "Weapon", "Id": "Sword", "Radar": ".", "Data": { "AttackRange": 3,
        "MeleeData": { "DealDamageMoment": 0.2, "DamageData": { "effects": "Impact|Knockback" } } } },
      { "type": "RadarScanner", "LstTargetTeam": ["Red"] } ] },
  { "name": "Bow", "components": [
      { "type": "Weapon", "Id": "Bow", "Radar": ".", "Data": { "WeaponType": "Ranged", "AttackRange": 12, "AttackSpeed": 1.25,
        "RangedData": { "ProjectileId": "Arrow", "ProjectileNumber": 2, "ProjectileShootMultipleType": "MultiTarget",
          "ProjectileData": { "FlyConfigure": { "Type": "Arc", "Speed": 20 },
            "DealCollisionDamage": true, "CollisionDamage": { "effects": "Impact|DOT",
              "DOT": { "Interval": 0.5, "Duration": 1.2, "Stackable": 2 } } } } } },
      { "type": "RadarScanner", "LstTargetTeam": ["Red"] } ] },
  { "name": "Staff", "template": "Bow", "components": [{ "type": "Weapon", "Id": "Staff", "Data": { "RangedData": {
      "ProjectileId": "Ball", "ProjectileData": { "FlyConfigure": { "Type": "Straight", "Speed": 160 },
        "LifeTime": 1 } } } }] },
  { "name": "Arrow", "components": [{ "type": "Projectile", "Id": "Arrow" }] },
  { "name": "Ball", "layer": 2, "components": [
      { "type": "Projectile", "Id": "Ball", "TargetStrategy": "ColliderEnter", "Radar": "." },
      { "type": "RadarCollider2D" }, { "type": "CircleCollider", "Radius": 0.2 } ] },
  { "name": "Number", "components": [
      { "type": "DamageNumber", "Txt": "Text", "LstColors": ["#FFFFFF", "#FFD92E", "#FF9D3D"] }],
    "children": [{ "name": "Text", "components": [{ "type": "TextRenderer" }] }] }
])";

// The manager's container fields name the four child objects at the end; Clones() relies on all
// clones landing under these.
constexpr const char* scene = R"({ "objects": [{ "name": "Battle", "components": [
    { "type": "TemplateResourceManager", "DamageNumber": "template:Number" },
    { "type": "TDObjectManager", "TdResourceManager": ".", "UnitContainer": "Units", "ProjectileContainer": "Shots",
      "WeaponContainer": "Weapons", "DamageNumberContainer": "Numbers" } ],
  "children": [{ "name": "Units" }, { "name": "Shots" }, { "name": "Weapons" }, { "name": "Numbers" }] }] })";

// Two crowds of equal strength that can't die: a quarter strikes, the others shoot arrows and fireballs.
class Battle {
public:
  explicit Battle(int units) {
    engine::ResetProcessState();
    engine::Assets::SetGame("none");
    engine::Random::Seed(1);
    engine::Templates::AddText(templates, "benchmark");
    engine::Scenes::LoadText(scene, "battle");
    // Leaves out pairs within the units' layer and within the balls' layer. Ball against unit
    // stays on, which the ball's ColliderEnter strategy needs.
    engine::Physics::SetLayersCollide(1, 1, false);
    engine::Physics::SetLayersCollide(2, 2, false);
    registry = TDObjectManager::Instance();
    for (int i = 0; i < units; ++i) {
      bool isBlue = i % 2 == 0;
      Unit* unit = registry->CreateUnit(isBlue ? "Blue" : "Red");
      // The field grows with the armies: everyone has about as many enemies in reach.
      float x = engine::Random::Range(0.5f, 6.0f), y = static_cast<float>(i) * 0.1f;
      // Blue gets x from -6 to -0.5 and Red the mirror image. With 0.1 between neighbours in y, 50
      // units reach up to 4.9 and 800 up to 79.9.
      unit->Owner()->SetPosition({isBlue ? -x : x, y});
      // Of each eight units, 0 and 1 get swords, 2 to 5 bows, 6 and 7 staffs. Teams alternate by
      // even and odd, so both get the same mix.
      Weapon* weapon = unit->Equip(i % 8 < 2 ? "Sword" : i % 8 < 6 ? "Bow" : "Staff");
      // The weapon templates aim at Red, which would make Red units target their own team.
      weapon->Radar()->Setup({isBlue ? "Red" : "Blue"});
      unit->Play();
      Step();  // not all in step with each other
    }
    for (int i = 0; i < 60 * 20; ++i) Step();
    // As a game prepares them, for the busiest moments too.
    registry->InitProjectilePool("Arrow", units / 4);
    registry->InitProjectilePool("Ball", units / 4);
    registry->InitDamageNumberPool(units / 2);
  }

  static void Step() {
    engine::Application::Advance(1.0 / 60);
    engine::World::RunDestruction();
  }
  // Everything that was ever cloned.
  int Clones() const {
    // Inactive children count as well, so an object that returns to its pool doesn't lower the
    // sum.
    int clones = 0;
    for (const engine::SceneObject* container : registry->Owner()->Children())
      clones += container->ChildCount();
    return clones;
  }
  int ShotsInTheAir() const {
    int shots = 0;
    for (const engine::SceneObject* shot : registry->ProjectileContainer()->Children())
      shots += shot->IsActive();
    return shots;
  }

  TDObjectManager* registry;
};

// A frame of a battle, without drawing.
void Step(benchmark::State& state) {
  Battle battle(static_cast<int>(state.range(0)));
  int clones = battle.Clones();
  // Read after the Battle is built, which keeps its allocations out of the result.
  int64_t before = allocations, shots = 0, steps = 0;
  for (auto _ : state) {
    Battle::Step();
    ++steps;
  }
  // Taken before the counters are filled in, since adding entries to that map allocates too.
  int64_t made = allocations - before;
  shots = battle.ShotsInTheAir();
  state.counters["shots"] = static_cast<double>(shots);
  state.counters["allocations"] = benchmark::Counter(static_cast<double>(made) / static_cast<double>(steps));
  // Stays 0 if the pools covered the whole run.
  state.counters["newClones"] = battle.Clones() - clones;
  state.SetComplexityN(state.range(0));
}
BENCHMARK(Step)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Arg(800)->Unit(benchmark::kMicrosecond)->Complexity();

}  // namespace
