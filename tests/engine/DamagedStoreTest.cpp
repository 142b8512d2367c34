/*
 * Damages, removes or replaces the files of a saved game and tells by what Store reads afterwards
 * how much came back. SetUp leaves two states on the disk, told apart by "Last": the file itself
 * says 2, the copy in ".older" says 1. A test writes the files it needs, opens the store and
 * reads, and ends that run with Abandon() where the game is to be killed instead of closed.
 * TakeNotice() shows whether the player would hear of a loss. JournalTest goes on from the same
 * files with changes that are still in "-wal".
 */
#include "StoreTest.h"
#include "engine/base/Log.h"

namespace engine {

// A saved game of many pages, whose older copy lacks the last change.
class DamagedStoreTest : public StoreTest {
protected:
  void SetUp() override {
    StoreTest::SetUp();
    // Twelve texts of 3002 characters need some 36 KB, so they spread over many pages and one bad
    // page can't hit them all.
    for (int i = 0; i < 12; ++i) Store::Write(Key(i), Text(i));
    Store::SetInt("Mute", 1);
    Store::Write("Last", "1");
    Store::Flush(true);
    // Taken while "Last" is 1. Close() may renew the copy, so this state is put back afterwards;
    // otherwise both files could say 2 and no test could see which one was read.
    const std::string older = *ReadFile(Path() + ".older");
    Store::Write("Last", "2");
    Store::Close();
    WriteFile(Path() + ".older", older);
    whole = *ReadFile(Path());
  }
  std::string Path() const { return folder + "/test.save"; }
  static std::string Key(int i) { return "Key" + std::to_string(i); }
  // i = 3 gives 3000 times d, so a search for "dddd" in the bytes of the file leads to the text of
  // Key3, and "llll" to that of Key11.
  static std::string Text(int i) { return '"' + std::string(3000, static_cast<char>('a' + i)) + '"'; }
  static int CountWhole() {
    int count = 0;
    for (int i = 0; i < 12; ++i) count += Store::Read(Key(i)) == Text(i);
    return count;
  }
  std::string whole;
};

// Lets nobody write there, or read a file, and gives the rights back at its end.
class Closed {
public:
  // The rights are taken while the process still may do so; then root steps down to another user,
  // because the bits don't stop root. 0555 leaves reading and entering a folder, 0 leaves nothing.
  explicit Closed(std::string path, int rights = 0555) : _path(std::move(path)) {
    std::filesystem::permissions(_path, std::filesystem::perms(rights));
    _isRoot = geteuid() == 0 && seteuid(65534) == 0;  // who may do everything
  }
  ~Closed() {
    // The user taken on in the constructor may not change the rights of root's files, so root must
    // be back first. This also runs when an ASSERT leaves the test early.
    if (_isRoot) EXPECT_EQ(seteuid(0), 0);
    std::filesystem::permissions(_path, std::filesystem::perms::owner_all);
  }

private:
  std::string _path;
  bool _isRoot = false;
};

TEST_F(DamagedStoreTest, WhicheverPageIsDamagedNothingIsLostThatCanStillBeRead) {
  constexpr size_t Page = 4096;
  int lastChangeLost = 0, mostLostWithoutCopy = 0;
  std::string copy = *ReadFile(Path() + ".older");
  for (size_t at = 0; at < whole.size(); at += Page) {
    for (bool hasCopy : {true, false}) {
      WriteFile(Path(), std::string(whole).replace(at, Page, std::string(Page, '\xA5')));
      // Renewed in each round, since the start before may have written another copy. Both sides
      // are cast to void because a conditional needs one type.
      hasCopy ? void(WriteFile(Path() + ".older", copy)) : void(std::filesystem::remove(Path() + ".older"));
      ASSERT_TRUE(Store::Open("test"));
      if (hasCopy) {
        EXPECT_EQ(CountWhole(), 12) << "page " << at / Page;
        EXPECT_EQ(Store::GetInt("Mute"), 1);
        // The copy still says 1, so a 2 has to come out of the damaged file.
        lastChangeLost += Store::Read("Last") != "2";
      } else if (CountWhole() > 0) {  // a few pages lead to all others
        mostLostWithoutCopy = std::max(mostLostWithoutCopy, 12 - CountWhole());
      }
      Store::Abandon();
    }
  }
  EXPECT_LE(lastChangeLost, 4);
  EXPECT_LE(mostLostWithoutCopy, 8) << "no more than begin on one page";
}

TEST_F(DamagedStoreTest, ADamagedFileIsKeptAsideAndTheGameGoesOn) {
  // Writes over the old bytes without moving those behind them: "kay" takes the place of "key",
  // three for three.
  auto changed = [&](size_t at, std::string_view text) {
    return std::string(whole).replace(at, text.size(), text);
  };
  // The cut at 20000 falls into the fifth page, as 4 * 4096 = 16384. Text() begins with a quote,
  // so Key3 followed by a quote is the place where the key lies right before its text.
  std::vector<std::string> files{
      "no database at all, only text",
      whole.substr(0, 20000),
      changed(18, "\xEB"),                             // says that it may only be read
      changed(whole.find("key TEXT PRIMARY"), "kay"),  // its table has no such column any more
      changed(whole.find("Key1"), "Zoo1"),             // rows out of order: some could no longer be found
      changed(whole.find("dddd"), "e"),                // one letter of a text
      changed(whole.find("Key3\"") - 3, "\x7F"),       // how long that text is: it can't be read at all
  };
  for (const std::string& damaged : files) {
    WriteFile(Path(), damaged);
    int errors = Log::ErrorCount();
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
    EXPECT_EQ(CountWhole(), 12);
    EXPECT_EQ(ReadFile(Path() + ".damaged-1"), damaged);
    while (Store::TakeNotice()) continue;
    Store::Write("New", "1");
    Store::Flush();
    Store::Abandon();
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("New"), "1");
    EXPECT_EQ(CountWhole(), 12);
    EXPECT_FALSE(Store::TakeNotice()) << "only in the run that found it";
    Store::Abandon();
  }
  // A new one moves the others up: the seventh file has number 1, the sixth 2 and the fifth,
  // files[7 - 3], 3. The four before them are gone.
  EXPECT_EQ(ReadFile(Path() + ".damaged-3"), files[files.size() - 3]);
  EXPECT_FALSE(std::filesystem::exists(Path() + ".damaged-4")) << "they would fill the device";
}

// As if an old backup had come back over the file and its mark.
TEST_F(DamagedStoreTest, ANewerCopyWinsOverAWholeFile) {
  const std::string mark = *ReadFile(Path() + ".mark");
  ASSERT_TRUE(Store::Open("test"));
  Store::Write("Last", "3");
  Store::Close();
  // File and mark go back to the state with 2 and agree with each other. What still knows the 3 is
  // the copy, which Close() has renewed.
  WriteFile(Path(), whole);
  WriteFile(Path() + ".mark", mark);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("Last"), "3");
  EXPECT_TRUE(Store::TakeNotice());
}

TEST_F(DamagedStoreTest, TheOlderCopyHasWhatWasRepaired) {
  WriteFile(Path(), std::string(whole).replace(whole.find("dddd"), 1, "e"));
  ASSERT_TRUE(Store::Open("test"));
  // Until now the copy says 1 and the file has a wrong letter in Key3. Reading 2 and twelve whole
  // texts without the file shows that the copy now holds what was put together from both.
  Store::Flush(true);
  Store::Abandon();
  std::filesystem::remove(Path());
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("Last"), "2");
  EXPECT_EQ(CountWhole(), 12);
}

TEST_F(DamagedStoreTest, WithoutAnyFileTheOlderCopyGoesOn) {
  for (const char* left : {"", "nothing"}) {  // an empty file, or none
    WriteFile(Path(), "");
    if (*left) std::filesystem::remove(Path());
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_TRUE(Store::TakeNotice());
    EXPECT_EQ(CountWhole(), 12);
    EXPECT_EQ(Store::Read("Last"), "1");
    Store::Abandon();
  }
  std::filesystem::remove(Path());
  WriteFile(Path() + ".older", "no database at all, only text");
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice()) << "there was something once";
  Store::Write("New", "1");
  Store::Flush();
  Store::Abandon();
  // What was kept aside goes as well, since a start would fall back on it. The mark alone tells
  // this from a first start.
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (file.path() != Path() + ".mark") std::filesystem::remove(file);
  }
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice()) << "its mark is left";
  Store::Abandon();
  std::filesystem::remove_all(folder);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_FALSE(Store::TakeNotice()) << "a first start is nothing to speak of";
}

TEST_F(DamagedStoreTest, TheLastResortIsWhatWasKeptAside) {
  WriteFile(Path(), std::string(whole).replace(whole.find("dddd"), 1, "e"));
  ASSERT_TRUE(Store::Open("test"));
  Store::Abandon();
  // Leaves the damaged file that the first start has put aside. Its Key3 begins with an e, so 11
  // texts are whole and nothing else has the twelfth.
  for (const char* ending : {"", "-wal", ".older", ".mark"}) std::filesystem::remove(Path() + ending);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(CountWhole(), 11);
  EXPECT_TRUE(Store::TakeNotice());
}

TEST_F(DamagedStoreTest, WhatWasLostIsToldUntilThePlayerHasReadIt) {
  WriteFile(Path(), "no database at all, only text");
  // Both rounds make the same calls. A single TakeNotice() doesn't settle it, even with Flush()
  // behind it: the next start has it again.
  for (const char* start : {"killed at once", "killed while he reads"}) {
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("Last"), "1");
    EXPECT_TRUE(Store::TakeNotice()) << start;
    Store::Flush();
    Store::Abandon();
  }
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice());
  // The call that finds nothing more is what settles the notices, as the player has then come back
  // from the last one. Flush() keeps that for the next start.
  EXPECT_FALSE(Store::TakeNotice());
  Store::Flush();
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_FALSE(Store::TakeNotice());
}

TEST_F(DamagedStoreTest, AGameKilledWhileItReplacesItsFileGoesOnFromTheNewOne) {
  ASSERT_TRUE(Store::Open("test"));
  Store::Write("Last", "3");
  Store::Close();
  const std::string newest = *ReadFile(Path()), mark = *ReadFile(Path() + ".mark");
  for (bool hasOld : {true, false}) {
    hasOld ? void(WriteFile(Path(), whole)) : void(std::filesystem::remove(Path()));
    WriteFile(Path() + ".new", newest);
    WriteFile(Path() + ".mark", mark);
    // With a copy there, the 3 might come from it instead of from the new file.
    std::filesystem::remove(Path() + ".older");
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("Last"), "3");
    EXPECT_EQ(CountWhole(), 12);
    EXPECT_FALSE(Store::TakeNotice()) << "nothing is missing";
    EXPECT_FALSE(std::filesystem::exists(Path() + ".new"));
    Store::Abandon();
  }
}

TEST_F(DamagedStoreTest, AReplacementThatWasOnlyBegunHidesNoLoss) {
  // Makes a valid file without any text. If a start took it for a finished replacement,
  // CountWhole() would be 0.
  ASSERT_TRUE(Store::Open("empty"));
  Store::Abandon();
  std::filesystem::remove(Path() + ".older");
  for (const char* begun : {".new", ".new.draft"}) {
    WriteFile(Path(), std::string(whole).replace(whole.find("dddd"), 1, "e"));
    std::filesystem::copy(folder + "/empty.save", Path() + begun);
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(CountWhole(), 11);
    EXPECT_TRUE(Store::TakeNotice()) << begun;
    EXPECT_FALSE(std::filesystem::exists(Path() + begun));
    Store::Abandon();
  }
}

TEST_F(DamagedStoreTest, AFileThatIsDamagedWhileTheGameRunsIsWrittenAnew) {
  ASSERT_TRUE(Store::Open("test"));
  std::filesystem::resize_file(Path(), 5000);
  EXPECT_EQ(CountWhole(), 12);
  Store::Write("Last", "3");
  for (int i = 0; i < 12; ++i) Store::Write(Key(i), Text(i));
  EXPECT_TRUE(Store::Flush());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(CountWhole(), 12);
  EXPECT_EQ(Store::Read("Last"), "3");
}

// Programs that tidy up do it, and those that bring in another device's files.
TEST_F(DamagedStoreTest, FilesTakenAwayWhileTheGameRunsAreWrittenAnew) {
  // The first letter chooses: with c a change comes after the loss, with g there is nothing new to
  // write and Flush(true) must find out by itself that the files are gone.
  for (const char* last : {"changes afterwards", "goes away"}) {
    for (bool isReplaced : {false, true}) {
      ASSERT_TRUE(Store::Open("test"));
      Store::Write("Last", "3");
      Store::Flush();
      std::filesystem::remove_all(folder);
      if (isReplaced) {
        std::filesystem::create_directory(folder);
        // A valid file, but it says 2 and must not win over the running game, which knows the 3.
        WriteFile(Path(), whole);
      }
      if (*last == 'c') Store::Write("New", "1");
      EXPECT_TRUE(Store::Flush(*last == 'g')) << last;
      Store::Abandon();
      ASSERT_TRUE(Store::Open("test"));
      EXPECT_EQ(CountWhole(), 12) << last;
      EXPECT_EQ(Store::Read("Last"), "3") << last;
      EXPECT_FALSE(Store::TakeNotice());
      Store::Abandon();
    }
  }
}

TEST_F(DamagedStoreTest, WhereNothingCanBeWrittenTheGameGoesOnFromWhatIsThere) {
  {
    // The block gives the rights back before the file is compared. Without the right to write in
    // the folder, no file can be made, renamed or removed there.
    Closed here(folder);
    EXPECT_TRUE(Store::Open("test"));
    EXPECT_TRUE(Store::TakeNotice());
    EXPECT_EQ(CountWhole(), 12);
    Store::Write("Last", "3");
    EXPECT_FALSE(Store::Flush());
    EXPECT_EQ(Store::Read("Last"), "3");
    EXPECT_FALSE(Store::TakeNotice());
    Store::Abandon();
  }
  EXPECT_EQ(ReadFile(Path()), whole);

  // Path() is a file, and no folder can be made below a file.
  Assets::SetDataFolder(Path() + "/inside");  // a first start where there can be no folder
  EXPECT_FALSE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice());
}

TEST_F(DamagedStoreTest, OfTwoThatStartAtOnceOnlyOneRepairs) {
  WriteFile(Path(), std::string(whole).replace(whole.find("dddd"), 1, "e"));
  // pause() keeps the child alive after its report, so the first still holds the store when the
  // other one tries. 1 + 0 in either order gives 1; two winners would give 2.
  auto start = [](auto report) {
    report(Store::Open("test"));
    pause();
  };
  Child first(start), second(start);
  EXPECT_EQ(first.Next() + second.Next(), 1);
}

// Ten writes, none of which is in the file itself yet.
class JournalTest : public DamagedStoreTest {
protected:
  void SetUp() override {
    DamagedStoreTest::SetUp();
    oldMark = *ReadFile(Path() + ".mark");
    ASSERT_TRUE(Store::Open("test"));
    // Flush() without true leaves the changes in the journal. In the end "Last" is 109 and Key0 to
    // Key9 are new, while Key10 and Key11 keep their long texts.
    for (int i = 0; i < 10; ++i) {
      Store::Write("Last", std::to_string(100 + i));
      Store::Write(Key(i), "\"new\"");
      Store::Flush();
    }
    Store::Abandon();
    journal = *ReadFile(Path() + "-wal");
    mark = *ReadFile(Path() + ".mark");
  }
  // Puts the file from before the ten writes beside the mark from after them, so the mark promises
  // more than the file has. The older copy stays as the last start left it.
  void Restore(const std::string& damagedJournal) {
    WriteFile(Path(), whole);
    WriteFile(Path() + "-wal", damagedJournal);
    WriteFile(Path() + ".mark", mark);
  }
  static int CountNew() {
    int count = 0;
    for (int i = 0; i < 10; ++i) count += Store::Read(Key(i)) == "\"new\"";
    return count;
  }
  std::string journal, mark, oldMark;
};

TEST_F(JournalTest, DamageCostsAtMostWhatItHitsAndIsTold) {
  int lost = 0, places = 0;
  // The step doesn't divide 4096, so the damage falls on changing places: 0, then 3001, then 6002
  // - 4096 = 1906.
  for (size_t at = 0; at + 100 <= journal.size(); at += 3001, ++places) {
    Restore(std::string(journal).replace(at, 100, std::string(100, '\xA5')));
    ASSERT_TRUE(Store::Open("test"));
    const bool isWhole = CountNew() == 10 && Store::Read("Last") == "109";
    // This works both ways: a loss must be told, and damage that cost nothing must not alarm the
    // player.
    EXPECT_EQ(Store::TakeNotice().has_value(), !isWhole) << "at " << at;
    EXPECT_GE(CountNew(), 8) << "at " << at;
    lost += !isWhole;
    Store::Abandon();
  }
  EXPECT_LT(lost, places / 3);
}

TEST_F(JournalTest, WhatACutOneLacksIsTold) {
  for (size_t size : {size_t{0}, size_t{100}, journal.size() / 2, journal.size() - 1}) {
    Restore(journal.substr(0, size));
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_TRUE(Store::TakeNotice()) << size;
    Store::Abandon();
  }
  Restore(journal);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_FALSE(Store::TakeNotice());
  EXPECT_EQ(CountNew(), 10);
}

TEST_F(JournalTest, IsFoundBesideTheFileThatALinkLeadsTo) {
  Restore(journal);
  std::filesystem::create_directory(folder + "/shared");
  for (const char* ending : {"", "-wal"})
    std::filesystem::rename(Path() + ending, folder + "/shared/test.save" + ending);
  // Key11 was not written again, so its text is still in the file itself. The start has to deal
  // with this damage and take the journal from beside the real file.
  WriteFile(folder + "/shared/test.save", std::string(whole).replace(whole.find("llll"), 1, "e"));
  std::filesystem::create_symlink("shared/test.save", Path());
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(CountNew(), 10);
}

TEST_F(JournalTest, WhoeverLosesItTogetherWithTheMarkIsTold) {
  Restore("");
  std::filesystem::remove(Path() + ".mark");
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice());
  Store::Abandon();

  // An old mark is brought up to date at once, so that it can't hide what is lost later.
  Restore(journal);
  // The old mark fits the file without the ten writes. Were it kept, the emptied journal below
  // would leave a file that agrees with its mark, and the loss would go unseen.
  WriteFile(Path() + ".mark", oldMark);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_FALSE(Store::TakeNotice());
  Store::Abandon();
  WriteFile(Path() + "-wal", "");
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_TRUE(Store::TakeNotice());
}

TEST_F(JournalTest, IsEmptyAfterAPause) {
  Restore(journal);
  ASSERT_TRUE(Store::Open("test"));
  Store::Flush(true);
  EXPECT_EQ(ReadFile(Path() + "-wal"), "") << "old pages could hide newer ones";
}

TEST_F(JournalTest, StorageThatIsClosedForOneStartKeepsTheNewestState) {
  Restore(journal);
  {
    Closed here(folder);
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_TRUE(Store::TakeNotice());
    EXPECT_EQ(CountNew(), 10);
    Store::Write("Key11", "\"later\"");
    EXPECT_FALSE(Store::Flush());
  }
  // Still the same run: the change that could not be written before was kept and goes out now.
  EXPECT_TRUE(Store::Flush());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(CountNew(), 10);
  EXPECT_EQ(Store::Read("Last"), "109");
  EXPECT_EQ(Store::Read("Key11"), "\"later\"");
}

TEST_F(JournalTest, WhatCantBeReadForOneStartIsNotReplaced) {
  Restore(journal);
  {
    Closed file(Path(), 0);
    EXPECT_FALSE(Store::Open("test"));
    EXPECT_TRUE(Store::TakeNotice());
    // This must go nowhere: after a failed Open() neither the write nor Close() may touch the
    // file, or the 1 would replace the 109.
    Store::Write("Last", "1");
    Store::Close();
  }
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(CountNew(), 10);
  EXPECT_EQ(Store::Read("Last"), "109");
}

}  // namespace engine
