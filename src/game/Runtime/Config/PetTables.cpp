/*
 * Reads rarity weights from table texts and finds pets, passives, levels and eggs. The tables
 * build their indexes in RebuildIndex, and the getters ask for them by the same field names, so a
 * renamed field has to change in both places. An egg's rates go from its PetRate text through
 * ParseNamed into a cache inside the record. A pet's level is found by number through the index,
 * or by total experience through a scan of the rows.
 */
#include "game/Runtime/Config/PetTables.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigPetRecord) {
  FIELDS(Type, Rarity, BaseHP, BaseDMG);
}
DESCRIBE(ConfigPetPassiveRecord) {
  FIELDS(Id, Rarity, Min, Max);
}
DESCRIBE(ConfigPetLevelUpRecord) {
  FIELDS(Level, ExpCommon, ExpRare, ExpEpic, ExpLegendary, ExpUltimate, ExpMythic, CommonDMG, CommonHP,
         RareDMG, RareHP, EpicDMG, EpicHP, LegendaryDMG, LegendaryHP, UltimateDMG, UltimateHP, MythicDMG,
         MythicHP);
}
DESCRIBE(ConfigPetEggRecord) {
  FIELDS(Id, Rarity, HatchTime, PetRate);
}

namespace {

// By name in any letter case, or by number.
PetRarity ParseRarity(std::string_view text) {
  text = engine::Trim(text);
  if (auto named = engine::ParseEnum<PetRarity>(text, true)) return *named;
  // Text that is neither a name nor a number becomes 0, and the range check below turns that and
  // numbers beyond Mythic into None.
  PetRarity numbered = static_cast<PetRarity>(engine::ParseInt(text).value_or(0));
  return IsPetRarity(numbered) ? numbered : PetRarity::None;
}

}  // namespace

// A bad part is dropped and the others still count: "Common:60;Foo:5;Epic:10" gives Common 60 and
// Epic 10. A rarity named twice keeps its first place but takes its last weight.
PetRarityWeights PetRarityWeights::ParseNamed(std::string_view text) {
  PetRarityWeights weights;
  for (std::string_view part : engine::Split(text, ';')) {
    std::vector<std::string_view> pieces = engine::Split(part, ':');
    if (pieces.size() != 2) continue;
    PetRarity rarity = ParseRarity(pieces[0]);
    std::optional<float> weight = engine::ParseFloat(pieces[1]);
    if (rarity != PetRarity::None && weight) weights.Set(rarity, *weight);
  }
  return weights;
}

PetRarityWeights PetRarityWeights::ParseInOrder(std::string_view text) {
  PetRarityWeights weights;
  PetRarity rarity = PetRarity::None;
  for (std::string_view part : engine::Split(text, ';')) {
    if (rarity == PetRarity::Mythic) break;
    // The rarity moves on before the weight is read, so an unreadable part still uses up its
    // place: "60;x;10" gives Common 60 and Epic 10, and no Rare.
    rarity = static_cast<PetRarity>(static_cast<int>(rarity) + 1);
    if (std::optional<float> weight = engine::ParseFloat(part)) weights.Set(rarity, *weight);
  }
  return weights;
}

void PetRarityWeights::RaiseToZero() {
  // Entries stay in the list with weight 0, so Contains still finds them.
  for (auto& [rarity, weight] : _weights) weight = std::max(0.0f, weight);
}

float PetRarityWeights::Get(PetRarity rarity) const {
  for (auto [known, weight] : _weights) {
    if (known == rarity) return weight;
  }
  // A missing rarity looks the same as one stored with 0; Contains tells them apart.
  return 0;
}

bool PetRarityWeights::Contains(PetRarity rarity) const {
  return std::any_of(begin(), end(), [&](auto& entry) { return entry.first == rarity; });
}

void PetRarityWeights::Set(PetRarity rarity, float weight) {
  auto known =
      std::find_if(_weights.begin(), _weights.end(), [&](auto& entry) { return entry.first == rarity; });
  if (known == _weights.end()) {
    _weights.emplace_back(rarity, weight);
  } else {
    known->second = weight;
  }
}

void ConfigPet::RebuildIndex() {
  RebuildIndexByField("Type");
  RebuildIndexByField("Rarity", true);
}

const ConfigPetRecord* ConfigPet::Get(PetType type) const {
  return GetRecordByIndex("Type", type);
}

Orvo::RecordList<const ConfigPetRecord> ConfigPet::GetByRarity(PetRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity);
}

void ConfigPetPassive::RebuildIndex() {
  RebuildIndexByField("Id", true);
  RebuildIndexByField("Rarity", true);
}

Orvo::RecordList<const ConfigPetPassiveRecord> ConfigPetPassive::GetByPassive(PetPassiveId passiveId) const {
  return GetRecordsByIndex("Id", passiveId);
}

// Neither field alone picks out a row, so this walks the rows of the passive and takes the first
// of the wanted rarity, or null if there is none.
const ConfigPetPassiveRecord* ConfigPetPassive::Get(PetPassiveId passiveId, PetRarity rarity) const {
  for (const ConfigPetPassiveRecord& record : GetByPassive(passiveId)) {
    if (record.Rarity == rarity) return &record;
  }
  return nullptr;
}

int ConfigPetLevelUpRecord::GetExp(PetRarity rarity) const {
  // The place in the array is the number of the rarity, so the order matters and a new rarity
  // needs its entry here and in the two factor methods.
  const int byRarity[] = {0, ExpCommon, ExpRare, ExpEpic, ExpLegendary, ExpUltimate, ExpMythic};
  return IsPetRarity(rarity) ? byRarity[static_cast<int>(rarity)] : 0;
}

float ConfigPetLevelUpRecord::GetDmgFactor(PetRarity rarity) const {
  const float byRarity[] = {1, CommonDMG, RareDMG, EpicDMG, LegendaryDMG, UltimateDMG, MythicDMG};
  // The fallback is 1 because the result is a multiplier; 0 would wipe out the damage.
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
  for (const ConfigPetLevelUpRecord& record : Records()) {
    if (exp < record.GetExp(rarity)) continue;
    // Rows may stand in any order, as the highest reached threshold wins and the level settles
    // ties: if levels 1, 2 and 3 take 0, 100 and 100, then 150 experience gives level 3.
    auto rank = [&](const ConfigPetLevelUpRecord& r) { return std::pair(r.GetExp(rarity), r.Level); };
    if (!best || rank(record) > rank(*best)) best = &record;
  }
  return best ? best : Records().First();
}

const PetRarityWeights& ConfigPetEggRecord::ParsePetRates() const {
  // The text itself is the cache key, so a changed PetRate is parsed again on the next call. The
  // returned reference points into this record and shows the new rates from then on.
  if (_cachedRatesSource != PetRate) {
    _cachedRates = PetRarityWeights::ParseNamed(PetRate);
    _cachedRatesSource = PetRate;
  }
  return _cachedRates;
}

void ConfigPetEgg::RebuildIndex() {
  RebuildIndexByField("Id");
  RebuildIndexByField("Rarity", true);
}

const ConfigPetEggRecord* ConfigPetEgg::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

Orvo::RecordList<const ConfigPetEggRecord> ConfigPetEgg::GetByRarity(EggRarity rarity) const {
  return GetRecordsByIndex("Rarity", rarity);
}

}  // namespace Quillora
