/*
 * Switches objects, a picture and a button according to whether a feature is open. Each object
 * registers with FeatureLockingManager from OnStart until OnDestroy, and ApplyChange asks that
 * manager for the state.
 */
#include "hexgame/UI/FeatureUnlockingObject.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"

namespace Tarnholm {

DESCRIBE_ENUM(LockMethod, Hide, IconLock, NoInteractable)
DESCRIBE(FeatureUnlockingObject) {
  FIELDS(Feature, Method, UnlockOneTime, OnUnlockEvent, _lstObjTarget, _lstObjDisable, _imgTarget, _sprLocked,
         _sprUnLocked, _btnTarget);
}

void FeatureUnlockingObject::OnStart() {
  FeatureLockingManager::AddObject(this);
  ApplyChange();
}

void FeatureUnlockingObject::OnDestroy() {
  FeatureLockingManager::RemoveObject(this);
}

void FeatureUnlockingObject::ApplyChange() {
  if (FeatureLockingManager::UnlockFeature(Feature)) {
    Unlocked();
  } else {
    Locked();
  }
}

void FeatureUnlockingObject::Unlocked() {
  if (_hasUnlocked) return;
  Show(true);
  OnUnlockEvent();
  // With UnlockOneTime later calls end at the check above; without it the event is raised at each
  // ApplyChange while the feature is open.
  _hasUnlocked = UnlockOneTime;
}

void FeatureUnlockingObject::Locked() {
  Show(false);
}

// Hide switches only the two lists, NoInteractable only the button, and IconLock both of them and
// the picture.
void FeatureUnlockingObject::Show(bool unlocked) {
  if (Method == LockMethod::IconLock && _imgTarget) {
    _imgTarget->SetSprite(unlocked ? _sprUnLocked : _sprLocked);
    _imgTarget->SetNativeSize();
  }
  if (Method != LockMethod::Hide && _btnTarget) _btnTarget->SetInteractable(unlocked);
  if (Method == LockMethod::NoInteractable) return;
  for (const auto& object : _lstObjTarget) {
    if (object) object->SetActive(unlocked);
  }
  for (const auto& object : _lstObjDisable) {
    if (object) object->SetActive(!unlocked);
  }
}

}  // namespace Tarnholm
