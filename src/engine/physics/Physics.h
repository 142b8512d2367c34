#pragma once

#include <array>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A centre with a radius, or the corners of a convex shape.
struct ColliderShape {
  std::array<Vector2, 4> Points;
  int Count = 1;
  float Radius = 0;

  bool Overlaps(const ColliderShape& other) const;
  Rect Bounds() const;
};

// A shape in the world that notices others. There are no forces: things move where the game puts them.
class Collider : public Component {
  COMPONENT(Collider)
public:
  // Both events are raised in the frame's contact step, never at once: OnEnter for each of two shapes that
  // begin to overlap, OnExit when they no longer do. If the first shape's OnEnter switches one of them off,
  // the second isn't told. A collider that is switched off gets no OnExit itself; the others get theirs in
  // the next step, or when it is destroyed.
  engine::Event<Collider*> OnEnter, OnExit;

  Vector2 Offset() const { return _offset; }
  void SetOffset(Vector2 offset);
  bool Contains(Vector2 worldPoint) const;
  Rect WorldBounds() const { return WorldShape().Bounds(); }
  const std::vector<Collider*>& Touching() const { return _touching; }

  virtual ColliderShape WorldShape() const = 0;  // after the object's scale

protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void MarkChanged() { _hasChanged = true; }

private:
  friend class Physics;

  Vector2 _offset;
  std::vector<Collider*> _touching;
  ColliderShape _shape;  // as of the last contact step
  uint32_t _poseVersion = 0;
  int64_t _order = 0;  // counts up with each collider that is switched on
  int _proxy = -1;     // its node in the tree of bounding boxes
  bool _hasChanged = true, _hasMoved = false;
};

class CircleCollider : public Collider {
  COMPONENT(CircleCollider)
public:
  float Radius() const { return _radius; }
  void SetRadius(float radius);
  ColliderShape WorldShape() const override;

private:
  float _radius = 0.5f;
};

class BoxCollider : public Collider {
  COMPONENT(BoxCollider)
public:
  Vector2 Size() const { return _size; }
  void SetSize(Vector2 size);
  ColliderShape WorldShape() const override;

private:
  Vector2 _size{1, 1};
};

class Physics {
public:
  // All shapes at a world point on the layers of the mask, in the order in which they were enabled.
  static std::vector<Collider*> OverlapPoint(Vector2 worldPoint, uint32_t layerMask = ~0u);
  // Which object layers notice each other; all at first.
  static void SetLayersCollide(int layerA, int layerB, bool collide);

  // For the application.
  static void UpdateContacts();
  static void Clear();

private:
  friend class Collider;
  static void Add(Collider* collider);
  static void Remove(Collider* collider);
  static void Forget(Collider* collider);
  static void FollowMoves();
  static void FindContacts();
};

}  // namespace engine
