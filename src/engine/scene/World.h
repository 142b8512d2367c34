#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// All living objects, and the steps of a frame that concern them. Screens and rules use the first functions,
// the application the rest.
class World {
public:
  static const std::vector<SceneObject*>& Roots();
  // The first active one in scene order; with `includeInactive` any.
  template <class T>
  static T* FindFirst(bool includeInactive = false) {
    for (SceneObject* root : Roots()) {
      if (T* found = root->GetComponentInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
  }
  static SceneObject* Find(std::string_view path);  // from the roots: "Hud/BtnCraft"; or a name anywhere

  // The object, always a root, stays when scenes change.
  static void KeepAcrossScenes(SceneObject* object);
  static SceneObject* FindKept(std::string_view name);
  static bool IsQuitting();

  // For the application: the frame's steps.
  static void RunStarts();
  static void RunUpdates();
  static void RunLateUpdates();
  static void RunDestruction();
  static void Pause(bool paused);
  static void Quit();  // tells every component, then disables and destroys all

  // For loaders: new root objects wake together at EndBuilding, all of them before any is enabled.
  static void BeginBuilding();
  static void EndBuilding();

  // Disables and destroys all objects but those kept across scenes.
  static void DestroyScene();

  // Changes with every change of the hierarchy or of what is active in it.
  static uint32_t HierarchyVersion();

private:
  static void RunLists(bool late);
};

// Clears everything static that the engine and registered services keep, as if the process had just begun.
// Tests call it between cases, the application at its end and in Kill().
void ResetProcessState();

}  // namespace engine
