#include "hexgame/UI/UIRogueliteChoicePopup.h"

#include "engine/base/ProcessState.h"
#include "engine/scene/World.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteChoicePopup) {
  BASE(UIPopup);
}

engine::Event<> UIRogueliteChoicePopup::OnPopupClosed;

namespace {
const engine::ProcessState forget([] { UIRogueliteChoicePopup::OnPopupClosed.RemoveAll(); });
}  // namespace

void UIRogueliteChoicePopup::OnHidden() {
  UIPopup::OnHidden();
  OnPopupClosed();
}

}  // namespace Tarnholm
