/*
 * Gives the running game's wizard the spells and pets that fit one number, `worn`, on the scale of
 * rarities. For spells, the whole part picks the rarity and the fraction becomes levels within it;
 * for pets, thresholds pick the rarity. Both functions write straight into the game's singletons,
 * so these must exist before either is called.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

// Makes the wizard as strong as players are.

namespace Quillora {

inline const ConfigRarityStatRecord& RarityStat(int rarity) {
  return *VelmoraConfigManager::RarityStat->Get(static_cast<VelmoraRarity>(rarity));
}

// Eight spells that are worth as much as Rare ones of level 1 at 3. Some are better, as players have them.
inline void Wear(double worn, double difference = 0.125) {
  VelmoraInventorySystem& book = *VelmoraPrototypeGame::Instance()->Inventory();
  VelmoraItems slots;
  for (const engine::Enumerator& element : engine::TypeOf<Spell>().Enumerators) {
    // Steps of 3 modulo 8 give 0, 3, 6, 1, 4, 7, 2, 5, so neighbouring elements differ in strength
    // and over eight spells the offsets cancel out. With `worn` at 3 and the default difference,
    // values run from 2.5625 to 3.4375.
    auto slot = static_cast<double>(slots.size() * 3 % 8);
    double value = std::max(1.0, worn + (slot - 3.5) * difference);
    int rarity = std::min(static_cast<int>(value), 10);
    auto spell = book.CreateVelmoraForSetup(fmt::format("{}_{}a", element.Name, rarity), 1);
    const ConfigRarityStatRecord& stat = RarityStat(rarity);
    const int step = std::min(rarity, 9);  // above Divine it goes on alike
    double growth = spell->GetIsAttackSpell() ? RarityStat(step + 1).BaseAttack / RarityStat(step).BaseAttack
                                              : RarityStat(step + 1).BaseHp / RarityStat(step).BaseHp;
    double perLevel =
        spell->GetIsAttackSpell() ? stat.AttackPerLevel / stat.BaseAttack : stat.HpPerLevel / stat.BaseHp;
    // Solves 1 + perLevel * (level - 1) = growth ^ (value - rarity) for the level. With growth 2,
    // perLevel 0.05 and a fraction of 0.5 this is 9.28, so level 9. The cap on the next line can
    // leave a spell weaker than asked for.
    auto level = static_cast<int>(std::lround(1 + (std::pow(growth, value - rarity) - 1) / perLevel));
    spell->Level = std::min(level, stat.MaxLevel);
    slots.push_back(spell);
  }
  book.ApplyPresetSlots(slots, -1, true);
}
// And the pets that players have by then.
inline void Accompany(double worn) {
  constexpr std::array Since = {4.5, 7.0, 8.1, 8.8, 9.4, 10.0};
  // The number of thresholds reached is the rarity: 8.5 has passed three, and exactly 4.5 already
  // counts as one.
  const auto rarity = static_cast<PetRarity>(std::ranges::upper_bound(Since, worn) - Since.begin());
  if (rarity == PetRarity::None) return;
  // At 8.5 this is level 14; below about 6.3 the clamp holds it at 1.
  const auto level = static_cast<int>(std::clamp(5 + 6 * (worn - 7), 1.0, 50.0));
  VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
  int place = 0;
  for (auto gift : {PetPassiveId::PercentDMGBonus, PetPassiveId::PercentHPBonus, PetPassiveId::CritRate}) {
    const ConfigPetPassiveRecord& range = *VelmoraConfigManager::PetPassive->Get(gift, rarity);
    const ConfigPetRecord& kind = VelmoraConfigManager::Pet->GetByRarity(rarity)[place];
    auto pet = std::make_shared<PetData>(std::to_string(place), kind.Type,
                                         VelmoraConfigManager::PetLevelUp->Get(level)->GetExp(rarity),
                                         PetPassiveData{gift, (range.Min + range.Max) / 2});
    // The uids are just the places 0 to 2, so another call replaces these entries instead of
    // adding more.
    pets.Model().PetsOwned[pet->Uid] = pet;
    pets.Equip(*pet, place++);
  }
}

}  // namespace Quillora
