// Where animations begin and end.

#include <algorithm>
#include <iterator>

#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI::Animation {

using namespace engine;

// The value at the start or the end of coming or going. A disabled animation leaves the element at rest;
// types other than Show and Hide have no such value.
Vector3 UIAnimator::GetAnimationMoveFrom(Rect* target, const UIAnimation& animation, Vector3 start) {
  // Tests the animation as a whole, not its Move channel, so an instant run can still get a place
  // outside the canvas while Move is disabled.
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

// The counterpart of GetAnimationMoveFrom. Without custom ends a Show with direction Left runs
// from outside the left edge to start, and a Hide runs from start to that same place.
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
// With a rest alpha of 1, a From of 0.2 and a To of 0, a Hide fades from 1 to 0, or from 0.2 to 0
// with custom ends.
template <class Stored, class Value>
Value ToOf(const UIAnimation& animation, const Stored& channel, Value start, Value otherwise) {
  if (!animation.Enabled()) return start;
  if (animation.AnimationType == AnimationType::Show) return channel.UseCustomFromAndTo ? channel.To : start;
  if (animation.AnimationType == AnimationType::Hide) return channel.To;
  return otherwise;
}

}  // namespace

// Loops, punches and states get a neutral value: no turn here, a scale of 1 and full alpha in the
// methods below.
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

namespace {

// Which way each direction leads. The first four keep the element's own place across their way.
struct Way {
  Direction Name;
  float X, Y;
  // Tells Left from MiddleLeft, which both lead to (-1, 0): Left keeps the element's height, while
  // MiddleLeft goes to height 0.
  bool KeepsPlace = false;
};
// Every row needs its opposite with the same KeepsPlace, since ReverseDirection uses the match
// without a test. MiddleCenter is its own opposite.
constexpr Way Ways[] = {
    {Direction::Left, -1, 0, true},   {Direction::Right, 1, 0, true},  {Direction::Top, 0, 1, true},
    {Direction::Bottom, 0, -1, true}, {Direction::TopLeft, -1, 1},     {Direction::TopCenter, 0, 1},
    {Direction::TopRight, 1, 1},      {Direction::MiddleLeft, -1, 0},  {Direction::MiddleCenter, 0, 0},
    {Direction::MiddleRight, 1, 0},   {Direction::BottomLeft, -1, -1}, {Direction::BottomCenter, 0, -1},
    {Direction::BottomRight, 1, -1},
};

const Way* FindWay(auto condition) {
  const Way* found = std::find_if(std::begin(Ways), std::end(Ways), condition);
  return found == std::end(Ways) ? nullptr : found;
}

}  // namespace

Vector3 UIAnimator::GetToPositionByDirection(Rect* target, const UIAnimation& animation, Vector3 start) {
  Canvas* canvas = target->GetComponent<Canvas>();
  if (!canvas) return {};
  const Way* way = FindWay([&](const Way& one) { return one.Name == animation.Move.Direction; });
  // Directions without a row in the table use the stored custom position.
  if (!way) return animation.Move.CustomPosition;
  Vector2 screen = canvas->Root()->GetRect()->Size();
  // Half the screen plus the part of the element up to its pivot. On a 1920 by 1080 canvas, an
  // element of 400 by 200 with its pivot at (0.5, 0.5) has a reach of (1160, 640). At x = 1160 its
  // left edge lies at 960, just on the edge of the screen.
  Vector2 reach = screen * 0.5f + target->Size() * target->Pivot();
  const Vector2 own = way->KeepsPlace ? start.XY() : Vector2();
  // With that reach and a start of (30, 0), Top gives (30, 640) and TopCenter gives (0, 640). The
  // depth comes from start in both.
  return {way->X == 0 ? own.x : way->X * reach.x, way->Y == 0 ? own.y : way->Y * reach.y, start.z};
}

// A direction that is not in the table comes back unchanged.
Animation::Direction UIAnimator::ReverseDirection(Animation::Direction direction) {
  const Way* way = FindWay([&](const Way& one) { return one.Name == direction; });
  if (!way) return direction;
  return FindWay([&](const Way& one) {
           // Without comparing KeepsPlace, MiddleLeft would find Right first instead of
           // MiddleRight.
           return one.X == -way->X && one.Y == -way->Y && one.KeepsPlace == way->KeepsPlace;
         })
      ->Name;
}

}  // namespace Orvo::UI::Animation
