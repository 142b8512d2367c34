/*
 * Describes the members of the pet enums by name and turns rarity weight texts into lists of
 * pairs. Both parsers start with an empty list and store through Set, which is what keeps one
 * entry per rarity. The other methods read or raise the finished list and rely on that.
 */
#include "game/Runtime/Config/PetTypes.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

// These lists repeat the header's enums by hand, so a new member has to be added in both places.
DESCRIBE_ENUM(PetType, None, FireSpirit, WaterSpirit, WindSpirit, FireSpirit_R, WaterSpirit_R, WindSpirit_R,
              FireSpirit_E, WaterSpirit_E, WindSpirit_E, FireSpirit_L, WaterSpirit_L, WindSpirit_L,
              FireSpirit_U, WaterSpirit_U, WindSpirit_U, FireSpirit_M, WaterSpirit_M, WindSpirit_M)
DESCRIBE_ENUM(EggRarity, None, Common, Rare, Epic, Legendary, Ultimate, Mythic)
DESCRIBE_ENUM(PetPassiveId, None, FireDamageBonus, LightningDamageBonus, IceDamageBonus, WindDamageBonus,
              PercentDMGBonus, PercentHPBonus, ShieldBonus, HealBonus, CritRate, CritDMG, DoubleCastChance,
              BlockChance)

namespace {
// By name in any letter case, or by number.
PetRarity ParseRarity(std::string_view text) {
  text = engine::Trim(text);
  if (auto named = engine::ParseEnum<PetRarity>(text, true)) return *named;
  PetRarity numbered = static_cast<PetRarity>(engine::ParseInt(text).value_or(0));
  return IsPetRarity(numbered) ? numbered : PetRarity::None;
}
}  // namespace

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
    // Parts after the sixth are ignored; going on would step past the last rarity.
    if (rarity == PetRarity::Mythic) break;
    rarity = static_cast<PetRarity>(static_cast<int>(rarity) + 1);
    if (std::optional<float> weight = engine::ParseFloat(part)) weights.Set(rarity, *weight);
  }
  return weights;
}

void PetRarityWeights::RaiseToZero() {
  // With 0 as the first argument, max also turns a NaN weight into 0.
  for (auto& [rarity, weight] : _weights) weight = std::max(0.0f, weight);
}

float PetRarityWeights::Get(PetRarity rarity) const {
  for (auto [known, weight] : _weights) {
    // The first match is enough, since Set never adds a second entry for a rarity.
    if (known == rarity) return weight;
  }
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
    // Overwriting in place keeps the order of first mention: "Epic:1;Common:2;Epic:3" gives Epic
    // 3, then Common 2.
    known->second = weight;
  }
}

}  // namespace Quillora
