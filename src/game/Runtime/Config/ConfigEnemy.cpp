/*
 * Describes the enemy records and finds one by its Id; the id asked for is trimmed first, and a
 * blank one gives null without a search.
 */
#include "game/Runtime/Config/ConfigEnemy.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigEnemyRecord) {
  FIELDS(Id, Class, HP, Speed, Attack, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime);
}

DESCRIBE_ENUM(VelmoraEnemyClass, None, Melee, Ranged)

void ConfigEnemy::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigEnemyRecord* ConfigEnemy::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

}  // namespace Quillora
