#pragma once

#include <optional>

#include "game/CPI/CpiTable.h"
#include "game/CPI_Mode4/CpiMode4ConfigModel.h"

namespace Quillora::CpiMode4 {

// Reads the five tables of a film's script. A word that means nothing is refused with a sentence that names
// its place; a number that can't be read takes its default.
class CpiMode4CsvConfigLoader {
public:
  using CsvTable = Cpi::CpiTable;
  struct Scripts {
    const Orvo::TextAsset *Stage, *Wave, *SlotBar, *CraftResult, *Combine;
  };
  // The configuration stays as it was if anything is wrong.
  static bool TryLoad(const Scripts& scripts, CpiMode4ConfigSnapshot& config, std::string& error);

  // None for a word that is no token. A blank one is an empty slot.
  static std::optional<CpiMode4SlotToken> TryParseSlotToken(std::string_view raw);
  static std::optional<CpiMode4Element> TryParseElement(std::string_view raw);

private:
  static void ReadStage(const CsvTable& table, CpiMode4StageConfig& stage);
  static void ReadWaves(const CsvTable& table, std::vector<CpiMode4WaveConfig>& output);
  static bool TryReadSlotBar(const CsvTable& table, CpiMode4SlotBarConfig& slotBar, std::string& error);
  static bool TryReadCraftResults(const CsvTable& table, std::map<int, CpiMode4SlotToken>& output,
                                  std::string& error);
  static bool TryReadCombineRules(const CsvTable& table, std::map<CpiMode4ElementPair, std::string>& output,
                                  std::string& error);
};

}  // namespace Quillora::CpiMode4
