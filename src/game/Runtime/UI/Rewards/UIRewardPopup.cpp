#include "game/Runtime/UI/Rewards/UIRewardPopup.h"

namespace Quillora {

using namespace engine;

DESCRIBE(UIRewardRow) {
  FIELDS(_uiPopup, _lstItems, _gridLayoutGroup);
}
DESCRIBE(UIRewardPopup) {
  BASE(UIPopup);
  FIELDS(_scroll, _rowTemplate);
}

void UIRewardRow::Setup(int rowIndex) {
  if (!_uiPopup) return;
  if (_gridLayoutGroup) {
    const bool isOnlyRow = ItemCount() >= _uiPopup->TotalInfoCount();
    _gridLayoutGroup->SetChildAlignment(isOnlyRow ? AnchorCorner::MiddleCenter : AnchorCorner::MiddleLeft);
  }
  for (int i = 0; i < static_cast<int>(_lstItems.size()); ++i) {
    UIQLItem* tile = _lstItems[static_cast<size_t>(i)];
    if (!tile) continue;
    const QLItemInfo* info = _uiPopup->GetInfoByIndex(rowIndex * ItemCount() + i);
    tile->Owner()->SetActive(info != nullptr);
    if (info) tile->Setup(*info);
  }
}

void UIRewardPopup::OnInit() {
  UIPopup::OnInit();
  if (!_scroll) return;
  _scroll->Init(0, this, [this](RecyclingList& list, int row) { return GetItemByIndex(list, row); });
}

void UIRewardPopup::OnShowing() {
  UIPopup::OnShowing();
  auto* param = ParameterAs<Param>();
  _infos = param ? param->LstInfos : std::vector<QLItemInfo>();
  if (!_scroll) return;
  if (_scroll->Count() == RowCount()) return _scroll->RefreshShownRows();
  _scroll->SetCount(RowCount(), true);
}

int UIRewardPopup::RowCount() const {
  const int perRow = _rowTemplate ? _rowTemplate->ItemCount() : 1;
  return (TotalInfoCount() + perRow - 1) / perRow;
}

const QLItemInfo* UIRewardPopup::GetInfoByIndex(int index) const {
  return index >= 0 && index < TotalInfoCount() ? &_infos[static_cast<size_t>(index)] : nullptr;
}

RecyclingList::Row* UIRewardPopup::GetItemByIndex(RecyclingList& list, int rowIndex) {
  if (!_rowTemplate || rowIndex < 0 || rowIndex >= RowCount()) return nullptr;
  RecyclingList::Row* row = list.NewRow(_rowTemplate->Name());
  if (row) row->Object->GetComponent<UIRewardRow>()->Setup(rowIndex);
  return row;
}

}  // namespace Quillora
