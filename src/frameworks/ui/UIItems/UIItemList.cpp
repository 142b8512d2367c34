/*
 * Shows a row of items under a container, using the children that are there before it makes new
 * ones from the template. Both Setup forms go through SetupEach, which fills one item for each
 * entry, hides the leftover children and remembers the filled items. PlayJumpEffect then sends
 * exactly those flying.
 */
#include "frameworks/ui/UIItems/UIItemList.h"

#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIItemList) {
  FIELDS(_transContainer, _templateItem, _layoutGroup);
}

void UIItemList::Setup(std::span<const ItemInfo> lstItems, bool needNativeSize, bool forceRefresh) {
  SetupEach(lstItems.size(), needNativeSize, forceRefresh,
            [&](UIItem* item, size_t i) { item->Setup(lstItems[i]); });
}

void UIItemList::Setup(std::span<const engine::Sprite* const> spriteLst, bool needNativeSize,
                       bool forceRefresh) {
  // Quantity 0 is below the default threshold of 1, so by default no number shows.
  SetupEach(spriteLst.size(), needNativeSize, forceRefresh,
            [&](UIItem* item, size_t i) { item->Setup(spriteLst[i], "", 0); });
}

template <class SetUp>
void UIItemList::SetupEach(size_t count, bool needNativeSize, bool forceRefresh, SetUp setUp) {
  if (_layoutGroup) _layoutGroup->SetEnabled(false);
  if (forceRefresh) DestroyItems();
  _lstItems.clear();
  // Items that are there come first; things between them that are none are passed over.
  const int childCount = _transContainer->ChildCount();
  // The count is taken after the destruction and before new items are made, so new ones are
  // neither reused nor hidden below. With an item, a decoration and an item as children, three
  // entries use both items and create one; a single entry uses the first and hides the other two.
  int next = 0;
  for (size_t i = 0; i < count; ++i) {
    UIItem* item = nullptr;
    while (!item && next < childCount) item = _transContainer->Child(next++)->GetComponent<UIItem>();
    if (!item) item = Orvo::QDUtils::InstantiateObject(_templateItem.Get(), _transContainer);
    // If no item can be made, the list just ends up shorter than asked.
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
  std::vector<SceneObject*> children = _transContainer->Children();
  for (SceneObject* child : children) {
    if (_templateItem && child == _templateItem->Owner()) continue;
    // Detached at once, so that the following child count leaves it out even if the destruction
    // comes later. The loop runs over a copy, as this changes the container's children.
    child->SetParent(nullptr);
    if (child->GetComponent<UIItem>()) Destroy(child);
  }
}

// The flights start together without their texts, and the task completes with the last of them.
Task<> UIItemList::PlayJumpEffect() {
  std::vector<Task<>> jumps;
  for (const Ref<UIItem>& item : _lstItems) {
    if (item) jumps.push_back(item->PlayJump(false));
  }
  co_await WhenAll(std::move(jumps));
}

}  // namespace Sorvani::UI
