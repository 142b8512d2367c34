/*
 * Holds the campaign points that open pet slots, dungeon modes and features, with the comparison
 * that tells whether a point is reached, and turns dungeon modes into table ids and back.
 */
#include "game/Runtime/Data/VelmoraDefine.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

std::string DungeonModeTypeExtensions::ToConfigValue(DungeonModeType mode) {
  return mode == DungeonModeType::None ? std::string() : engine::EnumName(mode);
}

DungeonModeType DungeonModeTypeExtensions::ParseOrNone(std::string_view text) {
  return engine::ParseEnum<DungeonModeType>(engine::Trim(text), true).value_or(DungeonModeType::None);
}

std::string BattleProgress::ToString() const {
  return fmt::format("{}-{}-{}", Chapter, Stage, Wave);
}

bool UnlockPoint::IsReachedAt(int chapter, int stage, int wave) const {
  // Compares chapter first, then stage, then wave, so 3-1-1 is past 2-10 despite its lower stage.
  // Numbers below 1 count as 1.
  return UnlockPoint{std::max(1, chapter), std::max(1, stage), std::max(1, wave)} >= *this;
}

const std::map<int, UnlockPoint> VelmoraDefine::PetSlotUnlock = {
    {0, {0, 0, 0}},
    {1, {3, 1, 1}},
    {2, {4, 1, 1}},
};

// The wave is left at 0, so a mode opens with the first wave of its stage: 2-10-1 reaches {2, 10},
// 2-9-5 doesn't.
const std::map<DungeonModeType, UnlockPoint> VelmoraDefine::DungeonModeUnlock = {
    {DungeonModeType::HammerThief, {2, 10}},
    {DungeonModeType::BossRush, {2, 15}},
};

const std::map<GameplayFeatureType, UnlockPoint> VelmoraDefine::GameplayFeatureUnlock = {
    {GameplayFeatureType::Probability, {1, 5}}, {GameplayFeatureType::AutoCraft, {2, 10}},
    {GameplayFeatureType::Dungeons, {2, 10}},   {GameplayFeatureType::Pet, {2, 15}},
    {GameplayFeatureType::IdleReward, {1, 9}},
};

}  // namespace Quillora
