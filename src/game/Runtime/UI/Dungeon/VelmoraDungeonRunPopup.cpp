#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"

#include <utility>

#include "engine/base/Log.h"

namespace Quillora::UI {

DESCRIBE(VelmoraDungeonRunPopup) {
  BASE(UIPopup);
}

void VelmoraDungeonRunPopup::OnShowing() {
  UIPopup::OnShowing();
  auto* param = ParameterAs<VelmoraDungeonRunPopupParam>();
  if (!param) return Hide(true);
  if (HasReferences()) return ShowResult(param->RunResult);
  engine::Log::Error(std::string(GetType().ShortName()) + " is missing UI references.", this);
  Hide(true);
}

void VelmoraDungeonRunPopup::OnHidden() {
  UIPopup::OnHidden();
  // Also when it was hidden before it had appeared.
  auto* param = ParameterAs<VelmoraDungeonRunPopupParam>();
  if (auto onClosed = param ? std::exchange(param->OnClosed, {}) : nullptr) onClosed();
}

}  // namespace Quillora::UI
