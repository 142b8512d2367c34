#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/describe/Describe.h"

namespace Orvo {

// Base of every saved model: struct Pets : LocalBaseModel, described with BASE(LocalBaseModel).
struct LocalBaseModel {
  int Version = 0;  // how often it was saved
  DESCRIBED(LocalBaseModel)
};

struct CurrenciesModel : LocalBaseModel {
  std::map<std::string, double> Currencies;
  DESCRIBED(CurrenciesModel)
};

struct StatisticsModel : LocalBaseModel {
  std::map<std::string, int> Statistics;
  DESCRIBED(StatisticsModel)
};

// New amounts for the two above.
struct CurrencyUpdateData {
  std::string Name;
  double Value = 0;
};
struct StatisticUpdateData {
  std::string Name;
  int Value = 0;
};

enum class LoginType { None, CustomId, Apple, Google };
DESCRIBED_ENUM(LoginType)

// Who the player is to an online service.
struct RemoteAccountModel : LocalBaseModel {
  std::string RemoteId;
  std::string CustomId;
  Orvo::LoginType LoginType = Orvo::LoginType::None;
  DESCRIBED(RemoteAccountModel)
};

// For stamping saved data.
struct DataVersion : LocalBaseModel {
  std::string Time;
  std::string AppVersion;
  DESCRIBED(DataVersion)
};

}  // namespace Orvo
