#pragma once

#include <deque>

#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace Orvo::UI {

// Alerts that are done and wait to be shown again, the longest waiting first.
template <class Item>
class AlertItemPool {
public:
  // An active one for this manager; a new clone where none waits, none without a template.
  template <class Manager>
  Item* Get(Manager* manager, Item* alertTemplate, engine::SceneObject* container) {
    Item* item = nullptr;
    while (!item && !_items.empty()) {
      item = _items.front();
      _items.pop_front();
    }
    if (!item) item = QDUtils::InstantiateObject(alertTemplate, container);
    if (!item) return nullptr;
    item->Manager = manager;
    item->Owner()->SetActive(true);
    return item;
  }
  void Put(Item* item) {
    item->Owner()->SetActive(false);
    _items.emplace_back(item);
  }

private:
  std::deque<engine::Ref<Item>> _items;
};

}  // namespace Orvo::UI
