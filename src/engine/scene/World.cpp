#include "engine/scene/World.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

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

WorldState& TheWorld() {
  static WorldState& state = *new WorldState;
  return state;
}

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

void Leave(std::vector<std::unique_ptr<UpdateList>>& lists, Component* component, int& index) {
  if (index < 0) return;
  UpdateList& list = ListFor(lists, component->GetType().UpdateOrder);
  list.items[static_cast<size_t>(index)] = nullptr;
  ++list.holes;
  index = -1;
}

// Hooks may change everything, so walks go over what was there at their beginning.
void CollectComponents(const SceneObject* top, bool activeOnly, std::vector<Ref<Component>>& found) {
  if (activeOnly && !top->IsActiveInHierarchy()) return;
  for (Component* component : top->Components()) found.emplace_back(component);
  for (const SceneObject* child : top->Children()) CollectComponents(child, activeOnly, found);
}

// Lists for walks, kept for the next one: activating an object allocates nothing once play is steady.
class Scratch {
public:
  Scratch() {
    if (Spare().empty()) return;
    List = std::move(Spare().back());
    Spare().pop_back();
  }
  ~Scratch() {
    List.clear();
    Spare().push_back(std::move(List));
  }
  std::vector<Ref<Component>> List;

private:
  static std::vector<std::vector<Ref<Component>>>& Spare() {
    static auto& spare = *new std::vector<std::vector<Ref<Component>>>;
    return spare;
  }
};

template <class Hook>
void Call(const Component* component, const char* name, Hook hook) {
  try {
    hook();
  } catch (...) {
    LogEscaped(fmt::format("{} of {} on \"{}\"", name, component->GetType().Name, component->Name()));
  }
}

}  // namespace

const std::vector<SceneObject*>& World::Roots() {
  return TheWorld().roots;
}
std::vector<SceneObject*>& World::MutableRoots() {
  return TheWorld().roots;
}
uint32_t World::HierarchyVersion() {
  return TheWorld().hierarchyVersion;
}
void World::NoteHierarchyChange() {
  ++TheWorld().hierarchyVersion;
}
bool World::IsQuitting() {
  return TheWorld().quitting;
}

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

bool World::IsLiveRoot(const SceneObject* object) {
  return TheWorld().building == 0 && object->SiblingIndex() >= 0;
}

void World::KeepAcrossScenes(SceneObject* object) {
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

// Activity -------------------------------------------------------------------------------------------------

void World::SetActiveFlags(SceneObject* top, bool active) {
  top->_activeInHierarchy = active;
  for (SceneObject* child : top->_children) {
    if (child->_active && child->_activeInHierarchy != active) SetActiveFlags(child, active);
  }
}

void World::Activate(SceneObject* top) {
  SetActiveFlags(top, true);
  ++TheWorld().hierarchyVersion;
  Scratch scratch;
  CollectComponents(top, true, scratch.List);
  WakeAndEnable(scratch.List);
}

void World::Activate(Component* component) {
  Scratch scratch;
  scratch.List.emplace_back(component);
  WakeAndEnable(scratch.List);
}

void World::WakeAndEnable(const std::vector<Ref<Component>>& components) {
  for (const Ref<Component>& entry : components) {
    Component* component = entry.Get();
    if (!component || component->_woken || !component->_owner->_activeInHierarchy) continue;
    component->_woken = true;
    Call(component, "OnWake", [&] { component->OnWake(); });
  }
  for (const Ref<Component>& entry : components) {
    if (Component* component = entry.Get()) RefreshRunning(component);
  }
}

void World::Deactivate(SceneObject* top) {
  SetActiveFlags(top, false);
  ++TheWorld().hierarchyVersion;
  Scratch scratch;
  CollectComponents(top, false, scratch.List);
  for (const Ref<Component>& entry : scratch.List) {
    if (Component* component = entry.Get()) RefreshRunning(component);
  }
}

void World::RefreshRunning(Component* component) {
  bool run = component->_woken && component->_enabled && component->_owner->_activeInHierarchy;
  if (run == component->_running) return;
  component->_running = run;
  const Type& type = component->GetType();
  if (run) {
    if (type.HasUpdate) Join(TheWorld().updates, component, component->_updateIndex);
    if (type.HasLateUpdate) Join(TheWorld().lateUpdates, component, component->_lateUpdateIndex);
    if (!component->_started) TheWorld().starts.emplace_back(component);
    Call(component, "OnEnable", [&] { component->OnEnable(); });
  } else {
    Leave(TheWorld().updates, component, component->_updateIndex);
    Leave(TheWorld().lateUpdates, component, component->_lateUpdateIndex);
    Ref<Component> alive(component);
    Call(component, "OnDisable", [&] { component->OnDisable(); });
    if (alive) component->StopAllRoutines();
  }
}

// The frame ------------------------------------------------------------------------------------------------

void World::RunStarts() {
  // A start hook may enable others: they start in this step too.
  std::vector<Ref<Component>>& starts = TheWorld().starts;
  for (size_t i = 0; i < starts.size(); ++i) {
    Component* component = starts[i].Get();
    if (!component || component->_started || !component->_running) continue;
    component->_started = true;
    Call(component, "OnStart", [&] { component->OnStart(); });
  }
  starts.clear();
}

void World::RunLists(bool late) {
  std::vector<std::unique_ptr<UpdateList>>& lists = late ? TheWorld().lateUpdates : TheWorld().updates;
  // The first component of another order brings a new list, at any place.
  for (int order = std::numeric_limits<int>::min();;) {
    auto next = std::find_if(lists.begin(), lists.end(), [&](auto& l) { return l->order > order; });
    if (next == lists.end()) break;
    UpdateList& list = **next;
    order = list.order;
    for (size_t i = 0, count = list.items.size(); i < count; ++i) {
      Component* component = list.items[i];
      if (!component || !component->_started) continue;
      try {
        late ? component->OnLateUpdate() : component->OnUpdate();
      } catch (...) {
        LogEscaped(fmt::format("update of {}", component->GetType().Name));
      }
    }
    if (list.holes == 0) continue;
    size_t end = 0;
    for (Component* component : list.items) {
      if (!component) continue;
      (late ? component->_lateUpdateIndex : component->_updateIndex) = static_cast<int>(end);
      list.items[end++] = component;
    }
    list.items.resize(end);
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
  Scratch scratch;
  for (SceneObject* root : Roots()) CollectComponents(root, true, scratch.List);
  for (const Ref<Component>& entry : scratch.List) {
    Component* component = entry.Get();
    if (component && component->_running) Call(component, "OnPause", [&] { component->OnPause(paused); });
  }
}

void World::Quit() {
  TheWorld().quitting = true;
  Scratch scratch;
  for (SceneObject* root : Roots()) CollectComponents(root, false, scratch.List);
  for (const Ref<Component>& entry : scratch.List) {
    Component* component = entry.Get();
    if (component && component->_woken) Call(component, "OnQuit", [&] { component->OnQuit(); });
  }
  TheWorld().kept.clear();
  DestroyScene();
}

// Building -------------------------------------------------------------------------------------------------

void World::BeginBuilding() {
  ++TheWorld().building;
}

void World::EndBuilding() {
  if (--TheWorld().building > 0) return;
  std::vector<SceneObject*> fresh;
  for (SceneObject* root : Roots()) {
    if (root->_active && !root->_activeInHierarchy) fresh.push_back(root);
  }
  for (SceneObject* root : fresh) SetActiveFlags(root, true);
  Scratch scratch;
  for (SceneObject* root : fresh) CollectComponents(root, true, scratch.List);
  WakeAndEnable(scratch.List);
}

// Destruction ----------------------------------------------------------------------------------------------

void Destroy(SceneObject* object) {
  World::Doom(object);
}
void Destroy(Component* component) {
  World::Doom(component);
}

void World::Doom(SceneObject* object) {
  if (!object || object->_doomed) return;
  object->_doomed = true;
  TheWorld().doomedObjects.emplace_back(object);
}

void World::Doom(Component* component) {
  if (!component || component->_doomed) return;
  component->_doomed = true;
  TheWorld().doomedComponents.emplace_back(component);
}

void World::RunDestruction() {
  // Destroying may doom more.
  WorldState& state = TheWorld();
  for (size_t i = 0; i < state.doomedComponents.size(); ++i) {
    if (Component* component = state.doomedComponents[i].Get()) Delete(component);
  }
  state.doomedComponents.clear();
  for (size_t i = 0; i < state.doomedObjects.size(); ++i) {
    if (SceneObject* object = state.doomedObjects[i].Get()) Delete(object);
  }
  state.doomedObjects.clear();
}

void World::Delete(Component* component) {
  component->_enabled = false;
  RefreshRunning(component);
  if (component->_woken) Call(component, "OnDestroy", [&] { component->OnDestroy(); });
  component->_enabled = false;  // whatever its last hook did
  RefreshRunning(component);
  component->StopAllRoutines();
  SceneObject* owner = component->_owner;
  std::erase(owner->_components, component);
  if (static_cast<Component*>(owner->_rect) == component) owner->_rect = nullptr;
  delete component;
}

void World::Delete(SceneObject* object) {
  Ref<SceneObject> alive(object);
  object->_active = false;
  if (object->_activeInHierarchy) Deactivate(object);
  {
    Scratch scratch;
    CollectComponents(object, false, scratch.List);
    for (const Ref<Component>& entry : scratch.List) {
      Component* component = entry.Get();
      if (!component || !component->_woken) continue;
      component->_woken = false;  // it is told once, even if its parent goes in the same frame
      Call(component, "OnDestroy", [&] { component->OnDestroy(); });
    }
  }
  if (alive && object->_activeInHierarchy) {  // somebody has answered by switching it on again
    object->_active = false;
    Deactivate(object);
  }
  if (alive) Free(object);
}

void World::Free(SceneObject* object) {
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

void World::DestroyScene() {
  WorldState& state = TheWorld();
  std::vector<Ref<SceneObject>> old;
  for (SceneObject* root : state.roots) {
    if (std::find(state.kept.begin(), state.kept.end(), root) == state.kept.end()) old.emplace_back(root);
  }
  // Everything is switched off before anything is gone, so that hooks still find each other.
  for (const Ref<SceneObject>& root : old) {
    if (root && root->_activeInHierarchy) Deactivate(root);
  }
  for (const Ref<SceneObject>& root : old) {
    if (root) Delete(root.Get());
  }
  RunDestruction();
}

// Process state --------------------------------------------------------------------------------------------

void ResetProcessState() {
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
