#pragma once

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/Utils/UI/TweenEffect/TweenEffect.h"

namespace Quillora::UI {

// Somebody knocks inside: an egg that is ready to hatch.
class UIEggWobbleEffect : public Sorvani::Utils::TweenEffect {
  COMPONENT(UIEggWobbleEffect)
protected:
  engine::Tween Begin() override;
  void Rest() override { Owner()->SetLocalRotation(0); }
};

}  // namespace Quillora::UI
