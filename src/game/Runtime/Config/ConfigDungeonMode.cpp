/*
 * Finds a dungeon's settings by its mode type, through an index that RebuildIndex has to set up
 * before the first lookup.
 */
#include "game/Runtime/Config/ConfigDungeonMode.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigDungeonModeRecord) {
  FIELDS(ModeType, Name, DurationSec, MaxStages, WavesPerStage, EntryCostId, SpawnRuleId, RewardTableId,
         CooldownSec, UiBackgroundId, GameplayMapId, GameplayMapChapterSeed);
}

void ConfigDungeonMode::RebuildIndex() {
  RebuildIndexByField("ModeType", true);
}

const ConfigDungeonModeRecord* ConfigDungeonMode::Get(std::string_view modeType) const {
  modeType = engine::Trim(modeType);
  // A blank mode type gives null without a look into the index.
  return modeType.empty() ? nullptr : GetRecordByIndex("ModeType", modeType);
}

}  // namespace Quillora
