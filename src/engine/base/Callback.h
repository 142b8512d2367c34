#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

// Callbacks with an owner, and events that call many of them.

namespace engine {

// In place of an owner, for what belongs to nothing that could be destroyed before the call: a static
// function, a test's own variables.
struct AlwaysTag {};
inline constexpr AlwaysTag Always;

// Whose a callback is. Whoever hands one over says so, and it is skipped once that object has been destroyed.
// So nobody has to take a callback back when it goes.
//
//   ScaleTo(icon, 1.2f, 0.25f).OnComplete(this, [this] { Settle(); });
//   button->OnClick.Add(Always, [&clicks] { ++clicks; });
class CallbackOwner {
public:
  CallbackOwner(AlwaysTag) {}  // NOLINT: stands in for an object
  template <class T>
    requires(std::is_convertible_v<const T&, const Object*> && !std::is_null_pointer_v<T>)
  CallbackOwner(const T& object)  // NOLINT: a pointer or a Ref to it
      : _object(static_cast<const Object*>(object)), _isObject(true) {}

  bool IsGone() const { return _isObject && !_object; }
  const Ref<const Object>& Get() const { return _object; }  // none for Always

private:
  Ref<const Object> _object;
  bool _isObject = false;
};

template <class Signature>
class Callback;

// A function that is called later, on behalf of its owner.
template <class Result, class... Args>
class Callback<Result(Args...)> {
public:
  Callback() = default;
  Callback(std::nullptr_t) {}  // NOLINT: none is a callback
  Callback(CallbackOwner owner, std::function<Result(Args...)> call) : _owner(owner.Get()) {
    if (!owner.IsGone()) _call = std::move(call);
  }

  bool IsGone() const { return _owner.IsLost(); }
  explicit operator bool() const { return _call && !IsGone(); }
  // Without a function or an owner it does nothing and answers with an empty value.
  Result operator()(Args... args) const {
    if (*this) return _call(std::forward<Args>(args)...);
    return Result();
  }

private:
  Ref<const Object> _owner;
  std::function<Result(Args...)> _call;
};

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
