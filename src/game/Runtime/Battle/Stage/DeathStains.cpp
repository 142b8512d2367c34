/*
 * Leaves an effect where somebody died and holds on to it until the stains are cleared. Each one
 * is taken out of the object manager once it plays, so the list here is what
 * ClearDeathStainEffects goes by to give them back.
 */
#include "game/Runtime/Battle/Stage/DeathStains.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffectObject.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(DeathStains) {
  FIELDS(_deathStainVisualEffectId, _deathStainOffsetY);
}

void DeathStains::SpawnDeathStain(engine::Vector3 worldPosition) {
  std::string_view id = engine::Trim(_deathStainVisualEffectId);
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  if (id.empty() || !manager) return;
  TD::VisualEffectObject* stain = manager->CreateVisualEffect(id);
  if (!stain) {
    // The exchange returns the old flag and sets it, so the warning is logged once for this
    // object, however many die.
    if (!std::exchange(_missingDeathStainEffectWarningLogged, true)) {
      engine::Log::Warning(fmt::format("[VelmoraBattleManager] Missing death stain visual effect '{}'.", id));
    }
    return;
  }
  stain->Owner()->SetPosition(worldPosition + engine::Vector3(0, _deathStainOffsetY));
  stain->Play();
  manager->RemoveObject(stain);  // so that it never fades
  _deathStainEffects.emplace_back(stain);
}

void DeathStains::ClearDeathStainEffects() {
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  for (const engine::Ref<TD::VisualEffectObject>& stain : _deathStainEffects) {
    if (!stain) continue;
    if (manager) {
      manager->ReturnVisualEffect(stain);
    } else {
      // With no manager to take it back, the stain is destroyed directly.
      engine::Destroy(stain->Owner());
    }
  }
  _deathStainEffects.clear();
}

}  // namespace Quillora
