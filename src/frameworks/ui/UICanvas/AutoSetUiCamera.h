#pragma once

#include "engine/ui/Canvas.h"

namespace Orvo::UI {

// Gives its canvas the interface's camera as soon as it has none.
class AutoSetUiCamera : public engine::Component {
  COMPONENT(AutoSetUiCamera)
public:
  void Setup();

protected:
  void OnWake() override;
  void OnUpdate() override { Setup(); }

private:
  engine::Ref<engine::Canvas> canvas;
};

}  // namespace Orvo::UI
