#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonListItemView.h"
#include "game/Runtime/UI/UIGlobal/TabScreen.h"

namespace Quillora::UI {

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
