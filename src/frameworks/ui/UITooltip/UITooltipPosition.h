#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/UITab/QDToggle.h"

namespace Sorvani::UI {

class UITooltipContent;

// The frame of a tooltip on one side of its point. On which side it lies is up to its own layout.
class UITooltipPosition : public engine::Component {
  COMPONENT(UITooltipPosition)
public:
  struct PosSetting {
    engine::Vector2 ScreenPoint;  // pixels
    bool EnableBg = true;
    engine::Vector2 Size;  // of the content
  };
  void Show(const PosSetting& setting);
  void AttachContent(UITooltipContent* content);
  void Hide();

protected:
  void OnDisable() override { _tweener.Kill(); }

private:
  engine::Ref<Orvo::Utils::QDToggle> _qdToggle;
  engine::Ref<engine::RectTransform> _rTrans, _rTransContent;
  engine::Ref<engine::SceneObject> _objBackground;
  float _fromScale = 0.3f, _toScale = 1;
  float _duration = 0.5f;

  engine::Tween _tweener;
};

}  // namespace Sorvani::UI
