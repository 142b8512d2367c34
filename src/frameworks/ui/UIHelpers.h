#pragma once

#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/ui/RectTransform.h"

// Small helpers for screens.

namespace Orvo::UI {

// For elements that are shown and hidden by tasks, where a newer task ends the older ones:
//
//   Task<> Cover::Show() {
//     _newest.Begin();
//     if (!co_await _newest.Wait(delay)) co_return;  // somebody wished for something else meanwhile
//     ...
class NewestWish {
public:
  // Ends all earlier waits.
  void Begin();
  void Cancel() { _source.Cancel(); }
  // In seconds of game time. False, in the next frame, once there is a newer wish.
  engine::Task<bool> Wait(float seconds) const;

private:
  engine::CancellationSource _source;
};

// An event of the scene that also says what happened. Methods named in the scene are called first; one with a
// parameter gets the value that has its type.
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

// Between the interface and the pixels of the screen, as the UI manager's camera sees them.
engine::Vector2 ScreenPointOf(engine::Vector3 worldPosition);
engine::Vector2 ScreenPointOf(const engine::Component* element);
engine::Vector3 WorldPointAt(engine::Vector2 screenPoint);
// The same point in an element's own space; false for one that is scaled to nothing.
bool LocalPointAt(const engine::RectTransform* element, engine::Vector2 screenPoint, engine::Vector2& local);
// The anchored position that puts the element's pivot there.
engine::Vector2 AnchoredPointAt(const engine::RectTransform* element, engine::Vector2 screenPoint);

}  // namespace Orvo::UI

namespace Sorvani::Utils {

// Fills a list with as many copies of its first item as a screen needs:
//
//   for (UIRewardRow* row : _list->Setup<UIRewardRow>(rewards.size())) ...
//
// Copies are kept and used again: whoever fills one sets everything anew. Each call switches all items off
// and those that are shown on again.
class ListItemGenerator : public engine::Component {
  COMPONENT(ListItemGenerator)
public:
  // The T of each shown item, in order; none where an item has no T.
  template <class T>
  std::vector<T*> Setup(int totalItem) {
    std::vector<T*> result;
    if (!ShowItems(totalItem)) return result;
    for (const auto& item : _lstActiveItems) result.push_back(item->template GetComponent<T>());
    return result;
  }
  // The shown items themselves, until the next call.
  const std::vector<engine::Ref<engine::SceneObject>>& Setup(int totalItem);

private:
  bool ShowItems(int totalItem);

  engine::Ref<engine::SceneObject> _container;
  std::vector<engine::Ref<engine::SceneObject>> _lstAllItems;  // the first is copied
  std::vector<engine::Ref<engine::SceneObject>> _lstActiveItems;
};

}  // namespace Sorvani::Utils
