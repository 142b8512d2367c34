/*
 * Describes the text records and indexes them by Id, which Get looks up just as passed, without
 * trimming it.
 */
#include "game/Runtime/Config/ConfigNameAndDescription.h"

namespace Quillora {

DESCRIBE(ConfigNameAndDescriptionRecord) {
  FIELDS(Id, Name, Description);
}

void ConfigNameAndDescription::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigNameAndDescriptionRecord* ConfigNameAndDescription::Get(std::string_view id) const {
  return GetRecordByIndex("Id", id);
}

}  // namespace Quillora
