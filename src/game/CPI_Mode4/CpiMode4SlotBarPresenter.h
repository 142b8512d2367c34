#pragma once

#include <array>

#include "game/CPI/CpiGuide.h"
#include "game/CPI/CraftCard.h"
#include "game/CPI_Mode4/CpiMode4Config.h"
#include "game/CPI_Mode4/CpiMode4ModeController.h"
#include "game/CPI_Mode4/CpiMode4SlotBar.h"

namespace Quillora::CpiMode4 {

// The card with the crafted token.
class CpiMode4CraftOptionView : public Cpi::CraftCard {
  COMPONENT(CpiMode4CraftOptionView)
public:
  // Told the token and where it is dropped, in pixels; whether it is taken there.
  using DropAttempt = engine::Callback<bool(CpiMode4SlotToken token, engine::Vector2 screenPosition)>;
  void Bind(CpiMode4SlotToken token, const engine::Sprite* icon, const engine::Sprite* rarityFrame,
            DropAttempt onDropAttempt);

protected:
  bool HasContent() const override { return _token != CpiMode4SlotToken::Empty; }
  bool TryDrop(engine::Vector2 screenPosition) override {
    return _onDropAttempt && _onDropAttempt(_token, screenPosition);
  }

private:
  engine::Ref<engine::SceneObject> _spellRoot, _numberRoot;
  CpiMode4SlotToken _token = CpiMode4SlotToken::Empty;
  DropAttempt _onDropAttempt;
};

// The screen of mode 4. Crafting opens the book and brings a card with a token, which the player drags onto
// an empty slot; then the craft button comes back.
class CpiMode4SlotBarPresenter : public engine::Component {
  COMPONENT(CpiMode4SlotBarPresenter)
public:
  void Initialize(CpiMode4ModeController* controller);
  void OnCraftClicked();

protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  void RefreshSlotVisuals(bool force);
  void ShowTrigger(bool immediate);
  bool IsReady() const;  // a run is on, and nothing is being crafted

  bool CanBeginTokenSwapDrag(int slotIndex) const;
  void HandleTokenSwapDragEnded(int fromSlotIndex, engine::Vector2 dropScreenPosition);
  bool HandleCraftOptionDropped(CpiMode4SlotToken craftToken, engine::Vector2 dropScreenPosition);

  // One at a time; whatever ends it, the button can be pressed again afterwards.
  void StartUiFlow(engine::Routine (CpiMode4SlotBarPresenter::*flow)());
  engine::Routine PlayOpenCraftFlow();
  engine::Routine PlayCloseCraftFlow();
  void StopUiFlow();
  void ResetVisuals();
  void BindCraftOption(CpiMode4SlotToken token);
  void ShowCraftOptionAgain();
  void SetCraftOptionOut(bool isOut);
  void SetTransitionPlaying(bool playing);
  void RefreshCraftButtonInteractable();

  void HandleRunStateChanged(CpiMode4RunState state);
  void HandleSlotBarChanged() { RefreshSlotVisuals(true); }

  engine::Ref<CpiMode4ModeController> _controller;
  engine::Ref<CpiMode4SlotBarView> _slotBarView;
  engine::Ref<CpiMode4CraftOptionView> _craftOptionView;
  engine::Ref<CpiMode4RiddleView> _riddleView;
  engine::Ref<Cpi::StepTrail> _stepTrail;  // from the card to where it is wanted
  Cpi::CraftBook _book;
  CpiMode4TriggerBar _triggerBar;
  float _optionShowDurationSeconds = 0.2f, _optionHideDurationSeconds = 0.16f;
  float _optionHiddenScale = 0.8f;

  std::array<CpiMode4SlotToken, CpiMode4ModeController::SlotCount> _displayedSlotTokens{};
  bool _isUiTransitionPlaying = false;
  bool _isCraftOptionVisible = false;  // it waits to be dropped
  engine::RoutineHandle _uiFlow;
};

}  // namespace Quillora::CpiMode4
