/*
 * Runs the craft from the press of the button to the drop of a spell on the wizard, and shows the
 * player where to drop it. A press binds the controller's offer to three cards and starts the
 * opening flow; a drop that the controller accepts starts the closing one. One routine at a time
 * runs in _flow, and two flags, cards visible and transition playing, tell the other methods how
 * far it is. The guide reads the presenter each frame to place its ring and trail.
 */
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::CpiMode2 {

using engine::Input;
using engine::Vector2;
using UI::CommonIcons;

DESCRIBE(CpiMode2CraftOptionView) {
  BASE(CraftCard);
}
DESCRIBE(CpiMode2Guide) {
  BASE(CpiGuide);
  FIELDS(_presenter, _battleManager, _stepTrail, _trailFrom, _ring, _ringSprite, _ringNearSprite);
}
DESCRIBE(CpiMode2CraftPresenter) {
  PARTS(_book);
  FIELDS(_craftOptionsRoot, _optionAView, _optionBView, _optionCView, _dropOnMainCharacterRadiusPixels,
         _optionShowDurationSeconds, _optionHideDurationSeconds, _optionShowStaggerSeconds,
         _optionHideStaggerSeconds, _optionHiddenScale, _txtRunState, _txtWave);
}

void CpiMode2CraftOptionView::Bind(const CpiMode2CraftSpellChoice& choice, DropAttempt onDropAttempt) {
  _choice = choice;
  _onDropAttempt = std::move(onDropAttempt);
  const VelmoraItem spell{.SpellId = choice.SpellId(), .Level = choice.Level()};
  // Set along with the choice before the base class fills the card, since HasContent() looks at
  // both.
  Owner()->SetActive(choice.IsValid());
  CraftCard::Bind(CommonIcons::GetAnyCase(choice.SpellId() + "_Icon"), CommonIcons::RarityDisc(&spell),
                  spell.GetElement());
}

// It is the spell that goes over to the wizard, not the card.
bool CpiMode2CraftOptionView::TryDrop(engine::Vector2 screenPosition) {
  const bool isTaken = _onDropAttempt(_choice, screenPosition);
  if (isTaken) ShowHeld(true);
  return isTaken;
}

// Runs after the frame's updates, so the hints use the wizard's place of this frame. Ring and
// trail are each optional.
void CpiMode2Guide::OnLateUpdate() {
  CpiGuide::OnLateUpdate();
  if (_ring) ShowRing();
  if (_stepTrail) ShowTrail();
}

void CpiMode2Guide::ShowTrail() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  // Hidden also while the mouse is down, so the trail is away during a drag and returns on release
  // if the cards are still out.
  if (!wizard || !_presenter->AreCraftOptionsVisible() || Input::IsMouseDown()) return _stepTrail->Hide();
  // Led anew each frame, because the wizard and the camera may move; Lead() also switches the
  // trail on again after a Hide().
  _stepTrail->Lead(_trailFrom->Position(),
                   _battleManager->BattleCamera()->WorldToScreen(wizard->GetPosition()));
}

void CpiMode2Guide::ShowRing() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  _ring->SetEnabled(wizard && _presenter->AreCraftOptionsVisible());
  if (!wizard) return;
  _ring->Owner()->SetPosition(wizard->Owner()->Position());
  // Uses the same radius as the drop itself, so the ring changes at the distance that
  // HandleCraftOptionDropped() passes on.
  const bool isNear = Input::IsMouseDown() && _presenter->IsOnMainCharacter(Input::MousePosition());
  _ring->SetSprite(isNear ? _ringNearSprite : _ringSprite);
}

static const char* TextOf(CpiMode2RunState state) {
  switch (state) {
    case CpiMode2RunState::Running:
      return "State: Running";
    case CpiMode2RunState::CompletedPaused:
      return "State: Complete (Paused)";
    case CpiMode2RunState::FailedPaused:
      return "State: Fail (Paused)";
    default:
      return "State: Idle";
  }
}

// May be called again, with another controller or with null. The old one is left first, and
// without a controller the texts fall back to idle and wave 1/1.
void CpiMode2CraftPresenter::Initialize(CpiMode2ModeController* controller) {
  if (_controller) {
    _controller->OnRunStateChanged.Remove(this, &CpiMode2CraftPresenter::HandleRunStateChanged);
    _controller->OnWaveChanged.Remove(this, &CpiMode2CraftPresenter::HandleWaveChanged);
  }

  _controller = controller;
  if (controller) {
    controller->OnRunStateChanged.Add(this, &CpiMode2CraftPresenter::HandleRunStateChanged);
    controller->OnWaveChanged.Add(this, &CpiMode2CraftPresenter::HandleWaveChanged);
  }

  if (engine::Button* craft = _book.CraftButton()) {
    // Removed before it is added, so a repeated call doesn't make one press count twice.
    craft->OnClick.Remove(this, &CpiMode2CraftPresenter::OnCraftClicked);
    craft->OnClick.Add(this, &CpiMode2CraftPresenter::OnCraftClicked);
  }

  // The events tell only of later changes, so the present state is fetched by hand. _controller is
  // already set, as the button's refresh depends on it.
  HandleRunStateChanged(controller ? controller->RunState() : CpiMode2RunState::Idle);
  HandleWaveChanged(controller ? controller->CurrentWave() : 1,
                    controller ? controller->TotalWaveCount() : 1);
}

// The same cards come with the next press.
void CpiMode2CraftPresenter::OnEnable() {
  // Returns to the closed book, whatever the flags and cards were when this was switched off.
  if (_controller) StopFlow();
}

void CpiMode2CraftPresenter::HandleRunStateChanged(CpiMode2RunState state) {
  if (_txtRunState) _txtRunState->SetText(TextOf(state));
  // Running again while cards are out or moving leaves them alone; any other state closes them at
  // once.
  bool isAtRest = !_isCraftOptionsVisible && !_isUiTransitionPlaying;
  if (state != CpiMode2RunState::Running || isAtRest) StopFlow();
}

void CpiMode2CraftPresenter::HandleWaveChanged(int wave, int maxWave) {
  // Both numbers are at least 1: wave 0 of 0 reads "Wave 1/1".
  if (_txtWave) _txtWave->SetText(fmt::format("Wave {}/{}", std::max(wave, 1), std::max(maxWave, 1)));
}

// Choosing -------------------------------------------------------------------------------------------------

void CpiMode2CraftPresenter::OnCraftClicked() {
  CpiMode2CraftOptionRow row;
  // Checked before the controller is asked, so a press in the middle of a flow doesn't fetch
  // another offer.
  if (_isUiTransitionPlaying || _isCraftOptionsVisible) return;
  if (!_controller || !_controller->TryGetCraftOptions(row)) return;
  auto bind = [this](CpiMode2CraftOptionView* card, const CpiMode2CraftSpellChoice& choice) {
    if (!card) return;
    card->Bind(choice, {this, [this](const CpiMode2CraftSpellChoice& dropped, Vector2 place) {
                          return HandleCraftOptionDropped(dropped, place);
                        }});
    // Moved behind its siblings in the list and so drawn over them; the order of the calls below
    // decides which card is on top.
    card->Owner()->SetSiblingIndex(card->Owner()->Parent()->ChildCount());
  };
  bind(_optionAView, row.OptionA);
  bind(_optionCView, row.OptionC);
  bind(_optionBView, row.OptionB);  // over the others
  StartFlow(OpenOptions());
}

// The setting is in canvas units, with 140 in place of zero or less. At a canvas scale of 1.5 that
// makes 210 screen pixels.
float CpiMode2CraftPresenter::DropRadius() const {
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  float radius = _dropOnMainCharacterRadiusPixels > 0 ? _dropOnMainCharacterRadiusPixels : 140;
  return radius * (canvas ? canvas->ScaleFactor() : 1);
}

bool CpiMode2CraftPresenter::IsOnMainCharacter(Vector2 screenPosition) const {
  return _controller && _controller->IsOnMainCharacter(screenPosition, DropRadius());
}

bool CpiMode2CraftPresenter::HandleCraftOptionDropped(const CpiMode2CraftSpellChoice& choice,
                                                      Vector2 dropScreenPosition) {
  // While cards are still moving a drop is refused, so one offer can't be taken again during its
  // closing.
  if (_isUiTransitionPlaying || !_controller) return false;
  if (!_controller->TryApplyCraftChoiceByDrop(choice, dropScreenPosition, DropRadius())) return false;
  // Only after the controller has accepted; on a refusal the cards stay out for another try.
  StartFlow(CloseOptions());
  return true;
}

// Coming and going -----------------------------------------------------------------------------------------

std::vector<CpiMode2CraftOptionView*> CpiMode2CraftPresenter::Cards() const {
  // Cards that aren't assigned are left out, so callers needn't test for null. The order A, B, C
  // is also the order of appearance.
  std::vector<CpiMode2CraftOptionView*> cards{_optionAView, _optionBView, _optionCView};
  std::erase(cards, nullptr);
  return cards;
}

// The old flow is stopped first, as two at once would both write the flags and move the same
// cards.
void CpiMode2CraftPresenter::StartFlow(engine::Routine flow) {
  StopRoutine(_flow);
  _flow = StartRoutine(std::move(flow));
}

void CpiMode2CraftPresenter::StopFlow() {
  // Stopped before the reset, or the routine could go on and undo it.
  StopRoutine(_flow);
  _isCraftOptionsVisible = false;
  for (CpiMode2CraftOptionView* card : Cards()) card->SetHiddenImmediate(_optionHiddenScale);
  if (_craftOptionsRoot) _craftOptionsRoot->SetActive(false);
  _book.SetButtonShown(true);
  _book.SetIdle();
  // Last, because it refreshes the button, which needs the cards marked as gone and the button
  // already shown.
  SetTransitionPlaying(false);
}

engine::Routine CpiMode2CraftPresenter::OpenOptions() {
  SetTransitionPlaying(true);
  co_await _book.PlayForge();
  co_await _book.PlayButton(false).Finished();
  co_await AnimateOptions(true).Finished();
  // Set before the transition ends, so that there is no moment between the two in which the button
  // takes input.
  _isCraftOptionsVisible = true;
  SetTransitionPlaying(false);
}

engine::Routine CpiMode2CraftPresenter::CloseOptions() {
  SetTransitionPlaying(true);
  co_await AnimateOptions(false).Finished();
  if (_craftOptionsRoot) _craftOptionsRoot->SetActive(false);
  // Cleared only when the cards are gone; the transition flag still blocks the button until it is
  // back.
  _isCraftOptionsVisible = false;
  _book.SetIdle();
  co_await _book.PlayButton(true).Finished();
  SetTransitionPlaying(false);
}

// The last card leaves first. Answers with the tween that ends last.
engine::Tween CpiMode2CraftPresenter::AnimateOptions(bool show) {
  // Switched on before the cards are asked for their content, which depends on their being active.
  if (_craftOptionsRoot) _craftOptionsRoot->SetActive(true);
  std::vector<CpiMode2CraftOptionView*> cards;
  for (CpiMode2CraftOptionView* card : Cards()) {
    if (card->HasValidChoice()) cards.push_back(card);
  }
  if (!show) std::ranges::reverse(cards);
  // With 0.05 the three cards start at 0, 0.05 and 0.1 seconds. A negative value counts as 0,
  // since otherwise the last tween started wouldn't be the last to end.
  const float stagger = std::max(show ? _optionShowStaggerSeconds : _optionHideStaggerSeconds, 0.0f);
  engine::Tween last;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const float delay = stagger * static_cast<float>(i);
    last = show ? cards[i]->PlayAnimatedShow(_optionShowDurationSeconds, _optionHiddenScale, delay)
                : cards[i]->PlayAnimatedHide(_optionHideDurationSeconds, _optionHiddenScale, delay);
  }
  return last;
}

// Also refreshes the button, so whoever changes the visible flag does it before calling this.
void CpiMode2CraftPresenter::SetTransitionPlaying(bool playing) {
  _isUiTransitionPlaying = playing;
  RefreshCraftButton();
}

void CpiMode2CraftPresenter::RefreshCraftButton() {
  // IsButtonShown() is true only for a fully shown button, so the refresh has to come after its
  // tween or SetButtonShown().
  _book.SetInteractable(_controller && _controller->IsRunning() && !_isUiTransitionPlaying &&
                        !_isCraftOptionsVisible && _book.IsButtonShown());
}

}  // namespace Quillora::CpiMode2
