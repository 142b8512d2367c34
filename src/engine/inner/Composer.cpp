/*
 * Decides what is drawn in which order and adds it to the draw list, camera by camera. RenderQueue
 * just notes changes as they come; Sort, which Draw calls first, brings the order up to date. A
 * place ties its lists together: it is an index into both hierarchy and standings, and the low
 * bits of a key. ComposeFrame fills the lists of cameras and layers before DrawCameras and
 * DrawLayers read them, and it finishes the passes for render targets before the one for the
 * screen.
 */
#include "engine/inner/Composer.h"

#include <fmt/format.h>

#include <numeric>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/inner/DrawData.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// Lists that are filled anew each frame without asking for memory.
std::vector<Camera*>& BaseCameras() {
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}
std::vector<Layer*>& SortedLayers() {
  static auto& layers = *new std::vector<Layer*>;
  return layers;
}

// Layers with a negative order go underneath the renderers, those from 0 on go on top. Without a
// camera it takes the layers that have none.
void DrawLayers(DrawList& list, const Camera* camera, bool underneath) {
  for (Layer* layer : SortedLayers()) {
    if (layer->LayerCamera() == camera && (layer->LayerOrder() < 0) == underneath) layer->DrawLayer(list);
  }
}

void DrawCamera(DrawList& list, const Camera& camera) {
  Rect pixels = camera.PixelRect();
  Bounds bounds{pixels.x, pixels.y, pixels.Right(), pixels.Top()};
  DrawList::Parts& parts = list.GetParts();
  if (camera.Clears()) parts.Fill(pixels, camera.BackgroundColor());
  Matrix view = camera.WorldToPixels();
  // Fill leaves a view and clip of its own behind, so the camera's are set after it.
  parts.SetView({view.xx, {view.x0, view.y0}}, bounds);
  DrawLayers(list, &camera, true);
  RenderQueue::Draw(list, camera.CullingMask());
  DrawLayers(list, &camera, false);
}

void DrawCameras(DrawList& list, const RenderTarget* target) {
  for (const Camera* camera : BaseCameras()) {
    if (camera->Target().get() != target) continue;
    DrawCamera(list, *camera);
    for (const Ref<Camera>& overlay : camera->Overlays()) {
      if (overlay && overlay->IsActiveAndEnabled() && overlay->Target().get() == target) {
        DrawCamera(list, *overlay);
      }
    }
  }
}

}  // namespace

// Where something stands among all that its group holds.
struct RenderQueue::Standing {
  // Sorting layer, order and place in the hierarchy in one number, so that thousands are sorted quickly.
  uint64_t Key = 0;
  int Group = 0;
};

struct RenderQueue::Entry {
  uint64_t Key = 0;
  engine::Renderer* Renderer = nullptr;

  // The low 24 bits, an index into hierarchy and standings. They stay right between sorts, even
  // when the rest of the key is out of date.
  std::size_t Place() const { return Key & ((1 << PlaceBits) - 1); }
};

struct RenderQueue::State {
  std::vector<Sorted*> hierarchy;   // renderers and groups, parents first; none for those that have left
  std::vector<Standing> standings;  // of each
  std::vector<Sorted*> groups;      // the first is none: the world. Outer ones come before inner ones
  std::vector<Entry> order;
  std::vector<uint32_t> starts;  // of each order, for counting
  uint32_t hierarchyVersion = 0;
  bool membersChanged = false, isSorted = true;
  int holes = 0;  // in the hierarchy
};

RenderQueue::State& RenderQueue::Here() {
  static State& state = *new State;
  return state;
}

namespace {

TextMap<int>& Layers() {  // by name, back to front
  static auto& layers = *new TextMap<int>;
  return layers;
}
const ProcessState forgetComposer([] { Layers().clear(); });

int LayerIndex(const std::string& name) {
  TextMap<int>& layers = Layers();
  if (layers.empty()) {
    std::vector<std::string> names;
    std::string error;
    if (std::optional<std::string> text = Assets::ReadText("sorting_layers.json")) {
      if (!FromJson(names, *text, error)) Log::Error(fmt::format("sorting_layers.json: {}", error));
    }
    for (const std::string& each : names) layers.emplace(each, static_cast<int>(layers.size()));
    // Added even if the file can't be read, so that the map isn't empty any more and the file is
    // read once. With the names Back and Front, Default gets 2.
    layers.emplace("Default", static_cast<int>(layers.size()));
  }
  auto found = layers.find(name);
  if (found != layers.end()) return found->second;
  Log::Error(fmt::format("there is no sorting layer {}; it is taken for Default", name));
  // Kept under the unknown name too, so that the error is logged once for it.
  return layers[name] = layers["Default"];
}

int Depth(const SceneObject* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

// Parents come before their children.
bool IsBeforeInHierarchy(const SceneObject* a, const SceneObject* b) {
  // Two with the same parent are compared right away. Otherwise the deeper one climbs to the
  // other's depth. If they meet there, one is the other's ancestor and comes first; if not, both
  // climb until they are siblings.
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

}  // namespace

void RenderQueue::Add(Sorted* one) {
  State& state = Here();
  if (state.holes > 1000) ReadHierarchy();  // where nothing is drawn, nobody else closes them
  // A place at the end for now; ReadHierarchy gives the real one. It is set, and the standing
  // added, before NoteLayerChange, which works out no key for one without a place.
  one->_place = static_cast<int>(state.hierarchy.size());
  state.hierarchy.push_back(one);
  state.standings.emplace_back();
  NoteLayerChange(one);
  if (!one->IsGroup()) state.order.push_back({state.standings.back().Key, static_cast<Renderer*>(one)});
  state.membersChanged = true;
}

void RenderQueue::Remove(Sorted* one) {
  if (one->_place < 0) return;
  // A hole is left, since closing it would shift the places in other keys. The entry in the order
  // stays too, until ReadHierarchy finds its place empty; Sort sees to that before anything is
  // drawn.
  Here().hierarchy[static_cast<std::size_t>(one->_place)] = nullptr;
  ++Here().holes;
  Here().membersChanged = true;
  one->_place = -1;
}

void RenderQueue::NoteLayerChange(Sorted* one) {
  one->_layerIndex = LayerIndex(one->_sortingLayer);
  NoteOrderChange(one);
}

void RenderQueue::NoteOrderChange(Sorted* one) {
  if (one->_place < 0) return;
  State& state = Here();
  state.standings[static_cast<std::size_t>(one->_place)].Key = KeyOf(*one);
  state.isSorted = false;
}

// From the top: 8 bits for the sorting layer, 32 for the order, 24 for the place. Layer 2, order
// -1 and place 5 give 0x027FFFFFFF000005, which is below order 0 with 0x0280000000000005. The
// place keeps keys of different members from being equal.
uint64_t RenderQueue::KeyOf(const Sorted& one) {
  // As if the order were counted from the lowest number there is.
  uint64_t order = static_cast<uint32_t>(one._sortingOrder) ^ 0x80000000u;
  return static_cast<uint64_t>(one._layerIndex) << (PlaceBits + 32) | order << PlaceBits |
         static_cast<uint64_t>(one._place);
}

// Gives every member its place, and the innermost group around it.
void RenderQueue::ReadHierarchy() {
  State& state = Here();
  std::vector<Sorted*>& all = state.hierarchy;
  // Before the holes are closed, as the entries still hold the old places.
  std::erase_if(state.order, [&](const Entry& entry) { return !all[entry.Place()]; });
  std::erase(all, nullptr);
  state.holes = 0;
  SortAgain(all, [](const Sorted* a, const Sorted* b) {
    if (a->Owner() != b->Owner()) return IsBeforeInHierarchy(a->Owner(), b->Owner());
    return a->IsGroup() != b->IsGroup() ? a->IsGroup() : a->InstanceId() < b->InstanceId();
  });

  state.standings.resize(all.size());
  state.groups.assign(1, nullptr);
  int group = 0;
  for (std::size_t i = 0; i < all.size(); ++i) {
    Sorted* one = all[i];
    // Leaves the groups that this one doesn't lie below, from the innermost outwards, until one
    // fits or the world is reached.
    while (group > 0 && !one->Owner()->IsChildOf(state.groups[static_cast<std::size_t>(group)]->Owner())) {
      group = state.groups[static_cast<std::size_t>(group)]->_group;
    }
    one->_place = static_cast<int>(i);
    one->_group = group;
    // KeyOf needs the new _place. One that stands by itself is compared in the world, but its
    // _group still names the group around it, by which the loop above finds its way out.
    state.standings[i] = {KeyOf(*one), one->StandsByItself() ? 0 : group};
    if (!one->IsGroup()) continue;
    group = static_cast<int>(state.groups.size());
    state.groups.push_back(one);
  }
  for (Entry& entry : state.order) entry.Key = KeyOf(*entry.Renderer);
  state.membersChanged = false;
  state.hierarchyVersion = World::HierarchyVersion();
}

bool RenderQueue::IsBefore(Standing a, Standing b) {
  // What is in a group stands where the group does.
  while (a.Group != b.Group) {
    // Outer groups have lower numbers, so the higher one is left first. If a is in group 2, which
    // lies in group 1, and b is in group 1, a takes the standing of group 2 and is then compared
    // with b.
    Standing& inner = a.Group > b.Group ? a : b;
    const Sorted* group = Here().groups[static_cast<std::size_t>(inner.Group)];
    inner = Here().standings[static_cast<std::size_t>(group->_place)];
  }
  return a.Key < b.Key;
}

void RenderQueue::Sort() {
  State& state = Here();
  bool hasChanged = state.membersChanged || state.hierarchyVersion != World::HierarchyVersion();
  if (state.isSorted && !hasChanged) return;
  if (hasChanged) ReadHierarchy();
  if (!SortByCounting()) {
    for (Entry& entry : state.order) entry.Key = state.standings[entry.Place()].Key;
    SortAgain(state.order, [&](const Entry& a, const Entry& b) {
      return IsBefore(state.standings[a.Place()], state.standings[b.Place()]);
    });
  }
  state.isSorted = true;
}

// Thousands that change their order in each frame, as in a crowd sorted by height, are put straight to their
// places. Only for renderers without groups whose orders lie close together.
bool RenderQueue::SortByCounting() {
  State& state = Here();
  // Without groups, and with the holes closed by Sort, hierarchy, standings and order have the
  // same length, and each member is a renderer.
  if (state.groups.size() > 1 || state.order.empty()) return false;

  uint64_t lowest = UINT64_MAX, highest = 0;
  for (const Standing& one : state.standings) {
    lowest = std::min(lowest, one.Key >> PlaceBits);
    highest = std::max(highest, one.Key >> PlaceBits);
  }
  // Equal orders in neighbouring sorting layers lie 4294967296 apart, so a mix of layers usually
  // ends here.
  if (highest - lowest > 4 * state.order.size()) return false;

  std::vector<uint32_t>& starts = state.starts;
  // Orders 5, 7, 5 are counted one slot further on, as 0, 2, 0, 1. Summed up that is 0, 2, 2, 3:
  // those with 5 start at 0, those with 7 at 2.
  starts.assign(highest - lowest + 2, 0);
  for (const Standing& one : state.standings) ++starts[(one.Key >> PlaceBits) - lowest + 1];
  std::partial_sum(starts.begin(), starts.end(), starts.begin());
  for (std::size_t i = 0; i < state.order.size(); ++i) {
    uint64_t key = state.standings[i].Key;
    // The start moves on with each one put there. Members are taken in the order of the hierarchy,
    // so equal orders keep that.
    state.order[starts[(key >> PlaceBits) - lowest]++] = {key, static_cast<Renderer*>(state.hierarchy[i])};
  }
  return true;
}

void RenderQueue::Draw(DrawList& list, uint32_t layerMask) {
  Sort();
  const std::vector<Entry>& order = Here().order;
  // In this order they lie scattered in memory, so it is read, and places are worked out, a few steps ahead.
  auto ahead = [&](std::size_t i) { return order[std::min(i, order.size() - 1)].Renderer; };
  for (std::size_t i = 0; i < order.size(); ++i) {
    // First the renderer, then its object, then the object's place: each step reads what an
    // earlier one has fetched.
    __builtin_prefetch(ahead(i + 24));
    ahead(i + 12)->Owner()->Prefetch();
    ahead(i + 6)->Owner()->LocalToWorld();
    if (layerMask >> order[i].Renderer->Owner()->Layer() & 1) order[i].Renderer->Draw(list);
  }
}

void ComposeFrame(DrawList& list, Vector2 screenSize) {
  std::vector<Camera*>& cameras = BaseCameras();
  cameras.clear();
  for (Camera* camera : Camera::All()) {
    if (!camera->IsOverlay()) cameras.push_back(camera);
  }
  SortAgain(cameras, [](const Camera* a, const Camera* b) { return a->Depth() < b->Depth(); });
  SortedLayers().assign(Layer::All().begin(), Layer::All().end());
  SortAgain(SortedLayers(), [](const Layer* a, const Layer* b) { return a->LayerOrder() < b->LayerOrder(); });

  DrawList::Parts& parts = list.GetParts();
  parts.Clear();
  for (std::size_t i = 0; i < cameras.size(); ++i) {
    const std::shared_ptr<RenderTarget>& target = cameras[i]->Target();
    // The first camera with a target opens the pass for all that share it, so its PictureSize
    // counts. DrawCameras draws the others along with it, so they are skipped here.
    bool isDone = std::any_of(cameras.begin(), cameras.begin() + static_cast<std::ptrdiff_t>(i),
                              [&](const Camera* earlier) { return earlier->Target() == target; });
    if (!target || isDone) continue;
    parts.BeginPass(target, cameras[i]->PictureSize());
    DrawCameras(list, target.get());
  }
  parts.BeginPass(nullptr, screenSize);
  DrawCameras(list, nullptr);
  parts.SetView({}, {0, 0, screenSize.x, screenSize.y});
  DrawLayers(list, nullptr, true);
  DrawLayers(list, nullptr, false);
}

}  // namespace engine
