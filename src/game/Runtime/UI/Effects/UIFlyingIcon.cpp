/*
 * Fills a pooled icon with its picture and amount, and puts it under a container, centred and with
 * turn and scale reset.
 */
#include "game/Runtime/UI/Effects/UIFlyingIcon.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIFlyingIcon) {
  FIELDS(_imgIcon, _txtAmount);
}

void UIFlyingIcon::Bind(const Sprite* icon, const std::string& amountText) {
  if (_imgIcon) {
    _imgIcon->SetSprite(icon);
    _imgIcon->SetEnabled(icon != nullptr);
  }
  if (!_txtAmount) return;
  _txtAmount->SetText(amountText);
  _txtAmount->Owner()->SetActive(!amountText.empty());
}

void UIFlyingIcon::Join(RectTransform* container) {
  Owner()->SetParent(container->Owner(), false);
  GetRect()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  GetRect()->SetPivot({0.5f, 0.5f});
  // A pooled icon may still carry the turn and scale of its last flight.
  Owner()->SetLocalRotation(0);
  SetScale(1);
}

}  // namespace Quillora::UI
