#include "frameworks/core/Utils/QDUtils/Texts.h"

#include <clocale>
#include <locale>

namespace Orvo::QDUtils {

void InitSystemCulture() {
  std::setlocale(LC_ALL, "C");
  std::locale::global(std::locale::classic());
}

std::vector<std::string> ParseStringToList(std::string_view str, char splitChar) {
  std::vector<std::string> pieces;
  while (!str.empty()) {
    size_t end = std::min(str.find(splitChar), str.size());
    if (end > 0) pieces.emplace_back(str.substr(0, end));
    str.remove_prefix(std::min(end + 1, str.size()));
  }
  return pieces;
}

}  // namespace Orvo::QDUtils
