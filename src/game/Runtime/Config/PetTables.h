#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// The tables of pets and eggs.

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

// What a pet gives before its level counts.
struct ConfigPetRecord {
  PetType Type = PetType::None;
  PetRarity Rarity = PetRarity::None;
  float BaseHP = 0;
  float BaseDMG = 0;
  DESCRIBED(ConfigPetRecord)
};

// The pets.
class ConfigPet : public Orvo::ConfigDataTable<ConfigPetRecord> {
public:
  const ConfigPetRecord* Get(PetType type) const;
  Orvo::RecordList<const ConfigPetRecord> GetByRarity(PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

// Between which fractions the bonus of a passive is rolled.
struct ConfigPetPassiveRecord {
  PetPassiveId Id = PetPassiveId::None;
  PetRarity Rarity = PetRarity::None;
  float Min = 0;
  float Max = 0;
  DESCRIBED(ConfigPetPassiveRecord)
};

// What a pet can be born with.
class ConfigPetPassive : public Orvo::ConfigDataTable<ConfigPetPassiveRecord> {
public:
  Orvo::RecordList<const ConfigPetPassiveRecord> GetByPassive(PetPassiveId passiveId) const;
  const ConfigPetPassiveRecord* Get(PetPassiveId passiveId, PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

// A level: the experience it takes in total, and what it multiplies a pet's damage and hit points with.
struct ConfigPetLevelUpRecord {
  int Level = 0;
  int ExpCommon = 0;
  int ExpRare = 0;
  int ExpEpic = 0;
  int ExpLegendary = 0;
  int ExpUltimate = 0;
  int ExpMythic = 0;
  float CommonDMG = 0;
  float CommonHP = 0;
  float RareDMG = 0;
  float RareHP = 0;
  float EpicDMG = 0;
  float EpicHP = 0;
  float LegendaryDMG = 0;
  float LegendaryHP = 0;
  float UltimateDMG = 0;
  float UltimateHP = 0;
  float MythicDMG = 0;
  float MythicHP = 0;
  DESCRIBED(ConfigPetLevelUpRecord)

  // 0 and 1 for what is no rarity.
  int GetExp(PetRarity rarity) const;
  float GetDmgFactor(PetRarity rarity) const;
  float GetHpFactor(PetRarity rarity) const;
};

// How pets grow.
class ConfigPetLevelUp : public Orvo::ConfigDataTable<ConfigPetLevelUpRecord> {
public:
  const ConfigPetLevelUpRecord* Get(int level) const;
  // The level that a pet of this rarity has with so much experience. None only if the table is empty.
  const ConfigPetLevelUpRecord* GetByExp(int exp, PetRarity rarity) const;

protected:
  void RebuildIndex() override;
};

struct ConfigPetEggRecord {
  std::string Id;
  EggRarity Rarity = EggRarity::None;
  int HatchTime = 0;    // seconds
  std::string PetRate;  // "Common:70;Rare:25;Epic:5"
  DESCRIBED(ConfigPetEggRecord)

  // What may hatch. Negative rates stay as they are written.
  const PetRarityWeights& ParsePetRates() const;

private:
  mutable PetRarityWeights _cachedRates;
  mutable std::string _cachedRatesSource;
};

// The eggs.
class ConfigPetEgg : public Orvo::ConfigDataTable<ConfigPetEggRecord> {
public:
  // Letter case counts.
  const ConfigPetEggRecord* Get(std::string_view id) const;
  Orvo::RecordList<const ConfigPetEggRecord> GetByRarity(EggRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
