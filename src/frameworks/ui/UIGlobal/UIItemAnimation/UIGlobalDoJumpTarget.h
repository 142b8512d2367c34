#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"

namespace Sorvani::UI {

// Sits on a counter that rewards fly to; it gives a jerk for each.
class UIGlobalDoJumpTarget : public engine::Component {
  COMPONENT(UIGlobalDoJumpTarget)
public:
  engine::SceneObject* Target() const { return _transTarget; }
  engine::Task<> Play();

protected:
  void OnEnable() override { ResetScale(); }
  void OnDisable() override;

private:
  void ResetScale();

  engine::Ref<engine::SceneObject> _transTarget;
  float _originalScale = 1;
  float _punchPower = 0.2f;
  float _dur = 1;
  int _elasticity = 1;  // how often it swings

  engine::Tween _tweener;
};

}  // namespace Sorvani::UI
