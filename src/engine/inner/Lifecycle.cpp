/*
 * Switches objects and components on and off, calls their hooks, and takes them apart when they
 * are destroyed. Activate and Deactivate first set the flags of a whole subtree, then collect its
 * components in a ComponentWalk and bring each up to date through RefreshRunning, which also
 * enters them in the update lists or takes them out. Destroy merely queues; the two Delete methods
 * do the work. Hooks can change or delete almost anything, so the walks hold Refs and look again
 * before each use.
 */
#include "engine/inner/Lifecycle.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"

namespace engine {

// Never freed, so that destructors running at the program's end can still use it.
WorldState& TheWorld() {
  static WorldState& state = *new WorldState;
  return state;
}

namespace {

// Keeps the lists sorted by order. With -10, 0 and 50 there, asking for 20 stops at 50 and inserts
// before it. The lists are held by pointer, so such an insertion doesn't move those that exist.
UpdateList& ListFor(std::vector<std::unique_ptr<UpdateList>>& lists, int order) {
  auto at = std::find_if(lists.begin(), lists.end(), [&](auto& list) { return list->order >= order; });
  if (at == lists.end() || (*at)->order != order) {
    at = lists.insert(at, std::make_unique<UpdateList>(UpdateList{order, {}, 0}));
  }
  return **at;
}

void Join(std::vector<std::unique_ptr<UpdateList>>& lists, Component* component, int& index) {
  UpdateList& list = ListFor(lists, component->GetType().UpdateOrder);
  index = static_cast<int>(list.items.size());
  list.items.push_back(component);
}

// Leaves a hole instead of erasing, because the other components remember their positions in this
// list. A negative index means that the component is in none, so leaving twice does no harm.
void Leave(std::vector<std::unique_ptr<UpdateList>>& lists, Component* component, int& index) {
  if (index < 0) return;
  UpdateList& list = ListFor(lists, component->GetType().UpdateOrder);
  list.items[static_cast<size_t>(index)] = nullptr;
  ++list.holes;
  index = -1;
}

// Emptied lists that keep their memory for later walks. Walks can nest when a hook activates
// something, so each takes a list of its own.
std::vector<std::vector<Ref<Component>>>& SpareLists() {
  static auto& spare = *new std::vector<std::vector<Ref<Component>>>;
  return spare;
}

}  // namespace

ComponentWalk::ComponentWalk() {
  if (SpareLists().empty()) return;
  List = std::move(SpareLists().back());
  SpareLists().pop_back();
}
ComponentWalk::~ComponentWalk() {
  List.clear();
  SpareLists().push_back(std::move(List));
}

void ComponentWalk::Add(const SceneObject* top, bool activeOnly) {
  if (activeOnly && !top->IsActiveInHierarchy()) return;
  for (Component* component : top->Components()) List.emplace_back(component);
  for (const SceneObject* child : top->Children()) Add(child, activeOnly);
}

bool Lifecycle::IsLiveRoot(const SceneObject* object) {
  return TheWorld().building == 0 && object->SiblingIndex() >= 0;
}

// Activity -------------------------------------------------------------------------------------------------

void Lifecycle::SetActiveFlags(SceneObject* top, bool active) {
  top->_activeInHierarchy = active;
  for (SceneObject* child : top->_children) {
    // A child that is switched off itself stays inactive under an active parent, and so does all
    // below it.
    if (child->_active && child->_activeInHierarchy != active) SetActiveFlags(child, active);
  }
}

void Lifecycle::Activate(SceneObject* top) {
  SetActiveFlags(top, true);
  ++TheWorld().hierarchyVersion;
  ComponentWalk walk;
  walk.Add(top, true);
  WakeAndEnable(walk.List);
}

void Lifecycle::Activate(Component* component) {
  ComponentWalk walk;
  walk.List.emplace_back(component);
  WakeAndEnable(walk.List);
}

// Two passes, so that an OnEnable called from the second finds the other active components of the
// list already woken.
void Lifecycle::WakeAndEnable(const std::vector<Ref<Component>>& components) {
  for (const Ref<Component>& entry : components) {
    Component* component = entry.Get();
    // Checked for each one anew, since an earlier OnWake may have deleted it or switched its
    // object off. The mark is set before the hook, so that activating again from inside doesn't
    // wake it twice.
    if (!component || component->_woken || !component->_owner->_activeInHierarchy) continue;
    component->_woken = true;
    CallHook(component, "OnWake", [&] { component->OnWake(); });
  }
  for (const Ref<Component>& entry : components) {
    if (Component* component = entry.Get()) RefreshRunning(component);
  }
}

void Lifecycle::Deactivate(SceneObject* top) {
  SetActiveFlags(top, false);
  ++TheWorld().hierarchyVersion;
  ComponentWalk walk;
  // Inactive ones must be included: the flags are already off, and a walk of active objects would
  // find nothing.
  walk.Add(top, false);
  for (const Ref<Component>& entry : walk.List) {
    if (Component* component = entry.Get()) RefreshRunning(component);
  }
}

void Lifecycle::RefreshRunning(Component* component) {
  bool run = component->_woken && component->_enabled && component->_owner->_activeInHierarchy;
  if (run == component->_running) return;
  // Set before any hook, so that a hook that leads back here sees the new state and isn't called
  // again for the same change.
  component->_running = run;

  const Type& type = component->GetType();
  if (run) {
    if (type.HasUpdate) Join(TheWorld().updates, component, component->_updateIndex);
    if (type.HasLateUpdate) Join(TheWorld().lateUpdates, component, component->_lateUpdateIndex);
    if (!component->_started) TheWorld().starts.emplace_back(component);
    CallHook(component, "OnEnable", [&] { component->OnEnable(); });
  } else {
    Leave(TheWorld().updates, component, component->_updateIndex);
    Leave(TheWorld().lateUpdates, component, component->_lateUpdateIndex);
    // OnDisable may delete the component, so its routines are stopped only if it still exists.
    Ref<Component> alive(component);
    CallHook(component, "OnDisable", [&] { component->OnDisable(); });
    if (alive) component->StopAllRoutines();
  }
}

// Leaving ---------------------------------------------------------------------------------------------------

void Destroy(SceneObject* object) {
  Lifecycle::Doom(object);
}
void Destroy(Component* component) {
  Lifecycle::Doom(component);
}

// Only marks and queues, so a hook can destroy the very object it runs on and go on using it. Null
// and repeated calls are ignored.
void Lifecycle::Doom(SceneObject* object) {
  if (!object || object->_doomed) return;
  object->_doomed = true;
  TheWorld().doomedObjects.emplace_back(object);
}

void Lifecycle::Doom(Component* component) {
  if (!component || component->_doomed) return;
  component->_doomed = true;
  TheWorld().doomedComponents.emplace_back(component);
}

void Lifecycle::Delete(Component* component) {
  // Switching it off first makes OnDisable come before OnDestroy.
  component->_enabled = false;
  RefreshRunning(component);
  if (component->_woken) CallHook(component, "OnDestroy", [&] { component->OnDestroy(); });
  component->_enabled = false;  // whatever its last hook did
  // If OnDestroy has enabled it again, it is back in the update lists, which would keep a pointer
  // to a deleted component.
  RefreshRunning(component);
  component->StopAllRoutines();

  SceneObject* owner = component->_owner;
  std::erase(owner->_components, component);
  if (static_cast<Component*>(owner->_rect) == component) owner->_rect = nullptr;
  delete component;
}

// The order is OnDisable for the whole subtree, then OnDestroy for those that were woken, and only
// then the freeing, so hooks still find all the objects in place.
void Lifecycle::Delete(SceneObject* object) {
  Ref<SceneObject> alive(object);
  object->_active = false;
  if (object->_activeInHierarchy) Deactivate(object);
  {
    ComponentWalk walk;
    walk.Add(object, false);
    for (const Ref<Component>& entry : walk.List) {
      Component* component = entry.Get();
      if (!component || !component->_woken) continue;
      component->_woken = false;  // it is told once, even if its parent goes in the same frame
      CallHook(component, "OnDestroy", [&] { component->OnDestroy(); });
    }
  }

  if (alive && object->_activeInHierarchy) {  // a hook has switched it on again
    object->_active = false;
    Deactivate(object);
  }
  if (alive) Free(object);
}

// Calls no hooks and doesn't touch the update lists, so nothing in the subtree may be running any
// more. Children go first, and each one's Unlink takes it off its parent's list, which is what
// ends the loop.
void Lifecycle::Free(SceneObject* object) {
  while (!object->_children.empty()) Free(object->_children.back());
  object->_rect = nullptr;
  while (!object->_components.empty()) {
    Component* component = object->_components.back();
    component->StopAllRoutines();
    object->_components.pop_back();
    delete component;
  }
  std::erase(TheWorld().kept, object);
  object->Unlink();
  delete object;
}

}  // namespace engine
