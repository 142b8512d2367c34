/*
 * Gives screens one singleton through which they reach five shared animation components. The
 * getters return the fields as they stand and check nothing. Callers test Instance() for null
 * first, as UIGallery and the HUD settings do, and the settings test AnimComp() as well.
 */
#pragma once

#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/UIGlobal/UIGlobalAnimation.h"
#include "frameworks/ui/UIGlobal/UIItemAnimation/UIGlobalEffects.h"

namespace Sorvani::UI {

// Where screens find the animations that they share: the HUD's and those of rewards.
class UIGlobal : public Orvo::ManualSingletonMono<UIGlobal> {
  COMPONENT(UIGlobal)
public:
  UIGlobalAnimation* AnimComp() const { return _animComp; }
  UIGlobalDoJump* JumpComp() const { return _jumpComp; }
  UIGlobalFlyup* FlyupComp() const { return _flyupComp; }
  UIGlobalScaleUp* ScaleUpComp() const { return _scaleUpComp; }
  UIGlobalFlyMulti* FlyMultiComp() const { return _flyMultiComp; }

private:
  engine::Ref<UIGlobalAnimation> _animComp;
  engine::Ref<UIGlobalDoJump> _jumpComp;
  engine::Ref<UIGlobalFlyup> _flyupComp;
  engine::Ref<UIGlobalScaleUp> _scaleUpComp;
  engine::Ref<UIGlobalFlyMulti> _flyMultiComp;
};

}  // namespace Sorvani::UI
