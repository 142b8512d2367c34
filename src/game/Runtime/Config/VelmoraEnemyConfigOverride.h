#pragma once

#include <memory>
#include <string>

namespace Orvo {
struct TextAsset;
}

namespace Quillora {

class ConfigEnemy;

// The enemy table that an override took the place of.
struct VelmoraEnemyConfigOverrideSnapshot {
  std::shared_ptr<ConfigEnemy> Enemy;
  bool IsValid() const { return Enemy != nullptr; }
};

// Puts another enemy table in place for a while. Overrides on top of each other are taken back in reverse.
struct VelmoraEnemyConfigOverride {
  static bool HasOverrideInput(const Orvo::TextAsset* enemyCsv) { return enemyCsv != nullptr; }
  // Also true if there is no text and so nothing to do.
  static bool TryApply(const Orvo::TextAsset* enemyCsv, VelmoraEnemyConfigOverrideSnapshot& snapshot,
                       std::string& error);
  static void Restore(const VelmoraEnemyConfigOverrideSnapshot& snapshot);
};

}  // namespace Quillora
