#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
class LineRenderer;
class SpriteRenderer;
}  // namespace engine

namespace Quillora {

class VelmoraMapRenderer;

// What belongs to a map besides its pictures.
struct MapMood {
  int MapId = 0;
  engine::Color Above, Below;  // where the land ends
  engine::Color Scrim;         // behind the top of the HUD
  std::string Music;
  std::string Weather;  // what is in the air, if anything
  DESCRIBED(MapMood)
};

// Frames the battle for the HUD: a world unit is as large as so many of its pixels, and the lane stands at
// the same part of what the HUD's panel leaves free on every screen. The rest of the picture takes the map's
// colours.
class BattleScenery : public engine::Component {
  COMPONENT(BattleScenery)
protected:
  void OnEnable() override { FitCamera(); }  // before the battle looks through it
  void OnLateUpdate() override;

private:
  void FitCamera();
  void Show(const MapMood& mood);

  engine::Ref<VelmoraMapRenderer> _map;
  engine::Ref<engine::Camera> _camera;
  engine::Vector2 _referenceResolution{1080, 1920};
  float _pixelsPerUnit = 135;
  float _panelHeight = 880;  // of the HUD, from below, in its pixels as the others
  float _laneFromTop = 600;  // on a screen of the reference size

  // These move with the camera.
  engine::Ref<engine::SpriteRenderer> _scrim;  // hangs from the upper edge
  engine::Ref<engine::LineRenderer> _below;    // what the land leaves free above the panel
  engine::Ref<engine::SceneObject> _weather;   // stays on the lane; its children are the kinds
  std::vector<MapMood> _moods;
  int _shownMap = 0;
};

}  // namespace Quillora
