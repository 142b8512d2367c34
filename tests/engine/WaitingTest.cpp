/*
 * Checks the two kinds of waiting code, routines that a component hosts and tasks that others can
 * await, by running frames of a tenth of a second. The coroutines write into a string as they pass
 * each point, so one comparison shows both what ran and in which order. Stopping, destruction,
 * cancellation and errors are each provoked in the middle of a wait.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/time/Task.h"

using namespace engine;

namespace {

class WaitingTest : public testing::Test {
protected:
  WaitingTest() { ResetProcessState(); }

  static void Frame() {
    Application::Advance(0.1);
    CoroutineRun::RunFrameEnds();
    World::RunDestruction();
  }
};

class Worker : public Component {
  COMPONENT(Worker)
public:
  std::string* Log = nullptr;
  Task<int> Work(float seconds) {
    co_await Delay(seconds);
    *Log += "done ";
    co_return 42;
  }
  Task<> WaitForText(std::string text) {
    co_await Until(this, [this, text] { return Log->find(text) != std::string::npos; });
    *Log += "never";
  }
};
DESCRIBE(Worker) {}

// Writes its mark when the coroutine's scope is left, be it at the end or because the coroutine
// was stopped while it waited.
struct Leaving {
  std::string& log;
  ~Leaving() { log += "x"; }
};

Routine Count(std::string& log, int frames) {
  Leaving leaving{log};
  for (int i = 0; i < frames; ++i) {
    log += std::to_string(i);
    co_await NextFrame();
  }
}

Routine Outer(std::string& log) {
  co_await Count(log, 2);
  log += "|";
  co_await Seconds(0.15);
  log += "end";
}

Routine Throws() {
  co_await NextFrame();
  throw std::runtime_error("inside");
}

Routine Catches(std::string& log) {
  try {
    co_await Throws();
  } catch (const std::exception& error) {
    log += error.what();
  }
}

}  // namespace

TEST_F(WaitingTest, RoutinesRunInPlaceAndLeaveTheirScopesWhenStopped) {
  auto* host = SceneObject::Create("Host")->AddComponent<Worker>();
  std::string log;
  RoutineHandle handle = host->StartRoutine(Outer(log));
  EXPECT_EQ(log, "0");
  // The start wrote "0". The first frame writes "1"; the second ends Count, hence "x", and lets
  // Outer go on to "|" and its wait. After the third only 0.1 of the 0.15 seconds have passed, so
  // "end" needs a fourth.
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(log, "01x|");
  Frame();
  EXPECT_EQ(log, "01x|end");
  EXPECT_FALSE(handle.IsRunning());

  log.clear();
  handle = host->StartRoutine(Count(log, 0));
  EXPECT_FALSE(handle.IsRunning()) << "it ended inside the starting call";

  log.clear();
  host->StartRoutine(Outer(log));
  // Switching the host off stops Outer together with the Count it awaits: the inner scope is left
  // at once, and no later frame adds anything.
  host->Owner()->SetActive(false);
  EXPECT_EQ(log, "0x");
  Frame();
  EXPECT_EQ(log, "0x");

  log.clear();
  host->Owner()->SetActive(true);
  host->StartRoutine(Catches(log));
  Frame();
  EXPECT_EQ(log, "inside");
}

TEST_F(WaitingTest, ARoutineMayStopItselfAndSwitchItsHostOff) {
  auto* host = SceneObject::Create("Host")->AddComponent<Worker>();
  std::string log;
  RoutineHandle handle;
  // The handle comes by reference because it is assigned only after StartRoutine has returned; the
  // body reads it a frame later.
  auto body = [](std::string& text, Worker* self, RoutineHandle& own) -> Routine {
    Leaving leaving{text};
    co_await NextFrame();
    // Stopping from inside doesn't cut the body short: it runs on to its next wait and is ended
    // there, which gives "still here " before the "x".
    own.Stop();
    self->Owner()->SetActive(false);
    text += "still here ";
    co_await NextFrame();
    text += "never";
  };
  handle = host->StartRoutine(body(log, host, handle));
  Frame();
  EXPECT_EQ(log, "still here x");
  Frame();
  EXPECT_EQ(log, "still here x");
}

namespace {

Task<> WaitFor(Task<int> work, std::string& log) {
  try {
    log += std::to_string(co_await work);
  } catch (const TaskCancelled&) {
    log += "cancelled";
  }
}

Task<int> AtOnce() {
  co_return 7;
}
Task<> Fails() {
  co_await NextFrame();
  throw std::runtime_error("nobody listens");
}

}  // namespace

TEST_F(WaitingTest, TasksSurviveDeactivationButNotTheirComponentsDeath) {
  std::string log;
  auto* worker = SceneObject::Create("Worker")->AddComponent<Worker>();
  worker->Log = &log;
  Task<> first = WaitFor(worker->Work(0.1f), log);
  worker->Owner()->SetActive(false);
  Frame();
  Frame();
  EXPECT_EQ(log, "done 42");
  EXPECT_EQ(first.Status(), TaskStatus::Succeeded);

  log.clear();
  // The worker goes in the first frame, before 0.15 seconds are over, so the awaiting task gets
  // TaskCancelled instead of a result and "done " is never written.
  Task<> second = WaitFor(worker->Work(0.15f), log);
  Destroy(worker->Owner());
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(log, "cancelled");

  EXPECT_EQ(AtOnce().Result(), 7);
  int before = Log::ErrorCount();
  // Nobody keeps or awaits this task, so its exception has to end up as one logged error.
  Fails();
  Frame();
  EXPECT_EQ(Log::ErrorCount(), before + 1);
}

TEST_F(WaitingTest, ConditionsAreNotAskedOnceTheirOwnerIsGone) {
  auto* worker = SceneObject::Create("Worker")->AddComponent<Worker>();
  std::string log;
  worker->Log = &log;
  worker->WaitForText("own");
  auto wait = [](Worker* whose, std::string& text) -> Task<> {
    Leaving leaving{text};
    // The text never grows that long, so only the owner's death can end the wait. The single "x"
    // shows that the scope was left without the lines after the wait.
    co_await Until(whose, [whose] { return whose->Log->size() > 99; });
    text += "never";
  };
  Task<> others = wait(worker, log);
  Frame();
  Destroy(worker->Owner());
  Frame();
  Frame();
  EXPECT_EQ(others.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(log, "x");

  Task<> late = wait(nullptr, log);  // gone before the wait began
  Frame();
  EXPECT_EQ(late.Status(), TaskStatus::Cancelled);
}

TEST_F(WaitingTest, WaitingForSeveralTasksEndsAtTheFirstError) {
  std::string log;
  auto wait = [](float seconds, std::string& text) -> Task<> {
    co_await Delay(seconds);
    text += "ran on ";
  };
  // Fails throws in the first frame while the delay of 0.35 seconds still runs. The whole is
  // faulted by then, but the other task isn't cancelled: five frames make 0.5 seconds, and it
  // writes its text.
  Task<> all = WhenAll({wait(0.35f, log), Fails()});
  Frame();
  Frame();
  EXPECT_EQ(all.Status(), TaskStatus::Faulted);
  EXPECT_THROW(all.Result(), std::runtime_error);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(log, "ran on ");

  CancellationSource source;
  auto cancellable = [](CancellationSource::Token token) -> Task<> { co_await Delay(100, token); };
  Task<> waiting = cancellable(source.GetToken());
  // Cancelling takes effect in the next frame, so the status is still pending right after the
  // call.
  source.Cancel();
  EXPECT_EQ(waiting.Status(), TaskStatus::Pending);
  Frame();
  EXPECT_EQ(waiting.Status(), TaskStatus::Cancelled);
}
