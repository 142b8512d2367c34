/*
 * Draws an egg's icon and name and passes a tap on with the egg's data.
 */
#include "game/Runtime/UI/Pets/UIEggItem.h"

#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIEggItem) {
  FIELDS(_button, _imgIcon, _txtName);
}

void UIEggItem::OnWake() {
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIEggItem::OnBtnClick);
}

// The egg is kept for the tap; with none bound, the name is still set but OnBtnClick stays silent.
void UIEggItem::BindEgg(const std::optional<EggData>& egg, const std::string& nameText) {
  _eggData = egg;
  ShowSprite(_imgIcon, egg ? CommonIcons::Egg(egg->Id) : nullptr);
  if (_txtName) _txtName->SetText(nameText);
}

void UIEggItem::OnBtnClick() {
  if (_eggData) Clicked(*_eggData);
}

}  // namespace Quillora::UI
