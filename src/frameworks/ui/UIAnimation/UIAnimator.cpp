#include "frameworks/ui/UIAnimation/UIAnimator.h"

#include <fmt/format.h>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"

namespace Orvo::UI::Animation {

using namespace engine;

namespace {

constexpr float SettleSeconds = 0.05f;

// What plays one channel of an animation. It ends silently with its target.
struct Channel {
  engine::RectTransform* Target;
  AnimationType Type;
  AnimationAction Action;

  TweenId Id() const { return {Target->InstanceId(), static_cast<int>(Type), static_cast<int>(Action)}; }
};

// The tween's own delay counts within.
Sequence Play(Tween tween, Channel channel, UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  Sequence sequence;
  sequence.Append(tween);
  sequence.SetId(channel.Id()).SetTarget(channel.Target).SetUnscaled();
  if (onStart) sequence.OnStart(channel.Target, std::move(onStart));
  if (onComplete) sequence.OnComplete(channel.Target, std::move(onComplete));
  return sequence;
}

// First half a way to one end, then to the other end and back for ever.
void PlayLoop(Tween leadIn, Tween loop, Channel channel, int loops, LoopType loopType,
              UIAnimator::Callback onStart, UIAnimator::Callback onComplete) {
  // Within a sequence an endless tween has no end; there the sequence alone repeats.
  if (loops > 0) loop.SetLoops(loops, loopType);
  Sequence repeated = Play(loop, channel, {}, onComplete);
  repeated.SetLoops(loops, loopType);
  if (onComplete) repeated.OnKill(channel.Target, onComplete);
  repeated.Pause();
  Play(leadIn, channel, std::move(onStart), {channel.Target, [repeated]() mutable { repeated.Play(); }});
}

void PlayPunch(Tween punch, Channel channel, std::function<Tween()> settle, UIAnimator::Callback onStart,
               UIAnimator::Callback onComplete) {
  auto end = [channel, settle = std::move(settle), onComplete = std::move(onComplete)] {
    settle().OnComplete(channel.Target, onComplete);
  };
  Play(punch, channel, std::move(onStart), {channel.Target, std::move(end)});
}

Tween MoveRect(engine::RectTransform* target, Vector3 to, float seconds) {
  return TweenTo(
      target, [target] { return target->AnchoredPosition3D(); },
      [target](Vector3 position) { target->SetAnchoredPosition3D(position); }, to, seconds);
}

Vector3 Flat(Vector3 scale) {
  return {scale.x, scale.y, 1};
}

CanvasGroup* GroupOf(engine::RectTransform* target) {
  return target->Owner()->GetOrAddComponent<CanvasGroup>();
}

}  // namespace

void UIAnimator::Move(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                      bool instantAction, Callback onStart, Callback onComplete) {
  const TweenMove& move = animation.Move;
  if (instantAction) {
    target->SetAnchoredPosition3D(end);
    onStart();
    onComplete();
  } else if (move.Enabled) {
    target->SetAnchoredPosition3D(start);
    Tween tween = MoveRect(target, end, move.Duration);
    tween.SetDelay(move.StartDelay).SetEase(move.Ease, move.OverShot);
    Play(tween, {target, animation.AnimationType, AnimationAction::Move}, std::move(onStart),
         std::move(onComplete));
  }
}

void UIAnimator::Rotate(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                        bool instantAction, Callback onStart, Callback onComplete) {
  const TweenRotate& rotate = animation.Rotate;
  if (instantAction) {
    target->Owner()->SetLocalRotation(end.z);
    onStart();
    onComplete();
  } else if (rotate.Enabled) {
    target->Owner()->SetLocalRotation(start.z);
    Tween tween = TurnIn(target->Owner(), end.z, rotate.Duration, rotate.RotateMode);
    tween.SetDelay(rotate.StartDelay).SetEase(rotate.Ease);
    Play(tween, {target, animation.AnimationType, AnimationAction::Rotate}, std::move(onStart),
         std::move(onComplete));
  }
}

void UIAnimator::Scale(Rect* target, const UIAnimation& animation, Vector3 start, Vector3 end,
                       bool instantAction, Callback onStart, Callback onComplete) {
  const TweenScale& scale = animation.Scale;
  if (instantAction) {
    target->Owner()->SetLocalScale(Flat(end));
    onStart();
    onComplete();
  } else if (scale.Enabled) {
    target->Owner()->SetLocalScale(Flat(start));
    Tween tween = ScaleTo(target->Owner(), Flat(end), scale.Duration);
    tween.SetDelay(scale.StartDelay).SetEase(scale.Ease, scale.OverShot);
    Play(tween, {target, animation.AnimationType, AnimationAction::Scale}, std::move(onStart),
         std::move(onComplete));
  }
}

void UIAnimator::Fade(Rect* target, const UIAnimation& animation, float start, float end, bool instantAction,
                      Callback onStart, Callback onComplete) {
  const TweenFade& fade = animation.Fade;
  if (instantAction) {
    GroupOf(target)->SetAlpha(end);
    onStart();
    onComplete();
  } else if (fade.Enabled) {
    GroupOf(target)->SetAlpha(Clamp01(start));
    Tween tween = FadeTo(GroupOf(target), Clamp01(end), fade.Duration);
    tween.SetDelay(fade.StartDelay).SetEase(fade.Ease);
    Play(tween, {target, animation.AnimationType, AnimationAction::Fade}, std::move(onStart),
         std::move(onComplete));
  }
}

void UIAnimator::RunShowHideAnimation(Rect* target, const UIAnimation& animation, bool instant,
                                      UIRestValues& owner) {
  const Vector3 position, rotation, scale{1, 1, 1};
  const float alpha = 1;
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

// The value at the start or the end of coming or going. A disabled animation leaves the element at rest;
// types other than Show and Hide have no such value.
Vector3 UIAnimator::GetAnimationMoveFrom(Rect* target, const UIAnimation& animation, Vector3 start) {
  if (!animation.Enabled()) return start;
  const TweenMove& move = animation.Move;
  switch (animation.AnimationType) {
    case AnimationType::Show:
      return move.UseCustomFromAndTo ? move.From : GetToPositionByDirection(target, animation, start);
    case AnimationType::Hide:
      return move.UseCustomFromAndTo ? move.From : start;
    default:
      return {};
  }
}

Vector3 UIAnimator::GetAnimationMoveTo(Rect* target, const UIAnimation& animation, Vector3 start) {
  if (!animation.Enabled()) return start;
  const TweenMove& move = animation.Move;
  switch (animation.AnimationType) {
    case AnimationType::Show:
      return move.UseCustomFromAndTo ? move.To : start;
    case AnimationType::Hide:
      return move.UseCustomFromAndTo ? move.To : GetToPositionByDirection(target, animation, start);
    default:
      return {};
  }
}

namespace {

// Turn, scale and fade always come from `From` and go to `To`; only the other end can be the rest value.
template <class Stored, class Value>
Value FromOf(const UIAnimation& animation, const Stored& channel, Value start, Value otherwise) {
  if (!animation.Enabled()) return start;
  if (animation.AnimationType == AnimationType::Show) return channel.From;
  if (animation.AnimationType == AnimationType::Hide)
    return channel.UseCustomFromAndTo ? channel.From : start;
  return otherwise;
}
template <class Stored, class Value>
Value ToOf(const UIAnimation& animation, const Stored& channel, Value start, Value otherwise) {
  if (!animation.Enabled()) return start;
  if (animation.AnimationType == AnimationType::Show) return channel.UseCustomFromAndTo ? channel.To : start;
  if (animation.AnimationType == AnimationType::Hide) return channel.To;
  return otherwise;
}

}  // namespace

Vector3 UIAnimator::GetAnimationRotateFrom(const UIAnimation& animation, Vector3 start) {
  return FromOf(animation, animation.Rotate, start, Vector3());
}
Vector3 UIAnimator::GetAnimationRotateTo(const UIAnimation& animation, Vector3 start) {
  return ToOf(animation, animation.Rotate, start, Vector3());
}
Vector3 UIAnimator::GetAnimationScaleFrom(const UIAnimation& animation, Vector3 start) {
  return FromOf(animation, animation.Scale, start, Vector3(1, 1, 1));
}
Vector3 UIAnimator::GetAnimationScaleTo(const UIAnimation& animation, Vector3 start) {
  return ToOf(animation, animation.Scale, start, Vector3(1, 1, 1));
}
float UIAnimator::GetAnimationFadeFrom(const UIAnimation& animation, float start) {
  return FromOf(animation, animation.Fade, start, 1.0f);
}
float UIAnimator::GetAnimationFadeTo(const UIAnimation& animation, float start) {
  return ToOf(animation, animation.Fade, start, 1.0f);
}

Vector3 UIAnimator::GetToPositionByDirection(Rect* target, const UIAnimation& animation, Vector3 start) {
  Canvas* canvas = target->GetComponent<Canvas>();
  if (!canvas) return {};
  Vector2 screen = canvas->Root()->GetRect()->Size();
  Vector2 reach = screen * 0.5f + target->Size() * target->Pivot();
  switch (animation.Move.Direction) {
    case Direction::Left:
      return {-reach.x, start.y, start.z};
    case Direction::Right:
      return {reach.x, start.y, start.z};
    case Direction::Top:
      return {start.x, reach.y, start.z};
    case Direction::Bottom:
      return {start.x, -reach.y, start.z};
    case Direction::TopLeft:
      return {-reach.x, reach.y, start.z};
    case Direction::TopCenter:
      return {0, reach.y, start.z};
    case Direction::TopRight:
      return {reach.x, reach.y, start.z};
    case Direction::MiddleLeft:
      return {-reach.x, 0, start.z};
    case Direction::MiddleCenter:
      return {0, 0, start.z};
    case Direction::MiddleRight:
      return {reach.x, 0, start.z};
    case Direction::BottomLeft:
      return {-reach.x, -reach.y, start.z};
    case Direction::BottomCenter:
      return {0, -reach.y, start.z};
    case Direction::BottomRight:
      return {reach.x, -reach.y, start.z};
    case Direction::CustomPosition:
      return animation.Move.CustomPosition;
  }
  return {};
}

Animation::Direction UIAnimator::ReverseDirection(Animation::Direction direction) {
  switch (direction) {
    case Direction::Left:
      return Direction::Right;
    case Direction::Right:
      return Direction::Left;
    case Direction::Top:
      return Direction::Bottom;
    case Direction::Bottom:
      return Direction::Top;
    case Direction::TopLeft:
      return Direction::BottomRight;
    case Direction::TopCenter:
      return Direction::BottomCenter;
    case Direction::TopRight:
      return Direction::BottomLeft;
    case Direction::MiddleLeft:
      return Direction::MiddleRight;
    case Direction::MiddleCenter:
      return Direction::MiddleCenter;
    case Direction::MiddleRight:
      return Direction::MiddleLeft;
    case Direction::BottomLeft:
      return Direction::TopRight;
    case Direction::BottomCenter:
      return Direction::TopCenter;
    case Direction::BottomRight:
      return Direction::TopLeft;
    case Direction::CustomPosition:
      return Direction::CustomPosition;
  }
  return Direction::Left;
}

void UIAnimator::MoveLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                          Callback onComplete) {
  const TweenMove& move = animation.Move;
  if (!move.Enabled || animation.AnimationType != AnimationType::Loop) return;
  Tween leadIn = AnchorMoveTo(target, (start - move.By).XY(), move.Duration * 0.5f);
  leadIn.SetDelay(move.StartDelay);
  Tween loop = AnchorMoveTo(target, (start + move.By).XY(), move.Duration);
  loop.SetEase(move.Ease, move.OverShot);
  PlayLoop(leadIn, loop, {target, AnimationType::Loop, AnimationAction::Move}, move.NumberOfLoops,
           move.LoopType, std::move(onStart), std::move(onComplete));
}

void UIAnimator::RotateLoop(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  const TweenRotate& rotate = animation.Rotate;
  if (!rotate.Enabled || animation.AnimationType != AnimationType::Loop) return;
  Tween leadIn = TurnIn(target->Owner(), start.z - rotate.By.z, rotate.Duration * 0.5f, rotate.RotateMode);
  leadIn.SetDelay(rotate.StartDelay);
  Tween loop = TurnIn(target->Owner(), start.z + rotate.By.z, rotate.Duration, rotate.RotateMode);
  loop.SetEase(rotate.Ease);
  PlayLoop(leadIn, loop, {target, AnimationType::Loop, AnimationAction::Rotate}, rotate.NumberOfLoops,
           rotate.LoopType, std::move(onStart), std::move(onComplete));
}

void UIAnimator::ScaleLoop(Rect* target, const UIAnimation& animation, Callback onStart,
                           Callback onComplete) {
  const TweenScale& scale = animation.Scale;
  if (!scale.Enabled || animation.AnimationType != AnimationType::Loop) return;
  Tween leadIn = ScaleTo(target->Owner(), scale.From, scale.Duration * 0.5f);
  leadIn.SetDelay(scale.StartDelay);
  Tween loop = ScaleTo(target->Owner(), Flat(scale.To), scale.Duration);
  loop.SetEase(scale.Ease, scale.OverShot);
  PlayLoop(leadIn, loop, {target, AnimationType::Loop, AnimationAction::Scale}, scale.NumberOfLoops,
           scale.LoopType, std::move(onStart), std::move(onComplete));
}

void UIAnimator::FadeLoop(Rect* target, const UIAnimation& animation, Callback onStart, Callback onComplete) {
  const TweenFade& fade = animation.Fade;
  if (!fade.Enabled || animation.AnimationType != AnimationType::Loop) return;
  Tween leadIn = FadeTo(GroupOf(target), fade.From, fade.Duration * 0.5f);
  leadIn.SetDelay(fade.StartDelay);
  Tween loop = FadeTo(GroupOf(target), fade.To, fade.Duration);
  loop.SetEase(fade.Ease);
  PlayLoop(leadIn, loop, {target, AnimationType::Loop, AnimationAction::Fade}, fade.NumberOfLoops,
           fade.LoopType, std::move(onStart), std::move(onComplete));
}

void UIAnimator::MovePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                           Callback onComplete) {
  const TweenMove& move = animation.Move;
  if (!move.Enabled || animation.AnimationType != AnimationType::Punch) return;
  Tween punch =
      PunchPosition(target->Owner(), Vector3(move.By.XY()), move.Duration, move.Vibrato, move.Elasticity);
  punch.SetDelay(move.StartDelay);
  PlayPunch(
      punch, {target, AnimationType::Punch, AnimationAction::Move},
      [target, start] { return AnchorMoveTo(target, start.XY(), SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}

void UIAnimator::RotatePunch(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                             Callback onComplete) {
  const TweenRotate& rotate = animation.Rotate;
  if (!rotate.Enabled || animation.AnimationType != AnimationType::Punch) return;
  SceneObject* object = target->Owner();
  Tween punch = PunchRotation(object, rotate.By.z, rotate.Duration, rotate.Vibrato, rotate.Elasticity);
  punch.SetDelay(rotate.StartDelay);
  PlayPunch(
      punch, {target, AnimationType::Punch, AnimationAction::Rotate},
      [object, start] { return TurnTo(object, start.z, SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}

void UIAnimator::ScalePunch(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  TweenScale& scale = animation.Scale;
  if (!scale.Enabled || animation.AnimationType != AnimationType::Punch) return;
  scale.By.z = 0;
  SceneObject* object = target->Owner();
  Tween punch = PunchScale(object, scale.By, scale.Duration, scale.Vibrato, scale.Elasticity);
  punch.SetDelay(scale.StartDelay);
  PlayPunch(
      punch, {target, AnimationType::Punch, AnimationAction::Scale},
      [object, start] { return ScaleTo(object, start, SettleSeconds); }, std::move(onStart),
      std::move(onComplete));
}

void UIAnimator::MoveState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                           Callback onComplete) {
  const TweenMove& move = animation.Move;
  if (!move.Enabled || animation.AnimationType != AnimationType::State) return;
  Tween tween = AnchorMoveTo(target, (start + move.By).XY(), move.Duration);
  tween.SetDelay(move.StartDelay).SetEase(move.Ease, move.OverShot);
  Play(tween, {target, AnimationType::State, AnimationAction::Move}, std::move(onStart),
       std::move(onComplete));
}

void UIAnimator::RotateState(Rect* target, const UIAnimation& animation, Vector3 start, Callback onStart,
                             Callback onComplete) {
  const TweenRotate& rotate = animation.Rotate;
  if (!rotate.Enabled || animation.AnimationType != AnimationType::State) return;
  Tween tween = TurnIn(target->Owner(), start.z + rotate.By.z, rotate.Duration, rotate.RotateMode);
  tween.SetDelay(rotate.StartDelay).SetEase(rotate.Ease);
  Play(tween, {target, AnimationType::State, AnimationAction::Rotate}, std::move(onStart),
       std::move(onComplete));
}

void UIAnimator::ScaleState(Rect* target, UIAnimation& animation, Vector3 start, Callback onStart,
                            Callback onComplete) {
  TweenScale& scale = animation.Scale;
  if (!scale.Enabled || animation.AnimationType != AnimationType::State) return;
  scale.By.z = 0;
  Tween tween = ScaleTo(target->Owner(), start + scale.By, scale.Duration);
  tween.SetDelay(scale.StartDelay).SetEase(scale.Ease, scale.OverShot);
  Play(tween, {target, AnimationType::State, AnimationAction::Scale}, std::move(onStart),
       std::move(onComplete));
}

void UIAnimator::FadeState(Rect* target, const UIAnimation& animation, float start, Callback onStart,
                           Callback onComplete) {
  const TweenFade& fade = animation.Fade;
  if (!fade.Enabled || animation.AnimationType != AnimationType::State) return;
  Tween tween = FadeTo(GroupOf(target), Clamp01(start + fade.By), fade.Duration);
  tween.SetDelay(fade.StartDelay).SetEase(fade.Ease);
  Play(tween, {target, AnimationType::State, AnimationAction::Fade}, std::move(onStart),
       std::move(onComplete));
}

namespace {
constexpr AnimationAction AllChannels[] = {AnimationAction::Move, AnimationAction::Rotate,
                                           AnimationAction::Scale, AnimationAction::Fade};
}

void UIAnimator::StopAnimations(Rect* target, AnimationType animationType, bool complete) {
  if (!target) return;
  for (AnimationAction action : AllChannels)
    Tweens::Kill(Channel{target, animationType, action}.Id(), complete);
}

void UIAnimator::ResetAnimations(Rect* target, AnimationType animationType) {
  for (AnimationAction action : AllChannels) Tweens::Rewind(Channel{target, animationType, action}.Id());
}

void UIAnimator::ResetCanvasGroup(Rect* target, bool interactable, bool blocksRaycasts) {
  CanvasGroup* group = target ? target->GetComponent<CanvasGroup>() : nullptr;
  if (!group) return;
  group->SetInteractable(interactable);
  group->SetBlocksRaycasts(blocksRaycasts);
}

std::string UIAnimator::GetTweenId(const Rect* target, AnimationType animationType, AnimationAction action) {
  return fmt::format("{}-{}-{}", target->InstanceId(), EnumName(animationType), EnumName(action));
}

}  // namespace Orvo::UI::Animation
