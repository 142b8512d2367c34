#pragma once

#include <vector>

#include "TDFramework/Units/UnitStat.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/EquipmentInfo.h"

namespace Tarnholm {

struct ConfigEquipmentRecord;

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
