/*
 * Drives suspended coroutines from frame to frame. An awaiter calls Suspend, which notes the
 * innermost frame and, unless somebody else will call Resume, puts the run in one shared list.
 * RunDue and RunFrameEnds walk that list, take out each run that is due and resume it until its
 * next wait lists it again. Tasks that end resume their waiters directly instead. Coroutine frames
 * come from free lists by size.
 */
#include "engine/time/Coroutine.h"

#include <array>
#include <cstdlib>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "engine/base/ProcessState.h"
#include "engine/time/Routine.h"
#include "engine/time/Task.h"
#include "engine/time/Time.h"

namespace engine {

namespace {

// All that wait for the clock, the next frame or a condition, in the order in which they began to wait.
std::vector<std::shared_ptr<CoroutineRun>>& Waiting() {
  static auto& waiting = *new std::vector<std::shared_ptr<CoroutineRun>>;
  return waiting;
}

// Frame times add up with rounding errors, but a wait as long as 25 frames is over after 25 frames.
constexpr double Rounding = 1e-6;

ProcessState forgetWaiting([] {
  // Emptied before anything stops, because destroying a task's frame ends the task and resumes its
  // waiters, which may list themselves again. The last line of the block drops those.
  std::vector<std::shared_ptr<CoroutineRun>> old = std::move(Waiting());
  Waiting().clear();
  for (const std::shared_ptr<CoroutineRun>& run : old) {
    if (run) run->Stop();
  }
  Waiting().clear();
});

}  // namespace

CoroutineRun::~CoroutineRun() {
  Free();
}

void CoroutineRun::Start(std::coroutine_handle<> root) {
  _root = _leaf = root;
  Resume();
}

void CoroutineRun::Resume() {
  if (_done || _stopped || _executing) return;
  if (HasOwner && !Owner) return Stop();
  // The coroutine may drop the last other reference to its run, so this one keeps the run alive
  // until the flags are read.
  std::shared_ptr<CoroutineRun> self = shared_from_this();
  _executing = true;
  _leaf.resume();
  _executing = false;
  // A Stop from the coroutine's own code only sets the flag; its frames are freed here, once it
  // has suspended.
  if (_done || _stopped) Free();
}

void CoroutineRun::Stop() {
  if (_done || _stopped) return;
  std::shared_ptr<CoroutineRun> self = shared_from_this();
  _stopped = true;
  if (!_executing) Free();
}

void CoroutineRun::Free() {
  std::coroutine_handle<> root = _root;
  // Cleared before the destruction, so that code run by it can't free the frame twice.
  _root = _leaf = nullptr;
  if (root) root.destroy();
}

void CoroutineRun::Suspend(std::coroutine_handle<> frame, Wait wait) {
  _leaf = frame;
  _wait = std::move(wait);
  _suspendedIn = Time::Frame();
  if (_wait.What == Wait::For::GameTime) _due = Time::Now() + _wait.Duration;
  if (_wait.What == Wait::For::RealTime) _due = Time::RealNow() + _wait.Duration;
  if (_wait.What != Wait::For::Other && !_listed && !_stopped) {
    _listed = true;
    Waiting().push_back(shared_from_this());
  }
}

bool CoroutineRun::IsDue() const {
  // Even a wait of zero seconds lasts until the next frame. Frame ends don't come through here, so
  // they can be met in the frame that began the wait.
  if (_suspendedIn == Time::Frame()) return false;
  if (HasOwner && !Owner) return true;  // to be cancelled
  if (WaitWasCancelled()) return true;
  switch (_wait.What) {
    case Wait::For::Frame:
      return true;
    case Wait::For::GameTime:
      return Time::Now() >= _due - Rounding;
    case Wait::For::RealTime:
      return Time::RealNow() >= _due - Rounding;
    case Wait::For::Condition:
      try {
        return _wait.Condition();
      } catch (...) {
        LogEscaped("a wait's condition");
        // Counts as met, so a condition that throws is logged once and not in each frame.
        return true;
      }
    default:
      return false;
  }
}

void CoroutineRun::RunWaiting(bool frameEnd) {
  std::vector<std::shared_ptr<CoroutineRun>>& waiting = Waiting();
  bool left = false;
  // Those that begin to wait meanwhile stand behind and are not due before the next frame.
  for (size_t i = 0, count = waiting.size(); i < count && i < waiting.size(); ++i) {
    CoroutineRun* run = waiting[i].get();
    if (!run) continue;
    bool ended = run->_stopped || run->_done;
    bool due = !ended && (frameEnd ? run->_wait.What == Wait::For::FrameEnd : run->IsDue());
    if (!ended && !due) continue;
    // Leaves a null in the list, so the other entries keep their places while resumed coroutines
    // add new ones behind.
    std::shared_ptr<CoroutineRun> self = std::move(waiting[i]);
    left = true;
    run->_listed = false;
    if (due) run->Resume();
  }
  if (left) std::erase(waiting, nullptr);
}

void CoroutineRun::RunDue() {
  RunWaiting(false);
}
void CoroutineRun::RunFrameEnds() {
  RunWaiting(true);
}

Wait Delay(float seconds, CancellationSource::Token token) {
  double wholeMilliseconds = std::trunc(static_cast<double>(seconds * 1000.0f));
  return {Wait::For::GameTime, wholeMilliseconds / 1000, {}, std::move(token)};
}

// Frames ---------------------------------------------------------------------------------------------------

namespace {
constexpr size_t Step = 64, Sizes = 16;
struct Link {
  Link* next;
};
std::array<Link*, Sizes> freeFrames{};
size_t SizeClass(size_t size) {
  // 100 bytes give (100 + 63) / 64 = 2, a block of 128. From 961 bytes on the class is 16, and the
  // heap serves the frame directly.
  return (size + Step - 1) / Step;
}
}  // namespace

void* AllocateFrame(size_t size) {
  size_t index = SizeClass(size);
  if (index >= Sizes) return ::operator new(size);
  if (Link* frame = freeFrames[index]) {
    freeFrames[index] = frame->next;
    return frame;
  }
  return ::operator new(index * Step);
}

void FreeFrame(void* frame, size_t size) {
  size_t index = SizeClass(size);
  if (index >= Sizes) return ::operator delete(frame);
  freeFrames[index] = new (frame) Link{freeFrames[index]};
}

// Routines and tasks ---------------------------------------------------------------------------------------

void Routine::promise_type::unhandled_exception() {
  if (parent) {
    error = std::current_exception();
    return;
  }
  try {
    throw;
  } catch (const TaskCancelled&) {
    // It waited for something that will not come any more.
  } catch (...) {
    LogEscaped("routine");
  }
}

detail::TaskState::~TaskState() {
  if (!error || observed) return;
  try {
    std::rethrow_exception(error);
  } catch (...) {
    LogEscaped("task");
  }
}

void detail::TaskState::End(TaskStatus how) {
  // The first outcome stands: each promise's destructor reports a cancellation, also after
  // success.
  if (status != TaskStatus::Pending) return;
  status = how;
  std::vector<std::weak_ptr<CoroutineRun>> waiting = std::move(waiters);
  for (const std::weak_ptr<CoroutineRun>& waiter : waiting) {
    if (std::shared_ptr<CoroutineRun> run = waiter.lock()) run->Resume();
  }
}

void detail::TaskState::ThrowIfFailed() {
  observed = true;
  if (status == TaskStatus::Cancelled) throw TaskCancelled();
  if (error) std::rethrow_exception(error);
}

Task<> WhenAll(std::vector<Task<>> tasks) {
  // The first error ends it, whichever task it comes from.
  auto settled = [&tasks] {
    bool all = true;
    for (Task<>& task : tasks) {
      if (task.Status() == TaskStatus::Faulted || task.Status() == TaskStatus::Cancelled) return true;
      all = all && task.IsDone();
    }
    return all;
  };
  while (!settled()) co_await NextFrame();
  // Of several failed tasks the first in the list throws. Those still running are skipped, since
  // Result would throw for them.
  for (Task<>& task : tasks) {
    if (task.IsDone()) task.Result();
  }
}

Task<int> WhenAny(std::vector<Task<>> tasks) {
  while (true) {
    // The lowest index wins if several have ended, and a failed task counts too, without its error
    // being thrown.
    for (size_t i = 0; i < tasks.size(); ++i) {
      if (tasks[i].IsDone()) co_return static_cast<int>(i);
    }
    co_await NextFrame();
  }
}

}  // namespace engine
