#pragma once

#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerDungeon.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerPet.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerProfile.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerSpell.h"
#include "game/Runtime/PlayerData/VelmoraCurrency.h"

namespace Quillora {

// All that is saved of the player. Call SetupSync before you touch it.
class VelmoraPlayerDataManager : public Orvo::ManualSingletonMono<VelmoraPlayerDataManager> {
  COMPONENT(VelmoraPlayerDataManager)

  // The instance. Without one an object "[VelmoraPlayerDataManager]" is made, which stays when scenes change.
  // None only when the application quits.
  static VelmoraPlayerDataManager* InstanceOrNew();

  // Loads everything; all is ready when it returns. Only the first call does so, or one with `force`, which
  // reads the store again.
  void SetupSync(bool force = false);

  // None before the set-up. They live as long as the manager.
  VelmoraPlayerProfile* Profile() { return _isSetup ? &_profile : nullptr; }
  VelmoraPlayerSpell* Spell() { return _isSetup ? &_spell : nullptr; }
  VelmoraPlayerDungeon* Dungeon() { return _isSetup ? &_dungeon : nullptr; }
  VelmoraPlayerPet* Pet() { return _isSetup ? &_pet : nullptr; }
  VelmoraCurrency* Essence() { return _isSetup ? &_essence : nullptr; }
  VelmoraCurrency* Gold() { return _isSetup ? &_gold : nullptr; }
  VelmoraCurrency* Gem() { return _isSetup ? &_gem : nullptr; }
  VelmoraCurrency* GetCurrency(CurrencyType type);

private:
  bool _isSetup = false;
  VelmoraCurrency _essence{"Essence"}, _gold{"Gold"}, _gem{"Gem"};
  VelmoraPlayerProfile _profile;
  VelmoraPlayerSpell _spell;
  VelmoraPlayerDungeon _dungeon;
  VelmoraPlayerPet _pet;
};

}  // namespace Quillora
