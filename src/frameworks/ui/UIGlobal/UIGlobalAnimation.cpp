/*
 * Moves the HUD's elements to match one setting at a time. Adding a setting records it and starts
 * a transition; removing the last recorded one falls back to the one before. Every transition
 * passes through Setup, which matches elements to wishes by name, turns pointer input off for the
 * moves and raises OnSetup after them.
 */
#include "frameworks/ui/UIGlobal/UIGlobalAnimation.h"

#include <algorithm>

#include "frameworks/ui/UIGlobal/UIGlobalAnimationItem.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(SettingItemInfo) {
  FIELDS(Name, Enable, UseCustom, Anchor, AnchorPos);
}
DESCRIBE(SettingInfo) {
  FIELDS(Name, LstItems);
}
DESCRIBE(UIGlobalAnimation) {
  FIELDS(_lstItems, _raycaster, Lock);
}

void UIGlobalAnimation::AddSetting(const SettingRef& info) {
  if (!info) return;
  if (std::find(_lstVisibleSetting.begin(), _lstVisibleSetting.end(), info) == _lstVisibleSetting.end()) {
    _lstVisibleSetting.push_back(info);
  }
  Setup(info);
}

void UIGlobalAnimation::RemoveSetting(const SettingRef& info) {
  auto found = std::find(_lstVisibleSetting.begin(), _lstVisibleSetting.end(), info);
  if (found == _lstVisibleSetting.end()) return;
  if (found + 1 == _lstVisibleSetting.end()) {
    // With A and B recorded, removing B shows A; removing a lone setting shows an empty one, which
    // names no element and so hides them all.
    Setup(found == _lstVisibleSetting.begin() ? std::make_shared<SettingInfo>() : *(found - 1));
  }
  std::erase(_lstVisibleSetting, info);  // listeners may have changed the list
}

void UIGlobalAnimation::ForceShowSetting(const SettingRef& info) {
  Setup(info);
}

Task<> UIGlobalAnimation::Setup(SettingRef setting) {
  // A locked HUD still records settings in its list; it just starts no transition for them.
  if (Lock || !setting) co_return;
  CurrentInfo = setting;
  if (_raycaster) _raycaster->SetTakesPointer(false);
  std::vector<Task<>> moves;
  for (const Ref<UIGlobalAnimationItem>& item : _lstItems) {
    if (!item) continue;
    auto wish = std::find_if(setting->LstItems.begin(), setting->LstItems.end(),
                             [&](const SettingItemInfo& info) { return info.Name == item->Name(); });
    bool show = wish != setting->LstItems.end() && wish->Enable;
    moves.push_back(show ? item->Show(*wish) : item->Hide(false));
  }
  try {
    co_await WhenAll(std::move(moves));
  } catch (const TaskCancelled&) {  // an element went away; the HUD must not stay deaf
  }
  if (_raycaster) _raycaster->SetTakesPointer(true);
  OnSetup(CurrentInfo);
}

}  // namespace Sorvani::UI
