/*
 * Finds the price of an entry by its id, which is trimmed first; a blank id gives null without a
 * search.
 */
#include "game/Runtime/Config/ConfigDungeonEntryCost.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigDungeonEntryCostRecord) {
  FIELDS(Id, KeyItemId, KeyAmount, EnergyAmount);
}

void ConfigDungeonEntryCost::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigDungeonEntryCostRecord* ConfigDungeonEntryCost::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

}  // namespace Quillora
