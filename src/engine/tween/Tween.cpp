/*
 * Settings, queries and controls work on a state kept in the tween pool, which each call looks up
 * anew by the slot and generation in the handle. Settings and controls go through With and do
 * nothing once the lookup fails, while queries ask the pool themselves and then answer false or 0.
 * Play, Rewind and Complete leave a tween with a parent alone, as the sequence drives it. A
 * Sequence takes a pool state of its own when it is made and then hands steps to the pool, each
 * with a start time worked out from its length so far.
 */
#include "engine/tween/Tween.h"

#include <algorithm>

#include "engine/inner/TweenPool.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

TweenPool& Pool() {
  return TweenPool::Get();
}

// An object and its rectangle are one target.
int TargetOf(const Object* object) {
  auto* component = dynamic_cast<const Component*>(object);
  // A rectangle is swapped for its owner, so tweens started on either are found through both.
  // Other components keep their own id, and null gives 0.
  if (component && component->Owner() && component->GetRect() == component) object = component->Owner();
  return object ? object->InstanceId() : 0;
}

}  // namespace

// Calls `change` with the tween's state unless it has ended.
template <class Change>
Tween& Tween::With(Change change) {
  // The generation keeps a handle from reaching a later tween in the same slot. `change` runs
  // before With returns, so the lambdas below may capture parameters by reference.
  if (TweenState* state = Pool().Find(_slot, _generation)) change(*state);
  return *this;
}

// Settings -------------------------------------------------------------------------------------------------

Tween& Tween::SetEase(engine::Ease ease, float overshoot) {
  return With([&](TweenState& state) {
    state.Ease = ease;
    state.Overshoot = overshoot;
    // Drops a curve or function set earlier, so that the last SetEase counts. Extras are not
    // claimed just to clear them.
    if (state.UsesExtras) state.Extras->CustomEase = nullptr;
  });
}
Tween& Tween::SetEase(const Curve& curve) {
  return With([&](TweenState& state) {
    // The lambda holds its own copy of the curve, so the caller's may go away while the tween
    // runs.
    Pool().ExtrasOf(state).CustomEase = [curve](float t) { return curve.Evaluate(t); };
  });
}
Tween& Tween::SetEase(float (*ease)(float)) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).CustomEase = ease; });
}
Tween& Tween::SetDelay(float seconds) {
  return With([&](TweenState& state) { state.Delay = std::max(0.0f, seconds); });
}
Tween& Tween::SetLoops(int count, LoopType type) {
  return With([&](TweenState& state) {
    // Any negative count means endless: -5 becomes -1, 0 becomes 1, and 3 stays 3.
    state.Loops = count < 0 ? -1 : std::max(count, 1);
    state.LoopType = type;
  });
}
Tween& Tween::SetUnscaled(bool unscaled) {
  return With([&](TweenState& state) { state.IsUnscaled = unscaled; });
}
Tween& Tween::SetRelative() {
  return With([](TweenState& state) { state.IsRelative = true; });
}
Tween& Tween::SetFrom(float value) {
  return SetFrom(Vector3(value, value, value));
}
Tween& Tween::SetFrom(Vector3 value) {
  return With([&](TweenState& state) {
    // Sequences and other tweens without a property have no value to start from, and a lost object
    // cannot be written to.
    if (!state.Property || state.Object.IsLost()) return;
    // A Vector3 has no fourth part, so that one keeps its current value: SetFrom(2) while w reads
    // 0.5 gives {2, 2, 2, 0.5}.
    float last = state.Property->Get(state).w;
    state.From = {value.x, value.y, value.z, last};
    state.HasFrom = true;
    state.Property->Set(state, state.From);
  });
}
Tween& Tween::SetId(TweenId id) {
  return With([&](TweenState& state) { Pool().SetId(_slot, id); });
}
Tween& Tween::SetTarget(const Object* target) {
  return With([&](TweenState& state) {
    // The target is recorded twice: the object itself in the extras, and its id in the pool, where
    // Tweens::Kill and IsTweening look it up. Both go through TargetOf, so the ids match.
    Pool().ExtrasOf(state).Target = target;
    Pool().SetTarget(_slot, TargetOf(target));
  });
}
Tween& Tween::SetAutoKill(bool autoKill) {
  return With([&](TweenState& state) { state.KeepsAfterEnd = !autoKill; });
}

// Callbacks ------------------------------------------------------------------------------------------------

Tween& Tween::OnStart(CallbackOwner owner, std::function<void()> call) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).OnStart = {owner, std::move(call)}; });
}
Tween& Tween::OnUpdate(CallbackOwner owner, std::function<void()> call) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).OnUpdate = {owner, std::move(call)}; });
}
Tween& Tween::OnStep(CallbackOwner owner, std::function<void()> call) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).OnStep = {owner, std::move(call)}; });
}
Tween& Tween::OnComplete(CallbackOwner owner, std::function<void()> call) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).OnComplete = {owner, std::move(call)}; });
}
Tween& Tween::OnKill(CallbackOwner owner, std::function<void()> call) {
  return With([&](TweenState& state) { Pool().ExtrasOf(state).OnKill = {owner, std::move(call)}; });
}

// State ----------------------------------------------------------------------------------------------------

bool Tween::IsAlive() const {
  return Pool().Find(_slot, _generation) != nullptr;
}
bool Tween::IsPlaying() const {
  const TweenState* state = Pool().Find(_slot, _generation);
  // The delay is not looked at, so a tween still waiting for its start counts as playing.
  return state && !state->IsPaused && !state->IsComplete;
}
float Tween::Duration() const {
  const TweenState* state = Pool().Find(_slot, _generation);
  return state ? static_cast<float>(state->Duration) : 0;
}
float Tween::Elapsed() const {
  const TweenState* state = Pool().Find(_slot, _generation);
  if (!state) return 0;
  // With delay 1, duration 2 and one loop done, time 3.5 gives 3.5 - 1 - 2 = 0.5. During the delay
  // the result would be negative, hence the 0.
  return static_cast<float>(std::max(state->Time - state->Delay - state->Duration * state->Loop, 0.0));
}
Wait Tween::Finished() const {
  // The handle is captured by value, so the wait does not depend on this Tween object. A killed
  // tween is no longer found, which ends the wait as completion does.
  return Until(Always, [tween = *this] {
    const TweenState* state = Pool().Find(tween._slot, tween._generation);
    return !state || state->IsComplete;
  });
}

// Control --------------------------------------------------------------------------------------------------
// What is in a sequence follows that alone.

void Tween::Play() {
  With([](TweenState& state) {
    if (state.Parent) return;
    // A completed tween has nothing left to play, so it starts over. One that was merely paused
    // goes on from where it stands.
    if (state.IsComplete) Pool().Rewind(state);
    state.IsPaused = false;
  });
}
void Tween::Pause() {
  With([](TweenState& state) { state.IsPaused = true; });
}
void Tween::Restart() {
  // Rewind leaves the tween paused and Play takes that back, so the order matters.
  Rewind();
  Play();
}
void Tween::Rewind() {
  With([](TweenState& state) {
    if (state.Parent) return;
    state.IsPaused = true;
    Pool().Rewind(state);
  });
}
void Tween::Complete() {
  With([](TweenState& state) {
    if (!state.Parent) Pool().Complete(state);
  });
}
void Tween::Kill(bool complete) {
  With([complete](TweenState& state) {
    if (complete) Pool().Complete(state);
    Pool().Kill(state);
  });
}

// Groups ---------------------------------------------------------------------------------------------------

namespace {
int KillAll(const std::vector<Tween>& tweens, bool complete) {
  int count = 0;
  for (Tween tween : tweens) {
    // Killing one tween may run callbacks that end others in the list, so each is checked just
    // before its turn. If the first of three kills the third, the result is 2.
    if (!tween.IsAlive()) continue;
    ++count;
    tween.Kill(complete);
  }
  return count;
}
}  // namespace

int Tweens::Kill(const Object* target, bool complete) {
  return KillAll(Pool().WithTarget(TargetOf(target)), complete);
}
int Tweens::Kill(TweenId id, bool complete) {
  return KillAll(Pool().WithId(id), complete);
}
int Tweens::Rewind(TweenId id) {
  std::vector<Tween> tweens = Pool().WithId(id);
  for (Tween tween : tweens) tween.Rewind();
  // Counts the tweens found, including those that Rewind left alone because they have a parent.
  return static_cast<int>(tweens.size());
}
bool Tweens::IsTweening(const Object* target) {
  return !Pool().WithTarget(TargetOf(target)).empty();
}

// Sequence -------------------------------------------------------------------------------------------------

Sequence::Sequence() {
  _slot = Pool().New();
  TweenState& state = Pool().At(_slot);
  _generation = state.Generation;
  state.IsSequence = true;
  state.Ease = Ease::Linear;
  // Claims the extras now, because Add and AppendInterval use `Extras->LastAdded` without checking
  // for them.
  Pool().ExtrasOf(state);
}

Sequence& Sequence::Add(Place place, double at, Tween tween, Callback<void()> call) {
  With([&](TweenState& state) {
    // A step needs a call or a living tween. Anything else is dropped, and the length of the
    // sequence stays as it was.
    if (!call && !tween.IsAlive()) return;
    // `at` counts only for Place::At; the other places overwrite it with the current end or with
    // the start of the last addition.
    if (place == Place::End) at = state.Duration;
    if (place == Place::WithLast) at = state.Extras->LastAdded;
    SequenceStep step;
    step.Slot = tween._slot;
    step.Generation = tween._generation;
    step.Call = std::move(call);
    Pool().AddToSequence(state, std::max(0.0, at), std::move(step));
  });
  return *this;
}

Sequence& Sequence::Append(Tween tween) {
  return Add(Place::End, 0, tween, {});
}
Sequence& Sequence::Join(Tween tween) {
  return Add(Place::WithLast, 0, tween, {});
}
Sequence& Sequence::Insert(float at, Tween tween) {
  return Add(Place::At, at, tween, {});
}
Sequence& Sequence::AppendCallback(CallbackOwner owner, std::function<void()> call) {
  return Add(Place::End, 0, {}, {owner, std::move(call)});
}
Sequence& Sequence::InsertCallback(float at, CallbackOwner owner, std::function<void()> call) {
  return Add(Place::At, at, {}, {owner, std::move(call)});
}
Sequence& Sequence::AppendInterval(float seconds) {
  With([&](TweenState& state) {
    // A pause counts as an addition. At length 2, AppendInterval(0.5) makes the length 2.5: a
    // following Append starts at 2.5, but a following Join at 2, together with the pause.
    state.Extras->LastAdded = state.Duration;
    state.Duration += std::max(0.0f, seconds);
  });
  return *this;
}

}  // namespace engine
