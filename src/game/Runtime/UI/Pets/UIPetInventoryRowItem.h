#pragma once

#include <functional>

#include "engine/ui/RecyclingList.h"
#include "game/Runtime/UI/Pets/UIPetInventoryItem.h"

namespace Quillora::UI {

// Some cells of a list, side by side.
class UIPetInventoryRowItem : public engine::Component {
  COMPONENT(UIPetInventoryRowItem)
public:
  using BindItem = std::function<void(UIPetInventoryItem& cell, int itemIndex)>;

  engine::Event<int> Clicked;  // the item's index in the list

  static int RowCount(int itemCount, int itemsPerRow);
  // Shows the cells of this row that the list has items for, and has each filled.
  void BindRow(int rowIndex, int totalItemCount, int itemsPerRow, const BindItem& bindItemAtIndex);
  int ColumnCount() const { return static_cast<int>(_items.size()); }

protected:
  void OnWake() override;

private:
  std::vector<engine::Ref<UIPetInventoryItem>> _items;  // none: all that are found below it
};

}  // namespace Quillora::UI
