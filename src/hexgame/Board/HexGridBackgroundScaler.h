#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class SpriteRenderer;
}

namespace Tarnholm {

class HexGridBehaviour;

// Stretches a picture over the whole board.
class HexGridBackgroundScaler : public engine::Component {
  COMPONENT(HexGridBackgroundScaler)
public:
  void ScaleToGrid();

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  engine::Vector2 FindScale(engine::Vector2 ratio) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;  // none: the one above
  engine::Ref<engine::SpriteRenderer> _background;  // none: the one on this object
  engine::Vector2 _padding;                         // more on each side, world units
  bool _keepAspect = true;                          // then it covers the board rather than leave a gap
  bool _fitWidth = true, _fitHeight = true;
  bool _centerToGrid = true;
  bool _autoScaleOnEnable = true;
  engine::Vector2 _centerOffset;
};

}  // namespace Tarnholm
