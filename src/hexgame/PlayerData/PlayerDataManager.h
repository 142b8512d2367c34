#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/Singleton.h"
#include "hexgame/PlayerData/TholmUtils.h"

namespace Orvo {
template <class T>
class PlayerInventory;
}

namespace Tarnholm {

class PlayerProfile;
class PlayerSkillTree;
class PlayerTroops;
class PlayerTutorial;

// What the player has of one currency. Every change is saved at once.
class TholmCurrency {
public:
  engine::Event<double, double> OnChangeValue;  // old and new amount

  explicit TholmCurrency(std::string currencyName) : _currencyName(std::move(currencyName)) {}

  double Value() const;
  bool IsEnough(double value) const { return value <= Value(); }
  void Add(double value, std::string_view reason);
  // False, and nothing changed, if there is not that much, or nothing to take.
  bool Subtract(double value, std::string_view reason);

private:
  void Set(double value);

  std::string _currencyName;
};

enum class CurrencyName { Gem = 1, Coin = 2 };

// Where something comes from, and what it is spent for.
enum class SourceReason {
  None,
  BattleWin,
  BattleLose,
  ChapterReward,
  ClaimDailyCheckin,
  GachaRoll,
  ClaimDailyQuest,
  ClaimWeeklyQuest
};
enum class SinkReason {
  None,
  TroopUpgrade,
  SkillTreeUpgrade,
  PurchaseBoostPack,
  RockClean,
  GachaRoll,
  CastleUpgrade,
  CastleHPUpgrade,
  TroopEvolve,
  PowerupUpgrade
};

// How the player learns what he was given. The windows put themselves in; without them nothing is shown.
struct RewardWindows {
  static inline void (*ShowItems)(const std::vector<TholmItemInfo>&) = nullptr;
  // Completes when the window is closed.
  static inline engine::Task<> (*ShowFeature)(const ConfigFeatureRewardRecord&) = nullptr;
};

// All that is saved of the player. Its object stays when scenes change.
class PlayerDataManager : public Orvo::ManualSingletonMono<PlayerDataManager> {
  COMPONENT(PlayerDataManager)
public:
  PlayerDataManager();
  ~PlayerDataManager() override;

  // Loads everything; all is ready when it returns. Only the first call does so, or one with `force`.
  void Setup(bool force = false);

  // None before the set-up.
  TholmCurrency* Coin() const;
  TholmCurrency* Gem() const;
  TholmCurrency* GetCurrency(CurrencyName name) const;
  PlayerProfile* Profile() const;
  PlayerTroops* Troops() const;
  PlayerTutorial* Tutorial() const;
  PlayerSkillTree* SkillTree() const;
  Orvo::PlayerInventory<std::string>* Inventory() const;

  // What a skill of the menu gives; 0 without a player.
  static float GetSkillStat(SkillId skill);

  bool AwaitsGreeting = false;  // he was away for hours; on the map he hears what rest has brought him

  // Gives the player items, and answers what was given: coins and gems; anything else is logged.
  std::vector<TholmItemInfo> AddItem(const TholmItemInfo& itemInfo, SourceReason reason);
  std::vector<TholmItemInfo> AddListItem(const std::vector<TholmItemInfo>& items, SourceReason reason,
                                         bool mergeSameId, bool showPopupReward);
  std::vector<TholmItemInfo> AddListItem(std::string_view str, SourceReason reason, bool mergeSameId,
                                         bool showPopupReward);  // "Coin:30;Gem:5"

private:
  struct Sections;
  std::unique_ptr<Sections> _sections;
};

}  // namespace Tarnholm
