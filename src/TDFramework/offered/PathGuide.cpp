/*
 * Draws arrows along paths in two ways. PathDrawer makes one PathArrow for each pair of successive
 * waypoints, and each arrow then slides and fades by itself. PathGuide lays a row between two
 * objects and lays it again on each update, so that it follows them. Because of that its arrows
 * move between an active list and a pool instead of being destroyed each time.
 */
#include "TDFramework/offered/PathGuide.h"

#include <cmath>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/QDUtils.h"

namespace TD {

using engine::Vector3;

DESCRIBE(PathArrow) {
  FIELDS(_renderer, _tweenDistance, _tweenDuration);
}
DESCRIBE(PathDrawer) {
  FIELDS(_arrowTemplate);
}
DESCRIBE(PathGuide) {
  FIELDS(_arrowTemplate, _transFrom, _transTo, _arrowSpacing);
}

void PathArrow::Init(engine::Vector3 start, engine::Vector3 end) {
  engine::Vector3 direction = (end - start).Normalized();
  _start = start;
  // The slide has a fixed length, whatever the segment's: from (0, 0) towards (10, 0) with a
  // distance of 0.5 it ends at (0.5, 0).
  _end = start + direction * _tweenDistance;
  Owner()->SetPosition(start);
  Owner()->SetRightAxis(direction.XY());
}

void PathArrow::OnUpdate() {
  _timer += engine::Time::Delta();
  if (_timer >= _tweenDuration) _timer = 0;
  // With a duration of 2, a timer at 0.5 gives 0.25: a quarter of the way, at alpha 0.75. A
  // duration of 0 would divide by zero, so the arrow then stays at its start, opaque.
  float t = _tweenDuration > 0 ? engine::Clamp01(_timer / _tweenDuration) : 0;
  Owner()->SetPosition(engine::Lerp(_start, _end, t));
  if (_renderer) _renderer->SetColor(engine::Color::White.WithAlpha(1 - t));
}

void PathDrawer::DrawPath(const std::vector<engine::SceneObject*>& waypoints) {
  ClearPath();
  // Written as i + 1 because size() - 1 would wrap around for an empty list. Four waypoints give
  // three arrows, fewer than two give none.
  for (size_t i = 0; i + 1 < waypoints.size(); ++i) {
    PathArrow* arrow = Orvo::QDUtils::InstantiateObject(_arrowTemplate.Get(), Owner());
    if (!arrow) return;
    arrow->Owner()->SetActive(true);
    arrow->Init(waypoints[i]->Position(), waypoints[i + 1]->Position());
    arrows.emplace_back(arrow);
  }
}

void PathDrawer::ClearPath() {
  for (PathArrow* arrow : arrows) {
    if (arrow) engine::Destroy(arrow->Owner());
  }
  arrows.clear();
}

void PathGuide::Show(engine::SceneObject* from, engine::SceneObject* to) {
  _transFrom = from;
  _transTo = to;
  // With an end missing the old row is cleared, yet the object is still switched on below.
  _isActive = from && to;
  if (_isActive) {
    UpdatePath();
  } else {
    ClearPath();
  }
  Owner()->SetActive(true);
}

void PathGuide::OnUpdate() {
  if (_isActive && _transFrom && _transTo) UpdatePath();
}

void PathGuide::UpdatePath() {
  // Returns the old row to the pool first, so that the new one can be laid from the same arrows.
  ClearPath();
  if (!_transFrom || !_transTo) return;
  Vector3 from = _transFrom->Position(), to = _transTo->Position();
  Vector3 direction = (to - from).Normalized();
  // At a distance of 3.5 and a spacing of 1 the count is 3: arrows stand at 1 and 2, and the last
  // at the target. Stopping before the count keeps that last one at least a full spacing from its
  // neighbour. Without a positive spacing only the target gets an arrow.
  int count = _arrowSpacing > 0 ? engine::ToInt32(std::floor((to - from).Length() / _arrowSpacing)) : 0;
  for (int i = 1; i < count; ++i) {
    PlaceArrow(from + direction * (_arrowSpacing * static_cast<float>(i)), direction.XY());
  }
  PlaceArrow(to, direction.XY());
}

void PathGuide::PlaceArrow(Vector3 position, engine::Vector2 direction) {
  engine::SceneObject* arrow = nullptr;
  if (_arrowPool.empty()) {
    arrow = Orvo::QDUtils::InstantiateObject(_arrowTemplate.Get(), Owner());
  } else {
    arrow = _arrowPool.front();
    _arrowPool.pop_front();
  }
  if (!arrow) return;
  arrow->SetPosition(position);
  arrow->SetRightAxis(direction);
  arrow->SetActive(true);
  _activeArrows.emplace_back(arrow);
}

void PathGuide::ClearPath() {
  for (engine::SceneObject* arrow : _activeArrows) {
    if (!arrow) continue;
    arrow->SetActive(false);
    _arrowPool.emplace_back(arrow);
  }
  _activeArrows.clear();
}

void PathGuide::OnDestroy() {
  // Moves the shown arrows into the pool, so that the one loop below destroys them too.
  ClearPath();
  for (engine::SceneObject* arrow : _arrowPool) engine::Destroy(arrow);
  _arrowPool.clear();
}

}  // namespace TD
