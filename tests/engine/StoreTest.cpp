#include "engine/data/Store.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"

namespace engine {

class StoreTest : public testing::Test {
protected:
  void SetUp() override {
    folder = testing::TempDir() + "store-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    Store::SetFolder(folder);
    ASSERT_TRUE(Store::Open("test"));
  }
  void TearDown() override {
    Store::Close();
    Store::SetFolder({});
    std::filesystem::remove_all(folder);
  }
  std::string folder;
};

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

TEST_F(StoreTest, UnreadableDocumentsAreKeptOnce) {
  Store::KeepAside("Absent");
  Store::Write("Pets", "{broken");
  Store::KeepAside("Pets");
  Store::KeepAside("Pets");
  Store::Write("Pets", "{worse");
  Store::KeepAside("Pets");
  EXPECT_EQ(Store::Read("Pets.damaged-1"), "{broken");
  EXPECT_EQ(Store::Read("Pets.damaged-2"), "{worse");
  EXPECT_FALSE(Store::Exists("Pets.damaged-3"));
}

TEST_F(StoreTest, ADamagedFileIsKeptAsideAndTheGameStarts) {
  for (int i = 0; i < 50; ++i) Store::Write("Key" + std::to_string(i), std::string(5000, 'a'));
  Store::Close();
  std::string file = folder + "/test.save", whole = *ReadFile(file), holed = whole;
  holed.replace(4096, 8192, std::string(8192, '\xA5'));
  auto changed = [&](size_t at, std::string_view text) {
    return std::string(whole).replace(at, text.size(), text);
  };
  std::vector<std::string> files{
      "no database at all, only text",
      holed,
      whole.substr(0, 20000),
      changed(18, "\xEB"),                             // says that it may only be read
      changed(whole.find("key TEXT PRIMARY"), "kay"),  // its table has no such column any more
      changed(whole.find("Key1"), "Zoo1"),             // rows out of order: some could no longer be found
  };

  int kept = 0;
  for (const std::string& damaged : files) {
    WriteFile(file, damaged);
    int errors = Log::ErrorCount();
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
    EXPECT_FALSE(Store::Exists("Key1"));
    Store::Write("New", "1");
    Store::Close();
    EXPECT_EQ(ReadFile(file + ".damaged-" + std::to_string(++kept)), damaged);
    ASSERT_TRUE(Store::Open("test"));
    EXPECT_EQ(Store::Read("New"), "1");
    Store::Close();
  }
}

TEST_F(StoreTest, AFullDiskLosesNothing) {
  Store::Write("Before", "1");
  ASSERT_TRUE(Store::Flush());
  rlimit old{};
  getrlimit(RLIMIT_FSIZE, &old);
  auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
  rlimit tight{100000, old.rlim_max};
  setrlimit(RLIMIT_FSIZE, &tight);

  Store::Write("Large", std::string(500000, 'x'));
  int errors = Log::ErrorCount();
  EXPECT_FALSE(Store::Flush());
  EXPECT_FALSE(Store::Flush());
  EXPECT_EQ(Log::ErrorCount(), errors + 1) << "one line, not one a frame";
  Store::Write("Before", "2");
  EXPECT_EQ(Store::Read("Before"), "2");

  setrlimit(RLIMIT_FSIZE, &old);
  std::signal(SIGXFSZ, oldHandler);
  EXPECT_TRUE(Store::Flush());
  Store::Abandon();
  ASSERT_TRUE(Store::Open("test"));
  EXPECT_EQ(Store::Read("Large"), std::string(500000, 'x'));
  EXPECT_EQ(Store::Read("Before"), "2");
}

// Another process that uses the same file. Fork it while the store is closed here.
class Child {
public:
  template <class Action>
  explicit Child(Action action) {
    int ends[2];
    if (pipe(ends) != 0) return;
    _process = fork();
    if (_process == 0) {
      action([&](int number) { return write(ends[1], &number, sizeof number) == sizeof number; });
      _exit(0);
    }
    close(ends[1]);
    _reports = ends[0];
  }
  ~Child() {
    Kill();
    close(_reports);
  }
  void Kill() {
    if (_process <= 0) return;
    kill(_process, SIGKILL);
    waitpid(_process, nullptr, 0);
    _process = -1;
  }
  // The next number that it reported; -1 once it has ended.
  int Next() const {
    int number = 0;
    return read(_reports, &number, sizeof number) == sizeof number ? number : -1;
  }

private:
  pid_t _process = -1;
  int _reports = -1;
};

TEST_F(StoreTest, ASecondProcessIsLockedOut) {
  Store::Close();
  Child first([](auto report) {
    report(Store::Open("test"));
    pause();
  });
  ASSERT_EQ(first.Next(), 1);
  EXPECT_FALSE(Store::Open("test"));
  first.Kill();
  EXPECT_TRUE(Store::Open("test"));
}

// Documents of many sizes, all of them new in every frame; each says which.
constexpr int Documents = 5;
std::string DocumentText(int frame, int document) {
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
        Store::SetInt("Frame", frame);
        for (int document = 0; document < Documents; ++document) {
          Store::Write(std::to_string(document), DocumentText(frame, document));
        }
        if (!Store::Flush() || !report(frame)) return;
      }
    });
    int written = saver.Next();
    ASSERT_GE(written, 0);
    usleep(static_cast<useconds_t>(rand() % 30000));
    saver.Kill();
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
