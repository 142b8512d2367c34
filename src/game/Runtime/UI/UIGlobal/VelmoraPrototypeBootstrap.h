#pragma once

#include "game/Runtime/Data/BattleProgress.h"
#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

namespace UI {
class VelmoraGameplayPopup;
}

// Starts the game with its scene and opens the first screen. Whatever the scene lacks is left out.
class VelmoraPrototypeBootstrap : public engine::Component {
  COMPONENT(VelmoraPrototypeBootstrap)
protected:
  void OnStart() override;
  void OnDestroy() override { UnbindBattleProgress(); }

private:
  void BindBattleProgress();
  void UnbindBattleProgress();
  void SyncUIGlobalState();
  void HandleBattleProgressChanged(BattleProgress progress);
  void ShowFirstPopup();

  engine::Ref<VelmoraPrototypeGame> _game;
  engine::Ref<UI::VelmoraGameplayPopup> _gameplayPopup;  // for scenes that don't open popups by name
  bool _autoShowPopup = true;
  PopupName _popupName = PopupName::VelmoraGameplay;
  bool _preferUIManager = true;
  bool _syncUIGlobalWithChapter = true;                              // features open as the battle goes on
  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's

  engine::Ref<VelmoraBattleManager> _boundBattleManager;
};

}  // namespace Quillora
