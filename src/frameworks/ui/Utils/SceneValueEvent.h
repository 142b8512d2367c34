#pragma once

#include "engine/scene/SceneEvent.h"

namespace Orvo::UI {

// An event of the scene that also says what happened. Methods named in the scene come first; one with a
// parameter is told what has its type.
template <class... Args>
class SceneValueEvent : public engine::SceneEvent {
public:
  template <class... Listener>
  engine::ListenerToken Add(Listener&&... listener) {
    return _listeners.Add(std::forward<Listener>(listener)...);
  }
  template <class... Listener>
  void Remove(Listener&&... listener) {
    _listeners.Remove(std::forward<Listener>(listener)...);
  }
  void RemoveAll() { _listeners.RemoveAll(); }
  void Raise(Args... args) const {
    const engine::Argument::Told told[] = {{&typeid(Args), &args}...};
    AnswerWith(told);
    _listeners.Raise(args...);
  }
  void operator()(Args... args) const { Raise(args...); }

private:
  engine::Event<Args...> _listeners;
};

}  // namespace Orvo::UI
