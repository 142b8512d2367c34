#pragma once

#include <type_traits>

#include "engine/scene/SceneObject.h"

namespace Orvo::QDUtils {

// Clones a template, an object or a component with its object, under `parent`: there at this place, not
// turned, at scale 1. None without a template.
template <class T>
T* InstantiateObject(T* templateItem, engine::SceneObject* parent, engine::Vector3 position = {}) {
  if (!templateItem) return nullptr;
  T* clone = engine::Clone(templateItem, parent);
  engine::SceneObject* object;
  if constexpr (std::is_same_v<T, engine::SceneObject>) {
    object = clone;
  } else {
    object = clone->Owner();
  }
  object->SetLocalScale(1);
  object->SetLocalRotation(0);
  object->SetLocalPosition(position);
  return clone;
}

}  // namespace Orvo::QDUtils
