/*
 * Splits a flat list into rows of cells: RowCount tells how many rows are needed, BindRow fills
 * one.
 */
#include "game/Runtime/UI/Pets/UIPetInventoryRowItem.h"

#include <algorithm>

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIPetInventoryRowItem) {
  FIELDS(_items);
}

void UIPetInventoryRowItem::OnWake() {
  if (_items.empty()) {
    // Passing true is meant to find inactive cells as well.
    for (auto* cell : Owner()->GetComponentsInChildren<UIPetInventoryItem>(true)) _items.emplace_back(cell);
  }
  for (UIPetInventoryItem* cell : _items) {
    if (cell) cell->Clicked.Add(this, [this](int itemIndex) { Clicked(itemIndex); });
  }
}

int UIPetInventoryRowItem::RowCount(int itemCount, int itemsPerRow) {
  itemsPerRow = std::max(1, itemsPerRow);
  // Rounds up: 9 items at 4 a row make (9 + 3) / 4 = 3 rows, 8 make 2, and 0 none.
  return (itemCount + itemsPerRow - 1) / itemsPerRow;
}

void UIPetInventoryRowItem::BindRow(int rowIndex, int totalItemCount, int itemsPerRow,
                                    const BindItem& bindItemAtIndex) {
  int itemIndex = std::max(0, rowIndex) * std::max(1, itemsPerRow);
  for (UIPetInventoryItem* cell : _items) {
    // Counted on before the check, so a missing cell leaves a gap and doesn't shift the rest.
    const int index = itemIndex++;
    if (!cell) continue;
    cell->Owner()->SetActive(index < totalItemCount);
    if (index >= totalItemCount) continue;
    cell->SetItemIndex(index);
    bindItemAtIndex(*cell, index);
  }
}

}  // namespace Quillora::UI
