#pragma once

#include "TDFramework/Renderers/WeaponRenderer.h"

namespace engine {
class RigRenderer;
class SpriteRenderer;
}  // namespace engine

namespace TD {

// A weapon drawn by a rig. An attack or reload clip runs to its end; only an attack can cut off an attack.
class WeaponSkeletonRenderer : public WeaponRenderer {
  COMPONENT(WeaponSkeletonRenderer)
public:
  void Idle() override;
  void Attack(const std::string& atkName) override;
  void Reload() override;

protected:
  engine::Ref<engine::RigRenderer> _skeletonAnim;

private:
  void PlayLocked(const std::string& clip);  // once; nothing but an attack cuts it off

  std::string _idleName = "idle", _attackName = "atk", _reloadName = "reload";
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

}  // namespace TD
