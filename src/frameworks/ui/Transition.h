#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Orvo::UI {

// Changes to another scene behind a cover, which closes, waits until the new scene was drawn, and opens:
//
//   Transition::Load("scene_main");
//
// Its look is the template "Transition" in templates/ui/transition.json; a game has its own in a file of that
// name. This class fades it in and out.
class Transition : public engine::Component {
  COMPONENT(Transition)
public:
  // Closes `delay` seconds from now. While one runs, further wishes are ignored. A scene that doesn't exist
  // is logged, and nothing happens.
  static void Load(const std::string& scene, float delay = 0);
  static bool IsRunning();

protected:
  virtual float MoveSeconds() const { return _moveSeconds; }  // to close, and to open
  // Shows the cover as it is so many seconds after it began to close or open.
  virtual void Pose(float seconds, bool closes);

private:
  engine::Routine Run(std::string scene, float delay);
  engine::Routine Move(bool closes);

  float _moveSeconds = 0.3f;
  // How long it stays closed before the scene changes. The caller can still close its windows behind it.
  float _closedSeconds = 0.55f;
};

// Covers the screen with tiles that grow row by row from below and vanish from above. The picture in the
// middle comes last and goes first; its parts hop in turn.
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
  engine::Vector2 _step{100, 100};     // to the next tile and row; every second row is shifted by half a step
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
