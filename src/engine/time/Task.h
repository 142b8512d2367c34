#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/time/Coroutine.h"

namespace engine {

enum class TaskStatus { Pending, Succeeded, Faulted, Cancelled };

namespace detail {

struct TaskState {
  ~TaskState();  // logs an error that nobody has awaited

  std::shared_ptr<CoroutineRun> run = std::make_shared<CoroutineRun>();
  TaskStatus status = TaskStatus::Pending;
  std::exception_ptr error;
  bool observed = false;
  std::vector<std::weak_ptr<CoroutineRun>> waiters;

  void End(TaskStatus how);
  void ThrowIfFailed();
};

template <class T>
struct TaskStateOf : TaskState {
  std::optional<T> result;
};
template <>
struct TaskStateOf<void> : TaskState {};

}  // namespace detail

// Work that runs over several frames and doesn't stop when objects are switched off. It begins inside the
// call and may end there. The caller needn't keep it. A task that is a component's method is cancelled once
// that component has been destroyed. An error is thrown to whoever awaits the task, or else logged.
template <class T = void>
class Task {
public:
  struct promise_type;

  TaskStatus Status() const { return _state->status; }
  bool IsDone() const { return Status() != TaskStatus::Pending; }
  // Throws the task's error if it has failed.
  T Result() const {
    if (!IsDone()) throw std::logic_error("the task is still running");
    _state->ThrowIfFailed();
    if constexpr (!std::is_void_v<T>) return *_state->result;
  }

  struct Awaiter {
    std::shared_ptr<detail::TaskStateOf<T>> state;
    CoroutineRun& run;
    bool await_ready() const noexcept { return state->status != TaskStatus::Pending; }
    void await_suspend(std::coroutine_handle<> frame) {
      state->observed = true;
      state->waiters.push_back(run.weak_from_this());
      run.Suspend(frame, {Wait::For::Other, 0, {}, {}});
    }
    T await_resume() const {
      state->ThrowIfFailed();
      if constexpr (!std::is_void_v<T>) return *state->result;
    }
  };
  Awaiter AwaitIn(CoroutineRun& run) const { return {_state, run}; }

private:
  explicit Task(std::shared_ptr<detail::TaskStateOf<T>> state) : _state(std::move(state)) {}
  std::shared_ptr<detail::TaskStateOf<T>> _state;
};

namespace detail {

// Runs the body inside the call that makes the task. The frame frees itself when its run does.
template <class T>
struct TaskPromise {
  std::shared_ptr<TaskStateOf<T>> state = std::make_shared<TaskStateOf<T>>();

  TaskPromise() = default;
  // Records which component a method's task belongs to.
  template <class Self, class... Args>
  explicit TaskPromise(Self& self, Args&&...) {
    if constexpr (std::is_base_of_v<Object, Self>) {
      state->run->HasOwner = true;
      state->run->Owner = Ref<Object>(const_cast<std::remove_const_t<Self>*>(&self));
    }
  }
  // For a task that was stopped on the way: whoever awaits it learns that it was cancelled.
  ~TaskPromise() { state->End(TaskStatus::Cancelled); }

  struct Begin {
    TaskPromise& promise;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> frame) {
      std::shared_ptr<CoroutineRun> run = promise.state->run;  // outlives the frame
      run->Start(frame);
    }
    void await_resume() const noexcept {}
  };
  Begin initial_suspend() noexcept { return {*this}; }
  std::suspend_always final_suspend() noexcept {
    state->run->Finish();
    return {};
  }
  void unhandled_exception() {
    try {
      throw;
    } catch (const TaskCancelled&) {
      state->End(TaskStatus::Cancelled);
    } catch (...) {
      state->error = std::current_exception();
      state->End(TaskStatus::Faulted);
    }
  }

  WaitAwaiter await_transform(Wait wait) { return {*state->run, std::move(wait)}; }
  template <class Awaitable>
    requires requires(Awaitable&& a, CoroutineRun& r) { std::forward<Awaitable>(a).AwaitIn(r); }
  auto await_transform(Awaitable&& awaitable) {
    return std::forward<Awaitable>(awaitable).AwaitIn(*state->run);
  }

  static void* operator new(std::size_t size) { return AllocateFrame(size); }
  static void operator delete(void* frame, std::size_t size) { FreeFrame(frame, size); }
};

}  // namespace detail

template <class T>
struct Task<T>::promise_type : detail::TaskPromise<T> {
  using detail::TaskPromise<T>::TaskPromise;
  Task get_return_object() { return Task(this->state); }
  template <class Value>
  void return_value(Value&& value) {
    this->state->result.emplace(std::forward<Value>(value));
    this->state->End(TaskStatus::Succeeded);
  }
};

template <>
struct Task<void>::promise_type : detail::TaskPromise<void> {
  using detail::TaskPromise<void>::TaskPromise;
  Task get_return_object() { return Task(state); }
  void return_void() { state->End(TaskStatus::Succeeded); }
};

// Ends when all have succeeded, or at the first error; the others run on then.
Task<> WhenAll(std::vector<Task<>> tasks);
// The index of the first task that has ended.
Task<int> WhenAny(std::vector<Task<>> tasks);

}  // namespace engine
