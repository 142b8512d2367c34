/*
 * Hands the rewards from the popup's parameter to the list, one tile each.
 */
#include "game/Runtime/UI/Rewards/UIRewardPopup.h"

#include "game/Runtime/UI/Rewards/UIQLItem.h"

namespace Quillora {

DESCRIBE(UIRewardPopup) {
  BASE(RewardListPopup);
}

void UIRewardPopup::OnShowing() {
  auto* param = ParameterAs<Param>();
  _infos = param ? param->LstInfos : std::vector<QLItemInfo>();
  // Runs after _infos is filled, so the base class finds the new rewards.
  RewardListPopup::OnShowing();
}

void UIRewardPopup::SetupItem(engine::SceneObject& tile, int index) const {
  tile.GetComponent<UIQLItem>()->Setup(_infos[static_cast<size_t>(index)]);
}

}  // namespace Quillora
