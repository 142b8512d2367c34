/*
 * Keeps tween states in fixed blocks and hands them out by slot number, together with a generation
 * that tells a tween from a later one in the same slot. Living tweens are also chained by target
 * and by id in hash buckets; the links lie in the states and are slot numbers, with 0 as the end
 * of a chain. A tween that ends is only marked and noted in `_ended`. Sweep later takes it out of
 * `_running`, raises its generation and gives the slot back.
 */
#include "engine/inner/TweenPool.h"

#include <algorithm>

#include "engine/base/ProcessState.h"

namespace engine {

namespace {

ProcessState clearTweens([] { TweenPool::Get().Clear(); });

size_t KeyOf(int target) {
  return static_cast<uint32_t>(target);
}
size_t KeyOf(TweenId id) {
  return static_cast<uint32_t>(id.Target) * 31u + static_cast<uint32_t>(id.Kind) * 7u +
         static_cast<uint32_t>(id.Channel);
}

}  // namespace

TweenPool& TweenPool::Get() {
  static TweenPool& pool = *new TweenPool;  // outlives every static that may still hold a tween
  return pool;
}

uint32_t TweenPool::New() {
  if (_free.empty()) {
    auto first = static_cast<uint32_t>(_blocks.size()) * BlockSize;
    // Each block is allocated by itself, so when `_blocks` grows only pointers move and references
    // from At stay valid.
    _blocks.push_back(std::make_unique<TweenState[]>(BlockSize));
    // Filled from the top down because slots are taken from the back: the first block hands out 1,
    // then 2, up to 255.
    for (uint32_t slot = first + BlockSize; slot-- > first;) {
      At(slot).Slot = slot;
      At(slot).Generation = 1;
      if (slot) _free.push_back(slot);  // 0 means none
    }
  }

  uint32_t slot = _free.back();
  _free.pop_back();
  At(slot).IsAlive = true;
  _running.push_back(slot);
  ++_count;
  return slot;
}

TweenState* TweenPool::Find(uint32_t slot, uint32_t generation) {
  if (!slot) return nullptr;
  TweenState& tween = At(slot);
  // Between its end and the next Sweep a tween still has its old generation, so IsAlive has to be
  // looked at as well.
  return tween.Generation == generation && tween.IsAlive ? &tween : nullptr;
}

TweenExtras& TweenPool::ExtrasOf(TweenState& tween) {
  if (!tween.Extras) tween.Extras = std::make_unique<TweenExtras>();
  // The extras may be left over from an earlier tween in this slot, so this flag and not the
  // pointer tells whether the tween has any.
  tween.UsesExtras = true;
  return *tween.Extras;
}

// Groups ---------------------------------------------------------------------------------------------------

void TweenPool::Link(Buckets& buckets, TweenState::Link TweenState::* link, size_t key, uint32_t slot) {
  Bucket& bucket = buckets[key % BucketCount];
  // New ones go to the end, so a chain runs in the order of linking; Youngest relies on that when
  // it walks from the back.
  At(slot).*link = {bucket.Last, 0};
  if (bucket.Last) {
    (At(bucket.Last).*link).Next = slot;
  } else {
    bucket.First = slot;
  }
  bucket.Last = slot;
}

void TweenPool::Unlink(Buckets& buckets, TweenState::Link TweenState::* link, size_t key, uint32_t slot) {
  Bucket& bucket = buckets[key % BucketCount];
  auto [previous, next] = At(slot).*link;
  if (previous) {
    (At(previous).*link).Next = next;
  } else {
    bucket.First = next;
  }
  if (next) {
    (At(next).*link).Previous = previous;
  } else {
    bucket.Last = previous;
  }
}

void TweenPool::SetTarget(uint32_t slot, int target) {
  TweenState& tween = At(slot);
  // The old key finds the bucket, so this has to come before the target is overwritten. A target
  // of 0 just takes the tween out.
  if (tween.Target) Unlink(_byTarget, &TweenState::ByTarget, KeyOf(tween.Target), slot);
  tween.Target = target;
  if (target) Link(_byTarget, &TweenState::ByTarget, KeyOf(target), slot);
}

void TweenPool::SetId(uint32_t slot, TweenId id) {
  TweenState& tween = At(slot);
  if (tween.Id) Unlink(_byId, &TweenState::ById, KeyOf(tween.Id), slot);
  tween.Id = id;
  if (id) Link(_byId, &TweenState::ById, KeyOf(id), slot);
}

std::vector<Tween> TweenPool::WithTarget(int target) {
  std::vector<Tween> found;
  if (!target) return found;
  for (uint32_t slot = _byTarget[KeyOf(target) % BucketCount].First; slot; slot = At(slot).ByTarget.Next) {
    // Different targets can share a bucket, as 5 and 1029 do with 1024 buckets, so each one is
    // compared.
    if (At(slot).Target == target) found.push_back(HandleOf(At(slot)));
  }
  return found;
}

std::vector<Tween> TweenPool::WithId(TweenId id) {
  std::vector<Tween> found;
  if (!id) return found;
  for (uint32_t slot = _byId[KeyOf(id) % BucketCount].First; slot; slot = At(slot).ById.Next) {
    if (At(slot).Id == id) found.push_back(HandleOf(At(slot)));
  }
  return found;
}

const TweenState* TweenPool::Youngest(int target, const TweenProperty& property) {
  for (uint32_t slot = _byTarget[KeyOf(target) % BucketCount].Last; slot; slot = At(slot).ByTarget.Previous) {
    if (At(slot).Target == target && At(slot).Property == &property) return &At(slot);
  }
  return nullptr;
}

// Leaving --------------------------------------------------------------------------------------------------

void TweenPool::Sweep() {
  if (_ended.empty()) return;
  // Has to come before any slot is freed: a slot taken again while captures are destroyed would be
  // alive and stand in the list twice. Parts of a sequence leave as well, since their sequence
  // moves them.
  std::erase_if(_running, [this](uint32_t slot) { return !At(slot).IsAlive || At(slot).Parent; });

  // Destroying what callbacks have captured may end other tweens, which then need the list.
  _sweeping.swap(_ended);
  for (uint32_t slot : _sweeping) {
    TweenState& tween = At(slot);
    std::unique_ptr<TweenExtras> extras = std::move(tween.Extras);
    const uint32_t generation = tween.Generation + 1;
    tween = TweenState();
    tween.Slot = slot;
    tween.Generation = generation;
    if (extras) {
      std::vector<SequenceStep> steps = std::move(extras->Steps);
      steps.clear();
      *extras = TweenExtras();
      extras->Steps = std::move(steps);  // keeps its memory
      tween.Extras = std::move(extras);
    }
    _free.push_back(slot);
  }
  _sweeping.clear();
}

void TweenPool::Clear() {
  // The size is read anew each time, as ending a tween may add others. Parts are passed over
  // because their sequence ends them.
  for (size_t i = 0; i < _running.size(); ++i) {
    if (!At(_running[i]).Parent) End(At(_running[i]), Calls::Silent);
  }
  // Further up the stack someone still holds references to states, so the slots wait for a later
  // Sweep.
  if (_busy) return;
  Busy busy(*this);
  Sweep();
}

// Groups of tweens -----------------------------------------------------------------------------------------

int Tweens::Count() {
  return TweenPool::Get().Count();
}
void Tweens::Update(float gameDelta, float realDelta) {
  TweenPool::Get().Update(gameDelta, realDelta);
}
void Tweens::Clear() {
  TweenPool::Get().Clear();
}

}  // namespace engine
