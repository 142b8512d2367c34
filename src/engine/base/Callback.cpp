/*
 * Keeps an event's listeners in a shared list that is copied only if it changes while a raise
 * walks it. Append and RemoveLast change it through Writable, while Walk holds on to the list it
 * started with. What a listener throws is logged in Walk, so the next one still gets its call.
 */
#include "engine/base/Callback.h"

#include <exception>

#include "engine/base/Log.h"

namespace engine {

void Guarded(std::string_view place, const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    LogEscaped(place);
  }
}

ListenerToken EventBase::Append(const CallbackOwner& owner, void (*call)(), void* target,
                                const AnyMethod& method) {
  static uint64_t lastToken = 0;
  List& list = Writable();
  // Where it would have to grow, those go first whose owners are gone.
  if (list.size() == list.capacity()) {
    std::erase_if(list, [](const Listener& l) { return l.Owner.IsLost(); });
  }
  // A gone owner leaves Call null: Walk skips the entry, yet the caller gets a token. Counting
  // starts at 1, as 0 means no listener.
  list.push_back({owner.Get(), owner.IsGone() ? nullptr : call, target, method, nullptr, ++lastToken});
  return {lastToken};
}

ListenerToken EventBase::Append(const CallbackOwner& owner, void (*call)(),
                                std::unique_ptr<AnyFunction> function) {
  ListenerToken token = Append(owner, call, nullptr, {});
  // The call above has just put the new entry last, so back() is that one.
  _listeners->back().Function = std::move(function);
  return token;
}

void EventBase::Remove(ListenerToken token) {
  RemoveLast([&](const Listener& l) { return l.Token == token.id; });
}

void EventBase::Remove(const void* target, const AnyMethod& method) {
  RemoveLast([&](const Listener& l) { return l.Target == target && l.Method == method; });
}

template <class Match>
void EventBase::RemoveLast(Match match) {
  if (!_listeners) return;
  for (size_t i = _listeners->size(); i-- > 0;) {
    if (!match((*_listeners)[i])) continue;
    // Called only after a match, so a vain search copies nothing. A copy keeps the order, so `i`
    // still fits.
    List& list = Writable();
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
    return;
  }
}

// The list itself, or a fresh copy while a raise walks the old one.
EventBase::List& EventBase::Writable() {
  if (!_listeners) {
    _listeners = std::make_shared<List>();
  } else if (_listeners.use_count() > 1) {
    _listeners = std::make_shared<List>(*_listeners);
  }
  return *_listeners;
}

void EventBase::Walk(void (*visit)(const void*, const Listener&), const void* context) const {
  // This second reference makes Writable copy, and keeps the list alive if a listener destroys the
  // event.
  const std::shared_ptr<const List> snapshot = _listeners;
  for (const Listener& listener : *snapshot) {
    // Checked at each one's turn, since an earlier listener may have destroyed this owner.
    if (!listener.Call || listener.Owner.IsLost()) continue;
    try {
      visit(context, listener);
    } catch (...) {
      LogEscaped("event listener");
    }
  }
}

}  // namespace engine
