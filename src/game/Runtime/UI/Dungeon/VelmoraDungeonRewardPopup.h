/*
 * Declares the window that turns a run's result into amounts or egg pictures, through the two
 * hooks it overrides from the run window.
 */
#pragma once

#include <vector>

#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"

namespace Quillora::UI {

// What a run or a sweep has won, "VelmoraDungeonReward".
class VelmoraDungeonRewardPopup : public VelmoraDungeonRunPopup {
  COMPONENT(VelmoraDungeonRewardPopup)
protected:
  // ShowResult uses these references unchecked, so it may run only after this has returned true.
  bool HasReferences() const override;
  void ShowResult(const Dungeon::Core::DungeonRunResult& result) override;

private:
  // Has two places to fill; eggs beyond the second aren't shown.
  void ShowEggs(const std::vector<Dungeon::Rewards::RewardGrant>& rewards);

  engine::Ref<engine::SceneObject> _hammerRewardRoot;
  engine::Ref<engine::Label> _txtHammerGoldAmount, _txtHammerEssenceAmount;
  engine::Ref<engine::SceneObject> _bossRushRewardRoot;
  engine::Ref<engine::Image> _imgBossRushEggLeftIcon, _imgBossRushEggRightIcon;
};

}  // namespace Quillora::UI
