#pragma once

#include <span>

#include "engine/ui/Layout.h"
#include "frameworks/ui/UIItems/UIItem.h"

namespace Sorvani::UI {

// A row of items, made from one template. Items are kept and used again.
class UIItemList : public engine::Component {
  COMPONENT(UIItemList)
public:
  void Setup(std::span<const ItemInfo> lstItems, bool needNativeSize = false, bool forceRefresh = false);
  void Setup(std::span<const engine::Sprite* const> spriteLst, bool needNativeSize = false,
             bool forceRefresh = false);
  // Those of the last Setup.
  const std::vector<engine::Ref<UIItem>>& ListItems() const { return _lstItems; }
  // All of them fly to their counters.
  engine::Task<> PlayJumpEffect();

private:
  template <class SetUp>
  void SetupEach(size_t count, bool needNativeSize, bool forceRefresh, SetUp setUp);
  void DestroyItems();

  engine::Ref<engine::SceneObject> _transContainer;
  engine::Ref<UIItem> _templateItem;  // in the container
  engine::Ref<engine::LayoutGroup> _layoutGroup;

  std::vector<engine::Ref<UIItem>> _lstItems;
};

}  // namespace Sorvani::UI
