/*
 * Keeps the tree of scene objects, their activity and their poses. Link and Unlink put an object
 * into its parent's children, or into the world's roots, and take it out. Setters change local
 * values and mark the object and all below it stale; the pose is worked out from the parents down
 * when it is next read. Activity comes from an object's own flag and its parent's state, and each
 * change of it is handed to Lifecycle.
 */
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "engine/inner/Lifecycle.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

std::vector<std::string>& Names() {
  static std::vector<std::string>& names = *new std::vector<std::string>;
  return names;
}
const ProcessState forgetSceneObject([] { Names().clear(); });

// Brings an angle into one positive turn. fmod keeps the sign, so -90 stays -90 and becomes 270,
// while 450 becomes 90.
float FullTurn(float degrees) {
  float rest = std::fmod(degrees, 360.0f);
  return rest < 0 ? rest + 360 : rest;
}

// What a child needs so that parent times child gives `world`; a parent scaled to nothing changes nothing.
float Quotient(float world, float parent) {
  // World 6 under parent 2 gives 3; under parent 0 it stays 6, where a division would give
  // infinity.
  return parent == 0 ? world : world / parent;
}

}  // namespace

int ObjectLayers::Find(std::string_view name) {
  std::vector<std::string>& names = Names();
  if (names.empty()) {
    std::string error;
    if (!FromJson(names, Assets::ReadText("object_layers.json").value_or("[]"), error)) {
      Log::Error(fmt::format("object_layers.json: {}", error));
    }
    // Gives layer 0 a name even when the file yields none, and ends the reading on each call.
    if (names.empty()) names.push_back("Default");
  }
  // An empty name is never searched for, so it gives -1 even if the list holds an empty entry.
  auto found = name.empty() ? names.end() : std::find(names.begin(), names.end(), name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

SceneObject::SceneObject(std::string name) : _name(std::move(name)) {}
SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
  auto* object = new SceneObject(std::move(name));
  // Linked first, because RefreshActive looks at the parent. Below an inactive parent the new
  // object stays inactive.
  object->Link(parent, parent ? parent->ChildCount() : static_cast<int>(World::Roots().size()));
  object->RefreshActive();
  return object;
}

std::string SceneObject::Path() const {
  return _parent ? _parent->Path() + "/" + _name : _name;
}

void SceneObject::SetLayer(int layer, bool withChildren) {
  _layer = static_cast<int8_t>(std::clamp(layer, 0, 31));
  if (!withChildren) return;
  for (SceneObject* child : _children) child->SetLayer(layer, true);
}

void SceneObject::SetActive(bool active) {
  if (_active == active) return;
  _active = active;
  RefreshActive();
}

void SceneObject::RefreshActive() {
  // A root has no parent to ask, so Lifecycle decides whether it counts. Below an inactive parent
  // the result is false whatever the own flag says, and SetActive then only stores the flag.
  bool active = _active && (_parent ? _parent->_activeInHierarchy : Lifecycle::IsLiveRoot(this));
  if (active == _activeInHierarchy) return;
  if (active) {
    Lifecycle::Activate(this);
  } else {
    Lifecycle::Deactivate(this);
  }
}

// Doesn't take the object out of an earlier list; SetParent calls Unlink for that.
void SceneObject::Link(SceneObject* parent, int index) {
  _parent = parent;
  std::vector<SceneObject*>& siblings = parent ? parent->_children : TheWorld().roots;
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
  // Those from the new place onwards have moved up by one. SiblingIndex searches only downwards,
  // so a number left too low would hide its object.
  for (size_t i = static_cast<size_t>(index); i < siblings.size(); ++i) {
    siblings[i]->_siblingIndex = static_cast<int>(i);
  }
  MarkPoseStale();
  NoteOrderChange();
}

void SceneObject::NoteOrderChange() {
  ++TheWorld().hierarchyVersion;
  if (_rect) _rect->OnMoved();
}

int SceneObject::SiblingIndex() const {
  const std::vector<SceneObject*>& siblings = _parent ? _parent->_children : World::Roots();
  // Unlink doesn't renumber the siblings behind the gap, so a remembered index may be too high but
  // not too low. With A, B, C and A removed, C still remembers 2; the search starts at 1 and finds
  // it. An empty list gives -1.
  int index = std::min(_siblingIndex, static_cast<int>(siblings.size()) - 1);
  while (index >= 0 && siblings[static_cast<size_t>(index)] != this) --index;
  if (index >= 0) _siblingIndex = index;
  return index;
}

void SceneObject::Unlink() {
  std::vector<SceneObject*>& siblings = _parent ? _parent->_children : TheWorld().roots;
  int index = SiblingIndex();
  // An object that is in no list, such as the top of a template, is left as it is.
  if (index < 0) return;
  siblings.erase(siblings.begin() + index);
  // Comes before _parent is cleared, so the rect's OnMoved still finds the old parent.
  NoteOrderChange();
  _parent = nullptr;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
  if (parent == _parent) return;
  // IsChildOf is also true for the object itself, so this refuses both itself and its descendants,
  // which would close the tree into a loop.
  if (parent && parent->IsChildOf(this)) {
    Log::Error(fmt::format("\"{}\" can't move below itself", _name), this);
    return;
  }

  Vector3 position, scale = _localScale;
  float rotation = 0;
  if (keepWorldPose) {
    // Read before Unlink, while the pose still belongs to the old parent.
    position = Position();
    rotation = Rotation();
    Vector2 world = WorldScale();
    scale = {world.x, world.y, _localScale.z};
  }

  Unlink();
  Link(parent, parent ? parent->ChildCount() : static_cast<int>(World::Roots().size()));
  if (keepWorldPose) {
    if (parent) {
      Vector2 above = parent->WorldScale();
      // World scale 2 under a parent of 4 becomes a local 0.5. The z scale stays local throughout.
      scale = {Quotient(scale.x, above.x), Quotient(scale.y, above.y), scale.z};
    }
    SetLocalScale(scale);
    SetRotation(rotation);
    SetPosition(position);
  }
  // Comes last, so that hooks run by a change of activity find the kept world pose restored.
  RefreshActive();
}

void SceneObject::SetSiblingIndex(int index) {
  std::vector<SceneObject*>& siblings = _parent ? _parent->_children : TheWorld().roots;
  index = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  int before = SiblingIndex();
  if (index == before || before < 0) return;
  auto from = siblings.begin() + before, to = siblings.begin() + index;
  int first = std::min(index, before), last = std::max(index, before);
  // Moving A from 0 to 2 in A, B, C, D gives B, C, A, D; moving C from 2 to 0 gives C, A, B, D.
  // Only places between the two indices shift, so only those are renumbered.
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  for (int i = first; i <= last; ++i) siblings[static_cast<size_t>(i)]->_siblingIndex = i;
  NoteOrderChange();
}

bool SceneObject::IsChildOf(const SceneObject* ancestor) const {
  for (const SceneObject* object = this; object; object = object->_parent) {
    if (object == ancestor) return true;
  }
  return false;
}

// Matches one part of the path per level. Siblings may share a name: if the rest of the path isn't
// found below one, the search goes on with the next.
SceneObject* SceneObject::Find(std::string_view path) const {
  std::string_view name = path.substr(0, path.find('/'));
  for (SceneObject* child : _children) {
    if (child->_name != name) continue;
    if (name.size() == path.size()) return child;
    if (SceneObject* found = child->Find(path.substr(name.size() + 1))) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::FindDeep(std::string_view name) const {
  for (SceneObject* child : _children) {
    if (child->_name == name) return child;
    if (SceneObject* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

Component* SceneObject::AddComponent(const Type& type) {
  if (!type.NewComponent) {
    Log::Error(fmt::format("{} is not a component that can be added to \"{}\"", type.Name, _name), this);
    return nullptr;
  }
  Component* component = type.NewComponent();
  component->_owner = this;
  _components.push_back(component);
  // GetRect and the pose code use this pointer instead of searching the components. The pose turns
  // stale because the rect now has a say in the local position.
  if (&type == &TypeOf<RectTransform>()) {
    _rect = static_cast<RectTransform*>(component);
    MarkPoseStale();
  }
  // Only after the owner and _rect are set, since the component's hooks may need them.
  if (_activeInHierarchy) Lifecycle::Activate(component);
  return component;
}

// Poses are worked out when they are asked for. A stale object has only stale ones below it.
void SceneObject::MarkPoseStale() {
  // Stopping here relies on that rule, and RefreshPose keeps it by refreshing parents first.
  // Repeated moves without a read between them don't walk the subtree again.
  if (_poseStale) return;
  _poseStale = true;
  ++_poseVersion;
  for (SceneObject* child : _children) child->MarkPoseStale();
}

void SceneObject::RefreshPose() const {
  if (!_poseStale) return;
  if (_parent) _parent->RefreshPose();
  // Goes before the matrix, which is built from _localPosition, and that follows the rect's
  // anchors.
  if (_rect) _rect->Place();
  _localToWorld = Matrix::FromTransform(_localPosition.XY(), _localRotation, _localScale.XY());
  _worldZ = _localPosition.z;
  if (_parent) {
    // Parent times child: a point passes through the child's matrix first. z is only added up,
    // without scale or rotation, so 2 below a parent at 5 gives 7.
    _localToWorld = _parent->_localToWorld * _localToWorld;
    _worldZ += _parent->_worldZ;
  }
  _poseStale = false;
}

const Vector3& SceneObject::LocalPosition() const {
  if (_rect) RefreshPose();
  return _localPosition;
}

void SceneObject::SetLocalPosition(Vector3 position) {
  // With a rect, this call also brings _localPosition up to date for the difference taken next.
  if (LocalPosition() == position) return;
  Vector2 way = position.XY() - _localPosition.XY();
  _localPosition.z = position.z;
  if (_rect) {
    MarkPoseStale();
    // The rect is moved by the same difference: going from x 10 to 15 turns an anchored x of 3
    // into 8.
    _rect->SetAnchoredPosition(_rect->AnchoredPosition() + way);
    return;
  }
  _localPosition = position;
  MarkPoseStale();
}

void SceneObject::SetLocalRotation(float degrees) {
  if (_localRotation == degrees) return;
  _localRotation = degrees;
  MarkPoseStale();
}

void SceneObject::SetLocalScale(Vector3 scale) {
  if (_localScale == scale) return;
  _localScale = scale;
  MarkPoseStale();
}

Vector3 SceneObject::Position() const {
  RefreshPose();
  return {_localToWorld.x0, _localToWorld.y0, _worldZ};
}

void SceneObject::SetPosition(Vector3 position) {
  if (!_parent) return SetLocalPosition(position);
  SetLocalPosition(_parent->ToLocal(position));
}

// Sums the angles up to the root. An ancestor with exactly one negative scale axis mirrors what is
// below it and so reverses the sum so far: 30 under a parent turned by 10 with scale (-1, 1) gives
// -30 + 10 = -20, returned as 340.
float SceneObject::Rotation() const {
  float sum = 0;
  for (const SceneObject* object = this; object; object = object->_parent) {
    if (object != this && object->_localScale.x * object->_localScale.y < 0) sum = -sum;
    sum += object->_localRotation;
  }
  return FullTurn(sum);
}

void SceneObject::SetRotation(float degrees) {
  if (!_parent) return SetLocalRotation(FullTurn(degrees));
  Vector2 above = _parent->WorldScale();
  // Undoes what Rotation adds: in the mirrored case there, 340 gives -(340 - 10) = -330, which is
  // the local 30 again.
  SetLocalRotation(FullTurn((above.x * above.y < 0 ? -1.0f : 1.0f) * (degrees - _parent->Rotation())));
}

Vector2 SceneObject::WorldScale() const {
  Vector2 scale{1, 1};
  for (const SceneObject* object = this; object; object = object->_parent) {
    // Multiplied axis by axis; rotations in between don't exchange x and y.
    scale = scale * object->_localScale.XY();
  }
  return scale;
}

Vector2 SceneObject::RightAxis() const {
  float radians = Rotation() * DegreesToRadians;
  return {std::cos(radians), std::sin(radians)};
}

void SceneObject::SetRightAxis(Vector2 direction) {
  // A zero vector has no angle, so it leaves the rotation alone.
  if (direction.LengthSquared() > 0) SetRotation(std::atan2(direction.y, direction.x) / DegreesToRadians);
}

Vector3 SceneObject::ToWorld(Vector3 point) const {
  // Values in braces are evaluated from left to right, so LocalToWorld() has refreshed _worldZ
  // before it is read. ToLocal relies on the same order.
  return {LocalToWorld().Apply(point.XY()), _worldZ + point.z};
}

Vector3 SceneObject::ToLocal(Vector3 point) const {
  return {LocalToWorld().Inverse().Apply(point.XY()), point.z - _worldZ};
}

const Type& DescribeType(SceneObject*) {
  static const Type& type = detail::KeepType("engine.SceneObject", Kind::Reference, 0);
  return type;
}

}  // namespace engine
