/*
 * Holds the stored amounts of all currencies, and LocalCurrency as a working copy of one of them.
 * Add and Subtract check the value, then go through Set, which changes the copy, raises the event
 * and saves through LocalPlayerData::Currencies. LogEarn and LogSpend are shared by all currencies
 * and run last.
 */
#include "frameworks/core/LocalPlayerData/PlayerCurrencies.h"

#include "engine/base/Math.h"
#include "engine/base/ProcessState.h"

namespace Orvo {

void PlayerCurrencies::Load(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  Load();
  AddMissing(lstInitCurrencies);
}

void PlayerCurrencies::InitCurrency(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  AddMissing(lstInitCurrencies);
  Save();
}

void PlayerCurrencies::AddMissing(const std::vector<CurrencyUpdateData>& lstInitCurrencies) {
  // Amounts the player has already, even 0, are kept.
  for (const CurrencyUpdateData& data : lstInitCurrencies) _model.Currencies.emplace(data.Name, data.Value);
}

double PlayerCurrencies::GetCurrency(const std::string& name) const {
  auto found = _model.Currencies.find(name);
  return found == _model.Currencies.end() ? 0 : found->second;
}

std::map<std::string, double> PlayerCurrencies::GetCurrencies(
    const std::vector<std::string>& lstNames) const {
  std::map<std::string, double> amounts;
  for (const std::string& name : lstNames) amounts[name] = GetCurrency(name);
  return amounts;
}

void PlayerCurrencies::UpdateCurrency(const CurrencyUpdateData& data) {
  _model.Currencies[data.Name] = data.Value;
  Save();
}

void PlayerCurrencies::UpdateCurrency(const std::vector<CurrencyUpdateData>& lst) {
  if (lst.empty()) return;
  for (const CurrencyUpdateData& data : lst) _model.Currencies[data.Name] = data.Value;
  Save();
}

LocalCurrency::Log LocalCurrency::LogEarn, LocalCurrency::LogSpend;

static const engine::ProcessState forgetPlayerCurrencies([] {
  LocalCurrency::LogEarn.RemoveAll();
  LocalCurrency::LogSpend.RemoveAll();
});

LocalCurrency::LocalCurrency(std::string name)
    : _name(std::move(name)), _value(LocalPlayerData::Currencies->GetCurrency(_name)) {}

bool LocalCurrency::IsEnough(double value) const {
  // Zero and negative values are never enough, so Subtract can't raise the amount.
  return value > 0 && value <= _value;
}

void LocalCurrency::Add(double value, const std::string& reason) {
  // Written as a negation so that NaN is turned away too; `value <= 0` would let it through.
  if (!(value > 0)) return;
  Set(_value + value);
  // After Set, so the log gets the new amount: adding 30 to 100 reports 30 and 130. Without a
  // reason nothing is logged.
  if (!reason.empty()) LogEarn(_name, engine::ToInt32(value), engine::ToInt32(_value), reason);
}

bool LocalCurrency::Subtract(double value, const std::string& reason) {
  // With 20 left, taking 30 changes nothing, and neither event runs.
  if (!IsEnough(value)) return false;
  Set(_value - value);
  if (!reason.empty()) LogSpend(_name, engine::ToInt32(value), engine::ToInt32(_value), reason);
  return true;
}

void LocalCurrency::Set(double value) {
  // The copy changes first, so handlers of the event see the new amount here, before it is stored.
  double old = std::exchange(_value, value);
  OnValueChange(old, value);
  LocalPlayerData::Currencies->UpdateCurrency({_name, _value});
}

}  // namespace Orvo
