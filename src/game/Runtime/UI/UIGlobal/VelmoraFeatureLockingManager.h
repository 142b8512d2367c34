#pragma once

#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

class VelmoraFeatureUnlockingObject;

// What elements of the screen can wait for.
enum class VelmoraFeature { None, MainGameplay, Dungeons, Pet };
DESCRIBED_ENUM(VelmoraFeature)

// Knows how far the player has come, and so which features are open: a feature stays open when he falls back.
// Elements that wait for one carry a VelmoraFeatureUnlockingObject.
struct VelmoraFeatureLockingManager {
  // Gives all waiting elements their present look.
  static void SetCurrentProgress(int chapter, int stage);
  // Only ever raises it. Looks follow with the next SetCurrentProgress.
  static void SetHighestProgress(int chapter, int stage);

  static bool UnlockFeature(VelmoraFeature feature);  // whether it is open
  static bool IsReached(const UnlockPoint& point);
  static bool IsProgressReached(int chapter, int stage, int requiredChapter, int requiredStage);
  // 0 and 0 for what is always open.
  static void ResolveRequirement(VelmoraFeature feature, int& chapter, int& stage);
  static int GetLevelRequired(VelmoraFeature feature);  // the chapter
  // "Unlock at Battle 2-10."
  static std::string BuildUnlockRequirementMessage(GameplayFeatureType feature);

  static void AddObject(VelmoraFeatureUnlockingObject* object);
  static void RemoveObject(VelmoraFeatureUnlockingObject* object);
};

}  // namespace Quillora
