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

// Stands in place of an owner where the callback needs nothing that could be destroyed before the call: a
// static function, a test's own variables.
struct AlwaysTag {};
inline constexpr AlwaysTag Always;

// Says whose a callback is. It is skipped once that object has been destroyed, so nobody has to remove a
// callback in a destructor.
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

// Calls `action`. An exception that it throws is logged under `place` and goes no further.
void Guarded(std::string_view place, const std::function<void()>& action);
void LogEscaped(std::string_view place);  // logs the current exception; only inside a catch block

// Names one added listener.
struct ListenerToken {
  uint64_t id = 0;
  explicit operator bool() const { return id != 0; }
};

// What all events have in common, whatever their arguments.
class EventBase {
public:
  EventBase() = default;
  // A copy starts without listeners; a moved event takes its listeners along.
  EventBase(const EventBase&) {}
  EventBase& operator=(const EventBase&) { return *this; }
  EventBase(EventBase&&) noexcept = default;
  EventBase& operator=(EventBase&&) noexcept = default;

  void Remove(ListenerToken token);
  void RemoveAll() { _listeners.reset(); }
  bool IsEmpty() const { return !_listeners || _listeners->empty(); }
  int Count() const { return _listeners ? static_cast<int>(_listeners->size()) : 0; }

protected:
  // The bytes of a pointer to a listener's method, so that it can be compared and called later.
  using AnyMethod = std::array<char, 2 * sizeof(void*)>;
  struct AnyFunction {
    virtual ~AnyFunction() = default;
  };
  struct Listener {
    Ref<const Object> Owner;  // none for Always
    // Is a void(const Listener&, Args...) and is cast back to that before the call. None if the owner was
    // gone already when it was added.
    void (*Call)() = nullptr;
    void* Target = nullptr;
    AnyMethod Method{};
    std::shared_ptr<AnyFunction> Function;
    uint64_t Token = 0;
  };

  template <class Method>
  static AnyMethod Key(Method method) {
    static_assert(sizeof(Method) <= sizeof(AnyMethod));
    AnyMethod key{};
    std::memcpy(key.data(), &method, sizeof method);
    return key;
  }
  ListenerToken Append(const CallbackOwner& owner, void (*call)(), void* target, const AnyMethod& method);
  ListenerToken Append(const CallbackOwner& owner, void (*call)(), std::unique_ptr<AnyFunction> function);
  void Remove(const void* target, const AnyMethod& method);
  void Walk(void (*visit)(const void* context, const Listener& listener), const void* context) const;

private:
  using List = std::vector<Listener>;
  List& Writable();
  template <class Match>
  void RemoveLast(Match match);

  std::shared_ptr<List> _listeners;
};

// A list of listeners, called in the order of adding.
//
// Raising walks the list as it was at that moment: listeners may add and remove others or themselves, raise
// the same event again or destroy its owner. An exception ends only the listener that threw it.
template <class... Args>
class Event : public EventBase {
public:
  using EventBase::Remove;

  template <class Owner, class Class>
    requires std::is_convertible_v<Owner*, const Object*>
  ListenerToken Add(Owner* owner, void (Class::*method)(Args...)) {
    return Append(owner, Generic(&CallMethod<Class, Args...>), static_cast<Class*>(owner), Key(method));
  }
  // For methods without parameters: they are called whatever the event tells.
  template <class Owner, class Class>
    requires(std::is_convertible_v<Owner*, const Object*> && sizeof...(Args) > 0)
  ListenerToken Add(Owner* owner, void (Class::*method)()) {
    return Append(owner, Generic(&CallMethod<Class>), static_cast<Class*>(owner), Key(method));
  }
  ListenerToken Add(CallbackOwner owner, std::function<void(Args...)> listener) {
    return Append(owner, Generic(&CallFunction), std::make_unique<Function>(std::move(listener)));
  }

  // Removes the newest listener that was added with the same object and method; without one nothing happens.
  template <class Owner, class Class, class... Any>
  void Remove(Owner* owner, void (Class::*method)(Any...)) {
    EventBase::Remove(static_cast<Class*>(owner), Key(method));
  }

  void Raise(Args... args) const {
    if (IsEmpty()) return;
    auto call = [&](const Listener& listener) { reinterpret_cast<Caller>(listener.Call)(listener, args...); };
    Walk([](const void* context, const Listener& l) { (*static_cast<const decltype(call)*>(context))(l); },
         &call);
  }
  void operator()(Args... args) const { Raise(args...); }

private:
  using Caller = void (*)(const Listener&, Args...);
  struct Function final : AnyFunction {
    explicit Function(std::function<void(Args...)> call) : Call(std::move(call)) {}
    std::function<void(Args...)> Call;
  };

  static auto Generic(Caller caller) { return reinterpret_cast<void (*)()>(caller); }
  template <class Class, class... Taken>
  static void CallMethod(const Listener& listener, Args... args) {
    void (Class::*method)(Taken...);
    std::memcpy(&method, listener.Method.data(), sizeof method);
    auto* target = static_cast<Class*>(listener.Target);
    if constexpr (sizeof...(Taken) == 0) {
      (target->*method)();
    } else {
      (target->*method)(std::forward<Args>(args)...);
    }
  }
  static void CallFunction(const Listener& listener, Args... args) {
    const auto& call = static_cast<const Function&>(*listener.Function).Call;
    if (call) call(std::forward<Args>(args)...);
  }
};

}  // namespace engine
