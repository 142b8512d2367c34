/*
 * Plain data that the player's sections hold as `_model`, each model being a LocalBaseModel of its
 * own, with defaults that stand until something is loaded or set.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

struct ProfileModel : Orvo::LocalBaseModel {
  bool FirstTimeLogin = false;
  int Stage = 0;  // the highest that was completed
  std::vector<std::string> ListFeatureRewardClaimed;
  int WinStreak = 0;
  int LastLoginDay = 0;  // days since 1970
  DESCRIBED(ProfileModel)
};

struct TroopData {
  TroopId Id = TroopId::None;
  // A record made only to hold an evolve level starts at 1 too, and so counts as unlocked.
  int Level = 1;
  int EvolveLevel = 0;
  DESCRIBED(TroopData)
};

struct TroopsModel : Orvo::LocalBaseModel {
  // The map has the name of its value type, so the type has to be written with its namespace here.
  std::map<TroopId, Tarnholm::TroopData> TroopData;
  int CastleLevel = 1;
  int CastleHPLevel = 1;
  std::map<TroopId, bool> IsShowEquipFullSet;
  DESCRIBED(TroopsModel)
};

struct SkillTreeModel : Orvo::LocalBaseModel {
  int UnlockedSkillNumber = 0;
  DESCRIBED(SkillTreeModel)
};

struct TutorialModel : Orvo::LocalBaseModel {
  bool Troops = false;  // that lesson is over
  bool SkillTree = false;
  DESCRIBED(TutorialModel)
};

}  // namespace Tarnholm
