#pragma once

#include "engine/ui/Label.h"
#include "game/CPI_Mode4/CpiMode4SlotView.h"

namespace Quillora::CpiMode4 {

class CpiMode4ModeController;

// Which sprites show a token; a multiplier has none.
struct TokenPictures {
  const engine::Sprite *Icon = nullptr, *RarityFrame = nullptr;
  static TokenPictures Of(const CpiMode4ModeController& controller, CpiMode4SlotToken token);
};

// "Fire + Ice x3 = ?" above the battle: what the slots will hold once all crafted tokens lie in them. The
// answer is the shot that comes of it, shown when no slot is empty.
class CpiMode4RiddleView : public engine::Component {
  COMPONENT(CpiMode4RiddleView)
public:
  void Show(const CpiMode4ModeController& controller);

private:
  std::vector<engine::Ref<CpiMode4SlotView>> _tokens;
  std::vector<engine::Ref<engine::SceneObject>> _pluses;  // before the second token, and the third
  engine::Ref<engine::SceneObject> _question;
  engine::Ref<engine::Image> _answer;
};

}  // namespace Quillora::CpiMode4
