#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "frameworks/core/Utils/Singleton.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"

namespace Quillora {

// A saved balance, in whole coins from 0 up. Every change is saved at once.
//
// During play the wallet is ahead of it by a moment. Whoever owns the wallet writes it here when
// OnBeforeSubtract asks for it, so that nothing earned in that moment is lost to a purchase.
class VelmoraCurrency {
public:
  engine::Event<int64_t, int64_t> OnChangeValue;  // old and new balance
  engine::Event<> OnBeforeSubtract;

  explicit VelmoraCurrency(std::string currencyName) : _currencyName(std::move(currencyName)) {}

  bool Exists() const;  // has ever been set
  int64_t Value() const;
  bool IsEnough(int64_t value) const { return Value() >= value; }

  void Set(int64_t value);
  void Add(int64_t value, std::string_view reason);
  // False, and nothing changed, if there is not that much, or nothing to take.
  bool Subtract(int64_t value, std::string_view reason);

private:
  std::string _currencyName;
};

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
