#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"

namespace Orvo {

class PlayerCurrencies;
class PlayerStatistics;

// What the player has achieved, kept on the device: models that are saved whole, each under its own key.
//
// Loading is complete when the call returns. A save keeps the model as it is at the call, and is on the disk
// before the frame ends, or before a pause or quit is through.
class LocalPlayerData {
public:
  // None before Init.
  static std::unique_ptr<PlayerCurrencies> Currencies;
  static std::unique_ptr<PlayerStatistics> Statistics;
  // While it is set nothing is written; the first write after that holds all changes.
  static bool Pause;

  // Loads currencies, statistics and the account. The first call does it for all: a later one finds them
  // ready, and only adds the currencies of its list that are missing.
  static void Init(const std::vector<CurrencyUpdateData>& lstInitCurrencies = {});
  // Begins anew with sections that are not loaded; Init loads them.
  static void Reset();

  // A model that was never saved, or can't be read any more, is a new one; an unreadable document is kept
  // under a second key. None for an empty key.
  template <class T>
  static std::optional<T> GetPlayerData(std::string_view key) {
    if (key.empty()) return std::nullopt;
    T model;
    if (!Read(key, engine::TypeOf<T>(), &model)) model = T();
    return model;
  }
  // Raises the model's version and saves it.
  template <class T>
  static void UpdatePlayerData(std::string_view key, T& data) {
    Write(key, engine::TypeOf<T>(), &data, data);
  }

  // The account at an online service.
  static const std::string& GetRemoteId();
  static const std::string& GetCustomId();
  static LoginType GetLoginType();
  static void SetAccountInfo(std::string remoteId, LoginType loginType, std::string customId);

private:
  static bool Read(std::string_view key, const engine::Type& type, void* model);
  static void Write(std::string_view key, const engine::Type& type, const void* model, LocalBaseModel& base);
};

}  // namespace Orvo
