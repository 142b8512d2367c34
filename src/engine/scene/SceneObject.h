#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// The names of the object layers, in their order, as object_layers.json lists them.
struct ObjectLayers {
  static int Find(std::string_view name);  // -1 if there is none of that name
};

// One thing in the scene: a name, a place, components that make it do something, and children that move
// along.
//
// Positions lie in a plane, y up; z is stored but has no effect on drawing. Rotations are in degrees,
// counter-clockwise. Where a RectTransform sits on the object, the local position follows its anchors.
class SceneObject final : public Object {
public:
  // Active, at the parent's origin. Without a parent it is a root of the scene.
  static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string Path() const override;
  int Layer() const { return _layer; }  // 0 to 31; cameras and queries choose by it
  void SetLayer(int layer, bool withChildren = false);

  bool IsActive() const { return _active; }  // its own flag
  bool IsActiveInHierarchy() const { return _activeInHierarchy; }
  // Hooks of everything below run before this returns; they may change the hierarchy.
  void SetActive(bool active);

  // Hierarchy. Children are drawn in order.
  SceneObject* Parent() const { return _parent; }
  void SetParent(SceneObject* parent, bool keepWorldPose = true);
  const std::vector<SceneObject*>& Children() const { return _children; }
  int ChildCount() const { return static_cast<int>(_children.size()); }
  SceneObject* Child(int index) const { return _children[static_cast<size_t>(index)]; }
  int SiblingIndex() const;                           // -1 for the top object of a template
  void SetSiblingIndex(int index);                    // past the end: last
  bool IsChildOf(const SceneObject* ancestor) const;  // also of itself
  // "HasData/Icon": a child by its path, inactive ones included.
  SceneObject* Find(std::string_view path) const;
  // The first of that name anywhere below, depth first.
  SceneObject* FindDeep(std::string_view name) const;

  // Components. Look-ups take base classes and interfaces too, in the order of adding.
  template <class T>
  T* AddComponent() {
    return static_cast<T*>(AddComponent(TypeOf<T>()));
  }
  Component* AddComponent(const Type& type);
  const std::vector<Component*>& Components() const { return _components; }
  template <class T>
  T* GetComponent() const {
    for (Component* component : _components) {
      if (T* found = dynamic_cast<T*>(component)) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetOrAddComponent() {
    T* found = GetComponent<T>();
    return found ? found : AddComponent<T>();
  }
  // Starts with this object.
  template <class T>
  T* GetComponentInParent() const {
    for (const SceneObject* object = this; object; object = object->_parent) {
      if (T* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetComponentInChildren(bool includeInactive = false) const {
    if (!includeInactive && !_activeInHierarchy) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (SceneObject* child : _children) {
      if (T* found = child->GetComponentInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
  }
  // In hierarchy order, this object first.
  template <class T>
  std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
    std::vector<T*> found;
    CollectComponents(includeInactive, found);
    return found;
  }
  RectTransform* GetRect() const { return _rect; }  // none on objects of the world

  // Place.
  const Vector3& LocalPosition() const;
  void SetLocalPosition(Vector3 position);
  float LocalRotation() const { return _localRotation; }
  void SetLocalRotation(float degrees);
  const Vector3& LocalScale() const { return _localScale; }
  void SetLocalScale(Vector3 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }

  Vector3 Position() const;
  void SetPosition(Vector3 position);
  float Rotation() const;  // 0 to 360
  void SetRotation(float degrees);
  Vector2 WorldScale() const;
  Vector2 RightAxis() const;  // where its x axis points, of length 1
  void SetRightAxis(Vector2 direction);

  const Matrix& LocalToWorld() const {
    if (_poseStale) RefreshPose();
    return _localToWorld;
  }
  // A hint for the processor's cache: the position will be read soon.
  void Prefetch() const {
    __builtin_prefetch(&_localPosition);
    __builtin_prefetch(&_poseStale);
  }
  Vector3 ToWorld(Vector3 localPoint) const;
  Vector3 ToLocal(Vector3 worldPoint) const;
  // Changes with every new position, rotation, size or parent.
  uint32_t PoseVersion() const { return _poseVersion; }

private:
  friend class Component;
  friend class World;
  friend class Lifecycle;
  friend class RectTransform;
  friend class SceneBuilder;

  explicit SceneObject(std::string name);
  ~SceneObject() override;
  template <class T>
  void CollectComponents(bool includeInactive, std::vector<T*>& found) const {
    if (!includeInactive && !_activeInHierarchy) return;
    for (Component* component : _components) {
      if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
    }
    for (SceneObject* child : _children) child->CollectComponents(includeInactive, found);
  }
  void MarkPoseStale();
  void RefreshPose() const;
  void Unlink();
  void NoteOrderChange();
  void Link(SceneObject* parent, int index);
  void RefreshActive();

  std::string _name;
  SceneObject* _parent = nullptr;
  std::vector<SceneObject*> _children;
  std::vector<Component*> _components;
  RectTransform* _rect = nullptr;

  mutable Vector3 _localPosition;
  Vector3 _localScale{1, 1, 1};
  float _localRotation = 0;
  mutable float _worldZ = 0;
  mutable Matrix _localToWorld;
  uint32_t _poseVersion = 1;
  mutable bool _poseStale = true;  // if so, those of all objects below are stale too

  // Where SiblingIndex() found it last. Since then it can only have moved towards 0, when siblings left.
  mutable int _siblingIndex = 0;
  int8_t _layer = 0;
  bool _active = true;
  bool _activeInHierarchy = false;
  bool _doomed = false;
};

// A deep copy of the object and all below it, named "<name>(Clone)". References inside the copied tree point
// into the copy, others stay; run-time state starts fresh. An active clone wakes before this returns. Returns
// null for a null original.
SceneObject* Clone(const SceneObject* original, SceneObject* parent = nullptr);
template <class T>
T* Clone(const T* component, SceneObject* parent = nullptr) {
  SceneObject* copy = component ? Clone(component->Owner(), parent) : nullptr;
  return copy ? copy->template GetComponent<T>() : nullptr;
}

// Takes effect at the frame's end: until then the object lives on, and references still see it.
void Destroy(SceneObject* object);
void Destroy(Component* component);

template <class T>
T* Component::GetComponent() const {
  return _owner->GetComponent<T>();
}
template <class T>
T* Component::GetComponentInParent() const {
  return _owner->GetComponentInParent<T>();
}
template <class T>
T* Component::GetComponentInChildren(bool includeInactive) const {
  return _owner->GetComponentInChildren<T>(includeInactive);
}
inline RectTransform* Component::GetRect() const {
  return _owner->GetRect();
}

const Type& DescribeType(SceneObject*);

}  // namespace engine
