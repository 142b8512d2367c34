/*
 * Runs effects that end by time: Play starts the clock, UpdateDt adds to it, and once it reaches
 * the duration the effect stops and goes back to the object manager.
 */
#include "TDFramework/Core/VisualEffectObject.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/graphics/RigRenderer.h"

namespace TD {

DESCRIBE(VisualEffectObject) {
  BASE(TDObject);
  FIELDS(_id, _duration);
}
DESCRIBE(VisualEffectSkeletonObject) {
  BASE(VisualEffectObject);
  FIELDS(_skeletonAnimation, _animationName);
}
DESCRIBE(UIEffectObject) {
  BASE(TDObject);
  FIELDS(_id, _duration);
}

void VisualEffectObject::Play() {
  _timer = 0;
  SetRunning(true);
}

void VisualEffectObject::UpdateDt(float dt) {
  if (!IsRunning()) return;
  _timer += dt;
  // With a duration of 0 the first step after Play ends it.
  if (_timer < _duration) return;
  SetRunning(false);
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnVisualEffect(this);
}

// The animation has no say in when the effect ends; the duration alone decides.
void VisualEffectSkeletonObject::Play() {
  VisualEffectObject::Play();
  if (_skeletonAnimation) _skeletonAnimation->Play(_animationName, false);
}

void UIEffectObject::Play() {
  _timer = 0;
  SetRunning(true);
}

// Differs from the world effect only in the pool it returns to.
void UIEffectObject::UpdateDt(float dt) {
  if (!IsRunning()) return;
  _timer += dt;
  if (_timer < _duration) return;
  SetRunning(false);
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnUIEffect(this);
}

}  // namespace TD
