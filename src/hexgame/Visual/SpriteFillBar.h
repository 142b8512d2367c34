#pragma once

#include "engine/graphics/Renderer.h"

namespace Tarnholm {

// A small bar in the world, such as a building's progress.
class SpriteFillBar : public engine::Component {
  COMPONENT(SpriteFillBar)
public:
  void SetValue(float normalized);
  void SetVisible(bool visible);

private:
  engine::Ref<engine::SceneObject> _fill;  // shows the value by its width
  engine::Ref<engine::Renderer> _background;
  bool _hideWhenNotVisible = true;
};

}  // namespace Tarnholm
