#pragma once

#include <string>
#include <utility>

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

namespace Orvo {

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
