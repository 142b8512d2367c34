/*
 * Describes the level records, picks the column of a level that belongs to a rarity, and finds a
 * level either by its number or by the experience a pet has.
 */
#include "game/Runtime/Config/ConfigPetLevelUp.h"

#include <utility>

namespace Quillora {

DESCRIBE(ConfigPetLevelUpRecord) {
  FIELDS(Level, ExpCommon, ExpRare, ExpEpic, ExpLegendary, ExpUltimate, ExpMythic, CommonDMG, CommonHP,
         RareDMG, RareHP, EpicDMG, EpicHP, LegendaryDMG, LegendaryHP, UltimateDMG, UltimateHP, MythicDMG,
         MythicHP);
}

int ConfigPetLevelUpRecord::GetExp(PetRarity rarity) const {
  // The numeric value of the rarity is the index, so the order here must follow PetRarity; the 0
  // in front only fills the place before Common.
  const int byRarity[] = {0, ExpCommon, ExpRare, ExpEpic, ExpLegendary, ExpUltimate, ExpMythic};
  return IsPetRarity(rarity) ? byRarity[static_cast<int>(rarity)] : 0;
}

float ConfigPetLevelUpRecord::GetDmgFactor(PetRarity rarity) const {
  const float byRarity[] = {1, CommonDMG, RareDMG, EpicDMG, LegendaryDMG, UltimateDMG, MythicDMG};
  return IsPetRarity(rarity) ? byRarity[static_cast<int>(rarity)] : 1;
}

float ConfigPetLevelUpRecord::GetHpFactor(PetRarity rarity) const {
  const float byRarity[] = {1, CommonHP, RareHP, EpicHP, LegendaryHP, UltimateHP, MythicHP};
  return IsPetRarity(rarity) ? byRarity[static_cast<int>(rarity)] : 1;
}

void ConfigPetLevelUp::RebuildIndex() {
  RebuildIndexByField("Level");
}

const ConfigPetLevelUpRecord* ConfigPetLevelUp::Get(int level) const {
  return GetRecordByIndex("Level", level);
}

const ConfigPetLevelUpRecord* ConfigPetLevelUp::GetByExp(int exp, PetRarity rarity) const {
  const ConfigPetLevelUpRecord* best = nullptr;
  // The rows may stand in any order. Of those whose experience is reached, the highest requirement
  // wins, and between equal ones the higher level: with 0, 100 and 250 for levels 1 to 3, 120
  // gives level 2.
  for (const ConfigPetLevelUpRecord& record : Records()) {
    if (exp < record.GetExp(rarity)) continue;
    auto rank = [&](const ConfigPetLevelUpRecord& r) { return std::pair(r.GetExp(rarity), r.Level); };
    if (!best || rank(record) > rank(*best)) best = &record;
  }
  // Experience below every requirement falls back to the first row in the table.
  return best ? best : Records().First();
}

}  // namespace Quillora
