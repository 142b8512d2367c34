/*
 * Starts a game over and over in a child process, spoils its disk, its end or its files, and
 * checks after a restart that the player gets back what he last saw or is told why not. PlayOn
 * runs one round: Draw picks the circumstances, Play acts them out in the child and notes the
 * pictures in the shared Diary, Judge compares the first picture with those of earlier runs, and
 * Damage harms the files for the next start. The flags and pictures a round leaves behind decide
 * what the next one may demand.
 */
#include "Chaos.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <optional>
#include <random>

#include "../Arguments.h"
#include "Disk.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UIPopup/UIMessageBox.h"

namespace fs = std::filesystem;

namespace {

constexpr double Frame = 0.1;
constexpr int ASecond = 10, MostFrames = 60, MostShown = 32;

using Picture = std::array<int64_t, MostShown>;

// What the player saw, in memory that outlives his game.
struct Diary {
  int Frames = 0;
  // One picture after loading, one for each frame and one just before a kill make 62 at most.
  std::array<Picture, MostFrames + 3> Seen;
  int Safe = 0;  // so many frames had passed when the last pause or quit was through
  char Sentence[300] = "";
  bool IsTold() const { return *Sentence; }
  bool IsToldOfRefusal() const {
    return strstr(Sentence, "can't be saved") || strstr(Sentence, "can be saved");
  }
};

// The order carries meaning: from Removed on the files themselves change, and Draw picks a number
// from 1 to 5. The names in ToString follow the same order.
enum class Trouble { None, Full, Closed, Small, Removed, Replaced };
enum class End { Killed, KilledInAWrite, PausedAndKilled, Quit };

struct Run {
  uint64_t Luck = 0;
  int Frames = 0;
  Trouble What = Trouble::None;
  // The frame Until is already free of the trouble: From 3 and Until 5 covers frames 3 and 4.
  int From = 0, Until = 0;  // frames; from 0 it is there before the start
  int64_t Room = 0;
  End How = End::Killed;
  int KillFrom = 0, Changes = 0;
  bool LosesPower = false, HasRival = false;
  int DaysAhead = 0;  // of the clock

  std::string ToString() const {
    constexpr const char* Troubles[] = {
        "", "a full disk", "a closed disk", "a small disk", "files removed", "files replaced by older ones"};
    constexpr const char* Ends[] = {"killed", "killed in a write", "paused and killed", "quit"};
    std::string text = fmt::format("{} frames, {}", Frames, Ends[static_cast<int>(How)]);
    if (How == End::KilledInAWrite) text += fmt::format(" ({} changes after frame {})", Changes, KillFrom);
    if (What != Trouble::None)
      text +=
          fmt::format(", {} from {} to {} ({} bytes)", Troubles[static_cast<int>(What)], From, Until, Room);
    if (LosesPower) text += ", without power";
    if (HasRival) text += ", started twice";
    if (DaysAhead != 0) text += fmt::format(", {} days ahead", DaysAhead);
    return text;
  }
};

// The process that plays ------------------------------------------------------------------------------------

void ReadMessage(Diary& diary) {
  auto* box = dynamic_cast<Orvo::UI::UIMessageBox*>(Orvo::UI::UIManager::GetVisiblePopup("MessageBox"));
  if (!box || !box->MessageBoxParameter() || box->MessageBoxParameter()->MessageTitle != "Saved game") return;
  const std::string& text = box->MessageBoxParameter()->MessageBody;
  if (!strstr(diary.Sentence, text.c_str()))
    strncat(diary.Sentence, (text + " ").c_str(), sizeof diary.Sentence - strlen(diary.Sentence) - 1);
  box->OnOKClick();
}

// Replaces the running game's files, as programs do that tidy up or restore another device's backup.
void Replace(const std::string& folder, const std::string& other) {
  for (const auto& file : fs::directory_iterator(folder)) fs::remove(file);
  if (other.empty()) return;
  for (const auto& file : fs::directory_iterator(other)) fs::copy(file, folder);
}

int64_t SizeOf(const std::string& folder) {
  int64_t size = 0;
  for (const auto& file : fs::recursive_directory_iterator(folder)) {
    if (file.is_regular_file()) size += static_cast<int64_t>(file.file_size());
  }
  return size;
}

[[noreturn]] void Play(const ChaosGame& game, const std::string& folder, const Run& run, Diary& diary) {
  // A game that hangs is ended by SIGALRM and not by SIGKILL, so PlayOn can tell it from the
  // planned end.
  alarm(120);
  Disk& disk = Disk::Instance();
  disk.Folder = folder + "/disk";
  const std::string saves = disk.Folder + "/saves", cache = disk.Folder + "/cache";
  const bool isSmall = run.What == Trouble::Small;  // then what the cache takes has to give way
  // Cache and saves share the room: of 400,000 bytes a cache of 150,000 leaves 250,000, and one
  // that is larger than the whole room leaves 0.
  if (isSmall) disk.Room = std::max<int64_t>(run.Room - SizeOf(cache), 0);
  setenv("QUILLORA_CACHE", cache.c_str(), 1);
  disk.ClockAhead = run.DaysAhead * int64_t{86400};
  // Starts and ends the trouble that belongs to this frame. It returns true only while the disk is
  // full or closed; a small disk and changed files don't count, so a pause or quit under those is
  // still held to have saved.
  auto meet = [&](int frame) {
    if (frame == run.From && run.What == Trouble::Removed) Replace(saves, "");
    if (frame == run.From && run.What == Trouble::Replaced) Replace(saves, folder + "/before");
    const bool isThere =
        (run.What == Trouble::Full || run.What == Trouble::Closed) && frame >= run.From && frame < run.Until;
    disk.IsClosed = isThere && run.What == Trouble::Closed;
    if (run.What == Trouble::Full && frame == run.From) disk.Room = run.Room;
    if (run.What == Trouble::Full && frame == run.Until) disk.Room = Disk::Endless;
    if (run.How == End::KilledInAWrite && frame == run.KillFrom) disk.ChangesUntilKill = run.Changes;
    return isThere;
  };
  bool isTrouble = meet(0);
  engine::Log::SetLevel(engine::LogLevel::Warning);
  auto application = std::make_unique<engine::Application>(engine::ApplicationSettings{
      .Game = game.Name, .DataFolder = saves, .WindowSize = {270, 480}, .Headless = true, .Draws = isSmall});
  if (!application->IsReady()) {
    strncpy(diary.Sentence, engine::Store::TakeNotice().value_or("").c_str(), sizeof diary.Sentence - 1);
    _exit(0);
  }
  engine::Random::Seed(run.Luck);
  application->LoadScene(game.Scene);
  application->Step(0.001);
  auto look = [&] {
    const std::vector<int64_t> shown = game.Shown();
    std::copy(shown.begin(), shown.end(), diary.Seen[static_cast<size_t>(diary.Frames)].begin());
    ++diary.Frames;
  };
  // The first picture is taken before the game begins to play, so it shows what loading brought
  // back. Judge relies on that.
  look();
  auto end = [&] {
    if (run.LosesPower) disk.LosePower(run.Luck);
  };
  disk.BeforeKill = [&] {
    look();  // what the frame would have shown may be there too
    end();
  };
  game.Begin();
  for (int frame = 1; frame <= run.Frames; ++frame) {
    isTrouble = meet(frame);
    game.Play();
    application->Step(Frame);
    look();
    ReadMessage(diary);
  }
  disk.BeforeKill = {};
  if (run.How == End::PausedAndKilled) application->Pause();
  if (run.How == End::Quit) application.reset();
  // Set only after an orderly end with the disk neither full nor closed, as a pause that couldn't
  // write promises nothing.
  if (run.How >= End::PausedAndKilled && !isTrouble) diary.Safe = diary.Frames;
  end();
  // No destructor runs after this, so nothing more is saved than what the chosen end allowed.
  raise(SIGKILL);
  _exit(1);
}

// Somebody starts the game again while it runs. The second one waits, and may get the saved game in the
// moment in which the first is killed.
[[noreturn]] void StartAgain(const ChaosGame& game, const std::string& folder, const volatile int& frames) {
  alarm(10);
  while (frames == 0) usleep(1000);
  engine::Log::SetLevel(engine::LogLevel::Exception);
  engine::Application second({.Game = game.Name, .DataFolder = folder, .Headless = true, .Draws = false});
  raise(SIGKILL);
  _exit(1);
}

// Between two runs ------------------------------------------------------------------------------------------

class Chaos {
public:
  Chaos(const ChaosGame& game, uint64_t seed)
      : _game(game),
        _random(seed),
        _folder(fmt::format("{}/chaos-{}-{}", fs::temp_directory_path().string(), game.Name, getpid())) {
    fs::create_directories(Saves());
    fs::create_directories(_folder + "/disk/cache");
    // Mapped as shared before the first fork, so the child writes into the same memory and the
    // parent can still read it after the kill.
    void* shared = mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    _diary = static_cast<Diary*>(shared);
  }
  ~Chaos() {
    if (!_hasFailed) fs::remove_all(_folder);
  }

  // One round: copy the files, draw a run, let the child play it, then judge and damage. After a
  // failure nothing is damaged any more, so the folder stays as the failed run left it.
  bool PlayOn() {
    fs::remove_all(_folder + "/before");
    fs::copy(Saves(), _folder + "/before", fs::copy_options::recursive);
    const bool isFirstStart = !HasContent("") && !HasContent(".older");
    const Run run = Draw();
    _story.push_back(run.ToString());
    new (_diary) Diary;
    // fork copies text that still waits in the buffer, and the child could print it a second time.
    std::fflush(stdout);
    const pid_t player = fork();
    if (player == 0) {
      if (!freopen((_folder + "/log").c_str(), "w", stderr)) _exit(1);
      // Without a buffer the lines written just before a SIGKILL still reach the log.
      setvbuf(stderr, nullptr, _IONBF, 0);
      Play(_game, _folder, run, *_diary);
    }
    const pid_t rival = run.HasRival ? fork() : -1;
    if (rival == 0) StartAgain(_game, Saves(), _diary->Frames);
    int state = 0;
    if (rival > 0) waitpid(rival, nullptr, 0);
    waitpid(player, &state, 0);
    const bool isKilled = WIFSIGNALED(state) && WTERMSIG(state) == SIGKILL;
    // A new game doesn't begin where nothing can be saved.
    if (!isKilled && !(isFirstStart && run.What != Trouble::None && _diary->IsTold()))
      Fail(fmt::format("it ended by itself ({:x}): {}", state, _diary->Sentence));
    // Without a picture the game never got as far as being shown: there is nothing to compare, and
    // the demands on the next start stay as they were.
    if (_diary->Frames > 0) Judge(run);
    if (!_hasFailed) Damage();
    return !_hasFailed;
  }

  int Lost = 0, Told = 0, Judged = 0;

private:
  std::string Saves() const { return _folder + "/disk/saves"; }
  std::string File(const char* ending) const { return Saves() + "/quillora.save" + ending; }
  bool HasContent(const char* ending) const { return !engine::ReadFile(File(ending)).value_or("").empty(); }
  int Number(int from, int to) { return std::uniform_int_distribution(from, to)(_random); }
  bool Now(int oneOf) { return Number(1, oneOf) == 1; }

  // All chance comes from _random, so adding or moving a draw changes what a known seed plays.
  Run Draw() {
    Run run;
    run.Luck = _random();
    run.Frames = Number(0, Now(4) ? MostFrames : 15);
    if (Now(4)) {
      run.What = static_cast<Trouble>(Number(1, 5));
      run.From = Now(2) ? 0 : Number(0, run.Frames);
      run.Until = Now(2) ? MostFrames + 1 : Number(run.From, run.Frames + 1);
      run.Room = Number(0, Now(2) ? 20'000 : 400'000);
      // These strike a running game, so never at 0. The frame may lie past the end of the run:
      // with 12 frames and From 40 nothing happens.
      if (run.What >= Trouble::Removed) run.From = Number(1, MostFrames);
      if (run.What == Trouble::Small) run.From = 0, run.Until = MostFrames + 1, run.Room = 400'000;
    }
    run.How = static_cast<End>(Number(0, 3));
    run.KillFrom = Number(0, std::min(run.Frames, 5));
    // If the run makes fewer changes than drawn here, it ends with the kill after its last frame
    // instead.
    run.Changes = Number(1, Now(2) ? 12 : 200);
    run.LosesPower = Now(6);
    run.HasRival = run.What == Trouble::None && !run.LosesPower && Now(8);
    if (Now(6)) run.DaysAhead = Number(-400, 400);
    return run;
  }

  // Checks after a restart: what was on the screen for a second before the end must be there again, or the
  // player has read why it isn't.
  void Judge(const Run& run) {
    ++Judged;
    const Picture& now = _diary->Seen[0];
    std::string lost, older;
    bool isBack = _glimpse > 0 && !_seen.empty();
    for (size_t i = 0; i < _game.Names.size() && !_seen.empty(); ++i) {
      auto isThere = [&](size_t from, size_t end) {
        for (size_t frame = from; frame < end; ++frame) {
          // An amount may have been saved in the middle of a frame: 120 counts as seen between
          // pictures with 100 and 140. The values after the first Amounts have to match a picture
          // exactly.
          const int64_t then = _seen[frame][i], next = _seen[std::min(frame + 1, end - 1)][i];
          const bool isBetween = std::min(then, next) < now[i] && now[i] < std::max(then, next);
          if (now[i] == then || (i < _game.Amounts && isBetween)) return true;
        }
        return false;
      };
      // Two spans are searched: a value that isn't among the pictures of the last second is lost,
      // and one that isn't among any since the last pause or quit is older than even the copy
      // should be. Each value is looked up on its own.
      if (!isThere(_lastSecond, _seen.size()))
        lost += fmt::format(" {} {} instead of {};", _game.Names[i], now[i], _seen.back()[i]);
      if (!isThere(0, _seen.size()))
        older += fmt::format(" {} {} instead of {};", _game.Names[i], now[i], _seen.back()[i]);
      isBack = isBack && isThere(_secondBefore, _glimpse);
    }
    // The newest state came back after a glimpse of an older one, so nothing is missing, and what
    // is owed is what was owed before the glimpse.
    if (isBack) {
      lost.clear();
      _isOwed = _wasOwed;
    }
    Lost += !lost.empty();
    if (!lost.empty()) _story.push_back("  missing:" + lost);
    // A game that goes on from another state has a new past: the files kept from the old one don't belong to
    // it.
    if (!_seen.empty() && now != _seen.back()) _kept.clear();
    Told += _diary->IsTold();
    _wasOwed = _isOwed;
    // The debt outlives runs that are too short for a message. It is due once there are more than
    // ten pictures: the one after loading and ten frames, which make a second.
    _isOwed |= !lost.empty() && !_isExcused;
    if (_diary->IsTold()) _isOwed = false;
    if (_isOwed && _diary->Frames > ASecond) Fail("without a word:" + lost);
    if (!older.empty() && !_isCopyHarmed) Fail("older than the whole copy:" + older);
    const bool isRefused = run.What == Trouble::Full || run.What == Trouble::Closed;
    if (_diary->IsTold() && !_isHarmed && !isRefused) Fail("nothing is missing, but he reads: ");

    const int frames = _diary->Frames;
    // After an orderly end only the last picture counts, so the next start has to show just that
    // one.
    if (_diary->Safe > 0) _seen.clear();
    const int first = _diary->Safe > 0 ? frames - 1 : 0;
    const size_t before = _seen.size();
    if (isBack || _diary->Safe > 0 || frames > ASecond) {
      _glimpse = 0;
    } else if (_glimpse == 0 && !lost.empty()) {
      // Something is lost, so there were earlier pictures; before is above 0 and can't be mistaken
      // for none. _secondBefore has to be taken here, before _lastSecond moves on below.
      _glimpse = before;
      _secondBefore = _lastSecond;
    }
    _seen.insert(_seen.end(), _diary->Seen.begin() + first, _diary->Seen.begin() + frames);
    // Eleven pictures make a second, but none from an earlier run is taken. With 20 before and 15
    // new ones it starts at 35 - 11 = 24; with 5 new ones at 20 rather than 14.
    _lastSecond = std::max(before, _seen.size() - std::min<size_t>(_seen.size(), ASecond + 1));
    // Changed files are an excuse only until the game has had some time to write again: with From
    // 3 they are one for 4 to 12 pictures, and no longer at 13.
    const bool areFilesNew = run.What >= Trouble::Removed && frames > run.From && frames < run.From + ASecond;
    const bool isUncertain = run.LosesPower || (_isUncertain && run.What != Trouble::None);
    _isExcused = _diary->IsToldOfRefusal() || areFilesNew || (isUncertain && _diary->Safe == 0);
    // A sentence may come late, and again if he was interrupted.
    if (frames > ASecond && !_diary->IsTold()) _isHarmed = false;
    _isHarmed |= isRefused || areFilesNew || run.LosesPower;
    if (_diary->Safe > 0 || _seen.size() == before) _isCopyHarmed = false;
    _isCopyHarmed |= !HasContent(".older") || areFilesNew;  // on a full disk it gives way
    // This still reads the answer from the run before, so it has to stay above the next line.
    _isCopyHarmed |= _isUncertain && _diary->Safe == 0;
    _isUncertain = isUncertain;
    if (_diary->Safe > 0 && !_isHarmed && !_isOwed) _story.erase(_story.begin(), _story.end() - 1);
  }

  // Often several files at once.
  void Damage() {
    while (!_isUncertain && Now(2)) DamageOne();
    bool isAnythingLeft = false;
    for (const fs::directory_entry& file : fs::directory_iterator(Saves()))
      isAnythingLeft |= file.is_regular_file() && file.file_size() > 0;
    if (isAnythingLeft) return;
    _seen.clear();  // a first start, and all before was another game
    _kept.clear();
  }

  void DamageOne() {
    constexpr const char* Endings[] = {"", "-wal", ".older", ".mark"};
    const std::string ending = Endings[Number(0, 3)], path = File(ending.c_str());
    std::string content = engine::ReadFile(path).value_or("");
    if (content.empty()) return;
    const int size = static_cast<int>(content.size());
    // The length is cut at the end of the file: at 4980 of 5000 bytes, 100 become 20.
    const int at = Number(0, size - 1), length = std::min(Number(1, Now(2) ? 100 : 5000), size - at);
    std::string what;
    switch (Number(0, 5)) {
      case 0:
        what = fmt::format("{} bytes of noise at {}", length, at);
        for (int i = at; i < at + length; ++i) content[static_cast<size_t>(i)] = static_cast<char>(_random());
        break;
      case 1:
        what = fmt::format("{} zeros at {}", length, at);
        std::fill_n(content.begin() + at, length, '\0');
        break;
      case 2:
        // At 0 this leaves an empty file, whereas case 3 leaves none.
        what = fmt::format("cut at {}", at);
        content.resize(static_cast<size_t>(at));
        break;
      case 5:
        what = "all zeros";
        std::fill(content.begin(), content.end(), '\0');
        break;
      case 3:
        what = "gone";
        content.clear();
        break;
      case 4:
        if (ending == ".mark") return;  // it would hide whatever else is damaged
        // The first visit only puts the content aside and harms nothing, so no line goes into the
        // story. A later one brings it back and forgets it, so the visit after that starts over.
        if (!_kept.contains(ending)) {
          _kept[ending] = content;
          return;
        }
        what = "an old one";
        content = _kept.extract(ending).mapped();  // the newer one never comes back
        break;
    }
    _story.push_back(fmt::format("quillora.save{}: {}", ending, what));
    _isHarmed = true;
    _isCopyHarmed |= ending == ".older";
    fs::remove(path);
    if (what != "gone") engine::WriteFile(path, content);
  }

  void Fail(const std::string& reason) {
    _hasFailed = true;
    fmt::print("FAILED: {} {}\n", reason, _diary->Sentence);
    for (const std::string& line : _story) fmt::print("  {}\n", line);
    fmt::print("  the files before that run: {}/before, its log: {}/log\n", _folder, _folder);
  }

  const ChaosGame& _game;
  std::mt19937_64 _random;
  const std::string _folder;
  Diary* _diary = nullptr;
  std::map<std::string, std::string> _kept;  // earlier files

  std::vector<Picture> _seen;  // since the last pause or quit
  size_t _lastSecond = 0;      // in those
  bool _isExcused = false;     // he knew that nothing was saved any more
  bool _isOwed = false;        // something is missing, and he hasn't read it yet
  // On a closed disk an older copy may show for less than a second, before the newest is back. In those
  // pictures it begins here; 0: none did.
  size_t _glimpse = 0, _secondBefore = 0;
  bool _wasOwed = false;
  bool _isHarmed = false, _isCopyHarmed = false;
  bool _isUncertain = false;  // what is left after a loss of power; then nothing else is damaged
  std::vector<std::string> _story;
  bool _hasFailed = false;
};

}  // namespace

int RunChaos(int argc, char** argv, const ChaosGame& game) {
  Arguments arguments(argc, argv, "tools/chaos/run");
  const int rounds = arguments.NumberOf("--rounds", 0);
  const auto seed = arguments.NumberOf<uint64_t>("--seed", std::random_device()());
  const double seconds = arguments.NumberAt(0, 60.0);

  using Clock = std::chrono::steady_clock;
  const auto began = Clock::now();
  auto passed = [&] { return std::chrono::duration<double>(Clock::now() - began).count(); };
  // Read once here, the sounds are known to every run.
  engine::Assets::SetGame(game.Name);
  Orvo::AudioDataManager::Instance();
  Chaos chaos(game, seed);
  int round = 0;
  // With --rounds the count decides, otherwise the time. The clock is looked at between rounds
  // only, so the last one may run over.
  while (rounds > 0 ? round < rounds : passed() < seconds) {
    ++round;
    if (!chaos.PlayOn()) {
      fmt::print("{}: round {} of seed {}\n", game.Name, round, seed);
      return 1;
    }
  }
  fmt::print("{}: {} rounds in {:.0f} s, {} starts with something missing, {} sentences\n", game.Name, round,
             passed(), chaos.Lost, chaos.Told);
  return 0;
}
