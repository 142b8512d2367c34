/*
 * Runs the four reward animations, each a coroutine whose end lets the base class's Play switch
 * the object off. The two that travel share Grow and Jump; the other two place themselves at the
 * start point, start their tweens and wait for as long as these last.
 */
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalEffects.h"

#include "engine/ui/Fades.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::UI {

using namespace engine;
using Orvo::UI::WorldPointAt;

DESCRIBE(UIGlobalDoJumpItem) {
  BASE(UIGlobalTravelItem);
}
DESCRIBE(UIGlobalDoJump) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalFlyMultiItem) {
  BASE(UIGlobalTravelItem);
}
DESCRIBE(UIGlobalFlyMulti) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalFlyupItem) {
  BASE(UIGlobalObjectAnim);
  FIELDS(_tweenTime);
}
DESCRIBE(UIGlobalFlyup) {
  FIELDS(_pool);
}
DESCRIBE(UIGlobalScaleUpItem) {
  BASE(UIGlobalObjectAnim);
  FIELDS(_tweenTime);
}
DESCRIBE(UIGlobalScaleUp) {
  FIELDS(_pool);
}

Task<> UIGlobalDoJumpItem::RunAnim(Param param) {
  Grow(param);
  co_await Delay(_scaleTime);
  // Not awaited, so the icon goes from IconScale back to 1 while the jump is already under way.
  if (param.ScaleIconBack && IconImage()) {
    ScaleTo(IconImage()->Owner(), 1, _scaleTime).SetEase(Ease::OutBack);
  }
  co_await Jump(param);
}

Task<> UIGlobalFlyMultiItem::RunAnim(Param param) {
  Grow(param);
  co_await Jump(param);
}

Task<> UIGlobalFlyupItem::RunAnim(Param param) {
  Vector3 place = WorldPointAt(param.FromScreenPoint);
  Owner()->SetPosition(place);
  if (IconImage()) {
    // The object is used again, and its last run left the icon faded to 0.1.
    IconImage()->SetColor(Color::White);
    FadeTo(IconImage(), 0.1f, _tweenTime);
  }
  MoveTo(Owner(), place + Vector3(0, 1), _tweenTime);
  co_await Delay(_tweenTime);
}

Task<> UIGlobalScaleUpItem::RunAnim(Param param) {
  Owner()->SetPosition(WorldPointAt(param.FromScreenPoint));
  Owner()->SetLocalScale(0);
  ScaleTo(Owner(), 1, _tweenTime).SetEase(Ease::OutBack);
  co_await Delay(_tweenTime);
}

}  // namespace Sorvani::UI
