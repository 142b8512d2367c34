/*
 * Keeps the highest chapter and stage reached, together with the elements that wait for a feature,
 * in one state shared by the whole process. Progress comes in through SetCurrentProgress, which
 * raises the highest and then has the registered elements look again; they ask back through
 * UnlockFeature. Requirements come from the tables in VelmoraDefine, and a feature without an
 * entry there resolves to 0-0.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLockingManager.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureUnlockingObject.h"

namespace Quillora {

using namespace engine;

DESCRIBE_ENUM(VelmoraFeature, None, MainGameplay, Dungeons, Pet)

namespace {

using Progress = std::pair<int, int>;  // chapter, stage

struct State {
  std::vector<Ref<VelmoraFeatureUnlockingObject>> objects;
  Progress highest{1, 1};
};
// The state is made at the first call and never deleted, so elements that go late at exit can
// still take themselves off the list.
State& Here() {
  static State& state = *new State;
  return state;
}
const ProcessState reset([] { Here() = {}; });

const UnlockPoint* FindUnlockPoint(GameplayFeatureType feature) {
  auto found = VelmoraDefine::GameplayFeatureUnlock.find(feature);
  return found != VelmoraDefine::GameplayFeatureUnlock.end() ? &found->second : nullptr;
}

const UnlockPoint* FindUnlockPoint(VelmoraFeature feature) {
  if (feature == VelmoraFeature::Dungeons) return FindUnlockPoint(GameplayFeatureType::Dungeons);
  if (feature == VelmoraFeature::Pet) return FindUnlockPoint(GameplayFeatureType::Pet);
  return nullptr;
}

}  // namespace

void VelmoraFeatureLockingManager::SetCurrentProgress(int chapter, int stage) {
  // This has to come first: ApplyChange asks UnlockFeature, which reads the highest progress, so
  // elements would otherwise take the look of the stage before.
  SetHighestProgress(chapter, stage);
  // What an element does when it opens may bring others or take some away.
  std::vector<Ref<VelmoraFeatureUnlockingObject>> objects = Here().objects;
  for (const Ref<VelmoraFeatureUnlockingObject>& object : objects) {
    // The copy can still name an element that an earlier one's change has taken away, hence the
    // test.
    if (object) object->ApplyChange();
  }
}

void VelmoraFeatureLockingManager::SetHighestProgress(int chapter, int stage) {
  // Pairs compare the chapter first and then the stage. With a highest of 2-3, 1-10 changes
  // nothing and 2-5 raises it; 0-0 counts as 1-1.
  Here().highest = std::max(Here().highest, Progress(std::max(1, chapter), std::max(1, stage)));
}

bool VelmoraFeatureLockingManager::UnlockFeature(VelmoraFeature feature) {
  int chapter, stage;
  ResolveRequirement(feature, chapter, stage);
  return IsProgressReached(Here().highest.first, Here().highest.second, chapter, stage);
}

bool VelmoraFeatureLockingManager::IsReached(const UnlockPoint& point) {
  return point.IsReachedAt(Here().highest.first, Here().highest.second);
}

bool VelmoraFeatureLockingManager::IsProgressReached(int chapter, int stage, int requiredChapter,
                                                     int requiredStage) {
  return UnlockPoint{requiredChapter, requiredStage}.IsReachedAt(chapter, stage);
}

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
  // Shows at least 1 for both numbers, where ResolveRequirement goes down to 0: a point of 0-4
  // reads "Battle 1-4".
  return Orvo::Format("Unlock at Battle {0}-{1}.", std::max(1, point->Chapter), std::max(1, point->Stage));
}

void VelmoraFeatureLockingManager::AddObject(VelmoraFeatureUnlockingObject* object) {
  auto& objects = Here().objects;
  // Null and an element already on the list are passed over, so each is told once per change.
  if (object && std::find(objects.begin(), objects.end(), object) == objects.end())
    objects.emplace_back(object);
}

void VelmoraFeatureLockingManager::RemoveObject(VelmoraFeatureUnlockingObject* object) {
  std::erase(Here().objects, object);
}

}  // namespace Quillora
