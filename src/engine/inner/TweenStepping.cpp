/*
 * Moves tweens through time. Update gives its delta to each running tween that is in no sequence,
 * MoveTo turns the new time into a loop and a position in it, and Write eases that and sets the
 * property. For a sequence, MoveSequence and Walk go through the loops and call MoveTo for the
 * parts, so sequences inside sequences work by recursion. Callbacks may move or end the very tween
 * that is being stepped, so `Moves` is noted beforehand and compared afterwards, and a changed
 * count stops the work. Ended states stay in memory until Sweep.
 */
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/base/Callback.h"
#include "engine/inner/TweenPool.h"

// How tweens and sequences move on.

namespace engine {

namespace {

// However short a loop is, a frame plays a few of them at most.
constexpr int MostLoops = 64;

// A callback may replace itself, so it isn't in its place while it runs.
void Run(Callback<void()>& call) {
  if (!call) return;
  Callback<void()> running = std::exchange(call, {});
  Guarded("tween callback", [&] { running(); });
  // If the callback has set another one, that stays; the old one returns only to an empty place.
  if (!call) call = std::move(running);
}

// From -1 to 1, always the same for one swing of one tween.
float RandomOf(uint32_t seed, int swing) {
  uint32_t hash = (seed + static_cast<uint32_t>(swing) * 0x9E3779B9u) * 0x85EBCA6Bu;
  hash = (hash ^ hash >> 15) * 0xC2B2AE35u;
  // Dividing by half the range of 32 bits gives 0 to 2, less one: 0 becomes -1 and 0xC0000000
  // becomes 0.5.
  return static_cast<float>(hash ^ hash >> 16) / 2147483648.0f - 1;
}

// Where a punch or a shake has got to at the end of a swing, as parts of its strength.
Vector2 SwingEnd(const TweenState& tween, int swing) {
  const int last = tween.Count - 1;
  // Before the first swing and after the last there is no offset, so the value starts and ends at
  // From. A fading punch of 5 swings with Amount 1 ends them at 1, -0.75, 0.5, -0.25 and 0. With a
  // Count of 1 this also returns before the division by zero.
  if (swing < 0 || swing >= last) return {};
  float strength = tween.Fades ? 1 - static_cast<float>(swing) / static_cast<float>(last) : 1;
  if (tween.Path == TweenPath::Punch) {
    // Odd swings go back past the start by the part Amount; with 0 they stop at the start.
    if (swing % 2) strength *= -tween.Amount;
    return {strength, strength};
  }
  if (swing % 2) strength = -strength;
  // The direction strays from that of Change by at most Amount degrees to either side, and every
  // odd swing points the opposite way.
  float angle = std::atan2(std::abs(tween.Change.y), std::abs(tween.Change.x)) +
                RandomOf(tween.Seed, swing) * tween.Amount * DegreesToRadians;
  return Vector2{std::cos(angle), std::sin(angle)} * strength;
}

float Eased(const TweenState& tween, float progress) {
  if (tween.UsesExtras && tween.Extras->CustomEase) return tween.Extras->CustomEase(progress);
  return Evaluate(tween.Ease, progress, tween.Overshoot);
}

void Write(TweenState& tween, double position) {
  if (!tween.Property) return;
  // One of no length is at its start until its delay has passed, then at its end.
  float progress = tween.Time < tween.Delay ? 0.0f : 1.0f;
  if (tween.Duration > 0) progress = static_cast<float>(position / tween.Duration);
  // Odd loops run backwards: a quarter into loop 1 gives 0.75.
  if (tween.LoopType == LoopType::Yoyo && tween.Loop % 2) progress = 1 - progress;

  if (tween.Path == TweenPath::Punch || tween.Path == TweenPath::Shake) {
    float place = progress * static_cast<float>(tween.Count);
    // At progress 1 the place equals Count, which would be one swing too many. With 4 swings and
    // progress 0.625 the place is 2.5: halfway, before easing, from the end of swing 1 to the end
    // of swing 2.
    int swing = std::min(static_cast<int>(place), tween.Count - 1);
    Vector2 part = Lerp(SwingEnd(tween, swing - 1), SwingEnd(tween, swing),
                        Eased(tween, place - static_cast<float>(swing)));
    TweenValue by = tween.Change;
    tween.Property->Set(tween, tween.From + TweenValue{by.x * part.x, by.y * part.y, by.z * part.x, 0});
    return;
  }
  float part = Eased(tween, progress);
  TweenValue value = tween.From + tween.Change * part;
  if (tween.Path == TweenPath::Jump) {
    // An ease may go beyond 0 and 1, which would add jumps, hence the clamp. With 2 jumps and part
    // 0.25, `jump` is 0.5 and 4 * 0.5 * 0.5 gives the full height; at part 1 it is 0 again, so the
    // tween lands on its end.
    float jump = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(tween.Count);
    jump -= std::floor(jump);
    value.y += 4 * tween.Amount * jump * (1 - jump);
  }
  // From stays as it is and the loop number alone gives the offset: with From 0 and Change 10, the
  // middle of loop 2 is 5 + 20 = 25 if the ease is linear.
  if (tween.LoopType == LoopType::Incremental) value = value + tween.Change * static_cast<float>(tween.Loop);
  tween.Property->Set(tween, value);
}

}  // namespace

// Stepping -------------------------------------------------------------------------------------------------

void TweenPool::Update(float gameDelta, float realDelta) {
  // An update asked for by a callback does nothing, since one is under way.
  if (_busy) return;
  Busy busy(*this);
  // Those that callbacks add wait for the next update.
  const size_t count = _running.size();
  constexpr size_t Ahead = 4;
  for (size_t i = 0; i < count; ++i) {
    if (i + Ahead < count) __builtin_prefetch(&At(_running[i + Ahead]));
    TweenState& tween = At(_running[i]);
    // Parts are moved by their sequence. Completed ones that are kept rest here until something
    // takes them back.
    if (!tween.IsAlive || tween.IsPaused || tween.Parent || tween.IsComplete) continue;
    if (HasLostTarget(tween)) {
      End(tween, Calls::Silent);
      continue;
    }

    const float delta = tween.IsUnscaled ? realDelta : gameDelta;
    // Also true for NaN. Without time passing there are no calls at all, not even OnUpdate.
    if (!(delta > 0)) continue;
    MoveTo(tween, tween.Time + delta, Calls::Made);
    EndIfComplete(tween);
  }
  Sweep();
}

bool TweenPool::HasLostTarget(const TweenState& tween) {
  if (tween.Object.IsLost()) return true;
  if (!tween.UsesExtras) return false;
  if (tween.Extras->Owner.IsLost() || tween.Extras->Target.IsLost()) return true;
  // A sequence goes on while a living part has a target that is still there. Parts that name no
  // target don't count, so a lost one beside one without a target makes the whole lost.
  bool anyLost = false;
  for (const SequenceStep& step : tween.Extras->Steps) {
    const TweenState* child = Find(step.Slot, step.Generation);
    if (!child) continue;
    if (HasLostTarget(*child)) {
      anyLost = true;
    } else if (child->Target) {
      return false;
    }
  }
  return anyLost;
}

double TweenPool::Length(const TweenState& tween) {
  // Endless loops of no length count as one loop and so do end. Otherwise a delay of 1 and 3 loops
  // of 2 make 7.
  if (tween.Loops < 0 && tween.Duration > 0) return std::numeric_limits<double>::infinity();
  return tween.Delay + tween.Duration * std::max(tween.Loops, 1);
}

void TweenPool::MoveTo(TweenState& tween, double time, Calls calls) {
  const uint32_t moves = tween.Moves;
  const double length = Length(tween);
  const bool forward = time >= tween.Time;
  tween.Time = std::min(time, length);
  if (!tween.HasBegun) {
    // Until the delay is over nothing is read or written, so the start value is the one found at
    // that moment.
    if (tween.Time < tween.Delay) return;
    Begin(tween);
    // Reading the start value may run a function given from outside, which can move this tween as
    // well.
    if (tween.Moves != moves) return;
    if (calls == Calls::Made && tween.UsesExtras) Run(tween.Extras->OnStart);
    if (tween.Moves != moves) return;
  }

  // A move backwards completes nothing, even if it stops at the full length.
  tween.IsComplete = forward && tween.Time >= length;
  int loop = 0;
  double position = std::max(tween.Time - tween.Delay, 0.0);
  if (tween.IsComplete) {  // exactly at its end, whatever the sums above have lost
    // With 3 loops this is loop 2 at its full duration; the division below would give loop 3 at
    // position 0.
    loop = std::max(tween.Loops, 1) - 1;
    position = tween.Duration;
  } else if (tween.Loops != 1) {
    // Position 5 with a duration of 2 gives loop 2, with 1 left over.
    loop = ToInt32(position / tween.Duration);
    // (An endless sequence never leaves its first loop.)
    if (loop > 0) position = std::clamp(position - tween.Duration * loop, 0.0, tween.Duration);
  }
  // Has to be worked out before Loop changes. Completing counts as one more: from loop 1 to the
  // end of 3 loops makes 2 - 1 + 1 = 2 calls of OnStep. Going back gives a negative number and no
  // calls.
  int passed = std::min(loop - tween.Loop + (tween.IsComplete ? 1 : 0), MostLoops);

  if (tween.IsSequence) {
    const bool isEased = tween.Ease != Ease::Linear || tween.Extras->CustomEase;
    // The ease of a sequence bends the time of the whole loop for its parts. At completion it is
    // left out, so that the parts land exactly on their ends.
    if (isEased && !tween.IsComplete && std::isfinite(tween.Duration)) {
      position = tween.Duration * Eased(tween, static_cast<float>(position / tween.Duration));
    }
    MoveSequence(tween, loop, position, calls);
  } else {
    tween.Loop = loop;
    Write(tween, position);
  }
  if (!tween.UsesExtras || calls == Calls::Silent || tween.Moves != moves) return;
  Run(tween.Extras->OnUpdate);
  for (; passed > 0 && tween.Extras->OnStep && tween.Moves == moves; --passed) Run(tween.Extras->OnStep);
  if (tween.IsComplete && tween.Moves == moves) Run(tween.Extras->OnComplete);
}

void TweenPool::Begin(TweenState& tween) {
  tween.HasBegun = true;
  if (!tween.Property) return;
  if (!tween.HasFrom) tween.From = tween.Property->Get(tween);
  if (tween.IsRelative || tween.Path == TweenPath::Punch || tween.Path == TweenPath::Shake) return;
  // From here on Change is a difference: from 2 to 10 it becomes 8. HasBegun keeps this from
  // happening twice. Relative tweens, punches and shakes hold a difference from the start.
  tween.Change = tween.Change - tween.From;
  // From 350 to 10 degrees the difference is -340, which becomes a turn of 20.
  if (tween.Path == TweenPath::ShortestTurn) tween.Change.x = std::remainder(tween.Change.x, 360.0f);
}

// Control --------------------------------------------------------------------------------------------------

void TweenPool::Rewind(TweenState& tween) {
  Busy busy(*this);
  // Tells a MoveTo or Walk of this tween further up the stack to stop.
  ++tween.Moves;
  if (!HasLostTarget(tween)) BackToStart(tween);
}

void TweenPool::Complete(TweenState& tween) {
  Busy busy(*this);
  if (tween.IsComplete) return;
  ++tween.Moves;
  const double length = Length(tween);
  if (HasLostTarget(tween)) {
    End(tween, Calls::Silent);
  } else if (std::isfinite(length)) {
    MoveTo(tween, length, Calls::Made);
    EndIfComplete(tween);
  } else if (tween.KeepsAfterEnd) {
    tween.IsPaused = true;
  } else {
    End(tween, Calls::Made);
  }
}

void TweenPool::Kill(TweenState& tween) {
  Busy busy(*this);
  End(tween, Calls::Made);
}

void TweenPool::EndIfComplete(TweenState& tween) {
  // Parts have to stay alive when complete, because their sequence may play them again or take
  // them back.
  if (tween.IsComplete && !tween.Parent && !tween.KeepsAfterEnd) End(tween, Calls::Made);
}

void TweenPool::End(TweenState& tween, Calls calls) {
  if (!tween.IsAlive) return;
  // Marked first, so that a callback below that ends the same tween again returns at once.
  tween.IsAlive = false;
  ++tween.Moves;
  // A part was already taken off the count when it joined its sequence.
  if (!tween.Parent) --_count;
  SetTarget(tween.Slot, 0);
  SetId(tween.Slot, {});
  _ended.push_back(tween.Slot);
  if (tween.Property && tween.Property->End) tween.Property->End(tween);
  if (!tween.UsesExtras) return;
  // Goes by index because callbacks may add steps meanwhile. The OnKill of the parts comes before
  // that of the sequence.
  for (size_t i = 0; i < tween.Extras->Steps.size(); ++i) {
    const SequenceStep& step = tween.Extras->Steps[i];
    if (TweenState* child = Find(step.Slot, step.Generation)) End(*child, calls);
  }
  if (calls == Calls::Made) Run(tween.Extras->OnKill);
}

// Sequences ------------------------------------------------------------------------------------------------

void TweenPool::AddToSequence(TweenState& sequence, double at, SequenceStep step) {
  double length = 0;
  if (TweenState* child = Find(step.Slot, step.Generation)) {
    if (child->Parent) return;
    for (uint32_t outer = sequence.Slot; outer; outer = At(outer).Parent) {
      if (outer == child->Slot) return;  // nothing can be inside itself
    }
    child->Parent = sequence.Slot;
    --_count;
    length = Length(*child);
  }

  step.At = at;
  TweenExtras& extras = ExtrasOf(sequence);
  // Steps of the same time keep the order in which they were added: a new one at 1 among 0, 1 and
  // 2 goes right before the 2.
  auto place = std::upper_bound(extras.Steps.begin(), extras.Steps.end(), at,
                                [](double time, const SequenceStep& other) { return time < other.At; });
  extras.Steps.insert(place, std::move(step));
  extras.LastAdded = at;
  // An endless part makes the duration infinite too.
  sequence.Duration = std::max(sequence.Duration, at + length);
}

void TweenPool::MoveSequence(TweenState& tween, int loop, double at, Calls calls) {
  const uint32_t moves = tween.Moves;
  const double duration = tween.Duration;
  const bool turnsBack = tween.LoopType == LoopType::Yoyo;
  // Looks at the current Loop on each call. In an odd loop of a Yoyo with duration 4, time 1 is 3
  // inside.
  auto inside = [&](double time) { return turnsBack && tween.Loop % 2 ? duration - time : time; };

  const int ahead = loop - tween.Loop;
  // Far jumps leave out loops, but an even number of them, so that a Yoyo keeps its direction: 101
  // ahead skips (101 - 64) / 2 * 2 = 36 and plays 65.
  tween.Loop += (ahead - std::clamp(ahead, -MostLoops, MostLoops)) / 2 * 2;

  while (tween.Loop != loop) {
    const bool forward = tween.Loop < loop;
    Walk(tween, inside(forward ? duration : 0), calls);
    if (tween.Moves != moves) return;
    tween.Loop += forward ? 1 : -1;
    // The next loop of a Yoyo begins where this one stopped, so nothing has to be taken back.
    if (turnsBack) continue;
    // Comes before the walk back, which writes the start values of the parts and so needs the new
    // ones.
    if (tween.LoopType == LoopType::Incremental) ShiftStart(tween, forward ? 1 : -1);
    Walk(tween, forward ? 0 : duration, Calls::Silent);
  }
  Walk(tween, inside(at), calls);
}

// Takes what is in the sequence to a point of one loop. Calls are made on the way forward only.
void TweenPool::Walk(TweenState& tween, double to, Calls calls) {
  using Progress = SequenceStep::Progress;
  const uint32_t moves = tween.Moves;
  std::vector<SequenceStep>& steps = tween.Extras->Steps;
  const bool forward = to >= tween.Extras->At;
  // Set before anything runs, so that a callback that moves the sequence sets out from here.
  tween.Extras->At = to;

  for (size_t n = 0; n < steps.size() && tween.Moves == moves; ++n) {
    // Going back, the latest step comes first: where several parts change one property, the start
    // value of the earliest is written last and stays.
    const size_t i = forward ? n : steps.size() - 1 - n;
    const double at = steps[i].At;
    if (forward && at > to) break;
    if (steps[i].State == (forward ? Progress::Done : Progress::Waiting)) continue;
    if (!steps[i].Slot) {
      // A call exactly at the point reached is made ready again, so after a return to 0 a call at
      // 0 is made once more.
      if (!forward && at < to) continue;
      steps[i].State = forward ? Progress::Done : Progress::Waiting;
      if (!forward || calls == Calls::Silent) continue;
      Callback<void()> call = steps[i].Call;  // it may add steps
      Run(call);
      continue;
    }

    TweenState* child = Find(steps[i].Slot, steps[i].Generation);
    if (!child) continue;
    if (HasLostTarget(*child)) {
      End(*child, Calls::Silent);
    } else if (!forward && to <= at) {
      steps[i].State = Progress::Waiting;
      BackToStart(*child);
    } else if (const double length = Length(*child); forward || to < at + length) {
      // A part at 2 with length 3 is moved to 2 when the sequence is at 4, and to its full length
      // from 5 on. On the way back it isn't touched while the sequence is still at 5 or later.
      steps[i].State = Progress::Running;
      MoveTo(*child, to < at + length ? to - at : length, calls);
      if (!child->IsComplete) continue;
      for (SequenceStep& step : steps) {  // its callbacks may have added some before it
        if (step.Slot == child->Slot) step.State = Progress::Done;
      }
    }
  }
}

void TweenPool::BackToStart(TweenState& tween) {
  tween.IsComplete = false;
  // The delay counts as part of Time, so it has to pass again. HasBegun stays set, so neither the
  // start value is read nor OnStart called a second time.
  tween.Time = 0;
  const int loops = std::exchange(tween.Loop, 0);
  if (!tween.HasBegun) return;
  if (tween.IsSequence) {
    // Undoes the shifts of all passed loops before the walk writes the start values.
    if (tween.LoopType == LoopType::Incremental && loops) ShiftStart(tween, -loops);
    Walk(tween, 0, Calls::Silent);
  } else if (tween.Property) {
    tween.Property->Set(tween, tween.From);
  }
}

// For sequences whose every loop goes on where the last one ended: each part begins further on by its own
// way.
void TweenPool::ShiftStart(TweenState& tween, int loops) {
  for (const SequenceStep& step : tween.Extras->Steps) {
    TweenState* child = Find(step.Slot, step.Generation);
    // One that hasn't begun will read its start when its turn comes.
    if (!child || !child->HasBegun) continue;
    // An incremental part goes on by its Change in each of its own loops: 3 loops of 10 shift it
    // by 30 for one loop of the sequence.
    int inChild = child->LoopType == LoopType::Incremental ? std::max(child->Loops, 1) : 1;
    if (child->IsSequence) {
      ShiftStart(*child, loops * inChild);
    } else if (child->Path != TweenPath::Punch && child->Path != TweenPath::Shake) {
      child->From = child->From + child->Change * static_cast<float>(loops * inChild);
    }
  }
}

}  // namespace engine
