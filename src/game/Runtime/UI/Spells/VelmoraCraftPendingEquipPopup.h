#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Spells/VelmoraSpellCompareItemView.h"

namespace Quillora::UI {

// A new spell for an empty slot, in scenes where the player equips by hand. Shown with its
// VelmoraCraftResult.
class VelmoraCraftPendingEquipPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraCraftPendingEquipPopup)
public:
  engine::Event<const VelmoraCraftResult&> OnEquipConfirmed;

  void OnBtnEquipClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;

private:
  bool HasCraft() const {
    return _pendingCraftResult.Success && !_pendingCraftResult.RequiresChoice &&
           _pendingCraftResult.CraftedItem;
  }

  engine::Ref<engine::Label> _txtTitle;
  engine::Ref<engine::Button> _btnEquip;
  engine::Ref<VelmoraSpellCompareItemView> _itemView;

  VelmoraCraftResult _pendingCraftResult = VelmoraCraftResult::Failed;
};

}  // namespace Quillora::UI
