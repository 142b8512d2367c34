/*
 * Gives colliders their shape in the world and tests such shapes against each other. A shape is up
 * to four points with a radius around them, so circles, boxes and single points all go through the
 * same Overlaps. Setters only mark the collider as changed, and switching it on or off or
 * destroying it is passed on to Physics.
 */
#include "engine/physics/Collider.h"

#include <box2d/b2_distance.h>

#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(Collider) {
  FIELDS(_offset);
}
DESCRIBE(CircleCollider) {
  BASE(Collider);
  FIELDS(_radius);
}
DESCRIBE(BoxCollider) {
  BASE(Collider);
  FIELDS(_size);
}

bool ColliderShape::Overlaps(const ColliderShape& other) const {
  if (Count == 1 && other.Count == 1) {
    // Squares are compared to spare the root: radii 1 and 2 reach 3, so centres 3 apart, with 9 <=
    // 9, still count as touching.
    float reach = Radius + other.Radius;
    return (Points[0] - other.Points[0]).LengthSquared() <= reach * reach;
  }
  auto proxy = [](const ColliderShape& shape, b2Vec2(&corners)[4]) {
    for (size_t i = 0; i < 4; ++i) corners[i] = {shape.Points[i].x, shape.Points[i].y};
    b2DistanceProxy proxy;
    proxy.Set(corners, shape.Count, shape.Radius);
    return proxy;
  };
  // Box2D's proxies point to these arrays rather than copying them, so they must outlive the call
  // below.
  b2Vec2 mine[4], others[4];
  b2DistanceInput input{proxy(*this, mine), proxy(other, others)};
  input.transformA.SetIdentity();
  input.transformB.SetIdentity();
  input.useRadii = true;
  b2SimplexCache cache;
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  return output.distance <= 1e-5f;
}

Rect ColliderShape::Bounds() const {
  Vector2 low = Points[0], high = low;
  for (int i = 1; i < Count; ++i) {
    Vector2 point = Points[static_cast<size_t>(i)];
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x - Radius, low.y - Radius, high.x - low.x + 2 * Radius, high.y - low.y + 2 * Radius};
}

void Collider::SetOffset(Vector2 offset) {
  _offset = offset;
  MarkChanged();
}
bool Collider::Contains(Vector2 worldPoint) const {
  return WorldShape().Overlaps({{worldPoint}});
}

void Collider::OnEnable() {
  Physics::Add(this);
}
void Collider::OnDisable() {
  Physics::Remove(this);
}
void Collider::OnDestroy() {
  Physics::Forget(this);
}

void CircleCollider::SetRadius(float radius) {
  _radius = radius;
  MarkChanged();
}
ColliderShape CircleCollider::WorldShape() const {
  Vector2 scale = Owner()->WorldScale();
  // A circle stays a circle under uneven scale and takes the larger side: radius 0.5 at scale (2,
  // -3) becomes 1.5.
  return {{Owner()->ToWorld(Offset()).XY()},
          1,
          std::abs(_radius) * std::max(std::abs(scale.x), std::abs(scale.y))};
}

void BoxCollider::SetSize(Vector2 size) {
  _size = size;
  MarkChanged();
}
ColliderShape BoxCollider::WorldShape() const {
  // Each corner goes through the whole matrix, so the box turns with its object.
  const Matrix& place = Owner()->LocalToWorld();
  const Vector2 half = _size / 2;
  return {
      {place.Apply(Offset() + Vector2{-half.x, -half.y}), place.Apply(Offset() + Vector2{half.x, -half.y}),
       place.Apply(Offset() + half), place.Apply(Offset() + Vector2{-half.x, half.y})},
      4};
}

}  // namespace engine
