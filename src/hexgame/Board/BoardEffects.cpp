/*
 * Flies sprites over the board in an arc, fills small bars and holds the one manager of the pools.
 * Setup prepares a flight, OnUpdate moves it on frame by frame, and Land tells the listeners
 * before the object goes back to its pool or is destroyed. A sprite may fly many times, so
 * whatever one flight leaves behind has to be cleared before the next.
 */
#include "hexgame/Board/BoardEffects.h"

#include "TDFramework/Projectiles/Flights.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"

namespace Tarnholm {

DESCRIBE(PooledObject) {
  FIELDS(PoolKey);
}
DESCRIBE(ObjectPoolManager) {}
DESCRIBE(ArcFlySprite) {
  FIELDS(_renderer);
}
DESCRIBE(SpriteFillBar) {
  FIELDS(_fill, _background, _hideWhenNotVisible);
}

ObjectPoolManager* ObjectPoolManager::Instance() {
  static engine::Ref<ObjectPoolManager> instance;
  // A static is initialised once, so the reference is tested at each call and filled again when
  // its object is gone.
  if (!instance)
    instance = engine::SceneObject::Create("ObjectPoolManager")->AddComponent<ObjectPoolManager>();
  return instance;
}

// Both stand here because the unique_ptr needs the complete TD::ArcFly, which the header merely
// declares.
ArcFlySprite::ArcFlySprite() = default;
ArcFlySprite::~ArcFlySprite() = default;

void ArcFlySprite::Setup(const engine::Sprite* sprite, const Flight& flight) {
  if (_renderer) {
    if (sprite) _renderer->SetSprite(sprite);
    if (!flight.SortingLayer.empty()) _renderer->SetSortingLayer(flight.SortingLayer);
    _renderer->SetSortingOrder(flight.SortingOrder);
  }

  Owner()->SetPosition(flight.Start);
  _fly = std::make_unique<TD::ArcFly>(Owner());
  _hasLanded = false;
  // Landing is just noted here: Land destroys _fly, which must not happen while _fly is still
  // inside its own UpdateDt.
  _fly->OnComplete = {this, [this] { _hasLanded = true; }};
  _fly->Start({.Type = TD::ProjectileFlyType::Arc,
               .Speed = flight.Speed,
               .LockDirection = true,
               .ArcHeightY = flight.ArcHeight},
              {.StartPos = flight.Start,
               .Direction = (flight.Target - flight.Start).Normalized(),
               .TargetPos = flight.Target});
}

void ArcFlySprite::OnUpdate() {
  if (!_fly) return;
  _fly->UpdateDt(engine::Time::Delta());
  if (_hasLanded) Land();
}

void ArcFlySprite::Land() {
  _fly.reset();
  OnCompleted(this);
  // Otherwise listeners of this flight would also hear of the next one, when the pool hands the
  // sprite out again.
  OnCompleted.RemoveAll();
  const PooledObject* pooled = GetComponent<PooledObject>();
  if (pooled && !pooled->PoolKey.empty()) {
    ObjectPoolManager::Instance()->Despawn(pooled->PoolKey, this);
  } else {
    engine::Destroy(Owner());
  }
}

void SpriteFillBar::SetValue(float normalized) {
  if (_fill) _fill->SetLocalScale({engine::Clamp01(normalized), 1, 1});
}

void SpriteFillBar::SetVisible(bool visible) {
  if (!_hideWhenNotVisible) return;
  if (_fill) _fill->SetActive(visible);
  if (_background) _background->SetEnabled(visible);
}

}  // namespace Tarnholm
