#pragma once

#include "engine/graphics/Renderer.h"
#include "hexgame/Hex/HexGrid.h"

namespace engine {
class Camera;
}

namespace Tarnholm {

class HexGridBehaviour;

// For developers: outlines all tiles in their area's colour. A tap marks a tile and those around it, the
// second mouse button shows the way from there.
class HexGridGizmos : public engine::Renderer {
  COMPONENT(HexGridGizmos)
public:
  engine::Rect WorldBounds() const override;
  void Draw(engine::DrawList& list) override;

protected:
  void OnUpdate() override;

private:
  engine::Color ColorOf(const HexTile& tile) const;

  engine::Ref<HexGridBehaviour> _gridBehaviour;
  engine::Ref<engine::Camera> _mainCamera;
  int _highlightRange = 3;

  std::optional<HexCoord> _selected;
  std::vector<HexCoord> _highlighted, _path;
};

}  // namespace Tarnholm
