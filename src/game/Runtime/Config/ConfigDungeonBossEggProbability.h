#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/PetTypes.h"

namespace Quillora {

struct ConfigDungeonBossEggProbabilityRecord {
  std::string ModeId;
  int Level = 0;
  int UnlockChapter = 0;
  int UnlockStage = 0;
  std::string RarityWeights;  // "60;30;10" from Common on, or "Common:60;Epic:10"
  DESCRIBED(ConfigDungeonBossEggProbabilityRecord)

  // By rarity; at least 0 each.
  const PetRarityWeights& ParseRarityWeights() const;

private:
  mutable PetRarityWeights _cachedWeights;
  mutable std::string _cachedWeightsSource;
};

// Which eggs the bosses leave behind, by how far the player got.
class ConfigDungeonBossEggProbability : public Orvo::ConfigDataTable<ConfigDungeonBossEggProbabilityRecord> {
public:
  Orvo::RecordList<const ConfigDungeonBossEggProbabilityRecord> GetByMode(std::string_view modeId) const;
  // The row with the latest unlock point that this progress has reached; before the first one, that.
  const ConfigDungeonBossEggProbabilityRecord* ResolveForProgress(std::string_view modeId, int chapter,
                                                                  int stage) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
