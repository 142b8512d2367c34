/*
 * Draws a path as one arrow for each pair of neighbouring waypoints; each arrow then slides
 * forward and fades, over and over.
 */
#include "TDFramework/Scene/PathDrawer.h"

#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/QDUtils/Objects.h"

namespace TD {

DESCRIBE(PathArrow) {
  FIELDS(_renderer, _tweenDistance, _tweenDuration);
}
DESCRIBE(PathDrawer) {
  FIELDS(_arrowTemplate);
}

void PathArrow::Init(engine::Vector3 start, engine::Vector3 end) {
  engine::Vector3 direction = (end - start).Normalized();
  _start = start;
  // The end point gives only the direction. From (0, 0) towards (4, 0) with a distance of 1, the
  // arrow runs to (1, 0).
  _end = start + direction * _tweenDistance;
  Owner()->SetPosition(start);
  Owner()->SetRightAxis(direction.XY());
}

void PathArrow::OnUpdate() {
  _timer += engine::Time::Delta();
  if (_timer >= _tweenDuration) _timer = 0;
  // Without a duration the arrow rests at its start, fully visible, and nothing is divided by
  // zero.
  float t = _tweenDuration > 0 ? engine::Clamp01(_timer / _tweenDuration) : 0;
  Owner()->SetPosition(engine::Lerp(_start, _end, t));
  if (_renderer) _renderer->SetColor(engine::Color::White.WithAlpha(1 - t));
}

void PathDrawer::DrawPath(const std::vector<engine::SceneObject*>& waypoints) {
  ClearPath();
  // Written as i + 1 because size() - 1 would wrap round for an empty list. Positions are read
  // once, so arrows don't follow waypoints that move later.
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

}  // namespace TD
