#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "balance/Campaign.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora::Balance {

struct Session {
  double Hour = 0;  // of the day
  double Minutes = 0;
};

// How somebody plays.
struct Habits {
  std::string Name;
  std::string Color;           // in the chart
  Session First;               // ever
  std::vector<Session> Daily;  // from then on
  double SecondsPerCraft = 2;  // by hand, with a look at the result
  int GemReserve = 0;          // what is not spent on shorter waits
};

// What a player has after a fight.
struct Snapshot {
  std::pair<int, FightResult> Fight;  // and its stage
  double Hours = 0;                   // since the game was installed
  int Stage = 0;                      // the furthest one, counted through all chapters from 0
  double Strength = 0;
  double Power = 0;
  double Gold = 0;    // earned so far
  double Gems = 0;    // earned so far
  double Rarity = 0;  // of the spells in the book, on average: 2.5 is half way through Uncommon
  int Book = 1;       // the probability level
  int Crafts = 0;
  int64_t Essence = 0;
  int Spells = 0;         // different ones seen so far
  int DungeonStages = 0;  // cleared, in both dungeons
};

// Somebody who plays for days, by the game's own rules and tables. Only the fights are a model.
class Player {
public:
  static constexpr const char* End = "the last stage";

  Player(Habits habits, const Campaign& campaign);
  ~Player();
  Player(const Player&) = delete;
  Player& operator=(const Player&) = delete;

  void PlayDay();

  const Habits& GetHabits() const { return _habits; }
  const std::vector<Snapshot>& Course() const { return _course; }  // one for each stage fought
  const Snapshot& Now() const { return _course.back(); }
  // What was new on each day.
  const std::vector<std::vector<std::string>>& News() const { return _news; }
  // When a stage was reached first; none if it wasn't.
  struct Moment {
    double Hours = 0;
    double PlayedMinutes = 0;
  };
  const Moment* ReachedAt(int stage) const;

private:
  static constexpr const char* Thief = "HammerThief";
  static constexpr const char* Boss = "BossRush";

  void PassTime(double seconds);
  void Play(double seconds);
  void FightStage();
  void Craft(double seconds);
  void CraftOne();
  void TendBook();
  void ClaimIdleReward();
  void TendPets();
  void EnterDungeons();
  void EnterDungeon(const char* mode);
  void TakeDungeonReward(const char* mode, int stage);
  bool IsOpen(GameplayFeatureType feature) const;
  Fighter MakeFighter() const;
  std::vector<std::shared_ptr<PetData>> EquippedPets() const;
  void Earn(CurrencyType currency, int64_t amount);
  void Tell(std::string news);
  void TakeSnapshot();

  Habits _habits;
  const Campaign& _campaign;
  engine::RandomGenerator _random{1};
  VelmoraPlayerDataManager& _saved;
  CurrencyWallet _wallet;
  VelmoraProbabilitySystem _book;
  VelmoraInventorySystem _spells;
  IdleRewardSystem _idle;
  int _claimedRewards = 0;

  double _now = 0, _played = 0, _craftTime = 0;  // seconds
  int _day = 0;
  int _stage = 0, _highest = 0;
  std::map<std::string, int> _dungeonStages, _dungeonKeys;
  std::map<CurrencyType, double> _earned;
  std::map<int, Moment> _reached;
  std::vector<Snapshot> _course;
  std::vector<std::vector<std::string>> _news;
  std::set<std::string> _told, _seenSpells;
};

}  // namespace Quillora::Balance
