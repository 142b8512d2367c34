#pragma once

#include <string>
#include <vector>

#include "TDFramework/Units/UnitStat.h"
#include "TDFramework/Weapons/Weapon.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

// An item that a troop wears, with what its workshop adds.
struct EquipmentInfo {
  EquipmentId Id = EquipmentId::None;
  int Star = 1;
  float AddHPPercent = 0;  // fractions
  float AddAttackPercent = 0;
  float AddSpeedValue = 0;
  const ConfigEquipmentRecord* Config = nullptr;  // filled when the troop takes it
  DESCRIBED(EquipmentInfo)
  bool operator==(const EquipmentInfo&) const = default;

  std::string SkinName() const { return engine::EnumName(Id); }
};

// Gives a weapon the numbers of a table's row: of an item, an enemy or a tower.
template <class Row>
void ApplyWeaponRow(TD::Weapon& weapon, const Row& row) {
  weapon.Data().AttackSpeed = row.AttackSpeed;
  weapon.Data().AttackRange = row.AttackRange;
  weapon.Data().MaxReloadCount = row.MaxReloadCount;
  weapon.Data().ReloadTime = row.ReloadTime;
  weapon.ApplyAttackRange();
}

// One of the player's soldiers. His stats come from his star, his level, his gear and the battle's perks.
class TroopController : public BoardUnitController {
  COMPONENT(TroopController)
public:
  // Call it for each soldier that comes, before he is started.
  void Setup(TroopId troopId, int star, const std::vector<EquipmentInfo>& equipment,
             const TD::UnitStatBonus& extraBonus);
  // The perks have changed.
  void RefreshRogueliteBonus();
  UnitClass GetTroopClass() const;
  TroopId Id() const { return _troopId; }
  int Star() const { return _star; }
  const std::vector<EquipmentInfo>& Equipment() const { return _lstEquipment; }
  const TD::UnitStatBonus& ExtraBonus() const { return _extraBonus; }
  void Celebrate();  // the battle is won: he stops and cheers

  void Reset() override;

private:
  void ApplyTableStats();
  void HoldWeapon(const ConfigEquipmentRecord* row);
  void DropWeapon();

  TroopId _troopId = TroopId::None;
  int _star = 1;
  std::vector<EquipmentInfo> _lstEquipment;
  engine::Ref<TD::Weapon> _equipmentWeapon;
  TD::UnitStatBonus _extraBonus;
};

}  // namespace Tarnholm
