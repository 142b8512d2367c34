/*
 * Turns stored animation settings into tweens of a UI element's position, turn, scale and alpha.
 * The methods that play something hand over to shared templates, and a small struct per channel
 * tells those where the settings lie and how the value is written. Play wraps the tween in a
 * sequence whose id is made of element, animation type and channel. Stopping and rewinding find
 * the sequences by that id alone, as no list of running animations is kept here. Nothing here
 * stops an older animation before a new one starts; StartLoopAnimation, for one, does that itself.
 */
#include "frameworks/ui/UIAnimation/UIAnimator.h"

#include <fmt/format.h>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"

namespace Orvo::UI::Animation {

using namespace engine;

namespace {

// Added to the length of every punch: with a Duration of 0.5 and no delay, onComplete comes after
// 0.55 seconds.
constexpr float SettleSeconds = 0.05f;

// What plays one channel of an animation. It ends silently with its target.
struct Channel {
  // Must not be null, since Id reads its instance id.
  engine::RectTransform* Target;
  AnimationType Type;
  AnimationAction Action;

  // The type is part of the id, so a Show move and a Loop move on one element are stopped
  // separately.
  TweenId Id() const { return {Target->InstanceId(), static_cast<int>(Type), static_cast<int>(Action)}; }
};

// The tween's own delay counts within.
Sequence Play(Tween tween, Channel channel, UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  // The sequence starts by itself. It is returned so that PlayLoop can add repeats and pause it;
  // the other callers just let it run.
  Sequence sequence;
  sequence.Append(tween);
  sequence.SetId(channel.Id()).SetTarget(channel.Target).SetUnscaled();
  if (onStart) sequence.OnStart(channel.Target, std::move(onStart));
  if (onComplete) sequence.OnComplete(channel.Target, std::move(onComplete));
  return sequence;
}

// Adds a group where there is none, so any element can fade. An instant fade does this too, even
// with its channel disabled.
CanvasGroup* GroupOf(engine::RectTransform* target) {
  return target->Owner()->GetOrAddComponent<CanvasGroup>();
}

// Keeps the depth scale at 1, whatever z the settings hold.
Vector3 Flat(Vector3 scale) {
  return {scale.x, scale.y, 1};
}

// What differs between the channels: where their settings are, and how to set and to change their value.

struct Moving {
  using Value = Vector3;
  // Goes into the id of the tweens, so it must differ from channel to channel; two with the same
  // action would be stopped together.
  static constexpr AnimationAction Action = AnimationAction::Move;
  static const TweenMove& Of(const UIAnimation& animation) { return animation.Move; }
  static void Set(engine::RectTransform* target, Vector3 place) { target->SetAnchoredPosition3D(place); }
  static Tween To(engine::RectTransform* target, Vector3 place, const TweenMove&, float seconds) {
    return TweenTo(
        target, [target] { return target->AnchoredPosition3D(); },
        [target](Vector3 position) { target->SetAnchoredPosition3D(position); }, place, seconds);
  }
  // On the sheet: loops and states leave the depth alone.
  static Vector3 Beside(engine::RectTransform* target, Vector3 start, Vector3 by) {
    return {start.x + by.x, start.y + by.y, target->AnchoredPosition3D().z};
  }
};

struct Turning {
  using Value = float;  // degrees
  static constexpr AnimationAction Action = AnimationAction::Rotate;
  static const TweenRotate& Of(const UIAnimation& animation) { return animation.Rotate; }
  static void Set(engine::RectTransform* target, float degrees) {
    target->Owner()->SetLocalRotation(degrees);
  }
  // Only this channel reads its settings here, for the rotate mode. The others take the parameter
  // as well, so that the templates can call every To in the same way.
  static Tween To(engine::RectTransform* target, float degrees, const TweenRotate& rotate, float seconds) {
    return TurnIn(target->Owner(), degrees, seconds, rotate.RotateMode);
  }
};

struct Scaling {
  using Value = Vector3;
  static constexpr AnimationAction Action = AnimationAction::Scale;
  static const TweenScale& Of(const UIAnimation& animation) { return animation.Scale; }
  static void Set(engine::RectTransform* target, Vector3 scale) { target->Owner()->SetLocalScale(scale); }
  static Tween To(engine::RectTransform* target, Vector3 scale, const TweenScale&, float seconds) {
    return ScaleTo(target->Owner(), scale, seconds);
  }
};

struct Fading {
  using Value = float;
  static constexpr AnimationAction Action = AnimationAction::Fade;
  static const TweenFade& Of(const UIAnimation& animation) { return animation.Fade; }
  static void Set(engine::RectTransform* target, float alpha) { GroupOf(target)->SetAlpha(alpha); }
  static Tween To(engine::RectTransform* target, float alpha, const TweenFade&, float seconds) {
    return FadeTo(GroupOf(target), alpha, seconds);
  }
};

// A tween to `value` with the channel's delay and ease.
template <class Way>
Tween TimedTo(engine::RectTransform* target, const UIAnimation& animation, typename Way::Value value) {
  // Works for every channel because their settings share the names Duration, StartDelay and Ease.
  const auto& stored = Way::Of(animation);
  Tween tween = Way::To(target, value, stored, stored.Duration);
  tween.SetDelay(stored.StartDelay);
  // Decided at compile time: settings without an OverShot field get the plain ease and still
  // compile.
  if constexpr (requires { stored.OverShot; }) return tween.SetEase(stored.Ease, stored.OverShot);
  return tween.SetEase(stored.Ease);
}

template <class Way>
void PlayTo(engine::RectTransform* target, const UIAnimation& animation, typename Way::Value start,
            typename Way::Value end, bool isInstant, UIAnimator::Callback onStart,
            UIAnimator::Callback onComplete) {
  // The instant case comes before the test for Enabled, so it writes the end value for disabled
  // channels too. Both callbacks then run before the method returns.
  if (isInstant) {
    Way::Set(target, end);
    onStart();
    onComplete();
  } else if (Way::Of(animation).Enabled) {
    // Written now and not when the tween begins: with a StartDelay of 0.3 the element waits those
    // 0.3 seconds at its start value, not wherever it was. A disabled channel gets here in neither
    // branch, so its value stays and neither callback runs.
    Way::Set(target, start);
    Play(TimedTo<Way>(target, animation, end), {target, animation.AnimationType, Way::Action},
         std::move(onStart), std::move(onComplete));
  }
}

// Loops, punches and states play only where the whole animation is of that type.
template <class Way>
bool Plays(const UIAnimation& animation, AnimationType type) {
  // A Show animation given to MoveLoop therefore does nothing at all, and its callbacks are not
  // called.
  return Way::Of(animation).Enabled && animation.AnimationType == type;
}

// First to one end in half the time, then to the other and back. Stored loops count twice: the swing repeats
// that often, and so does the sequence around it.
template <class Way>
void PlayLoop(engine::RectTransform* target, const UIAnimation& animation, typename Way::Value oneEnd,
              typename Way::Value otherEnd, UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  if (!Plays<Way>(animation, AnimationType::Loop)) return;
  const Channel channel{target, AnimationType::Loop, Way::Action};
  const auto& stored = Way::Of(animation);
  // Leads from the present value to the first end. With a Duration of 1, rest 0 and ends -10 and
  // 10 it covers 10 units in 0.5 seconds; the swing then covers 20 in 1 second, which is the same
  // average speed. It keeps the default ease, as only the swing gets the stored one.
  Tween leadIn = Way::To(target, oneEnd, stored, stored.Duration * 0.5f);
  leadIn.SetDelay(stored.StartDelay);
  Tween swing = TimedTo<Way>(target, animation, otherEnd);
  // The lead-in has already waited out the StartDelay. Left on the swing, the delay would be
  // inside the sequence and return with each of its repeats.
  swing.SetDelay(0);
  // Within a sequence an endless tween has no end; there the sequence alone repeats.
  if (stored.NumberOfLoops > 0) swing.SetLoops(stored.NumberOfLoops, stored.LoopType);

  Sequence repeated = Play(swing, channel, {}, onComplete);
  // With NumberOfLoops at 3 the swing makes 3 passes and the sequence repeats them 3 times, 9
  // passes in all.
  repeated.SetLoops(stored.NumberOfLoops, stored.LoopType);
  // Hooked to the kill as well, so that a loop which is stopped before its end still reports.
  if (onComplete) repeated.OnKill(target, onComplete);
  // Holds the swing back until the lead-in completes and plays it; otherwise both would change the
  // same value at once. The two share one id, so a stop also finds the swing while it waits.
  repeated.Pause();
  Play(leadIn, channel, std::move(onStart), {target, [repeated]() mutable { repeated.Play(); }});
}

template <class Way>
void PlayState(engine::RectTransform* target, const UIAnimation& animation, typename Way::Value value,
               UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  // Unlike PlayTo, no start value is set: the tween leaves from the present value, so changing
  // from one state to another does not jump.
  if (!Plays<Way>(animation, AnimationType::State)) return;
  Play(TimedTo<Way>(target, animation, value), {target, AnimationType::State, Way::Action},
       std::move(onStart), std::move(onComplete));
}

// After the swing `settle` brings the element back to its very place.
template <class Way, class Settle>
void PlayPunch(engine::RectTransform* target, const UIAnimation& animation, Tween punch, Settle settle,
               UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  // onComplete moves into the settling tween, so the caller hears of the end only when the element
  // is back at rest, not when the swing is over.
  auto end = [target, settle, onComplete = std::move(onComplete)] {
    settle().OnComplete(target, onComplete);
  };
  Play(punch.SetDelay(Way::Of(animation).StartDelay), {target, AnimationType::Punch, Way::Action},
       std::move(onStart), {target, std::move(end)});
}

}  // namespace

// Coming and going -----------------------------------------------------------------------------------------

void UIAnimator::Move(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                      bool instantAction, Callback onStart, Callback onComplete) {
  PlayTo<Moving>(target, animation, start, end, instantAction, std::move(onStart), std::move(onComplete));
}
// Elements turn in the plane only: z is the angle in degrees, and x and y of both vectors are
// ignored.
void UIAnimator::Rotate(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                        bool instantAction, Callback onStart, Callback onComplete) {
  PlayTo<Turning>(target, animation, start.z, end.z, instantAction, std::move(onStart),
                  std::move(onComplete));
}
void UIAnimator::Scale(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                       bool instantAction, Callback onStart, Callback onComplete) {
  PlayTo<Scaling>(target, animation, Flat(start), Flat(end), instantAction, std::move(onStart),
                  std::move(onComplete));
}
void UIAnimator::Fade(Rect* target, const UIAnimation& animation, float start, float end, bool instantAction,
                      Callback onStart, Callback onComplete) {
  PlayTo<Fading>(target, animation, Clamp01(start), instantAction ? end : Clamp01(end), instantAction,
                 std::move(onStart), std::move(onComplete));
}

void UIAnimator::RunShowHideAnimation(Rect* target, const UIAnimation& animation, bool instant,
                                      UIRestValues& owner) {
  const Vector3 position, rotation, scale{1, 1, 1};
  const float alpha = 1;

  // The reset has to come before the move, because an instant move writes its end value over it.
  // In a Hide that only fades, position, turn and scale go back to the stored rest values here and
  // in the next steps, and only the alpha is tweened. No callbacks are passed on, so callers have
  // to time the end themselves.
  if (instant || !animation.Move.Enabled) owner.ResetPosition();
  Move(target, animation, GetAnimationMoveFrom(target, animation, position),
       GetAnimationMoveTo(target, animation, position), instant);

  if (instant || !animation.Rotate.Enabled) owner.ResetRotation();
  Rotate(target, animation, GetAnimationRotateFrom(animation, rotation),
         GetAnimationRotateTo(animation, rotation), instant);

  if (instant || !animation.Scale.Enabled) owner.ResetScale();
  Scale(target, animation, GetAnimationScaleFrom(animation, scale), GetAnimationScaleTo(animation, scale),
        instant);

  if (instant || !animation.Fade.Enabled) owner.ResetAlpha();
  Fade(target, animation, GetAnimationFadeFrom(animation, alpha), GetAnimationFadeTo(animation, alpha),
       instant);
}

// Loops, punches, states -----------------------------------------------------------------------------------

void UIAnimator::MoveLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                          Callback onComplete) {
  // With a start of (10, 20) and a By of (5, 0) the element swings between (5, 20) and (15, 20).
  const Vector3 by = animation.Move.By;
  PlayLoop<Moving>(target, animation, Moving::Beside(target, start, -by), Moving::Beside(target, start, by),
                   std::move(onStart), std::move(onComplete));
}
void UIAnimator::RotateLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  // By is the reach to each side, so a start of 0 and a By of 15 give a swing of 30 degrees, from
  // -15 to 15.
  const float by = animation.Rotate.By.z;
  PlayLoop<Turning>(target, animation, start.z - by, start.z + by, std::move(onStart), std::move(onComplete));
}
void UIAnimator::ScaleLoop(Rect* target, const UIAnimation& animation, Callback onStart,
                           Callback onComplete) {
  PlayLoop<Scaling>(target, animation, animation.Scale.From, Flat(animation.Scale.To), std::move(onStart),
                    std::move(onComplete));
}
// Needs no rest value, just like ScaleLoop: From and To are absolute ends, not offsets as in the
// move and turn loops.
void UIAnimator::FadeLoop(Rect* target, const UIAnimation& animation, Callback onStart, Callback onComplete) {
  PlayLoop<Fading>(target, animation, animation.Fade.From, animation.Fade.To, std::move(onStart),
                   std::move(onComplete));
}

void UIAnimator::MovePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                           Callback onComplete) {
  // PlayPunch makes no such test, and its punch tween is built as an argument, so the check has to
  // come first in each punch method.
  if (!Plays<Moving>(animation, AnimationType::Punch)) return;
  const TweenMove& move = animation.Move;
  PlayPunch<Moving>(
      target, animation,
      PunchPosition(target->Owner(), Vector3(move.By.XY()), move.Duration, move.Vibrato, move.Elasticity),
      [target, start] { return AnchorMoveTo(target, start.XY(), SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}
void UIAnimator::RotatePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                             Callback onComplete) {
  if (!Plays<Turning>(animation, AnimationType::Punch)) return;
  const TweenRotate& rotate = animation.Rotate;
  SceneObject* object = target->Owner();
  PlayPunch<Turning>(
      target, animation,
      PunchRotation(object, rotate.By.z, rotate.Duration, rotate.Vibrato, rotate.Elasticity),
      [object, start] { return TurnTo(object, start.z, SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}
void UIAnimator::ScalePunch(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  if (!Plays<Scaling>(animation, AnimationType::Punch)) return;
  TweenScale& scale = animation.Scale;
  // Written into the caller's stored settings, which is why the animation is not const here. It
  // keeps the punch off the depth scale.
  scale.By.z = 0;
  SceneObject* object = target->Owner();
  PlayPunch<Scaling>(
      target, animation, PunchScale(object, scale.By, scale.Duration, scale.Vibrato, scale.Elasticity),
      [object, start] { return ScaleTo(object, start, SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}

// The offset counts from start, not from the present place, so playing the same state twice does
// not add up.
void UIAnimator::MoveState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                           Callback onComplete) {
  PlayState<Moving>(target, animation, Moving::Beside(target, start, animation.Move.By), std::move(onStart),
                    std::move(onComplete));
}
void UIAnimator::RotateState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                             Callback onComplete) {
  PlayState<Turning>(target, animation, start.z + animation.Rotate.By.z, std::move(onStart),
                     std::move(onComplete));
}
void UIAnimator::ScaleState(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  // Must come before the sum below, which reads By. A start of (1, 1, 1) and a By of (0.1, 0.1, 5)
  // thus lead to (1.1, 1.1, 1). Animations of other types keep their stored z.
  if (Plays<Scaling>(animation, AnimationType::State)) animation.Scale.By.z = 0;
  PlayState<Scaling>(target, animation, start + animation.Scale.By, std::move(onStart),
                     std::move(onComplete));
}
void UIAnimator::FadeState(Rect* target, const UIAnimation& animation, float start, Callback onStart,
                           Callback onComplete) {
  // Clamped because the sum can leave the range: a start of 0.8 and a By of 0.5 end at 1, not at
  // 1.3.
  PlayState<Fading>(target, animation, Clamp01(start + animation.Fade.By), std::move(onStart),
                    std::move(onComplete));
}

// Control --------------------------------------------------------------------------------------------------

namespace {
// Stopping and rewinding walk this list, so a channel missing from it would keep running after a
// stop.
constexpr AnimationAction AllChannels[] = {AnimationAction::Move, AnimationAction::Rotate,
                                           AnimationAction::Scale, AnimationAction::Fade};
}

// Channels without a running tween need no test of their own, as the ids are built from the
// arguments alone.
void UIAnimator::StopAnimations(Rect* target, AnimationType animationType, bool complete) {
  if (!target) return;
  for (AnimationAction action : AllChannels)
    Tweens::Kill(Channel{target, animationType, action}.Id(), complete);
}

// Needs a target, unlike StopAnimations, because the ids are built from it straight away.
void UIAnimator::ResetAnimations(Rect* target, AnimationType animationType) {
  for (AnimationAction action : AllChannels) Tweens::Rewind(Channel{target, animationType, action}.Id());
}

// Adds no group: an element without one is left as it is, and so is a null target.
void UIAnimator::ResetCanvasGroup(Rect* target, bool interactable, bool blocksRaycasts) {
  CanvasGroup* group = target ? target->GetComponent<CanvasGroup>() : nullptr;
  if (!group) return;
  group->SetInteractable(interactable);
  group->SetBlocksRaycasts(blocksRaycasts);
}

// A readable name only. The tweens themselves carry the numeric id from Channel::Id, so this text
// does not find them.
std::string UIAnimator::GetTweenId(const Rect* target, AnimationType animationType, AnimationAction action) {
  return fmt::format("{}-{}-{}", target->InstanceId(), EnumName(animationType), EnumName(action));
}

}  // namespace Orvo::UI::Animation
