#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Orvo::QDUtils {

// Makes the process write and read numbers and dates the same way on every device. Once, at start.
void InitSystemCulture();

// Short texts as table cells hold them. Empty pieces, and those that don't fit, are left out.
std::vector<std::string> ParseStringToList(std::string_view str, char splitChar = ';');
std::vector<int> ParseStringToListInt(std::string_view str, char splitChar = '_');
std::map<int, int> ParseStringToDicInt(std::string_view str);  // "1_10;2_20"
std::map<int, float> ParseStringToDicInt_Float(std::string_view str);
std::map<int, std::string> ParseRewardPerTurn(std::string_view data);  // "a||b": 0 to a, 1 to "", 2 to b

// How long something takes.
std::string SecondsToHMS(int total, int format = 0);                   // 05:07, 01:00:05; with 1: "1h 5s "
std::string MinutesToDHM(int total, std::string_view composite = {});  // "1d 0m "; or days, hours, minutes

// Lengths count as in UTF-16.
std::string CropString(std::string_view source, int len);  // "abcd..."
std::string ReverseString(std::string_view text);

std::string MD5Sum(std::string_view strToEncrypt);  // to compare files, not to protect anything
// Unique ones, whoever makes them.
std::string CreatLongUID();  // 36 characters: 8-4-4-4-12 hexadecimal digits
inline std::string GenerateUid() {
  return CreatLongUID();
}
std::string CreatShortUID();  // 22 characters

}  // namespace Orvo::QDUtils

namespace Orvo {

// Texts are UTF-8 everywhere. Where characters are counted or compared one by one, UTF-16 is easier. What is
// no valid text becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);

}  // namespace Orvo
