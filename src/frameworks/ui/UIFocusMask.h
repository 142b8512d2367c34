#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Covers over the screen, also with a hole in them.

namespace Orvo::UI {

// Scales its element until it covers its parent, whatever shape that has. For pictures that fill the screen.
class CoverParent : public engine::Component {
  COMPONENT(CoverParent)
protected:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

private:
  void Fit();

  engine::Vector2 _fitted;  // the parent's size at the last fit
};

// A picture with a hole: it is drawn only where another picture's shape is not.
class CutoutMaskUI : public engine::Image {
  COMPONENT(CutoutMaskUI)
public:
  void Draw(engine::DrawList& list, const engine::Look& look) override;

private:
  engine::Ref<engine::Image> _hole;
};

}  // namespace Orvo::UI

namespace Sorvani::Utils {

enum class FocusMaskShape { Circle, Rectangle };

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
