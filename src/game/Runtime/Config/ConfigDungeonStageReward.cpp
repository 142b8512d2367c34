/*
 * Gives all reward rows of one dungeon mode as a list; picking the chapter and stage from it is
 * left to the caller.
 */
#include "game/Runtime/Config/ConfigDungeonStageReward.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigDungeonStageRewardRecord) {
  FIELDS(ModeId, Chapter, Stage, Gold, Essence);
}

void ConfigDungeonStageReward::RebuildIndex() {
  RebuildIndexByField("ModeId", true);
}

Orvo::RecordList<const ConfigDungeonStageRewardRecord> ConfigDungeonStageReward::GetByMode(
    std::string_view modeId) const {
  modeId = engine::Trim(modeId);
  // A blank mode gives an empty list.
  if (modeId.empty()) return {};
  return GetRecordsByIndex("ModeId", modeId);
}

}  // namespace Quillora
