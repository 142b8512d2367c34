#pragma once

#include "TDFramework/Radars/RadarRenderer.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Renderers/WeaponRenderer.h"

// Simple looks for units, weapons and ranges.

namespace engine {
class LineRenderer;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace TD {

class RadarScanner;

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

// Shows a range as a circle, `radius` world units large whatever the parent's scale.
class RadarLineRenderer : public RadarRenderer {
  COMPONENT(RadarLineRenderer)
public:
  void SetRange(float radius) override;

private:
  void DrawCircle(float radius);

  engine::Ref<engine::LineRenderer> _lineRenderer;
  int segments = 64;
  float lineWidth = 0.1f;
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

}  // namespace TD
