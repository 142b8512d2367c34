#include "CareerDiary.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/Unit.h"
#include "engine/data/Assets.h"
#include "engine/scene/World.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/SpellTables.h"

namespace career {

using namespace Quillora;
using enum CurrencyType;
using Tables = VelmoraConfigManager;

// The state of the game ------------------------------------------------------------------------------------

namespace {

int StageNumber(int chapter, int stage) {
  return Tables::BattleStageWave->GetStageUniqueId(chapter, stage);
}

int Highest() {
  const VelmoraProfileModel& profile = Saved().Profile()->Model();
  return std::max(1, StageNumber(profile.HighestChapter, profile.HighestStage));
}

std::string StageName(int number) {
  int chapter = 1;
  while (number > Tables::BattleStageWave->GetMaxStage(chapter))
    number -= Tables::BattleStageWave->GetMaxStage(chapter++);
  return fmt::format("{}-{}", chapter, number);
}

// Which rarity at level 1 is worth as much, or which place between two.
double RarityWorth(double worth, auto base) {
  auto of = [&](int rarity) { return base(*Tables::RarityStat->Get(static_cast<VelmoraRarity>(rarity))); };
  int below = 1;
  while (below < 9 && of(below + 1) <= worth) ++below;
  return below + std::log(std::max(worth, of(1) / 2) / of(below)) / std::log(of(below + 1) / of(below));
}

// What the worn spells are worth: 3 as much as eight Rare ones of level 1.
double Rarity() {
  double attack = 0, hp = 0;
  for (const auto& spell : Game().Inventory()->GetAllSlots()) {
    if (!spell) continue;
    attack += spell->GetAttackBonus() / 4;
    hp += spell->GetHpBonus() / 4;
  }
  return (RarityWorth(attack, [](const ConfigRarityStatRecord& stat) { return double{stat.BaseAttack}; }) +
          RarityWorth(hp, [](const ConfigRarityStatRecord& stat) { return double{stat.BaseHp}; })) /
         2;
}

}  // namespace

bool IsOpen(GameplayFeatureType feature) {
  const VelmoraProfileModel& profile = Saved().Profile()->Model();
  return VelmoraDefine::GameplayFeatureUnlock.at(feature).IsReachedAt(profile.HighestChapter,
                                                                      profile.HighestStage);
}

// Days, visits and frames ----------------------------------------------------------------------------------

Diary::Diary(double firstVisit, bool tellsMinutes)
    : _firstVisit(firstVisit), _tellsMinutes(tellsMinutes), _now(firstVisit) {
  Battle().OnStageTransitionPreparing.Add(engine::Always, [this](int chapter, int stage, bool isDeathReturn) {
    _deaths += isDeathReturn;
    if (isDeathReturn) {
      int lost = StageNumber(chapter, stage) + 1;  // he returns to the one before
      if (lost == _highest) ++_defeats[lost];
    } else {
      ++_won;
      _wonSeconds += _played - _stageBegan;
    }
    _stageBegan = _played;
  });
  Battle().OnCampaignWon.Add(engine::Always, [this] {
    Tell("the last stage");
    _isCampaignWon = true;
  });
  if (_tellsMinutes) return;
  fmt::print("{:>3} {:>6} {:>5} {:>6} {:>6} {:>4} {:>6} {:>7} {:>7} {:>8} {:>6} {:>5} {:>6}  {}\n", "day",
             "stage", "new", "power", "rarity", "book", "better", "crafts", "essence", "gold", "gems", "lost",
             "dungeon", "new");
}

void Diary::BeginDay(int day) {
  _day = day;
  _dayNews.clear();
  _morning = {Highest(), _upgrades, _deaths, Game().Inventory()->TotalCraftCount()};
}

void Diary::EndDay() {
  fmt::print("{:>3} {:>6} {:>5} {:>6} {:>6.2f} {:>4} {:>6} {:>7} {:>7} {:>8} {:>6} {:>5} {:>6}  {}\n",
             _day + 1, StageName(Highest()), fmt::format("+{}", Highest() - _morning.Stage), Game().Power(),
             Rarity(), Game().Probability()->CurrentLevel(),
             fmt::format("+{}", _upgrades - _morning.Upgrades),
             Game().Inventory()->TotalCraftCount() - _morning.Crafts, Game().Wallet()->Get(Essence),
             Game().Wallet()->Get(Gold), Game().Wallet()->Get(Gem), _deaths - _morning.Deaths,
             fmt::format("{}/{}", Dungeons().GetLastCompletedStage("HammerThief"),
                         Dungeons().GetLastCompletedStage("BossRush")),
             fmt::join(_dayNews, ", "));
  std::fflush(stdout);
}

void Diary::BeginVisit() {
  _visitHasSurprise = _windowHasNews = false;
  _nextWindow = _played + 5 * Minute;
  _isFirstWindow = true;
}

void Diary::EndVisit(double hour) {
  if (_isCampaignWon) return;
  ++_thrownBack[std::min(3, Highest() - StageNumber(Battle().Chapter(), Battle().Stage()))];
  if (!_visitHasSurprise) _dullVisits.push_back(fmt::format("{}:{:.0f}h", _day + 1, hour));
}

void Diary::Play(double seconds) {
  _now += seconds;
  _played += seconds;
  TakeSamples();
}

void Diary::TakeSamples() {
  if (++_frames % 15 != 0) return;
  const TD::UnitList& enemies = TD::TDObjectManager::Instance()->GetUnitsByTeam("Red");
  if (enemies.empty()) return;
  for (const auto& enemy : enemies) Tell("meets " + enemy->ID().Text());

  int count = 0;
  for (const engine::SceneObject* child :
       TD::TDObjectManager::Instance()->ProjectileContainer()->Children()) {
    const auto* shot = child->IsActive() ? child->GetComponent<TD::Projectile>() : nullptr;
    count += shot && shot->IsRunning();
  }
  _shots += count;
  _mostShots = std::max(_mostShots, count);
  if (const engine::SceneObject* numbers = engine::World::Find("Battle/DamageNumbers")) {
    for (const engine::SceneObject* number : numbers->Children()) _numbers += number->IsActive();
  }
  _samples += 1;
}

void Diary::Look() {
  _leastHealth = std::min(_leastHealth, Battle().MainUnit() ? Battle().MainUnit()->GetHpRatio() : 1);
  if (int highest = Highest(); highest > _highest) ReachStage(highest);
  if (_played >= _nextNote) {
    _wear += fmt::format("{:.1f}\t{:.2f}\t{:.3f}\t{}\n", _played / Minute, Days(), Rarity(), Game().Power());
    _nextNote += _played < Hour ? Minute : 10 * Minute;
  }
  if (_played >= _nextMinute) TellMinute();
  if (_played >= _nextWindow) CloseWindow();
}

void Diary::ReachStage(int highest) {
  if (_highest > 0) _longestWall = std::max(_longestWall, _now - _reachedAt);
  _highest = highest;
  _reachedAt = _now;
  const std::string name = StageName(highest);
  Tell("stage " + name, false);
  _course += fmt::format("{}\t{:.1f}\t{:.2f}\t{:.3f}\t{}\t{}\n", name, _played / Minute, Days(), Rarity(),
                         Game().Power(), _defeats[highest - 1]);

  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    std::string gate = engine::EnumName(feature);
    if (!IsOpen(feature) || _gates.contains(gate)) continue;
    _gates[gate] = {_played / Minute, (_now - _firstVisit) / Hour};
    Tell(gate);
    _hasNewGate = true;
  }
  if (name.ends_with("-1")) Tell("chapter " + name.substr(0, name.find('-')));
}

void Diary::TellMinute() {
  if (_tellsMinutes && _played < 61 * Minute) {
    fmt::print(
        "{:>4.0f} min  {:>5}  power {:>5}  better {:>2}  health {:>3.0f}%  rarity {:.2f}  essence {:>4}  "
        "gold {:>6}  lost {:>2}  {}\n",
        _nextMinute / Minute, StageName(StageNumber(Battle().Chapter(), Battle().Stage())), Game().Power(),
        _upgrades - _upgradesBefore, 100 * _leastHealth, Rarity(), Game().Wallet()->Get(Essence),
        Game().Wallet()->Get(Gold), _deaths, fmt::join(_minuteNews, ", "));
  }
  _leastHealth = 1;
  _upgradesBefore = _upgrades;
  _minuteNews.clear();
  _nextMinute += Minute;
}

void Diary::CloseWindow() {
  ++_windows;
  _emptyWindows += !_windowHasNews;
  _visits += _isFirstWindow;
  _emptyVisits += _isFirstWindow && !_windowHasNews;
  _isFirstWindow = false;
  _windowHasNews = false;
  _nextWindow = _played + 5 * Minute;
}

// What is new ----------------------------------------------------------------------------------------------

void Diary::Tell(const std::string& news, bool isLasting) {
  _windowHasNews = true;
  if (!_told.insert(news).second) return;
  if (!news.starts_with("stage")) Surprise();
  if (isLasting) _dayNews.push_back(news);
  _minuteNews.push_back(news);
}

void Diary::Surprise() {
  _visitHasSurprise = true;
  if (_surprisedAt < Hour && _played - _surprisedAt > 4 * Minute)
    _dullMinutes.push_back(fmt::format("{:.0f} to {:.0f}", _surprisedAt / Minute, _played / Minute));
  _surprisedAt = _played;
}

void Diary::WearBetter(const std::string& rarity) {
  ++_upgrades;
  Tell(rarity);
}

void Diary::EndDungeon(const std::string& mode, int stage, bool isWon) {
  if (!isWon) {
    ++_dungeonDefeats[mode];
    return;
  }
  MoveOn();
  _dungeonCourse += fmt::format("{}\t{}\t{:.2f}\t{:.3f}\n", mode, stage, Days(), Rarity());
}

// In the end -----------------------------------------------------------------------------------------------

void Diary::PrintSummary() {
  CloseWindow();
  fmt::print(
      "visits without progress in their first five minutes: {} of {}; any five minutes: {} of {}; shots in "
      "the air on average {:.1f}, most {}; numbers to read at once {:.1f}; a stage won in {:.0f} s, {} "
      "lost of {}\n",
      _emptyVisits, _visits, _emptyWindows, _windows, _shots / std::max(_samples, 1.0), _mostShots,
      _numbers / std::max(_samples, 1.0), _wonSeconds / std::max(_won, 1), _deaths, _deaths + _won);
  for (const auto& [mode, defeats] : _dungeonDefeats) fmt::print("{}: {} lost  ", mode, defeats);

  std::vector<std::string> walls;
  int allDefeats = 0, lostStages = 0;
  for (const auto& [stage, defeats] : _defeats) {
    allDefeats += defeats;
    lostStages += defeats > 0;
    if (defeats > 10) walls.push_back(fmt::format("{}: {}", StageName(stage), defeats));
  }
  fmt::print("stages won at the first try: {} of {}; {} defeats at others; more than 10 at {} ({})\n",
             _highest - lostStages, _highest, allDefeats, walls.size(), fmt::join(walls, ", "));

  fmt::print("nothing never seen before: for minutes {} of the first hour; in {} visits (day and hour {})\n",
             fmt::join(_dullMinutes, ", "), _dullVisits.size(), fmt::join(_dullVisits, ", "));
  fmt::print("visits that ended at the newest stage: {}; one before: {}; two: {}; further: {}\n",
             _thrownBack[0], _thrownBack[1], _thrownBack[2], _thrownBack[3]);
  fmt::print("longest without a new stage: {:.1f} days; gates (minutes of play, hours since the start):",
             _longestWall / Day);
  for (const auto& [name, moment] : _gates)
    fmt::print("  {} {:.0f} min {:.1f} h", name, moment.first, moment.second);
  fmt::print("\n");
}

bool Diary::IsFine() const {
  const std::map<std::string, double> latest = {
      {"Probability", 4}, {"IdleReward", 8}, {"AutoCraft", 14}, {"Dungeons", 14}, {"Pet", 20}};
  bool isFine = _emptyVisits == 0;
  for (const auto& [name, minutes] : latest) {
    auto gate = _gates.find(name);
    bool isLate = gate == _gates.end() || gate->second.first > minutes;
    if (isLate) fmt::print("{} opens too late\n", name);
    isFine &= !isLate;
  }
  return isFine;
}

void Diary::Save(const std::string& course) const {
  engine::WriteFile(course, _course);
  engine::WriteFile(course + ".wear", _wear);
  engine::WriteFile(course + ".dungeons", _dungeonCourse);
}

}  // namespace career
