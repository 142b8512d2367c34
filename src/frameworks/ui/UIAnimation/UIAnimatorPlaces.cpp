// Where animations begin and end.

#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI::Animation {

using namespace engine;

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

}  // namespace Orvo::UI::Animation
