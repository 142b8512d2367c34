#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Data/VelmoraDefine.h"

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
  engine::Ref<engine::Label> _txtDungeonName;
  engine::Ref<engine::Image> _imgKeyIcon;
  engine::Ref<engine::Label> _txtKeyCount;
  engine::Ref<engine::Button> _btnOpenDungeon;
  engine::Ref<engine::SceneObject> _objUnlock, _objLock;  // what is shown while it is open, and before
  engine::Ref<engine::Label> _txtUnlockStage;

  engine::Callback<void()> _onOpenClicked;
};

}  // namespace Quillora::UI
