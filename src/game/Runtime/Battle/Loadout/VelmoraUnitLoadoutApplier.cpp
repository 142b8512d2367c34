/*
 * Builds a unit's stats and weapons anew from a list of spells. MaxHP and Attack as they were at
 * the unit's first call are kept in _states, and each call starts from them, so spells don't pile
 * up: from 100 HP, a spell of +20 gives 120, and one of +30 in its place gives 130.
 */
#include "game/Runtime/Battle/Loadout/VelmoraUnitLoadoutApplier.h"

#include <algorithm>

#include "game/Runtime/Battle/Loadout/SpellWeapons.h"
#include "game/Runtime/Battle/Loadout/VelmoraSpellBonusBuilder.h"

namespace Quillora {

VelmoraUnitLoadoutApplier::RuntimeState& VelmoraUnitLoadoutApplier::GetOrCreateState(TD::Unit& unit) {
  // Drops the units that are gone. The returned reference holds only until the next call, which
  // may move the states.
  std::erase_if(_states, [](const RuntimeState& state) { return !state.Unit; });
  for (RuntimeState& state : _states) {
    if (state.Unit == &unit) return state;
  }
  return _states.emplace_back(RuntimeState{&unit, unit.Stat().MaxHP, unit.Stat().Attack});
}

void VelmoraUnitLoadoutApplier::Apply(TD::Unit& unit, const std::shared_ptr<VelmoraItem>& spell,
                                      TD::TextId targetTeamId) {
  Apply(unit, spell ? VelmoraItems{spell} : VelmoraItems(), targetTeamId);
}

void VelmoraUnitLoadoutApplier::Apply(TD::Unit& unit, const VelmoraItems& spells, TD::TextId targetTeamId) {
  RuntimeState& state = GetOrCreateState(unit);
  unit.BonusParts().Set("Spells", VelmoraSpellBonusBuilder::BuildUnitStatBonus(spells));

  unit.Stat().MaxHP = state.BaseMaxHp;
  unit.Stat().Attack = state.BaseAttack;
  unit.RemoveAllWeapon();
  std::vector<std::string_view> elements;  // one weapon for each
  std::string ignored;
  for (const auto& spell : spells) {
    if (!spell) continue;
    unit.Stat().MaxHP += spell->GetHpBonus();
    unit.Stat().Attack += spell->GetAttackBonus();
    // Its stats are in by now, so a spell that brings no weapon still strengthens the unit.
    if (!spell->GetIsAttackSpell()) continue;
    std::string_view element = spell->GetElement();
    if (!element.empty() && std::find(elements.begin(), elements.end(), element) != elements.end()) continue;
    elements.push_back(element);
    SpellWeapons::Attach(unit, *spell, targetTeamId, ignored);
  }
  if (unit.Weapons().empty()) SpellWeapons::AttachDefault(unit, targetTeamId, ignored);
  unit.ResetHP();
}

}  // namespace Quillora
