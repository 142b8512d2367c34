#pragma once

#include <algorithm>
#include <vector>

#include "engine/ui/Layout.h"
#include "engine/ui/RecyclingList.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Orvo::UI {

class RewardListPopup;

// Some tiles of a reward popup, side by side.
class UIRewardRow : public engine::Component {
  COMPONENT(UIRewardRow)
public:
  int ItemCount() const { return std::max(1, static_cast<int>(_lstItems.size())); }
  void Setup(int rowIndex);

private:
  engine::Ref<RewardListPopup> _uiPopup;
  std::vector<engine::Ref<engine::SceneObject>> _lstItems;
  engine::Ref<engine::LayoutGroup> _gridLayoutGroup;
};

// A list of rewards. A game's own popup knows them, and fills the tiles.
class RewardListPopup : public UIPopup {
  COMPONENT(RewardListPopup)
public:
  virtual int TotalInfoCount() const = 0;
  virtual void SetupItem(engine::SceneObject& tile, int index) const = 0;

protected:
  void OnInit() override;
  void OnShowing() override;
  int RowCount() const;
  engine::RecyclingList* List() const { return _scroll.Get(); }

private:
  engine::RecyclingList::Row* GetItemByIndex(engine::RecyclingList& list, int rowIndex);

  engine::Ref<engine::RecyclingList> _scroll;
  engine::Ref<UIRewardRow> _rowTemplate;
};

}  // namespace Orvo::UI
