/*
 * Brings the wizard into the battle, equips him and turns his events into texts and sounds. His
 * spells go through GiveSpells, which also hands over the equipped pets and listens to his weapons
 * anew. Pets are kept in two places, in _main and in _pets, so a change of pets has to reach both.
 * A respawn makes a new unit, to which listeners, spells and pets must be tied again.
 */
#include <algorithm>

#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/UnitController.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"

// What the campaign's battle does with the wizard and his pets.

namespace Quillora {

using Item = std::shared_ptr<VelmoraItem>;

void VelmoraBattleManager::SpawnMainUnit() {
  if (!_main.Spawn(_sides, GetLaneY())) return;
  RebindMainUnitEvents();
  ConfigureMainCharacterCheckpointForCurrentRoom();
  GiveSpells(SpellsInSlots(), nullptr, true);
  _main.Get()->Play();
  // PauseByExternalSystem does nothing while a pause is on, so a wizard who appears during one
  // must be paused here, after Play.
  if (_isExternallyPaused) SetMainAndEnemiesPause(true);
}

void VelmoraBattleManager::RespawnMainUnit() {
  _main.Delete();
  SpawnMainUnit();
  // The pets have to be given the new wizard's object, since the old one is deleted.
  SyncBattlePetsWithMainUnit(false);
}

void VelmoraBattleManager::EnsureMainUnitAlive() {
  // This can replace the unit, so fetch _main.Get() after the call, not before. It can still be
  // null, as the spawn may fail.
  if (!IsMainCharacterAlive()) RespawnMainUnit();
}

void VelmoraBattleManager::ResetMainForStageStart() {
  TD::Unit* wizard = _main.Get();
  if (!IsUnitAvailable(wizard)) return;
  // The anchor is taken off the start of the rooms: a start of 10 and an anchor of 2 put him at 8.
  // His depth stays.
  wizard->Owner()->SetPosition(
      {_rooms.StartX() - _mainSpawnAnchorX, GetLaneY(), wizard->Owner()->Position().z});
  // A pause from outside outlasts the start of a stage.
  if (!_isExternallyPaused && wizard->Controller()) wizard->Controller()->Pause = false;
  SyncBattlePetsWithMainUnit(true);
  // Their shield is whole again at each stage.
  _main.TakeOffPets();
  _main.SetPets(EquippedPets());
  if (_resetHpOnStageStart) wizard->ResetHP();
}

void VelmoraBattleManager::SnapCameraToMainUnit() {
  if (_main.Get()) _camera.SnapTo(_main.Get()->Owner()->Position().x, _rooms);
}

VelmoraItems VelmoraBattleManager::SpellsInSlots() const {
  return _inventory ? _inventory->GetAllSlots() : VelmoraItems();
}

void VelmoraBattleManager::GiveSpells(VelmoraItems spells, const Item& orElse, bool resetHp) {
  // Empty slots are null and must go before the test below, so that a bar with nothing but empty
  // slots takes `orElse`. Slots of null, A, null leave just A.
  std::erase(spells, nullptr);
  if (spells.empty() && orElse) spells.push_back(orElse);
  _main.SetLoadout(spells, EquippedPets(), _sides.EnemyTeam(), resetHp);
  // The loadout can change his weapons, so they are listened to after it is set.
  RebindMainDoubleCastEvents();
}

void VelmoraBattleManager::ApplyPlayerLoadout(const Item& item, bool resetHp) {
  // The mark is used up by this call even if no reset was asked for, so it can't hold back a later
  // one.
  bool keepsHp = std::exchange(_suppressNextLoadoutHpReset, false);
  GiveSpells(SpellsInSlots(), item, resetHp && !keepsHp);
}

void VelmoraBattleManager::ApplyPlayerLoadoutPreview(int slotIndex, const Item& slotItem) {
  VelmoraItems spells = SpellsInSlots();
  // Changes only the local copy; the inventory keeps its slots. With an index out of range the
  // item counts only if all slots are empty.
  if (slotIndex >= 0 && slotIndex < std::ssize(spells)) spells[static_cast<size_t>(slotIndex)] = slotItem;
  GiveSpells(std::move(spells), slotItem, true);
}

// Units and weapons forget their listeners when they go back to their pools.
void VelmoraBattleManager::RebindMainUnitEvents() {
  // Must follow a successful spawn, as the unit isn't checked for null.
  TD::Unit* wizard = _main.Get();
  wizard->OnHealed.Add(this, &VelmoraBattleManager::HandleMainUnitHealed);
  wizard->OnDamageNegated.Add(this, &VelmoraBattleManager::HandleMainUnitDamageNegated);
  if (VelmoraCharacterController* controller = _main.Controller()) {
    // A controller may still know this listener, unlike a unit fresh from its pool. Without the
    // removal his death could be handled twice.
    controller->OnCharacterDied.Remove(this, &VelmoraBattleManager::HandleMainCharacterDied);
    controller->OnCharacterDied.Add(this, &VelmoraBattleManager::HandleMainCharacterDied);
  }
}

void VelmoraBattleManager::RebindMainDoubleCastEvents() {
  if (!_main.Get()) return;
  for (const engine::Ref<TD::Weapon>& weapon : _main.Get()->Weapons()) {
    if (!weapon) continue;
    // This runs after each change of spells, and a weapon that stayed would otherwise announce
    // each double cast once more.
    weapon->OnDoubleCastTriggered.Remove(this, &VelmoraBattleManager::HandleMainUnitDoubleCastTriggered);
    weapon->OnDoubleCastTriggered.Add(this, &VelmoraBattleManager::HandleMainUnitDoubleCastTriggered);
  }
}

void VelmoraBattleManager::HandleMainUnitHealed(double amount) {
  if (_isRunning) _texts.AddHeal(_main.Get(), amount);
}

void VelmoraBattleManager::HandleMainUnitDamageNegated(TD::DamageNegateReason reason) {
  if (!_isRunning || reason == TD::DamageNegateReason::None) return;
  _texts.AddBlock(_main.Get());
  TD::SoundEffectManager::Play("shield_hit");
}

void VelmoraBattleManager::HandleMainUnitDoubleCastTriggered() {
  if (_isRunning) _texts.AddDoubleCast(_main.Get());
}

bool VelmoraBattleManager::TryGetMainAttackSpellStatus(const VelmoraItem* spell, SpellStatus& status) const {
  // Cleared first, so that a caller who gets false finds no values from an earlier call.
  status = {};
  const VelmoraCharacterController* controller = IsMainCharacterAlive() ? _main.Controller() : nullptr;
  return spell && controller && controller->TryGetAttackSpellStatus(*spell, status);
}

bool VelmoraBattleManager::TryGetMainDefenseSpellStatus(const VelmoraItem* spell, SpellStatus& status) const {
  status = {};
  const VelmoraCharacterController* controller = IsMainCharacterAlive() ? _main.Controller() : nullptr;
  return spell && controller && controller->TryGetDefenseSpellStatus(*spell, status);
}

// His pets -------------------------------------------------------------------------------------------------

const BattleMainUnit::Pets& VelmoraBattleManager::EquippedPets() {
  VelmoraPlayerDataManager* playerData = VelmoraPlayerDataManager::Instance();
  VelmoraPlayerPet* pets = playerData ? playerData->Pet() : nullptr;
  // One buffer serves all calls: the reference that is returned changes with the next call, so
  // copy the pets to keep them.
  _equippedPetsBuffer.clear();
  if (!pets) return _equippedPetsBuffer;
  // Listens once for each player data instance, at the first call that finds its pets, however
  // often the pets are asked for.
  if (_boundPlayerData != playerData) {
    pets->EquippedPetsChanged.Add(this, &VelmoraBattleManager::HandleEquippedPetsChanged);
    _boundPlayerData = playerData;
  }
  pets->GetEquippedPets(_equippedPetsBuffer);
  return _equippedPetsBuffer;
}

void VelmoraBattleManager::HandleEquippedPetsChanged() {
  // Nothing is lost by this, since GiveSpells and ResetMainForStageStart ask for the equipped pets
  // again.
  if (!_isRunning) return;
  _main.SetPets(EquippedPets());
  SyncBattlePetsWithMainUnit(true);
}

void VelmoraBattleManager::SyncBattlePetsWithMainUnit(bool respawnAll) {
  TD::Unit* wizard = _main.Get();
  // Without a wizard the pets are synced with null in place of his object.
  _pets.Sync(Owner(), wizard ? wizard->Owner() : nullptr, EquippedPets(), respawnAll);
}

}  // namespace Quillora
