#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace career {

constexpr double Minute = 60, Hour = 3600, Day = 24 * Hour;  // in seconds

inline Quillora::VelmoraPrototypeGame& Game() {
  return *Quillora::VelmoraPrototypeGame::Instance();
}
inline Quillora::VelmoraBattleManager& Battle() {
  return *Game().BattleManager();
}
inline Quillora::VelmoraDungeonRuntimeService& Dungeons() {
  return *Quillora::VelmoraDungeonRuntimeService::Instance();
}
inline Quillora::VelmoraPlayerDataManager& Saved() {
  return *Quillora::VelmoraPlayerDataManager::Instance();
}
bool IsOpen(Quillora::GameplayFeatureType feature);

// What a player lives through: how far he came, what was new to him, how many of auto-craft's questions were
// good news, and how long nothing moved on. Its clock is the player's.
class Diary {
public:
  // Tells each minute of the first hour, or else each day.
  Diary(double firstVisit, bool tellsMinutes);

  double Now() const { return _now; }  // since the first midnight
  double Played() const { return _played; }
  int Today() const { return _day; }  // from 0
  bool IsCampaignWon() const { return _dayOfVictory > 0; }

  void BeginDay(int day);
  void EndDay();
  void EndVisit();
  void Skip(double seconds) { _now += seconds; }  // he is away
  void Play(double seconds);                      // a frame of any fight
  void Look();                                    // after a frame of the campaign

  // Tells that something was new to him. `isLasting`: it is also listed with its day.
  bool Tell(const std::string& news, bool isLasting = true);
  // The same for something that a visit is remembered for.
  void TellFirst(const std::string& news);
  void Meet(const std::string& spell) { Tell("spell " + spell, false); }
  void WearBetter(const Quillora::VelmoraItem& spell);
  void ReadBook();           // at each new level
  void Answer(bool isGain);  // to a question of auto-craft
  // How auto-craft's window would have its ticks, as their mask.
  void Advise(int ticks);
  int Advised() const { return _advised; }
  void GainByPets(int power) { _sums.PetPower += power; }
  void EndDungeon(const std::string& mode, int stage, bool isWon);
  // Whether a part of the game has opened since the last call.
  bool TakeNewGate() { return std::exchange(_hasNewGate, false); }

  void PrintSummary() const;
  // What opens late, when too few questions are good news, where several visits in a row are in vain, and
  // which days bring nothing that he had never had.
  std::vector<std::string> FindFaults() const;
  // When each stage was reached, with what, and after how many defeats at the one before.
  void Save(const std::string& course) const;

private:
  void ReachStage(int highest);
  void TellMinute();
  double GainsOfWeek(std::size_t week) const;                     // the part of all questions
  double FirstsOfVisit(std::size_t day, std::size_t last) const;  // on average of those days
  double Days() const { return (_now - _firstVisit) / Day; }

  const double _firstVisit;
  const bool _tellsMinutes;
  double _now = 0, _played = 0;
  int _day = 0;
  int _dayOfVictory = 0;  // from 1

  // The campaign.
  int _highest = 0, _highestBefore = 0;
  std::map<int, int> _defeats;           // at each stage, before it was won
  std::map<std::string, double> _gates;  // minutes of play until they opened
  bool _hasNewGate = false;
  int _advised = Quillora::VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
  std::map<int, int> _turns;  // of the advice about each rarity, today
  std::vector<std::string> _fickleAdvice;
  int _vainVisits = 0;                // in a row, without a battle that he had never seen
  std::map<std::string, int> _walls;  // where there were more than two of those
  float _leastHealthInBattle = 1;
  std::string _course, _wear, _dungeonCourse, _visitsCourse;
  std::set<std::string> _firsts;  // of this visit
  std::set<std::string> _worn;    // spells

  struct Sums {
    int Asked = 0, Gains = 0, Upgrades = 0, Deaths = 0, CloseFights = 0, PetPower = 0, Stages = 0, Crafts = 0;
    Sums operator-(const Sums& before) const;
  };
  struct DaySums : Sums {
    std::vector<std::size_t> Firsts;  // in each visit
  };
  Sums SumsSoFar() const;
  Sums _sums;  // of all that nobody else counts
  Sums _beforeDay, _beforeVisit;
  DaySums _today;
  std::vector<DaySums> _days;
  std::vector<std::string> _dayNews;

  // A minute.
  std::vector<std::string> _minuteNews;
  int _upgradesBefore = 0;
  float _leastHealth = 1;
  double _nextMinute = Minute, _nextNote = 0;
  int _frames = 0;
  std::set<std::string> _told;
};

}  // namespace career
