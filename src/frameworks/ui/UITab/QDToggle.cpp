/*
 * Shows one toggle of a group at a time: Show() goes through the group, which hides its current
 * toggle and switches the new one on via SetVisible(). On waking, the first active toggle claims
 * an empty group, and later ones switch themselves off.
 */
#include "frameworks/ui/UITab/QDToggle.h"

#include "engine/base/Log.h"

namespace Orvo::Utils {

DESCRIBE(QDToggleGroup) {}
DESCRIBE(QDToggleEffect) {}
DESCRIBE(QDToggle) {
  FIELDS(group, effect);
  METHODS(Show, Hide);
}

void QDToggleGroup::ChangeTab(QDToggle* toggle) {
  // Hiding comes first, so showing the current toggle again leaves it visible.
  if (current) current->SetVisible(false);
  current = toggle;
  toggle->SetVisible(true);
}

void QDToggleGroup::HideTab(QDToggle* toggle) {
  // Hiding some other toggle leaves the current one in place.
  if (current == toggle) current = nullptr;
  toggle->SetVisible(false);
}

void QDToggleEffect::Visable() {
  Owner()->SetActive(true);
}
void QDToggleEffect::Disable() {
  Owner()->SetActive(false);
}

void QDToggle::Show() {
  if (group) group->ChangeTab(this);
}
void QDToggle::Hide() {
  if (group) group->HideTab(this);
}

void QDToggle::SetVisible(bool visible) {
  if (!effect) return Owner()->SetActive(visible);
  visible ? effect->Visable() : effect->Disable();
}

void QDToggle::OnWake() {
  if (!group) return LogMissingGroup();
  if (!Owner()->IsActive()) return;
  if (!group->Current()) return Show();
  if (group->Current() != this) Owner()->SetActive(false);
}

void QDToggle::LogMissingGroup() const {
  engine::Log::Error(Name(), this);
}

}  // namespace Orvo::Utils
