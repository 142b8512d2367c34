/*
 * Shows a nest as locked, empty or with an egg in it, and reports taps by index. Each Bind call
 * first goes through Show, which switches the parts and clears the mark, and then sets the time or
 * the cost, so SetNotiVisible has to come after it.
 */
#include "game/Runtime/UI/Pets/UIEggIncubateSlot.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIEggIncubateSlot) {
  FIELDS(_button, _slotIndex, _eggItem, _imgEggIcon, _readyWobble, _txtTime, _objLocked, _objUnlock,
         _objEmpty, _objNoti, _objIncubating, _objReady, _txtUnlockCost);
}

void UIEggIncubateSlot::OnWake() {
  // A button set in the scene goes first; otherwise the one on the same object is used, if there
  // is one.
  if (!_button) _button = GetComponent<Button>();
  if (_button) _button->OnClick.Add(this, &UIEggIncubateSlot::OnSlotClick);
  if (_eggItem) _eggItem->Clicked.Add(this, &UIEggIncubateSlot::OnEggClick);
}

void UIEggIncubateSlot::Show(Look look, const std::optional<EggData>& egg, const std::string& label) {
  const Look before = std::exchange(_look, look);
  auto show = [](SceneObject* object, bool isShown) {
    if (object) object->SetActive(isShown);
  };
  show(_objLocked, look == Look::Locked);
  show(_objUnlock, look != Look::Locked);
  show(_objEmpty, look == Look::Empty);
  show(_objIncubating, look == Look::Incubating);
  SetNotiVisible(false);
  if (_eggItem) {
    _eggItem->BindEgg(egg, label);
    _eggItem->Owner()->SetActive(egg.has_value());
  }
  // Without an egg the icon gets no sprite, so that of an earlier egg isn't kept.
  ShowSprite(_imgEggIcon, egg ? CommonIcons::Egg(egg->Id) : nullptr);
  // A place that was bought, an egg that was laid.
  const bool isNews = before != Look::Unknown && before < look;
  // Compares places in the enum: a nest that goes from Locked to Empty or on to Incubating
  // punches, one whose egg is gone doesn't, and neither does the first bind.
  if (isNews) PunchScale(Owner(), {0.1f, 0.1f, 0}, 0.4f, 5, 0.6f).SetUnscaled();
}

void UIEggIncubateSlot::BindLocked(int unlockCost, int64_t gemBalance) {
  Show(Look::Locked, {}, "");
  SetTime("", false);
  // A negative cost is shown as 0.
  if (_txtUnlockCost) _txtUnlockCost->Setup(std::max(0, unlockCost), static_cast<double>(gemBalance));
}

void UIEggIncubateSlot::BindEmpty() {
  Show(Look::Empty, {}, "");
  SetTime("", false);
}

void UIEggIncubateSlot::BindEgg(const EggData& egg, const std::string& label, const std::string& time,
                                bool isReady) {
  // A blank label falls back to "Egg", so the card always has a name.
  Show(Look::Incubating, egg, IsBlank(label) ? "Egg" : label);
  SetTime(time, isReady);
}

void UIEggIncubateSlot::SetTime(const std::string& time, bool isReady) {
  if (_txtTime) {
    _txtTime->SetText(isReady ? "Ready!" : time);
    _txtTime->SetColor(isReady ? ReadyTimeColor : Color::White);
  }
  if (_objReady) _objReady->SetActive(isReady);
  if (_readyWobble) _readyWobble->SetEnabled(isReady);
}

void UIEggIncubateSlot::SetNotiVisible(bool isVisible) {
  if (_objNoti) _objNoti->SetActive(isVisible);
}

void UIEggIncubateSlot::OnSlotClick() {
  // With an egg inside, the tap is left to the egg's card, whose handler calls OnEggClick
  // directly.
  if (_look != Look::Incubating) OnEggClick();
}

void UIEggIncubateSlot::OnEggClick() {
  if (_slotIndex >= 0) Clicked(_slotIndex);
}

}  // namespace Quillora::UI
