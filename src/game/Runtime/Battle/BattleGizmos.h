#pragma once

#include "engine/graphics/Renderer.h"

namespace Quillora {

class VelmoraBattleManager;
class VelmoraMapRenderer;

// For developers: the rooms of the stage with their strips of land, where the wizard stops and where enemies
// appear. The present room is green, places that its wave takes are filled.
class BattleGizmos : public engine::Renderer {
  COMPONENT(BattleGizmos)
public:
  engine::Rect WorldBounds() const override { return {-1e4f, -1e4f, 2e4f, 2e4f}; }
  void Draw(engine::DrawList& list) override;

private:
  void DrawRoom(engine::DrawList& list, const VelmoraMapRenderer& map, int room) const;

  engine::Ref<VelmoraBattleManager> _battle;
};

}  // namespace Quillora
