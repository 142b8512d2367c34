#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
class LineRenderer;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace Quillora {

class VelmoraMapRenderer;
class VelmoraTDResourceManager;

// What belongs to a map besides its pictures.
struct MapMood {
  int MapId = 0;
  std::string Name;            // "the Night Desert"; a dungeon has none
  engine::Color Above, Below;  // where the land ends
  engine::Color Scrim;         // behind the top of the HUD
  std::string Music;
  std::string Weather;  // what is in the air, if anything
  DESCRIBED(MapMood)
};

// Fits the battle's picture to the HUD on every screen: a world unit is always as many HUD pixels long, and
// the lane divides the space above the HUD's panel in the same way. The map's colours fill what is left.
class BattleScenery : public engine::Component {
  COMPONENT(BattleScenery)
public:
  std::string NameOfMap(int mapId) const;  // may be empty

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

// The landscape of a stage: the land behind all of its rooms, the path along the lane, and obstacles
// scattered above and below it. The same stage always looks the same.
class VelmoraMapRenderer : public engine::Component {
  COMPONENT(VelmoraMapRenderer)
public:
  float MapMinX() const { return _mapMinX; }  // where the first room begins
  float LaneY() const { return _laneY; }
  float RoomWidth() const { return _roomWidthOverride > 0.01f ? _roomWidthOverride : 8; }
  int MapId() const { return _mapId; }  // of what is shown; 0 for nothing
  float LandBottomY() const;
  // For whoever tunes it: the lowest and the highest y of each strip.
  struct Strips {
    engine::Vector2 Land, Path, TopObstacles, BottomObstacles;
  };
  Strips GetStrips() const;

  // Replaces the landscape. Map 0 is that of the chapter, seed 0 that of the stage.
  void Rebuild(VelmoraTDResourceManager* resourceManager, int chapter, int stage, int stageRoomCount,
               float stageStartX, float roomWidth, int mapIdOverride = 0, int mapStageSeed = 0);
  void ClearVisual();
  static int ResolveMapIdForChapter(int chapter);
  // Draws the pictures of a chapter ahead of time, in the background.
  static void Prepare(VelmoraTDResourceManager& resourceManager, int chapter);

  static float GetRoomStartX(float stageStartX, float roomWidth, int room);
  static float GetRoomCenterX(float stageStartX, float roomWidth, int room);

protected:
  void OnDestroy() override { ClearVisual(); }

private:
  struct Band {
    const char* Name;
    float MinY, MaxY;
    float StepX, Fill;
  };

  void EnsureMapVisualRoot();
  void BuildMapBackgroundLayers(VelmoraTDResourceManager& resourceManager, float startX, float width);
  void CreateMapBackgroundLayer(const char* name, const engine::Sprite* sprite, engine::Vector2 center,
                                engine::Vector2 size, int sortingOrder);
  void BuildObstacles(float startX, float endX, unsigned seed);
  void SpawnObstacles(float startX, float endX);
  Band TopBand() const;
  Band BottomBand() const;
  void SpawnObstaclesInBand(const Band& band, float startX, float endX);
  bool TryPlaceObstacleAtX(const Band& band, float baseX, float startX, float endX);
  void PlaceObstacle(const Band& band, engine::Vector2 place, const engine::Sprite* sprite, float scale,
                     bool isMirrored);

  float _mapMinX = -4;
  float _laneY = 0, _laneHeight = 1.8f;
  float _roomWidthOverride = 8;
  float _backgroundHeight = 8;
  float _landBeyond = 0;  // how far the land goes on at both ends, for wide screens
  // The obstacles' bands, counted from the lane's edge.
  float _topObstacleBandHeight = 2.5f, _bottomObstacleBandHeight = 2.5f;
  float _topLanePaddingY = 0.2f, _bottomLanePaddingY = 0.2f;
  float _topObstacleStepX = 2.25f, _bottomObstacleStepX = 2.25f;
  float _topObstacleFill = 0.85f, _bottomObstacleFill = 0.85f;  // the part of the places that is taken
  float _obstacleJitterX = 0.45f;
  float _obstacleMinDistance = 1;
  int _obstaclePlacementAttempts = 4;
  float _obstacleScaleMin = 0.8f, _obstacleScaleMax = 1.2f;
  engine::Ref<engine::SceneObject> _mapVisualRoot;
  int _backgroundSortingOrder = -100, _backgroundLineSortingOrder = -90;
  int _obstacleSortingOrder = -50;  // of one on the lane; nearer ones are drawn over farther ones
  float _backgroundZ = 0, _obstacleZ = 0;
  int _mapRandomSeedOffset = 1000;

  engine::Ref<engine::SceneObject> _backgroundRoot, _obstacleRoot;
  std::vector<engine::Ref<engine::SceneObject>> _mapVisualObjects;
  std::vector<const engine::Sprite*> _obstacleSpriteBuffer;
  std::vector<engine::Vector2> _placed;  // obstacles of this build
  int _mapId = 0;
};

}  // namespace Quillora
