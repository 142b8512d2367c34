/*
 * Shows rewards in a recycling list whose rows hold several tiles each. The popup turns the number
 * of rewards into a number of rows; each row works out which rewards are its own and calls back
 * into the popup to fill its tiles.
 */
#include "frameworks/ui/UIItems/RewardListPopup.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIRewardRow) {
  FIELDS(_uiPopup, _lstItems, _gridLayoutGroup);
}
DESCRIBE(RewardListPopup) {
  BASE(UIPopup);
  FIELDS(_scroll, _rowTemplate);
}

void UIRewardRow::Setup(int rowIndex) {
  if (!_uiPopup) return;
  const int count = _uiPopup->TotalInfoCount();
  if (_gridLayoutGroup) {
    const bool isOnlyRow = ItemCount() >= count;
    _gridLayoutGroup->SetChildAlignment(isOnlyRow ? AnchorCorner::MiddleCenter : AnchorCorner::MiddleLeft);
  }
  // With 4 tiles a row, row 2 starts at reward 8; of 10 rewards it shows two and switches its
  // other tiles off.
  int index = rowIndex * ItemCount();
  for (SceneObject* tile : _lstItems) {
    if (tile) tile->SetActive(index < count);
    if (tile && index < count) _uiPopup->SetupItem(*tile, index);
    ++index;
  }
}

void RewardListPopup::OnInit() {
  UIPopup::OnInit();
  if (!_scroll) return;
  _scroll->Init(0, this, [this](RecyclingList& list, int row) { return GetItemByIndex(list, row); });
}

void RewardListPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_scroll) return;
  if (_scroll->Count() == RowCount()) return _scroll->RefreshShownRows();
  _scroll->SetCount(RowCount(), true);
}

int RewardListPopup::RowCount() const {
  const int perRow = _rowTemplate ? _rowTemplate->ItemCount() : 1;
  // Rounds up: 10 rewards at 4 a row give (10 + 3) / 4 = 3 rows.
  return (TotalInfoCount() + perRow - 1) / perRow;
}

RecyclingList::Row* RewardListPopup::GetItemByIndex(RecyclingList& list, int rowIndex) {
  if (!_rowTemplate || rowIndex < 0 || rowIndex >= RowCount()) return nullptr;
  RecyclingList::Row* row = list.NewRow(_rowTemplate->Name());
  if (row) row->Object->GetComponent<UIRewardRow>()->Setup(rowIndex);
  return row;
}

}  // namespace Orvo::UI
