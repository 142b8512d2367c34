/*
 * Builds the picture of a stage and fits the camera to it. VelmoraMapRenderer::Rebuild clears the
 * old map, lays land and path side by side in copies, and scatters obstacles above and below the
 * lane from a seed, so that a stage looks the same each time. What it creates is listed in
 * _mapVisualObjects, from which ClearVisual removes it. BattleScenery follows in its late update:
 * it reads the lane, the land's lower edge and the map id from the renderer, places camera and
 * weather by them, and changes colours and music with the id.
 */
#include "game/Runtime/Battle/VelmoraMapRenderer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/AudioManager.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using engine::Random;
using engine::SceneObject;
using engine::Sprite;
using engine::SpriteRenderer;
using engine::Vector2;

DESCRIBE(MapMood) {
  FIELDS(MapId, Name, Above, Below, Scrim, Music, Weather);
}
DESCRIBE(BattleScenery) {
  FIELDS(_map, _camera, _referenceResolution, _pixelsPerUnit, _panelHeight, _laneFromTop, _scrim, _below,
         _weather, _moods);
}
DESCRIBE(VelmoraMapRenderer) {
  FIELDS(_mapMinX, _laneY, _laneHeight, _roomWidthOverride, _backgroundHeight, _landBeyond,
         _topObstacleBandHeight, _bottomObstacleBandHeight, _topLanePaddingY, _bottomLanePaddingY,
         _topObstacleStepX, _bottomObstacleStepX, _topObstacleFill, _bottomObstacleFill, _obstacleJitterX,
         _obstacleMinDistance, _obstaclePlacementAttempts, _obstacleScaleMin, _obstacleScaleMax,
         _mapVisualRoot, _backgroundSortingOrder, _backgroundLineSortingOrder, _obstacleSortingOrder,
         _backgroundZ, _obstacleZ, _mapRandomSeedOffset);
}

namespace {

SceneObject* EnsureChildRoot(SceneObject* parent, const char* name) {
  SceneObject* child = parent->Find(name);
  return child ? child : SceneObject::Create(name, parent);
}

// The picture of this map, else that of the first.
template <class Get>
const Sprite* OrOfFirstMap(int mapId, Get get) {
  // Even the first map may have none; then CreateMapBackgroundLayer gets null and leaves the layer
  // out.
  const Sprite* sprite = get(mapId);
  return sprite ? sprite : get(1);
}

// Each number has its own factor, so that swapping chapter and stage changes the mix. The products
// are unsigned and may wrap around; a result of 0 is raised to 1.
uint32_t BuildStageMapSeed(int offset, int chapter, int stage, int mapId) {
  auto part = [](int number, uint32_t factor) { return static_cast<uint32_t>(number) * factor; };
  uint32_t seed =
      static_cast<uint32_t>(offset) ^ part(stage, 19349663) ^ part(chapter, 73856093) ^ part(mapId, 83492791);
  return std::max(seed, 1u);
}

// Both ends get a slot, and the spacing is an upper limit: from 0 to 10 with 3 it takes ceil(3.33)
// + 1 = 5 slots, 2.5 apart. The minimum of two keeps count - 1 from being 0.
std::vector<float> BuildObstacleSlots(float startX, float endX, float spacing) {
  float width = endX - startX;
  int count = std::max(2, static_cast<int>(std::ceil(width / std::max(spacing, 0.1f))) + 1);
  std::vector<float> slots;
  for (int i = 0; i < count; ++i) {
    slots.push_back(startX + static_cast<float>(i) * width / static_cast<float>(count - 1));
  }
  return slots;
}

void Shuffle(std::vector<float>& list) {
  for (int count = static_cast<int>(list.size()); count > 1; --count) {
    std::swap(list[static_cast<size_t>(count - 1)], list[static_cast<size_t>(Random::Range(0, count))]);
  }
}

}  // namespace

void BattleScenery::OnLateUpdate() {
  FitCamera();
  if (!_map || !_camera) return;
  // The camera is fitted every time, as screen and safe area may change, but the mood is set only
  // when the map id changes.
  if (_shownMap == _map->MapId()) return;
  _shownMap = _map->MapId();
  // One without pictures of its own borrows those of the first.
  auto mood = std::ranges::find(_moods, _shownMap, &MapMood::MapId);
  if (!_moods.empty()) Show(mood == _moods.end() ? _moods.front() : *mood);
}

std::string BattleScenery::NameOfMap(int mapId) const {
  auto mood = std::ranges::find(_moods, mapId, &MapMood::MapId);
  return mood == _moods.end() ? "" : mood->Name;
}

void BattleScenery::FitCamera() {
  if (!_map || !_camera) return;
  engine::Vector2 screen = engine::Device::ScreenSize();
  engine::Rect safe = engine::Device::SafeArea();
  // The smaller ratio lets the whole reference area fit. Heights from here on are in reference
  // units: with a reference of 1080 x 1920, a screen of 1080 x 2400 gives scale 1 and height 2400.
  float scale = std::min(screen.x / _referenceResolution.x, screen.y / _referenceResolution.y);
  float height = screen.y / scale, safeTop = (screen.y - safe.Top()) / scale;
  // The lane keeps its share of the room between safe area and panel. With _laneFromTop 600 and
  // _panelHeight 720 the share is 600 / 1200 = 0.5; for height 2400 and safeTop 100 that puts it
  // at 100 + 0.5 * 1580 = 890.
  float lanePart = _laneFromTop / (_referenceResolution.y - _panelHeight);
  float laneFromTop = safeTop + lanePart * (height - safeTop - _panelHeight);

  _camera->SetOrthographicSize(height / _pixelsPerUnit / 2);
  engine::SceneObject* object = _camera->Owner();
  engine::Vector3 place = object->Position();
  // A lane 890 from the top of 2400 lies 310 above the centre, so at 100 pixels per unit the
  // camera stands 3.1 below the lane.
  place.y = _map->LaneY() + (laneFromTop - height / 2) / _pixelsPerUnit;
  object->SetPosition(place);
  if (_scrim) _scrim->Owner()->SetPosition({place.x, place.y + _camera->OrthographicSize()});
  if (_weather) _weather->SetPosition({place.x, _map->LaneY()});
  if (!_below) return;
  // From the land's lower edge to a little below the panel's upper one, which has round corners.
  constexpr float Corner = 80;
  float top = _map->LandBottomY();
  float bottom = place.y - _camera->OrthographicSize() + (_panelHeight - Corner) / _pixelsPerUnit;
  // If the land already reaches behind the panel there is no gap to fill. Otherwise the strip's
  // width is the height of the gap, and its centre the middle between both edges.
  _below->SetEnabled(top > bottom);
  _below->SetWidth(top - bottom);
  _below->Owner()->SetPosition({place.x, (top + bottom) / 2});
}

void BattleScenery::Show(const MapMood& mood) {
  _camera->SetBackgroundColor(mood.Above);
  if (_scrim) _scrim->SetColor(mood.Scrim);
  if (_below) _below->SetColor(mood.Below);
  if (_weather) {
    // A Weather that no child is named after switches them all off.
    for (engine::SceneObject* kind : _weather->Children()) kind->SetActive(kind->Name() == mood.Weather);
  }
  Orvo::AudioManager* audio = Orvo::AudioManager::Instance();
  if (!audio || mood.Music.empty()) return;
  // Walks through a copy, so that FadeOut may change the manager's list meanwhile. A mood without
  // music has returned above and leaves the playing music alone.
  for (const std::string& playing : std::vector(audio->ListIsPlayingMusic())) {
    if (playing != mood.Music) audio->FadeOut(playing, 1);
  }
  audio->PlayMusic(mood.Music);
}

// Rooms count from 1, and smaller numbers are taken as 1. With a start of 0 and a width of 10,
// room 3 starts at 20 and has its centre at 25.
float VelmoraMapRenderer::GetRoomStartX(float stageStartX, float roomWidth, int room) {
  return stageStartX + static_cast<float>(std::max(room, 1) - 1) * roomWidth;
}

float VelmoraMapRenderer::GetRoomCenterX(float stageStartX, float roomWidth, int room) {
  return GetRoomStartX(stageStartX, roomWidth, room) + roomWidth / 2;
}

int VelmoraMapRenderer::ResolveMapIdForChapter(int chapter) {
  chapter = std::max(chapter, 1);
  const auto& table = VelmoraConfigManager::BattleStageMap;
  const ConfigBattleStageMapRecord* row = table ? table->Get(chapter) : nullptr;
  // Without a table, a row or a positive id, the chapter's own number serves as map id.
  return row && row->MapId > 0 ? row->MapId : chapter;
}

void VelmoraMapRenderer::Rebuild(VelmoraTDResourceManager* resourceManager, int chapter, int stage,
                                 int stageRoomCount, float stageStartX, float roomWidth, int mapIdOverride,
                                 int mapStageSeed) {
  // Comes before the checks, so a call with unusable values leaves an empty stage and map id 0.
  ClearVisual();
  if (roomWidth <= 0 || stageRoomCount <= 0 || !resourceManager) return;
  EnsureMapVisualRoot();
  _mapId = mapIdOverride > 0 ? mapIdOverride : ResolveMapIdForChapter(chapter);
  float width = static_cast<float>(stageRoomCount) * roomWidth;
  BuildMapBackgroundLayers(*resourceManager, stageStartX, width);

  resourceManager->CollectMapObstacleSprites(_mapId, _obstacleSpriteBuffer);
  if (_obstacleSpriteBuffer.empty()) resourceManager->CollectMapObstacleSprites(1, _obstacleSpriteBuffer);
  // Replaces the stage for the seed only; the map has been chosen already.
  if (mapStageSeed > 0) stage = mapStageSeed;
  BuildObstacles(stageStartX, stageStartX + width,
                 BuildStageMapSeed(_mapRandomSeedOffset, chapter, stage, _mapId));
}

void VelmoraMapRenderer::EnsureMapVisualRoot() {
  if (!_mapVisualRoot) _mapVisualRoot = SceneObject::Create("MapVisualRoot", Owner());
  _backgroundRoot = EnsureChildRoot(_mapVisualRoot, "RoomBackgrounds");
  _obstacleRoot = EnsureChildRoot(_mapVisualRoot, "Obstacles");
}

void VelmoraMapRenderer::ClearVisual() {
  for (const engine::Ref<SceneObject>& object : _mapVisualObjects) {
    if (!object) continue;
    object->SetActive(false);  // not in this frame either: the next map takes its place in graphics memory
    engine::Destroy(object);
  }
  _mapVisualObjects.clear();
  _mapId = 0;
}

void VelmoraMapRenderer::Prepare(VelmoraTDResourceManager& resourceManager, int chapter) {
  int mapId = ResolveMapIdForChapter(chapter);
  std::vector<const Sprite*> sprites{resourceManager.GetMapEnvironmentSprite(mapId),
                                     resourceManager.GetMapPathLineSprite(mapId)};
  std::vector<const Sprite*> obstacles;
  resourceManager.CollectMapObstacleSprites(mapId, obstacles);
  sprites.insert(sprites.end(), obstacles.begin(), obstacles.end());
  std::erase(sprites, nullptr);
  engine::Screen::Prepare(sprites);
}

// Land and path --------------------------------------------------------------------------------------------

void VelmoraMapRenderer::BuildMapBackgroundLayers(VelmoraTDResourceManager& resourceManager, float startX,
                                                  float width) {
  auto land = [&](int map) { return resourceManager.GetMapEnvironmentSprite(map); };
  auto path = [&](int map) { return resourceManager.GetMapPathLineSprite(map); };
  const Vector2 landSize(width, std::max(_backgroundHeight, 0.1f)),
      pathSize(width, std::max(_laneHeight, 0.01f));

  // Beyond its ends the land goes on with its other end. There it reaches a little below the stage.
  const int neighbours = _landBeyond > 0 ? engine::ToInt32(std::ceil(_landBeyond / width)) : 0;
  // With _landBeyond 25 and a width of 20, ceil(1.25) = 2 copies lie on each side. The division
  // needs a positive width, which Rebuild has checked.
  for (int i = -neighbours; i <= neighbours; ++i) {
    // The neighbours lie two orders lower and are 0.02 wider, so 0.01 of the adjoining ones slips
    // under the middle piece and covers the seam.
    const int below = i == 0 ? 0 : 2;
    const Vector2 overlap(i == 0 ? 0 : 0.02f, 0);
    const float x = startX + (static_cast<float>(i) + 0.5f) * width;
    CreateMapBackgroundLayer("MapBg_Environment", OrOfFirstMap(_mapId, land), {x, 0}, landSize + overlap,
                             _backgroundSortingOrder - below);
    CreateMapBackgroundLayer("MapBg_PathLine", OrOfFirstMap(_mapId, path), {x, _laneY}, pathSize + overlap,
                             _backgroundLineSortingOrder - below);
  }
}

void VelmoraMapRenderer::CreateMapBackgroundLayer(const char* name, const Sprite* sprite, Vector2 center,
                                                  Vector2 size, int sortingOrder) {
  if (!sprite) return;
  SceneObject* object = SceneObject::Create(name, _backgroundRoot);
  object->SetLocalPosition({center, _backgroundZ});
  auto* renderer = object->AddComponent<SpriteRenderer>();
  renderer->SetSprite(sprite);
  renderer->SetDrawMode(engine::SpriteDrawMode::Sliced);
  renderer->SetSize(size);
  renderer->SetSortingOrder(sortingOrder);
  // Without this entry ClearVisual would not find the layer, and it would remain under the next
  // map.
  _mapVisualObjects.emplace_back(object);
}

float VelmoraMapRenderer::LandBottomY() const {
  return (_mapVisualRoot ? _mapVisualRoot->Position().y : 0) - _backgroundHeight / 2;
}

// Each strip is a pair of heights in world space, x the lower and y the upper edge. The bands and
// fields are relative to the visual root, hence the shift.
VelmoraMapRenderer::Strips VelmoraMapRenderer::GetStrips() const {
  const float y = _mapVisualRoot ? _mapVisualRoot->Position().y : 0;
  const Band top = TopBand(), bottom = BottomBand();
  const Vector2 land(-_backgroundHeight / 2, _backgroundHeight / 2);
  const Vector2 path(_laneY - _laneHeight / 2, _laneY + _laneHeight / 2), shift(y, y);
  return {land + shift, path + shift, Vector2(top.MinY, top.MaxY) + shift,
          Vector2(bottom.MinY, bottom.MaxY) + shift};
}

// Obstacles ------------------------------------------------------------------------------------------------

VelmoraMapRenderer::Band VelmoraMapRenderer::TopBand() const {
  // With the lane at 0, its height 2, padding 0.5 and band height 3, the band runs from 1.5 to
  // 4.5. The 0.005 is half the least path height in BuildMapBackgroundLayers; negative paddings
  // and band heights count as 0.
  float edge = _laneY + std::max(_laneHeight / 2, 0.005f) + std::max(_topLanePaddingY, 0.0f);
  return {"Top", edge, edge + std::max(_topObstacleBandHeight, 0.0f), _topObstacleStepX, _topObstacleFill};
}

// TopBand mirrored: the same numbers give -4.5 to -1.5, with MinY still the lower edge.
VelmoraMapRenderer::Band VelmoraMapRenderer::BottomBand() const {
  float edge = _laneY - std::max(_laneHeight / 2, 0.005f) - std::max(_bottomLanePaddingY, 0.0f);
  return {"Bottom", edge - std::max(_bottomObstacleBandHeight, 0.0f), edge, _bottomObstacleStepX,
          _bottomObstacleFill};
}

void VelmoraMapRenderer::BuildObstacles(float startX, float endX, unsigned seed) {
  _placed.clear();
  if (_obstacleSpriteBuffer.empty()) return;
  // The shared generator is only borrowed. Its state is put back at the end, so other draws go on
  // as if no map had been built.
  uint64_t state = Random::Shared().State;
  Random::Seed(seed);
  // The stage itself comes first, so its obstacles do not depend on _landBeyond.
  SpawnObstacles(startX, endX);
  if (_landBeyond > 0) {
    SpawnObstacles(startX - _landBeyond, startX);
    SpawnObstacles(endX, endX + _landBeyond);
  }
  Random::Shared().State = state;
}

void VelmoraMapRenderer::SpawnObstacles(float startX, float endX) {
  SpawnObstaclesInBand(TopBand(), startX, endX);
  SpawnObstaclesInBand(BottomBand(), startX, endX);
}

void VelmoraMapRenderer::SpawnObstaclesInBand(const Band& band, float startX, float endX) {
  float fill = engine::Clamp01(band.Fill);
  if (band.MinY >= band.MaxY || fill == 0) return;
  std::vector<float> slots = BuildObstacleSlots(startX, endX, std::max(band.StepX, 0.1f));
  Shuffle(slots);
  // A fill of 0.5 on 5 slots gives 2.5, which rounds to the even 2. It is an upper limit: a slot
  // without a free place is passed over for the next, until the slots run out.
  auto wanted = static_cast<int>(engine::RoundEven(fill * static_cast<float>(slots.size())));
  for (float x : slots) {
    if (wanted <= 0) break;
    if (TryPlaceObstacleAtX(band, x, startX, endX)) --wanted;
  }
}

// Tries random places around baseX and returns false if each was too near another obstacle.
// Picture and scale are drawn only once a place is free. The two scale limits may be set in either
// order.
bool VelmoraMapRenderer::TryPlaceObstacleAtX(const Band& band, float baseX, float startX, float endX) {
  float scaleMin = std::max(std::min(_obstacleScaleMin, _obstacleScaleMax), 0.01f);
  float scaleMax = std::max({_obstacleScaleMin, _obstacleScaleMax, scaleMin});
  float minDistance = std::max(_obstacleMinDistance, 0.0f);
  auto isTooNear = [&](Vector2 place) {
    return std::any_of(_placed.begin(), _placed.end(), [&](Vector2 other) {
      return (other - place).LengthSquared() < minDistance * minDistance;
    });
  };

  for (int attempt = std::max(_obstaclePlacementAttempts, 1); attempt > 0; --attempt) {
    float x = std::clamp(baseX + Random::Range(-_obstacleJitterX, _obstacleJitterX), startX, endX);
    Vector2 place(x, Random::Range(band.MinY, band.MaxY));
    if (isTooNear(place)) continue;
    const Sprite* sprite = _obstacleSpriteBuffer[static_cast<size_t>(
        Random::Range(0, static_cast<int>(_obstacleSpriteBuffer.size())))];
    float scale = Random::Range(scaleMin, scaleMax);
    // What stands before the lane may not hide who fights there.
    if (sprite && place.y < _laneY) place.y = std::min(place.y, band.MaxY - sprite->InWorld.Top() * scale);
    // Below the lane, place.y has been lowered until the picture's top fits under the band's upper
    // edge: with MaxY -1.5, a Top() of 2 and scale 1.5 it is at most -4.5, even if that lies under
    // MinY.
    PlaceObstacle(band, place, sprite, scale, Random::Value() < 0.5f);
    return true;
  }
  return false;
}

void VelmoraMapRenderer::PlaceObstacle(const Band& band, Vector2 place, const Sprite* sprite, float scale,
                                       bool isMirrored) {
  SceneObject* object =
      SceneObject::Create(fmt::format("Obstacle_{}_{:03}", band.Name, _placed.size()), _obstacleRoot);
  object->SetLocalPosition({place, _obstacleZ});
  object->SetLocalScale({isMirrored ? -scale : scale, scale, 1});
  auto* renderer = object->AddComponent<SpriteRenderer>();
  renderer->SetSprite(sprite);
  // Lower on the screen means further in front: 1.5 below the lane adds 150 to the order.
  renderer->SetSortingOrder(_obstacleSortingOrder - static_cast<int>((object->Position().y - _laneY) * 100));
  _mapVisualObjects.emplace_back(object);
  // Counts for the other band and the land beyond as well, since _placed is cleared only once per
  // map.
  _placed.push_back(place);
}

}  // namespace Quillora
