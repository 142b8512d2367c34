/*
 * Loads the player's sections and moves their models between memory and the store as JSON. Init
 * creates and loads what isn't there yet; Read and Write work on any described model through its
 * type and an untyped pointer, so the templates in the header stay thin. The account is a section
 * of its own, private to this code and reached through the static getters.
 */
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

#include <limits>

#include "engine/base/ProcessState.h"
#include "engine/data/Store.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"

namespace Orvo {

DESCRIBE(LocalBaseModel) {
  FIELDS(Version);
}
DESCRIBE(CurrenciesModel) {
  BASE(LocalBaseModel);
  FIELDS(Currencies);
}
DESCRIBE(StatisticsModel) {
  BASE(LocalBaseModel);
  FIELDS(Statistics);
}
DESCRIBE(RemoteAccountModel) {
  BASE(LocalBaseModel);
  FIELDS(RemoteId, CustomId, LoginType);
}

namespace {

class PlayerAccount : public PlayerBase<RemoteAccountModel> {
public:
  PlayerAccount() : PlayerBase("Account") {}
  const RemoteAccountModel& Model() const { return _model; }
  void Set(std::string remoteId, LoginType loginType, std::string customId) {
    _model.RemoteId = std::move(remoteId);
    _model.LoginType = loginType;
    _model.CustomId = std::move(customId);
    // Before Init this only logs an error, and the later load replaces the values set here.
    Save();
  }
};

std::optional<PlayerAccount> account(std::in_place);

const engine::ProcessState forgetLocalPlayerData([] {
  LocalPlayerData::Currencies.reset();
  LocalPlayerData::Statistics.reset();
  LocalPlayerData::Pause = false;
  account.emplace();
});

}  // namespace

std::unique_ptr<PlayerCurrencies> LocalPlayerData::Currencies;
std::unique_ptr<PlayerStatistics> LocalPlayerData::Statistics;
bool LocalPlayerData::Pause = false;

void LocalPlayerData::Init(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  // Reset makes both sections together, so testing one is enough.
  if (!Currencies) Reset();
  if (Currencies->IsLoaded()) {
    // Loading again would overwrite changes made in memory, so a loaded section only gets the
    // missing names.
    Currencies->AddMissing(lstInitCurrencies);
  } else {
    Currencies->Load(lstInitCurrencies);
  }
  if (!Statistics->IsLoaded()) Statistics->Load();
  if (!account->IsLoaded()) account->Load();
}

void LocalPlayerData::Reset() {
  Currencies = std::make_unique<PlayerCurrencies>();
  Statistics = std::make_unique<PlayerStatistics>();
}

const std::string& LocalPlayerData::GetRemoteId() {
  return account->Model().RemoteId;
}
const std::string& LocalPlayerData::GetCustomId() {
  return account->Model().CustomId;
}
LoginType LocalPlayerData::GetLoginType() {
  return account->Model().LoginType;
}
void LocalPlayerData::SetAccountInfo(std::string remoteId, LoginType loginType, std::string customId) {
  account->Set(std::move(remoteId), loginType, std::move(customId));
}

bool LocalPlayerData::Read(std::string_view key, const engine::Type& type, void* model) {
  std::optional<std::string> text = engine::Store::Read(key);
  if (!text) return false;
  std::string error = "it is not an object";
  // Text that doesn't start with a brace never reaches the parser, and the message above stands.
  if (text->starts_with('{') && engine::FromJson(type, model, *text, error)) return true;
  engine::Log::Error("Load Data Error " + std::string(key));
  engine::Log::Info(error);
  text = engine::Store::ReplaceDamaged(key);
  type.Destruct(model);  // half of the damaged text is in it
  type.Construct(model);
  // The second try uses what the store gives in place of the damaged text. On false the caller
  // takes a new model.
  return text && engine::FromJson(type, model, *text, error);
}

void LocalPlayerData::Write(std::string_view key, const engine::Type& type, const void* model,
                            LocalBaseModel& base) {
  // Leaves before the version is raised, so saves skipped during a pause aren't counted.
  if (Pause) return;
  // `base` is part of `model`, so version 4 is written as 5. At the largest int it stays, as
  // overflow would be undefined.
  if (base.Version < std::numeric_limits<int>::max()) ++base.Version;
  engine::Store::Write(key, engine::ToJson(type, model));
}

}  // namespace Orvo
