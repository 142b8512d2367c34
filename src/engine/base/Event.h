#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"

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
// the same event again or destroy its owner. An exception ends only the listener that threw it.
template <class... Args>
class Event {
public:
  Event() = default;
  // A copy starts with no listeners; they move along with what is moved.
  Event(const Event&) {}
  Event& operator=(const Event&) { return *this; }
  Event(Event&&) noexcept = default;
  Event& operator=(Event&&) noexcept = default;

  template <class Owner, class Class>
    requires std::is_convertible_v<Owner*, const Object*>
  ListenerToken Add(Owner* owner, void (Class::*method)(Args...)) {
    return Append(owner, Key(method), {owner, [owner, method](Args... args) { (owner->*method)(args...); }});
  }
  // For methods that don't care what happened, only that it did.
  template <class Owner, class Class>
    requires(std::is_convertible_v<Owner*, const Object*> && sizeof...(Args) > 0)
  ListenerToken Add(Owner* owner, void (Class::*method)()) {
    return Append(owner, Key(method), {owner, [owner, method](Args...) { (owner->*method)(); }});
  }
  ListenerToken Add(CallbackOwner owner, std::function<void(Args...)> listener) {
    return Append(nullptr, {}, {owner, std::move(listener)});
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
    MethodKey method;
    uint64_t token;
    Callback<void(Args...)> call;
  };
  using List = std::vector<Listener>;

  template <class Method>
  static MethodKey Key(Method method) {
    static_assert(sizeof(Method) <= sizeof(MethodKey));
    MethodKey key{};
    std::memcpy(key.data(), &method, sizeof method);
    return key;
  }
  ListenerToken Append(const void* owner, MethodKey key, Callback<void(Args...)> call) {
    ListenerToken token = NextListenerToken();
    List& list = Writable();
    // Where it would have to grow, those go first whose owners are gone.
    if (list.size() == list.capacity())
      std::erase_if(list, [](const Listener& l) { return l.call.IsGone(); });
    list.push_back({owner, key, token.id, std::move(call)});
    return token;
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
