/*
 * Runs a separate on-off cycle for each element among a unit's defence spells. Bind names the
 * owner, Configure turns the equipped spells into runtimes, and Update counts each runtime down
 * and switches it between active and cooldown. What a runtime gives is recorded in it or stored on
 * the owner under its element, so that it can be taken back later. Whatever drops runtimes or
 * changes the owner must therefore remove the bonuses first, while _owner still points to the unit
 * that got them. Bind must come before Configure, which keeps no runtimes without an owner.
 */
#include "game/Runtime/Battle/VelmoraDefenseSpellEffectSystem.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

namespace {

bool HasBuff(const TD::Unit& unit, TD::TextId id) {
  return std::any_of(unit.Buffs().begin(), unit.Buffs().end(),
                     [&](const TD::Buff& buff) { return buff.Data().Id == id; });
}

}  // namespace

void VelmoraDefenseSpellEffectSystem::Bind(TD::Unit* owner, TD::TextId enemyTeamId) {
  // What was active has a cooldown of 0, so the next Update starts it again on the new owner.
  // Resting runtimes keep their remaining cooldown.
  if (owner != _owner) RemoveAllActiveBonuses();
  _owner = owner;
  _enemyTeamId = enemyTeamId.IsBlank() ? TD::TextId("Red") : enemyTeamId;
}

void VelmoraDefenseSpellEffectSystem::Reset() {
  // Goes first, since taking bonuses back needs both the runtimes and the owner dropped below.
  RemoveAllActiveBonuses();
  _runtimes.clear();
  _owner = nullptr;
}

// Which spells ---------------------------------------------------------------------------------------------

bool VelmoraDefenseSpellEffectSystem::IsHigherPriority(const VelmoraItem& candidate,
                                                       const VelmoraItem& current) {
  // With equal rarity and level the answer is false, so PickBestByElement keeps the spell that
  // came first.
  VelmoraRarity rarity = candidate.GetRarity(), currentRarity = current.GetRarity();
  return rarity != currentRarity ? rarity > currentRarity : candidate.Level > current.Level;
}

// In the order in which the elements come.
VelmoraItems VelmoraDefenseSpellEffectSystem::PickBestByElement(const VelmoraItems& spells) {
  VelmoraItems best;
  for (const Item& spell : spells) {
    if (!spell || spell->GetIsAttackSpell() || spell->GetElement().empty()) continue;
    auto sameElement = std::find_if(best.begin(), best.end(), [&](const Item& other) {
      return engine::SameIgnoringCase(other->GetElement(), spell->GetElement());
    });
    if (sameElement == best.end()) {
      best.push_back(spell);
    } else if (IsHigherPriority(*spell, **sameElement)) {
      *sameElement = spell;
    }
  }
  return best;
}

// Matches new spells with running cycles by element. A match moves out of previous, so what is
// left there at the end has lost its spell or its table row and must give its bonuses back.
void VelmoraDefenseSpellEffectSystem::Configure(const VelmoraItems& equippedSpells) {
  if (!_owner) return _runtimes.clear();
  const auto& table = VelmoraConfigManager::DefenseSpellEffect;
  std::vector<DefenseRuntime> previous = std::move(_runtimes);
  _runtimes.clear();

  for (const Item& spell : PickBestByElement(equippedSpells)) {
    std::string element(spell->GetElement());
    const ConfigDefenseSpellEffectRecord* config = table ? table->Get(spell->SpellId, element) : nullptr;
    if (!config) continue;
    auto running = std::find_if(previous.begin(), previous.end(), [&](const DefenseRuntime& runtime) {
      return engine::SameIgnoringCase(runtime.Element, element);
    });
    if (running == previous.end()) {
      _runtimes.push_back({.Element = element, .Spell = spell, .Config = *config});
    } else {
      ChangeSpell(*running, spell, *config);
      _runtimes.push_back(std::move(*running));
      previous.erase(running);
    }
  }
  for (DefenseRuntime& left : previous) RemoveActiveBonuses(left);
}

// An active runtime that gets another spell starts over with the full ActiveSeconds of the new
// one. The same spell keeps its remaining time, and a resting runtime its remaining cooldown.
void VelmoraDefenseSpellEffectSystem::ChangeSpell(DefenseRuntime& runtime, const Item& spell,
                                                  const ConfigDefenseSpellEffectRecord& config) {
  bool isOther = !runtime.Spell->IsSameSpell(*spell);
  if (runtime.IsActive && isOther) RemoveActiveUnitEffect(runtime);
  runtime.Spell = spell;
  runtime.Config = config;
  if (!runtime.IsActive || !isOther) return;
  runtime.ActiveRemain = std::max(config.ActiveSeconds, 0.0f);
  RefreshActiveBonuses(runtime);
  ApplyActiveUnitEffect(runtime);
}

// Their cycle ----------------------------------------------------------------------------------------------

void VelmoraDefenseSpellEffectSystem::Update(float dt) {
  // For a dead or hidden owner the cycles stand still: no time runs, and what is active stays
  // active.
  if (!_owner || !_owner->Owner()->IsActiveInHierarchy() || !_owner->IsAlive()) return;
  float step = std::max(dt, 0.0f);
  // Each runtime changes phase at most once per call, and time beyond the end is not carried over:
  // with 0.1 s left and a step of 0.3 s the cooldown still starts at full length. A new runtime
  // has no cooldown left, so its first turn here activates it.
  for (DefenseRuntime& runtime : _runtimes) {
    if (runtime.IsActive) {
      runtime.ActiveRemain -= step;
      if (runtime.ActiveRemain <= 0) DeactivateRuntime(runtime);
    } else {
      runtime.CooldownRemain -= step;
      if (runtime.CooldownRemain <= 0) ActivateRuntime(runtime);
    }
  }
}

void VelmoraDefenseSpellEffectSystem::ActivateRuntime(DefenseRuntime& runtime) {
  runtime.IsActive = true;
  runtime.CooldownRemain = 0;
  // Must be set before ApplyActiveUnitEffect, which takes its duration from here.
  runtime.ActiveRemain = std::max(runtime.Config.ActiveSeconds, 0.0f);
  ApplyOnActiveStart(runtime);
  ApplyActiveUnitEffect(runtime);
  // A spell with no active time goes to rest at once instead of keeping its bonus until the next
  // Update.
  if (runtime.ActiveRemain <= 0) DeactivateRuntime(runtime);
}

void VelmoraDefenseSpellEffectSystem::DeactivateRuntime(DefenseRuntime& runtime) {
  runtime.IsActive = false;
  runtime.ActiveRemain = 0;
  runtime.CooldownRemain = std::max(runtime.Config.CooldownSeconds, 0.0f);
  RemoveActiveBonuses(runtime);
}

bool VelmoraDefenseSpellEffectSystem::TryGetSpellRuntimeStatus(const VelmoraItem& spell,
                                                               SpellStatus& status) const {
  status = {};
  if (!_owner) return false;
  for (const DefenseRuntime& runtime : _runtimes) {
    if (!runtime.Spell->IsSameSpell(spell)) continue;
    status.IsActive = runtime.IsActive;
    status.RemainSeconds = std::max(runtime.IsActive ? runtime.ActiveRemain : runtime.CooldownRemain, 0.0f);
    status.TotalSeconds =
        std::max(runtime.IsActive ? runtime.Config.ActiveSeconds : runtime.Config.CooldownSeconds, 0.0f);
    return true;
  }
  return false;
}

// What they do ---------------------------------------------------------------------------------------------

void VelmoraDefenseSpellEffectSystem::ApplyOnActiveStart(DefenseRuntime& runtime) {
  if (!_owner) return;
  switch (ElementNamed(runtime.Element)) {
    case Spell::Earth: {
      // Worked out once per activation: 200 MaxHP and a ShieldPercent() of 0.3 give a shield of
      // 60.
      double shield = std::max(_owner->Stat().MaxHP, 0.0) * runtime.Config.ShieldPercent();
      _owner->BonusParts().Set(runtime.Element, {.HPShield = shield});
      TD::SoundEffectManager::Play("shield_up");
      break;
    }
    case Spell::Arcane:
      TD::SoundEffectManager::Play("power_up");
      RefreshActiveBonuses(runtime);
      break;
    case Spell::Light:
      TD::SoundEffectManager::Play("heal");
      RefreshActiveBonuses(runtime);
      break;
    case Spell::Dark:
      TD::SoundEffectManager::Play("curse");
      ApplyDarkDebuff(runtime);
      break;
    default:
      break;
  }
}

void VelmoraDefenseSpellEffectSystem::RefreshActiveBonuses(DefenseRuntime& runtime) {
  if (!_owner) return;
  Spell element = ElementNamed(runtime.Element);
  if (element == Spell::Arcane) {
    _owner->BonusParts().Set(runtime.Element, {.AttackAddPercent = runtime.Config.AttackAddPercent});
  } else if (element == Spell::Light) {
    // Adds only the difference to what was already given: with 2 applied and 5 configured it adds
    // 3. So repeated calls do not pile up.
    _owner->Stat().HPRecover.MaxHpPercent +=
        runtime.Config.HPRecoveryMaxHPPercent - runtime.AppliedHPRecoveryMaxHpPercent;
    runtime.AppliedHPRecoveryMaxHpPercent = runtime.Config.HPRecoveryMaxHPPercent;
  }
}

// Subtracts the recorded percentage and sets the record to 0, so a second call does not subtract
// it again. A curse on enemies is not touched.
void VelmoraDefenseSpellEffectSystem::RemoveActiveBonuses(DefenseRuntime& runtime) {
  if (!_owner) return;
  RemoveActiveUnitEffect(runtime);
  _owner->BonusParts().Remove(runtime.Element);
  _owner->Stat().HPRecover.MaxHpPercent -= runtime.AppliedHPRecoveryMaxHpPercent;
  runtime.AppliedHPRecoveryMaxHpPercent = 0;
}

void VelmoraDefenseSpellEffectSystem::RemoveAllActiveBonuses() {
  for (DefenseRuntime& runtime : _runtimes) {
    RemoveActiveBonuses(runtime);
    runtime.IsActive = false;
    runtime.ActiveRemain = 0;
  }
}

// How it looks ---------------------------------------------------------------------------------------------

std::string VelmoraDefenseSpellEffectSystem::ResolveUnitEffectId(const DefenseRuntime& runtime) {
  std::string_view spellId = engine::Trim(runtime.Spell->SpellId);
  std::string id(engine::Trim(runtime.Config.UnitEffectId));
  // With no configured id, "Frost" becomes "Frost_Effect". If the spell id is blank too, the
  // result is empty and ApplyActiveUnitEffect shows nothing.
  if (id.empty()) return spellId.empty() ? std::string() : std::string(spellId) + "_Effect";
  constexpr std::string_view Mark = "{SpellId}";
  // "{SpellId}_Aura" becomes "Frost_Aura". The search goes on behind the inserted text, so a spell
  // id that contained the mark could not keep the loop running for ever.
  for (size_t at = 0; !spellId.empty() && (at = id.find(Mark, at)) != std::string::npos;
       at += spellId.size()) {
    id.replace(at, Mark.size(), spellId);
  }
  return id;
}

void VelmoraDefenseSpellEffectSystem::ApplyActiveUnitEffect(DefenseRuntime& runtime) {
  TD::TextId id = ResolveUnitEffectId(runtime);
  if (!_owner || id.IsEmpty()) return;
  if (runtime.AppliedUnitEffectId != id) RemoveActiveUnitEffect(runtime);
  float duration = std::max(runtime.ActiveRemain, 0.0f);
  if (TD::UnitEffectObject* shown = _owner->GetUnitEffect(id)) {
    shown->Setup(id, duration, false);
  } else {
    _owner->AddUnitEffect(id, duration, false);
  }
  // Remembered because Config may name another effect by the time this one is removed.
  runtime.AppliedUnitEffectId = id;
}

void VelmoraDefenseSpellEffectSystem::RemoveActiveUnitEffect(DefenseRuntime& runtime) {
  if (_owner && !runtime.AppliedUnitEffectId.IsEmpty()) _owner->RemoveUnitEffect(runtime.AppliedUnitEffectId);
  runtime.AppliedUnitEffectId = {};
}

// The curse of dark spells. It runs out by itself.
void VelmoraDefenseSpellEffectSystem::ApplyDarkDebuff(const DefenseRuntime& runtime) const {
  const ConfigDefenseSpellEffectRecord& config = runtime.Config;
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  if (!manager || config.DebuffTargetCount <= 0 || config.TakeDamageAddPercent == 0) return;

  TD::BuffData curse;
  curse.Id = std::string(engine::Trim(runtime.Spell->SpellId)) + "_Debuff";
  curse.Duration = std::max(config.ActiveSeconds, 0.01f);
  curse.Stackable = 1;
  curse.Effect = {
      .effects = TD::UnitEffectFlags::UnitEffectId, .UnitEffectId = curse.Id, .Duration = curse.Duration};
  curse.StatBonus.TakeDamageAddPercent = config.TakeDamageAddPercent;

  TD::UnitList candidates;
  for (TD::Unit* unit : manager->GetUnitsByTeam(_enemyTeamId)) {
    // Whoever already bears this curse is left out, so it goes to others.
    if (unit->Owner()->IsActiveInHierarchy() && unit->IsAlive() && !HasBuff(*unit, curse.Id)) {
      candidates.push_back(unit);
    }
  }
  int count = static_cast<int>(candidates.size());
  // A shuffle that stops after the wanted number: with 5 candidates and 2 targets, i = 0 draws
  // from places 0 to 4 and i = 1 from 1 to 4. Whoever was drawn lies before i and cannot be drawn
  // twice.
  for (int i = 0; i < std::min(config.DebuffTargetCount, count); ++i) {
    std::swap(candidates[static_cast<size_t>(i)],
              candidates[static_cast<size_t>(engine::Random::Range(i, count))]);
    candidates[static_cast<size_t>(i)]->AddBuff(TD::Buff(curse));
  }
}

}  // namespace Quillora
