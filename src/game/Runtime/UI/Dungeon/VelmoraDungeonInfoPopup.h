#pragma once

#include <string>

#include "engine/time/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

struct VelmoraDungeonInfoPopupParam {
  std::string ModeId;
  int PreferredStage = 0;  // counted through all chapters; 0: the highest that is open
};

// One dungeon, "VelmoraDungeonInfo": its stages and what they pay, and the ways to get it: a fight, or a
// sweep through the last stage that was won.
class VelmoraDungeonInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraDungeonInfoPopup)
public:
  void OnBtnStageBackClick() { SelectStage(_selectedStage - 1); }
  void OnBtnStageNextClick() { SelectStage(_selectedStage + 1); }
  void OnBtnEnterClick();
  void OnBtnSweepLastClick();
  void OnBtnBossRushProbabilityInfoClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnUpdate() override;

private:
  bool HasReferences() const;
  void SelectStage(int ordinalStage);
  void Refresh();
  void ShowSweep(bool hasKeys);
  void ShowReward(const VelmoraDungeonRuntimeService::ModeRow& mode, int chapter, int stage);
  engine::Task<> MakeRoom();
  static void ShowFailure(const std::string& reason);

  engine::Ref<engine::Image> _imgBanner;
  engine::Ref<engine::Label> _txtDungeonName, _txtDifficulty;
  engine::Ref<engine::Button> _btnStageBack, _btnStageNext;
  engine::Ref<engine::Image> _imgKeyIcon;
  engine::Ref<engine::Label> _txtKeyCount;
  engine::Ref<engine::Button> _btnEnter;
  // The scene may leave these out.
  engine::Ref<engine::Button> _btnSweepLast;
  engine::Ref<engine::SceneObject> _hammerRewardRoot;
  engine::Ref<engine::Label> _txtHammerGoldAmount, _txtHammerEssenceAmount;
  engine::Ref<engine::SceneObject> _bossRushRewardRoot;
  PopupName _dungeonListPopup = PopupName::VelmoraDungeonList;
  PopupName _dungeonRewardPopup = PopupName::VelmoraDungeonReward;
  PopupName _eggProbabilityInfoPopup = PopupName::EggProbabilityInfo;
  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's

  std::string _modeId;
  int _selectedStage = 1;  // counted through all chapters
  double _nextRefreshUiAt = 0;
};

}  // namespace Quillora::UI
