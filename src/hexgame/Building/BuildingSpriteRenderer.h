#pragma once

#include "hexgame/Building/BuildingRenderer.h"

namespace engine {
class SpriteRenderer;
}

namespace Tarnholm {

// Draws a building by one still picture for each star: Farmland_2, and Farmland_build while it is built.
class BuildingSpriteRenderer : public BuildingRenderer {
  COMPONENT(BuildingSpriteRenderer)
protected:
  void ApplyStar() override;
  void ApplyConstruction() override { ApplyStar(); }

private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
};

}  // namespace Tarnholm
