/*
 * Joins the controller to the slot bar, the craft card, the book and the riddle. Every frame it
 * copies changed tokens and the cursor of the beat to the views; clicks and drops go the other
 * way, as requests that the controller may refuse. Crafting runs as one routine at a time: the
 * first brings the card out, and a drop that the controller accepts starts the second, which hides
 * it. Two flags, one for a playing transition and one for a card that is out, decide what the
 * player may do meanwhile.
 */
#include "game/CPI_Mode4/CpiMode4SlotBarPresenter.h"

#include <utility>

namespace Quillora::CpiMode4 {

using engine::Vector2;

DESCRIBE(CpiMode4CraftOptionView) {
  BASE(CraftCard);
  FIELDS(_spellRoot, _numberRoot);
}
DESCRIBE(CpiMode4SlotBarPresenter) {
  PARTS(_book, _triggerBar);
  FIELDS(_controller, _slotBarView, _craftOptionView, _riddleView, _stepTrail, _optionShowDurationSeconds,
         _optionHideDurationSeconds, _optionHiddenScale);
  METHODS(OnCraftClicked);
}

void CpiMode4CraftOptionView::Bind(CpiMode4SlotToken token, const engine::Sprite* icon,
                                   const engine::Sprite* rarityFrame, DropAttempt onDropAttempt) {
  _token = token;
  _onDropAttempt = std::move(onDropAttempt);
  if (_spellRoot) _spellRoot->SetActive(IsElement(token));
  if (_numberRoot) _numberRoot->SetActive(token == CpiMode4SlotToken::Multiply3);
  // The caption is the element's name, and "x3" for any token that is not an element.
  CraftCard::Bind(icon, rarityFrame, IsElement(token) ? engine::EnumName(token) : "x3");
}

// Life -----------------------------------------------------------------------------------------------------

void CpiMode4SlotBarPresenter::Initialize(CpiMode4ModeController* controller) {
  // The handlers must leave the former controller first, or it would go on changing this screen.
  if (_controller) {
    _controller->OnRunStateChanged.Remove(this, &CpiMode4SlotBarPresenter::HandleRunStateChanged);
    _controller->OnSlotBarChanged.Remove(this, &CpiMode4SlotBarPresenter::HandleSlotBarChanged);
  }
  _controller = controller;
  if (_controller) {
    _controller->OnRunStateChanged.Add(this, &CpiMode4SlotBarPresenter::HandleRunStateChanged);
    _controller->OnSlotBarChanged.Add(this, &CpiMode4SlotBarPresenter::HandleSlotBarChanged);
  }
  // Comes after the new controller is set, because the reset also decides from it whether the
  // craft button can be pressed.
  ResetVisuals();
  RefreshSlotVisuals(true);
  ShowTrigger(true);
}

void CpiMode4SlotBarPresenter::OnEnable() {
  for (int i = 1; _slotBarView && i <= CpiMode4ModeController::SlotCount; ++i) {
    CpiMode4SlotView* slot = _slotBarView->GetAttachSlot(i);
    if (!slot) continue;
    // A slot refuses every drag until this callback is set.
    slot->CanBeginTokenDrag = {this, [this](int index) { return CanBeginTokenSwapDrag(index); }};
    slot->OnEndTokenDrag = {this, [this](int index, Vector2 at) { HandleTokenSwapDragEnded(index, at); }};
  }
  ResetVisuals();
  // The reset above has hidden the card, so a token still pending has to bring it back afterwards,
  // or the player could not place it.
  if (_controller && _controller->HasPendingCraftToken()) ShowCraftOptionAgain();
  RefreshSlotVisuals(true);
  ShowTrigger(true);
}

void CpiMode4SlotBarPresenter::OnDisable() {
  StopUiFlow();
}

void CpiMode4SlotBarPresenter::OnUpdate() {
  if (_controller) _controller->Initialize();  // until it succeeds
  RefreshSlotVisuals(false);
  ShowTrigger(false);
}

// Slots ----------------------------------------------------------------------------------------------------

void CpiMode4SlotBarPresenter::RefreshSlotVisuals(bool force) {
  if (!_controller || !_controller->IsInitialized() || !_slotBarView) return;
  if (CpiMode4SlotView* source = _slotBarView->GetTriggerSlot(0); source && force) source->ShowAsSource();
  for (int i = 1; i <= CpiMode4ModeController::SlotCount; ++i) {
    CpiMode4SlotToken& displayed = _displayedSlotTokens[static_cast<std::size_t>(i - 1)];
    const CpiMode4SlotToken token = _controller->GetRuntimeSlotToken(i);
    CpiMode4SlotView* slot = _slotBarView->GetAttachSlot(i);
    // Called every frame, so a slot is drawn again only if its token differs from the one shown
    // last. Force skips that comparison.
    if (!slot || (!force && token == displayed)) continue;
    displayed = token;
    const TokenPictures pictures = TokenPictures::Of(*_controller, token);
    slot->ApplyVisual(token, pictures.Icon, pictures.RarityFrame);
  }
  if (_riddleView && force) _riddleView->Show(*_controller);
}

void CpiMode4SlotBarPresenter::ShowTrigger(bool immediate) {
  const bool isRunning = _controller && _controller->IsRunning();
  _book.SetFrozen(!isRunning);
  // Without a previous cursor no slot flashes and the beat is not taken to have gone back.
  if (immediate) _triggerBar.Reset();
  if (_slotBarView)
    _triggerBar.Update(*_slotBarView, _controller ? _controller->GetTriggerCycleCursor() : 0, isRunning,
                       immediate);
}

// Guards both the craft click and the swapping of tokens: neither may start while a card is out or
// moving, or while the run stands still.
bool CpiMode4SlotBarPresenter::IsReady() const {
  return _controller && _controller->IsRunning() && !_isUiTransitionPlaying && !_isCraftOptionVisible;
}

bool CpiMode4SlotBarPresenter::CanBeginTokenSwapDrag(int slotIndex) const {
  return IsReady() && _controller->GetRuntimeSlotToken(slotIndex) != CpiMode4SlotToken::Empty;
}

void CpiMode4SlotBarPresenter::HandleTokenSwapDragEnded(int fromSlotIndex, Vector2 dropScreenPosition) {
  const int slot = _slotBarView->TryResolveAttachSlotByScreenPoint(dropScreenPosition);
  // Asked again at the drop, since the run may have stopped during the drag. Slot 0 means that the
  // token was dropped beside the slots.
  if (IsReady() && slot != 0) _controller->TrySwapRuntimeSlots(fromSlotIndex, slot);
}

// Craft ----------------------------------------------------------------------------------------------------

void CpiMode4SlotBarPresenter::OnCraftClicked() {
  CpiMode4SlotToken token;
  // The order matters: a craft must not begin in the controller if the screen could not show it.
  // The token is used only after a successful call.
  if (!IsReady() || !_controller->TryBeginCraft(token)) return;
  BindCraftOption(token);
  StartUiFlow(&CpiMode4SlotBarPresenter::PlayOpenCraftFlow);
}

void CpiMode4SlotBarPresenter::BindCraftOption(CpiMode4SlotToken token) {
  if (!_craftOptionView) return;
  const TokenPictures pictures = TokenPictures::Of(*_controller, token);
  _craftOptionView->Bind(token, pictures.Icon, pictures.RarityFrame,
                         {this, [this](CpiMode4SlotToken dropped, Vector2 at) {
                            return HandleCraftOptionDropped(dropped, at);
                          }});
}

bool CpiMode4SlotBarPresenter::HandleCraftOptionDropped(CpiMode4SlotToken craftToken,
                                                        Vector2 dropScreenPosition) {
  // The card may still name a token that the controller no longer holds as pending. Such a drop is
  // refused, as is one during a transition.
  if (!_controller || _isUiTransitionPlaying || !_isCraftOptionVisible ||
      _controller->PendingCraftToken() != craftToken)
    return false;
  const int slot = _slotBarView ? _slotBarView->TryResolveAttachSlotByScreenPoint(dropScreenPosition) : 0;
  // A drop beside the slots arrives here as 0 and is left to the controller. The card closes only
  // after the token is attached; otherwise false tells the card that the drop failed.
  if (!_controller->TryAttachPendingCraftToken(slot)) return false;
  StartUiFlow(&CpiMode4SlotBarPresenter::PlayCloseCraftFlow);
  return true;
}

void CpiMode4SlotBarPresenter::StartUiFlow(engine::Routine (CpiMode4SlotBarPresenter::*flow)()) {
  StopUiFlow();
  // Has to follow StopUiFlow, which clears the flag, and precede the routine, which clears it
  // again at its end.
  SetTransitionPlaying(true);
  _uiFlow = StartRoutine((this->*flow)());
}

engine::Routine CpiMode4SlotBarPresenter::PlayOpenCraftFlow() {
  co_await _book.PlayForge();
  // The button leaves while the card appears. Both tweens are started before either is awaited, so
  // the slower one sets the length.
  engine::Tween button = _book.PlayButton(false), card;
  if (_craftOptionView) {
    _craftOptionView->Owner()->SetActive(true);
    _craftOptionView->PrepareAnimatedShow(_optionHiddenScale);
    card = _craftOptionView->PlayAnimatedShow(_optionShowDurationSeconds, _optionHiddenScale);
  }
  co_await button.Finished();
  co_await card.Finished();
  // The card counts as out before the transition ends. The other way round, IsReady could be true
  // for a moment between the two and let a second craft begin.
  SetCraftOptionOut(true);
  SetTransitionPlaying(false);
}

engine::Routine CpiMode4SlotBarPresenter::PlayCloseCraftFlow() {
  if (_craftOptionView) {
    co_await _craftOptionView->PlayAnimatedHide(_optionHideDurationSeconds, _optionHiddenScale).Finished();
    _craftOptionView->Owner()->SetActive(false);
  }
  // The transition flag is still set here, so no craft or swap can start before the button is
  // back.
  SetCraftOptionOut(false);
  _book.SetIdle();
  co_await _book.PlayButton(true).Finished();
  SetTransitionPlaying(false);
}

void CpiMode4SlotBarPresenter::StopUiFlow() {
  _uiFlow.Stop();
  _book.StopTween();
  // A stopped routine never reaches its own last line, so the flag must be cleared here, or the
  // screen would stay locked.
  SetTransitionPlaying(false);
}

// The button is there, and no card.
void CpiMode4SlotBarPresenter::ResetVisuals() {
  StopUiFlow();
  SetCraftOptionOut(false);
  if (_craftOptionView) {
    _craftOptionView->SetHiddenImmediate(_optionHiddenScale);
    _craftOptionView->Owner()->SetActive(false);
  }
  _book.SetIdle();
  _book.SetButtonShown(true);
  // StopUiFlow has already refreshed this, but before the button was shown again, so the result
  // may be out of date.
  RefreshCraftButtonInteractable();
}

// What was crafted before the screen went away still waits for its slot.
void CpiMode4SlotBarPresenter::ShowCraftOptionAgain() {
  if (_craftOptionView) _craftOptionView->Owner()->SetActive(true);
  // The card lost its token if this view was newly made, so it is bound again from what the
  // controller still holds.
  BindCraftOption(_controller->PendingCraftToken());
  _book.SetButtonShown(false);
  SetCraftOptionOut(true);
  RefreshCraftButtonInteractable();
}

void CpiMode4SlotBarPresenter::SetCraftOptionOut(bool isOut) {
  _isCraftOptionVisible = isOut;
  if (_stepTrail) _stepTrail->Hide();
  // Counting down makes the first empty slot the last one given to the trail. With slots 1 and 3
  // empty, 3 comes first and then 1.
  for (int i = CpiMode4ModeController::SlotCount; _slotBarView && i >= 1; --i) {
    CpiMode4SlotView* slot = _slotBarView->GetAttachSlot(i);
    if (!slot) continue;
    // Every slot gets the flag, filled ones too, but only an empty slot changes its look.
    slot->ShowWanted(isOut);
    if (isOut && _stepTrail && _craftOptionView &&
        _controller->GetRuntimeSlotToken(i) == CpiMode4SlotToken::Empty)
      _stepTrail->Lead(_craftOptionView->Owner()->Position(), slot->Owner()->Position());
  }
}

void CpiMode4SlotBarPresenter::SetTransitionPlaying(bool playing) {
  _isUiTransitionPlaying = playing;
  RefreshCraftButtonInteractable();
}

void CpiMode4SlotBarPresenter::RefreshCraftButtonInteractable() {
  // Whether the run is going is not part of this; OnCraftClicked asks for it through IsReady.
  _book.SetInteractable(_controller && !_isUiTransitionPlaying && !_isCraftOptionVisible &&
                        _book.IsButtonShown());
}

void CpiMode4SlotBarPresenter::HandleRunStateChanged(CpiMode4RunState state) {
  // When the run goes on, a card that is out or a flow that is playing stays as it is. Every other
  // change of state takes the card away and brings the button back.
  if (state != CpiMode4RunState::Running || (!_isUiTransitionPlaying && !_isCraftOptionVisible))
    ResetVisuals();
  _triggerBar.Reset();
}

}  // namespace Quillora::CpiMode4
