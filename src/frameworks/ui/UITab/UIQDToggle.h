#pragma once

#include "frameworks/ui/UITab/QDToggle.h"

namespace Orvo::UI {

// The toggle of the framework's own popups.
class UIQDToggle : public Utils::QDToggle {
  COMPONENT(UIQDToggle)
protected:
  void LogMissingGroup() const override;
};

using UIQDToggleGroup = Utils::QDToggleGroup;
using UIQDToggleEffect = Utils::QDToggleEffect;

}  // namespace Orvo::UI
