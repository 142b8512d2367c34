/*
 * Loads all saved sections of the player in one go and hands out the currencies by type.
 * InstanceOrNew supplies the manager, SetupSync then fills it, and until that has run the getters
 * give nothing. The currency methods work straight on LocalPlayerData::Currencies and keep no
 * balance of their own.
 */
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/scene/World.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"

namespace Quillora {

using Orvo::LocalPlayerData;

DESCRIBE(VelmoraPlayerDataManager) {}

bool VelmoraCurrency::Exists() const {
  return LocalPlayerData::Currencies && LocalPlayerData::Currencies->HasCurrency(_currencyName);
}

int64_t VelmoraCurrency::Value() const {
  if (!LocalPlayerData::Currencies) return 0;
  return engine::ToInt64(std::max(0.0, std::floor(LocalPlayerData::Currencies->GetCurrency(_currencyName))));
}

void VelmoraCurrency::Set(int64_t value) {
  if (!LocalPlayerData::Currencies) return;
  // Read before the write, since the listeners get both the old and the new balance.
  int64_t old = Value();
  value = std::max<int64_t>(0, value);
  LocalPlayerData::Currencies->UpdateCurrency({_currencyName, static_cast<double>(value)});
  OnChangeValue(old, value);
}

void VelmoraCurrency::Add(int64_t value, std::string_view reason) {
  if (value <= 0) return;
  int64_t balance = Value();
  Set(balance + std::min(value, std::numeric_limits<int64_t>::max() - balance));
}

bool VelmoraCurrency::Subtract(int64_t value, std::string_view reason) {
  if (value <= 0) return false;
  // Comes before the check: with 90 saved and 20 more in the wallet, a price of 100 can be paid
  // once the owner has written 110.
  OnBeforeSubtract();
  if (!IsEnough(value)) return false;
  Set(Value() - value);
  return true;
}

VelmoraPlayerDataManager* VelmoraPlayerDataManager::InstanceOrNew() {
  // While the world is quitting no new object is made, so callers have to expect null.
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

// Before SetupSync a known type gives null too, but without the warning.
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
