/*
 * Checks that the store keeps its documents through restarts, kills, full disks, changed versions
 * and rival processes, using real files in a temporary folder. The fixture opens the store before
 * each test. Close saves what is pending, while Abandon drops it as a killed process would, so
 * what is read after Abandon and a new Open had already been written by Flush. Tests that need a
 * second process fork it with Child and close the store first.
 */
#include "StoreTest.h"

#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <cerrno>

#include "engine/base/Log.h"

namespace engine {

TEST_F(StoreTest, EverythingIsReadAtOnceAndAfterARestart) {
  std::string large(300000, 'x');
  Store::Write("../odd /key\n", "{\"a\": \"'; DROP TABLE documents; --\"}");
  Store::Write("Large", large);
  Store::Write("Gone", "1");
  Store::Remove("Gone");
  Store::SetInt("Mute", -3);
  Store::SetText("Name", "Zoë");
  for (bool restarted : {false, true}) {
    if (restarted) {
      Store::Close();
      // Close also empties the memory, so the second round's reads can only come from the file.
      EXPECT_FALSE(Store::Exists("Large"));
      ASSERT_TRUE(Store::Open("test"));
    }
    EXPECT_EQ(Store::Read("../odd /key\n"), "{\"a\": \"'; DROP TABLE documents; --\"}");
    EXPECT_EQ(Store::Read("Large"), large);
    EXPECT_FALSE(Store::Exists("Gone"));
    EXPECT_EQ(Store::GetInt("Mute"), -3);
    EXPECT_EQ(Store::GetText("Name"), "Zoë");
    EXPECT_EQ(Store::GetInt("Name", 5), 5);
    EXPECT_EQ(Store::GetText("Absent", "fallback"), "fallback");
  }
}

TEST_F(StoreTest, AKilledProcessLosesOnlyWhatNoFrameHasWritten) {
  Store::Write("A", "1");
  Store::Flush();
  Store::Write("A", "2");
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "1");
}

// That version knew neither numbers nor sums, and was killed.
TEST_F(StoreTest, WhatAnOlderVersionSavedGoesOn) {
  Store::Close();
  std::filesystem::remove_all(folder);
  for (const std::string ending : {"", "-wal"}) {
    // SQLite looks for its journal beside the file, under the same name plus -wal. Without it,
    // whatever stood only in the journal would be missing.
    WriteFile(folder + "/test.save" + ending, *ReadFile(PROJECT_DIR "/tests/engine/older.save" + ending));
  }
  for (const char* start : {"first", "second"}) {
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("QL_Profile"), R"({"Version":3,"LastChapter":7,"LastStage":3})") << start;
    EXPECT_EQ(Store::GetInt("Mute"), 1);
    EXPECT_FALSE(Store::TakeNotice());
    Store::Write("New", "1");
    EXPECT_TRUE(Store::Flush());
    Store::Abandon();
  }
}

TEST_F(StoreTest, WhatANewerVersionSavedGoesOn) {
  Store::Write("A", "1");
  Store::Close();
  sqlite3* file = nullptr;
  sqlite3_open((folder + "/test.save").c_str(), &file);
  // SQLite refuses an INSERT without column names once the table has more columns than it gives
  // values, so the writes below must cope with a column they don't know.
  EXPECT_EQ(sqlite3_exec(file, "ALTER TABLE documents ADD COLUMN more TEXT", nullptr, nullptr, nullptr),
            SQLITE_OK);
  sqlite3_close(file);
  for (const char* text : {"1", "2"}) {
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("A"), text);
    Store::Write("A", "2");
    EXPECT_TRUE(Store::Flush());
    EXPECT_FALSE(Store::TakeNotice());
    Store::Abandon();
  }
}

TEST_F(StoreTest, TheOlderCopyHasWhatAKilledGameLeft) {
  Store::Flush(true);
  Store::Write("A", "1");
  Store::Flush();
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  // A was written after the first Flush(true), so a copy made then lacks it. The copy must take it
  // up in this session, although no document changes here.
  Store::Flush(true);
  Store::Abandon();
  std::filesystem::remove(folder + "/test.save");
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "1");
  EXPECT_FALSE(Store::TakeNotice()) << "nothing is missing";
}

TEST_F(StoreTest, WhatIsOnlyTriedNeverReachesTheFile) {
  Store::Write("A", "1");
  Store::BeginTrial();
  Store::Write("A", "2");
  Store::Flush(true);
  Store::Abandon();  // killed in the middle of it
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "1");

  Store::BeginTrial();
  Store::Remove("A");
  Store::EndTrial();
  EXPECT_EQ(Store::Read("A"), "1");
  // B is still unsaved when the trial begins. Close within the trial must save this 3, neither
  // dropping it nor saving the 4.
  Store::Write("B", "3");
  Store::BeginTrial();
  Store::Write("B", "4");
  Store::Close();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("B"), "3");
}

TEST_F(StoreTest, ADocumentThatMakesNoSenseIsKeptAsideAndTheOlderOneGoesOn) {
  EXPECT_FALSE(Store::ReplaceDamaged("Absent"));
  EXPECT_FALSE(Store::TakeNotice());
  Store::Write("Pets", "[1]");
  Store::Flush(true);
  Store::Write("Pets", "{broken");
  EXPECT_EQ(Store::ReplaceDamaged("Pets"), "[1]");
  EXPECT_EQ(Store::Read("Pets"), "[1]");
  EXPECT_TRUE(Store::TakeNotice());

  // The newest damaged text becomes damaged-1 and pushes the others down, but one already kept
  // only moves up. After {3 the order is {3, {2, {worse, and {broken has dropped out; the second
  // {2 makes it {2, {3, {worse. Added blindly, it would push out {worse.
  for (const char* damaged : {"{broken", "{worse", "{2", "{3", "{2"}) {
    Store::Write("Pets", damaged);
    Store::ReplaceDamaged("Pets");
    EXPECT_EQ(Store::Read("Pets.damaged-1"), damaged);
  }
  EXPECT_EQ(Store::Read("Pets.damaged-2"), "{3");
  EXPECT_EQ(Store::Read("Pets.damaged-3"), "{worse") << "each once";
  EXPECT_FALSE(Store::Exists("Pets.damaged-4")) << "they would fill the device";
  EXPECT_FALSE(Store::TakeNotice()) << "the player is told once";
}

// Killed between its first write and the mark of that.
TEST_F(StoreTest, AnInterruptedFirstStartIsNoLoss) {
  const std::string mark = *ReadFile(folder + "/test.save.mark");
  Store::Write("A", "1");
  Store::Flush();
  Store::Abandon();
  WriteFile(folder + "/test.save.mark", mark);
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "1");
  EXPECT_FALSE(Store::TakeNotice());
}

// It would take the room that the file needs to take it up.
TEST_F(StoreTest, TheJournalStaysSmallInALongFirstVisit) {
  for (int i = 0; i < 500; ++i) {
    Store::SetInt("Count", i);
    ASSERT_TRUE(Store::Flush());
  }
  // With SQLite's default page of 4096 bytes, 500 commits of one page each would add about 2 MB,
  // and by default SQLite empties the journal only after 1000 pages. The store has to do so
  // sooner.
  EXPECT_LT(std::filesystem::file_size(folder + "/test.save-wal"), 300'000u);
}

TEST_F(StoreTest, AFullDiskLosesNothing) {
  Store::Write("Before", "1");
  ASSERT_TRUE(Store::Flush());
  rlimit old{};
  getrlimit(RLIMIT_FSIZE, &old);
  // Writing beyond the limit raises SIGXFSZ, which ends the process by default. Once it is
  // ignored, the write just fails with an error.
  auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
  rlimit tight{100000, old.rlim_max};
  setrlimit(RLIMIT_FSIZE, &tight);
  for (int i = 0; i < 100; ++i) {
    Store::Write("Small", std::to_string(i));
    EXPECT_TRUE(Store::Flush()) << "its journal may take no more room than there is";
  }

  Store::Write("Large", std::string(500000, 'x'));
  int errors = Log::ErrorCount();
  EXPECT_FALSE(Store::Flush());
  EXPECT_FALSE(Store::Flush());
  EXPECT_EQ(Log::ErrorCount(), errors + 1) << "one line, not one a frame";
  EXPECT_TRUE(Store::TakeNotice());
  EXPECT_FALSE(Store::TakeNotice());
  Store::Write("Before", "2");
  EXPECT_EQ(Store::Read("Before"), "2");

  setrlimit(RLIMIT_FSIZE, &old);
  std::signal(SIGXFSZ, oldHandler);
  // What could not be written stays pending, so one Flush now saves both Large and the later
  // Before.
  EXPECT_TRUE(Store::Flush());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("Large"), std::string(500000, 'x'));
  EXPECT_EQ(Store::Read("Before"), "2");
}

// No file can grow as long as that one takes the room.
class FullDisk {
public:
  // SQLite calls the replacements as plain functions without an object. The path is therefore
  // static, must be set before they are installed, and allows one FullDisk at a time.
  explicit FullDisk(std::string filledBy) {
    _filledBy = std::move(filledBy);
    Replace(reinterpret_cast<sqlite3_syscall_ptr>(&WriteAt), reinterpret_cast<sqlite3_syscall_ptr>(&Write));
  }
  ~FullDisk() { Replace(nullptr, nullptr); }

private:
  static void Replace(sqlite3_syscall_ptr writeAt, sqlite3_syscall_ptr write) {
    sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
    // Which of the three calls SQLite uses depends on its build, so all are replaced. Null
    // pointers put its own back.
    for (const char* call : {"pwrite", "pwrite64"}) files->xSetSystemCall(files, call, writeAt);
    files->xSetSystemCall(files, "write", write);
  }
  static ssize_t WriteAt(int file, const void* bytes, size_t size, off_t at) {
    struct stat about{};
    // Overwriting needs no room: in a file of 8192 bytes, 4096 bytes at 4096 pass, while at 8192
    // they grow it. A file whose size can't be read counts as growing.
    const bool grows = fstat(file, &about) != 0 || at + static_cast<off_t>(size) > about.st_size;
    if (!grows || !std::filesystem::exists(_filledBy)) return pwrite(file, bytes, size, at);
    errno = ENOSPC;
    return -1;
  }
  static ssize_t Write(int file, const void* bytes, size_t size) {
    // pwrite leaves the descriptor's position alone, so it is read here and moved by hand after a
    // successful write.
    const off_t at = lseek(file, 0, SEEK_CUR);
    const ssize_t written = WriteAt(file, bytes, size, at);
    if (written > 0) lseek(file, at + written, SEEK_SET);
    return written;
  }
  static inline std::string _filledBy;
};

TEST_F(StoreTest, OnADiskThatFilledUpBetweenTwoVisitsTheOlderCopyGivesWay) {
  Store::Write("A", "1");
  Store::Close();
  ASSERT_TRUE(Store::Open("test"));
  const FullDisk disk(folder + "/test.save.older");
  Store::Write("A", "2");
  EXPECT_TRUE(Store::Flush());
  EXPECT_FALSE(Store::TakeNotice());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "2");
}

TEST_F(StoreTest, ASecondProcessIsLockedOut) {
  Store::Close();
  Child first([](auto report) {
    report(Store::Open("test"));
    pause();
  });
  // Next blocks until the child holds the file, and Kill waits for the child's end, so neither
  // Open below races with it.
  ASSERT_EQ(first.Next(), 1);
  EXPECT_FALSE(Store::Open("test"));
  first.Kill();
  EXPECT_TRUE(Store::Open("test"));
}

TEST_F(StoreTest, WhoFindsAnotherGameInPlaceOfHisFilesWaitsForItsEnd) {
  Store::Close();
  Child other([&](auto report) {
    while (std::filesystem::exists(folder)) usleep(1000);
    report(Store::Open("test"));
    pause();
  });
  ASSERT_TRUE(Store::Open("test"));
  std::filesystem::remove_all(folder);
  ASSERT_EQ(other.Next(), 1);
  Store::Write("A", "2");
  // The files opened here are deleted and their path now belongs to the child. A stays pending
  // until the child has ended, and then goes to the file in place.
  EXPECT_FALSE(Store::Flush());
  other.Kill();
  EXPECT_TRUE(Store::Flush());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("A"), "2");
}

// Documents of many sizes, all of them new in every frame; each says which.
constexpr int Documents = 5;
std::string DocumentText(int frame, int document) {
  // The text follows from the two numbers alone, so the parent can work out what a killed child
  // wrote. Frame 1, document 2 gives (7919 + 209458) % 20000 + 10 = 17387 times the letter b.
  int length = 10 + (frame * 7919 + document * 104729) % 20000;
  return fmt::format("{} {}", frame,
                     std::string(static_cast<size_t>(length), static_cast<char>('a' + frame % 26)));
}

// tests/kill-while-saving runs it longer.
TEST_F(StoreTest, KilledAtAnyMomentEveryDocumentIsWhole) {
  const char* wanted = getenv("QUILLORA_KILLS");
  int kills = wanted ? atoi(wanted) : 12, frames = 0;
  Store::Close();
  for (int i = 0; i < kills; ++i) {
    Child saver([](auto report) {
      if (!Store::Open("test")) return;
      for (int frame = Store::GetInt("Frame") + 1;; ++frame) {
        // Frame is saved by the same Flush as the documents, so after a kill its number tells
        // which text each of them must have.
        Store::SetInt("Frame", frame);
        for (int document = 0; document < Documents; ++document) {
          Store::Write(std::to_string(document), DocumentText(frame, document));
        }
        if (!Store::Flush(frame % 4 == 0) || !report(frame)) return;  // now and then a pause
      }
    });
    int written = saver.Next();
    ASSERT_GE(written, 0);
    usleep(static_cast<useconds_t>(rand() % 30000));
    saver.Kill();
    // Numbers reported before the kill are still in the pipe; the last one is a frame whose Flush
    // had returned. The file may be ahead of it, if the kill came between Flush and report, but
    // never behind.
    for (int next = 0; (next = saver.Next()) >= 0;) written = next;

    ASSERT_TRUE(Store::Open("test"));
    int frame = Store::GetInt("Frame");
    ASSERT_GE(frame, written) << "a frame that had ended is lost";
    for (int document = 0; document < Documents; ++document) {
      ASSERT_EQ(Store::Read(std::to_string(document)), DocumentText(frame, document));
    }
    frames = frame;
    Store::Close();
  }
  EXPECT_FALSE(std::filesystem::exists(folder + "/test.save.damaged-1"));
  fmt::print("{} kills in {} frames of saving\n", kills, frames);
}

}  // namespace engine
