#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

// What objects and components go through: they join the world, wake, are switched on and off, and leave.

namespace engine {

// Components that update, in order. Those that leave during a pass leave holes; who joins waits for the next.
struct UpdateList {
  int order;
  std::vector<Component*> items;
  int holes = 0;
};

struct WorldState {
  std::vector<SceneObject*> roots;
  std::vector<SceneObject*> kept;
  std::vector<Ref<Component>> starts;
  std::vector<std::unique_ptr<UpdateList>> updates, lateUpdates;
  std::vector<Ref<SceneObject>> doomedObjects;
  std::vector<Ref<Component>> doomedComponents;
  int building = 0;
  bool quitting = false;
  uint32_t hierarchyVersion = 0;
};

WorldState& TheWorld();

class Lifecycle {
public:
  static bool IsLiveRoot(const SceneObject* object);
  static void Activate(SceneObject* top);
  static void Activate(Component* component);
  static void Deactivate(SceneObject* top);
  static void SetActiveFlags(SceneObject* top, bool active);
  static void WakeAndEnable(const std::vector<Ref<Component>>& components);
  // Switches it on or off, as its own flag and its object's say.
  static void RefreshRunning(Component* component);

  // At the frame's end it is deleted.
  static void Doom(SceneObject* object);
  static void Doom(Component* component);
  static void Delete(SceneObject* object);
  static void Delete(Component* component);
  // Deletes it at once, without calling any hooks.
  static void Free(SceneObject* object);
};

// Hooks may change everything, so walks go over what was there at their beginning. The list is kept for the
// next walk: activating an object allocates nothing once play is steady.
class ComponentWalk {
public:
  ComponentWalk();
  ~ComponentWalk();
  void Add(const SceneObject* top, bool activeOnly);

  std::vector<Ref<Component>> List;
};

template <class Hook>
void CallHook(const Component* component, const char* name, Hook hook) {
  try {
    hook();
  } catch (...) {
    LogEscaped(fmt::format("{} of {} on \"{}\"", name, component->GetType().Name, component->Name()));
  }
}

}  // namespace engine
