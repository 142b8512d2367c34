/*
 * Fills rows with items made from a template, locks groups of controls, and times long presses.
 * Both Setups go through SetupEach, which uses the container's items again, makes what is missing
 * and hides the rest; the list it builds is what PlayJumpEffect plays. The press trigger notes
 * when the pointer went down and checks the time at each update.
 */
#include "frameworks/ui/offered/Items.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "frameworks/core/Utils/QDUtils.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIItemList) {
  FIELDS(_transContainer, _templateItem, _layoutGroup);
}
DESCRIBE(UIListSelectedInteraction) {
  FIELDS(_lstUISelectable, _interactable);
  METHODS(SetInteractable);
}

void UIItemList::Setup(std::span<const ItemInfo> lstItems, bool needNativeSize, bool forceRefresh) {
  SetupEach(lstItems.size(), needNativeSize, forceRefresh,
            [&](UIItem* item, size_t i) { item->Setup(lstItems[i]); });
}

void UIItemList::Setup(std::span<const engine::Sprite* const> spriteLst, bool needNativeSize,
                       bool forceRefresh) {
  SetupEach(spriteLst.size(), needNativeSize, forceRefresh,
            [&](UIItem* item, size_t i) { item->Setup(spriteLst[i], "", 0); });
}

template <class SetUp>
void UIItemList::SetupEach(size_t count, bool needNativeSize, bool forceRefresh, SetUp setUp) {
  // Off while the children change, so that the row is laid out once they are in place.
  if (_layoutGroup) _layoutGroup->SetEnabled(false);
  if (forceRefresh) DestroyItems();
  _lstItems.clear();

  // Items that are there come first; things between them that are none are passed over.
  const int childCount = _transContainer->ChildCount();
  // childCount is taken before new items are made, so those are neither met again nor switched off
  // below. With three items there and five asked for, three are used and two made; with two asked
  // for, the third is switched off.
  int next = 0;
  for (size_t i = 0; i < count; ++i) {
    UIItem* item = nullptr;
    while (!item && next < childCount) item = _transContainer->Child(next++)->GetComponent<UIItem>();
    if (!item) item = Orvo::QDUtils::InstantiateObject(_templateItem.Get(), _transContainer);
    if (!item) break;
    item->Owner()->SetActive(true);
    setUp(item, i);
    if (needNativeSize && item->Icon() && item->Icon()->CanNativeSize())
      item->Icon()->ImgIcon()->SetNativeSize();
    _lstItems.emplace_back(item);
  }

  for (; next < childCount; ++next) _transContainer->Child(next)->SetActive(false);
  if (_layoutGroup) _layoutGroup->SetEnabled(true);
}

// All but the template. Things that are no items leave the list, but live on.
void UIItemList::DestroyItems() {
  // A copy, since SetParent changes the container's children during the loop.
  std::vector<SceneObject*> children = _transContainer->Children();
  for (SceneObject* child : children) {
    if (_templateItem && child == _templateItem->Owner()) continue;
    // Taken out first, so that SetupEach doesn't count it among the children.
    child->SetParent(nullptr);
    if (child->GetComponent<UIItem>()) Destroy(child);
  }
}

Task<> UIItemList::PlayJumpEffect() {
  std::vector<Task<>> jumps;
  for (const Ref<UIItem>& item : _lstItems) {
    if (item) jumps.push_back(item->PlayJump(false));
  }
  co_await WhenAll(std::move(jumps));
}

void UIListSelectedInteraction::SetInteractable(bool interactable) {
  _interactable = interactable;
  for (const Ref<Selectable>& selectable : _lstUISelectable) {
    if (selectable) selectable->SetInteractable(interactable);
  }
}

// Takes out one entry; a control that was added twice stays in the list once.
void UIListSelectedInteraction::RemoveSelectable(Selectable* selectable) {
  auto found = std::find(_lstUISelectable.begin(), _lstUISelectable.end(), selectable);
  if (found != _lstUISelectable.end()) _lstUISelectable.erase(found);
}

}  // namespace Sorvani::UI

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UILongPressEventTrigger) {
  FIELDS(durationThreshold, onLongPress);
}

void UILongPressEventTrigger::OnPointerDown(const PointerEvent&) {
  _isPointerDown = true;
  _timePressStarted = Time::Now();
}

void UILongPressEventTrigger::OnUpdate() {
  if (!_isPointerDown || Time::Now() - _timePressStarted <= durationThreshold) return;
  // Cleared before the call, so one press tells once. With a threshold of 1, a press at 10.0 is
  // told at the first update after 11.0.
  _isPointerDown = false;
  onLongPress();
}

}  // namespace Orvo::UI
