#pragma once

#include <string>

#include "TDFramework/Core/TextId.h"

namespace TD {
class Unit;
class Weapon;
}  // namespace TD

namespace Quillora {

struct VelmoraItem;

// Puts weapons into a unit's hands. Weapons are used again and again, so each begins as its template has it.
struct SpellWeapons {
  static constexpr const char* DEFAULT_WEAPON_ID = "None";

  // The one by which the spell attacks, as strong as the spell. None, with the reason, if it has none.
  static TD::Weapon* Attach(TD::Unit& unit, VelmoraItem& spell, TD::TextId targetTeamId,
                            std::string& failure);
  // The same for the weapon of an equal spell that he has already; it goes on counting down.
  static void Change(TD::Weapon& weapon, VelmoraItem& spell, TD::TextId targetTeamId);
  // For who has no spell to attack with.
  static TD::Weapon* AttachDefault(TD::Unit& unit, TD::TextId targetTeamId, std::string& failure);
  // Any weapon, as it is.
  static TD::Weapon* Attach(TD::Unit& unit, TD::TextId weaponId, TD::TextId targetTeamId,
                            std::string& failure);
};

}  // namespace Quillora
