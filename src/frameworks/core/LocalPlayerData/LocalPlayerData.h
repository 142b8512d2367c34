#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/describe/Describe.h"

// What is saved of the player: models, the place where they are kept, and the sections of a game's data.

namespace Orvo {

class PlayerCurrencies;
class PlayerStatistics;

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

// New amounts of one currency or statistic.
struct CurrencyUpdateData {
  std::string Name;
  double Value = 0;
};
struct StatisticUpdateData {
  std::string Name;
  int Value = 0;
};

enum class LoginType { None, CustomId, Apple, Google };

// Who the player is to an online service.
struct RemoteAccountModel : LocalBaseModel {
  std::string RemoteId;
  std::string CustomId;
  Orvo::LoginType LoginType = Orvo::LoginType::None;
  DESCRIBED(RemoteAccountModel)
};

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
  // Forgets all loaded data; Init loads it again.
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

// A section of the player's data, whatever its model.
class PlayerInterface : public engine::Object {
public:
  virtual const std::string& GetKey() const = 0;
  // The copy for an online service. Setting it takes the service's JSON and doesn't save.
  virtual LocalBaseModel* GetRemoteModel() = 0;
  virtual void SetRemoteModel(std::string_view json) = 0;
  virtual LocalBaseModel* GetLocalModel() = 0;  // none before it is loaded
};

// One model with its key: class PlayerPets : public PlayerBase<PetsModel>. It is loaded once, then changed
// and saved as often as needed. What was never loaded is never saved.
template <class T>
class PlayerBase : public PlayerInterface {
public:
  explicit PlayerBase(std::string modelKey) : _key(std::move(modelKey)) {}

  // Ready when it returns. Sections that tidy up their model override it and call this first.
  virtual void Load() {
    if (std::optional<T> model = LocalPlayerData::GetPlayerData<T>(_key)) {
      _model = std::move(*model);
      _isLoaded = true;
    }
  }
  virtual void Save() {
    if (_isLoaded) {
      LocalPlayerData::UpdatePlayerData(_key, _model);
    } else {
      engine::Log::Error("Not saved, because it was never loaded: " + _key);
    }
  }
  bool IsLoaded() const { return _isLoaded; }

  const std::string& GetKey() const override { return _key; }
  LocalBaseModel* GetLocalModel() override { return _isLoaded ? &_model : nullptr; }
  LocalBaseModel* GetRemoteModel() override { return GetLocalModel(); }
  void SetRemoteModel(std::string_view json) override {
    T model;
    std::string error;
    if (engine::FromJson(model, json, error)) {
      _model = std::move(model);
      _isLoaded = true;
    } else {
      engine::Log::Error("Remote data of " + _key + " can't be read: " + error);
    }
  }

protected:
  T _model;  // a new one until it is loaded

private:
  std::string _key;
  bool _isLoaded = false;
};

}  // namespace Orvo
