#pragma once

#include <coroutine>
#include <memory>
#include <string_view>

#include "engine/base/Object.h"
#include "engine/time/Wait.h"

namespace engine {

// One running coroutine, together with those that it awaits. Routine and Task are both built on it.
//
// A coroutine frame is never freed while it executes: if its own code stops it, it goes on to its next wait.
class CoroutineRun : public std::enable_shared_from_this<CoroutineRun> {
public:
  ~CoroutineRun();

  // Runs the coroutine to its first wait.
  void Start(std::coroutine_handle<> root);
  void Resume();
  void Stop();
  bool IsRunning() const { return !_done && !_stopped; }

  // For awaiters: what `frame` waits for. Wait kind `Other` means that somebody will call Resume.
  void Suspend(std::coroutine_handle<> frame, Wait wait);
  void Finish() { _done = true; }
  bool WaitWasCancelled() const { return (_wait.Token && *_wait.Token) || _wait.Condition.IsGone(); }

  bool HasOwner = false;  // a task of a component that has been destroyed is cancelled
  Ref<Object> Owner;

  // For the application.
  static void RunDue();
  static void RunFrameEnds();

private:
  void Free();
  bool IsDue() const;
  static void RunWaiting(bool frameEnd);

  std::coroutine_handle<> _root, _leaf;
  Wait _wait;
  double _due = 0;
  int64_t _suspendedIn = 0;
  bool _executing = false, _stopped = false, _done = false, _listed = false;
};

// Makes `co_await Seconds(1)` and the like work inside a promise.
struct WaitAwaiter {
  CoroutineRun& run;
  Wait wait;
  bool await_ready() const noexcept { return false; }
  void await_suspend(std::coroutine_handle<> frame) { run.Suspend(frame, std::move(wait)); }
  void await_resume() const {
    if (run.WaitWasCancelled()) throw TaskCancelled();
  }
};

// Frames of short-lived coroutines come from a free list.
void* AllocateFrame(std::size_t size);
void FreeFrame(void* frame, std::size_t size);

}  // namespace engine
