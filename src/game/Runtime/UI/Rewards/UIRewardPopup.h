/*
 * Supplies a reward list popup with its data: the count and the filling of each tile both come
 * from one stored list.
 */
#pragma once

#include <string>
#include <vector>

#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "game/Runtime/Data/QLItemInfo.h"

namespace Quillora {

// What the player got. Shown with a Param.
class UIRewardPopup : public Orvo::UI::RewardListPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<QLItemInfo> LstInfos;
  };
  int TotalInfoCount() const override { return static_cast<int>(_infos.size()); }
  void SetupItem(engine::SceneObject& tile, int index) const override;

protected:
  void OnShowing() override;

private:
  // Replaced at each showing, and empty when no Param came.
  std::vector<QLItemInfo> _infos;
};

}  // namespace Quillora
