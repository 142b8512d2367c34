/*
 * Lets the player pick a perk during a battle. On opening it draws offers from the buff manager,
 * hands one to each tile, and closes at once if there are none. A tapped tile calls Choose, which
 * adds its perk and closes the popup; OnPopupClosed then tells the listeners once it is hidden.
 * The time of opening and the flag _hasChosen, both set anew at each showing, decide whether a tap
 * counts.
 */
#include "hexgame/UI/UIRogueliteChoicePopup.h"

#include "engine/base/ProcessState.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/UI/PopupStaggerScaleDynamic.h"
#include "hexgame/UI/UIRogueliteChoiceItem.h"
#include "hexgame/UI/UIRogueliteInventory.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteChoicePopup) {
  BASE(UIPopup);
  FIELDS(_uiInventory, _lstItems, _popupStaggerScaleDynamic);
}

engine::Event<> UIRogueliteChoicePopup::OnPopupClosed;

namespace {
// The event is static, so its listeners don't go away with a popup; this function drops them all.
const engine::ProcessState forget([] { UIRogueliteChoicePopup::OnPopupClosed.RemoveAll(); });
}

void UIRogueliteChoicePopup::OnShowing() {
  UIPopup::OnShowing();
  _hasChosen = false;
  _openSince = engine::Time::RealNow();
  if (SetupNewPerk() == 0) return Hide(true);  // he has them all
  // What the player holds would hang above it.
  if (engine::Ref<BuildingController> held = BuildingTouchDrag::CurrentDraggingBuilding()) {
    // Off and straight on again: the drag is interrupted, but the building can be picked up later.
    // The reference is tested again in case the first call has left it empty.
    held->Drag()->SetInteractionEnabled(false);
    if (held) held->Drag()->SetInteractionEnabled(true);
  }
  if (_uiInventory) _uiInventory->Setup();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

int UIRogueliteChoicePopup::SetupNewPerk() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const BuffManager* perks = battle ? battle->BuffManager() : nullptr;
  if (!perks) return 0;
  using enum RogueliteChoiceRarity;
  static constexpr RogueliteChoiceRarity BestFirst[] = {Legendary, Epic, Rare};
  const int count = static_cast<int>(_lstItems.size());
  const Param* param = ParameterAs<Param>();
  // A destroyed tower asks for the best rarities first, Legendary before Epic before Rare; any
  // other source, or no Param, gets a plain draw.
  std::vector<RogueliteChoiceId> offers = param && param->ChoiceSource == Source::TowerDestroy
                                              ? perks->RandomLstPerkByRarityPriority(count, BestFirst)
                                              : perks->RandomLstPerk(count);
  for (size_t i = 0; i < _lstItems.size(); ++i) {
    // With three tiles and two offers, the third tile is hidden. A later showing with three
    // switches it on again.
    _lstItems[i]->Owner()->SetActive(i < offers.size());
    if (i < offers.size()) _lstItems[i]->Setup(offers[i]);
  }
  return static_cast<int>(offers.size());
}

void UIRogueliteChoicePopup::Choose(UIRogueliteChoiceItem& item) {
  constexpr double isStillForTheBoard = 0.6;  // it opens by itself, in the midst of a fight
  // Opened at 10.0 s, it ignores a tap at 10.5 and takes one at 10.7. The time is tested first, so
  // an early tap doesn't set _hasChosen and use up the choice. Any tap after the first valid one
  // ends here, so one showing adds one perk at most.
  if (engine::Time::RealNow() < _openSince + isStillForTheBoard || std::exchange(_hasChosen, true)) return;
  GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->BuffManager()) battle->BuffManager()->AddPerk(item.Id());
  OnCloseClick();
}

void UIRogueliteChoicePopup::OnHidden() {
  UIPopup::OnHidden();
  OnPopupClosed();
}

}  // namespace Tarnholm
