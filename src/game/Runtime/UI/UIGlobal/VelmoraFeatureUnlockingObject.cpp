/*
 * Gives an element its locked or open look, as the manager's answer for its feature demands. It is
 * on the manager's list only while enabled, and each ApplyChange asks anew and runs either
 * Unlocked or Locked. Both go through the same helpers, and Method decides which of picture,
 * objects and button they touch.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureUnlockingObject.h"

#include "game/Runtime/UI/UIGlobal/VelmoraTabBarItem.h"

namespace Quillora {

using namespace engine;

DESCRIBE_ENUM(LockMethod, Hide, IconLock, NoInteractable)
DESCRIBE(VelmoraFeatureUnlockingObject) {
  FIELDS(OnUnlockEvent, Feature, Method, UnlockOneTime, _lstObjTarget, _lstObjDisable, _imgTarget, _sprLocked,
         _sprUnLocked, _btnTarget);
}

void VelmoraFeatureUnlockingObject::OnEnable() {
  VelmoraFeatureLockingManager::AddObject(this);
  // Progress made while the element was disabled passed it by, so it catches up here.
  ApplyChange();
}

void VelmoraFeatureUnlockingObject::OnDisable() {
  VelmoraFeatureLockingManager::RemoveObject(this);
}

void VelmoraFeatureUnlockingObject::ApplyChange() {
  VelmoraFeatureLockingManager::UnlockFeature(Feature) ? Unlocked() : Locked();
}

void VelmoraFeatureUnlockingObject::Unlocked() {
  // With UnlockOneTime, the first opening ends it: later calls neither touch the look nor fire the
  // event. Without it the flag stays false, and every enabling or progress change that finds the
  // feature open fires again.
  if (_hasUnlocked) return;
  if (Method == LockMethod::IconLock) ShowIcon(_sprUnLocked);
  if (Method != LockMethod::NoInteractable) ShowTargets(true);
  if (Method != LockMethod::Hide) SetButtonInteractable(true);
  OnUnlockEvent();
  _hasUnlocked = UnlockOneTime;
}

void VelmoraFeatureUnlockingObject::Locked() {
  if (Method == LockMethod::IconLock) ShowIcon(_sprLocked);
  if (Method != LockMethod::NoInteractable) ShowTargets(false);
  // Hide leaves the button alone. With the other methods it is turned off, except on tabs that
  // answer a tap while locked.
  if (Method != LockMethod::Hide) SetButtonInteractable(ShouldKeepInteractableWhenLocked());
}

void VelmoraFeatureUnlockingObject::ShowTargets(bool unlocked) {
  for (const Ref<SceneObject>& object : _lstObjTarget) {
    if (object) object->SetActive(unlocked);
  }
  for (const Ref<SceneObject>& object : _lstObjDisable) {
    if (object) object->SetActive(!unlocked);
  }
}

void VelmoraFeatureUnlockingObject::ShowIcon(const Sprite* sprite) {
  if (!_imgTarget) return;
  _imgTarget->SetSprite(sprite);
  // The two pictures may differ in size, so the image takes the size of the new one.
  _imgTarget->SetNativeSize();
}

void VelmoraFeatureUnlockingObject::SetButtonInteractable(bool interactable) {
  if (_btnTarget) _btnTarget->SetInteractable(interactable);
}

// A tap on a locked tab tells when it opens.
bool VelmoraFeatureUnlockingObject::ShouldKeepInteractableWhenLocked() const {
  auto* tab = GetComponent<VelmoraTabBarItem>();
  return tab && (tab->State() == TabBarState::Dungeons || tab->State() == TabBarState::Pet);
}

}  // namespace Quillora
