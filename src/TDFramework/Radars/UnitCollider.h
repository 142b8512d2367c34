#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;

// Tells whose collider this is: the unit above it, unless another one is named. Stands on the object that has
// the shape.
class UnitCollider : public engine::Component {
  COMPONENT(UnitCollider)
public:
  TD::Unit* Unit() const { return _unit; }
  void Init(TD::Unit* unit);
  // The unit behind any shape; none if it is no unit's.
  static TD::Unit* UnitBehind(const engine::Component& shape);

protected:
  void OnWake() override;

private:
  engine::Ref<TD::Unit> _unit;
};

// Keeps the colliders of some object layers from noticing each other, so that a crowd costs nothing.
class ContactLayers : public engine::Component {
  COMPONENT(ContactLayers)
protected:
  void OnWake() override;

private:
  std::vector<std::vector<int>> _apart;  // pairs of layers
};

}  // namespace TD
