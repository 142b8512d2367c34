#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "frameworks/ui/Utils/NewestWish.h"

namespace Sorvani::Utils {

enum class FocusMaskShape { Circle, Rectangle };
DESCRIBED_ENUM(FocusMaskShape)

// A cover over the whole screen with a hole in it, which closes in on a point. A new show or hide ends the
// running one quietly.
class UIFocusMaskController : public Orvo::ManualSingletonMono<UIFocusMaskController> {
  COMPONENT(UIFocusMaskController)
public:
  using Shape = FocusMaskShape;
  struct Param {
    engine::Vector2 ScreenPoint;
    engine::Vector2 Scale{1, 1};  // of the hole
    FocusMaskShape Shape = FocusMaskShape::Circle;
  };

  engine::Task<> Show(Param p, float delaySecond = 0);
  // Opens the hole until it is larger than the screen.
  engine::Task<> Hide();

protected:
  void OnInstanceWake() override;

private:
  engine::Tween ScaleHole(engine::Vector2 scale);

  engine::Ref<engine::RectTransform> _rTrans;
  std::vector<engine::Ref<Orvo::Utils::QDToggle>> _lstToggleShapes;
  float _durSecond = 0.3f;

  Orvo::UI::NewestWish _newest;
};

}  // namespace Sorvani::Utils
