#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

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
