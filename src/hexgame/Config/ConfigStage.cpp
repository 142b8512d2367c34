/*
 * Describes the modes and fields of a stage, so a new mode or field has to be added here as well.
 */
#include "hexgame/Config/ConfigStage.h"

namespace Tarnholm {

DESCRIBE_ENUM(StageMode, Normal, Easy, Hard)
DESCRIBE(ConfigStageRecord) {
  FIELDS(Stage, Chapter, StageName, StartGold, TotalRows, BlueZoneRows, RedZoneRows, MaxTilesPerRow,
         ClampToBottomRowBounds, Repeatable, Mode, FirstReward, ProgressionReward, CompleteReward, Note,
         RedBuildingHpScale, RedBuildingAtkScale);
}

}  // namespace Tarnholm
