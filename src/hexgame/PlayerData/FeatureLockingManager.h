#pragma once

#include <map>
#include <vector>

#include "hexgame/Config/MenuTables.h"

namespace Tarnholm {

class FeatureUnlockingObject;

// Which features of the menu are open. Outlives scenes.
class FeatureLockingManager {
public:
  // The stage that opens a feature.
  static const std::map<TholmFeature, int> DctStageFeatureUnlocking;
  static int GetLevelRequired(TholmFeature feature);  // 0 for one that isn't there

  // Those on screen, in the order of their coming.
  static const std::vector<FeatureUnlockingObject*>& LstObjs() { return _lstObjs; }
  static void AddObject(FeatureUnlockingObject* obj);
  static void RemoveObject(FeatureUnlockingObject* obj);

  // The highest stage that can be played; -1 until the player's data is loaded.
  static int CurrentMaxStage() { return _curMaxStage; }
  static void SetCurrentMaxStage(int stage);
  // Whether it is open; changes nothing.
  static bool UnlockFeature(TholmFeature feature) { return _curMaxStage >= GetLevelRequired(feature); }

private:
  static std::vector<FeatureUnlockingObject*> _lstObjs;
  static int _curMaxStage;
};

}  // namespace Tarnholm
