/*
 * Switches a component on and off and keeps the routines it has started. StartRoutine records each
 * run in _routines, and CallLater builds on it but keeps handles of its own, so ForgetLaterCalls
 * can drop delayed calls without stopping other routines.
 */
#include "engine/scene/Component.h"

#include "engine/inner/Lifecycle.h"
#include "engine/scene/SceneObject.h"

namespace engine {

const std::string& Component::Name() const {
  return _owner->Name();
}

std::string Component::Path() const {
  return _owner ? _owner->Path() : std::string();
}

void Component::SetEnabled(bool enabled) {
  if (_enabled == enabled) return;
  _enabled = enabled;
  Lifecycle::RefreshRunning(this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  auto run = std::make_shared<CoroutineRun>();
  std::erase_if(_routines, [](auto& old) { return !old->IsRunning(); });
  // Listed before it starts: the routine runs up to its first wait inside Start and may call
  // StopAllRoutines itself.
  _routines.push_back(run);
  run->Start(std::move(routine).Begin(*run));
  return RoutineHandle(run);
}

void Component::StopRoutine(RoutineHandle& routine) {
  routine.Stop();
}

void Component::StopAllRoutines() {
  // A scope exit may start another one; it is stopped as well.
  while (!_routines.empty()) {
    // Stopped from a local list, since a routine started meanwhile is pushed into _routines and
    // could invalidate the loop.
    std::vector<std::shared_ptr<CoroutineRun>> running = std::move(_routines);
    _routines.clear();
    for (const std::shared_ptr<CoroutineRun>& run : running) run->Stop();
  }
}

namespace {
// Both parameters are by value, so the coroutine keeps them across the wait.
Routine Later(float seconds, std::function<void()> action) {
  co_await Seconds(seconds);
  action();
}
}  // namespace

void Component::CallLater(float seconds, std::function<void()> action) {
  std::erase_if(_laterCalls, [](RoutineHandle& call) { return !call.IsRunning(); });
  _laterCalls.push_back(StartRoutine(Later(seconds, std::move(action))));
}

void Component::ForgetLaterCalls() {
  for (RoutineHandle& call : _laterCalls) call.Stop();
  _laterCalls.clear();
}

const Type& DescribeType(Component*) {
  static const Type& type = detail::KeepType("engine.Component", Kind::Record, sizeof(Component));
  return type;
}

}  // namespace engine
