#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"

#include "engine/base/Log.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

using namespace engine;

DESCRIBE(VelmoraSpellInfoPopup) {
  BASE(UIPopup);
  FIELDS(_spellView, _btnClose);
}

void VelmoraSpellInfoPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("VelmoraSpellInfoPopup is missing UI references.", this);
  _btnClose->OnClick.Add(static_cast<UIPopup*>(this), &UIPopup::OnCloseClick);
}

void VelmoraSpellInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  if (VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance()) game->InitializeRuntime();
  Item item = HasReferences() ? ResolveItemFromParameter() : nullptr;
  if (!item) return Hide(true);
  _spellView->Bind(nullptr, item, false, false);
}

VelmoraSpellInfoPopup::Item VelmoraSpellInfoPopup::ResolveItemFromParameter() {
  if (auto* item = ParameterAs<Item>()) return *item;
  auto* craft = ParameterAs<VelmoraCraftResult>();
  if (!craft) return nullptr;
  return craft->CraftedItem ? craft->CraftedItem : craft->ExistingItem;
}

}  // namespace Quillora
