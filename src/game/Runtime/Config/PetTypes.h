#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// Three spirits in six grades.
enum class PetType {
  None,
  FireSpirit,
  WaterSpirit,
  WindSpirit,
  FireSpirit_R,
  WaterSpirit_R,
  WindSpirit_R,
  FireSpirit_E,
  WaterSpirit_E,
  WindSpirit_E,
  FireSpirit_L,
  WaterSpirit_L,
  WindSpirit_L,
  FireSpirit_U,
  WaterSpirit_U,
  WindSpirit_U,
  FireSpirit_M,
  WaterSpirit_M,
  WindSpirit_M
};

// The same members as PetRarity.
enum class EggRarity { None, Common, Rare, Epic, Legendary, Ultimate, Mythic };

enum class PetPassiveId {
  None = 0,
  FireDamageBonus = 1,
  LightningDamageBonus = 2,
  IceDamageBonus = 3,
  WindDamageBonus = 4,
  PercentDMGBonus = 5,
  PercentHPBonus = 6,
  ShieldBonus = 7,
  HealBonus = 8,
  CritRate = 10,
  CritDMG = 11,
  DoubleCastChance = 13,
  BlockChance = 14
};

DESCRIBED_ENUM(PetType)
DESCRIBED_ENUM(EggRarity)
DESCRIBED_ENUM(PetPassiveId)

constexpr bool IsPetRarity(PetRarity rarity) {
  return rarity >= PetRarity::Common && rarity <= PetRarity::Mythic;
}

// Weights by pet rarity, in the order in which a text first named them. What can't be read is left out.
class PetRarityWeights {
public:
  static PetRarityWeights ParseNamed(std::string_view text);    // "Common:60;Epic:10"
  static PetRarityWeights ParseInOrder(std::string_view text);  // "60;30;10", from Common on

  void RaiseToZero();  // the negative ones

  float Get(PetRarity rarity) const;  // 0 if it isn't there
  bool Contains(PetRarity rarity) const;
  bool IsEmpty() const { return _weights.empty(); }
  auto begin() const { return _weights.begin(); }  // pairs of rarity and weight
  auto end() const { return _weights.end(); }

private:
  void Set(PetRarity rarity, float weight);

  std::vector<std::pair<PetRarity, float>> _weights;
};

}  // namespace Quillora
