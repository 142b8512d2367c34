#pragma once

#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/Popups.h"

// How the game's screens begin.

namespace Quillora::UI {

class VelmoraGameplayPopup;

// Covers the start with the game's name, then goes for good. Counts real time.
class GameTitle : public engine::Component {
  COMPONENT(GameTitle)
protected:
  void OnStart() override;

private:
  engine::Routine ShowThenGo();

  engine::Ref<engine::CanvasGroup> _group, _picture;  // the picture goes first, then the night behind it
  float _staySeconds = 1.3f, _fadeSeconds = 0.3f;
};

}  // namespace Quillora::UI

namespace Quillora {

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
  void OnPause(bool paused) override;
  void OnDestroy() override { UnbindBattleProgress(); }

private:
  static bool CanBeGreeted();
  // After an hour or more away the wizard says hello, and what has got ready meanwhile.
  engine::Routine Greet();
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
  engine::RoutineHandle _announcing, _greeting;
  int64_t _leftAt = 0;  // UTC seconds; 0 after a start

  engine::Ref<VelmoraBattleManager> _boundBattleManager;
};

}  // namespace Quillora
