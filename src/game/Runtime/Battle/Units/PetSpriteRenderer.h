#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class RigRenderer;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace Quillora {

// A pet that follows the wizard: it trots after him when he gets ahead, and plays around where it is while he
// stands. Each moves a little differently.
class PetSpriteRenderer : public engine::Component {
  COMPONENT(PetSpriteRenderer)
public:
  enum class AnimationState { Idle, Walk, Patrol };

  // `offset`: its place behind him. Only the first call also moves it there.
  void Bind(engine::SceneObject* followTarget, engine::Vector3 offset);
  void SetOffset(engine::Vector3 offset);

  const engine::Sprite* IdleSprite() const { return _idleSprite; }  // also the pet's icon
  void SetSprites(const engine::Sprite* idle, const engine::Sprite* walk);
  AnimationState State() const { return _state; }
  void SetState(AnimationState state);
  void Idle() { SetState(AnimationState::Idle); }
  void Walk() { SetState(AnimationState::Walk); }

protected:
  void OnWake() override;
  void OnLateUpdate() override;

private:
  void ApplyVisualState();
  void SetupMotionVariant();
  engine::Vector3 ResolveFollowAnchor(engine::Vector3 targetPosition) const;
  engine::Vector3 Follow(engine::Vector3 base, float anchorX, float dt);
  engine::Vector3 Patrol(engine::Vector3 base);
  float Approach(float dt) const;  // the part of the way that it glides in this time
  void Face(float wayX);
  engine::Vector3 GetAnimationOffset() const;
  void ApplyWobbleByState();

  // A pet shows its sprites, or if it has one, its rig.
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  const engine::Sprite* _idleSprite = nullptr;
  const engine::Sprite* _walkSprite = nullptr;
  engine::Ref<engine::RigRenderer> _skeletonAnim;

  float _followSmooth = 3;
  float _followSpeed = 5;
  float _followRepositionDistance = 0.3f;  // it only follows from this distance on
  float _walkStartDistance = 2, _walkStopDistance = 0.2f;
  float _walkDetectThreshold = 0.01f;  // the speed from which on his direction counts
  // Speeds of the loops are radians a second.
  float _patrolDistance = 0.8f, _patrolSpeed = 1.5f;
  float _patrolVerticalAmplitude = 0.4f, _patrolVerticalSpeed = 1.8f;
  float _walkBounceAmplitude = 0.05f, _walkBounceSpeed = 11;
  float _wobbleAngle = 11, _wobbleSpeed = 8;
  float _idlePulseAmplitude = 0.025f, _idlePulseSpeed = 1.6f;

  engine::Ref<engine::SceneObject> _target;
  engine::Vector3 _lastTargetPosition;
  bool _hasTargetPosition = false;
  AnimationState _state = AnimationState::Idle;
  float _patrolSeed = 0;
  float _horizontalPhase = 0, _verticalPhase = 0, _idlePhase = 0;
  float _speedJitter = 1;
  bool _hasSpawned = false;
  float _lastMoveDirX = 1;
  float _slotFollowDistance = 1.6f;
  float _slotYOffset = 0;
  engine::Vector3 _idlePatrolCenter;
  bool _hasIdlePatrolCenter = false;
  engine::Vector3 _lastAppliedAnimOffset;
};

}  // namespace Quillora
