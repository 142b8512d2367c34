/*
 * Keeps a unit's stats, weapons and defense effects in step with a list of equipped spells, and
 * stops its walk at a room's checkpoint. BindUnit() starts with default stats and the default
 * weapon; Setup(), AddSpell() and ReplaceSpell() then change the list and go through
 * ApplySpells(), which derives bonuses, weapons and effects from the whole list. _armedSpells
 * remembers which spell each weapon came from, so that a refresh can keep those that still fit.
 * LetGo() cuts the ties to a unit before another one is bound.
 */
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/Runtime/Battle/SpellLoadout.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

DESCRIBE(VelmoraCharacterController) {
  BASE(LaneController);
}

namespace {

constexpr const char* SPELL_BONUS = "Spells";  // the part of the unit's bonuses that is theirs
constexpr std::string_view LOG_PREFIX = "[VelmoraCharacterController]";
// Those whose spells become weapons, in the order of the weapons.
constexpr std::array<std::string_view, 4> ATTACK_WEAPON_ORDER{"Fire", "Lightning", "Ice", "Wind"};

}  // namespace

void VelmoraCharacterController::BindUnit(TD::Unit* unit, TD::TextId targetTeamId) {
  // Has to come before the base class changes _unit, because it takes the spell bonuses off the
  // former one.
  LetGo();
  LaneController::BindUnit(unit, targetTeamId);
  if (!unit) return;
  BindDieEvent();
  ResetStatsToDefault();
  unit->RemoveAllWeapon();
  AttachDefaultWeapon();
  _defenseSpellEffectSystem.Bind(unit, _targetTeamId);
  unit->ResetHP();
}

void VelmoraCharacterController::Reset() {
  LaneController::Reset();
  LetGo();
}

// Takes the handler off OnDie, which would otherwise still point to this object.
void VelmoraCharacterController::OnDestroy() {
  LetGo();
}

void VelmoraCharacterController::LetGo() {
  UnbindDieEvent();
  if (_unit) _unit->BonusParts().Remove(SPELL_BONUS);
  _defenseSpellEffectSystem.Reset();
  _equippedSpells.clear();
  _armedSpells.clear();
  _checkpoint = {};
}

void VelmoraCharacterController::BindDieEvent() {
  // Keeps the handler from being added twice to the same unit.
  if (_unit == _dieBoundUnit) return;
  _dieBoundUnit = _unit;
  _unit->OnDie.Add(this, &VelmoraCharacterController::HandleUnitDied);
}

void VelmoraCharacterController::UnbindDieEvent() {
  if (_dieBoundUnit) _dieBoundUnit->OnDie.Remove(this, &VelmoraCharacterController::HandleUnitDied);
  _dieBoundUnit = nullptr;
}

// Spells ---------------------------------------------------------------------------------------------------

void VelmoraCharacterController::Setup(const VelmoraItems& equippedSpells, bool resetHp) {
  if (!_unit) return;
  _equippedSpells.clear();
  // Starts from the defaults again, since ApplySpellBonus() adds straight onto the stats and a
  // second Setup() would count them double.
  ResetStatsToDefault();
  for (const Item& spell : equippedSpells) {
    // Null entries are left out here and in ReplaceSpell(); the loops over _equippedSpells rely on
    // that and don't check.
    if (!spell) continue;
    _equippedSpells.push_back(spell);
    ApplySpellBonus(*spell, 1);
  }
  ApplySpells();
  if (resetHp) _unit->ResetHP();
}

void VelmoraCharacterController::AddSpell(const Item& spell) {
  if (spell) ReplaceSpell(nullptr, spell);
}

// oldSpell has to be an equipped one, because its bonus is subtracted whether or not RemoveSpell()
// finds it. Either may be null, which makes this a plain add or removal. Each call also resets the
// hit points.
void VelmoraCharacterController::ReplaceSpell(const Item& oldSpell, const Item& newSpell) {
  if (!_unit) return;
  if (oldSpell) {
    RemoveSpell(oldSpell);
    ApplySpellBonus(*oldSpell, -1);
  }
  if (newSpell) {
    _equippedSpells.push_back(newSpell);
    ApplySpellBonus(*newSpell, 1);
  }
  ApplySpells();
  _unit->ResetHP();
}

void VelmoraCharacterController::RemoveSpell(const Item& spell) {
  auto last = std::find_if(_equippedSpells.rbegin(), _equippedSpells.rend(),
                           [&](const Item& other) { return spell && other->IsSameSpell(*spell); });
  // Erases the last match: of A, B, A the second A goes. base() of a reverse iterator lies one
  // element behind it, hence the next().
  if (last != _equippedSpells.rend()) _equippedSpells.erase(std::next(last).base());
}

// Counts every attack spell in the list, also those that lose to a rarer one of their element and
// get no weapon.
int VelmoraCharacterController::CountEquippedAttackSpells() const {
  return static_cast<int>(std::count_if(_equippedSpells.begin(), _equippedSpells.end(),
                                        [](const Item& spell) { return spell->GetIsAttackSpell(); }));
}

void VelmoraCharacterController::ResetStatsToDefault() {
  VelmoraCharacterDefaultsSnapshot defaults = VelmoraCharacterDefaultsRuntime::Current();
  TD::UnitStat& stat = _unit->Stat();
  stat.MaxHP = defaults.MaxHp;
  stat.Attack = defaults.Attack;
  stat.Speed = defaults.Speed;
  stat.CritRate = defaults.CritRate;
  stat.CritDamage = defaults.CritDamage;
}

void VelmoraCharacterController::ApplySpellBonus(const VelmoraItem& spell, int sign) {
  _unit->Stat().MaxHP += spell.GetHpBonus() * sign;
  _unit->Stat().Attack += spell.GetAttackBonus() * sign;
}

void VelmoraCharacterController::ApplySpells() {
  _unit->BonusParts().Set(SPELL_BONUS, VelmoraSpellBonusBuilder::BuildUnitStatBonus(_equippedSpells));
  RefreshWeaponsFromAttackSpells();
  _defenseSpellEffectSystem.Bind(_unit, _targetTeamId);
  _defenseSpellEffectSystem.Configure(_equippedSpells);
}

// Weapons --------------------------------------------------------------------------------------------------

VelmoraItems VelmoraCharacterController::CollectAttackSpellsForWeapons() const {
  // At most one spell for each element, so four in all. The comparison is strict: with rarities 2,
  // 3, 3 the first 3 wins.
  VelmoraItems best;
  for (std::string_view element : ATTACK_WEAPON_ORDER) {
    Item chosen;
    for (const Item& spell : _equippedSpells) {
      if (!spell->GetIsAttackSpell() || !engine::SameIgnoringCase(spell->GetElement(), element)) continue;
      if (!chosen || spell->GetRarity() > chosen->GetRarity()) chosen = spell;
    }
    if (chosen) best.push_back(chosen);
  }
  return best;
}

// Only what has changed is touched, and a new weapon goes on counting down where the last one of its element
// was: else whoever crafts a lot would never shoot.
void VelmoraCharacterController::RefreshWeaponsFromAttackSpells() {
  std::vector<ArmedSpell> former = std::exchange(_armedSpells, {});
  for (const Item& spell : CollectAttackSpellsForWeapons()) {
    auto last = std::find_if(former.begin(), former.end(), [&](const ArmedSpell& armed) {
      return armed.Weapon && engine::SameIgnoringCase(armed.Spell.GetElement(), spell->GetElement());
    });
    TD::Weapon* weapon = last == former.end() ? nullptr : last->Weapon.Get();
    if (weapon && last->Spell.SpellId == spell->SpellId) {
      if (last->Spell != *spell) SpellWeapons::Change(*weapon, *spell, _targetTeamId);
      // Taken out of former, so that the loop below doesn't remove the weapon that was just kept.
      former.erase(last);
    } else {
      float readiness = weapon ? weapon->Readiness() : 0;
      weapon = AttachWeapon(*spell);
      // The old weapon is still in former, and so goes away even if the new one couldn't be
      // attached.
      if (!weapon) continue;
      weapon->SetReadiness(readiness);
    }
    _armedSpells.push_back({*spell, weapon});
  }

  for (const ArmedSpell& armed : former) _unit->RemoveWeapon(armed.Weapon.Get());
  if (_armedSpells.empty()) {
    // Checked after the removals: the default weapon comes back only when the unit has none at
    // all.
    if (_unit->Weapons().empty()) AttachDefaultWeapon();
  } else {
    _unit->RemoveWeapon(_defaultWeapon.Get());
    _defaultWeapon = nullptr;
  }
}

TD::Weapon* VelmoraCharacterController::AttachWeapon(VelmoraItem& spell) {
  std::string failure;
  TD::Weapon* weapon = SpellWeapons::Attach(*_unit, spell, _targetTeamId, failure);
  if (weapon) return weapon;
  engine::Log::Warning(
      fmt::format("{} TryAttachWeaponBySpell failed | spell={} | {}", LOG_PREFIX, spell.SpellId, failure),
      this);
  return nullptr;
}

void VelmoraCharacterController::AttachDefaultWeapon() {
  std::string failure;
  _defaultWeapon = SpellWeapons::AttachDefault(*_unit, _targetTeamId, failure);
  if (_defaultWeapon) return;
  engine::Log::Warning(fmt::format("{} AttachDefaultWeapon failed | {}", LOG_PREFIX, failure), this);
}

TD::Weapon* VelmoraCharacterController::ResolveAttackSpellWeapon(const VelmoraItem& spell) const {
  const ConfigSpellRecord* config = spell.GetSpellConfig();
  std::string_view weaponId = config ? engine::Trim(config->WeaponId) : std::string_view();
  if (!_unit || weaponId.empty()) return nullptr;
  // Goes by the weapon id in the spell's config and not by _armedSpells, so spells that share an
  // id report the same weapon.
  for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
    if (weapon && engine::SameIgnoringCase(engine::Trim(weapon->Id().Text()), weaponId)) return weapon;
  }
  return nullptr;
}

bool VelmoraCharacterController::TryGetAttackSpellStatus(const VelmoraItem& spell,
                                                         SpellStatus& status) const {
  status = {};
  const TD::Weapon* weapon = spell.GetIsAttackSpell() ? ResolveAttackSpellWeapon(spell) : nullptr;
  if (!weapon) return false;
  constexpr float Flash = VelmoraDefine::AttackSpellActiveSliderSeconds;
  // Just after a shot the status counts down Flash seconds, then the weapon's cooldown takes over.
  // Were Flash 0.5, a shot 0.2 s ago would leave 0.3.
  float remain = Flash - std::max(weapon->TimeSinceLastShot(), 0.0f);
  if (remain > 0) return status = {true, remain, Flash}, true;
  return weapon->TryGetNextShotCooldownRuntime(status.RemainSeconds, status.TotalSeconds);
}

bool VelmoraCharacterController::TryGetDefenseSpellStatus(const VelmoraItem& spell,
                                                          SpellStatus& status) const {
  status = {};
  return !spell.GetIsAttackSpell() && _defenseSpellEffectSystem.TryGetSpellRuntimeStatus(spell, status);
}

// Walking --------------------------------------------------------------------------------------------------

void VelmoraCharacterController::UpdateDT(float dt) {
  // Effects run on while the unit stands and fights, but not while it is paused or dead.
  if (!Pause && _unit && _unit->IsAlive()) _defenseSpellEffectSystem.Update(dt);
  LaneController::UpdateDT(dt);
}

// Has to come after BindUnit() and Reset(), which clear the checkpoint. A room of 0 or less sets
// none, and a cleared room sets one that doesn't stop anybody.
void VelmoraCharacterController::ConfigureRoomCheckpoint(int room, float checkpointX, bool isRoomCleared) {
  _checkpoint = {room, checkpointX, isRoomCleared};
}

float VelmoraCharacterController::NextX(float x, float dt) const {
  // MoveTowardsTarget() asks again with dt = 0 after its step, so this also pulls back a unit that
  // ended up past the point. With a locked checkpoint at 10 and direction +1, 10.4 becomes 10, and
  // a step from 9.5 to 10.3 ends at 10.
  if (IsCheckpointStopActive() && HasReachedCheckpoint(x)) return _checkpoint.X();
  return _checkpoint.Clamp(x, LaneController::NextX(x, dt), _moveDirectionX);
}

}  // namespace Quillora
