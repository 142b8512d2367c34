#pragma once

#include "engine/ui/Image.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/Utils/NewestWish.h"

namespace Sorvani::Tutorial {

// Dims the whole screen behind what the player is to look at. A new show or hide ends the running one
// quietly.
class TutorialOverlay : public Orvo::ManualSingletonMono<TutorialOverlay> {
  COMPONENT(TutorialOverlay)
public:
  struct Param {
    float Alpha = 0;       // 0 to 1
    bool RayCast = false;  // nothing below can be tapped
  };

  engine::Task<> Show(Param p, float delaySecond = 0);
  engine::Task<> Hide();

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<engine::Image> _imgOverlay;
  float _durSecond = 0.25f;

  Orvo::UI::NewestWish _newest;
};

}  // namespace Sorvani::Tutorial
