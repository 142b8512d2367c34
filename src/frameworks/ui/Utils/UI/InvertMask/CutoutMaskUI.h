#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/ui/Image.h"

namespace Orvo::UI {

// A picture with a hole: it is drawn only where another picture's shape is not.
class CutoutMaskUI : public engine::Image {
  COMPONENT(CutoutMaskUI)
public:
  void Draw(engine::DrawList& list, const engine::Look& look) override;

private:
  engine::Ref<engine::Image> _hole;
};

}  // namespace Orvo::UI
