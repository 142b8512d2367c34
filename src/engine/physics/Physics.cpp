/*
 * Finds which colliders touch and tells them when that begins and ends. FollowMoves refreshes the
 * shapes of those that changed and their boxes in a Box2D tree; FindContacts then compares the
 * moved ones with their old partners and with what the tree finds nearby. UpdateContacts runs both
 * and only afterwards calls listeners, exits before enters. As listeners may switch off or destroy
 * colliders in the middle of this, waiting pairs are held as Refs and checked again just before
 * each call.
 */
#include "engine/physics/Physics.h"

#include <box2d/b2_distance.h>
#include <box2d/b2_dynamic_tree.h>

#include <algorithm>
#include <cmath>

#include "engine/base/ProcessState.h"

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

namespace {

struct Contact {
  Ref<Collider> A, B;
  // The numbers both had when the pair was noted, for sorting and for telling whether either has
  // been switched on anew since.
  std::pair<int64_t, int64_t> Order;
};

struct PhysicsState {
  PhysicsState() { LayersNoticed.fill(~0u); }

  std::vector<Collider*> Colliders;  // that are switched on, in that order
  b2DynamicTree Tree;
  // One row for each layer, with a bit for every layer it notices.
  std::array<uint32_t, 32> LayersNoticed;
  std::vector<Contact> Left;  // A doesn't know yet that it no longer touches B; empty ones are settled
  Contact Unheard;            // A doesn't know yet that it touches B
  std::vector<Contact> Begun, Ended;
  int64_t LastOrder = 0;
};
std::unique_ptr<PhysicsState> state = std::make_unique<PhysicsState>();
ProcessState forgetPhysics(&Physics::Clear);

// Colliders of the same object never notice each other. Reading only a's row is enough, since
// SetLayersCollide keeps the rows symmetric.
bool Notice(const Collider& a, const Collider& b) {
  return a.Owner() != b.Owner() &&
         state->LayersNoticed[static_cast<size_t>(a.Owner()->Layer())] >> b.Owner()->Layer() & 1;
}

b2AABB BoxAround(const Rect& rect) {
  return {{rect.x, rect.y}, {rect.Right(), rect.Top()}};
}

// Calls `found` for all shapes whose bounds are near the box.
template <class Found>
void Query(const b2AABB& box, Found found) {
  struct Callback {
    Found& found;
    bool QueryCallback(int proxy) {
      found(static_cast<Collider*>(state->Tree.GetUserData(proxy)));
      // Goes on with the search; false would stop it at the first hit.
      return true;
    }
  } callback{found};
  state->Tree.Query(&callback, box);
}

}  // namespace

bool ColliderShape::Overlaps(const ColliderShape& other) const {
  if (Count == 1 && other.Count == 1) {
    float reach = Radius + other.Radius;
    return (Points[0] - other.Points[0]).LengthSquared() <= reach * reach;
  }

  auto proxy = [](const ColliderShape& shape, b2Vec2(&corners)[4]) {
    for (size_t i = 0; i < 4; ++i) corners[i] = {shape.Points[i].x, shape.Points[i].y};
    b2DistanceProxy proxy;
    proxy.Set(corners, shape.Count, shape.Radius);
    return proxy;
  };

  b2Vec2 mine[4], others[4];
  b2DistanceInput input{proxy(*this, mine), proxy(other, others)};
  input.transformA.SetIdentity();
  input.transformB.SetIdentity();
  // Without this, Box2D would measure between the bare points and ignore the radii.
  input.useRadii = true;
  b2SimplexCache cache;
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  // Distances are computed in floats, so shapes that just touch may come out slightly above 0.
  return output.distance <= 1e-5f;
}

Rect ColliderShape::Bounds() const {
  Vector2 low = Points[0], high = low;
  for (int i = 1; i < Count; ++i) {
    Vector2 point = Points[static_cast<size_t>(i)];
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  // The radius widens the box on all sides: a circle at (2, 3) with radius 1 gives a corner at (1,
  // 2) and a size of 2 by 2.
  return {low.x - Radius, low.y - Radius, high.x - low.x + 2 * Radius, high.y - low.y + 2 * Radius};
}

void Collider::SetOffset(Vector2 offset) {
  _offset = offset;
  MarkChanged();
}
bool Collider::Contains(Vector2 worldPoint) const {
  // The point is tested as a shape of its own, so circles and boxes need no code for points.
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
  return {{Owner()->ToWorld(Offset()).XY()},
          1,
          std::abs(_radius) * std::max(std::abs(scale.x), std::abs(scale.y))};
}

void BoxCollider::SetSize(Vector2 size) {
  _size = size;
  MarkChanged();
}
ColliderShape BoxCollider::WorldShape() const {
  const Matrix& place = Owner()->LocalToWorld();
  const Vector2 half = _size / 2;
  return {
      {place.Apply(Offset() + Vector2{-half.x, -half.y}), place.Apply(Offset() + Vector2{half.x, -half.y}),
       place.Apply(Offset() + half), place.Apply(Offset() + Vector2{-half.x, half.y})},
      4};
}

void Physics::Clear() {
  state = std::make_unique<PhysicsState>();
}

void Physics::SetLayersCollide(int layerA, int layerB, bool collide) {
  // Both directions are written: switching off layers 2 and 5 clears bit 5 in row 2 and bit 2 in
  // row 5.
  for (auto [from, to] : {std::pair(layerA, layerB), std::pair(layerB, layerA)}) {
    uint32_t& noticed = state->LayersNoticed.at(static_cast<size_t>(from));
    noticed = collide ? noticed | 1u << to : noticed & ~(1u << to);
  }
}

// It is first looked at in the next step, since pools switch objects on before they place them.
void Physics::Add(Collider* collider) {
  // Numbers only rise, so appending keeps the list sorted, which the binary search in Remove
  // relies on. A collider switched on again gets a new number and goes to the end.
  collider->_order = ++state->LastOrder;
  // Makes FollowMoves compute the shape even if the object's pose is the same as when it was last
  // seen.
  collider->_hasChanged = true;
  state->Colliders.push_back(collider);
}

void Physics::Remove(Collider* collider) {
  std::vector<Collider*>& all = state->Colliders;
  auto place = std::lower_bound(all.begin(), all.end(), collider->_order,
                                [](const Collider* other, int64_t order) { return other->_order < order; });
  // Not in the list: there is nothing to undo.
  if (place == all.end() || *place != collider) return;
  all.erase(place);
  // One that was switched off before any FollowMoves saw it has no proxy yet.
  if (collider->_proxy >= 0) state->Tree.DestroyProxy(collider->_proxy);
  collider->_proxy = -1;
  collider->_hasMoved = false;

  for (Collider* other : collider->_touching) {
    std::erase(other->_touching, collider);
    // While the first of a new pair hears OnEnter, the second hasn't been told yet. If the first
    // is switched off in that call, the second must not get an exit without an enter.
    const bool wasHeard = state->Unheard.A.Get() != other || state->Unheard.B.Get() != collider;
    if (wasHeard) state->Left.push_back({other, collider, {}});
  }
  collider->_touching.clear();
  for (Contact& left : state->Left) {
    // One that is switched off hears no exits itself. Entries are emptied, not erased, since a
    // loop further up the call stack may be walking Left by index.
    if (left.A.Get() == collider) left = {};
  }
}

// It is about to be destroyed, which is the last moment to tell those that it touched.
void Physics::Forget(Collider* collider) {
  // Checked on each round, as a listener may itself finish off the collider.
  const Ref<Collider> gone = collider;
  // By index: the answers may add others.
  for (size_t i = 0; gone && i < state->Left.size(); ++i) {
    if (state->Left[i].B.Get() != collider) continue;
    // Taken out before the call, so that neither a nested call nor the next UpdateContacts tells
    // it a second time.
    const Ref<Collider> told = std::exchange(state->Left[i], {}).A;
    if (told && told->IsActiveAndEnabled()) told->OnExit(collider);
  }
}

void Physics::FollowMoves() {
  for (Collider* collider : state->Colliders) {
    const uint32_t version = collider->Owner()->PoseVersion();
    // Objects at rest cost just this comparison: neither the collider nor its object's pose has
    // changed.
    if (!collider->_hasChanged && version == collider->_poseVersion) continue;
    collider->_shape = collider->WorldShape();
    collider->_poseVersion = version;
    collider->_hasChanged = false;
    collider->_hasMoved = true;
    const b2AABB box = BoxAround(collider->_shape.Bounds());
    if (collider->_proxy < 0) {
      collider->_proxy = state->Tree.CreateProxy(box, collider);
    } else {
      // No displacement is given, so the tree doesn't stretch the box ahead of the movement. It
      // does keep a margin around boxes, which is why hits from Query still need an exact test.
      state->Tree.MoveProxy(collider->_proxy, box, {0, 0});
    }
  }
}

// Pairs are told in the order in which their shapes were switched on; the tree's own order means nothing.
void Physics::FindContacts() {
  auto note = [](std::vector<Contact>& contacts, Collider* a, Collider* b) {
    // The one switched on earlier becomes A and is the first to hear of it.
    if (a->_order > b->_order) std::swap(a, b);
    contacts.push_back({a, b, {a->_order, b->_order}});
  };
  for (Collider* collider : state->Colliders) {
    if (!collider->_hasMoved) continue;
    // A pair of which both have moved is looked at once.
    auto isOthers = [&](const Collider* other) {
      // If numbers 3 and 7 have both moved, 3 handles the pair and 7 skips it; otherwise it would
      // be noted twice.
      return other->_hasMoved && other->_order < collider->_order;
    };

    for (Collider* other : collider->_touching) {
      if (isOthers(other)) continue;
      if (!Notice(*collider, *other) || !collider->_shape.Overlaps(other->_shape)) {
        note(state->Ended, collider, other);
      }
    }

    Query(BoxAround(collider->_shape.Bounds()), [&](Collider* other) {
      if (other == collider || isOthers(other) || !Notice(*collider, *other)) return;
      if (!collider->_shape.Overlaps(other->_shape)) return;
      const auto& known = collider->_touching;
      // Partners that still overlap are found by the tree too, but they are not new.
      if (std::find(known.begin(), known.end(), other) == known.end()) note(state->Begun, collider, other);
    });
  }

  // Only after all pairs are done, since isOthers reads the flags of both sides.
  for (Collider* collider : state->Colliders) collider->_hasMoved = false;
  for (std::vector<Contact>* contacts : {&state->Ended, &state->Begun}) {
    std::sort(contacts->begin(), contacts->end(),
              [](const Contact& a, const Contact& b) { return a.Order < b.Order; });
  }
}

void Physics::UpdateContacts() {
  FollowMoves();
  FindContacts();

  // Listeners may switch off, move and destroy anything.
  auto touches = [](const Ref<Collider>& a, const Ref<Collider>& b) {
    return a && b && std::find(a->_touching.begin(), a->_touching.end(), b.Get()) != a->_touching.end();
  };

  for (const auto& [a, b, order] : state->Ended) {
    // All ended pairs are taken apart on both sides before the first listener runs, so each sees
    // Touching() as it is now.
    std::erase(a->_touching, b.Get());
    std::erase(b->_touching, a.Get());
    // Each side gets its own entry, because one may be told while the other is gone or switched
    // off by then.
    state->Left.push_back({a, b, {}});
    state->Left.push_back({b, a, {}});
  }
  state->Ended.clear();
  // By index and with the size read anew: listeners that switch off colliders make Remove append
  // here, and those exits are told in the same pass.
  for (size_t i = 0; i < state->Left.size(); ++i) {
    const Contact left = std::exchange(state->Left[i], {});
    if (left.A && left.B && left.A->IsActiveAndEnabled()) left.A->OnExit(left.B);
  }
  state->Left.clear();

  std::vector<Contact> begun = std::exchange(state->Begun, {});
  for (const auto& [a, b, order] : begun) {
    // A different number means that it was switched off and on again by a listener. The pair is
    // then no longer valid, and the next step looks at the collider afresh.
    if (!a || !b || a->_order != order.first || b->_order != order.second) continue;
    if (!a->IsActiveAndEnabled() || !b->IsActiveAndEnabled()) continue;
    // Both know each other before either is told, so Remove can undo the contact from either side.
    a->_touching.push_back(b);
    b->_touching.push_back(a);
    state->Unheard = {b, a, {}};
    a->OnEnter(b);
    state->Unheard = {};
    // The first listener may have ended the contact by switching one of them off; then there is no
    // enter left to tell.
    if (touches(b, a)) b->OnEnter(a);
  }
  begun.clear();
  state->Begun = std::move(begun);  // for its memory
}

std::vector<Collider*> Physics::OverlapPoint(Vector2 worldPoint, uint32_t layerMask) {
  // Brings shapes up to date for objects moved since the last step. The _hasMoved flags it sets
  // stay until FindContacts, so no contact is lost by asking in between.
  FollowMoves();
  std::vector<Collider*> found;
  Query(BoxAround({worldPoint.x, worldPoint.y, 0, 0}), [&](Collider* collider) {
    // The shift comes first, then the bit test: a mask of 4 lets only layer 2 through.
    if (layerMask >> collider->Owner()->Layer() & 1 && collider->_shape.Overlaps({{worldPoint}})) {
      found.push_back(collider);
    }
  });
  // The tree returns hits in no useful order.
  std::sort(found.begin(), found.end(),
            [](const Collider* a, const Collider* b) { return a->_order < b->_order; });
  return found;
}

}  // namespace engine
