#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Config/MenuTables.h"

// Features of the menu: while they are locked, and when they open.

namespace Orvo::UI {
class UIButton;
}

namespace engine {
struct Sprite;
}

namespace Tarnholm {

enum class LockMethod { Hide, IconLock, NoInteractable };

// Something on screen that belongs to a feature, and shows whether it is open yet.
class FeatureUnlockingObject : public engine::Component {
  COMPONENT(FeatureUnlockingObject)
public:
  TholmFeature Feature = TholmFeature::None;
  LockMethod Method = LockMethod::Hide;
  bool UnlockOneTime = false;  // tells of its opening only once
  engine::SceneEvent OnUnlockEvent;

  virtual void ApplyChange();
  void Unlocked();
  void Locked();

protected:
  void OnStart() override;
  void OnDestroy() override;

private:
  void Show(bool unlocked);

  std::vector<engine::Ref<engine::SceneObject>> _lstObjTarget;   // shown when it is open
  std::vector<engine::Ref<engine::SceneObject>> _lstObjDisable;  // shown when it isn't
  engine::Ref<engine::Image> _imgTarget;
  const engine::Sprite* _sprLocked = nullptr;
  const engine::Sprite* _sprUnLocked = nullptr;
  engine::Ref<Orvo::UI::UIButton> _btnTarget;

  bool _hasUnlocked = false;
};

// Stands for a feature of the menu, by the id of its row in ConfigFeatureReward.
class UIFeatureIcon : public engine::Component {
  COMPONENT(UIFeatureIcon)
public:
  void Setup(const std::string& id);

private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Label> _tmpName;  // may be none
};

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
  engine::Ref<engine::SceneObject> _fxGlow, _fxGlowLoop, _unlock;

  Param _param;
  bool _isAnimPlaying = false;
};

}  // namespace Tarnholm
