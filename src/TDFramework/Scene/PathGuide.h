/*
 * Keeps what a row of arrows between two objects needs: both ends, a template, the spacing, the
 * active arrows and a pool.
 */
#pragma once

#include <deque>

#include "engine/scene/SceneObject.h"

namespace TD {

// A row of arrows from one object to another, wherever they go.
class PathGuide : public engine::Component {
  COMPONENT(PathGuide)
public:
  void Show(engine::SceneObject* from, engine::SceneObject* to);
  // Switches off the whole object with its children, and leaves the arrow lists and _isActive as
  // they are.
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
