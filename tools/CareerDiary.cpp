/*
 * Keeps the record of a career in the game: what was won, lost, worn and seen, by minute, visit
 * and day. Events and calls raise running sums; days and visits are the difference between two
 * snapshots of them. BeginDay comes first, then Play and Look as time passes, EndVisit after a
 * visit and EndDay last, as it stores the visits' counts with the day. At the end FindFaults holds
 * the record against limits, PrintSummary tells it and Save writes the courses to files.
 */
#include "CareerDiary.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/data/Assets.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"

namespace career {

using namespace Quillora;
using enum CurrencyType;
using Tables = VelmoraConfigManager;

constexpr std::size_t LastDayWithFirsts = 30;  // on each day up to it something is new
constexpr float CloseFight = 1 / 3.0f;         // of his health was left at some moment, or less

// The state of the game ------------------------------------------------------------------------------------

namespace {

// Stages are counted through all chapters, so numbers can be compared and reduced by one across
// the border of a chapter.
int StageNumber(int chapter, int stage) {
  return Tables::BattleStageWave->GetStageUniqueId(chapter, stage);
}

int Highest() {
  const VelmoraProfileModel& profile = Saved().Profile()->Model();
  // At least 1, so that a profile that has reached nothing yet still has a stage with a name.
  return std::max(1, StageNumber(profile.HighestChapter, profile.HighestStage));
}

std::string StageName(int number) {
  int chapter = 1;
  // Takes off whole chapters. If chapters had 10 stages each, 13 would become 2-3, and 10 would
  // stay 1-10, as only more than a chapter's count moves on.
  while (number > Tables::BattleStageWave->GetMaxStage(chapter))
    number -= Tables::BattleStageWave->GetMaxStage(chapter++);
  return fmt::format("{}-{}", chapter, number);
}

// The rarity whose level 1 is worth that much; it may lie between two.
double RarityWorth(double worth, auto base) {
  // Reads the worth of a rarity from the table. The search below relies on it rising from each
  // rarity to the next; two equal neighbours would make the divisor log(1) = 0.
  auto of = [&](int rarity) { return base(*Tables::RarityStat->Get(static_cast<VelmoraRarity>(rarity))); };
  int below = 1;
  while (below < 9 && of(below + 1) <= worth) ++below;
  // Worth grows by factors, so the place between two rarities is measured in logarithms: with 100
  // for rarity 2 and 200 for 3, a worth of 141 gives 2.5. The floor of half the lowest worth keeps
  // the logarithm finite when nothing is worn.
  return below + std::log(std::max(worth, of(1) / 2) / of(below)) / std::log(of(below + 1) / of(below));
}

// What the worn spells are worth: 3 as much as eight Rare ones of level 1.
double Rarity() {
  double attack = 0, hp = 0;
  for (const auto& spell : Game().Inventory()->GetAllSlots()) {
    // An empty slot adds nothing, and the divisor stays the same, so gaps lower the rarity.
    if (!spell) continue;
    attack += spell->GetAttackBonus() / 4;
    hp += spell->GetHpBonus() / 4;
  }
  return (RarityWorth(attack, [](const ConfigRarityStatRecord& stat) { return double{stat.BaseAttack}; }) +
          RarityWorth(hp, [](const ConfigRarityStatRecord& stat) { return double{stat.BaseHp}; })) /
         2;
}

// Of his team.
std::string PetLevels() {
  std::vector<std::shared_ptr<PetData>> team;
  Saved().Pet()->GetEquippedPets(team);
  std::vector<int> levels;
  for (const auto& pet : team) levels.push_back(VelmoraPlayerPet::GetLevel(*pet));
  return fmt::format("{}", fmt::join(levels, "/"));
}

}  // namespace

bool IsOpen(GameplayFeatureType feature) {
  const VelmoraProfileModel& profile = Saved().Profile()->Model();
  // The table must hold the feature: at throws for one it doesn't know.
  return VelmoraDefine::GameplayFeatureUnlock.at(feature).IsReachedAt(profile.HighestChapter,
                                                                      profile.HighestStage);
}

// Days, visits and frames ----------------------------------------------------------------------------------

Diary::Diary(double firstVisit, bool tellsMinutes)
    : _firstVisit(firstVisit), _tellsMinutes(tellsMinutes), _now(firstVisit) {
  // The first visit is measured from here, so what the profile already had isn't counted as its
  // gain.
  _beforeVisit = SumsSoFar();
  // The listeners hold this: the diary has to stay in its place for as long as the battle raises
  // events.
  Battle().OnStageTransitionPreparing.Add(engine::Always, [this](int chapter, int stage, bool isDeathReturn) {
    // Read and set back to full in one go, since a new battle begins here. A win with less than a
    // third of health left at the worst moment counts as close; a death doesn't.
    const float leastHealth = std::exchange(_leastHealthInBattle, 1.0f);
    if (!isDeathReturn) {
      _sums.CloseFights += leastHealth < CloseFight;
      return;
    }
    ++_sums.Deaths;
    // Returning to 12 means that 13 was lost. It counts as a defeat only if 13 is the highest
    // stage so far, not when he falls on old ground.
    int lost = StageNumber(chapter, stage) + 1;  // he returns to the one before
    if (lost == _highest) ++_defeats[lost];
  });
  Battle().OnCampaignWon.Add(engine::Always, [this] {
    TellFirst("the last stage");
    // Later wins don't move the day. Days count from 0 inside and are told from 1.
    if (!IsCampaignWon()) _dayOfVictory = _day + 1;
  });
  if (_tellsMinutes) return;
  // The widths here must match those of the row in EndDay.
  fmt::print(
      "{:>3} {:>6} {:>5} {:>4} {:>6} {:>6} {:>4} {:>5} {:>5} {:>6} {:>7} {:>8} {:>5} {:>5} {:>8} {:>7} {:>7} "
      " {}\n",
      "day", "stage", "new", "lost", "power", "rarity", "book", "asked", "gains", "crafts", "essence", "gold",
      "gems", "pets", "levels", "dungeon", "firsts", "new");
}

void Diary::BeginDay(int day) {
  _day = day;
  _dayNews.clear();
  _turns.clear();
  // Only the firsts of _today need clearing, as EndDay writes over its sums.
  _beforeDay = SumsSoFar();
  _today.Firsts.clear();
}

Diary::Sums Diary::SumsSoFar() const {
  // Some sums are counted here, while stages and crafts are read from the game at this moment.
  Sums sums = _sums;
  sums.Stages = Highest();
  sums.Crafts = Game().Inventory()->TotalCraftCount();
  return sums;
}

Diary::Sums Diary::Sums::operator-(const Sums& before) const {
  // A sum added to the struct has to be added here too, or its difference would not be taken.
  return {.Asked = Asked - before.Asked,
          .Gains = Gains - before.Gains,
          .Upgrades = Upgrades - before.Upgrades,
          .Deaths = Deaths - before.Deaths,
          .CloseFights = CloseFights - before.CloseFights,
          .PetPower = PetPower - before.PetPower,
          .Stages = Stages - before.Stages,
          .Crafts = Crafts - before.Crafts};
}

void Diary::EndDay() {
  // Assigns only the part with the sums and leaves the firsts that the visits have stored. If 40
  // were asked for at the day's start and 52 now, the day has 12.
  static_cast<Sums&>(_today) = SumsSoFar() - _beforeDay;
  _days.push_back(_today);
  fmt::print(
      "{:>3} {:>6} {:>5} {:>4} {:>6} {:>6.2f} {:>4} {:>5} {:>5} {:>6} {:>7} {:>8} {:>5} {:>5} {:>8} {:>7} "
      "{:>7}  {}\n",
      _day + 1, StageName(Highest()), _today.Stages, _today.Deaths, Game().Power(), Rarity(),
      Game().Probability()->CurrentLevel(), _today.Asked, _today.Gains, _today.Crafts,
      Game().Wallet()->Get(Essence), Game().Wallet()->Get(Gold), Game().Wallet()->Get(Gem), _today.PetPower,
      PetLevels(),
      fmt::format("{}/{}", Dungeons().GetLastCompletedStage("HammerThief"),
                  Dungeons().GetLastCompletedStage("BossRush")),
      fmt::format("{}", fmt::join(_today.Firsts, "+")), fmt::join(_dayNews, ", "));
  // Days come slowly in a long run; flushing shows each at once, even through a pipe.
  std::fflush(stdout);
}

void Diary::EndVisit() {
  // Compares with the stage at the last visit's end and stores the new one in the same step. The
  // exchange stands first so that it takes place even after the campaign is won.
  const bool isInVain = _highest == std::exchange(_highestBefore, _highest) && !IsCampaignWon();
  _vainVisits = isInVain ? _vainVisits + 1 : 0;
  // Noted from the third visit in vain and overwritten by the next: five in a row at one stage
  // leave a single entry of 5.
  if (_vainVisits > 2) _walls[StageName(_highest)] = _vainVisits;

  const Sums visit = SumsSoFar() - std::exchange(_beforeVisit, SumsSoFar());
  // The count is taken before the set is cleared for the next visit.
  _today.Firsts.push_back(_firsts.size());
  _visitsCourse += fmt::format("{}\t{}\t{}\t{}\t{}\t{}\t{}\t{}\t{}\t{}\n", _day + 1, visit.Stages,
                               visit.CloseFights, visit.Deaths, visit.Asked, visit.Gains, visit.Crafts,
                               Game().Wallet()->Get(Essence), _firsts.size(), fmt::join(_firsts, ", "));
  _firsts.clear();
}

void Diary::Play(double seconds) {
  _now += seconds;
  _played += seconds;
  // Every 15th frame is enough to notice an enemy, and spares a search in the others. Tell drops
  // those already met.
  if (++_frames % 15 != 0) return;
  for (const auto& enemy : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red"))
    Tell("meets " + enemy->ID().Text());
}

void Diary::Look() {
  // Without a unit health counts as full, which changes neither minimum. One is kept for the
  // minute and the other for the battle, as they start afresh at different times.
  const float health = Battle().MainUnit() ? Battle().MainUnit()->GetHpRatio() : 1;
  _leastHealth = std::min(_leastHealth, health);
  _leastHealthInBattle = std::min(_leastHealthInBattle, health);
  if (int highest = Highest(); highest > _highest) ReachStage(highest);
  if (_played >= _nextNote) {
    _wear += fmt::format("{:.1f}\t{:.2f}\t{:.3f}\t{}\n", _played / Minute, Days(), Rarity(), Game().Power());
    // A note for each minute in the first hour, then one for every ten.
    _nextNote += _played < Hour ? Minute : 10 * Minute;
  }
  if (_played >= _nextMinute) TellMinute();
}

void Diary::ReachStage(int highest) {
  // Set first, as it is what Look compares with: the same stage isn't reached twice.
  _highest = highest;
  const std::string name = StageName(highest);
  Tell("stage " + name, false);
  // The defeats are those of the stage just passed. Asking with [] leaves an entry of 0 if there
  // were none, so the summary counts only entries above 0.
  _course += fmt::format("{}\t{:.1f}\t{:.2f}\t{:.3f}\t{}\t{}\n", name, _played / Minute, Days(), Rarity(),
                         Game().Power(), _defeats[highest - 1]);

  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    std::string gate = engine::EnumName(feature);
    // Gone through anew at each stage, but a gate keeps the time at which it first opened.
    if (!IsOpen(feature) || _gates.contains(gate)) continue;
    _gates[gate] = _played / Minute;
    Tell(gate);
    _hasNewGate = true;
  }
  const std::string land = name.substr(0, name.find('-'));
  // The dash belongs to the test: 2-1 begins a chapter, 2-11 doesn't.
  if (name.ends_with("-1")) TellFirst("chapter " + land);
  // The champion stands in the middle of the chapter, and reaching the stage after him shows that
  // he is beaten. With 10 stages he is at 5 and told at 6, from chapter 6 on.
  const int chapter = std::stoi(land), champion = Tables::BattleStageWave->GetMaxStage(chapter) / 2;
  if (chapter > 5 && highest == StageNumber(chapter, champion + 1)) TellFirst("champion of " + land);
}

void Diary::TellMinute() {
  if (_tellsMinutes && _played < 61 * Minute) {
    fmt::print(
        "{:>4.0f} min  {:>5}  power {:>5}  better {:>2}  health {:>3.0f}%  rarity {:.2f}  essence {:>4}  "
        "gold {:>6}  lost {:>2}  {}\n",
        _nextMinute / Minute, StageName(StageNumber(Battle().Chapter(), Battle().Stage())), Game().Power(),
        _sums.Upgrades - _upgradesBefore, 100 * _leastHealth, Rarity(), Game().Wallet()->Get(Essence),
        Game().Wallet()->Get(Gold), _sums.Deaths, fmt::join(_minuteNews, ", "));
  }
  // Started afresh even when nothing was printed, so that the next minute tells only of itself.
  _leastHealth = 1;
  _upgradesBefore = _sums.Upgrades;
  _minuteNews.clear();
  _nextMinute += Minute;
}

// What is new ----------------------------------------------------------------------------------------------

bool Diary::Tell(const std::string& news, bool isLasting) {
  // News is told once in the whole career; insert reports whether it was there before. What isn't
  // lasting, such as a stage's name, shows in the minute but not in the day's row.
  if (!_told.insert(news).second) return false;
  if (isLasting) _dayNews.push_back(news);
  _minuteNews.push_back(news);
  return true;
}

void Diary::TellFirst(const std::string& news) {
  // Goes into the visit's count of firsts only when it is really new.
  if (Tell(news)) _firsts.insert(news);
}

void Diary::WearBetter(const VelmoraItem& spell) {
  ++_sums.Upgrades;
  Tell(engine::EnumName(spell.GetRarity()));
  // A spell is new by its id, whatever its rarity, and counts as a first once in the career.
  if (_worn.insert(spell.SpellId).second) _firsts.insert(spell.SpellId);
  // The slots are read as they are now, so the spell must already be in its place. An empty slot
  // counts as Common, so "all Rare" needs every slot filled with Rare or better.
  auto worst = VelmoraRarity::Divine;
  for (const auto& worn : Game().Inventory()->GetAllSlots())
    worst = std::min(worst, worn ? worn->GetRarity() : VelmoraRarity::Common);
  if (worst > VelmoraRarity::Common) TellFirst("all " + engine::EnumName(worst));
}

void Diary::ReadBook() {
  const VelmoraProbabilitySystem& book = *Game().Probability();
  Tell(fmt::format("book {}", book.CurrentLevel()));
  // Starts at 2, as the lowest rarity is no news. Asking again does no harm, since TellFirst knows
  // what was told.
  for (int rarity = 2; rarity <= RarityCount; ++rarity)
    if (book.CurrentConfig()->ChanceOf(static_cast<VelmoraRarity>(rarity)) > 0)
      TellFirst("book of " + engine::EnumName(static_cast<VelmoraRarity>(rarity)));
}

void Diary::Answer(bool isGain) {
  ++_sums.Asked;
  // Adds 1 for a gain and 0 otherwise, so gains can't exceed what was asked.
  _sums.Gains += isGain;
}

void Diary::Advise(int ticks) {
  // The bits that differ are the ticks that turned: from 0110 to 0011 they are 0101, so rarities 1
  // and 3. The second turn within a day brings a tick back to where it was and is noted; a third
  // adds no further note.
  for (int turned = std::exchange(_advised, ticks) ^ ticks, i = 0; i < RarityCount; ++i) {
    if ((turned >> i & 1) && ++_turns[i] == 2)
      _fickleAdvice.push_back(
          fmt::format("day {}: {}", _day + 1, engine::EnumName(static_cast<VelmoraRarity>(i + 1))));
  }
}

void Diary::EndDungeon(const std::string& mode, int stage, bool isWon) {
  if (!isWon) return;
  // Put in without TellFirst, so a mode won again on a later visit counts once more.
  _firsts.insert(mode);  // all keys of a day count as one new thing
  _dungeonCourse += fmt::format("{}\t{}\t{:.2f}\t{:.3f}\n", mode, stage, Days(), Rarity());
}

// In the end -----------------------------------------------------------------------------------------------

// A week that the end cuts short begins earlier, so that it always has seven days: fewer would be luck.
double Diary::GainsOfWeek(std::size_t week) const {
  double asked = 0, gains = 0;
  // Of ten days, the second week would have only three, so it takes days 4 to 10. A career of less
  // than a week uses the days it has.
  const std::size_t end = std::min(_days.size(), 7 * week + 7);
  for (std::size_t day = end - std::min<std::size_t>(end, 7); day < end; ++day) {
    asked += _days[day].Asked;
    gains += _days[day].Gains;
  }
  // A week in which nothing was asked counts as full and so makes no fault.
  return asked > 0 ? gains / asked : 1;
}

double Diary::FirstsOfVisit(std::size_t day, std::size_t last) const {
  double firsts = 0, visits = 0;
  for (; day < std::min(_days.size(), last + 1); ++day) {
    firsts += std::reduce(_days[day].Firsts.begin(), _days[day].Firsts.end(), 0.0);
    visits += static_cast<double>(_days[day].Firsts.size());
  }
  // The mean over visits, not days: 3 and 1 firsts on one day and 2 on the next give 6 / 3 = 2.
  // Without visits it is 0.
  return firsts / std::max(1.0, visits);
}

std::vector<std::string> Diary::FindFaults() const {
  std::vector<std::string> faults;
  // The latest minute of play at which each may open. The names must be those of the feature enum,
  // as the gates are stored under them; a gate that never opened counts as late.
  const std::map<std::string, double> latest = {
      {"Probability", 4}, {"IdleReward", 8}, {"AutoCraft", 14}, {"Dungeons", 14}, {"Pet", 20}};
  for (const auto& [name, minutes] : latest) {
    auto gate = _gates.find(name);
    if (gate == _gates.end() || gate->second > minutes) faults.push_back(name + " opens too late");
  }
  for (std::size_t week = 0; 7 * week < _days.size(); ++week) {
    if (GainsOfWeek(week) < 1 / 3.0)
      faults.push_back(fmt::format("week {}: {:.0f}% gains", week + 1, 100 * GainsOfWeek(week)));
  }
  for (std::size_t day = 0; day < _days.size(); ++day) {
    const DaySums& sums = _days[day];
    // Fewer than ten questions would say little. Of 12 asked, 1 gain is a fault and 2 are not;
    // multiplying avoids a division of whole numbers.
    if (sums.Asked >= 10 && 10 * sums.Gains < sums.Asked)
      faults.push_back(fmt::format("day {}: {} gains of {}", day + 1, sums.Gains, sums.Asked));
    // A day without any visit has an empty list and counts as one with nothing new.
    if (day < LastDayWithFirsts && std::ranges::all_of(sums.Firsts, [](auto firsts) { return firsts == 0; }))
      faults.push_back(fmt::format("day {}: nothing new", day + 1));
  }
  for (const std::string& advice : _fickleAdvice) faults.push_back("Auto's advice turned back on " + advice);
  for (const auto& [stage, visits] : _walls)
    faults.push_back(fmt::format("{} visits without a new battle at {}", visits, stage));
  return faults;
}

void Diary::PrintSummary() const {
  int lostStages = 0;
  std::vector<std::string> hard;
  for (const auto& [stage, defeats] : _defeats) {
    // Counts stages lost at least once: with 6 of them and stage 40 reached, 34 were won at the
    // first try.
    lostStages += defeats > 0;
    if (defeats > 10) hard.push_back(fmt::format("{}: {}", StageName(stage), defeats));
  }
  fmt::print("stages won at the first try: {} of {}; lost more than ten times: {}\ngains by week:",
             _highest - lostStages, _highest, fmt::join(hard, ", "));
  for (std::size_t week = 0; 7 * week < _days.size(); ++week) fmt::print(" {:.0f}%", 100 * GainsOfWeek(week));
  fmt::print("; gates after minutes of play:");
  for (const auto& [name, minutes] : _gates) fmt::print(" {} {:.0f}", name, minutes);
  // Days count from 0 here, so 1 to 9 are the second to the tenth: the first, when nearly all is
  // new, is left out.
  fmt::print("\n{} on day {}; firsts a visit: {:.1f} up to day 10, then {:.1f}; faults: {}\n",
             IsCampaignWon() ? "campaign won" : "still at " + StageName(_highest),
             IsCampaignWon() ? _dayOfVictory : Today() + 1, FirstsOfVisit(1, 9),
             FirstsOfVisit(10, LastDayWithFirsts), fmt::join(FindFaults(), "; "));
}

void Diary::Save(const std::string& course) const {
  // Four files beside each other, the later ones named after the first. The texts have grown in
  // memory until now, so a run that breaks off before this leaves none of them.
  engine::WriteFile(course, _course);
  engine::WriteFile(course + ".wear", _wear);
  engine::WriteFile(course + ".dungeons", _dungeonCourse);
  engine::WriteFile(course + ".visits",
                    "day\tnew\tclose\tlost\tasked\tgains\tcrafts\tessence\tfirsts\n" + _visitsCourse);
}

}  // namespace career
