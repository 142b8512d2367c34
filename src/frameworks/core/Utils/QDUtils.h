#pragma once

#include <type_traits>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/Random.h"
#include "frameworks/core/Utils/Texts.h"

// The small helpers that every layer may call, all of them as QDUtils::Name. Those in Random.h and Texts.h
// come along.

namespace Orvo::QDUtils {

using engine::SceneObject;

// Clones a template, an object or a component with its object, under `parent`: at this local position,
// without rotation, at scale 1. None without a template.
template <class T>
T* InstantiateObject(T* templateItem, SceneObject* parent, engine::Vector3 position = {}) {
  if (!templateItem) return nullptr;
  T* clone = engine::Clone(templateItem, parent);
  SceneObject* object;
  if constexpr (std::is_same_v<T, SceneObject>) {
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
