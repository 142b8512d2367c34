#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

class SceneObject;

// Keeps an object's own scale apart from the swings of punches on top of it. Any number of punches may run at
// once, and others may set or tween the scale meanwhile. Whatever ends first, the object ends at its own
// scale.
class RestScales {
public:
  // The scale without punches.
  static Vector3 Get(const SceneObject* object);
  static void Set(SceneObject* object, Vector3 scale);

  // Called by a punch: how far it swings away from the object's own scale now, and that it has ended.
  static void Swing(SceneObject* object, uint32_t tween, Vector3 by);
  static void End(uint32_t tween);
};

}  // namespace engine
