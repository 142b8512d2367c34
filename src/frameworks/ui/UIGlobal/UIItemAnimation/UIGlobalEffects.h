#pragma once

#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalTravelItem.h"

// The four kinds of rewards that fly over the screen, each with the controller that starts it.
namespace Sorvani::UI {

// Grows, then jumps.
class UIGlobalDoJumpItem : public UIGlobalTravelItem {
  COMPONENT(UIGlobalDoJumpItem)
public:
  engine::Task<> RunAnim(Param param) override;
};
class UIGlobalDoJump : public UIGlobalTravelController<UIGlobalDoJumpItem> {
  COMPONENT(UIGlobalDoJump)
};

// Grows while it jumps: for many at once.
class UIGlobalFlyMultiItem : public UIGlobalTravelItem {
  COMPONENT(UIGlobalFlyMultiItem)
public:
  engine::Task<> RunAnim(Param param) override;
};
class UIGlobalFlyMulti : public UIGlobalTravelController<UIGlobalFlyMultiItem> {
  COMPONENT(UIGlobalFlyMulti)
};

// Floats up one world unit while its icon fades.
class UIGlobalFlyupItem : public UIGlobalObjectAnim {
  COMPONENT(UIGlobalFlyupItem)
public:
  engine::Task<> RunAnim(Param param) override;

private:
  float _tweenTime = 1;
};
class UIGlobalFlyup : public UIGlobalObjAnimController<UIGlobalFlyupItem> {
  COMPONENT(UIGlobalFlyup)
};

// Pops up in its place.
class UIGlobalScaleUpItem : public UIGlobalObjectAnim {
  COMPONENT(UIGlobalScaleUpItem)
public:
  engine::Task<> RunAnim(Param param) override;

private:
  float _tweenTime = 1;
};
class UIGlobalScaleUp : public UIGlobalObjAnimController<UIGlobalScaleUpItem> {
  COMPONENT(UIGlobalScaleUp)
};

}  // namespace Sorvani::UI
