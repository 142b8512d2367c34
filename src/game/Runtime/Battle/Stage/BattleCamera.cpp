/*
 * Covers three things seen on a stage: a camera that glides along x after a given position, stain
 * effects that stay until they are cleared, and a line drawing of the rooms. SnapTo and Follow
 * take the same path: check for the camera, clamp the wanted x to the stage, then move, Follow by
 * a part of the way and SnapTo at once. Stains are held in a list from spawning to clearing. The
 * drawing keeps nothing and reads rooms, spawn grid and wave table anew on each Draw.
 */
#include "game/Runtime/Battle/Stage/BattleCamera.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/graphics/LineRenderer.h"
#include "game/Runtime/Battle/Stage/BattleRooms.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Battle/VelmoraMapRenderer.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using engine::Color;
using engine::DrawList;
using engine::Vector2;

DESCRIBE(BattleCamera) {
  FIELDS(_battleCamera, _cameraFollowSmooth, _cameraFocusAnchorX);
}
DESCRIBE(DeathStains) {
  FIELDS(_deathStainVisualEffectId, _deathStainOffsetY);
}
DESCRIBE(BattleGizmos) {
  BASE(engine::Renderer);
  FIELDS(_battle);
}

namespace {

void DrawLine(DrawList& list, const std::vector<Vector2>& points, bool closed, Color color, float width) {
  std::vector<engine::RibbonPoint> ribbon;
  for (Vector2 point : points) ribbon.push_back({point, width, {}});
  engine::DrawRibbon(list, ribbon, closed, nullptr, {}, {.Tint = color});
}

// The two heights come packed in one vector: y.x is one edge, y.y the other.
void DrawBox(DrawList& list, float left, float right, Vector2 y, Color color) {
  DrawLine(list, {{left, y.x}, {right, y.x}, {right, y.y}, {left, y.y}}, true, color, 0.04f);
}

// A dot if the line is as wide as the radius.
void DrawCircle(DrawList& list, Vector2 center, float radius, Color color, float width) {
  std::vector<Vector2> points;
  // Twelve corners, 30 degrees apart. The line runs half its width inside the radius, so its outer
  // edge ends at the radius: with radius and width both 0.14 it runs at 0.07 and covers everything
  // from the centre to 0.14.
  for (int i = 0; i < 12; ++i) {
    const float angle = static_cast<float>(30 * i) * engine::DegreesToRadians;
    points.push_back(center + Vector2(std::cos(angle), std::sin(angle)) * (radius - width / 2));
  }
  DrawLine(list, points, true, color, width);
}

}  // namespace

// The flag is only touched while the camera is missing, so the warning comes once and not in every
// frame.
bool BattleCamera::HasCamera() {
  if (!_battleCamera && !std::exchange(_missingBattleCameraWarningLogged, true)) {
    engine::Log::Warning(
        "VelmoraBattleManager: Battle Camera is missing. Assign _battleCamera in inspector.");
  }
  return _battleCamera;
}

// Keeps the picture's edges within the stage. Half a width of 2.5 on a stage from 0 to 20 allows
// 2.5 to 17.5. A stage from 0 to 4 is narrower than the picture, so the limits cross (2.5 and 1.5)
// and its middle, 2, is taken; std::clamp must not be called with crossed limits.
float BattleCamera::ClampCameraTargetX(float desiredX, const BattleRooms& rooms) const {
  float halfWidth = std::max(_battleCamera->OrthographicSize() * _battleCamera->Aspect(), 0.0f);
  float least = rooms.StartX() + halfWidth, most = rooms.EndX() - halfWidth;
  return least > most ? (rooms.StartX() + rooms.EndX()) / 2 : std::clamp(desiredX, least, most);
}

void BattleCamera::MoveTo(float x) {
  engine::Vector3 position = _battleCamera->Owner()->Position();
  _battleCamera->Owner()->SetPosition({x, position.y, position.z});
}

void BattleCamera::SnapTo(float mainX, const BattleRooms& rooms) {
  if (HasCamera()) MoveTo(ClampCameraTargetX(mainX + _cameraFocusAnchorX, rooms));
}

void BattleCamera::Follow(float mainX, const BattleRooms& rooms, float dt) {
  if (!HasCamera()) return;
  // The exponential makes the pace independent of the frame rate: two steps of half the time leave
  // the same rest as one whole step. With a smoothness of 6 and 1/60 s it covers about 0.095 of
  // the way.
  float part = _cameraFollowSmooth > 0 ? engine::Clamp01(1 - std::exp(-_cameraFollowSmooth * dt)) : 1;
  float target = ClampCameraTargetX(mainX + _cameraFocusAnchorX, rooms);
  MoveTo(engine::Lerp(_battleCamera->Owner()->Position().x, target, part));
}

void DeathStains::SpawnDeathStain(engine::Vector3 worldPosition) {
  std::string_view id = engine::Trim(_deathStainVisualEffectId);
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  if (id.empty() || !manager) return;
  TD::VisualEffectObject* stain = manager->CreateVisualEffect(id);
  if (!stain) {
    if (!std::exchange(_missingDeathStainEffectWarningLogged, true)) {
      engine::Log::Warning(fmt::format("[VelmoraBattleManager] Missing death stain visual effect '{}'.", id));
    }
    return;
  }
  stain->Owner()->SetPosition(worldPosition + engine::Vector3(0, _deathStainOffsetY));
  stain->Play();
  manager->RemoveObject(stain);  // so that it never fades
  // The manager has just let go of the stain, so this list is what ClearDeathStainEffects finds it
  // by.
  _deathStainEffects.emplace_back(stain);
}

// Stains that are already gone are skipped. The rest go back to the manager, or are destroyed if
// there is none to take them.
void DeathStains::ClearDeathStainEffects() {
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  for (const engine::Ref<TD::VisualEffectObject>& stain : _deathStainEffects) {
    if (!stain) continue;
    if (manager) {
      manager->ReturnVisualEffect(stain);
    } else {
      engine::Destroy(stain->Owner());
    }
  }
  _deathStainEffects.clear();
}

void BattleGizmos::Draw(DrawList& list) {
  const auto* map = _battle ? _battle->GetComponent<VelmoraMapRenderer>() : nullptr;
  if (!map) return;
  for (int room = 1; room <= _battle->Rooms().Count(); ++room) DrawRoom(list, *map, room);
}

void BattleGizmos::DrawRoom(DrawList& list, const VelmoraMapRenderer& map, int room) const {
  const BattleRooms& rooms = _battle->Rooms();
  const EnemySpawnGrid& grid = _battle->SpawnGrid();
  const VelmoraMapRenderer::Strips strips = map.GetStrips();
  const float start = rooms.GetRoomStartX(room), end = rooms.GetRoomEndX(room), laneY = map.LaneY();
  const bool isCurrent = room == rooms.CurrentRoom();
  DrawBox(list, start, end, strips.TopObstacles, {1, 0.45f, 0.2f, 0.9f});
  DrawBox(list, start, end, strips.BottomObstacles, {1, 0.45f, 0.2f, 0.9f});
  DrawBox(list, start, end, strips.Path, {0.2f, 1, 1, 0.9f});
  DrawBox(list, start, end, strips.Land, isCurrent ? Color(0.25f, 1, 0.25f) : Color(1, 0.85f, 0.2f, 0.9f));

  const float stop = rooms.GetRoomCheckpointX(room);
  DrawLine(list, {{stop, laneY - 0.3f}, {stop, laneY + 0.3f}}, false, {0.2f, 0.95f, 0.95f}, 0.06f);

  // Wave numbers equal room numbers here. Several rows may match and name the same slot; that does
  // no harm, as the list is only searched.
  std::vector<int> taken;
  const auto& stages = VelmoraConfigManager::BattleStageWave;
  for (const ConfigBattleStageWaveRecord& row : stages->Records()) {
    if (row.Chapter != _battle->Chapter() || row.Stage != _battle->Stage() || row.Wave != room) continue;
    for (int slot : grid.ParseSpawnSlots(row.EnemySpawnSlots)) taken.push_back(slot);
  }
  constexpr float Radius = 0.14f;
  for (int slot = 1; slot <= grid.MaxSlot(); ++slot) {
    const bool isTaken = std::find(taken.begin(), taken.end(), slot) != taken.end();
    // Places come from the grid's own formula, so the circles follow changes of its anchor,
    // spacing and shift.
    DrawCircle(list, grid.ResolveEnemySpawnPosition(slot, end, laneY), Radius,
               isTaken ? Color(1, 0.2f, 0.2f) : Color(1, 0.75f, 0.2f), isTaken ? Radius : 0.03f);
  }
}

}  // namespace Quillora
