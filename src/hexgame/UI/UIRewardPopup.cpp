#include "hexgame/UI/UIRewardPopup.h"

#include <algorithm>

#include "hexgame/UI/UITholmItem.h"

namespace Tarnholm {

DESCRIBE(UIRewardPopup) {
  BASE(RewardListPopup);
  FIELDS(_panel, _panelHeight, _rowHeight, _maxRows);
}

void UIRewardPopup::OnShowing() {
  const Param* param = ParameterAs<Param>();
  _infos = param ? param->LstInfos : std::vector<TholmItemInfo>();
  const int more = std::clamp(RowCount(), 1, _maxRows) - 1;
  if (_panel)
    _panel->SetSizeDelta({_panel->SizeDelta().x, _panelHeight + _rowHeight * static_cast<float>(more)});
  RewardListPopup::OnShowing();
}

void UIRewardPopup::SetupItem(engine::SceneObject& tile, int index) const {
  tile.GetComponent<UITholmItem>()->Setup(_infos[static_cast<size_t>(index)]);
}

}  // namespace Tarnholm
