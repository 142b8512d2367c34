#include "engine/graphics/RenderQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "engine/graphics/DrawList.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// Where one thing stands among its neighbours.
struct Rank {
  int64_t Key = 0;  // sorting layer and order
  const SceneObject* Object = nullptr;
};

struct Entry {
  Rank First;
  engine::Renderer* Renderer = nullptr;
  const SceneObject* Owner = nullptr;
  // In a group: its ranks from there inwards, a range of `ranks`.
  uint32_t Inner = 0, InnerCount = 0;
};

struct State {
  std::vector<Renderer*> renderers;
  std::vector<SortingGroup*> groups;
  std::vector<Entry> order;
  std::vector<Rank> ranks;
  uint32_t hierarchyVersion = 0;
  bool isSorted = true;
  TextMap<int> layers;  // by name, back to front
};

State& Here() {
  static State& state = *new State;
  return state;
}
const ProcessState forget([] { Here().layers.clear(); });

int LayerIndex(const std::string& name) {
  TextMap<int>& layers = Here().layers;
  if (layers.empty()) {
    std::vector<std::string> names;
    std::string error;
    if (std::optional<std::string> text = Assets::ReadText("sorting_layers.json")) {
      if (!FromJson(names, *text, error)) Log::Error(fmt::format("sorting_layers.json: {}", error));
    }
    for (const std::string& each : names) layers.emplace(each, static_cast<int>(layers.size()));
    layers.emplace("Default", static_cast<int>(layers.size()));
  }
  auto found = layers.find(name);
  if (found != layers.end()) return found->second;
  Log::Error(fmt::format("there is no sorting layer {}; it is taken for Default", name));
  return layers[name] = layers["Default"];
}

template <class T>
Rank RankOf(const T* thing) {
  return {static_cast<int64_t>(LayerIndex(thing->SortingLayer())) << 32 |
              static_cast<uint32_t>(thing->SortingOrder()) ^ 0x80000000u,
          thing->Owner()};
}

int Depth(const SceneObject* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

// Parents come before their children.
bool IsBefore(const SceneObject* a, const SceneObject* b) {
  if (a == b) return false;
  if (a->Parent() != b->Parent()) {
    int depthA = Depth(a), depthB = Depth(b);
    bool deeperA = depthA > depthB;
    for (; depthA > depthB; --depthA) a = a->Parent();
    for (; depthB > depthA; --depthB) b = b->Parent();
    if (a == b) return !deeperA;
    while (a->Parent() != b->Parent()) {
      a = a->Parent();
      b = b->Parent();
    }
  }
  return a->SiblingIndex() < b->SiblingIndex();
}

bool IsBefore(const Entry& a, const Entry& b) {
  const std::vector<Rank>& ranks = Here().ranks;
  const Rank *rankA = &a.First, *rankB = &b.First;
  for (uint32_t i = 0;; ++i) {
    if (rankA->Key != rankB->Key) return rankA->Key < rankB->Key;
    if (rankA->Object != rankB->Object) return IsBefore(rankA->Object, rankB->Object);
    // The same group, or in the end several renderers on one object: then the older one.
    if (i >= a.InnerCount || i >= b.InnerCount) return a.Renderer->InstanceId() < b.Renderer->InstanceId();
    rankA = &ranks[a.Inner + i];
    rankB = &ranks[b.Inner + i];
  }
}

void SortAnew() {
  State& state = Here();
  state.order.clear();
  state.ranks.clear();
  std::unordered_map<const SceneObject*, const SortingGroup*> groups;
  for (const SortingGroup* group : state.groups) groups.emplace(group->Owner(), group);
  for (Renderer* renderer : state.renderers) {
    Entry entry{RankOf(renderer), renderer, renderer->Owner(), 0, 0};
    if (!groups.empty()) {
      auto start = static_cast<std::ptrdiff_t>(state.ranks.size());
      for (const SceneObject* object = renderer->Owner(); object; object = object->Parent()) {
        auto group = groups.find(object);
        if (group == groups.end()) continue;
        state.ranks.push_back(entry.First);
        entry.First = RankOf(group->second);
      }
      std::reverse(state.ranks.begin() + start, state.ranks.end());
      entry.Inner = static_cast<uint32_t>(start);
      entry.InnerCount = static_cast<uint32_t>(state.ranks.size()) - entry.Inner;
    }
    state.order.push_back(entry);
  }
  auto before = [](const Entry& a, const Entry& b) { return IsBefore(a, b); };
  std::sort(state.order.begin(), state.order.end(), before);
  state.isSorted = true;
  state.hierarchyVersion = World::HierarchyVersion();
}

template <class T>
void RemoveFrom(std::vector<T*>& list, T* thing) {
  auto found = std::find(list.rbegin(), list.rend(), thing);
  if (found == list.rend()) return;
  *found = list.back();
  list.pop_back();
  Here().isSorted = false;
}

}  // namespace

void RenderQueue::Add(Renderer* renderer) {
  Here().renderers.push_back(renderer);
  Here().isSorted = false;
}
void RenderQueue::Remove(Renderer* renderer) {
  RemoveFrom(Here().renderers, renderer);
}
void RenderQueue::Add(SortingGroup* group) {
  Here().groups.push_back(group);
  Here().isSorted = false;
}
void RenderQueue::Remove(SortingGroup* group) {
  RemoveFrom(Here().groups, group);
}
void RenderQueue::NoteOrderChange() {
  Here().isSorted = false;
}

void RenderQueue::Draw(DrawList& list, uint32_t layerMask) {
  if (!Here().isSorted || Here().hierarchyVersion != World::HierarchyVersion()) SortAnew();
  const std::vector<Entry>& order = Here().order;
  // Places are worked out a few steps ahead: what has just been written is slow to read.
  constexpr std::size_t ahead = 6;
  for (std::size_t i = 0; i < order.size(); ++i) {
    if (i + ahead < order.size()) order[i + ahead].Owner->LocalToWorld();
    if (layerMask >> order[i].Owner->Layer() & 1) order[i].Renderer->Draw(list);
  }
}

}  // namespace engine
