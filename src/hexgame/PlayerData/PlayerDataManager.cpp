/*
 * Gives the game one way to the player's saved data. Setup prepares the local store, creates the
 * sections once and loads them; until then the getters return null. Currencies keep no balance
 * themselves: they read and write the shared store and announce each change. Rewards run from
 * AddListItem through AddItem into a currency.
 */
#include "hexgame/PlayerData/PlayerDataManager.h"

#include "engine/base/Log.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"
#include "frameworks/core/LocalPlayerData/PlayerInventory.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

using Orvo::LocalPlayerData;

DESCRIBE(PlayerDataManager) {}

double TholmCurrency::Value() const {
  // Without a store the balance counts as 0, so nothing can be paid for.
  return LocalPlayerData::Currencies ? LocalPlayerData::Currencies->GetCurrency(_currencyName) : 0;
}

void TholmCurrency::Add(double value, std::string_view reason) {
  // Zero and negative amounts are ignored, so Add can't lower a balance.
  if (value > 0) Set(Value() + value);
}

bool TholmCurrency::Subtract(double value, std::string_view reason) {
  // Written as a negation so that NaN is refused too. A price of 0 also counts as failure, so
  // callers can't sell anything for nothing through this.
  if (!(value > 0) || !IsEnough(value)) return false;
  Set(Value() - value);
  return true;
}

void TholmCurrency::Set(double value) {
  if (!LocalPlayerData::Currencies) return;
  // The old balance must be read before the update, and the event comes after it, so listeners
  // that ask for Value() get the new one.
  double old = Value();
  LocalPlayerData::Currencies->UpdateCurrency({_currencyName, value});
  OnChangeValue(old, value);
}

// The order matters: members are built from top to bottom, and troops and skillTree are handed
// profile and coin, which must stand above them.
struct PlayerDataManager::Sections {
  TholmCurrency coin{"Coin"}, gem{"Gem"};  // the gems are one purse with Quillora's
  Orvo::PlayerInventory<std::string> inventory{"Inventory"};
  PlayerProfile profile;
  PlayerTroops troops{profile, coin};
  PlayerTutorial tutorial;
  PlayerSkillTree skillTree{profile, coin};
};

PlayerDataManager::PlayerDataManager() = default;
// Defined here and not in the header, because deleting the sections needs their full type.
PlayerDataManager::~PlayerDataManager() = default;

void PlayerDataManager::Setup(bool force) {
  // A repeated call does nothing unless forced. A forced one resets the store and loads again.
  if (_sections && !force) return;
  if (force) Orvo::LocalPlayerData::Reset();
  Orvo::LocalPlayerData::Init();
  // Sections survive a forced setup, so pointers from the getters and listeners on the currencies
  // stay valid.
  if (!_sections) _sections = std::make_unique<Sections>();
  // The profile goes first, as troops and skill tree are built upon it, and the notice is updated
  // once all is loaded.
  _sections->profile.Load();
  _sections->inventory.Load();
  _sections->troops.Load();
  _sections->tutorial.Load();
  _sections->skillTree.Load();
  _sections->skillTree.UpdateNoti();
}

TholmCurrency* PlayerDataManager::Coin() const {
  return _sections ? &_sections->coin : nullptr;
}
TholmCurrency* PlayerDataManager::Gem() const {
  return _sections ? &_sections->gem : nullptr;
}
PlayerProfile* PlayerDataManager::Profile() const {
  return _sections ? &_sections->profile : nullptr;
}
PlayerTroops* PlayerDataManager::Troops() const {
  return _sections ? &_sections->troops : nullptr;
}
PlayerTutorial* PlayerDataManager::Tutorial() const {
  return _sections ? &_sections->tutorial : nullptr;
}
PlayerSkillTree* PlayerDataManager::SkillTree() const {
  return _sections ? &_sections->skillTree : nullptr;
}
Orvo::PlayerInventory<std::string>* PlayerDataManager::Inventory() const {
  return _sections ? &_sections->inventory : nullptr;
}

TholmCurrency* PlayerDataManager::GetCurrency(CurrencyName name) const {
  switch (name) {
    case CurrencyName::Gem:
      return Gem();
    case CurrencyName::Coin:
      return Coin();
  }
  // Reached only by a value outside the two cases.
  return nullptr;
}

float PlayerDataManager::GetSkillStat(SkillId skill) {
  PlayerDataManager* player = Instance();
  // Gives 0 before the data is loaded, so it can be asked at any time.
  return player && player->_sections ? player->_sections->skillTree.GetSkillStat(skill) : 0;
}

std::vector<TholmItemInfo> PlayerDataManager::AddItem(const TholmItemInfo& itemInfo, SourceReason reason) {
  TholmCurrency* currency = itemInfo.Type == ItemType::Coin  ? Coin()
                            : itemInfo.Type == ItemType::Gem ? Gem()
                                                             : nullptr;
  // Only coins and gems can be given here. Other types are logged and yield an empty list, as do
  // coins and gems before Setup, when their purses are null.
  if (!currency) {
    engine::Log::Error("Item info not defined type: " + engine::EnumName(itemInfo.Type));
    return {};
  }
  currency->Add(itemInfo.Quantity, engine::EnumName(reason));
  return {itemInfo};
}

std::vector<TholmItemInfo> PlayerDataManager::AddListItem(const std::vector<TholmItemInfo>& items,
                                                          SourceReason reason, bool mergeSameId,
                                                          bool showPopupReward) {
  std::vector<TholmItemInfo> given;
  for (const TholmItemInfo& item : items) {
    for (TholmItemInfo& one : AddItem(item, reason)) given.push_back(std::move(one));
  }
  // The purses are filled by now, so merging changes only what is shown and returned.
  if (mergeSameId) given = TholmUtils::MergeItemInList(given);
  // The hook may be unset; the items are given all the same.
  if (showPopupReward && RewardWindows::ShowItems) RewardWindows::ShowItems(given);
  return given;
}

std::vector<TholmItemInfo> PlayerDataManager::AddListItem(std::string_view str, SourceReason reason,
                                                          bool mergeSameId, bool showPopupReward) {
  return AddListItem(TholmUtils::ParseStringToListItemInfo(str), reason, mergeSameId, showPopupReward);
}

}  // namespace Tarnholm
