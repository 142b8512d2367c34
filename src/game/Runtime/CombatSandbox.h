#pragma once

#include <string>
#include <vector>

#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/scene/SceneObject.h"

namespace TD {
class AvoidGridSystem;
class FakeRigibody;
class Joystick;
class Unit;
enum class DamageNegateReason;
}  // namespace TD

namespace engine {
class Camera;
class Label;
}  // namespace engine

namespace Quillora {

// Presses the button on its object with a key.
class KeyShortcut : public engine::Component {
  COMPONENT(KeyShortcut)
protected:
  void OnUpdate() override;

private:
  std::string _key;
};

// Walks its unit to the left along its row until there is somebody to strike. Those behind queue up.
class LaneWalker : public TD::UnitController {
  COMPONENT(LaneWalker)
public:
  void Bind(TD::Unit* unit, TD::AvoidGridSystem* grid);
  void UpdateDT(float dt) override;

private:
  bool Step(float dt);

  engine::Ref<TD::FakeRigibody> _body;
  bool _isWalking = false;
};

// What a button of the sandbox sends at an enemy: a shot...
struct SandboxShot {
  std::string Name;
  TD::TextId ProjectileId;
  std::shared_ptr<TD::ProjectileData> Data;
  bool AtTarget = false;  // begins where the enemy stands
  DESCRIBED(SandboxShot)
};
// ...or a hit without one.
struct SandboxHit {
  std::string Name;
  TD::DealDamageData Hit;
  bool OnWizard = false;
  std::string Sound;
  DESCRIBED(SandboxHit)
};

// A battlefield to try out everything that fights: the wizard against waves of enemies, and a button or key
// for each kind of shot, hit and effect.
class CombatSandbox : public engine::Component {
  COMPONENT(CombatSandbox)
public:
  // For the buttons.
  void Shoot(std::string name);
  void Strike(std::string name);
  void Blast();
  void Shield();
  void Arm(std::string weapon);  // puts that weapon into the wizard's hands, or takes it away
  void SendCrowd();
  void TogglePause();
  void ToggleSlowMotion();

protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void SpawnWizard();
  void SpawnEnemy();
  void KillEnemies();
  TD::Unit* NearestEnemy() const;
  void FitCamera();
  void Tell(std::string_view text);
  void OnWizardSpared(TD::DamageNegateReason reason);

  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::Label> _caption;
  engine::Ref<TD::Joystick> _joystick;     // makes the wizard walk
  engine::Ref<TD::AvoidGridSystem> _rows;  // where enemies keep off each other
  float _visibleWidth = 8;                 // world units
  float _panelHeight = 6.67f;              // that the buttons cover
  engine::Vector2 _wizardPlace{-2.4f, -0.6f};
  std::vector<std::string> _enemies;
  int _enemiesAtOnce = 4;
  float _spawnInterval = 1.2f;
  int _crowd = 30;
  std::vector<SandboxShot> _shots;
  std::vector<SandboxHit> _hits;
  TD::TextId _shield, _blast;
  TD::ExplosionData _explosion;

  engine::Ref<TD::Unit> _wizard;
  float _spawnTimer = 0;
  int _spawned = 0;
};

}  // namespace Quillora
