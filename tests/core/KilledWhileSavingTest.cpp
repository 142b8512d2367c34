#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>

#include "CoreTest.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"
#include "frameworks/core/LocalPlayerData/PlayerInventory.h"

namespace Orvo {

// Another process saves three documents in every frame and is killed at any moment. Whatever a finished frame
// has saved must be there afterwards. tests/kill-while-saving runs it 200 times, the usual run a few.
class KilledWhileSavingTest : public CoreTest {
protected:
  void SetUp() override {
    CoreTest::SetUp();
    engine::Store::Close();  // the other process opens it
  }

  // Never returns. Tells the number of every frame that has ended.
  [[noreturn]] static void PlayAndSave(int tellFrame) {
    engine::Store::Open("quillora");
    LocalPlayerData::Init();
    PlayerInventory<std::string> bag("Inventory");
    bag.Load();
    for (int frame = LocalPlayerData::Statistics->GetStatistic("Frames") + 1;; ++frame) {
      LocalPlayerData::Currencies->UpdateCurrency({"Gold", frame / 2.0});
      bag.Add("Ore " + std::to_string(frame % 500), 1, "", std::string(100, 'x'));
      LocalPlayerData::Statistics->UpdateStatistic({"Frames", frame});
      RunFrame();
      if (write(tellFrame, &frame, sizeof frame) != sizeof frame) _exit(1);
    }
  }
};

TEST_F(KilledWhileSavingTest, KeepsEveryFinishedFrame) {
  const char* wanted = std::getenv("QUILLORA_KILLS");
  int kills = wanted ? std::atoi(wanted) : 10;
  std::mt19937 random(std::random_device{}());
  int lastFrame = 0;
  for (int i = 0; i < kills; ++i) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    pid_t player = fork();
    if (player == 0) PlayAndSave(ends[1]);
    close(ends[1]);
    // Not before the first frame of this run, or nothing would be tried.
    ASSERT_EQ(read(ends[0], &lastFrame, sizeof lastFrame), static_cast<ssize_t>(sizeof lastFrame));
    usleep(std::uniform_int_distribution<useconds_t>(0, 30000)(random));
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
    while (read(ends[0], &lastFrame, sizeof lastFrame) > 0) continue;
    close(ends[0]);

    ASSERT_TRUE(engine::Store::Open("quillora"));
    LocalPlayerData::Init();
    PlayerInventory<std::string> bag("Inventory");
    bag.Load();
    int frame = LocalPlayerData::Statistics->GetStatistic("Frames");
    ASSERT_GE(frame, lastFrame);
    ASSERT_LE(frame, lastFrame + 1);
    ASSERT_EQ(LocalPlayerData::Currencies->GetCurrency("Gold"), frame / 2.0);  // all of a frame or none
    ASSERT_EQ(bag.GetTotal(), frame);
    ASSERT_THAT(log, testing::IsEmpty());
    engine::ResetProcessState();
    engine::Store::Close();
  }
}

}  // namespace Orvo
