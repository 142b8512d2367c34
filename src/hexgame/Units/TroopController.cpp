/*
 * Builds a soldier's stats in two layers. Setup writes the base values from the tables into the
 * unit, then RefreshRogueliteBonus sums gear, extra bonus and perks into one separate bonus. That
 * second step also picks the weapon and the skins, and can be repeated in battle without touching
 * the base values. Reset empties the soldier so that Setup can fill him again.
 */
#include "hexgame/Units/TroopController.h"

#include <algorithm>

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/Units/BoardUnitRenderer.h"

namespace Tarnholm {

DESCRIBE(EquipmentInfo) {
  FIELDS(Id, Star, AddHPPercent, AddAttackPercent, AddSpeedValue);
}
DESCRIBE(TroopController) {
  BASE(BoardUnitController);
}

void TroopController::Setup(TroopId troopId, int star, const std::vector<EquipmentInfo>& equipment,
                            const TD::UnitStatBonus& extraBonus) {
  _troopId = troopId;
  _star = std::max(1, star);
  // Needs _troopId and _star, which are therefore set first.
  ApplyTableStats();
  _extraBonus = {.HPAddPercent = extraBonus.HPAddPercent,
                 .SpeedAddValue = extraBonus.SpeedAddValue,
                 .AttackAddPercent = extraBonus.AttackAddPercent};
  _lstEquipment.clear();
  // Each item is copied so that its Config can be filled in. Items without a row are dropped here,
  // which is why RefreshRogueliteBonus reads Config without a check.
  for (EquipmentInfo item : equipment) {
    item.Config = ConfigManager::Equipment->GetEquipment(item.Id, item.Star);
    if (item.Config) _lstEquipment.push_back(item);
  }
  RefreshRogueliteBonus();
  Enter();
}

UnitClass TroopController::GetTroopClass() const {
  // The class is read from the row of star 1, whatever star he has.
  const ConfigTroopRecord* troop = ConfigManager::Troop->GetTroop(_troopId, 1);
  return troop ? troop->Class : UnitClass::None;
}

void TroopController::ApplyTableStats() {
  const ConfigTroopRecord* row = ConfigManager::Troop->GetTroop(_troopId, _star);
  if (!row) return;
  TD::UnitStat& stat = _unit->Stat();
  stat.MaxHP = row->HP;
  stat.Attack = row->Attack;
  stat.Speed = row->Speed;
  stat.CritRate = row->CritRate;
  stat.CritDamage = row->CritDamage;

  // What the player's level of this troop gives, and the skills on top of it.
  PlayerDataManager* player = PlayerDataManager::Instance();
  PlayerTroops* troops = player ? player->Troops() : nullptr;
  // Without a player, or with a level below 1, the row of level 1 is used.
  const auto* level =
      ConfigManager::TroopLevel->GetTroopLevel(std::max(1, troops ? troops->GetTroopLevel(_troopId) : 1));
  // The shares are added up before they multiply: 100 HP with 0.2 from the level and 0.1 from the
  // skill give 130, not 132.
  stat.MaxHP *= 1 + (level ? level->HpAddPercent : 0) + PlayerDataManager::GetSkillStat(SkillId::TroopHP);
  stat.Attack *=
      1 + (level ? level->AttackAddPercent : 0) + PlayerDataManager::GetSkillStat(SkillId::TroopDMG);
}

void TroopController::RefreshRogueliteBonus() {
  if (!engine::Expect(_unit)) return;
  // Starts from a copy of _extraBonus, so a repeated call doesn't count gear or perks twice in the
  // sum.
  auto bonus = std::make_shared<TD::UnitStatBonus>(_extraBonus);
  const ConfigEquipmentRecord* weapon = nullptr;  // the last one counts
  for (const EquipmentInfo& item : _lstEquipment) {
    bonus->HPAddPercent += item.AddHPPercent;
    bonus->AttackAddPercent += item.AddAttackPercent;
    bonus->SpeedAddValue += item.AddSpeedValue;
    if (item.Config->Type == EquipmentType::Blacksmith) weapon = item.Config;
  }

  if (const BuffManager* perks = BuffManager::InBattle()) {
    UnitClass unitClass = GetTroopClass();
    // Perks for all troops and those for his class add up.
    bonus->HPAddPercent += perks->GetTroopHpBonus() + perks->GetTroopHpBonus(unitClass);
    bonus->AttackAddPercent += perks->GetTroopAttackBonus() + perks->GetTroopAttackBonus(unitClass);
  }

  _unit->ApplyStatBonus(bonus);
  // Without a Blacksmith item he holds the row of EquipmentId::None. This comes before the skins,
  // which depend on whether the held weapon has a renderer.
  HoldWeapon(weapon ? weapon : ConfigManager::Equipment->GetEquipment(EquipmentId::None, 1));
  if (auto* look = dynamic_cast<TroopSkeletonRenderer*>(_unit->Renderer())) {
    look->UpdateSkin(_troopId, _lstEquipment, 0, _equipmentWeapon && _equipmentWeapon->Renderer());
  }
}

void TroopController::HoldWeapon(const ConfigEquipmentRecord* row) {
  if (!row) return DropWeapon();
  TD::TextId id = engine::EnumName(row->Id);
  // A weapon with the same id is kept and just gets its numbers anew, as another star may have
  // other values.
  if (!_equipmentWeapon || _equipmentWeapon->Id() != id) {
    DropWeapon();
    TD::UnitRenderer* look = _unit->Renderer();
    _equipmentWeapon = _unit->Equip(id, look ? look->Owner() : nullptr);
  }
  if (_equipmentWeapon) ApplyWeaponRow(*_equipmentWeapon, *row);
}

void TroopController::DropWeapon() {
  const auto& weapons = _unit->Weapons();
  // RemoveWeapon takes an index, so the weapon is first looked up in the unit's list.
  auto held = std::find(weapons.begin(), weapons.end(), _equipmentWeapon);
  if (_equipmentWeapon && held != weapons.end())
    _unit->RemoveWeapon(static_cast<int>(held - weapons.begin()));
  _equipmentWeapon = nullptr;
}

void TroopController::Celebrate() {
  Pause = true;
  if (auto* look = dynamic_cast<TroopSkeletonRenderer*>(_unit->Renderer())) look->PlayVictory();
}

void TroopController::Reset() {
  Pause = false;
  _unit->RemoveAllWeapon();
  _lstEquipment.clear();
  // The held weapon went with the others; a reference left here could make HoldWeapon take it for
  // still equipped.
  _equipmentWeapon = nullptr;
}

}  // namespace Tarnholm
