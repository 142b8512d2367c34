/*
 * Holds the highest playable stage and tells registered objects when it is set, so that they can
 * open or close their feature.
 */
#include "hexgame/PlayerData/FeatureLockingManager.h"

#include <algorithm>

#include "engine/base/ProcessState.h"
#include "engine/scene/World.h"
#include "hexgame/UI/UIFeatures.h"

namespace Tarnholm {

// Battle needs stage 0, so it is closed only while the stage is still -1.
const std::map<TholmFeature, int> FeatureLockingManager::DctStageFeatureUnlocking{
    {TholmFeature::Battle, 0}, {TholmFeature::Troops, 3}, {TholmFeature::SkillTree, 4}};
std::vector<FeatureUnlockingObject*> FeatureLockingManager::_lstObjs;
int FeatureLockingManager::_curMaxStage = -1;

namespace {
const engine::ProcessState forgetFeatureLockingManager([] { FeatureLockingManager::SetCurrentMaxStage(-1); });
}  // namespace

void FeatureLockingManager::AddObject(FeatureUnlockingObject* obj) {
  // Registering twice has no effect, so an object is told once per change.
  if (std::find(_lstObjs.begin(), _lstObjs.end(), obj) == _lstObjs.end()) _lstObjs.push_back(obj);
}

void FeatureLockingManager::RemoveObject(FeatureUnlockingObject* obj) {
  std::erase(_lstObjs, obj);
}

void FeatureLockingManager::SetCurrentMaxStage(int stage) {
  _curMaxStage = stage;
  // Goes through a copy, because ApplyChange may add or remove objects and so upset a loop over
  // the list itself. The stage is stored beforehand, so they already see the new one.
  std::vector<FeatureUnlockingObject*> objects = _lstObjs;
  for (FeatureUnlockingObject* object : objects) object->ApplyChange();
}

int FeatureLockingManager::GetLevelRequired(TholmFeature feature) {
  auto found = DctStageFeatureUnlocking.find(feature);
  // A feature without an entry opens as soon as the stage is 0 or more.
  return found == DctStageFeatureUnlocking.end() ? 0 : found->second;
}

}  // namespace Tarnholm
