#include "frameworks/ui/UIHelpers.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIButton/UIQDTab.h"

namespace Orvo::UI {

using namespace engine;

void NewestWish::Begin() {
  _source.Cancel();
  _source = {};
}

namespace {
Task<bool> WaitWith(CancellationSource::Token token, float seconds) {
  try {
    if (seconds > 0) co_await Delay(seconds, token);
  } catch (const TaskCancelled&) {
  }
  co_return !*token;
}
}  // namespace

Task<bool> NewestWish::Wait(float seconds) const {
  return WaitWith(_source.GetToken(), seconds);
}

}  // namespace Orvo::UI

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(ListItemGenerator) {
  FIELDS(_container, _lstAllItems);
}

const std::vector<Ref<SceneObject>>& ListItemGenerator::Setup(int totalItem) {
  // Copies of the current tab would be current too.
  bool copies = totalItem > static_cast<int>(_lstAllItems.size());
  if (SceneObject* first = copies && !_lstAllItems.empty() ? _lstAllItems[0].Get() : nullptr) {
    if (auto* tab = first->GetComponent<Orvo::UI::UIQDTab>()) tab->SetInteraction(true);
  }
  ShowItems(totalItem);
  return _lstActiveItems;
}

bool ListItemGenerator::ShowItems(int totalItem) {
  std::erase_if(_lstAllItems, [](const auto& item) { return !item; });
  _lstActiveItems.clear();
  if (_lstAllItems.empty()) {
    Log::Error("[ListItemGenerator]: need at least 1 item for prefab!", this);
    return false;
  }

  while (static_cast<int>(_lstAllItems.size()) < totalItem) {
    _lstAllItems.emplace_back(Clone(_lstAllItems[0].Get(), _container));
  }

  for (size_t i = 0; i < _lstAllItems.size(); ++i) {
    SceneObject* item = _lstAllItems[i];
    item->SetActive(false);
    if (static_cast<int>(i) >= totalItem) continue;
    item->SetActive(true);
    _lstActiveItems.emplace_back(item);
  }
  return true;
}

}  // namespace Sorvani::Utils
