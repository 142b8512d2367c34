#pragma once

#include <string>
#include <vector>

#include "game/Runtime/Data/BattleProgress.h"
#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

namespace UI {
class VelmoraGameplayPopup;
}

// What the player hears when a feature opens, or a further place for pets.
struct FeatureOpening {
  GameplayFeatureType Feature = GameplayFeatureType::Probability;
  int PetPlace = 0;  // in place of a feature; 1 is the second one
  std::string Text;
  const engine::Sprite* Icon = nullptr;
  DESCRIBED(FeatureOpening)
};

// Starts the game with its scene and opens the first screen. Whatever the scene lacks is left out.
class VelmoraPrototypeBootstrap : public engine::Component {
  COMPONENT(VelmoraPrototypeBootstrap)
protected:
  void OnStart() override;
  void OnDestroy() override { UnbindBattleProgress(); }

private:
  void BindBattleProgress();
  void UnbindBattleProgress();
  engine::Routine Announce();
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

  std::vector<FeatureOpening> _openings;
  std::vector<const FeatureOpening*> _newOpenings;  // that the player hasn't heard of yet
  engine::RoutineHandle _announcing;

  engine::Ref<VelmoraBattleManager> _boundBattleManager;
};

}  // namespace Quillora
