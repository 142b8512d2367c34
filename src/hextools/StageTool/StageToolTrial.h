#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace Tarnholm {

// While a stage of the editor is tried in the real game: it leads back to the editor, by a button and after
// the battle. The player's own game doesn't hear of it.
class StageToolTrial : public engine::Component {
  COMPONENT(StageToolTrial)
public:
  static void Begin(int stageId);
  // The stage that was tried last, for the editor to go on with it; once.
  static std::optional<int> TakeStage();

  void Back();

protected:
  void OnUpdate() override;
};

}  // namespace Tarnholm
