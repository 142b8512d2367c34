#include "game/Runtime/Battle/Stage/BattleMainUnit.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/base/Log.h"
#include "game/Runtime/Battle/Looks/VelmoraCharacterSkeletonRenderer.h"
#include "game/Runtime/Battle/Stage/BattleSides.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"

namespace Quillora {

DESCRIBE(BattleMainUnit) {
  FIELDS(_mainUnitId);
}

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
  TakeOffPets();
  if (IsUnitAvailable(_mainUnit)) _mainUnit->Delete();
  _mainUnit = nullptr;
}

template <class Change>
void BattleMainUnit::KeepAlive(Change change) {
  bool wasAlive = IsUnitAlive(_mainUnit);
  change();
  double most = _mainUnit->GetMaxHP();
  if (!wasAlive || most <= 0 || _mainUnit->GetRemainHp() >= 1) return;
  _mainUnit->SetHPRatio(std::clamp(static_cast<float>(1 / most), 0.00001f, 1.0f));
}

void BattleMainUnit::SetLoadout(const VelmoraItems& spells, const Pets& pets, TD::TextId enemyTeamId,
                                bool resetHp) {
  if (!IsUnitAvailable(_mainUnit)) return;
  _mainSetupSpells = spells;
  KeepAlive([&] {
    _petBonus.TakeOffWeapons();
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
  for (const auto& effect : std::vector(unit.VisualEffects())) unit.RemoveUnitEffect(effect.Get());
  unit.SetStunning(false);
  unit.Invisible = unit.Invulnerable = false;
}

}  // namespace Quillora
