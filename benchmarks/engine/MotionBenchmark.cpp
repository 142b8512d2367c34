/*
 * Times three kinds of motion work: posing one animated rig, updating contacts in a moving crowd,
 * and switching colliders on and off as a pool does. Each resets the process first and prepares
 * its objects before the timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Random.h"
#include "engine/graphics/Rig.h"
#include "engine/inner/RigData.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

void PoseOneWizard(benchmark::State& state) {
  ResetProcessState();
  const Rig* rig = Rig::FindAsset("wizard");
  RigPlayer player;
  player.SetRig(rig);
  player.Play("move", true);
  for (auto _ : state) {
    player.Advance(1.0f / 60);
    // Asks for a bone after each advance and keeps the result alive, so the compiler can't drop
    // the work.
    benchmark::DoNotOptimize(player.BonePosition("orb"));
  }
}
BENCHMARK(PoseOneWizard);

// A crowd of moving shapes, some of which touch.
void Contacts(benchmark::State& state) {
  ResetProcessState();
  RandomGenerator random(1);
  std::vector<CircleCollider*> all;
  for (int i = 0; i < state.range(0); ++i) {
    all.push_back(SceneObject::Create("Unit")->AddComponent<CircleCollider>());
    all.back()->Owner()->SetPosition({random.Range(-20.0f, 20.0f), random.Range(-20.0f, 20.0f)});
  }
  for (auto _ : state) {
    for (CircleCollider* collider : all) {
      Vector3 place = collider->Owner()->LocalPosition();
      // All rise by the same 0.01, so only the random sideways step changes how they lie to each
      // other.
      collider->Owner()->SetLocalPosition(place + Vector3{random.Range(-0.02f, 0.02f), 0.01f});
    }
    Physics::UpdateContacts();
  }
  ResetProcessState();
}
BENCHMARK(Contacts)->Arg(100)->Arg(400)->Unit(benchmark::kMicrosecond);

// What a pool does to fill itself: everything is switched on and off again at one place.
void PreWarm(benchmark::State& state) {
  ResetProcessState();
  std::vector<SceneObject*> all;
  for (int i = 0; i < state.range(0); ++i) {
    all.push_back(SceneObject::Create("Unit"));
    // Switched off before the collider is added, so that the loop's first pass starts from the
    // same state as later ones.
    all.back()->SetActive(false);
    all.back()->AddComponent<CircleCollider>();
  }
  for (auto _ : state) {
    for (SceneObject* object : all) {
      object->SetActive(true);
      object->SetActive(false);
    }
    Physics::UpdateContacts();
  }
  ResetProcessState();
}
BENCHMARK(PreWarm)->Arg(100)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
