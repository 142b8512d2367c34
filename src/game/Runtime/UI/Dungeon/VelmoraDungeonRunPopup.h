#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Dungeon/DungeonRun.h"

// How a run or a sweep has ended.

namespace Quillora::UI {

struct VelmoraDungeonRunPopupParam {
  Dungeon::Core::DungeonRunResult RunResult;
  engine::Callback<void()> OnClosed;  // however it was closed
};

// Base of the popups that tell how a run, or a sweep, has ended. They only show it: whoever opens them pays.
class VelmoraDungeonRunPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraDungeonRunPopup)
public:
  void OnCloseClick() override { Hide(true); }

protected:
  void OnShowing() override;
  void OnHidden() override;
  virtual bool HasReferences() const { return true; }
  virtual void ShowResult(const Dungeon::Core::DungeonRunResult& result) {}
};

// What a run or a sweep has won, "VelmoraDungeonReward".
class VelmoraDungeonRewardPopup : public VelmoraDungeonRunPopup {
  COMPONENT(VelmoraDungeonRewardPopup)
protected:
  bool HasReferences() const override;
  void ShowResult(const Dungeon::Core::DungeonRunResult& result) override;

private:
  void ShowEggs(const std::vector<Dungeon::Rewards::RewardGrant>& rewards);

  engine::Ref<engine::SceneObject> _hammerRewardRoot;
  engine::Ref<engine::Label> _txtHammerGoldAmount, _txtHammerEssenceAmount;
  engine::Ref<engine::SceneObject> _bossRushRewardRoot;
  engine::Ref<engine::Image> _imgBossRushEggLeftIcon, _imgBossRushEggRightIcon;
};

// A word of comfort after a defeat, "VelmoraDungeonFail". All of it stands in its template.
class VelmoraDungeonFailPopup : public VelmoraDungeonRunPopup {
  COMPONENT(VelmoraDungeonFailPopup)
};

}  // namespace Quillora::UI
