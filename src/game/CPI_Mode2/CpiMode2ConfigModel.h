#pragma once

#include <string>
#include <vector>

#include "game/CPI/CpiScript.h"

namespace Quillora::CpiMode2 {

struct CpiMode2StageConfig : Cpi::CpiStageConfig {
  bool LoopCraftRows = false;  // else the last row is offered again and again
};

struct CpiMode2WaveConfig : Cpi::CpiWaveConfig {
  inline static const std::vector<int> DEFAULT_SLOTS{6};

  std::vector<int> SpawnSlots = DEFAULT_SLOTS;  // an enemy for each

  const std::vector<int>& GetSpawnSlots() const { return SpawnSlots.empty() ? DEFAULT_SLOTS : SpawnSlots; }
};

// A spell that a craft offers.
class CpiMode2CraftSpellChoice {
public:
  CpiMode2CraftSpellChoice() = default;
  CpiMode2CraftSpellChoice(std::string_view spellId, int level);

  const std::string& SpellId() const { return _spellId; }
  int Level() const { return _level; }
  bool IsValid() const { return !_spellId.empty(); }
  bool IsSameAs(const CpiMode2CraftSpellChoice& other) const;  // never without a spell

private:
  std::string _spellId;
  int _level = 1;
};

// What one craft offers; some of the three may be none.
struct CpiMode2CraftOptionRow {
  int Order = 1;
  CpiMode2CraftSpellChoice OptionA, OptionB, OptionC;

  bool HasAnyValidOption() const { return OptionA.IsValid() || OptionB.IsValid() || OptionC.IsValid(); }
  bool Offers(const CpiMode2CraftSpellChoice& choice) const;
};

// The whole script of a film.
struct CpiMode2ConfigSnapshot {
  CpiMode2StageConfig Stage;
  std::vector<CpiMode2WaveConfig> Waves;          // by their numbers
  std::vector<CpiMode2CraftOptionRow> CraftRows;  // by their order
};

}  // namespace Quillora::CpiMode2
