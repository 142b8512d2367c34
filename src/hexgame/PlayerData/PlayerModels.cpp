/*
 * Names, for each saved model, the fields that its description covers; a field added to a struct
 * in the header is described only once it is listed here too.
 */
#include "hexgame/PlayerData/PlayerModels.h"

namespace Tarnholm {

DESCRIBE(ProfileModel) {
  BASE(LocalBaseModel);
  FIELDS(FirstTimeLogin, Stage, ListFeatureRewardClaimed, WinStreak, LastLoginDay);
}

DESCRIBE(TroopData) {
  FIELDS(Id, Level, EvolveLevel);
}

DESCRIBE(TroopsModel) {
  BASE(LocalBaseModel);
  FIELDS(TroopData, CastleLevel, CastleHPLevel, IsShowEquipFullSet);
}

DESCRIBE(SkillTreeModel) {
  BASE(LocalBaseModel);
  FIELDS(UnlockedSkillNumber);
}

DESCRIBE(TutorialModel) {
  BASE(LocalBaseModel);
  FIELDS(Troops, SkillTree);
}

}  // namespace Tarnholm
