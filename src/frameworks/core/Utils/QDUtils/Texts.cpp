#include "frameworks/core/Utils/QDUtils/Texts.h"

#include <clocale>
#include <locale>

#include "engine/base/Text.h"

namespace Orvo::QDUtils {

void InitSystemCulture() {
  std::setlocale(LC_ALL, "C");
  std::locale::global(std::locale::classic());
}

std::vector<std::string> ParseStringToList(std::string_view str, char splitChar) {
  std::vector<std::string> pieces;
  for (std::string_view piece : engine::Split(str, splitChar)) {
    if (!piece.empty()) pieces.emplace_back(piece);
  }
  return pieces;
}

}  // namespace Orvo::QDUtils
