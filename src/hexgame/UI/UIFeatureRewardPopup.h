#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Tarnholm {

struct ConfigFeatureRewardRecord;

// Tells of a feature that has opened.
class UIFeatureRewardPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIFeatureRewardPopup)
public:
  struct Param {
    const ConfigFeatureRewardRecord* FeatureReward = nullptr;
  };
};

}  // namespace Tarnholm
