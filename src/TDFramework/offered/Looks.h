#pragma once

#include <string>
#include <vector>

#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Renderers/WeaponRenderer.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Rig.h"
#include "engine/scene/SceneObject.h"

// Plain looks of units, and their tints when hit.

namespace engine {
class LineRenderer;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace TD {

class RadarScanner;

// Simple looks for units, weapons and ranges.

// A unit drawn by a rig, one clip for each state.
class UnitSkeletonRenderer : public UnitRenderer {
  COMPONENT(UnitSkeletonRenderer)
public:
  void PlayAnim(const std::string& animName) override;  // looping
  void SetTimeScale(float timeScale) override;
  void Appear() override { Show(_appearName, false); }
  void Idle() override { Show(_idleName, true); }
  void Walk() override { Show(_walkName, true); }
  void Attack(const std::string& animName) override;  // the one attack clip, always from its start; then idle
  void TakeDamage() override { Show(_takeDamageName, false); }
  void Die() override { Show(_dieName, false); }

protected:
  void OnWake() override;
  void OnDisable() override { _currentAnim.clear(); }  // the rig begins anew, too

private:
  void Show(const std::string& clip, bool loop);
  void OnClipComplete();

  engine::Ref<engine::RigRenderer> _skeAnim;
  std::string _appearName = "appear", _idleName = "idle", _walkName = "walk", _attackName = "atk";
  std::string _takeDamageName = "hit", _dieName = "die";
  std::string _currentAnim;
};

// A unit with one picture for each state. A state without one keeps the last.
class UnitSpriteRenderer : public UnitRenderer {
  COMPONENT(UnitSpriteRenderer)
public:
  enum class State { Appear, Idle, Walk, Attack, TakeDamage, Die };

  void Appear() override { Show(State::Appear, _sprAppear); }
  void Idle() override { Show(State::Idle, _sprIdle); }
  void Walk() override { Show(State::Walk, _sprWalk); }
  void Attack(const std::string& animName) override { Show(State::Attack, _sprAttack); }
  void TakeDamage() override { Show(State::TakeDamage, _sprTakeDamage); }
  void Die() override { Show(State::Die, _sprDie); }

private:
  void Show(State state, const engine::Sprite* sprite);

  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  const engine::Sprite* _sprAppear = nullptr;
  const engine::Sprite* _sprIdle = nullptr;
  const engine::Sprite* _sprWalk = nullptr;
  const engine::Sprite* _sprAttack = nullptr;
  const engine::Sprite* _sprDie = nullptr;
  const engine::Sprite* _sprTakeDamage = nullptr;
  State _state = State::Appear;
};

// A weapon that is one still picture.
class WeaponSpriteRenderer : public WeaponRenderer {
  COMPONENT(WeaponSpriteRenderer)
public:
  void Idle() override {}
  void Attack(const std::string& atkName) override {}

private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
};

// Shows a range as a sprite.
class HealingCarRadarRenderer : public RadarRenderer {
  COMPONENT(HealingCarRadarRenderer)
public:
  void SetRange(float radius) override;

private:
  engine::Ref<engine::SpriteRenderer> _healingCircleScan;
  engine::Ref<RadarScanner> _radar;
};

// More ways to show a hit, by the renderer that a unit or weapon has.

// Tints rigs.
class ColorOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSkeleton)
public:
  ColorOnHitSkeleton() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::RigRenderer>> _skeletons;
  engine::Color _color{1, 0, 0, 1};
};

// Tints sprites.
class ColorOnHitSpr : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSpr)
public:
  ColorOnHitSpr() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _sprs;
  engine::Color _color{1, 0, 0, 1};
};

// Lets a rig flash white.
class FlashOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(FlashOnHitSkeleton)
public:
  FlashOnHitSkeleton() : TimedEffectOnHit(0.2f) {}

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  engine::Ref<engine::RigRenderer> _meshRenderer;
};

// Switches extra sprites on that are drawn over the others.
class FlashOnHitEnableSpr : public TimedEffectOnHit {
  COMPONENT(FlashOnHitEnableSpr)
public:
  FlashOnHitEnableSpr() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below whose names contain "_Flash"
  void EnableFlash() { Show(true); }
  void DisableFlash() { Show(false); }

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

class VisualEffectSkeletonObject : public VisualEffectObject {
  COMPONENT(VisualEffectSkeletonObject)
public:
  void Play() override;

private:
  engine::Ref<engine::RigRenderer> _skeletonAnimation;
  std::string _animationName;
};

// For a single one.
class IsoSorting : public HeightSorting {
  COMPONENT(IsoSorting)
protected:
  void SetOrder(int order) override;

private:
  engine::Ref<engine::Renderer> _renderer;
};

}  // namespace TD

namespace Corvel {

// Lets sprites flash white.
class FlashOnHit : public TD::TimedEffectOnHit {
  COMPONENT(FlashOnHit)
public:
  FlashOnHit() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

}  // namespace Corvel
