#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Orvo::UI {

// A step that the skip button ends.
class UIGalleryStep : public Sorvani::Tutorial::TutorialStep {
  COMPONENT(UIGalleryStep)
public:
  void Skip() override { Next(); }
};

}  // namespace Orvo::UI
