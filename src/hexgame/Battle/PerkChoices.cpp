/*
 * Queues the perk choices and brings them up one popup at a time. Begin fills the queue from a
 * stored battle and Add appends to it; OnUpdate then tries each frame to show the front one
 * through TryShowNext, which also sets or lifts the pause. When the popup closes, HandleClosed
 * frees the place and starts a stretch of fighting. _levels counts the level choices that have
 * come, so that the gap to BuffManager's level tells how many are still due. Begin needs a
 * BuffManager in battle, as it reads the level from it.
 */
#include "hexgame/Battle/PerkChoices.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIPerks.h"

namespace Tarnholm {

using Orvo::UI::VisibilityState;

DESCRIBE(EarnedPerkChoices) {
  FIELDS(Choices, Offers);
}
DESCRIBE(PerkChoices) {}

namespace {

UIRogueliteChoicePopup* ChoicePopup() {
  return static_cast<UIRogueliteChoicePopup*>(FindPopup(PopupName::RogueliteChoice));
}

}  // namespace

void PerkChoices::OnEnable() {
  UIRogueliteChoicePopup::OnPopupClosed.Add(this, &PerkChoices::HandleClosed);
}

void PerkChoices::OnDisable() {
  UIRogueliteChoicePopup::OnPopupClosed.Remove(this, &PerkChoices::HandleClosed);
}

void PerkChoices::Begin(const EarnedPerkChoices& earned) {
  _pending.assign(earned.Choices.begin(), earned.Choices.end());
  _offers = earned.Offers;
  _shown.reset();
  // Level 1 brings no choice, so level 4 gives 3. Levels whose choice was still open count as come
  // too, since Earned() has put those into the stored list.
  _levels = BuffManager::InBattle()->Level() - 1;
  _untilNext = _waited = 0;
}

void PerkChoices::WaitFor(float seconds) {
  // The longer wait wins: asking for 2 seconds while 4 are left changes nothing.
  _untilNext = std::max(_untilNext, seconds);
}

void PerkChoices::Add(PerkSource source) {
  _levels += source == PerkSource::LevelUp;
  _pending.push_back(source);
}

void PerkChoices::Finish() {
  // Emptied before the popup goes, so that HandleClosed finds nothing more to show.
  _pending.clear();
  PutAway(PopupName::RogueliteChoice);
}

void PerkChoices::OnUpdate() {
  const bool isTouching =
      std::any_of(engine::Input::Touches().begin(), engine::Input::Touches().end(),
                  [](const engine::Touch& touch) { return touch.Phase != engine::TouchPhase::Stationary; });
  // Touches while a choice is shown don't count, or tapping a perk would hold up the next choice.
  if (isTouching && !_shown) _touchedAt = engine::Time::RealNow();
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && !battle->IsPaused()) {
    // Both clocks stand still during a pause, so a wait is measured in fighting time. _waited
    // grows while something is queued and starts again at 0 once the queue is empty.
    _untilNext -= engine::Time::Delta();
    _waited = _pending.empty() ? 0 : _waited + engine::Time::Delta();
  }
  if (!_shown && !_pending.empty()) TryShowNext();
  if (_shown) ChoicePopup()->ShowToCome(static_cast<int>(_pending.size()) + CountLevelsToCome());
}

bool PerkChoices::IsGateFalling() const {
  constexpr float Shaken = 0.35f, Shattered = 0.12f, LongestWait = 8;
  constexpr int TooLate = 10;  // seconds before they have crumbled: what is chosen then helps nobody
  const int secondsLeft = StageManager::SecondsUntilCrumbled();
  // Comes before the test of LongestWait, so in these last seconds a choice is held back however
  // long it has waited.
  if (secondsLeft > 0 && secondsLeft <= TooLate) return true;
  const BuildingManager* town = BuildingManager::InBattle();
  if (!town || _waited >= LongestWait) return false;
  int gates = 0;
  // Starts at full health, so a town without gates gives 1 < 0.12, which is false, and nothing is
  // held back.
  float weakest = 1;
  for (const BuildingController* building : town->Buildings()) {
    if (building->Config()->Type != BuildingType::EnemySpawnGate) continue;
    ++gates;
    weakest = std::min(weakest, building->Unit()->GetHpRatio());
  }
  // A single gate at 0.3 of its health counts as falling, since 0.3 < 0.35. With two gates the
  // same 0.3 doesn't, as it is above 0.12.
  return weakest < (gates == 1 ? Shaken : Shattered);  // with the last one the battle is won
}

void PerkChoices::TryShowNext() {
  constexpr double SecondsToReach = 0.6;  // for the next building, when one has been set down
  GamePlayManager* battle = GamePlayManager::Instance();
  const Orvo::UI::UIPopup* card = FindPopup(PopupName::BuildingUpgrade);
  const bool isReading = card && card->VisibilityState() != VisibilityState::Hidden;
  // The pause for a choice doesn't count as busy: HandleClosed gets here while it is still set.
  const bool isBusy =
      isReading || (battle && battle->IsPaused() && !battle->IsPausedBy(PauseReason::RogueliteChoice));
  const bool isBuilding =
      BuildingTouchDrag::IsAnyDragging() || engine::Time::RealNow() < _touchedAt + SecondsToReach;
  const StageManager* stage = StageManager::InBattle();
  const bool isDecided = stage && stage->IsDecided();
  const bool isWatching = _untilNext > 0 || IsGateFalling();
  // A choice whose popup can't be shown is dropped and the next is tried. The stored offers go out
  // with the first attempt, and later choices get an empty list.
  while (!isBusy && !isBuilding && !isWatching && !isDecided && !_shown && !_pending.empty()) {
    const PerkSource source = _pending.front();
    _pending.pop_front();
    const bool isShown = ShowPopup(PopupName::RogueliteChoice,
                                   UIRogueliteChoicePopup::Param{source, std::exchange(_offers, {})});
    if (isShown) _shown = source;
  }
  // Runs even if nothing was shown, and this is what lets the battle go on after the last popup
  // has closed.
  if (battle) battle->SetPaused(PauseReason::RogueliteChoice, _shown.has_value());
}

void PerkChoices::HandleClosed() {
  constexpr float SecondsToFight = 4;
  // The wait is set before TryShowNext runs, so that call lifts the pause and leaves the next
  // choice for 4 seconds later.
  if (_shown) WaitFor(SecondsToFight);
  _shown.reset();
  TryShowNext();
}

std::optional<EarnedPerkChoices> PerkChoices::Earned() const {
  EarnedPerkChoices earned{.Choices = {}, .Offers = _offers};
  if (_shown) {
    const UIRogueliteChoicePopup* popup = ChoicePopup();
    // While the popup hides, _shown is still set although the player has chosen. Keeping it now
    // would offer the same choice again after a return.
    if (popup && popup->VisibilityState() == VisibilityState::Hiding) return {};
    earned.Choices.push_back(*_shown);
    // Until it comes, in the next frame, it still has those of the last time.
    if (popup && popup->VisibilityState() != VisibilityState::Hidden) earned.Offers = popup->Offers();
  }
  earned.Choices.insert(earned.Choices.end(), _pending.begin(), _pending.end());
  // Levels still to come are written out as choices, because Begin counts every level reached as
  // one whose choice has come.
  earned.Choices.insert(earned.Choices.end(), CountLevelsToCome(), PerkSource::LevelUp);
  return earned;
}

int PerkChoices::CountLevelsToCome() const {
  return std::max(BuffManager::InBattle()->Level() - 1 - _levels, 0);
}

}  // namespace Tarnholm
