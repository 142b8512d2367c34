#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "game/CPI/CraftBook.h"
#include "game/CPI_Mode2/CpiMode2CraftOptionView.h"
#include "game/CPI_Mode2/CpiMode2ModeController.h"

namespace Quillora::CpiMode2 {

// The screen of mode 2. A tap on the craft button lets the book forge and fans out the cards; once one of
// them has been dropped on the wizard they fold away, and the button comes back.
class CpiMode2CraftPresenter : public engine::Component {
  COMPONENT(CpiMode2CraftPresenter)
public:
  void Initialize(CpiMode2ModeController* controller);  // may be none

  // For marks on the battlefield.
  bool AreCraftOptionsVisible() const { return _isCraftOptionsVisible; }
  bool IsOnMainCharacter(engine::Vector2 screenPosition) const;

private:
  void OnCraftClicked();
  bool HandleCraftOptionDropped(const CpiMode2CraftSpellChoice& choice, engine::Vector2 dropScreenPosition);
  void HandleRunStateChanged(CpiMode2RunState state);
  void HandleWaveChanged(int wave, int maxWave);

  void StartFlow(engine::Routine flow);
  void StopFlow();  // at once as it is at rest
  engine::Routine OpenOptions();
  engine::Routine CloseOptions();
  engine::Tween AnimateOptions(bool show);
  std::vector<CpiMode2CraftOptionView*> Cards() const;
  void SetTransitionPlaying(bool playing);
  void RefreshCraftButton();
  float DropRadius() const;

  Cpi::CraftBook _book;
  engine::Ref<engine::SceneObject> _craftOptionsRoot;
  engine::Ref<CpiMode2CraftOptionView> _optionAView, _optionBView, _optionCView;
  float _dropOnMainCharacterRadiusPixels = 140;  // on a screen of the canvas' reference size
  float _optionShowDurationSeconds = 0.2f, _optionHideDurationSeconds = 0.16f;
  float _optionShowStaggerSeconds = 0.08f, _optionHideStaggerSeconds = 0.05f;
  float _optionHiddenScale = 0.8f;
  engine::Ref<engine::Label> _txtRunState, _txtWave;

  engine::Ref<CpiMode2ModeController> _controller;
  engine::RoutineHandle _flow;
  bool _isUiTransitionPlaying = false;
  bool _isCraftOptionsVisible = false;
};

}  // namespace Quillora::CpiMode2
