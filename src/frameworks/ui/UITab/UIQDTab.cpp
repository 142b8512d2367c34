/*
 * Makes one tab of a group current, by a tap, a number or as the default: these lead to
 * OnBaseClick() and from there to the group. The group frees the former tab's button and locks the
 * new one's, and SetInteraction() switches the looks along with them. Without a group no tab
 * becomes current.
 */
#include "frameworks/ui/UITab/UIQDTab.h"

#include <fmt/format.h>

#include "engine/base/Log.h"

namespace Orvo::UI {

DESCRIBE(UIQDTabBaseEffect) {}
DESCRIBE(UIQDTabGroup) {}
DESCRIBE(UIQDTab) {
  FIELDS(group, effect, isDefault, autoAddListener, btn, btnQd);
  METHODS(OnBaseClick);
}
DESCRIBE(UIQDTabController) {
  FIELDS(_lstTabs);
}

void UIQDTabGroup::ChangeTab(UIQDTab* tab) {
  // The former tab is freed before the new one is locked, so selecting the current tab again
  // leaves it locked.
  if (current) current->SetInteraction(true);
  current = tab;
  tab->SetInteraction(false);
}

void UIQDTab::OnWake() {
  if (!_button) _button = btn;  // it may have been selected before
  if (!_button) FindButton(autoAddListener);
  if (isDefault) OnBaseClick();
}

void UIQDTab::FindButton(bool listen) {
  _button = GetComponent<engine::Button>();
  if (!btnQd) btnQd = GetComponent<UIButton>();
  if (_button && listen) _button->OnClick.Add(this, &UIQDTab::OnBaseClick);
}

void UIQDTab::OnBaseClick() {
  if (!_button) _button = btn;
  // A selection before OnWake() finds the button and listens here; OnWake() then sees _button set
  // and adds no second listener.
  if (!_button) FindButton(true);
  if (group) group->ChangeTab(this);
}

void UIQDTab::SetInteraction(bool interaction) {
  // Without a button the effect isn't played either.
  if (!_button) return;
  _button->SetInteractable(interaction);
  if (btnQd) btnQd->SetInteractable(interaction);
  if (effect) effect->Play(interaction);
}

void UIQDTabController::RegisterTab(UIQDTab* tab) {
  if (std::find(_lstTabs.begin(), _lstTabs.end(), tab) != _lstTabs.end()) {
    return engine::Log::Error("Error!!! Same tab", this);
  }
  _lstTabs.emplace_back(tab);
}

void UIQDTabController::ShowTab(int index) {
  if (index < 0 || index >= static_cast<int>(_lstTabs.size())) {
    return engine::Log::Error(fmt::format("Error!!! Not found item {}", index), this);
  }
  if (UIQDTab* tab = _lstTabs[static_cast<size_t>(index)]) tab->OnBaseClick();
}

}  // namespace Orvo::UI
