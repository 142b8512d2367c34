#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

// One dungeon of the list: its keys and the way in, or where the campaign opens it.
class VelmoraDungeonListItemView : public engine::Component {
  COMPONENT(VelmoraDungeonListItemView)
public:
  struct Dungeon {
    std::string ModeType, Name;
    int CurrentKeyCount = 0, MaxKeyCount = 0;
    bool IsUnlockedByMainProgress = false;
    UnlockPoint RequiredMainProgress;
  };
  void Bind(const Dungeon& dungeon, engine::Callback<void()> onOpenClicked);
  void OnBtnOpenClick();

private:
  engine::Ref<engine::Image> _imgDungeonBackground, _imgDungeonTypeIcon;
  engine::Ref<engine::Label> _txtDungeonName, _txtWhatFor;
  engine::Ref<engine::Image> _imgKeyIcon;
  engine::Ref<engine::Label> _txtKeyCount;
  engine::Ref<engine::Button> _btnOpenDungeon;
  engine::Ref<engine::SceneObject> _objUnlock, _objLock;  // what is shown while it is open, and before
  engine::Ref<engine::Label> _txtUnlockStage;

  engine::Callback<void()> _onOpenClicked;
};

struct VelmoraDungeonListPopupParam {
  engine::Callback<void()> OnClosed;  // however it was closed
};

// The screen of the dungeons' tab, "VelmoraDungeonList": all dungeons and the player's keys.
class VelmoraDungeonPopup : public TabScreen {
  COMPONENT(VelmoraDungeonPopup)
protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;

private:
  bool HasReferences() const { return _txtKeyRefreshTime && _itemTemplate; }
  void Refresh();
  void ShowRow(size_t index, const VelmoraDungeonRuntimeService::ModeRow& mode);
  void Open(const std::string& modeId);

  engine::Ref<engine::Label> _txtKeyRefreshTime;
  engine::Ref<VelmoraDungeonListItemView> _itemTemplate;  // stands hidden among its copies
  PopupName _dungeonInfoPopup = PopupName::VelmoraDungeonInfo;
  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's

  std::vector<engine::Ref<VelmoraDungeonListItemView>> _itemViews;
  double _nextRefreshUiAt = 0;
};

}  // namespace Quillora::UI
