/*
 * Moves a pet after a target and animates it, once a frame in OnLateUpdate(). The animation offset
 * of the last frame is first taken off the position, the bare position is then moved by Follow()
 * or Patrol(), and a fresh offset goes on top. Which of the two runs depends on the distance to an
 * anchor behind the target, and sets the state that picks sprite, bounce and wobble. Until Bind()
 * has given it a target, nothing moves.
 */
#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"

namespace Quillora {

using engine::Vector3;

DESCRIBE(PetSpriteRenderer) {
  FIELDS(_spriteRenderer, _idleSprite, _walkSprite, _skeletonAnim, _followSmooth, _followSpeed,
         _followRepositionDistance, _walkStartDistance, _walkStopDistance, _walkDetectThreshold,
         _patrolDistance, _patrolSpeed, _patrolVerticalAmplitude, _patrolVerticalSpeed, _walkBounceAmplitude,
         _walkBounceSpeed, _wobbleAngle, _wobbleSpeed, _idlePulseAmplitude, _idlePulseSpeed);
}

namespace {
// The loops run on game time.
float Wave(float phase, float speed) {
  return static_cast<float>(std::sin(phase + engine::Time::Now() * speed));
}
}  // namespace

void PetSpriteRenderer::OnWake() {
  if (!_spriteRenderer) _spriteRenderer = GetComponent<engine::SpriteRenderer>();
  _patrolSeed = engine::Random::Range(0.0f, 2 * engine::Pi);
  ApplyVisualState();
}

void PetSpriteRenderer::Bind(engine::SceneObject* followTarget, Vector3 offset) {
  _target = followTarget;
  // Else the next frame would read the way from the old target to the new one as speed.
  _hasTargetPosition = _hasIdlePatrolCenter = false;
  _lastAppliedAnimOffset = {};
  SetOffset(offset);
  SetupMotionVariant();
  if (!followTarget || _hasSpawned) return;
  Owner()->SetPosition(ResolveFollowAnchor(followTarget->Position()));
  _hasSpawned = true;
}

void PetSpriteRenderer::SetOffset(Vector3 offset) {
  // The sign of x is dropped, since the side comes from the target's walking direction; at least
  // 0.5 keeps the pet off the target.
  _slotFollowDistance = std::max(std::abs(offset.x), 0.5f);
  _slotYOffset = offset.y;
}

void PetSpriteRenderer::SetupMotionVariant() {
  // Needs the seed from OnWake() and the slot from SetOffset(), so Bind() calls it after the
  // latter. For x = 1 the jitter is 1.12 - |0.04 - 0.24| = 0.92.
  float x = _patrolSeed + static_cast<float>(InstanceId()) * 0.0001f + _slotFollowDistance * 0.73f +
            std::abs(_slotYOffset) * 1.91f;
  _horizontalPhase = 5.13f * x;
  _verticalPhase = 8.27f * x + 1.1f;
  _idlePhase = 3.71f * x + 2.2f;
  _speedJitter = 1.12f - std::abs(std::fmod(x, 0.48f) - 0.24f);  // 0.88 to 1.12
}

// How it looks ---------------------------------------------------------------------------------------------

void PetSpriteRenderer::SetSprites(const engine::Sprite* idle, const engine::Sprite* walk) {
  _idleSprite = idle;
  _walkSprite = walk ? walk : idle;
  ApplyVisualState();
}

void PetSpriteRenderer::SetState(AnimationState state) {
  if (_state == state) return;
  _state = state;
  ApplyVisualState();
}

void PetSpriteRenderer::ApplyVisualState() {
  // On patrol the rig plays "idle", while a sprite pet shows its walking sprite.
  if (_skeletonAnim) _skeletonAnim->Play(_state == AnimationState::Walk ? "move" : "idle", true);
  if (!_spriteRenderer) return;
  bool isWalking = _state != AnimationState::Idle && _walkSprite;
  _spriteRenderer->SetSprite(isWalking ? _walkSprite : _idleSprite);
}

void PetSpriteRenderer::Face(float wayX) {
  // Tiny moves keep the side it already faces.
  if (std::abs(wayX) <= 0.0001f) return;
  if (_spriteRenderer) _spriteRenderer->SetFlipX(wayX < 0);
  if (_skeletonAnim) {
    Vector3 scale = _skeletonAnim->Owner()->LocalScale();
    _skeletonAnim->Owner()->SetLocalScale({std::copysign(scale.x, wayX), scale.y, scale.z});
  }
}

Vector3 PetSpriteRenderer::GetAnimationOffset() const {
  float pulse = _idlePulseAmplitude * Wave(_idlePhase, _idlePulseSpeed * (1 + 0.2f * (_speedJitter - 1)));
  switch (_state) {
    case AnimationState::Walk:
      return {0, 0.4f * pulse + _walkBounceAmplitude * std::abs(Wave(0, _walkBounceSpeed))};
    case AnimationState::Patrol:
      return {0, pulse + 0.55f * _walkBounceAmplitude * std::abs(Wave(0, 0.8f * _walkBounceSpeed))};
    case AnimationState::Idle:
      break;
  }
  return {0, pulse};
}

void PetSpriteRenderer::ApplyWobbleByState() {
  bool wobbles = _state != AnimationState::Idle;
  Owner()->SetLocalRotation(wobbles ? _wobbleAngle * Wave(_horizontalPhase, _wobbleSpeed * _speedJitter) : 0);
}

// Where it goes --------------------------------------------------------------------------------------------

Vector3 PetSpriteRenderer::ResolveFollowAnchor(Vector3 targetPosition) const {
  return {targetPosition.x - _lastMoveDirX * _slotFollowDistance, targetPosition.y + _slotYOffset,
          Owner()->Position().z};
}

float PetSpriteRenderer::Approach(float dt) const {
  // Exponential, so the share covered doesn't hang on the frame rate: two steps of half the time
  // leave the same rest as one. A smoothing of 3 gives about 5% in 1/60 s.
  return engine::Clamp01(1 - std::exp(-_followSmooth * dt));
}

void PetSpriteRenderer::OnLateUpdate() {
  if (!_target) return;
  float dt = engine::Time::Delta();
  Vector3 target = _target->Position();
  if (_hasTargetPosition) {
    float speed = (target.x - _lastTargetPosition.x) / std::max(dt, 0.0001f);
    if (std::abs(speed) > _walkDetectThreshold) _lastMoveDirX = speed >= 0 ? 1.0f : -1.0f;
  }
  _lastTargetPosition = target;
  _hasTargetPosition = true;

  Vector3 current = Owner()->Position();
  Vector3 old = current - _lastAppliedAnimOffset, base = old;
  float anchorX = ResolveFollowAnchor(target).x;
  float start = std::max(_walkStartDistance, 0.01f);
  // Two thresholds keep it from flipping between the states: by default it sets off beyond 2 and
  // trots on until it is within 0.2. Start is at least 0.01, so the clamp's bounds are in order.
  float threshold = _state == AnimationState::Walk ? std::clamp(_walkStopDistance, 0.01f, start) : start;
  bool follows = std::abs(anchorX - base.x) > threshold;
  SetState(follows ? AnimationState::Walk : AnimationState::Patrol);
  base = follows ? Follow(base, anchorX, dt) : Patrol(base);
  Face(base.x - old.x);

  Vector3 offset = GetAnimationOffset();
  bool glides = !follows && _followSmooth > 0;
  // Follow() has already smoothed its step, so only the patrol glides. With _followSmooth at 0,
  // Approach() would give 0 and the pet would stay put, so then it jumps.
  Owner()->SetPosition(engine::Lerp(current, base + offset, glides ? Approach(dt) : 1));
  _lastAppliedAnimOffset = offset;
  ApplyWobbleByState();
}

// Runs at a steady speed while far away and glides when near. With a jitter of 1, 0.1 s and 1 unit
// to go it covers 0.5; from 0.3 on it covers only a share of the rest. Only x follows.
Vector3 PetSpriteRenderer::Follow(Vector3 base, float anchorX, float dt) {
  _hasIdlePatrolCenter = false;
  float way = anchorX - base.x;
  if (std::abs(way) > std::max(_followRepositionDistance, 0.01f)) {
    float most = dt * std::max(_followSpeed * _speedJitter, 0.0f);
    base.x += std::clamp(way, -most, most);
  } else {
    base.x += way * Approach(dt);
  }
  return base;
}

Vector3 PetSpriteRenderer::Patrol(Vector3 base) {
  // Taken once per patrol, until Follow() drops it; taken each frame, the pet's own wave would
  // carry it away.
  if (!_hasIdlePatrolCenter) _idlePatrolCenter = base;
  _hasIdlePatrolCenter = true;
  return _idlePatrolCenter +
         Vector3(_patrolDistance * Wave(_horizontalPhase, _patrolSpeed * _speedJitter),
                 _patrolVerticalAmplitude * Wave(_verticalPhase, _patrolVerticalSpeed * (2 - _speedJitter)));
}

}  // namespace Quillora
