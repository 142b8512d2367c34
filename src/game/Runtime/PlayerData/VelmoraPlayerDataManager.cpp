#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Quillora {

DESCRIBE(VelmoraPlayerDataManager) {}

VelmoraPlayerDataManager* VelmoraPlayerDataManager::InstanceOrNew() {
  if (!IsInstanceValid() && !engine::World::IsQuitting()) {
    engine::SceneObject* object = engine::SceneObject::Create("[VelmoraPlayerDataManager]");
    engine::World::KeepAcrossScenes(object);
    object->AddComponent<VelmoraPlayerDataManager>();
  }
  return Instance();
}

void VelmoraPlayerDataManager::SetupSync(bool force) {
  if (_isSetup && !force) return;
  _isSetup = true;  // the pets ask for the profile while they load
  if (force) Orvo::LocalPlayerData::Reset();
  Orvo::LocalPlayerData::Init();
  _profile.Load();
  _spell.Load();
  _dungeon.Load();
  _pet.Load();
}

VelmoraCurrency* VelmoraPlayerDataManager::GetCurrency(CurrencyType type) {
  switch (type) {
    case CurrencyType::Essence:
      return Essence();
    case CurrencyType::Gold:
      return Gold();
    case CurrencyType::Gem:
      return Gem();
  }
  engine::Log::Warning("Unknown currency type: " + engine::EnumName(type));
  return nullptr;
}

}  // namespace Quillora
