#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

#include "engine/time/Coroutine.h"

namespace engine {

// A function that runs over several frames on behalf of a component:
//
//   Routine Popup::Blink() {
//     for (int i = 0; i < 3; ++i) { Toggle(); co_await Seconds(0.2f); }
//   }
//   _blink = StartRoutine(Blink());
//
// It runs at once up to its first wait, and stops when its component is disabled or destroyed, or by handle.
// Its local variables are destroyed then. `co_await` of another routine runs that one in place.
class Routine {
public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (_frame) _frame.destroy();
  }

  // For the component that starts it.
  std::coroutine_handle<> Begin(CoroutineRun& run) &&;

private:
  explicit Routine(Handle frame) : _frame(frame) {}
  Handle _frame;
};

struct Routine::promise_type {
  CoroutineRun* run = nullptr;
  std::coroutine_handle<> parent;  // the routine that waits for this one
  std::exception_ptr error;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle frame) noexcept {
      promise_type& self = frame.promise();
      if (self.parent) return self.parent;
      self.run->Finish();
      return std::noop_coroutine();
    }
    void await_resume() const noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  WaitAwaiter await_transform(Wait wait) { return {*run, std::move(wait)}; }
  struct Nested {
    Handle child;
    CoroutineRun* run;
    bool await_ready() const noexcept { return !child; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<> parent) const {
      child.promise().run = run;
      child.promise().parent = parent;
      return child;
    }
    void await_resume() const {
      if (child && child.promise().error) std::rethrow_exception(child.promise().error);
    }
  };
  Nested await_transform(const Routine& child) { return {child._frame, run}; }
  template <class Awaitable>
    requires requires(Awaitable&& a, CoroutineRun& r) { std::forward<Awaitable>(a).AwaitIn(r); }
  auto await_transform(Awaitable&& awaitable) {
    return std::forward<Awaitable>(awaitable).AwaitIn(*run);
  }

  static void* operator new(std::size_t size) { return AllocateFrame(size); }
  static void operator delete(void* frame, std::size_t size) { FreeFrame(frame, size); }
};

inline std::coroutine_handle<> Routine::Begin(CoroutineRun& run) && {
  _frame.promise().run = &run;
  return std::exchange(_frame, nullptr);
}

// Stops a routine. An empty handle, or one whose routine has ended, isn't running.
class RoutineHandle {
public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<CoroutineRun> run) : _run(std::move(run)) {}

  bool IsRunning() const { return _run && _run->IsRunning(); }
  explicit operator bool() const { return IsRunning(); }
  void Stop() {
    if (_run) _run->Stop();
    _run.reset();
  }

private:
  std::shared_ptr<CoroutineRun> _run;
};

}  // namespace engine
