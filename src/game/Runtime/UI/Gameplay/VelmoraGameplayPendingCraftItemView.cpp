/*
 * Fills a button with two sprites and a tap handler, and can be bound again whenever the spell
 * changes.
 */
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPendingCraftItemView.h"

#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraGameplayPendingCraftItemView) {
  FIELDS(_btnRoot, _imgRarity, _imgIcon);
}

void VelmoraGameplayPendingCraftItemView::Bind(const Sprite* raritySprite, const Sprite* iconSprite,
                                               bool interactable, Callback<void()> onClick) {
  ShowSprite(_imgRarity, raritySprite);
  ShowSprite(_imgIcon, iconSprite);
  if (!_btnRoot) return;
  // Old handlers go first, or a view bound twice would run both. If it is not interactable, none
  // is added.
  _btnRoot->OnClick.RemoveAll();
  _btnRoot->SetInteractable(interactable);
  if (auto* image = _btnRoot->GetComponent<Image>()) image->SetRaycastTarget(interactable);
  if (interactable && onClick) _btnRoot->OnClick.Add(this, std::move(onClick));
}

}  // namespace Quillora::UI
