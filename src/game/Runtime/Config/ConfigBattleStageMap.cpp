/*
 * Looks up a chapter's landscape row through an index on the chapter number.
 */
#include "game/Runtime/Config/ConfigBattleStageMap.h"

namespace Quillora {

DESCRIBE(ConfigBattleStageMapRecord) {
  FIELDS(Chapter, MapId);
}

void ConfigBattleStageMap::RebuildIndex() {
  RebuildIndexByField("Chapter");
}

const ConfigBattleStageMapRecord* ConfigBattleStageMap::Get(int chapter) const {
  const ConfigBattleStageMapRecord* record = GetRecordByIndex("Chapter", chapter);
  // The first chapter may also stand in the table as 0, but a row for 1 goes first.
  return record || chapter != 1 ? record : GetRecordByIndex("Chapter", 0);
}

}  // namespace Quillora
