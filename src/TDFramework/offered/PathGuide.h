#pragma once

#include <deque>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class SpriteRenderer;
}

namespace TD {

// Slides a little along its segment while it fades, over and over.
class PathArrow : public engine::Component {
  COMPONENT(PathArrow)
public:
  void Init(engine::Vector3 start, engine::Vector3 end);

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::SpriteRenderer> _renderer;
  float _tweenDistance = 0.5f;
  float _tweenDuration = 2;
  engine::Vector3 _start, _end;
  float _timer = 0;
};

// Shows a path that stands still: an arrow for each segment.
class PathDrawer : public engine::Component {
  COMPONENT(PathDrawer)
public:
  void DrawPath(const std::vector<engine::SceneObject*>& waypoints);
  void ClearPath();

private:
  engine::Ref<PathArrow> _arrowTemplate;
  std::vector<engine::Ref<PathArrow>> arrows;
};

// A row of arrows from one object to another, wherever they go.
class PathGuide : public engine::Component {
  COMPONENT(PathGuide)
public:
  void Show(engine::SceneObject* from, engine::SceneObject* to);
  void Hide() { Owner()->SetActive(false); }
  void UpdatePath();
  void ClearPath();

protected:
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void PlaceArrow(engine::Vector3 position, engine::Vector2 direction);

  engine::Ref<engine::SceneObject> _arrowTemplate, _transFrom, _transTo;
  float _arrowSpacing = 1;
  std::vector<engine::Ref<engine::SceneObject>> _activeArrows;
  std::deque<engine::Ref<engine::SceneObject>> _arrowPool;
  bool _isActive = false;
};

}  // namespace TD
