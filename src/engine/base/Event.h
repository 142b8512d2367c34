#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// Calls `action`; what it lets escape is logged under `place` and goes no further.
void Guarded(std::string_view place, const std::function<void()>& action);
void LogEscaped(std::string_view place);  // inside a catch block

// Names one added listener.
struct ListenerToken {
  uint64_t id = 0;
  explicit operator bool() const { return id != 0; }
};
ListenerToken NextListenerToken();

// A list of listeners, called in the order of adding.
//
// Raising walks the list as it was at that moment: listeners may add and remove others or themselves, raise
// the same event again or destroy its owner. A listener whose object has been destroyed is skipped. An
// exception ends only the listener that threw it.
template <class... Args>
class Event {
public:
  Event() = default;
  // A copied owner starts with no listeners.
  Event(const Event&) {}
  Event& operator=(const Event&) { return *this; }

  template <class Owner, class Class>
  ListenerToken Add(Owner* owner, void (Class::*method)(Args...)) {
    return Append(owner, Key(method), [owner, method](Args... args) { (owner->*method)(args...); });
  }
  // For methods that don't care what happened, only that it did.
  template <class Owner, class Class>
    requires(sizeof...(Args) > 0)
  ListenerToken Add(Owner* owner, void (Class::*method)()) {
    return Append(owner, Key(method), [owner, method](Args...) { (owner->*method)(); });
  }
  ListenerToken Add(std::function<void(Args...)> listener) {
    return Append(nullptr, {}, std::move(listener));
  }
  // Skipped once `owner` has been destroyed.
  ListenerToken Add(Object* owner, std::function<void(Args...)> listener) {
    return Append(owner, {}, std::move(listener));
  }

  // Removes the newest listener that was added with the same object and method; without one nothing happens.
  template <class Owner, class Class, class... Any>
  void Remove(Owner* owner, void (Class::*method)(Any...)) {
    MethodKey key = Key(method);
    RemoveLast([&](const Listener& l) { return l.owner == owner && l.method == key; });
  }
  void Remove(ListenerToken token) {
    RemoveLast([&](const Listener& l) { return l.token == token.id; });
  }
  void RemoveAll() { _listeners.reset(); }

  bool IsEmpty() const { return !_listeners || _listeners->empty(); }
  int Count() const { return _listeners ? static_cast<int>(_listeners->size()) : 0; }

  void Raise(Args... args) const {
    if (!_listeners) return;
    std::shared_ptr<const List> snapshot = _listeners;
    for (const Listener& listener : *snapshot) {
      if (listener.life.IsLost()) continue;
      try {
        listener.call(args...);
      } catch (...) {
        LogEscaped("event listener");
      }
    }
  }
  void operator()(Args... args) const { Raise(args...); }

private:
  using MethodKey = std::array<char, 2 * sizeof(void*)>;
  struct Listener {
    const void* owner;
    Ref<Object> life;
    MethodKey method;
    uint64_t token;
    std::function<void(Args...)> call;
  };
  using List = std::vector<Listener>;

  template <class Method>
  static MethodKey Key(Method method) {
    static_assert(sizeof(Method) <= sizeof(MethodKey));
    MethodKey key{};
    std::memcpy(key.data(), &method, sizeof method);
    return key;
  }
  template <class Owner>
  ListenerToken Append(Owner* owner, MethodKey key, std::function<void(Args...)> call) {
    Ref<Object> life;
    if constexpr (std::is_convertible_v<Owner*, Object*>) life = Ref<Object>(owner);
    ListenerToken token = NextListenerToken();
    Writable().push_back({owner, life, key, token.id, std::move(call)});
    return token;
  }
  ListenerToken Append(std::nullptr_t, MethodKey key, std::function<void(Args...)> call) {
    return Append(static_cast<Object*>(nullptr), key, std::move(call));
  }
  template <class Match>
  void RemoveLast(Match match) {
    if (!_listeners) return;
    for (size_t i = _listeners->size(); i-- > 0;) {
      if (!match((*_listeners)[i])) continue;
      List& list = Writable();
      list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
      return;
    }
  }
  // The list itself, or a fresh copy while a raise walks the old one.
  List& Writable() {
    if (!_listeners) {
      _listeners = std::make_shared<List>();
    } else if (_listeners.use_count() > 1) {
      _listeners = std::make_shared<List>(*_listeners);
    }
    return *_listeners;
  }

  std::shared_ptr<List> _listeners;
};

}  // namespace engine
