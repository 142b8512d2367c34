/*
 * Keeps one tab of a group selected at a time, and flips a toggle from a button. A tab joins its
 * group on waking; a tap or the default flag then goes through the group's ChangeTab, which
 * deselects the current tab before it selects the new one. Each tab passes its new state on to the
 * effect beside it, if there is one. Taps raise the tabs' events, while ActiveMe changes the
 * selection silently.
 */
#include "frameworks/ui/offered/Tabs.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UITabGroup) {}
DESCRIBE(UITabEffect) {
  FIELDS(img, normalImgColor, selectedImgColor, text, normalTextColor, selectedTextColor, moveObj, normalPos,
         selectedPos, scaleObj, normalScale, selectedScale, imgSpr, normalSprite, selectedSprite);
}
DESCRIBE(UITabButton) {
  FIELDS(group, isDefault, soundSelected, onTabSelected, onTabDeselected);
  METHODS(ActiveMe);
}

// A tap on the current tab deselects and selects it again, so both of its events fire once more.
// The tab is used unchecked and must not be null.
void UITabGroup::ChangeTab(UITabButton* tab, bool triggerEvent) {
  if (_current) _current->Deselect(triggerEvent);
  _current = tab;
  tab->Select(triggerEvent);
}

void UITabEffect::Play(bool selected) {
  if (img) img->SetColor(selected ? selectedImgColor : normalImgColor);
  if (text) text->SetColor(selected ? selectedTextColor : normalTextColor);
  if (moveObj) moveObj->SetAnchoredPosition(selected ? selectedPos : normalPos);
  if (scaleObj) scaleObj->SetLocalScale(selected ? selectedScale : normalScale);
  if (imgSpr) imgSpr->SetSprite(selected ? selectedSprite : normalSprite);
}

void UITabButton::OnWake() {
  _effect = GetComponent<UITabEffect>();
  if (!group) return Log::Exception(Name(), std::runtime_error("Pls add tab group"));
  group->Subcribe(this);
}

void UITabButton::OnStart() {
  if (isDefault) ActiveMe();
}

void UITabButton::OnPointerClick(const PointerEvent&) {
  if (group) group->ChangeTab(this, true);
  PlaySFX(soundSelected);
}

void UITabButton::ActiveMe() {
  if (group) group->ChangeTab(this, false);
}

// Listeners run before the look and IsSelected() change, so a handler still reads the old state.
void UITabButton::Select(bool triggerEvent) {
  if (triggerEvent) onTabSelected();
  if (_effect) _effect->Play(true);
  _isSelected = true;
}

void UITabButton::Deselect(bool triggerEvent) {
  if (triggerEvent) onTabDeselected();
  if (_effect) _effect->Play(false);
  _isSelected = false;
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UIToggleButton) {
  FIELDS(_toggle, _onClickChangeEvent, _interaction);
  METHODS(OnButtonClick, SetValue, SetInteraction);
}

void UIToggleButton::OnButtonClick() {
  if (!_interaction || !_toggle) return;
  _toggle->SetOn(!_toggle->IsOn());
  // Sends what the toggle reports after the switch, not the value asked for.
  _onClickChangeEvent(_toggle->IsOn());
}

void UIToggleButton::SetValue(bool value) {
  if (_toggle) _toggle->SetOn(value);
}

}  // namespace Sorvani::UI
