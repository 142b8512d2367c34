/*
 * Adds up what the equipped pets give the wizard and keeps their sprites on the lane behind him.
 * Build sums the pets into one PetStatBonus, and Apply turns that into a part for the unit and one
 * for each of his weapons, all under a single key by which TakeOff finds them again. The sprites
 * are handled apart from this: Update compares the wizard's place from call to call and tells the
 * caller when to call Sync, which clones sprites if needed and binds them to him.
 */
#include "game/Runtime/Battle/Stage/BattlePets.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Config/SpellTables.h"

namespace Quillora {

DESCRIBE(BattlePets) {
  FIELDS(_petOffsets);
}

namespace {

constexpr const char* PET_BONUS = "Pets";  // their part of the unit's and the weapons' bonuses

// The best of the attack spells that use this weapon; empty for none.
std::string_view GetWeaponSpellElement(const TD::Weapon& weapon, const VelmoraItems& spells) {
  const VelmoraItem* best = nullptr;
  for (const auto& spell : spells) {
    const ConfigSpellRecord* config = spell && spell->GetIsAttackSpell() ? spell->GetSpellConfig() : nullptr;
    if (!config || engine::IsBlank(config->WeaponId)) continue;
    if (!engine::SameIgnoringCase(engine::Trim(config->WeaponId), engine::Trim(weapon.Id().Text()))) continue;
    // Strictly greater, so of two equally rare spells the one earlier in the list decides the
    // element.
    if (!best || spell->GetRarity() > best->GetRarity()) best = spell.get();
  }
  return best ? best->GetElement() : std::string_view();
}

}  // namespace

// Negative damage or hit points of a pet count as 0, so a pet can't weaken the wizard.
PetStatBonus PetStatBonus::Build(const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  PetStatBonus bonus;
  for (const std::shared_ptr<PetData>& pet : equippedPets) {
    if (!pet) continue;
    PetStats stats = pet->GetPetStats();
    bonus.AttackAddValue += std::max(stats.Damage, 0.0f);
    bonus.HPAddValue += std::max(stats.HP, 0.0f);
    bonus.MergePassive(pet->PassiveData);
  }
  return bonus;
}

// Picks the field that belongs to the passive, then adds to it, so pets of the same type stack:
// 0.1 and 0.05 make 0.15. A type without a case leaves `field` null and adds nothing.
void PetStatBonus::MergePassive(const PetPassiveData& passive) {
  float* field = nullptr;
  switch (passive.Type) {
    case PetPassiveId::FireDamageBonus:
      field = &FireDamageAddPercent;
      break;
    case PetPassiveId::LightningDamageBonus:
      field = &LightningDamageAddPercent;
      break;
    case PetPassiveId::IceDamageBonus:
      field = &IceDamageAddPercent;
      break;
    case PetPassiveId::WindDamageBonus:
      field = &WindDamageAddPercent;
      break;
    case PetPassiveId::PercentDMGBonus:
      field = &DamageAddPercent;
      break;
    case PetPassiveId::PercentHPBonus:
      field = &HPAddPercent;
      break;
    case PetPassiveId::ShieldBonus:
      field = &ShieldAddPercent;
      break;
    case PetPassiveId::HealBonus:
      field = &HealAddPercent;
      break;
    case PetPassiveId::CritRate:
      field = &CritRateAddValue;
      break;
    case PetPassiveId::CritDMG:
      field = &CritDamageAddValue;
      break;
    case PetPassiveId::DoubleCastChance:
      field = &DoubleCastChance;
      break;
    case PetPassiveId::BlockChance:
      field = &BlockRateAddValue;
      break;
    case PetPassiveId::None:
      return;
  }
  if (field) *field += std::max(passive.Bonus, 0.0f);
}

TD::UnitStatBonus PetStatBonus::ToUnitStatBonus(double maxHp) const {
  TD::UnitStatBonus bonus;
  bonus.HPAddValue = HPAddValue;
  bonus.AttackAddValue = AttackAddValue;
  bonus.AttackAddPercent = DamageAddPercent;
  bonus.HPAddPercent = HPAddPercent;
  bonus.HealAddPercent = HealAddPercent;
  bonus.CritRateAddValue = CritRateAddValue;
  bonus.CritDamageAddValue = CritDamageAddValue;
  bonus.BlockRateAddValue = BlockRateAddValue;
  // The shield becomes an amount of hit points here, not a share: 1000 hit points and 0.2 give
  // 200.
  bonus.HPShield = std::max(maxHp, 0.0) * std::max(ShieldAddPercent, 0.0f);
  return bonus;
}

// Only the damage depends on the element; the chance to cast twice is the same for each weapon.
TD::WeaponBonus PetStatBonus::ToWeaponBonus(std::string_view weaponElement) const {
  TD::WeaponBonus bonus;
  bonus.AttackAddPercent = ResolveElementDamageBonus(weaponElement);
  bonus.DoubleCastChance = DoubleCastChance;
  return bonus;
}

float PetStatBonus::ResolveElementDamageBonus(std::string_view weaponElement) const {
  switch (ElementNamed(weaponElement)) {
    case Spell::Fire:
      return FireDamageAddPercent;
    case Spell::Lightning:
      return LightningDamageAddPercent;
    case Spell::Ice:
      return IceDamageAddPercent;
    case Spell::Wind:
      return WindDamageAddPercent;
    default:
      return 0;
  }
}

bool PetStatBonus::HasWeaponBonus(const TD::WeaponBonus& bonus) {
  return bonus.AttackAddPercent != 0 || bonus.DoubleCastChance != 0;
}

void MainUnitPetBonus::Apply(TD::Unit* mainUnit, const std::vector<std::shared_ptr<PetData>>& equippedPets,
                             const VelmoraItems& spells) {
  // A different unit means that the old one must lose its part first, because the reference to it
  // is overwritten below.
  if (mainUnit != _petBonusBoundUnit) TakeOff();
  if (!mainUnit || equippedPets.empty()) return TakeOff();
  _petBonusBoundUnit = mainUnit;
  const PetStatBonus pets = PetStatBonus::Build(equippedPets);
  // Kept under a key, so that TakeOff can remove it without knowing the amounts.
  mainUnit->BonusParts().Set(PET_BONUS, pets.ToUnitStatBonus(mainUnit->Stat().MaxHP));
  for (const engine::Ref<TD::Weapon>& weapon : mainUnit->Weapons()) {
    if (!weapon) continue;
    weapon->BonusParts().Set(PET_BONUS, pets.ToWeaponBonus(GetWeaponSpellElement(*weapon, spells)));
  }
}

// Does nothing if no unit is bound, so it may be called repeatedly.
void MainUnitPetBonus::TakeOff() {
  if (_petBonusBoundUnit) {
    _petBonusBoundUnit->BonusParts().Remove(PET_BONUS);
    for (const engine::Ref<TD::Weapon>& weapon : _petBonusBoundUnit->Weapons()) {
      if (weapon) weapon->BonusParts().Remove(PET_BONUS);
    }
  }
  _petBonusBoundUnit = nullptr;
}

void BattlePets::Sync(engine::SceneObject* parent, engine::SceneObject* followTarget,
                      const std::vector<std::shared_ptr<PetData>>& equippedPets, bool respawnAll) {
  // Set even if no sprite comes of it, so that Update waits a second before it asks again.
  _petResyncTimer = 1;
  if (!followTarget || equippedPets.empty()) return Clear();
  // Without `respawnAll`, sprites that exist are kept as they are, so a changed choice of pets
  // shows only with it.
  if (respawnAll || _battlePets.empty()) Respawn(parent, equippedPets);
  for (size_t i = 0; i < _battlePets.size(); ++i) {
    // Both lists share the index: Respawn stops at the number of places, so each sprite has an
    // offset.
    if (_battlePets[i]) _battlePets[i]->Bind(followTarget, _petOffsets[i]);
  }
}

void BattlePets::Respawn(engine::SceneObject* parent,
                         const std::vector<std::shared_ptr<PetData>>& equippedPets) {
  Clear();
  VelmoraTDResourceManager* templates = VelmoraTDResourceManager::Instance();
  for (const std::shared_ptr<PetData>& pet : equippedPets) {
    if (_battlePets.size() == _petOffsets.size()) break;
    PetSpriteRenderer* original = templates && pet ? templates->GetPetTemplate(pet->Type) : nullptr;
    // A pet without a template leaves no gap. If the second of three has none, the third takes the
    // second place, at -2.1.
    if (original) _battlePets.emplace_back(engine::Clone(original, parent));
  }
  // The next Update then only notes where he stands and can't take the distance from an old place
  // for a jump.
  _hasLastMainPos = false;
}

void BattlePets::Clear() {
  for (const engine::Ref<PetSpriteRenderer>& pet : _battlePets) {
    if (pet) engine::Destroy(pet->Owner());
  }
  _battlePets.clear();
}

bool BattlePets::Update(const engine::SceneObject* followTarget, float jump, float dt) {
  if (!followTarget) return _hasLastMainPos = false;
  float x = followTarget->Position().x;
  bool hasJumped = _hasLastMainPos && std::abs(x - _lastMainX) >= jump;
  _hasLastMainPos = true;
  _lastMainX = x;
  if (hasJumped) return true;
  if (!_battlePets.empty()) return false;
  // Runs only while there are no sprites. It starts at 0, so the first such call already asks for
  // a sync, and it stays due until Sync sets it back.
  _petResyncTimer -= dt;
  return _petResyncTimer <= 0;
}

}  // namespace Quillora
