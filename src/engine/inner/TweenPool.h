#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/tween/Tween.h"

namespace engine {

// A number, a point or a colour.
struct TweenValue {
  float x = 0, y = 0, z = 0, w = 0;

  TweenValue operator+(TweenValue o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
  TweenValue operator-(TweenValue o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
  TweenValue operator*(float s) const { return {x * s, y * s, z * s, w * s}; }
};

struct TweenState;

// How a tween reads and writes what it changes.
struct TweenProperty {
  TweenValue (*Get)(TweenState& tween);
  void (*Set)(TweenState& tween, TweenValue value);
  void (*End)(TweenState& tween) = nullptr;  // whether complete or killed
};

// The way that the value takes to its end.
enum class TweenPath : uint8_t { Straight, ShortestTurn, Jump, Punch, Shake };

// A tween or a call inside a sequence.
struct SequenceStep {
  enum class Progress : uint8_t { Waiting, Running, Done };

  double At = 0;
  uint32_t Slot = 0, Generation = 0;  // none: a call
  Callback<void()> Call;
  Progress State = Progress::Waiting;
};

// What only some tweens have.
struct TweenExtras {
  Callback<void()> OnStart, OnUpdate, OnStep, OnComplete, OnKill;
  std::function<float(float)> CustomEase;
  std::function<TweenValue()> Get;
  std::function<void(TweenValue)> Set;
  std::function<float()> GetNumber;  // in place of the two above
  std::function<void(float)> SetNumber;
  Ref<const engine::Object> Owner;   // of the four functions above
  Ref<const engine::Object> Target;  // named by SetTarget

  std::vector<SequenceStep> Steps;  // by rising time
  double At = 0;                    // how far the current loop has come
  double LastAdded = 0;
};

struct alignas(64) TweenState {
  double Time = 0;      // since it began to play, the delay included
  double Duration = 0;  // of one loop
  float Delay = 0;
  int Loops = 1;  // -1: for ever
  int Loop = 0;   // how many have passed
  float Overshoot = DefaultOvershoot;
  uint32_t Parent = 0;  // the sequence that it is in
  uint32_t Moves = 0;   // counts how often a callback or a handle has moved it to another time
  engine::Ease Ease = DefaultEase;
  engine::LoopType LoopType = engine::LoopType::Restart;
  TweenPath Path = TweenPath::Straight;
  bool IsAlive : 1 = false, IsPaused : 1 = false, IsUnscaled : 1 = false;
  bool IsRelative : 1 = false, KeepsAfterEnd : 1 = false, IsSequence : 1 = false;
  bool HasFrom : 1 = false, HasBegun : 1 = false, IsComplete : 1 = false, UsesExtras : 1 = false;
  TweenValue From, Change;  // Change holds the end value until the tween begins

  const TweenProperty* Property = nullptr;
  Ref<engine::Object> Object;  // whose property it is
  std::unique_ptr<TweenExtras> Extras;

  // Punch and shake: swings, elasticity or randomness, whether they fade. Jump: jumps and height.
  int Count = 1;
  float Amount = 1;
  bool Fades = true;
  uint32_t Seed = 0;

  uint32_t Slot = 0, Generation = 0;
  int Target = 0;  // an instance id
  TweenId Id;
  struct Link {
    uint32_t Previous = 0, Next = 0;
  };
  Link ByTarget, ById;
};

// Holds all tweens and moves them on. States stay where they are while a tween lives; the list of running
// ones is dense and in the order of their making.
//
// Callbacks may do anything to any tween. So nothing is freed or taken out of a list while tweens are
// stepped, and whoever has run a callback looks at `Moves` before going on.
class TweenPool {
public:
  static TweenPool& Get();

  uint32_t New();
  TweenState& At(uint32_t slot) { return _blocks[slot / BlockSize][slot % BlockSize]; }
  // None once the tween has ended.
  TweenState* Find(uint32_t slot, uint32_t generation);
  TweenExtras& ExtrasOf(TweenState& tween);
  static Tween HandleOf(const TweenState& tween) { return Tween(tween.Slot, tween.Generation); }

  void SetTarget(uint32_t slot, int target);
  void SetId(uint32_t slot, TweenId id);
  void AddToSequence(TweenState& sequence, double at, SequenceStep step);

  void Update(float gameDelta, float realDelta);
  void Rewind(TweenState& tween);
  void Complete(TweenState& tween);
  void Kill(TweenState& tween);

  // Handles of the living ones, oldest first.
  std::vector<Tween> WithTarget(int target);
  std::vector<Tween> WithId(TweenId id);
  // The youngest that changes this property of the target.
  const TweenState* Youngest(int target, const TweenProperty& property);
  int Count() const { return _count; }
  void Clear();

  static double Length(const TweenState& tween);  // with delay and loops

private:
  static constexpr uint32_t BlockSize = 256, BucketCount = 1024;
  struct Bucket {
    uint32_t First = 0, Last = 0;
  };
  using Buckets = std::array<Bucket, BucketCount>;
  enum class Calls : bool { Silent, Made };

  void Link(Buckets& buckets, TweenState::Link TweenState::* link, size_t key, uint32_t slot);
  void Unlink(Buckets& buckets, TweenState::Link TweenState::* link, size_t key, uint32_t slot);

  bool HasLostTarget(const TweenState& tween);
  // Moves it to that time, through all loops and calls on the way.
  void MoveTo(TweenState& tween, double time, Calls calls);
  void Begin(TweenState& tween);
  void MoveSequence(TweenState& tween, int loop, double at, Calls calls);
  void Walk(TweenState& tween, double to, Calls calls);
  void BackToStart(TweenState& tween);
  void ShiftStart(TweenState& tween, int loops);
  void EndIfComplete(TweenState& tween);
  void End(TweenState& tween, Calls calls);
  void Sweep();

  std::vector<std::unique_ptr<TweenState[]>> _blocks;
  std::vector<uint32_t> _free, _running, _ended, _sweeping;
  Buckets _byTarget{}, _byId{};
  int _count = 0;
  // While callbacks may run, states stay where they are.
  int _busy = 0;
  struct Busy {
    explicit Busy(TweenPool& pool) : Pool(pool) { ++Pool._busy; }
    ~Busy() { --Pool._busy; }
    TweenPool& Pool;
  };
};

}  // namespace engine
