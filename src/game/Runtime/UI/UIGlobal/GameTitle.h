#pragma once

#include "engine/ui/Canvas.h"

namespace Quillora::UI {

// Covers the start with the game's name, then goes for good. Counts real time.
class GameTitle : public engine::Component {
  COMPONENT(GameTitle)
protected:
  void OnStart() override;

private:
  engine::Routine ShowThenGo();

  engine::Ref<engine::CanvasGroup> _group;
  float _staySeconds = 1.3f, _fadeSeconds = 0.3f;
};

}  // namespace Quillora::UI
