/*
 * Adds, removes, finds and marks objects in the scene's tree. Functions that may change a list of
 * children walk a copy of it. The search by name calls itself for deeper levels.
 */
#include "frameworks/core/Utils/QDUtils/Objects.h"

#include "engine/graphics/Renderer.h"

namespace Orvo::QDUtils {

SceneObject* AddChild(SceneObject* parent, std::string name) {
  return SceneObject::Create(std::move(name), parent);
}

void DestroyAllChild(SceneObject* parent) {
  // Detaching a child changes the parent's own list, so a copy is walked.
  for (SceneObject* child : std::vector(parent->Children())) {
    child->SetParent(nullptr);
    engine::Destroy(child);
  }
}

void SetActiveAllChild(SceneObject* parent, bool active) {
  // Switching a child may run component code that moves it elsewhere, hence the copy.
  for (SceneObject* child : std::vector(parent->Children())) child->SetActive(active);
}

// Direct children are compared first, then one child's whole branch after the other: a match deep
// below the first child wins over a grandchild below the second. The parent itself isn't compared.
SceneObject* FindChildWithName(std::string_view name, const SceneObject* parent) {
  for (SceneObject* child : parent->Children()) {
    if (child->Name() == name) return child;
  }
  for (const SceneObject* child : parent->Children()) {
    if (SceneObject* found = FindChildWithName(name, child)) return found;
  }
  return nullptr;
}

std::string GetFullPath(const SceneObject* object) {
  return object ? "/" + object->Path() : "";
}

void SetLayerRecursively(SceneObject* object, int layerNumber) {
  if (object) object->SetLayer(layerNumber, true);
}

void SetSpriteLayerRecursively(SceneObject* object, int layerNumber) {
  if (!object) return;
  for (engine::Renderer* renderer : object->GetComponentsInChildren<engine::Renderer>(true)) {
    renderer->Owner()->SetLayer(layerNumber);
  }
}

}  // namespace Orvo::QDUtils
