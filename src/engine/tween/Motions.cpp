// The tweens that change something of a scene object, and those of any value.
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Callback.h"
#include "engine/inner/RestScales.h"
#include "engine/inner/TweenPool.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

// The cast is unchecked. Properties that use ObjectOf must be given to New with a SceneObject, and
// those that use RectOf with a RectTransform.
SceneObject* ObjectOf(TweenState& tween) {
  return static_cast<SceneObject*>(tween.Object.Get());
}
TweenValue Of(Vector3 v) {
  return {v.x, v.y, v.z, 0};
}
Vector3 Point(TweenValue v) {
  return {v.x, v.y, v.z};
}

// A property is a getter and a setter, and may add a third function that ends what the setter
// began. They take the tween itself, so one constant serves all tweens of its kind.
constexpr TweenProperty Place{[](TweenState& t) { return Of(ObjectOf(t)->Position()); },
                              [](TweenState& t, TweenValue v) { ObjectOf(t)->SetPosition(Point(v)); }};
constexpr TweenProperty LocalPlace{
    [](TweenState& t) { return Of(ObjectOf(t)->LocalPosition()); },
    [](TweenState& t, TweenValue v) { ObjectOf(t)->SetLocalPosition(Point(v)); }};
// Goes through RestScales, where ScalePunch also enters its swings, so a punch and a scale tween
// can work on one object at once.
constexpr TweenProperty LocalScale{
    [](TweenState& t) { return Of(RestScales::Get(ObjectOf(t))); },
    [](TweenState& t, TweenValue v) { RestScales::Set(ObjectOf(t), Point(v)); }};
// Starts from a default value, not from the object's scale, because a punch is an offset. The
// swing is kept by the tween's slot, so two punches on one object stay apart, and the end needs
// the slot alone.
constexpr TweenProperty ScalePunch{
    [](TweenState&) { return TweenValue(); },
    [](TweenState& t, TweenValue v) { RestScales::Swing(ObjectOf(t), t.Slot, Point(v)); },
    [](TweenState& t) { RestScales::End(t.Slot); }};
constexpr TweenProperty LocalTurn{[](TweenState& t) { return TweenValue{ObjectOf(t)->LocalRotation()}; },
                                  [](TweenState& t, TweenValue v) { ObjectOf(t)->SetLocalRotation(v.x); }};
// A getter or setter that fails ends its tween.
constexpr TweenProperty Function{[](TweenState& t) {
                                   // Stays at its default if the getter throws. The tween is
                                   // killed then, and the return only completes the call.
                                   TweenValue value;
                                   try {
                                     value = t.Extras->GetNumber ? TweenValue{t.Extras->GetNumber()}
                                                                 : t.Extras->Get();
                                   } catch (...) {
                                     LogEscaped("tween getter");
                                     TweenPool::Get().Kill(t);
                                   }
                                   return value;
                                 },
                                 [](TweenState& t, TweenValue v) {
                                   try {
                                     // TweenTo for a float fills the number pair, OfFunctions the
                                     // general one; the empty one of the two tells which applies.
                                     if (t.Extras->SetNumber) {
                                       t.Extras->SetNumber(v.x);
                                     } else {
                                       t.Extras->Set(v);
                                     }
                                   } catch (...) {
                                     LogEscaped("tween setter");
                                     TweenPool::Get().Kill(t);
                                   }
                                 }};

RectTransform* RectOf(TweenState& tween) {
  return static_cast<RectTransform*>(tween.Object.Get());
}
constexpr TweenProperty AnchoredPlace{
    [](TweenState& t) { return Of(RectOf(t)->AnchoredPosition()); },
    [](TweenState& t, TweenValue v) { RectOf(t)->SetAnchoredPosition({v.x, v.y}); }};
constexpr TweenProperty AnchoredX{[](TweenState& t) { return TweenValue{RectOf(t)->AnchoredPosition().x}; },
                                  [](TweenState& t, TweenValue v) {
                                    // Y is read back at each write, so a tween of X and one of Y
                                    // can run on the same rectangle without undoing each other.
                                    RectOf(t)->SetAnchoredPosition({v.x, RectOf(t)->AnchoredPosition().y});
                                  }};
constexpr TweenProperty AnchoredY{[](TweenState& t) { return TweenValue{RectOf(t)->AnchoredPosition().y}; },
                                  [](TweenState& t, TweenValue v) {
                                    RectOf(t)->SetAnchoredPosition({RectOf(t)->AnchoredPosition().x, v.x});
                                  }};
constexpr TweenProperty SizeDelta{[](TweenState& t) { return Of(RectOf(t)->SizeDelta()); },
                                  [](TweenState& t, TweenValue v) { RectOf(t)->SetSizeDelta({v.x, v.y}); }};

SceneObject* OwnerOf(SceneObject* object) {
  return object;
}
// Files a rectangle's tweens under its scene object, so they share a target with that object's own
// tweens.
SceneObject* OwnerOf(RectTransform* rect) {
  return rect->Owner();
}

// None without an object. `object` is a scene object or a rectangle.
template <class T>
TweenState* New(const TweenProperty& property, T* object, TweenValue to, float seconds,
                TweenPath path = TweenPath::Straight) {
  // The callers pass this null on as an empty handle, so a missing object needs no check before a
  // tween is asked for.
  if (!object) return nullptr;
  TweenState& tween = TweenPool::Get().At(TweenPool::Get().New());
  tween.Property = &property;
  tween.Object = object;
  // The end value for now. Once the tween has begun, the field holds the difference from the
  // start, as RestScale relies on. For punches and shakes it is the strength.
  tween.Change = to;
  // Negative and NaN durations become 0.
  tween.Duration = seconds > 0 ? seconds : 0;
  tween.Path = path;
  TweenPool::Get().SetTarget(tween.Slot, OwnerOf(object)->InstanceId());
  return &tween;
}
Tween Handle(const TweenState* tween) {
  return tween ? TweenPool::HandleOf(*tween) : Tween();
}

template <class T>
Tween Jump(const TweenProperty& property, T* object, Vector3 to, float height, int jumps, float seconds) {
  TweenState* tween = New(property, object, Of(to), seconds, TweenPath::Jump);
  if (!tween) return {};
  // Otherwise the jump would run on the default ease, which is fast at first.
  tween->Ease = Ease::Linear;
  tween->Amount = height;
  tween->Count = std::max(jumps, 1);
  return Handle(tween);
}

Tween Swing(TweenPath path, const TweenProperty& property, SceneObject* object, TweenValue by, float seconds,
            int vibrato, float amount, bool fades) {
  TweenState* tween = New(property, object, by, seconds, path);
  if (!tween) return {};
  static uint32_t seed = 0;
  // Counted, not random: each swing gets a seed of its own, and the same order of calls gives the
  // same seeds.
  tween->Seed = ++seed;
  tween->Amount = amount;
  tween->Fades = fades;
  // Out and back at least.
  constexpr int MostSwings = 1000;
  // Vibrato counts per second: 10 over 0.5 s gives 5, while 10 over 0.1 s gives 1 and is raised to
  // 2.
  tween->Count = std::clamp(ToInt32(std::round(vibrato * tween->Duration)), 2, MostSwings);
  return Handle(tween);
}

// None if the owner is gone already.
TweenState* NewOfFunctions(const CallbackOwner& owner, TweenValue to, float seconds) {
  if (owner.IsGone()) return nullptr;
  TweenState& tween = TweenPool::Get().At(TweenPool::Get().New());
  TweenPool::Get().ExtrasOf(tween).Owner = owner.Get();
  tween.Property = &Function;
  tween.Change = to;
  tween.Duration = seconds > 0 ? seconds : 0;
  // No owner at all is allowed, and differs from one that is gone: the tween then runs without a
  // target.
  if (owner.Get()) Handle(&tween).SetTarget(owner.Get());
  return &tween;
}

Tween OfFunctions(const CallbackOwner& owner, std::function<TweenValue()> get,
                  std::function<void(TweenValue)> set, TweenValue to, float seconds) {
  TweenState* tween = NewOfFunctions(owner, to, seconds);
  if (!tween) return {};
  tween->Extras->Get = std::move(get);
  tween->Extras->Set = std::move(set);
  return Handle(tween);
}

}  // namespace

Tween TweenTo(CallbackOwner owner, std::function<float()> get, std::function<void(float)> set, float to,
              float seconds) {
  TweenState* tween = NewOfFunctions(owner, {to}, seconds);
  if (!tween) return {};
  tween->Extras->GetNumber = std::move(get);
  tween->Extras->SetNumber = std::move(set);
  return Handle(tween);
}
Tween TweenTo(CallbackOwner owner, std::function<Vector3()> get, std::function<void(Vector3)> set, Vector3 to,
              float seconds) {
  return OfFunctions(
      owner, [get = std::move(get)] { return Of(get()); },
      [set = std::move(set)](TweenValue v) { set(Point(v)); }, Of(to), seconds);
}
Tween TweenTo(CallbackOwner owner, std::function<Color()> get, std::function<void(Color)> set, Color to,
              float seconds) {
  return OfFunctions(
      owner,
      [get = std::move(get)] {
        Color c = get();
        return TweenValue{c.r, c.g, c.b, c.a};
      },
      [set = std::move(set)](TweenValue v) { set({v.x, v.y, v.z, v.w}); }, {to.r, to.g, to.b, to.a}, seconds);
}
Tween CallAfter(float seconds, CallbackOwner owner, std::function<void()> call) {
  // No property, end value or duration is set. The delay does the waiting, and its end starts the
  // tween, which makes the call.
  TweenState& tween = TweenPool::Get().At(TweenPool::Get().New());
  return Handle(&tween).SetTarget(owner.Get()).SetDelay(seconds).OnStart(owner, std::move(call));
}

Tween MoveTo(SceneObject* object, Vector3 worldPosition, float seconds) {
  return Handle(New(Place, object, Of(worldPosition), seconds));
}
Tween LocalMoveTo(SceneObject* object, Vector3 position, float seconds) {
  return Handle(New(LocalPlace, object, Of(position), seconds));
}
Tween ScaleTo(SceneObject* object, Vector3 scale, float seconds) {
  return Handle(New(LocalScale, object, Of(scale), seconds));
}
Tween ScaleTo(SceneObject* object, float scale, float seconds) {
  return ScaleTo(object, Vector3(scale, scale, scale), seconds);
}
Vector3 RestScale(const SceneObject* object) {
  // Looks only for LocalScale, so a running punch doesn't count. The object must not be null.
  const TweenState* tween = TweenPool::Get().Youngest(object->InstanceId(), LocalScale);
  if (!tween || tween->IsComplete) return RestScales::Get(object);
  // A tween that hasn't begun and was given no start has no usable From yet, so the present scale
  // stands in for it.
  const TweenValue from = tween->HasBegun || tween->HasFrom ? tween->From : Of(RestScales::Get(object));
  // From 1 to 1.2 with two yoyo loops ends at 1, with three at 1.2. An endless tween has no end,
  // so its start counts as the rest.
  const bool comesBack = tween->Loops < 0 || (tween->LoopType == LoopType::Yoyo && tween->Loops % 2 == 0);
  if (comesBack) return Point(from);
  // Going from 1 to 1.2, Change is 1.2 before the beginning and 0.2 after it; both give 1.2. A
  // relative tween's Change is a difference from the first.
  return Point(tween->HasBegun || tween->IsRelative ? from + tween->Change : tween->Change);
}
Tween TurnTo(SceneObject* object, float degrees, float seconds, TurnMode mode) {
  TweenPath path = mode == TurnMode::Shortest ? TweenPath::ShortestTurn : TweenPath::Straight;
  TweenState* tween = New(LocalTurn, object, {degrees}, seconds, path);
  // At 30 degrees, a turn by 90 with Add ends at 120; the other modes take 90 as the angle to
  // reach.
  if (tween) tween->IsRelative = mode == TurnMode::Add;
  return Handle(tween);
}

Tween AnchorMoveTo(RectTransform* rect, Vector2 anchoredPosition, float seconds) {
  return Handle(New(AnchoredPlace, rect, Of(anchoredPosition), seconds));
}
Tween AnchorMoveXTo(RectTransform* rect, float x, float seconds) {
  return Handle(New(AnchoredX, rect, {x}, seconds));
}
Tween AnchorMoveYTo(RectTransform* rect, float y, float seconds) {
  return Handle(New(AnchoredY, rect, {y}, seconds));
}
Tween SizeTo(RectTransform* rect, Vector2 sizeDelta, float seconds) {
  return Handle(New(SizeDelta, rect, Of(sizeDelta), seconds));
}

Tween PunchPosition(SceneObject* object, Vector3 by, float seconds, int vibrato, float elasticity) {
  // Punches pass their elasticity where shakes pass randomness, as the Amount, and always fade.
  return Swing(TweenPath::Punch, LocalPlace, object, Of(by), seconds, vibrato, elasticity, true);
}
Tween PunchRotation(SceneObject* object, float degrees, float seconds, int vibrato, float elasticity) {
  return Swing(TweenPath::Punch, LocalTurn, object, {degrees}, seconds, vibrato, elasticity, true);
}
Tween PunchScale(SceneObject* object, Vector3 by, float seconds, int vibrato, float elasticity) {
  // With LocalScale instead, RestScale would take the punch for a lasting change of scale.
  return Swing(TweenPath::Punch, ScalePunch, object, Of(by), seconds, vibrato, elasticity, true);
}
Tween ShakePosition(SceneObject* object, float seconds, Vector3 strength, int vibrato, float randomness,
                    bool fadeOut) {
  // The strength travels as Change, one number for each axis, and the caller decides whether it
  // fades.
  return Swing(TweenPath::Shake, LocalPlace, object, Of(strength), seconds, vibrato, randomness, fadeOut);
}
Tween ShakeRotation(SceneObject* object, float seconds, float degrees, int vibrato, float randomness,
                    bool fadeOut) {
  return Swing(TweenPath::Shake, LocalTurn, object, {degrees}, seconds, vibrato, randomness, fadeOut);
}

Tween JumpTo(SceneObject* object, Vector3 worldPosition, float height, int jumps, float seconds) {
  return Jump(Place, object, worldPosition, height, jumps, seconds);
}
Tween LocalJumpTo(SceneObject* object, Vector3 position, float height, int jumps, float seconds) {
  return Jump(LocalPlace, object, position, height, jumps, seconds);
}
Tween AnchorJumpTo(RectTransform* rect, Vector2 anchoredPosition, float height, int jumps, float seconds) {
  // The 2D position becomes a Vector3 for Jump's parameter; AnchoredPlace writes only x and y
  // back.
  return Jump(AnchoredPlace, rect, anchoredPosition, height, jumps, seconds);
}

}  // namespace engine
