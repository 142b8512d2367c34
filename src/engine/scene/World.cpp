/*
 * Runs the frame's steps over the shared world state: starts, updates, late updates and
 * destruction, and also building, pausing and quitting. Hooks called here may create, enable or
 * doom other objects, so the loops go by index or over lists of Refs gathered beforehand, and
 * check each entry again just before using it. Scene changes and quitting both end in
 * DestroyScene, which spares the kept roots unless that list was emptied before.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/inner/Lifecycle.h"

namespace engine {

const std::vector<SceneObject*>& World::Roots() {
  return TheWorld().roots;
}
uint32_t World::HierarchyVersion() {
  return TheWorld().hierarchyVersion;
}
bool World::IsQuitting() {
  return TheWorld().quitting;
}

// Tries the roots by name first, then the first path part at any depth. For "Hud/BtnCraft" the
// name is "Hud" (3 characters), and the rest, from index 4 on, is looked up below the object
// found. A root that lacks the rest doesn't end the search.
SceneObject* World::Find(std::string_view path) {
  std::string_view name = path.substr(0, path.find('/'));
  for (SceneObject* root : Roots()) {
    if (root->Name() != name) continue;
    if (name.size() == path.size()) return root;
    if (SceneObject* found = root->Find(path.substr(name.size() + 1))) return found;
  }
  for (SceneObject* root : Roots()) {
    SceneObject* start = root->FindDeep(name);
    if (!start) continue;
    SceneObject* found = name.size() == path.size() ? start : start->Find(path.substr(name.size() + 1));
    if (found) return found;
  }
  return nullptr;
}

void World::KeepAcrossScenes(SceneObject* object) {
  // It must become a root, because DestroyScene compares only roots with the kept list.
  object->SetParent(nullptr);
  std::vector<SceneObject*>& kept = TheWorld().kept;
  if (std::find(kept.begin(), kept.end(), object) == kept.end()) kept.push_back(object);
}

SceneObject* World::FindKept(std::string_view name) {
  for (SceneObject* object : TheWorld().kept) {
    if (object->Name() == name) return object;
  }
  return nullptr;
}

// The frame ------------------------------------------------------------------------------------------------

void World::RunStarts() {
  // A start hook may enable others: they start in this step too.
  std::vector<Ref<Component>>& starts = TheWorld().starts;
  for (size_t i = 0; i < starts.size(); ++i) {
    Component* component = starts[i].Get();
    // Entries that are gone, already started or not running are passed over, and the clear below
    // drops them too.
    if (!component || component->_started || !component->_running) continue;
    // Set before the hook, so a second entry for the same component doesn't start it again.
    component->_started = true;
    CallHook(component, "OnStart", [&] { component->OnStart(); });
  }
  starts.clear();
}

void World::RunLists(bool late) {
  std::vector<std::unique_ptr<UpdateList>>& lists = late ? TheWorld().lateUpdates : TheWorld().updates;
  // The first component of another order brings a new list, at any place.
  for (int order = std::numeric_limits<int>::min();;) {
    // Searches anew after each list, since hooks may insert some. With orders 0 and 10, a list of
    // order 5 added while 0 runs comes next; one of order -5 waits for the next frame.
    auto next = std::find_if(lists.begin(), lists.end(), [&](auto& l) { return l->order > order; });
    if (next == lists.end()) break;
    UpdateList& list = **next;
    order = list.order;

    // The count is fixed here, so components appended during the pass wait for the next frame.
    // Null items are holes.
    for (size_t i = 0, count = list.items.size(); i < count; ++i) {
      Component* component = list.items[i];
      if (!component || !component->_started) continue;
      try {
        if (late) {
          component->OnLateUpdate();
        } else {
          component->OnUpdate();
        }
      } catch (...) {
        LogEscaped(fmt::format("update of {}", component->GetType().Name));
      }
    }

    // Holes are closed only after the pass, when no index is in use. {A, null, B} becomes {A, B},
    // and B's stored index changes from 2 to 1.
    if (list.holes == 0) continue;
    std::erase(list.items, nullptr);
    for (int i = 0; Component * component : list.items) {
      if (late) {
        component->_lateUpdateIndex = i++;
      } else {
        component->_updateIndex = i++;
      }
    }
    list.holes = 0;
  }
}

void World::RunUpdates() {
  RunLists(false);
}
void World::RunLateUpdates() {
  RunLists(true);
}

void World::Pause(bool paused) {
  ComponentWalk walk;
  for (SceneObject* root : Roots()) walk.Add(root, true);
  for (const Ref<Component>& entry : walk.List) {
    Component* component = entry.Get();
    if (component && component->_running) CallHook(component, "OnPause", [&] { component->OnPause(paused); });
  }
}

void World::Quit() {
  // Set before the hooks, so that they can see that the end has come.
  TheWorld().quitting = true;
  ComponentWalk walk;
  for (SceneObject* root : Roots()) walk.Add(root, false);
  for (const Ref<Component>& entry : walk.List) {
    Component* component = entry.Get();
    // Asks for `_woken`, not `_running` as Pause does: components that woke but are disabled now
    // are told as well.
    if (component && component->_woken) CallHook(component, "OnQuit", [&] { component->OnQuit(); });
  }
  TheWorld().kept.clear();
  DestroyScene();
}

// Building -------------------------------------------------------------------------------------------------

void World::BeginBuilding() {
  ++TheWorld().building;
}

void World::EndBuilding() {
  // Calls may nest, and only the outermost one wakes anything. After two BeginBuilding calls the
  // first EndBuilding leaves 1 and returns.
  if (--TheWorld().building > 0) return;
  std::vector<SceneObject*> fresh;
  for (SceneObject* root : Roots()) {
    if (root->_active && !root->_activeInHierarchy) fresh.push_back(root);
  }
  // All new roots get their active flags before the first hook runs, so hooks see the whole new
  // group as active.
  for (SceneObject* root : fresh) Lifecycle::SetActiveFlags(root, true);
  ComponentWalk walk;
  for (SceneObject* root : fresh) walk.Add(root, true);
  Lifecycle::WakeAndEnable(walk.List);
}

// Destruction ----------------------------------------------------------------------------------------------

void World::RunDestruction() {
  // Destroying may doom more.
  WorldState& state = TheWorld();
  // The size is read again each round, which catches what is doomed meanwhile. Components go
  // first; an object deleted in the meantime leaves an empty Ref, which is skipped.
  for (size_t i = 0; i < state.doomedComponents.size(); ++i) {
    if (Component* component = state.doomedComponents[i].Get()) Lifecycle::Delete(component);
  }
  state.doomedComponents.clear();
  for (size_t i = 0; i < state.doomedObjects.size(); ++i) {
    if (SceneObject* object = state.doomedObjects[i].Get()) Lifecycle::Delete(object);
  }
  state.doomedObjects.clear();
}

void World::DestroyScene() {
  WorldState& state = TheWorld();
  // A copy, because deactivating and deleting can change the list of roots.
  std::vector<Ref<SceneObject>> old;
  for (SceneObject* root : state.roots) {
    if (std::find(state.kept.begin(), state.kept.end(), root) == state.kept.end()) old.emplace_back(root);
  }
  // Everything is switched off before anything is gone, so that hooks still find each other.
  for (const Ref<SceneObject>& root : old) {
    if (root && root->_activeInHierarchy) Lifecycle::Deactivate(root);
  }
  for (const Ref<SceneObject>& root : old) {
    if (root) Lifecycle::Delete(root.Get());
  }
  RunDestruction();
}

// Process state --------------------------------------------------------------------------------------------

void ResetProcessState() {
  // Without kept objects DestroyScene takes every root. It runs before ResetAll, so that the hooks
  // of dying components still find the state they use.
  TheWorld().kept.clear();
  World::DestroyScene();
  ProcessState::ResetAll();
  Log::SetLevel(LogLevel::Info);
  WorldState& state = TheWorld();
  state.starts.clear();
  state.building = 0;
  state.quitting = false;
}

}  // namespace engine
