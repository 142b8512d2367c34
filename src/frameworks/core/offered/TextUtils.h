#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/Utils/Texts.h"

// More of QDUtils, for texts.

namespace Orvo::QDUtils {

// Cells that hold several numbers or texts. Pieces that don't fit are left out.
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

}  // namespace Orvo::QDUtils
