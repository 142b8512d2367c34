#pragma once

#include <compare>
#include <map>
#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

// Enumerations and fixed values that hold for the whole game.

namespace Quillora {

// The game's enumerations. Member names are ids too: of popups, currencies, sprites, table cells and texts.

enum class CurrencyType { Essence = 1, Gold, Gem };

enum class VelmoraRarity { Common = 1, Uncommon, Rare, Epic, Heroic, Mythic, Ancient, Sacred, Relic, Divine };
constexpr int RarityCount = 10;

// The element of a spell. Slot k of the spell book belongs to the element k + 1.
enum class Spell { Fire = 1, Lightning, Ice, Wind, Earth, Arcane, Light, Dark };

enum class SpellType { Attack = 1, Defense };

enum class SpellSubStatType {
  MaxHPPercent = 1,
  AttackPercent,
  AttackSpeedPercent,
  CritChance,
  CritDamage,
  HealRegenPercent,
  LifestealPercent,
  BlockChance,
  DoubleChance
};

enum class PetRarity { None, Common, Rare, Epic, Legendary, Ultimate, Mythic };

enum class DungeonModeType { None, HammerThief, BossRush };

enum class GameplayFeatureType { Probability = 1, AutoCraft, Dungeons, Pet, IdleReward };

enum class ItemType { None = 0, Coin = 1, Gem = 3, FeatureReward = 4, Essence = 5, Egg = 6 };

enum class TutorialStepId { None, Craft_TapButton };

namespace DungeonModeTypeExtensions {
// The mode's id in tables; empty for None.
std::string ToConfigValue(DungeonModeType mode);
DungeonModeType ParseOrNone(std::string_view text);
}  // namespace DungeonModeTypeExtensions

// One entry of a reward.
struct QLItemInfo {
  std::string Id;
  ItemType Type = ItemType::None;
  double Quantity = 0;
};

// A place in the campaign, all counted from 1. As text "2-10-3".
struct BattleProgress {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;

  std::string ToString() const;
  bool operator==(const BattleProgress&) const = default;
};

// The point of the campaign that opens something. One whose numbers are all 0 is always reached.
struct UnlockPoint {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;

  bool IsReachedAt(int chapter, int stage, int wave = 1) const;
  auto operator<=>(const UnlockPoint&) const = default;
};

// Numbers that hold for the whole game.
struct VelmoraDefine {
  static constexpr int IdleGoldPerInterval = 1;
  static constexpr float IdleGoldIntervalSeconds = 1;
  static constexpr int IdleEssencePerInterval = 1;
  static constexpr float IdleEssenceIntervalSeconds = 60;
  static constexpr float IdleMaxCollectionSeconds = 14400;
  static constexpr float IdleClaimCooldownSeconds = 120;
  static constexpr float AttackSpellActiveSliderSeconds = 0.8f;

  static constexpr int SpellLevelMin = 1;
  static constexpr int SpellLevelMax = 100;
  // The level of a crafted spell, by its rarity compared with the best one of its element so far.
  static constexpr int CraftLevelLowerRarityMin = 95;
  static constexpr int CraftLevelLowerRarityMax = 100;
  static constexpr int CraftLevelEqualRarityMinOffset = -5;
  static constexpr int CraftLevelEqualRarityMaxOffset = 10;
  static constexpr int CraftLevelHigherRarityMin = 1;
  static constexpr int CraftLevelHigherRarityMax = 10;

  static constexpr int EggIncubateSlotPrice = 200;  // gems
  static constexpr int MAX_EQUIPPED_PETS = 3;
  static constexpr int MAX_INCUBATING_EGGS = 3;
  static constexpr int PetSkipCostBase = 1;
  static constexpr int VictoryGems = 500;  // once, for the last king

  static const std::map<int, UnlockPoint> PetSlotUnlock;
  static const std::map<DungeonModeType, UnlockPoint> DungeonModeUnlock;
  static const std::map<GameplayFeatureType, UnlockPoint> GameplayFeatureUnlock;
};

}  // namespace Quillora
