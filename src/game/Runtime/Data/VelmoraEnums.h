#pragma once

#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

// The game's enumerations. Member names are ids too: of popups, currencies, sprites, table cells and texts.
namespace Quillora {

enum class CurrencyType { Essence = 1, Gold, Gem };

enum class VelmoraRarity { Common = 1, Uncommon, Rare, Epic, Heroic, Mythic, Ancient, Sacred, Relic, Divine };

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

enum class PopupName {
  None,
  VelmoraGameplay,
  VelmoraCraftChoice,
  ProbabilityInfomation,
  VelmoraDungeonList,
  VelmoraDungeonInfo,
  VelmoraDungeonReward,
  VelmoraDungeonFail,
  VelmoraDungeonGameplay,
  PetPopup,
  VelmoraAutoCraftSetting,
  EggInfo,
  PetInfo,
  RewardPopup,
  RewardPet,
  PetUpgrade,
  EggProbabilityInfo,
  VelmoraCraftPendingEquip
};

enum class TutorialStepId { None, Craft_TapButton };

DESCRIBED_ENUM(CurrencyType)
DESCRIBED_ENUM(VelmoraRarity)
DESCRIBED_ENUM(Spell)
DESCRIBED_ENUM(SpellType)
DESCRIBED_ENUM(SpellSubStatType)
DESCRIBED_ENUM(PetRarity)
DESCRIBED_ENUM(DungeonModeType)
DESCRIBED_ENUM(GameplayFeatureType)
DESCRIBED_ENUM(ItemType)
DESCRIBED_ENUM(PopupName)
DESCRIBED_ENUM(TutorialStepId)

namespace PopupNameExtensions {
// The name under which the popup is found; empty for None.
std::string ToConfigName(PopupName name);
}  // namespace PopupNameExtensions

namespace DungeonModeTypeExtensions {
// The mode's id in tables; empty for None.
std::string ToConfigValue(DungeonModeType mode);
DungeonModeType ParseOrNone(std::string_view text);
}  // namespace DungeonModeTypeExtensions

}  // namespace Quillora
