#pragma once

#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"
#include "frameworks/ui/SceneManager/Transition.h"

namespace Orvo::UI {

// Covers the screen with tiles that grow row by row, from below, and go again from above. What stands in the
// middle comes last and goes first; some of it hops in turn meanwhile.
class TileTransition : public Transition {
  COMPONENT(TileTransition)
protected:
  void OnWake() override;
  void OnUpdate() override;
  void OnRectChanged() override;  // as many tiles as the screen needs
  float MoveSeconds() const override;
  void Pose(float seconds, bool closes) override;

private:
  struct Row {
    std::vector<engine::Ref<engine::SceneObject>> Tiles;
  };
  void AddTile(Row& row, engine::Vector2 place, engine::Color color);
  float DelayOf(int row) const { return _rowDelay * static_cast<float>(row); }

  const engine::Sprite* _sprite = nullptr;
  engine::Vector2 _tileSize{100, 100};
  engine::Vector2 _step{100, 100};  // to the next tile and to the next row, half of whose tiles are shifted
  std::vector<engine::Color> _colors;  // three: no two tiles that touch are alike
  float _growSeconds = 0.12f, _rowDelay = 0.02f;

  engine::Ref<engine::RectTransform> _tiles, _middle;  // a tile lies behind the middle
  engine::Ref<engine::SceneObject> _hopping;           // its children hop
  float _hopHeight = 30, _hopSeconds = 0.3f;

  std::vector<Row> _rows;  // from below
  std::vector<engine::Vector2> _hopPlaces;
  float _hopTime = 0;
};

}  // namespace Orvo::UI
