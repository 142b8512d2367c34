/*
 * Times the tween system under two loads: many endless tweens beside waiting coroutines, and one
 * short sequence that is killed and built anew in each pass. Both drive the updates by hand
 * instead of running a whole application frame.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "engine/time/Routine.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

class Waiter : public Component {
  COMPONENT(Waiter)
public:
  void Begin() { StartRoutine(WaitLong()); }

private:
  // At 1/60 s a frame this wait lasts 60 million frames.
  Routine WaitLong() { co_await Seconds(1e6); }
};
DESCRIBE(Waiter) {}

// The target: 20,000 tweens and 2,000 waiting routines in well under 1 ms.
void TweensAndRoutines(benchmark::State& state) {
  ResetProcessState();
  for (int i = 0; i < state.range(0); ++i) {
    SceneObject* object = SceneObject::Create("Object");
    // Endless loops keep the number of tweens constant. The delays run from 0 to 0.0999 s, which
    // spreads the starts over about six frames.
    LocalMoveTo(object, {1, 2}, 1)
        .SetLoops(-1, LoopType::Yoyo)
        .SetDelay(0.0001f * static_cast<float>(i % 1000));
  }
  for (int i = 0; i < state.range(1); ++i) SceneObject::Create("Waiter")->AddComponent<Waiter>()->Begin();
  for (auto _ : state) {
    // Time goes first, because the tweens take their deltas from it.
    Time::Advance(1.0 / 60);
    CoroutineRun::RunDue();
    Tweens::Update(Time::Delta(), Time::RealDelta());
  }
  ResetProcessState();
}
BENCHMARK(TweensAndRoutines)
    ->Args({20000, 2000})
    ->Args({20000, 0})
    ->Args({0, 2000})
    ->Unit(benchmark::kMicrosecond);

// What a damage number does per hit: kill what runs, build a sequence of five, play it.
void BuildSequence(benchmark::State& state) {
  ResetProcessState();
  SceneObject* text = SceneObject::Create("Text");
  // Lives outside the loop because the lambdas hold a reference to it, and a sequence stays until
  // the next pass kills it.
  float progress = 0;
  Tween running;
  for (auto _ : state) {
    Tweens::Kill(text);
    running.Kill();
    Sequence sequence;
    sequence.Insert(0, TweenTo(
                           Always, [&] { return progress; }, [&](float v) { progress = v; }, 1.0f, 0.5f))
        .Insert(0, ScaleTo(text, 1.15f, 0.1f).SetEase(Ease::OutBack))
        .Insert(0.1f, ScaleTo(text, 1, 0.4f).SetEase(Ease::OutSine))
        .Join(TurnTo(text, 720, 0.4f, TurnMode::Beyond360))
        .Insert(0.2f, TweenTo(Always, [&] { return progress; }, [&](float) {}, 0.0f, 0.3f));
    running = sequence;
    Tweens::Update(0.016f, 0.016f);
  }
  ResetProcessState();
}
BENCHMARK(BuildSequence);

}  // namespace
}  // namespace engine
