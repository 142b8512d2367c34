#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/data/Assets.h"
#include "engine/data/Store.h"

namespace engine {

class StoreTest : public testing::Test {
protected:
  void SetUp() override {
    folder = testing::TempDir() + "store-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    Assets::SetDataFolder(folder);
    setenv("QUILLORA_CACHE", (folder + "/cache").c_str(), 1);  // a full disk empties it
    ASSERT_TRUE(Store::Open("test"));
  }
  void TearDown() override {
    Store::Close();
    Assets::SetDataFolder({});
    unsetenv("QUILLORA_CACHE");
    std::filesystem::remove_all(folder);
  }
  std::string folder;
};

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

}  // namespace engine
