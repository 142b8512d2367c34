#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Orvo::QDUtils {

// Makes the process write and read numbers and dates the same way on every device. Once, at start.
void InitSystemCulture();

// The pieces between the separators; empty ones are left out.
std::vector<std::string> ParseStringToList(std::string_view str, char splitChar = ';');

}  // namespace Orvo::QDUtils
