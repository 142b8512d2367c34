#pragma once

#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLockingManager.h"

namespace Quillora {

// Makes an element look locked until its feature opens.
class VelmoraFeatureUnlockingObject : public engine::Component {
  COMPONENT(VelmoraFeatureUnlockingObject)
public:
  enum class LockMethod {
    Hide,           // other objects are shown
    IconLock,       // and another picture, and the button is locked
    NoInteractable  // only the button is locked
  };

  engine::SceneEvent OnUnlockEvent;  // each time it is found open; once with UnlockOneTime

  void ApplyChange();

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  void Unlocked();
  void Locked();
  void ShowTargets(bool unlocked);
  void ShowIcon(const engine::Sprite* sprite);
  void SetButtonInteractable(bool interactable);
  bool ShouldKeepInteractableWhenLocked() const;

  VelmoraFeature Feature = VelmoraFeature::None;
  LockMethod Method = LockMethod::Hide;
  bool UnlockOneTime = false;                                                   // once open, it is left alone
  std::vector<engine::Ref<engine::SceneObject>> _lstObjTarget, _lstObjDisable;  // shown unlocked, locked
  engine::Ref<engine::Image> _imgTarget;
  const engine::Sprite *_sprLocked = nullptr, *_sprUnLocked = nullptr;
  engine::Ref<Orvo::UI::UIButton> _btnTarget;

  bool _hasUnlocked = false;
};
using LockMethod = VelmoraFeatureUnlockingObject::LockMethod;
DESCRIBED_ENUM(LockMethod)

}  // namespace Quillora
