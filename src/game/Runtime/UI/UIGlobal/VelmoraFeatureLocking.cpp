/*
 * Locks and unlocks parts of the UI by how far the player has come. A shared state holds the
 * current and the highest progress as chapter and stage, along with the elements now enabled.
 * Elements register on enable and apply their state at once; SetCurrentProgress then has each
 * registered one check again. Whether a feature is open depends on the highest progress, so going
 * back to an earlier battle doesn't lock it.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLocking.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora {

using namespace engine;

DESCRIBE(VelmoraFeatureUnlockingObject) {
  FIELDS(OnUnlockEvent, Feature, Method, UnlockOneTime, _lstObjTarget, _lstObjDisable, _imgTarget, _sprLocked,
         _sprUnLocked, _btnTarget);
}

namespace {

using Progress = std::pair<int, int>;  // chapter, stage

struct FeatureLockingState {
  std::vector<Ref<VelmoraFeatureUnlockingObject>> objects;
  Progress current{1, 1}, highest{1, 1};
};
// Allocated once and not deleted, so elements that unregister while the process shuts down still
// find it.
FeatureLockingState& TheFeatureLocking() {
  static FeatureLockingState& state = *new FeatureLockingState;
  return state;
}
const ProcessState forgetVelmoraFeatureLocking([] { TheFeatureLocking() = {}; });

const UnlockPoint* FindUnlockPoint(GameplayFeatureType feature) {
  auto found = VelmoraDefine::GameplayFeatureUnlock.find(feature);
  return found != VelmoraDefine::GameplayFeatureUnlock.end() ? &found->second : nullptr;
}

// Only Dungeons and Pet have an unlock point here. For any other feature the result is null, which
// ResolveRequirement turns into 0-0.
const UnlockPoint* FindUnlockPoint(VelmoraFeature feature) {
  if (feature == VelmoraFeature::Dungeons) return FindUnlockPoint(GameplayFeatureType::Dungeons);
  if (feature == VelmoraFeature::Pet) return FindUnlockPoint(GameplayFeatureType::Pet);
  return nullptr;
}

}  // namespace

// Gives the chapter of the current progress, not its stage.
int VelmoraFeatureLockingManager::CurrentMaxStage() {
  return TheFeatureLocking().current.first;
}

void VelmoraFeatureLockingManager::SetCurrentProgress(int chapter, int stage) {
  TheFeatureLocking().current = {std::max(1, chapter), std::max(1, stage)};
  // The highest progress has to be raised before the loop, because ApplyChange asks for that and
  // not for the current one.
  SetHighestProgress(chapter, stage);
  // What an element does when it opens may bring others or take some away.
  std::vector<Ref<VelmoraFeatureUnlockingObject>> objects = TheFeatureLocking().objects;
  for (const Ref<VelmoraFeatureUnlockingObject>& object : objects) {
    if (object) object->ApplyChange();
  }
}

// Pairs compare by chapter first, so 2-1 beats 1-9, and a lower progress changes nothing. Elements
// aren't told from here; they notice at the next SetCurrentProgress or when they are enabled.
void VelmoraFeatureLockingManager::SetHighestProgress(int chapter, int stage) {
  TheFeatureLocking().highest =
      std::max(TheFeatureLocking().highest, Progress(std::max(1, chapter), std::max(1, stage)));
}

// Only asks whether the feature is open and changes no state, despite the name.
bool VelmoraFeatureLockingManager::UnlockFeature(VelmoraFeature feature) {
  int chapter, stage;
  ResolveRequirement(feature, chapter, stage);
  return IsProgressReached(TheFeatureLocking().highest.first, TheFeatureLocking().highest.second, chapter,
                           stage);
}

bool VelmoraFeatureLockingManager::IsReached(const UnlockPoint& point) {
  return point.IsReachedAt(TheFeatureLocking().highest.first, TheFeatureLocking().highest.second);
}

bool VelmoraFeatureLockingManager::IsProgressReached(int chapter, int stage, int requiredChapter,
                                                     int requiredStage) {
  return UnlockPoint{requiredChapter, requiredStage}.IsReachedAt(chapter, stage);
}

// Sets both outputs in every case, so callers may pass uninitialised variables. Negative values
// become 0.
void VelmoraFeatureLockingManager::ResolveRequirement(VelmoraFeature feature, int& chapter, int& stage) {
  const UnlockPoint* point = FindUnlockPoint(feature);
  chapter = point ? std::max(0, point->Chapter) : 0;
  stage = point ? std::max(0, point->Stage) : 0;
}

int VelmoraFeatureLockingManager::GetLevelRequired(VelmoraFeature feature) {
  int chapter, stage;
  ResolveRequirement(feature, chapter, stage);
  return chapter;
}

std::string VelmoraFeatureLockingManager::BuildUnlockRequirementMessage(GameplayFeatureType feature) {
  const UnlockPoint* point = FindUnlockPoint(feature);
  if (!point) return "Feature is locked.";
  // Raised to at least 1, so a point of 0-0 reads as Battle 1-1, while 2-5 stays as it is.
  return Orvo::Format("Unlock at Battle {0}-{1}.", std::max(1, point->Chapter), std::max(1, point->Stage));
}

void VelmoraFeatureLockingManager::AddObject(VelmoraFeatureUnlockingObject* object) {
  auto& objects = TheFeatureLocking().objects;
  // Added once at most, since a second entry would apply each change to the element twice.
  if (object && std::find(objects.begin(), objects.end(), object) == objects.end())
    objects.emplace_back(object);
}

void VelmoraFeatureLockingManager::RemoveObject(VelmoraFeatureUnlockingObject* object) {
  std::erase(TheFeatureLocking().objects, object);
}

void VelmoraFeatureUnlockingObject::OnEnable() {
  VelmoraFeatureLockingManager::AddObject(this);
  // Progress may have changed while the element was disabled and not in the list, so it catches up
  // here.
  ApplyChange();
}

void VelmoraFeatureUnlockingObject::OnDisable() {
  VelmoraFeatureLockingManager::RemoveObject(this);
}

void VelmoraFeatureUnlockingObject::ApplyChange() {
  if (VelmoraFeatureLockingManager::UnlockFeature(Feature)) {
    Unlocked();
  } else {
    Locked();
  }
}

// Hide switches only the targets, NoInteractable only the button, and IconLock the icon, the
// targets and the button.
void VelmoraFeatureUnlockingObject::Unlocked() {
  if (_hasUnlocked) return;
  if (Method == LockMethod::IconLock) ShowIcon(_sprUnLocked);
  if (Method != LockMethod::NoInteractable) ShowTargets(true);
  if (Method != LockMethod::Hide) SetButtonInteractable(true);
  OnUnlockEvent();
  // With UnlockOneTime the later calls return at the top. Without it the flag stays false, and
  // OnUnlockEvent runs again at each check that finds the feature open.
  _hasUnlocked = UnlockOneTime;
}

void VelmoraFeatureUnlockingObject::Locked() {
  if (Method == LockMethod::IconLock) ShowIcon(_sprLocked);
  if (Method != LockMethod::NoInteractable) ShowTargets(false);
  if (Method != LockMethod::Hide) SetButtonInteractable(ShouldKeepInteractableWhenLocked());
}

// The two lists are opposites: what is in the second shows only while the feature is locked.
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
  // The locked and unlocked sprites may differ in size, so the image is fitted again after each
  // change.
  _imgTarget->SetNativeSize();
}

void VelmoraFeatureUnlockingObject::SetButtonInteractable(bool interactable) {
  if (_btnTarget) _btnTarget->SetInteractable(interactable);
}

// A tap on a locked tab tells when it opens.
bool VelmoraFeatureUnlockingObject::ShouldKeepInteractableWhenLocked() const {
  // Holds only for the Dungeons and Pet tabs; any other button is dead while locked.
  auto* tab = GetComponent<VelmoraTabBarItem>();
  return tab && (tab->State() == TabBarState::Dungeons || tab->State() == TabBarState::Pet);
}

}  // namespace Quillora
