#pragma once

#include <string>
#include <vector>

#include "engine/ui/Layout.h"
#include "engine/ui/RecyclingList.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Rewards/UIQLItem.h"

namespace Quillora {

class UIRewardPopup;

// Some tiles of the reward popup, side by side.
class UIRewardRow : public engine::Component {
  COMPONENT(UIRewardRow)
public:
  int ItemCount() const { return std::max(1, static_cast<int>(_lstItems.size())); }
  void Setup(int rowIndex);

private:
  engine::Ref<UIRewardPopup> _uiPopup;
  std::vector<engine::Ref<UIQLItem>> _lstItems;
  engine::Ref<engine::LayoutGroup> _gridLayoutGroup;
};

// A list of rewards. Shown with a Param.
class UIRewardPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<QLItemInfo> LstInfos;
  };
  int TotalInfoCount() const { return static_cast<int>(_infos.size()); }
  const QLItemInfo* GetInfoByIndex(int index) const;  // none outside the list

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  int RowCount() const;
  engine::RecyclingList::Row* GetItemByIndex(engine::RecyclingList& list, int rowIndex);

  engine::Ref<engine::RecyclingList> _scroll;
  engine::Ref<UIRewardRow> _rowTemplate;

  std::vector<QLItemInfo> _infos;
};

}  // namespace Quillora
