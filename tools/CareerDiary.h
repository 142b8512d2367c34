#pragma once

#include <array>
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

// What a player lives through: when he met what for the first time, how far he came, how often he lost, and
// how long nothing was new. Its clock is the player's.
class Diary {
public:
  // Tells each minute of the first hour, or else each day.
  Diary(double firstVisit, bool tellsMinutes);

  double Now() const { return _now; }  // since the first midnight
  double Played() const { return _played; }
  int Today() const { return _day; }  // from 0
  bool IsCampaignWon() const { return _isCampaignWon; }

  void BeginDay(int day);
  void EndDay();
  void BeginVisit();
  void EndVisit(double hour);
  void Skip(double seconds) { _now += seconds; }  // he is away
  void Play(double seconds);                      // a frame of any fight
  void Look();                                    // after a frame of the campaign

  // Something was new to him, or moved on. What lasts is told with its day.
  void Tell(const std::string& news, bool isLasting = true);
  bool HasMet(const std::string& spell) { return !_told.insert(spell).second; }
  void MoveOn() { _windowHasNews = true; }
  void WearBetter(const std::string& rarity);
  void EndDungeon(const std::string& mode, int stage, bool isWon);
  // Whether a part of the game has opened since the last call.
  bool TakeNewGate() { return std::exchange(_hasNewGate, false); }

  void PrintSummary();
  // Whether everything opens in time and no visit begins without any progress.
  bool IsFine() const;
  // When each stage was reached, with what, and after how many defeats at the one before.
  void Save(const std::string& course) const;

private:
  void Surprise();
  void ReachStage(int highest);
  void TellMinute();
  void CloseWindow();
  void TakeSamples();
  double Days() const { return (_now - _firstVisit) / Day; }

  const double _firstVisit;
  const bool _tellsMinutes;
  double _now = 0, _played = 0;
  int _day = 0;
  bool _isCampaignWon = false;

  // The campaign.
  int _highest = 0, _deaths = 0, _won = 0;
  double _reachedAt = 0, _longestWall = 0, _stageBegan = 0, _wonSeconds = 0;
  std::map<int, int> _defeats;                              // at each stage, before it was won
  std::map<std::string, std::pair<double, double>> _gates;  // minutes of play, hours since the start
  bool _hasNewGate = false;
  std::map<std::string, int> _dungeonDefeats;
  std::array<int, 4> _thrownBack{};  // how many visits ended so many stages before the newest one
  std::string _course, _wear, _dungeonCourse;

  // A day and a minute.
  struct State {
    int Stage = 0, Upgrades = 0, Deaths = 0, Crafts = 0;
  } _morning;
  int _upgrades = 0, _upgradesBefore = 0;
  float _leastHealth = 1;
  std::vector<std::string> _dayNews, _minuteNews;
  double _nextMinute = Minute, _nextNote = 0;

  // What he had never seen before.
  std::set<std::string> _told;
  double _surprisedAt = 0;
  bool _visitHasSurprise = false;
  std::vector<std::string> _dullMinutes, _dullVisits;

  // Five minutes each, in which something should move on.
  double _nextWindow = 5 * Minute;
  int _windows = 0, _emptyWindows = 0, _visits = 0, _emptyVisits = 0;
  bool _windowHasNews = false, _isFirstWindow = false;

  // How much there is to see, looked at twice a second.
  int _frames = 0, _mostShots = 0;
  double _shots = 0, _samples = 0, _numbers = 0;
};

}  // namespace career
