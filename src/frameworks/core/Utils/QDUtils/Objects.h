#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Orvo::QDUtils {

using engine::SceneObject;

// Clones a template, an object or a component with its object, under `parent`: there at this place, not
// turned, at scale 1. None without a template.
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

inline SceneObject* InstantiateSceneObject(SceneObject* templateItem, SceneObject* parent) {
  return InstantiateObject(templateItem, parent);
}

// Shows `count` items of a list, cloning what the pool lacks and hiding the rest. Answers those that show.
template <class T>
std::vector<T*> SetupUIPool(T* templateItem, std::vector<T*>& pool, SceneObject* container, int count) {
  auto shown = static_cast<size_t>(std::max(count, 0));
  while (templateItem && pool.size() < shown) pool.push_back(InstantiateObject(templateItem, container));
  shown = std::min(shown, pool.size());
  for (size_t i = 0; i < pool.size(); ++i) pool[i]->Owner()->SetActive(i < shown);
  return {pool.begin(), pool.begin() + static_cast<std::ptrdiff_t>(shown)};
}

// Children.
SceneObject* AddChild(SceneObject* parent, std::string name = "NewGO");
void DestroyAllChild(SceneObject* parent);  // they leave at once and are gone at the frame's end
inline void ClearAllChild(SceneObject* parent) {
  DestroyAllChild(parent);
}
inline void DeleteAllChilds(SceneObject* trans) {
  DestroyAllChild(trans);
}
void SetActiveAllChild(SceneObject* parent, bool active);

// Looking around. The nearest level comes first.
SceneObject* FindChildWithName(std::string_view name, const SceneObject* parent);
template <class T>
T* FindCompChildByName(std::string_view name, const SceneObject* parent) {
  SceneObject* child = FindChildWithName(name, parent);
  return child ? child->GetComponent<T>() : nullptr;
}
// Doesn't look at the child itself.
template <class T>
T* FindComponentInParent(const SceneObject* child) {
  return child->Parent() ? child->Parent()->GetComponentInParent<T>() : nullptr;
}
std::string GetFullPath(const SceneObject* object);  // "/Root/Child"; empty for none

// Of an object and all below it; the second only where something is drawn.
void SetLayerRecursively(SceneObject* object, int layerNumber);
void SetSpriteLayerRecursively(SceneObject* object, int layerNumber);

}  // namespace Orvo::QDUtils
