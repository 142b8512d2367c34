/*
 * Registers the gallery's tutorial step with TutorialStep as its base.
 */
#include "frameworks/ui/Gallery/UIGalleryStep.h"

namespace Orvo::UI {

DESCRIBE(UIGalleryStep) {
  BASE(TutorialStep);
}

}  // namespace Orvo::UI
