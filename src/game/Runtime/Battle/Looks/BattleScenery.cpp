/*
 * Fits the camera to the screen each frame and gives the picture the mood of its map. FitCamera
 * reckons in HUD pixels, turns them into world units and takes the scrim, the weather and the
 * strip below the land along with the camera. Show runs only when the map's id differs from the
 * last one seen. Without a map or a camera neither does anything.
 */
#include "game/Runtime/Battle/Looks/BattleScenery.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/Audio/AudioManager.h"
#include "game/Runtime/Battle/VelmoraMapRenderer.h"

namespace Quillora {

DESCRIBE(MapMood) {
  FIELDS(MapId, Above, Below, Scrim, Music, Weather);
}
DESCRIBE(BattleScenery) {
  FIELDS(_map, _camera, _referenceResolution, _pixelsPerUnit, _panelHeight, _laneFromTop, _scrim, _below,
         _weather, _moods);
}

void BattleScenery::OnLateUpdate() {
  FitCamera();
  if (!_map || !_camera) return;
  if (_shownMap == _map->MapId()) return;
  // Noted even if no mood fits; the former look then stays.
  _shownMap = _map->MapId();
  for (const MapMood& mood : _moods) {
    if (mood.MapId == _shownMap) Show(mood);
  }
}

void BattleScenery::FitCamera() {
  if (!_map || !_camera) return;
  engine::Vector2 screen = engine::Device::ScreenSize();
  engine::Rect safe = engine::Device::SafeArea();
  // The smaller ratio, so that the picture never has less than the reference size in HUD pixels: a
  // screen of 1080 x 2400 has scale 1 and height 2400.
  float scale = std::min(screen.x / _referenceResolution.x, screen.y / _referenceResolution.y);
  float height = screen.y / scale, safeTop = (screen.y - safe.Top()) / scale;
  float lanePart = _laneFromTop / (_referenceResolution.y - _panelHeight);
  // With the default numbers and a safe area up to the top, that screen has the lane at 600 / 1040
  // * 1520, about 877 from above.
  float laneFromTop = safeTop + lanePart * (height - safeTop - _panelHeight);

  _camera->SetOrthographicSize(height / _pixelsPerUnit / 2);
  engine::SceneObject* object = _camera->Owner();
  engine::Vector3 place = object->Position();
  place.y = _map->LaneY() + (laneFromTop - height / 2) / _pixelsPerUnit;
  object->SetPosition(place);
  if (_scrim) _scrim->Owner()->SetPosition({place.x, place.y + _camera->OrthographicSize()});
  if (_weather) _weather->SetPosition({place.x, _map->LaneY()});
  if (!_below) return;
  // From the land's lower edge to a little below the panel's upper one, which has round corners.
  constexpr float corner = 80;
  float top = _map->LandBottomY();
  float bottom = place.y - _camera->OrthographicSize() + (_panelHeight - corner) / _pixelsPerUnit;
  // Where the land reaches down behind the panel there is nothing to fill.
  _below->SetEnabled(top > bottom);
  _below->SetWidth(top - bottom);
  _below->Owner()->SetPosition({place.x, (top + bottom) / 2});
}

void BattleScenery::Show(const MapMood& mood) {
  _camera->SetBackgroundColor(mood.Above);
  if (_scrim) _scrim->SetColor(mood.Scrim);
  if (_below) _below->SetColor(mood.Below);
  if (_weather) {
    for (engine::SceneObject* kind : _weather->Children()) kind->SetActive(kind->Name() == mood.Weather);
  }
  Orvo::AudioManager* audio = Orvo::AudioManager::Instance();
  if (!audio || mood.Music.empty()) return;
  // Runs over a copy, so fading out can't disturb the loop.
  for (const std::string& playing : std::vector(audio->ListIsPlayingMusic())) {
    if (playing != mood.Music) audio->FadeOut(playing, 1);
  }
  audio->PlayMusic(mood.Music);
}

}  // namespace Quillora
