#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitStat.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/scene/SceneObject.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"

// The pets on the lane, and what they do for the wizard.

namespace Quillora {

class PetSpriteRenderer;

// What the equipped pets do for the wizard, all together.
struct PetStatBonus {
  double HPAddValue = 0;
  double AttackAddValue = 0;
  float DamageAddPercent = 0;
  float HPAddPercent = 0;
  float ShieldAddPercent = 0;
  float HealAddPercent = 0;
  float CritRateAddValue = 0;
  float CritDamageAddValue = 0;
  float DoubleCastChance = 0;
  float ProjectileDamageAddPercent = 0;
  float BlockRateAddValue = 0;
  float FireDamageAddPercent = 0;
  float LightningDamageAddPercent = 0;
  float IceDamageAddPercent = 0;
  float WindDamageAddPercent = 0;

  static PetStatBonus Build(const std::vector<std::shared_ptr<PetData>>& equippedPets);
  void MergePassive(const PetPassiveData& passive);  // negative values are ignored

  // The bonus for a unit with `maxHp` hit points; its shield is a part of them.
  TD::UnitStatBonus ToUnitStatBonus(double maxHp) const;
  // The bonus for weapons of that element, in any letter case.
  TD::WeaponBonus ToWeaponBonus(std::string_view weaponElement) const;
  float ResolveElementDamageBonus(std::string_view weaponElement) const;

  static bool HasWeaponBonus(const TD::WeaponBonus& bonus);  // whether ToWeaponBonus has set anything
};

// What the equipped pets add to the wizard and his weapons.
class MainUnitPetBonus {
public:
  // `spells`: those from which he has his weapons. Their elements decide on each weapon's bonus.
  void Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
             const VelmoraItems& spells);
  void TakeOff();

private:
  engine::Ref<TD::Unit> _petBonusBoundUnit;
};

// The player's equipped pets on the lane, behind the wizard.
class BattlePets {
  DESCRIBED(BattlePets)
public:
  // Makes them anew below `parent`; without `respawnAll` those that are there follow their new master.
  void Sync(engine::SceneObject* parent, engine::SceneObject* followTarget,
            const std::vector<std::shared_ptr<PetData>>& equippedPets, bool respawnAll);
  // True if it is time to sync them: he has jumped further than `jump`, or there are none for a second.
  bool Update(const engine::SceneObject* followTarget, float jump, float dt);
  void Clear();

private:
  void Respawn(engine::SceneObject* parent, const std::vector<std::shared_ptr<PetData>>& equippedPets);

  std::vector<engine::Vector2> _petOffsets{{-1.4f, -0.12f}, {-2.1f, 0.08f}, {-2.8f, -0.28f}};  // from him

  std::vector<engine::Ref<PetSpriteRenderer>> _battlePets;  // at most one for each place
  float _petResyncTimer = 0;
  bool _hasLastMainPos = false;
  float _lastMainX = 0;
};

}  // namespace Quillora
