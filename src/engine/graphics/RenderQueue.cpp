/*
 * Keeps the enabled renderers and sorting groups in one shared state and draws the renderers back
 * to front. Add, Remove and the Note methods do little more than mark what has changed. Draw calls
 * Sort, which rereads the hierarchy if members or the world's hierarchy version changed, then
 * works out standings and sorts by them. A standing is a key of layer and order, a place in the
 * hierarchy, and the number of the group around it.
 */
#include "engine/graphics/RenderQueue.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/SortAgain.h"
#include "engine/scene/World.h"

namespace engine {

// Where something stands among all that its group holds.
struct RenderQueue::Standing {
  int64_t Key = 0;  // sorting layer and order
  int Place = 0;    // in the hierarchy
  int Group = 0;
};

struct RenderQueue::Entry : Standing {
  engine::Renderer* Renderer = nullptr;
  const SceneObject* Owner = nullptr;
};

// Between sorts a member's _place is its index in hierarchy, and an entry's Place is the same
// index. After a Remove that slot is null, and the entry's Renderer must not be followed until
// CloseHoles has dropped the entry.
struct RenderQueue::State {
  std::vector<Sorted*> hierarchy;  // renderers and groups, parents first; none for those that have left
  std::vector<Sorted*> groups;     // the first is none: the world. Outer ones come before inner ones
  std::vector<Standing> groupStandings;
  std::vector<Entry> order;
  uint32_t hierarchyVersion = 0;
  bool membersChanged = false, isSorted = true;
  int holes = 0;  // in the hierarchy
};

RenderQueue::State& RenderQueue::Here() {
  // Allocated and not destroyed at exit, so that components which are disabled very late still
  // find it.
  static State& state = *new State;
  return state;
}

namespace {

TextMap<int>& Layers() {  // by name, back to front
  static auto& layers = *new TextMap<int>;
  return layers;
}
const ProcessState forget([] { Layers().clear(); });

int LayerIndex(const std::string& name) {
  TextMap<int>& layers = Layers();
  if (layers.empty()) {
    std::vector<std::string> names;
    std::string error;
    if (std::optional<std::string> text = Assets::ReadText("sorting_layers.json")) {
      if (!FromJson(names, *text, error)) Log::Error(fmt::format("sorting_layers.json: {}", error));
    }
    // The size before insertion is the index, and emplace leaves known names alone: "Back",
    // "Default", "Front" get 0, 1, 2. If the file doesn't list Default, the line below puts it in
    // front of the rest.
    for (const std::string& each : names) layers.emplace(each, static_cast<int>(layers.size()));
    layers.emplace("Default", static_cast<int>(layers.size()));
  }
  auto found = layers.find(name);
  if (found != layers.end()) return found->second;
  Log::Error(fmt::format("there is no sorting layer {}; it is taken for Default", name));
  // Storing the unknown name keeps the error from being logged again at each lookup.
  return layers[name] = layers["Default"];
}

int Depth(const SceneObject* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

// Parents come before their children.
bool IsBeforeInHierarchy(const SceneObject* a, const SceneObject* b) {
  // Lifts the deeper object to the other's depth, then both together until they are siblings,
  // whose indices decide. For root/x/y against root/z, y is lifted to x, and x is compared with z.
  if (a->Parent() != b->Parent()) {
    int depthA = Depth(a), depthB = Depth(b);
    bool deeperA = depthA > depthB;
    for (; depthA > depthB; --depthA) a = a->Parent();
    for (; depthB > depthA; --depthB) b = b->Parent();
    // They met, so one is an ancestor of the other, and the one that was less deep comes first.
    if (a == b) return !deeperA;
    while (a->Parent() != b->Parent()) {
      a = a->Parent();
      b = b->Parent();
    }
  }
  return a->SiblingIndex() < b->SiblingIndex();
}

}  // namespace

void RenderQueue::Add(Sorted* one) {
  State& state = Here();
  if (state.holes > 1000) CloseHoles();  // where nothing is drawn, nobody else does
  one->_place = static_cast<int>(state.hierarchy.size());
  state.hierarchy.push_back(one);
  // Groups are not drawn themselves; they stand in the hierarchy list but get no entry in the
  // order.
  if (!one->IsGroup()) {
    state.order.push_back({{0, one->_place, 0}, static_cast<Renderer*>(one), one->Owner()});
  }
  state.membersChanged = true;
  // Looks up the layer even for a returning member, because its name may have been changed while
  // it was disabled, when the queue isn't told.
  NoteLayerChange(one);
}

void RenderQueue::Remove(Sorted* one) {
  if (one->_place < 0) return;
  // Leaving a hole keeps the other members' places valid without moving them. The -1 below makes a
  // second Remove do nothing.
  Here().hierarchy[static_cast<std::size_t>(one->_place)] = nullptr;
  ++Here().holes;
  Here().membersChanged = true;
  one->_place = -1;
}

void RenderQueue::NoteLayerChange(Sorted* one) {
  one->_layerIndex = LayerIndex(one->_sortingLayer);
  Here().isSorted = false;
}

void RenderQueue::NoteOrderChange() {
  Here().isSorted = false;
}

void RenderQueue::CloseHoles() {
  State& state = Here();
  std::vector<Sorted*>& all = state.hierarchy;
  // Must come first: the entries' places still refer to the list with its holes. Afterwards the
  // members are renumbered and the entries copy the new places, so that in A, hole, C the last
  // goes from 2 to 1.
  std::erase_if(state.order, [&](const Entry& entry) { return !all[static_cast<std::size_t>(entry.Place)]; });
  std::erase(all, nullptr);
  for (std::size_t i = 0; i < all.size(); ++i) all[i]->_place = static_cast<int>(i);
  for (Entry& entry : state.order) entry.Place = entry.Renderer->_place;
  state.holes = 0;
}

// Gives every member its place, and the innermost group around it.
void RenderQueue::ReadHierarchy() {
  CloseHoles();
  State& state = Here();
  std::vector<Sorted*>& all = state.hierarchy;
  SortAgain(all, [](const Sorted* a, const Sorted* b) {
    if (a->Owner() != b->Owner()) return IsBeforeInHierarchy(a->Owner(), b->Owner());
    // On one object the group precedes its renderers, so that the walk below has met it before
    // them. The instance id settles the rest the same way each time.
    return a->IsGroup() != b->IsGroup() ? a->IsGroup() : a->InstanceId() < b->InstanceId();
  });

  state.groups.assign(1, nullptr);
  int group = 0;
  for (std::size_t i = 0; i < all.size(); ++i) {
    Sorted* one = all[i];
    // Parents come first, so on leaving a group's subtree it is enough to climb outwards until a
    // group contains this member; 0 is the world. A group therefore has a higher number than the
    // one around it, which IsBefore needs.
    while (group > 0 && !one->Owner()->IsChildOf(state.groups[static_cast<std::size_t>(group)]->Owner())) {
      group = state.groups[static_cast<std::size_t>(group)]->_group;
    }
    one->_place = static_cast<int>(i);
    one->_group = group;
    if (!one->IsGroup()) continue;
    group = static_cast<int>(state.groups.size());
    state.groups.push_back(one);
  }
  state.membersChanged = false;
  state.hierarchyVersion = World::HierarchyVersion();
}

RenderQueue::Standing RenderQueue::StandingOf(const Sorted& one) {
  // As if the order were counted from the lowest number there is.
  uint32_t order = static_cast<uint32_t>(one._sortingOrder) ^ 0x80000000u;
  // The layer fills the upper half and outweighs any order. Flipping the sign bit makes orders
  // compare correctly as unsigned: -1 becomes 0x7FFFFFFF, just below 0 at 0x80000000.
  return {static_cast<int64_t>(one._layerIndex) << 32 | order, one._place, one._group};
}

bool RenderQueue::IsBefore(Standing a, Standing b) {
  // What is in a group stands where the group does.
  while (a.Group != b.Group) {
    // The higher number can't be the outer group of the two, so that side is replaced by its
    // group's own standing. Something in group 2, which lies in group 1, becomes group 2 and then
    // group 1 before it is compared with something in the world. The arguments are copies, so the
    // entries stay as they are.
    Standing& inner = a.Group > b.Group ? a : b;
    inner = Here().groupStandings[static_cast<std::size_t>(inner.Group)];
  }
  return a.Key != b.Key ? a.Key < b.Key : a.Place < b.Place;
}

void RenderQueue::Sort() {
  State& state = Here();
  bool hasChanged = state.membersChanged || state.hierarchyVersion != World::HierarchyVersion();
  if (state.isSorted && !hasChanged) return;
  if (hasChanged) ReadHierarchy();
  // Has to be filled before the order is sorted, because IsBefore looks groups up here by number.
  // The first element stands for the world and keeps the indices equal to those in groups.
  state.groupStandings.assign(1, {});
  for (std::size_t i = 1; i < state.groups.size(); ++i) {
    state.groupStandings.push_back(StandingOf(*state.groups[i]));
  }
  for (Entry& entry : state.order) static_cast<Standing&>(entry) = StandingOf(*entry.Renderer);
  SortAgain(state.order, [](const Entry& a, const Entry& b) { return IsBefore(a, b); });
  state.isSorted = true;
}

void RenderQueue::Draw(DrawList& list, uint32_t layerMask) {
  Sort();
  const std::vector<Entry>& order = Here().order;
  // Places are worked out a few steps ahead: what has just been written is slow to read.
  constexpr std::size_t ahead = 6;
  for (std::size_t i = 0; i < order.size(); ++i) {
    if (i + ahead < order.size()) order[i + ahead].Owner->LocalToWorld();
    // The shift binds tighter than the &: an object on layer 3 is drawn if the mask contains 8.
    if (layerMask >> order[i].Owner->Layer() & 1) order[i].Renderer->Draw(list);
  }
}

}  // namespace engine
