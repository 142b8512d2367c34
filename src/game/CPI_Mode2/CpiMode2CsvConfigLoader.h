#pragma once

#include <optional>
#include <string>

#include "game/CPI_Mode2/CpiMode2ConfigModel.h"

namespace Orvo {
struct TextAsset;
}

namespace Quillora::CpiMode2 {

// Reads the script of a film from its three tables.
struct CpiMode2CsvConfigLoader {
  // False with the reason, and no configuration, if one of them is missing or says nothing.
  static bool TryLoad(const Orvo::TextAsset* stageCsv, const Orvo::TextAsset* waveCsv,
                      const Orvo::TextAsset* craftCsv, std::optional<CpiMode2ConfigSnapshot>& config,
                      std::string& error);
};

}  // namespace Quillora::CpiMode2
