/*
 * Flies a sprite along an arc and clears it away on landing. Setup starts the flight, OnUpdate
 * moves it on, and Land tells the listeners before the object is despawned or destroyed.
 */
#include "hexgame/Visual/ArcFlySprite.h"

#include "TDFramework/Projectiles/ArcFly.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "hexgame/Visual/ObjectPoolManager.h"

namespace Tarnholm {

DESCRIBE(ArcFlySprite) {
  FIELDS(_renderer);
}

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
  // Just marks the landing. Land deletes _fly, which mustn't happen while its own UpdateDt is
  // still running.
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
  // A pooled sprite flies again, and old listeners would hear of the next flight too.
  OnCompleted.RemoveAll();
  const PooledObject* pooled = GetComponent<PooledObject>();
  // Without a pool key there is no pool to return to, so the object is destroyed.
  if (pooled && !pooled->PoolKey.empty()) {
    ObjectPoolManager::Instance()->Despawn(pooled->PoolKey, this);
  } else {
    engine::Destroy(Owner());
  }
}

}  // namespace Tarnholm
