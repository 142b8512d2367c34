#pragma once

#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/UI/UIFeatureIcon.h"

namespace Tarnholm {

struct ConfigFeatureRewardRecord;

// Tells of a feature that has opened. Its icon comes locked and grey; the player unlocks it, and closing
// sends it to its place in the menu.
class UIFeatureRewardPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIFeatureRewardPopup)
public:
  struct Param {
    const ConfigFeatureRewardRecord* FeatureReward = nullptr;
  };
  void OnUnlockClick();
  void OnCloseClick() override;

protected:
  void OnShowing() override;
  void OnShown() override;

private:
  engine::Task<> FlyToItsPlace();
  engine::Vector3 GetFeaturePosition() const;

  engine::Ref<UIFeatureIcon> _iconFeature;
  engine::Ref<engine::Image> _imgFeature;  // the icon's picture
  engine::Ref<engine::Image> _iconLock;
  engine::Ref<engine::CanvasGroup> _otherUICanvas;  // all that comes with the colour
  engine::Ref<engine::Label> _tmpDesc;
  engine::Ref<engine::SceneObject> _fxGlow, _fxGlowLoop, _btnUnlock;

  Param _param;
  bool _isAnimPlaying = false;
};

}  // namespace Tarnholm
