#pragma once

#include "engine/ui/Button.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Spells/VelmoraSpellCompareItemView.h"

namespace Quillora {

// One spell, to be read. Shown with a spell (Item) or with a VelmoraCraftResult.
class VelmoraSpellInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraSpellInfoPopup)
public:
  using Item = std::shared_ptr<VelmoraItem>;
  static constexpr const char* PopupName = "VelmoraSpellInfo";

protected:
  void OnInit() override;
  void OnShowing() override;

private:
  bool HasReferences() const { return _spellView && _btnClose; }
  Item ResolveItemFromParameter();

  engine::Ref<VelmoraSpellCompareItemView> _spellView;
  engine::Ref<engine::Button> _btnClose;
};

}  // namespace Quillora
