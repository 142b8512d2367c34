#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "TDFramework/Core/TextId.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitStat.h"
#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Data/VelmoraItem.h"

// How equipped spells become weapons and bonuses of a unit.

namespace Quillora {

struct ConfigAttackSpellWeaponRecord;

// Where an equipped spell stands in its cycle.
struct SpellStatus {
  bool IsActive = false;  // casting or in effect, else cooling down
  float RemainSeconds = 0;
  float TotalSeconds = 0;
};

// Puts weapons into a unit's hands. Weapons are used again and again, so each begins as its template has it.
struct SpellWeapons {
  static constexpr const char* DEFAULT_WEAPON_ID = "None";

  // Adds the weapon by which this spell attacks, as strong as the spell. None, with the reason, if it has
  // none.
  static TD::Weapon* Attach(TD::Unit& unit, VelmoraItem& spell, TD::TextId targetTeamId,
                            std::string& failure);
  // Changes the weapon that a unit has for an equal spell; its cooldown goes on.
  static void Change(TD::Weapon& weapon, VelmoraItem& spell, TD::TextId targetTeamId);
  // Adds the weapon of units that have no attack spell.
  static TD::Weapon* AttachDefault(TD::Unit& unit, TD::TextId targetTeamId, std::string& failure);
  // Adds any weapon, unchanged.
  static TD::Weapon* Attach(TD::Unit& unit, TD::TextId weaponId, TD::TextId targetTeamId,
                            std::string& failure);
};

// Turns the extra stats of spells into the bonuses of the combat core. Spells that have none yet roll them
// now.
struct VelmoraSpellBonusBuilder {
  // The bonus of all these spells together, which their owner gets.
  static TD::UnitStatBonus BuildUnitStatBonus(const VelmoraItems& spells);
  static void MergeUnitStatBonus(TD::UnitStatBonus& target, VelmoraItem& spell);
  // The bonus that only the spell's own weapon gets.
  static TD::WeaponBonus BuildWeaponBonus(VelmoraItem& spell);

  static bool HasWeaponBonus(const TD::WeaponBonus& bonus);
  static void ApplyWeaponBonus(TD::Weapon& weapon, const TD::WeaponBonus& bonus);  // on top of what it has
};

// Turns a weapon into that of an attack spell.
struct VelmoraSpellWeaponConfigApplier {
  // Without a table row the weapon keeps the numbers of its template.
  static void Apply(TD::Weapon& weapon, const ConfigAttackSpellWeaponRecord* weaponConfig,
                    const VelmoraItem& spell);
  static void ApplyWeaponData(TD::Weapon& weapon, const ConfigAttackSpellWeaponRecord& weaponConfig);
  // Its hits count as that element's.
  static void ApplySpellElement(TD::Weapon& weapon, std::string_view element);
};

// Gives any unit the stats, bonuses and weapons of a list of spells, in place of those of the list before.
// Only for main units without a VelmoraCharacterController, which does this itself.
class VelmoraUnitLoadoutApplier {
public:
  void Apply(TD::Unit& unit, const std::shared_ptr<VelmoraItem>& spell, TD::TextId targetTeamId);
  void Apply(TD::Unit& unit, const VelmoraItems& spells, TD::TextId targetTeamId);

private:
  // What the unit was before the first spell.
  struct RuntimeState {
    engine::Ref<TD::Unit> Unit;
    double BaseMaxHp = 0;
    double BaseAttack = 0;
  };
  RuntimeState& GetOrCreateState(TD::Unit& unit);

  std::vector<RuntimeState> _states;
};

}  // namespace Quillora
