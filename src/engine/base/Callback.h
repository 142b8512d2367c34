#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/base/Object.h"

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

}  // namespace engine
