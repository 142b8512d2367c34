/*
 * Shows a freshly crafted spell for an empty slot and reports the player's tap on Equip through
 * OnEquipConfirmed. The result arrives as the popup's parameter, is kept while the window is shown
 * and is reset when it hides; it equips nothing itself.
 */
#include "game/Runtime/UI/Spells/VelmoraCraftPendingEquipPopup.h"

#include "engine/base/Log.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraCraftPendingEquipPopup) {
  BASE(UIPopup);
  FIELDS(_txtTitle, _btnEquip, _itemView);
}

void VelmoraCraftPendingEquipPopup::OnInit() {
  UIPopup::OnInit();
  if (_btnEquip) _btnEquip->OnClick.Add(this, &VelmoraCraftPendingEquipPopup::OnBtnEquipClick);
}

void VelmoraCraftPendingEquipPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_txtTitle || !_btnEquip || !_itemView) {
    Log::Error(
        "VelmoraCraftPendingEquipPopup is missing references. Assign title, equip button and item view.",
        this);
    return Hide(true);
  }
  auto* craft = ParameterAs<VelmoraCraftResult>();
  _pendingCraftResult = craft ? *craft : VelmoraCraftResult::Failed;
  if (!HasCraft()) return Hide(true);
  _txtTitle->SetText("New spell crafted");
  _itemView->Bind(nullptr, _pendingCraftResult.CraftedItem, false, true);
}

void VelmoraCraftPendingEquipPopup::OnBtnEquipClick() {
  if (!HasCraft()) return;
  // Passes a temporary copy, because a listener that hides the window makes OnHidden reset the
  // member.
  OnEquipConfirmed(VelmoraCraftResult(_pendingCraftResult));
  Hide(false);
}

void VelmoraCraftPendingEquipPopup::OnHidden() {
  UIPopup::OnHidden();
  _pendingCraftResult = VelmoraCraftResult::Failed;
}

}  // namespace Quillora::UI
