/*
 * Swaps the shared enemy table for one read from a given text and hands the former one to the
 * caller, who passes it to Restore later.
 */
#include "game/Runtime/Config/VelmoraEnemyConfigOverride.h"

#include <utility>

#include "frameworks/core/ConfigSystem/TextAsset.h"
#include "game/Runtime/Config/ConfigEnemy.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

bool VelmoraEnemyConfigOverride::TryApply(const Orvo::TextAsset* enemyCsv,
                                          VelmoraEnemyConfigOverrideSnapshot& snapshot, std::string& error) {
  // Emptied first, so that Restore does nothing after a failed or needless TryApply.
  snapshot = {};
  error.clear();
  if (!enemyCsv) return true;
  // Must come before the swap, since a first Init afterwards would overwrite the override.
  VelmoraConfigManager::Init();
  if (!VelmoraConfigManager::Enemy) {
    error = "Base enemy config table is not initialized.";
    return false;
  }
  // Filled apart from the shared one, so a failed load leaves the current table in place.
  auto table = std::make_shared<ConfigEnemy>();
  if (!Orvo::TryLoadTable(*table, enemyCsv, "ConfigEnemy", error)) return false;
  snapshot.Enemy = std::exchange(VelmoraConfigManager::Enemy, table);
  return true;
}

void VelmoraEnemyConfigOverride::Restore(const VelmoraEnemyConfigOverrideSnapshot& snapshot) {
  if (snapshot.IsValid()) VelmoraConfigManager::Enemy = snapshot.Enemy;
}

}  // namespace Quillora
