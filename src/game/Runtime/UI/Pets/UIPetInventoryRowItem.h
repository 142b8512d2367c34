#pragma once

#include <functional>
#include <utility>

#include "engine/base/Log.h"
#include "engine/ui/RecyclingList.h"
#include "game/Runtime/UI/Pets/UIPetInventoryItem.h"

namespace Quillora::UI {

// Some cells of a list, side by side.
class UIPetInventoryRowItem : public engine::Component {
  COMPONENT(UIPetInventoryRowItem)
public:
  using BindItem = std::function<void(UIPetInventoryItem& cell, int itemIndex)>;

  engine::Event<int> Clicked;  // the item's index in the list

  // A row's cells, whose taps go to the popup. Without any there is none, and a line in the log.
  template <class Popup>
  static UIPetInventoryRowItem* Of(engine::RecyclingList::Row* row, Popup* popup,
                                   void (Popup::*onClicked)(int itemIndex)) {
    auto* cells = row ? row->Object->GetComponent<UIPetInventoryRowItem>() : nullptr;
    if (!cells) {
      engine::Log::Error("The list's row has no UIPetInventoryRowItem.", popup);
    } else if (!std::exchange(row->IsInitialized, true)) {
      cells->Clicked.Add(popup, onClicked);
    }
    return cells;
  }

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
