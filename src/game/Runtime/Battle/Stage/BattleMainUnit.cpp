/*
 * Runs the player's unit through a battle: spawning it, equipping spells and pets, showing its
 * floating texts and clearing its effects. Spawn comes first and sets up the controller that
 * SetLoadout then looks for; SetLoadout stores the spells, which SetPets uses again when only the
 * pets change. Both make their changes inside KeepAlive, so that new numbers can't kill a living
 * unit. The texts gather heals, blocks and double casts in separate counters, shown at once or
 * summed up until their interval is over.
 */
#include "game/Runtime/Battle/Stage/BattleMainUnit.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/Stage/BattleEnemies.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"
#include "game/Runtime/Battle/VelmoraFighterRenderers.h"

namespace Quillora {

DESCRIBE(UIFloatingText) {
  BASE(FloatingText);
}
DESCRIBE(UIFloatingTextManager) {
  BASE(FloatingTextManager);
}
DESCRIBE(MainUnitTexts) {
  FIELDS(_floatingTextManager, _mainHealTextWorldOffset, _mainHealTextColor, _mainHealTextPrefix,
         _mainBlockText, _mainBlockTextWorldOffset, _mainBlockTextColor, _mainDoubleCastText,
         _mainDoubleCastTextWorldOffset, _mainDoubleCastTextColor, _mainHealTextMinIntervalSeconds,
         _mainBlockTextMinIntervalSeconds, _mainDoubleCastTextMinIntervalSeconds,
         _mainFloatingRepeatCountPrefix);
}
DESCRIBE(BattleMainUnit) {
  FIELDS(_mainUnitId);
}

// Without a manager nothing can be shown, so waiting amounts are dropped and don't turn up later.
void MainUnitTexts::SetManager(UIFloatingTextManager* manager) {
  _floatingTextManager = manager;
  if (!manager) Clear();
}

void MainUnitTexts::Clear() {
  _heal = _block = _doubleCast = {};
}

void MainUnitTexts::AddHeal(const TD::Unit* mainUnit, double amount) {
  if (!CanShow(mainUnit) || amount <= 0) return;
  // Halves round to the even number, so 2.5 adds 2, and a heal of 0.4 adds nothing. What can't be
  // shown yet stays in the sum.
  _heal.Amount += engine::ToInt64(engine::RoundEven(amount));
  FlushHeal(*mainUnit);
}

void MainUnitTexts::AddBlock(const TD::Unit* mainUnit) {
  if (!CanShow(mainUnit)) return;
  ++_block.Amount;
  FlushBlock(*mainUnit);
}

void MainUnitTexts::AddDoubleCast(const TD::Unit* mainUnit) {
  if (!CanShow(mainUnit)) return;
  ++_doubleCast.Amount;
  FlushDoubleCast(*mainUnit);
}

// Shows what the Add methods had to hold back, so it must be called regularly, or a last amount
// waits for the next event. If nothing can be shown now, the amounts are dropped.
void MainUnitTexts::Flush(const TD::Unit* mainUnit) {
  if (_heal.Amount == 0 && _block.Amount == 0 && _doubleCast.Amount == 0) return;
  if (!CanShow(mainUnit)) return Clear();
  FlushHeal(*mainUnit);
  FlushBlock(*mainUnit);
  FlushDoubleCast(*mainUnit);
}

// Returns 0 while there is nothing to show or the interval still runs. With 0.5 s, a heal of 10
// shows at once; 5 and 7 more within that time wait and come out together as 12. Only a successful
// take starts the next interval.
int64_t MainUnitTexts::Take(Pending& pending, float interval) {
  double now = engine::Time::RealNow();
  if (pending.Amount <= 0 || now < pending.NextAllowedAt) return 0;
  pending.NextAllowedAt = now + std::max(interval, 0.0f);
  return std::exchange(pending.Amount, 0);
}

void MainUnitTexts::FlushHeal(const TD::Unit& mainUnit) {
  int64_t amount = Take(_heal, _mainHealTextMinIntervalSeconds);
  if (amount == 0) return;
  const std::string prefix = _mainHealTextPrefix.empty() ? "+" : _mainHealTextPrefix;
  Show(mainUnit, prefix + Orvo::Format("{0:N0}", amount), _mainHealTextWorldOffset, _mainHealTextColor);
}

void MainUnitTexts::FlushBlock(const TD::Unit& mainUnit) {
  int64_t count = Take(_block, _mainBlockTextMinIntervalSeconds);
  if (count == 0) return;
  Show(mainUnit, Repeated(_mainBlockText.empty() ? "Block" : _mainBlockText, count),
       _mainBlockTextWorldOffset, _mainBlockTextColor);
}

void MainUnitTexts::FlushDoubleCast(const TD::Unit& mainUnit) {
  int64_t count = Take(_doubleCast, _mainDoubleCastTextMinIntervalSeconds);
  if (count == 0) return;
  Show(mainUnit, Repeated(_mainDoubleCastText.empty() ? "Double Cast" : _mainDoubleCastText, count),
       _mainDoubleCastTextWorldOffset, _mainDoubleCastTextColor);
}

// One event gives "Block", three give "Block x3". A prefix of nothing but spaces counts as unset.
std::string MainUnitTexts::Repeated(const std::string& text, int64_t count) const {
  if (count < 2) return text;
  bool isBlank = engine::IsBlank(_mainFloatingRepeatCountPrefix);
  return fmt::format("{}{}{}", text, isBlank ? " x" : _mainFloatingRepeatCountPrefix, count);
}

void MainUnitTexts::Show(const TD::Unit& mainUnit, std::string text, engine::Vector3 offset,
                         engine::Color color) {
  _floatingTextManager->ShowWorld(mainUnit.Owner()->Position() + offset, std::move(text), 0,
                                  {.TextColor = color});
}

// Null means that the unit is driven by another kind of controller; SetLoadout then equips it
// through the applier.
VelmoraCharacterController* BattleMainUnit::Controller() const {
  if (!_mainUnit) return nullptr;
  auto* controller = dynamic_cast<VelmoraCharacterController*>(_mainUnit->Controller());
  return controller ? controller : _mainUnit->GetComponent<VelmoraCharacterController>();
}

bool BattleMainUnit::Spawn(const BattleSides& sides, float laneY) {
  constexpr const char* usualId = "Character";
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  if (!manager) return engine::Log::Error("TDObjectManager not found."), false;
  _mainUnit = manager->CreateUnit(_mainUnitId);
  if (!_mainUnit && _mainUnitId != usualId) {
    engine::Log::Warning(fmt::format("Main unit '{}' not found. Fallback to '{}'.", _mainUnitId, usualId));
    _mainUnit = manager->CreateUnit(usualId);
  }
  if (!_mainUnit) return engine::Log::Error("Main unit not found: " + _mainUnitId), false;
  // Buffs that he carried when he died are still in his old bonus.
  _mainUnit->ResetStatBonus();
  sides.PrepareController(*_mainUnit, laneY);
  return true;
}

void BattleMainUnit::Delete() {
  // The pets come off while the unit is still there.
  TakeOffPets();
  if (IsUnitAvailable(_mainUnit)) _mainUnit->Delete();
  _mainUnit = nullptr;
}

// A change may lower the maximum and leave less than 1 health. A unit that was alive then gets 1
// point back: with a maximum of 250 that is a ratio of 0.004. The lower limit of the ratio makes
// it more for huge maximums, such as 10 points of 1,000,000. A unit that was dead before stays as
// the change left it. The caller must make sure that there is a unit.
template <class Change>
void BattleMainUnit::KeepAlive(Change change) {
  bool wasAlive = IsUnitAlive(_mainUnit);
  change();
  double most = _mainUnit->GetMaxHP();
  if (!wasAlive || most <= 0 || _mainUnit->GetRemainHp() >= 1) return;
  _mainUnit->SetHPRatio(std::clamp(static_cast<float>(1 / most), 0.00001f, 1.0f));
}

// Only one of the last two parameters takes effect: resetHp goes to a VelmoraCharacterController,
// enemyTeamId to the applier used without one. Pets follow in both cases, after the spells.
void BattleMainUnit::SetLoadout(const VelmoraItems& spells, const Pets& pets, TD::TextId enemyTeamId,
                                bool resetHp) {
  if (!IsUnitAvailable(_mainUnit)) return;
  _mainSetupSpells = spells;
  KeepAlive([&] {
    if (VelmoraCharacterController* controller = Controller()) {
      controller->Setup(_mainSetupSpells, resetHp);
    } else {
      _loadoutApplier.Apply(*_mainUnit, _mainSetupSpells, enemyTeamId);
    }
    _petBonus.Apply(_mainUnit, pets, _mainSetupSpells);
  });
}

void BattleMainUnit::SetPets(const Pets& pets) {
  if (!_mainUnit) return;
  KeepAlive([&] { _petBonus.Apply(_mainUnit, pets, _mainSetupSpells); });
}

// The controller stays paused afterwards; nothing here lets it go on.
void BattleMainUnit::Celebrate() {
  if (!IsUnitAlive(_mainUnit)) return;
  if (_mainUnit->Controller()) _mainUnit->Controller()->Pause = true;
  if (auto* look = dynamic_cast<VelmoraCharacterSkeletonRenderer*>(_mainUnit->Renderer()))
    look->PlayVictory();
}

void BattleMainUnit::ClearBuffsAndDebuffs() {
  if (!_mainUnit) return;
  TD::Unit& unit = *_mainUnit;
  while (!unit.Buffs().empty()) unit.RemoveBuff(unit.Buffs().back());
  while (!unit.DOTs().empty()) unit.RemoveDOT(unit.DOTs().back());
  while (!unit.Stuns().empty()) unit.RemoveStun(unit.Stuns().back());
  // Walks over a copy, so the loop stays valid when a removal changes the unit's own list.
  for (const auto& effect : std::vector(unit.VisualEffects())) unit.RemoveUnitEffect(effect.Get());
  // These flags are stored apart from the lists emptied above, so they are reset by themselves.
  unit.SetStunning(false);
  unit.Invisible = unit.Invulnerable = false;
}

}  // namespace Quillora
