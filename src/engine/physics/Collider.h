#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// A shape in the world that notices others. There are no forces: things move where the game puts them.
class Collider : public Component {
  COMPONENT(Collider)
public:
  // In the contact step of the frame, never at once: enter when two shapes overlap that did not before, exit
  // when they no longer do, also because one was switched off or destroyed.
  engine::Event<Collider*> OnEnter, OnExit;

  Vector2 Offset() const { return _offset; }
  void SetOffset(Vector2 offset);
  bool Contains(Vector2 worldPoint) const;
  Rect WorldBounds() const;
  const std::vector<Collider*>& Touching() const { return _touching; }

  // What shapes are made of, after the object's scale.
  virtual std::vector<Vector2> WorldShape(
      float& radius) const = 0;  // a centre with a radius, or a convex polygon

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class Physics;
  Vector2 _offset;
  std::vector<Collider*> _touching;
  int _proxy = -1;
};

class CircleCollider : public Collider {
  COMPONENT(CircleCollider)
public:
  float Radius() const { return _radius; }
  void SetRadius(float radius) { _radius = radius; }
  std::vector<Vector2> WorldShape(float& radius) const override;

private:
  float _radius = 0.5f;
};

class BoxCollider : public Collider {
  COMPONENT(BoxCollider)
public:
  Vector2 Size() const { return _size; }
  void SetSize(Vector2 size) { _size = size; }
  std::vector<Vector2> WorldShape(float& radius) const override;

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
};

}  // namespace engine
