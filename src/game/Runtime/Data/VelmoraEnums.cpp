/*
 * Gives the game's enumerations their names as text and turns popups and dungeon modes into the
 * texts that configs use. The two conversions to text hand out the member's own name and keep the
 * empty text for None. ParseOrNone goes the other way, for modes only.
 */
#include "game/Runtime/Data/VelmoraEnums.h"

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE_ENUM(CurrencyType, Essence, Gold, Gem)
DESCRIBE_ENUM(VelmoraRarity, Common, Uncommon, Rare, Epic, Heroic, Mythic, Ancient, Sacred, Relic, Divine)
DESCRIBE_ENUM(Spell, Fire, Lightning, Ice, Wind, Earth, Arcane, Light, Dark)
DESCRIBE_ENUM(SpellType, Attack, Defense)
DESCRIBE_ENUM(SpellSubStatType, MaxHPPercent, AttackPercent, AttackSpeedPercent, CritChance, CritDamage,
              HealRegenPercent, LifestealPercent, BlockChance, DoubleChance)
DESCRIBE_ENUM(PetRarity, None, Common, Rare, Epic, Legendary, Ultimate, Mythic)
DESCRIBE_ENUM(DungeonModeType, None, HammerThief, BossRush)
DESCRIBE_ENUM(GameplayFeatureType, Probability, AutoCraft, Dungeons, Pet, IdleReward)
DESCRIBE_ENUM(ItemType, None, Coin, Gem, FeatureReward, Essence, Egg)
DESCRIBE_ENUM(PopupName, None, VelmoraGameplay, VelmoraCraftChoice, ProbabilityInfomation, VelmoraDungeonList,
              VelmoraDungeonInfo, VelmoraDungeonReward, VelmoraDungeonFail, VelmoraDungeonGameplay, PetPopup,
              VelmoraAutoCraftSetting, EggInfo, PetInfo, RewardPopup, RewardPet, PetUpgrade,
              EggProbabilityInfo, VelmoraCraftPendingEquip)
DESCRIBE_ENUM(TutorialStepId, None, Craft_TapButton)

std::string PopupNameExtensions::ToConfigName(PopupName name) {
  return name == PopupName::None ? std::string() : engine::EnumName(name);
}

// Lists the known modes instead of ruling out None, so a stray number cast to the enum gives the
// empty text too. A new mode has to be added here.
std::string DungeonModeTypeExtensions::ToConfigValue(DungeonModeType mode) {
  bool isMode = mode == DungeonModeType::HammerThief || mode == DungeonModeType::BossRush;
  return isMode ? engine::EnumName(mode) : std::string();
}

// " bossrush " gives BossRush. Unknown text gives None, just as the text "None" does, so the
// caller can't tell the two apart.
DungeonModeType DungeonModeTypeExtensions::ParseOrNone(std::string_view text) {
  return engine::ParseEnum<DungeonModeType>(engine::Trim(text), true).value_or(DungeonModeType::None);
}

}  // namespace Quillora
