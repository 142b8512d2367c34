#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/time/Wait.h"
#include "engine/tween/Ease.h"

namespace engine {

class SceneObject;
class RectTransform;

enum class LoopType { Restart, Yoyo, Incremental };

// Tweens with the same id replace each other. It consists of the target, the kind of tween, and a number.
struct TweenId {
  int Target = 0, Kind = 0, Channel = 0;
  bool operator==(const TweenId&) const = default;
  explicit operator bool() const { return Target || Kind || Channel; }
};

// A running change of a value over time; this is a handle to it, cheap to copy, and harmless once the tween
// has ended.
//
//   ScaleTo(icon, 1.2f, 0.25f).SetEase(Ease::OutBack).OnComplete(this, [this] { Settle(); });
//
// Tweens begin in the next tween update, older ones first. The start value is read when the delay has passed,
// once. They count game time unless told otherwise. After completion a tween ends and its kill callback runs;
// a tween whose target has been destroyed ends silently. Callbacks may do anything to any tween, also to
// their own. A callback set again replaces the old one.
class Tween {
public:
  Tween() = default;

  Tween& SetEase(Ease ease, float overshoot = DefaultOvershoot);
  Tween& SetEase(const Curve& curve);
  Tween& SetEase(float (*ease)(float));
  Tween& SetDelay(float seconds);
  // -1: for ever. 0 and 1 play once.
  Tween& SetLoops(int count, LoopType type = LoopType::Restart);
  Tween& SetUnscaled(bool unscaled = true);
  Tween& SetRelative();         // the end value counts from the start value
  Tween& SetFrom(float value);  // sets this start value at once; vectors use it for each part
  Tween& SetFrom(Vector3 value);
  Tween& SetId(TweenId id);
  Tween& SetTarget(const Object* target);  // in place of the object that it changes
  Tween& SetAutoKill(bool autoKill);       // false: stays after its end, to be rewound or played again

  Tween& OnStart(CallbackOwner owner, std::function<void()> call);  // after the delay
  Tween& OnUpdate(CallbackOwner owner, std::function<void()> call);
  Tween& OnStep(CallbackOwner owner, std::function<void()> call);  // after each loop
  Tween& OnComplete(CallbackOwner owner, std::function<void()> call);
  Tween& OnKill(CallbackOwner owner, std::function<void()> call);  // after completion, or when killed

  bool IsAlive() const;
  bool IsPlaying() const;
  float Duration() const;  // of one loop
  float Elapsed() const;   // within the current loop

  void Play();
  void Pause();
  void Restart();   // from the start, delay included
  void Rewind();    // to the start value, and waits there
  void Complete();  // jumps to the end; an endless loop stops where it stands
  void Kill(bool complete = false);

  // For co_await: until it is complete or killed.
  Wait Finished() const;

protected:
  friend class TweenPool;
  friend class Sequence;
  Tween(uint32_t slot, uint32_t generation) : _slot(slot), _generation(generation) {}
  template <class Change>
  Tween& With(Change change);

  uint32_t _slot = 0, _generation = 0;
};

// Tweens played in order or side by side, themselves a tween. Tweens that are added no longer run on their
// own. It starts as soon as it is made. To stop it later, keep it as a Tween.
//
// An endless tween may only come last: it goes on until the sequence is killed. A killed tween, or one whose
// target is gone, is left out; when all targets are gone, the sequence ends silently. Jumping to the end
// makes all calls on the way, going back makes none.
class Sequence : public Tween {
public:
  Sequence();
  Sequence& Append(Tween tween);
  Sequence& Join(Tween tween);  // starts together with what was added last
  Sequence& Insert(float at, Tween tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(CallbackOwner owner, std::function<void()> call);
  Sequence& InsertCallback(float at, CallbackOwner owner, std::function<void()> call);

private:
  enum class Place { End, WithLast, At };
  Sequence& Add(Place place, double at, Tween tween, Callback<void()> call);
};

// Any number, vector or colour through a getter and a setter. Their owner is the tween's target.
Tween TweenTo(CallbackOwner owner, std::function<float()> get, std::function<void(float)> set, float to,
              float seconds);
Tween TweenTo(CallbackOwner owner, std::function<Vector3()> get, std::function<void(Vector3)> set, Vector3 to,
              float seconds);
Tween TweenTo(CallbackOwner owner, std::function<Color()> get, std::function<void(Color)> set, Color to,
              float seconds);
Tween CallAfter(float seconds, CallbackOwner owner, std::function<void()> call);

Tween MoveTo(SceneObject* object, Vector3 worldPosition, float seconds);
Tween LocalMoveTo(SceneObject* object, Vector3 position, float seconds);
Tween ScaleTo(SceneObject* object, Vector3 scale, float seconds);
Tween ScaleTo(SceneObject* object, float scale, float seconds);
// The scale that it will have once all running tweens of it have ended.
Vector3 RestScale(const SceneObject* object);
enum class TurnMode { Shortest, Beyond360, Add };  // Add: by `degrees` from where it is
Tween TurnTo(SceneObject* object, float degrees, float seconds, TurnMode mode = TurnMode::Shortest);  // local
Tween AnchorMoveTo(RectTransform* rect, Vector2 anchoredPosition, float seconds);
Tween AnchorMoveXTo(RectTransform* rect, float x, float seconds);
Tween AnchorMoveYTo(RectTransform* rect, float y, float seconds);
Tween SizeTo(RectTransform* rect, Vector2 sizeDelta, float seconds);

// Swings around where it is and comes back, `vibrato` times a second. `elasticity` 0 never swings to the
// other side, 1 fully. The ease is that of each swing.
Tween PunchPosition(SceneObject* object, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchRotation(SceneObject* object, float degrees, float seconds, int vibrato = 10,
                    float elasticity = 1);
// Works on top of the scale, which others may set or tween meanwhile. It leaves no trace, even if it is
// killed.
Tween PunchScale(SceneObject* object, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1);
// Random swings of falling strength. `randomness` in degrees: 0 stays in one line.
Tween ShakePosition(SceneObject* object, float seconds, Vector3 strength, int vibrato = 10,
                    float randomness = 90, bool fadeOut = true);
Tween ShakeRotation(SceneObject* object, float seconds, float degrees, int vibrato = 10,
                    float randomness = 90, bool fadeOut = true);
// Jumps in `jumps` arcs of this height; at constant speed unless an ease is set.
Tween JumpTo(SceneObject* object, Vector3 worldPosition, float height, int jumps, float seconds);
Tween LocalJumpTo(SceneObject* object, Vector3 position, float height, int jumps, float seconds);
Tween AnchorJumpTo(RectTransform* rect, Vector2 anchoredPosition, float height, int jumps, float seconds);

// Acts on all tweens of a group or a target, also those still delayed. Functions return how many there were.
class Tweens {
public:
  static int Kill(const Object* target, bool complete = false);
  static int Kill(TweenId id, bool complete = false);
  static int Rewind(TweenId id);
  static bool IsTweening(const Object* target);
  static int Count();

  // For the application.
  static void Update(float gameDelta, float realDelta);
  static void Clear();
};

}  // namespace engine
