#pragma once

#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Label.h"
#include "game/CPI/CpiGuide.h"
#include "game/CPI/CraftCard.h"
#include "game/CPI_Mode2/CpiMode2Config.h"
#include "game/CPI_Mode2/CpiMode2ModeController.h"

namespace Quillora {
class VelmoraBattleManager;
}

namespace Quillora::CpiMode2 {

class CpiMode2CraftPresenter;

// A spell on offer, to be dragged onto the wizard.
class CpiMode2CraftOptionView : public Cpi::CraftCard {
  COMPONENT(CpiMode2CraftOptionView)
public:
  // Answers whether the spell is taken when it is dropped there, in pixels.
  using DropAttempt = engine::Callback<bool(const CpiMode2CraftSpellChoice&, engine::Vector2)>;

  // Without a spell the card is switched off.
  void Bind(const CpiMode2CraftSpellChoice& choice, DropAttempt onDropAttempt);
  bool HasValidChoice() const { return HasContent(); }

protected:
  bool HasContent() const override { return _choice.IsValid() && Owner()->IsActive(); }
  bool TryDrop(engine::Vector2 screenPosition) override;

private:
  CpiMode2CraftSpellChoice _choice;
  DropAttempt _onDropAttempt;
};

// While there are cards it also shows the way to the wizard, with a ring at his feet.
class CpiMode2Guide : public Cpi::CpiGuide {
  COMPONENT(CpiMode2Guide)
protected:
  void OnLateUpdate() override;

private:
  void ShowTrail();
  void ShowRing();

  engine::Ref<CpiMode2CraftPresenter> _presenter;
  engine::Ref<VelmoraBattleManager> _battleManager;
  engine::Ref<Cpi::StepTrail> _stepTrail;
  engine::Ref<engine::SceneObject> _trailFrom;
  engine::Ref<engine::SpriteRenderer> _ring;                                // in the world
  const engine::Sprite *_ringSprite = nullptr, *_ringNearSprite = nullptr;  // a card is over him
};

// The screen of mode 2. A tap on the craft button lets the book forge and fans out the cards; once one of
// them has been dropped on the wizard they fold away, and the button comes back.
class CpiMode2CraftPresenter : public engine::Component {
  COMPONENT(CpiMode2CraftPresenter)
public:
  void Initialize(CpiMode2ModeController* controller);  // may be none

  // For marks on the battlefield.
  bool AreCraftOptionsVisible() const { return _isCraftOptionsVisible; }
  bool IsOnMainCharacter(engine::Vector2 screenPosition) const;

protected:
  void OnEnable() override;

private:
  void OnCraftClicked();
  bool HandleCraftOptionDropped(const CpiMode2CraftSpellChoice& choice, engine::Vector2 dropScreenPosition);
  void HandleRunStateChanged(CpiMode2RunState state);
  void HandleWaveChanged(int wave, int maxWave);

  void StartFlow(engine::Routine flow);
  void StopFlow();  // ends the animation where it would have ended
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
