#pragma once

#include "engine/scene/SceneEvent.h"

namespace Orvo::UI {

// An event of the scene that also says what happened. Listeners named in the scene only hear that it did;
// they come first.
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
    SceneEvent::Raise();
    _listeners.Raise(args...);
  }
  void operator()(Args... args) const { Raise(args...); }

private:
  engine::Event<Args...> _listeners;
};

}  // namespace Orvo::UI
