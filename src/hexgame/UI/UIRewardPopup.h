#pragma once

#include <string>
#include <vector>

#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace Tarnholm {

// What the player got, "Reward". It grows with its rows, and from some number on they scroll.
class UIRewardPopup : public Orvo::UI::RewardListPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<TholmItemInfo> LstInfos;
  };
  int TotalInfoCount() const override { return static_cast<int>(_infos.size()); }
  void SetupItem(engine::SceneObject& tile, int index) const override;

protected:
  void OnShowing() override;

private:
  engine::Ref<engine::RectTransform> _panel;
  float _panelHeight = 532, _rowHeight = 346;  // with one row; of each further one
  int _maxRows = 3;

  std::vector<TholmItemInfo> _infos;
};

}  // namespace Tarnholm
