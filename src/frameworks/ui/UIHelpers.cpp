/*
 * Holds three independent helpers: waits that a newer wish ends, conversions between world, screen
 * and element coordinates, and lists filled with copies of their first item. The conversions go
 * through the UI manager's camera, or pass null while there is no manager.
 */
#include "frameworks/ui/UIHelpers.h"

#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

void NewestWish::Begin() {
  // Earlier waits hold the old source's token and end; the fresh source gives later waits a token
  // that isn't cancelled.
  _source.Cancel();
  _source = {};
}

namespace {
// Takes the token by value, so a wait keeps to the wish it began with, even after Begin has
// replaced the source.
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

namespace {

Camera* UICamera() {
  UIManager* manager = UIManager::Instance();
  return manager ? manager->UICamera : nullptr;
}

}  // namespace

Vector2 ScreenPointOf(Vector3 worldPosition) {
  return WorldToScreen(UICamera(), worldPosition);
}

Vector2 ScreenPointOf(const Component* element) {
  return ScreenPointOf(element->Owner()->Position());
}

Vector3 WorldPointAt(Vector2 screenPoint) {
  return ScreenToWorld(UICamera(), screenPoint);
}

bool LocalPointAt(const RectTransform* element, Vector2 screenPoint, Vector2& local) {
  return element->ScreenToLocal(screenPoint, UICamera(), local);
}

// The point comes in measured from the parent's pivot and has to be measured from the element's
// anchor. With a parent 100 wide, its pivot at 0.5 and the anchor at 0, a local x of 20 becomes 20
// - (0 - 0.5) * 100 = 70. If the point can't be converted, the element's present position is
// returned.
Vector2 AnchoredPointAt(const RectTransform* element, Vector2 screenPoint) {
  const SceneObject* parent = element->Owner()->Parent();
  const RectTransform* area = parent ? parent->GetRect() : nullptr;
  Vector2 local;
  if (!area || !LocalPointAt(area, screenPoint, local)) return element->AnchoredPosition();
  Vector2 anchor = element->AnchorMin() + (element->AnchorMax() - element->AnchorMin()) * element->Pivot();
  return local - (anchor - area->Pivot()) * area->Size();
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
  // Empty if ShowItems failed, as it clears the list before it gives up.
  return _lstActiveItems;
}

bool ListItemGenerator::ShowItems(int totalItem) {
  // Items that are gone are dropped first, since whichever is then first serves as the template.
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
