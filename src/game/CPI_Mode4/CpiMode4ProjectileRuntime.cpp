/*
 * Turns the steps of the beat into projectiles. TriggerSource and TriggerSlot remember what the
 * last step was and queue a burst, which is fired at once or, with a spawn delay, waits in
 * _pendingShots until Tick's clock reaches it. What was fired last is kept in _lastVolley, so that
 * a Multiply3 can still split it in flight. Configure must come first, and SetSourceUnit before a
 * trigger, for without a living, active unit nothing is fired.
 */
#include "game/CPI_Mode4/CpiMode4ProjectileRuntime.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Weapons/Weapon.h"
#include "TDFramework/Weapons/WeaponShooting.h"
#include "engine/base/Log.h"
#include "engine/graphics/Screen.h"
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::CpiMode4 {

using engine::Vector2;
using TD::ProjectileFlyType;
using TD::TDObjectManager;

static void Warn(const std::string& text) {
  engine::Log::Warning("[CpiMode4] " + text);
}

// Null without a registry or for an unknown id. The caller doesn't own the data; it belongs to the
// registry's projectile.
static const TD::ProjectileData* FindData(const std::string& projectileId) {
  VelmoraTDResourceManager* registry = VelmoraTDResourceManager::Instance();
  TD::Projectile* original = registry ? registry->GetProjectile(projectileId) : nullptr;
  return original ? original->Data().get() : nullptr;
}

// Counter-clockwise.
static Vector2 Rotate(Vector2 direction, float degrees) {
  // Unit length matters: the callers multiply the result by a distance to get the point where the
  // shot ends.
  return engine::Matrix::FromTransform({}, degrees, {1, 1}).Turn(direction).Normalized();
}

// The first of these ways that leads anywhere.
static Vector2 FirstDirection(std::initializer_list<Vector2> ways) {
  for (Vector2 way : ways) {
    // The limit is on the squared length, so a way shorter than 0.01 counts as none.
    if (way.LengthSquared() > 0.0001f) return way.Normalized();
  }
  return {1, 0};
}

bool CpiMode4ProjectileRuntime::VolleyEntry::IsFlying() const {
  return Projectile && Projectile->IsRunning() && Projectile->Owner()->IsActiveInHierarchy();
}

void CpiMode4ProjectileRuntime::Configure(const CpiMode4ConfigSnapshot& config,
                                          float noTargetArcDistanceOverride,
                                          float projectileSpawnDelaySeconds) {
  // Only the address is kept, so the snapshot must outlive this object or its next Configure.
  // Negative numbers below become 0, which means no override and no delay.
  _config = &config;
  _noTargetArcDistanceOverride = std::max(noTargetArcDistanceOverride, 0.0f);
  _projectileSpawnDelaySeconds = std::max(projectileSpawnDelaySeconds, 0.0f);
  ResetCycleState();
}

void CpiMode4ProjectileRuntime::Prewarm(const std::vector<CpiMode4Element>& elements) const {
  std::set<std::string> projectileIds{_config->Stage.NoneProjectileId};
  for (CpiMode4Element element : elements) {
    // Each element alone and after each other one, itself included: Fire and Ice give two single
    // and four paired lookups. The set drops ids that come up again, so repeated elements do no
    // harm.
    projectileIds.insert(_config->ResolveProjectileId({}, element));
    for (CpiMode4Element before : elements)
      projectileIds.insert(_config->ResolveProjectileId(before, element));
  }
  std::vector<const engine::Sprite*> sprites;
  for (const std::string& id : projectileIds) {
    if (TDObjectManager* field = TDObjectManager::Instance()) field->InitProjectilePool(id, 3);
    if (const engine::Sprite* sprite = UI::CommonIcons::Get(id)) sprites.push_back(sprite);
  }
  engine::Screen::Prepare(sprites);
}

void CpiMode4ProjectileRuntime::ResetCycleState() {
  _lastExecutionType = SlotExecutionType::None;
  _lastElement.reset();
  _pendingTripleForNextElement = false;
  _lastVolley.clear();
  // Queue and clock are cleared together, because the due times are measured on this clock. Shots
  // already in the air are only forgotten, not returned.
  _pendingShots.clear();
  _runtimeClock = 0;
}

void CpiMode4ProjectileRuntime::SetSourceUnit(TD::Unit* sourceUnit) {
  _sourceUnit = sourceUnit;
  _sourceWeapon = nullptr;
  if (!sourceUnit) return;
  for (const engine::Ref<TD::Weapon>& weapon : sourceUnit->Weapons()) {
    // The first active weapon wins. Without one the shots start from the unit's position.
    if (!_sourceWeapon && weapon && weapon->Owner()->IsActiveInHierarchy()) _sourceWeapon = weapon;
  }
}

bool CpiMode4ProjectileRuntime::CanShoot() const {
  return _config && _sourceUnit && _sourceUnit->Owner()->IsActiveInHierarchy() && _sourceUnit->IsAlive();
}

// Steps ----------------------------------------------------------------------------------------------------

void CpiMode4ProjectileRuntime::Tick(float dt) {
  // The clock stands still while nothing waits; that is harmless, as a due time is the clock at
  // queueing plus the delay. The delay is the same for all queued shots, so the front one is
  // always due first.
  if (_pendingShots.empty()) return;
  _runtimeClock += std::max(dt, 0.0f);
  while (!_pendingShots.empty() && _pendingShots.front().DueTime <= _runtimeClock) {
    PendingShot shot = std::move(_pendingShots.front());
    _pendingShots.pop_front();
    // If two bursts are due in one call, only the later one can still be split.
    _lastVolley = FireProjectileBurstImmediate(shot.ProjectileId, shot.BurstCount);
  }
}

void CpiMode4ProjectileRuntime::TriggerSource() {
  _lastExecutionType = SlotExecutionType::Source;
  // A new round starts fresh: an element in slot 3 doesn't pair with slot 1 of the next round, nor
  // does a Multiply3 there triple it.
  _lastElement.reset();
  _pendingTripleForNextElement = false;
  PlaySourceAttackAnimation();
  QueueProjectileBurst(_config ? _config->Stage.NoneProjectileId : "", 1);
}

void CpiMode4ProjectileRuntime::TriggerSlot(CpiMode4SlotToken token) {
  if (IsElement(token)) return HandleElement(static_cast<CpiMode4Element>(token));
  const bool multiplies = token == CpiMode4SlotToken::Multiply3;
  // Multiply3 works both ways: it splits the last volley and triples the next element. Fire,
  // Multiply3, Ice splits the fire shot and then fires three of Ice's own projectile, since the
  // pair is broken below. A second Multiply3 in a row doesn't split again. An Empty step leaves
  // the volley alone, so Fire, Empty, Multiply3 still splits the fire shot, but it cancels a
  // waiting triple.
  if (multiplies && _lastExecutionType != SlotExecutionType::Modifier) SplitLastVolleyIntoTriple();
  _lastElement.reset();
  _lastExecutionType = multiplies ? SlotExecutionType::Modifier : SlotExecutionType::Empty;
  _pendingTripleForNextElement = multiplies;
}

void CpiMode4ProjectileRuntime::HandleElement(CpiMode4Element element) {
  const std::string projectileId = _config ? _config->ResolveProjectileId(_lastElement, element) : "";
  // The triple is used up here, so it counts for one element only.
  const int count = std::exchange(_pendingTripleForNextElement, false) ? 3 : 1;
  PlaySourceAttackAnimation();
  QueueProjectileBurst(projectileId, count);
  _lastExecutionType = SlotExecutionType::Element;
  _lastElement = element;
}

void CpiMode4ProjectileRuntime::PlaySourceAttackAnimation() {
  if (CanShoot() && _sourceUnit->Renderer()) _sourceUnit->Renderer()->Attack("");
}

void CpiMode4ProjectileRuntime::QueueProjectileBurst(const std::string& projectileId, int burstCount) {
  // Cleared even when the new burst has to wait, so that a Multiply3 in the meantime doesn't split
  // an older volley.
  _lastVolley.clear();
  if (_projectileSpawnDelaySeconds > 0) {
    if (CanShoot() && !projectileId.empty())
      _pendingShots.push_back({projectileId, burstCount, _runtimeClock + _projectileSpawnDelaySeconds});
  } else {
    _lastVolley = FireProjectileBurstImmediate(projectileId, burstCount);
  }
}

// Shots ----------------------------------------------------------------------------------------------------

TD::Unit* CpiMode4ProjectileRuntime::FindNearestTarget(Vector2 origin) const {
  TDObjectManager* field = TDObjectManager::Instance();
  return field ? field->GetNearestUnit(_config->Stage.TargetTeamId, origin) : nullptr;
}

Vector2 CpiMode4ProjectileRuntime::ResolveShootOrigin(TD::Unit* target) const {
  if (_sourceWeapon && _sourceWeapon->ShootPoint()) return _sourceWeapon->ShootPoint()->GetPoint(target);
  return _sourceUnit->GetPosition();
}

void CpiMode4ProjectileRuntime::WarnNoTargetUnsupported(const std::string& projectileId) {
  // insert reports false for a known id, so each id is warned about once, also across
  // ResetCycleState.
  if (!_noTargetUnsupportedWarnings.insert(projectileId).second) return;
  Warn(
      fmt::format("Projectile '{}' uses {} and has no unit target. "
                  "Use Straight/Arc projectile for no-target shot continuity.",
                  projectileId, engine::EnumName(ProjectileFlyType::Homing)));
}

CpiMode4ProjectileRuntime::Volley CpiMode4ProjectileRuntime::FireProjectileBurstImmediate(
    const std::string& projectileId, int burstCount) {
  Volley volley;
  if (!CanShoot() || projectileId.empty()) return volley;
  const TD::ProjectileData* data = FindData(projectileId);
  if (!data) {
    Warn(fmt::format("Projectile id '{}' not found in resource manager.", projectileId));
    return volley;
  }
  const ProjectileFlyType kind = data->FlyConfigure.Type;
  const bool isArc = kind == ProjectileFlyType::Arc || kind == ProjectileFlyType::ArcFollowTarget ||
                     kind == ProjectileFlyType::ArcThenStraight;
  TD::Unit* target = FindNearestTarget(_sourceUnit->GetPosition());
  // This only warns; the shot is still spawned, without a target.
  if (!target && kind == ProjectileFlyType::Homing) WarnNoTargetUnsupported(projectileId);

  const Vector2 origin = ResolveShootOrigin(target);
  const Vector2 way = target ? target->GetPosition() - origin : Vector2();
  const Vector2 ahead = FirstDirection({way, _sourceUnit->Owner()->RightAxis()});
  float distance = _config->Stage.NoTargetDistance;
  if (isArc && _noTargetArcDistanceOverride > 0) distance = _noTargetArcDistanceOverride;
  // The real distance beats both defaults. At least 0.1 keeps the end point off the origin.
  if (target) distance = std::max(way.Length(), 0.1f);
  for (int i = 0; i < burstCount; ++i) {
    // The integer half centres the fan: three shots get -1, 0 and 1 times the angle, at 12 degrees
    // -12, 0 and 12, and a single one gets 0. The outer ones end as far away as the target, but
    // beside it.
    Vector2 direction = Rotate(ahead, _config->Stage.SplitAngleDeg * static_cast<float>(i - burstCount / 2));
    TrySpawn(projectileId, {target, origin, direction, origin + direction * distance}, volley);
  }
  return volley;
}

bool CpiMode4ProjectileRuntime::TrySpawn(const std::string& projectileId, const TD::FlyTargetParam& param,
                                         Volley& volley) {
  TDObjectManager* field = TDObjectManager::Instance();
  TD::Projectile* shot = field ? field->CreateProjectile(projectileId) : nullptr;
  if (!shot) return false;
  // From its template: this one may have flown for somebody else before.
  VelmoraTDResourceManager* registry = VelmoraTDResourceManager::Instance();
  shot->Setup(registry->GetProjectile(projectileId)->Data(), param, _sourceUnit, _sourceWeapon);
  volley.push_back({shot, projectileId});
  return true;
}

// More than two are a volley already.
void CpiMode4ProjectileRuntime::SplitLastVolleyIntoTriple() {
  // Three or more stay as they are, so a tripled element isn't split into nine.
  if (_lastVolley.size() > 2 || !CanShoot()) return;
  Volley parts;
  bool hasSplit = false;
  for (const VolleyEntry& parent : _lastVolley) {
    if (!parent.IsFlying()) continue;
    if (TrySplit(parent, parts)) {
      hasSplit = true;
      // Returned only after the split, which reads the parent's position, flight and data. If no
      // part could be spawned, the parent flies on and stays in the volley.
      TDObjectManager::Instance()->ReturnProjectile(parent.Projectile);
    } else {
      parts.push_back(parent);
    }
  }
  if (hasSplit) _lastVolley = std::move(parts);
}

bool CpiMode4ProjectileRuntime::TrySplit(const VolleyEntry& parent, Volley& volley) {
  const TD::Projectile& shot = *parent.Projectile;
  const TD::FlyTargetParam flight = shot.Param();
  const Vector2 origin = shot.Owner()->Position().XY();
  // If the target is gone or can't be targeted, the parts are aimed at the point the parent was
  // flying to.
  TD::Unit* target = flight.Target && flight.Target->IsTargetable() ? flight.Target.Get() : nullptr;
  const Vector2 way = (target ? target->GetPosition() : flight.TargetPos) - origin;
  const Vector2 axis = FirstDirection({way, shot.Owner()->RightAxis(), flight.Direction});
  // The parts fly what is left of the parent's way, not its whole length; a parent that has
  // arrived gives them the no-target distance.
  const float distance =
      way.LengthSquared() > 0.0001f ? std::max(way.Length(), 0.1f) : _config->Stage.NoTargetDistance;

  // Only a homing shot has a target of its own.
  const bool seeks = shot.Data() && shot.Data()->FlyConfigure.Type == ProjectileFlyType::Homing;
  // For other kinds the target has served its purpose in the aim above, and the parts just fly to
  // their points. A homing shot that lost its target takes the one nearest to itself.
  if (!seeks) target = nullptr;
  if (seeks && !target) target = FindNearestTarget(origin);
  if (seeks && !target) WarnNoTargetUnsupported(parent.ProjectileId);
  bool hasSpawned = false;
  for (float side : {0.0f, -1.0f, 1.0f}) {
    Vector2 direction = Rotate(axis, side * _config->Stage.SplitAngleDeg);
    hasSpawned |=
        TrySpawn(parent.ProjectileId, {target, origin, direction, origin + direction * distance}, volley);
  }
  // One part is enough for the parent to be replaced.
  return hasSpawned;
}

}  // namespace Quillora::CpiMode4
