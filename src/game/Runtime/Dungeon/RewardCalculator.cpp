/*
 * Works out what a run pays, without giving or saving it. Calculate goes by the kind of mode:
 * nothing for an unknown one, eggs drawn by weight for the boss rush, and gold and essence from
 * the stage's row for the others. Both ways collect their grants through AddOrMerge, which keeps
 * each item to one grant with an amount above 0.
 */
#include "game/Runtime/Dungeon/RewardCalculator.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/base/Text.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"

namespace Quillora::Dungeon::Rewards {

using Core::DungeonRunContext;

namespace {

struct EggKind {
  PetRarity Rarity;
  const char* ItemId;
};
// The place in this list is also the place of the weight, and the first egg is what comes when no
// weight is above 0.
constexpr std::array BossRushEggs = {
    EggKind{PetRarity::Common, "egg_common"},     EggKind{PetRarity::Rare, "egg_rare"},
    EggKind{PetRarity::Epic, "egg_epic"},         EggKind{PetRarity::Legendary, "egg_legendary"},
    EggKind{PetRarity::Ultimate, "egg_ultimate"}, EggKind{PetRarity::Mythic, "egg_mythic"}};

void AddOrMerge(std::vector<RewardGrant>& grants, std::string_view itemId, int amount) {
  if (amount <= 0) return;
  // Letter case doesn't matter and the first spelling stays: 50 \"gold\" and 20 \"Gold\" become 70
  // \"gold\".
  auto same = std::find_if(grants.begin(), grants.end(), [itemId](const RewardGrant& grant) {
    return engine::SameIgnoringCase(grant.ItemId, itemId);
  });
  if (same == grants.end()) {
    grants.push_back({std::string(itemId), amount});
  } else {
    same->Amount += amount;
  }
}

// The gold and essence that the table has for the stage.
std::vector<RewardGrant> StageRewards(const DungeonRunContext& context, const Core::IDungeonMode& mode) {
  std::vector<RewardGrant> grants;
  // What the mode has reached goes first; the selection stands in where it tells 0.
  const int chapter = mode.ChapterReached() > 0 ? mode.ChapterReached() : context.SelectedChapter;
  const int stage = mode.StageReached() > 0 ? mode.StageReached() : context.SelectedStage;
  if (const Config::StageRewardRow* row =
          context.ConfigRepository.TryGetStageReward(context.Mode.ModeType, chapter, stage)) {
    AddOrMerge(grants, RewardCalculator::RewardGold, row->Gold);
    AddOrMerge(grants, RewardCalculator::RewardEssence, row->Essence);
  }
  return grants;
}

std::vector<RewardGrant> BossRushRewards(const DungeonRunContext& context, int ordinal) {
  int chapter = context.SelectedChapter, stage = context.SelectedStage;
  // The ordinal counts through all chapters. If the tables can't place it, it is taken as a stage
  // of the selected chapter, which is set again because the failed call had both variables by
  // reference.
  if (ordinal > 0 &&
      !context.ConfigRepository.TryGetChapterStageByOrdinal(context.Mode.ModeType, ordinal, chapter, stage)) {
    chapter = context.SelectedChapter;
    stage = ordinal;
  }

  const auto& table = VelmoraConfigManager::DungeonBossEggProbability;
  const ConfigDungeonBossEggProbabilityRecord* row =
      table ? table->ResolveForProgress(context.Mode.ModeType, chapter, stage) : nullptr;
  std::array<float, BossRushEggs.size()> weights{};
  for (size_t i = 0; row && i < weights.size(); ++i) {
    weights[i] = row->ParseRarityWeights().Get(BossRushEggs[i].Rarity);
  }

  std::vector<RewardGrant> grants;
  // Seeded by the run, so the same seed and weights give the same eggs each time this is worked
  // out.
  WeightedRandom random(context.Seed);
  for (int egg = 0; egg < RewardCalculator::BossRushEggRewardCount; ++egg) {
    // Weights of 3 and 1 make a total of 4: a draw of 3.2 is past the first sum, 3, and gives the
    // rare egg. Without a row all weights are 0, the draw gives -1, and that becomes the common
    // egg.
    const int index = std::max(random.NextWeightedIndex(weights), 0);
    AddOrMerge(grants, BossRushEggs[static_cast<size_t>(index)].ItemId, 1);
  }
  return grants;
}

}  // namespace

bool RewardGrant::IsEgg() const {
  const auto& types = VelmoraConfigManager::ItemType;
  // The item table goes first. An item it doesn't know as an egg still counts as one if its id has
  // the mark anywhere, in any letter case.
  if (types && types->GetItemType(ItemId) == ItemType::Egg) return true;
  constexpr std::string_view Mark = "egg_";
  return std::search(ItemId.begin(), ItemId.end(), Mark.begin(), Mark.end(), [](char a, char b) {
           return std::tolower(static_cast<unsigned char>(a)) == b;
         }) != ItemId.end();
}

std::vector<RewardGrant> RewardCalculator::Calculate(const DungeonRunContext& context,
                                                     const Core::IDungeonMode& mode,
                                                     int highestCompletedStageOrdinal) const {
  switch (DungeonModeTypeExtensions::ParseOrNone(mode.ModeType())) {
    case DungeonModeType::None:
      return {};
    case DungeonModeType::BossRush:
      return BossRushRewards(context, highestCompletedStageOrdinal);
    default:
      return StageRewards(context, mode);
  }
}

}  // namespace Quillora::Dungeon::Rewards
