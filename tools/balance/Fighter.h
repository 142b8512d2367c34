#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {
struct ConfigDefenseSpellEffectRecord;
}

namespace Quillora::Balance {

// The wizard as he enters a fight: his spells and pets, added up the way the battle does it.
struct Fighter {
  struct Weapon {
    std::string Element;
    double Seconds = 0;  // from shot to shot
    double Range = 0;
    int Projectiles = 1;
    int Penetration = 1;
    double Damage = 1;  // share of the wizard's attack
    double DoubleCast = 0;
  };

  Fighter(const VelmoraItems& spells, const std::vector<std::shared_ptr<PetData>>& pets);

  Fighter Times(double factor) const;  // with so many times the attack and hit points

  // In doublings, as the stages need it: 0 is about what eight Common spells of level 1 give.
  double Strength() const;
  // Close to what the game shows: 0 without any spells, about 1000 more for ten times the strength.
  double Power() const;

  double BaseHp = 0;  // before percentages; shields go by it
  double Hp = 0;
  double BaseAttack = 0;
  double AttackPercent = 0;
  double CritRate = 0;
  double CritDamage = 0;
  double Block = 0;
  double LifeSteal = 0;
  double Regeneration = 1;
  double Healing = 1;
  std::vector<Weapon> Weapons;
  std::vector<const ConfigDefenseSpellEffectRecord*> Effects;

private:
  void AddSpell(const VelmoraItem& spell);
  void AddPet(const PetData& pet);
  double ComparedWithNothing() const;

  double _hpPercent = 0;
};

}  // namespace Quillora::Balance
