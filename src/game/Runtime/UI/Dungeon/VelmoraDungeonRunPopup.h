#pragma once

#include "engine/base/Callback.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Dungeon/Core/DungeonRunResult.h"

namespace Quillora::UI {

struct VelmoraDungeonRunPopupParam {
  Dungeon::Core::DungeonRunResult RunResult;
  engine::Callback<void()> OnClosed;  // however it was closed
};

// Base of the popups that tell how a run, or a sweep, has ended. They only show it: whoever opens them pays.
class VelmoraDungeonRunPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraDungeonRunPopup)
public:
  void OnCloseClick() override { Hide(true); }

protected:
  void OnShowing() override;
  void OnHidden() override;
  virtual bool HasReferences() const { return true; }
  virtual void ShowResult(const Dungeon::Core::DungeonRunResult& result) {}
};

}  // namespace Quillora::UI
