/*
 * Runs a small battle for trying out shots, hits and effects. Each frame fits the camera, and a
 * timer either brings back a fallen wizard or tops up the enemies, each of which gets a LaneWalker
 * to lead it along the lane. The buttons' methods find their entry by name and act through the
 * current wizard. Shoot and Strike put off their effect until the cast is over, so they look at
 * the wizard and choose the target again at that moment.
 */
#include "game/Runtime/CombatSandbox.h"

#include <algorithm>

#include "TDFramework/Controllers/Movement.h"
#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "TDFramework/offered/Ways.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/sound/AudioSource.h"
#include "engine/time/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Quillora {

using engine::Vector2;

DESCRIBE(KeyShortcut) {
  FIELDS(_key);
}
DESCRIBE(LaneWalker) {
  BASE(UnitController);
}
DESCRIBE(SandboxShot) {
  FIELDS(Name, ProjectileId, Data, AtTarget);
}
DESCRIBE(SandboxHit) {
  FIELDS(Name, Hit, OnWizard, Sound);
}
DESCRIBE(CombatSandbox) {
  FIELDS(_camera, _caption, _joystick, _rows, _visibleWidth, _panelHeight, _wizardPlace, _enemies,
         _enemiesAtOnce, _spawnInterval, _crowd, _shots, _hits, _shield, _blast, _explosion);
  METHODS(Shoot, Strike, Blast, Shield, Arm, SendCrowd, TogglePause, ToggleSlowMotion);
}

namespace {

TD::TDObjectManager* Battle() {
  return TD::TDObjectManager::Instance();
}

// The first entry of that name wins. The pointer leads into the list itself, and Shoot and Strike
// keep it until their delayed call, so the lists must not change while the sandbox runs.
template <class Entry>
const Entry* FindByName(const std::vector<Entry>& list, std::string_view name) {
  auto found = std::find_if(list.begin(), list.end(), [&](const Entry& entry) { return entry.Name == name; });
  return found == list.end() ? nullptr : &*found;
}

// Where a shot leaves the wizard's staff.
constexpr Vector2 StaffTip{1.56f, 0.9f};
// From the start of the attack animation until the shot or hit follows.
constexpr float CastSeconds = 0.2f;

}  // namespace

// Goes through the button's own click, so a key does nothing while its button is not interactable.
void KeyShortcut::OnUpdate() {
  if (!engine::Input::WasKeyPressed(_key)) return;
  if (auto* button = GetComponent<engine::Button>(); button && button->IsInteractable()) button->OnClick();
}

// Must come before the first UpdateDT, which relies on the unit and body set here. The walker may
// have served before, as SpawnEnemy takes an existing one if there is one, so the walking state
// starts anew.
void LaneWalker::Bind(TD::Unit* unit, TD::AvoidGridSystem* grid) {
  _unit = unit;
  unit->SetController(this);
  unit->Renderer()->Rotate(TD::Direction::Left);
  _isWalking = false;
  _body = Owner()->GetOrAddComponent<TD::FakeRigibody>();
  _body->SetUseAvoidMoving(true);
  _body->ChangeAvoidGridSystem(grid);
}

void LaneWalker::UpdateDT(float dt) {
  if (Pause || _unit->IsStunning()) return;
  const auto& weapons = _unit->Weapons();
  bool canAttack =
      std::any_of(weapons.begin(), weapons.end(), [](TD::Weapon* weapon) { return weapon->CanAttack(); });
  // With a weapon ready, Step isn't called at all and the unit stays where it is. A step that
  // fails counts as standing too.
  bool walks = !canAttack && Step(dt);
  // Standing still begins once: asked for again and again it would cut off an attack.
  if (walks) {
    _unit->Renderer()->Walk();
  } else if (_isWalking) {
    _unit->Renderer()->Idle();
  }
  _isWalking = walks;
}

bool LaneWalker::Step(float dt) {
  engine::Vector3 place = Owner()->Position();
  place.x -= _unit->GetSpeed() * dt * TD::Define::GlobalSpeedScale;
  return _body->Move(place, dt);
}

void CombatSandbox::OnStart() {
  SpawnWizard();
  // Comes after the wizard, because arming him writes to the caption as well.
  Tell("Combat sandbox");
}

void CombatSandbox::OnDestroy() {
  // The time scale belongs to the whole engine; slow motion would otherwise outlast the sandbox.
  engine::Time::SetScale(1);
}

void CombatSandbox::OnUpdate() {
  // Before the pause check, so the picture also fits a screen that changes its shape during a
  // pause.
  FitCamera();
  if (!Battle() || Battle()->IsPause) return;
  _spawnTimer += engine::Time::Delta();
  if (_spawnTimer < _spawnInterval) return;
  _spawnTimer = 0;
  // Also makes the first wizard if there was no battle yet in OnStart. This turn of the timer then
  // brings no enemy.
  if (!_wizard || !_wizard->IsRunning()) {
    KillEnemies();  // they have walked past the place where he fell
    return SpawnWizard();
  }
  // A crowd counts here too: after it, no single enemies follow until fewer than _enemiesAtOnce
  // are left.
  if (static_cast<int>(Battle()->GetUnitsByTeam("Red").size()) < _enemiesAtOnce) SpawnEnemy();
}

// The field is always equally wide, and the lane a little below the middle of what the panel leaves free.
void CombatSandbox::FitCamera() {
  if (!_camera) return;
  // The lower limit on the aspect keeps the division from zero.
  float height = _visibleWidth / std::max(_camera->Aspect(), 0.1f);
  _camera->SetOrthographicSize(height / 2);
  // An example: 8 units wide at an aspect of 0.5 is 16 high. With a panel of 6.67 the lane lies
  // 0.59 * 9.33 = 5.5 below the upper edge, so the camera goes to y = -2.5 and the lane stays at y
  // = 0.
  float laneFromTop = 0.59f * (height - _panelHeight);
  _camera->Owner()->SetPosition({0, laneFromTop - height / 2});
}

// Who fights -----------------------------------------------------------------------------------------------

void CombatSandbox::SpawnWizard() {
  // Without a battle or a template there is no wizard, and the timer in OnUpdate tries again.
  _wizard = Battle() ? Battle()->CreateUnit("Character") : nullptr;
  if (!_wizard) return;
  _wizard->ResetStatBonus();
  auto* legs = _wizard->Owner()->GetOrAddComponent<TD::JoystickController>();
  legs->SetJoystick(_joystick);
  legs->SetHasBound(true);
  legs->SetMinBound(Owner()->Find("From"));
  legs->SetMaxBound(Owner()->Find("To"));
  _wizard->SetController(legs);
  _wizard->Owner()->SetPosition(_wizardPlace);
  _wizard->OnDamageNegated.Add(this, &CombatSandbox::OnWizardSpared);
  _wizard->Play();
  // Shots and hits pass on his weapon 0, and Blast does nothing without one.
  if (_wizard->Weapons().empty()) Arm("None");
}

void CombatSandbox::OnWizardSpared(TD::DamageNegateReason reason) {
  TD::SoundEffectManager::Play("shield_hit");
  TD::VisualEffectObject* ring = Battle()->CreateVisualEffect("fx_shield_hit");
  if (!ring) return;
  // To his right, the side from which the enemies come.
  ring->Owner()->SetPosition(_wizard->GetPosition() + Vector2(0.7f, 0));
  ring->Play();
}

void CombatSandbox::SpawnEnemy() {
  if (_enemies.empty()) return;
  // Takes the ids in turn: with three of them 0, 1, 2, 0 and so on. The count goes on even if no
  // unit could be made.
  TD::Unit* enemy = Battle()->CreateUnit(_enemies[static_cast<size_t>(_spawned++) % _enemies.size()]);
  if (!enemy) return;
  enemy->ResetStatBonus();
  // Rows on the lane, just off the screen.
  enemy->Owner()->SetPosition({_visibleWidth / 2 + 1, engine::Random::Range(-1.1f, 0.6f)});
  enemy->Owner()->GetOrAddComponent<LaneWalker>()->Bind(enemy, _rows);
  enemy->Play();
}

void CombatSandbox::SendCrowd() {
  // Spread over time: with 30 enemies the last comes after 29 * 0.06 = 1.74 seconds.
  // _enemiesAtOnce doesn't limit them.
  for (int i = 0; i < _crowd; ++i) CallLater(0.06f * static_cast<float>(i), [this] { SpawnEnemy(); });
  Tell("Crowd");
}

void CombatSandbox::KillEnemies() {
  // A copy of the list, so the loop holds even if a death changes the one that the battle keeps.
  std::vector<TD::Unit*> enemies = Battle()->GetUnitsByTeam("Red");
  for (TD::Unit* enemy : enemies) {
    if (enemy->IsAlive()) enemy->Die(nullptr, nullptr, nullptr, nullptr);
  }
}

void CombatSandbox::Arm(std::string id) {
  if (!_wizard) return;
  const std::vector<engine::Ref<TD::Weapon>>& weapons = _wizard->Weapons();
  for (size_t i = 0; i < weapons.size(); ++i) {
    if (weapons[i]->Id() != id) continue;
    // The loop must end here, since the removal changes the very list it goes through.
    _wizard->RemoveWeapon(static_cast<int>(i));
    return Tell(id + " away");
  }
  if (_wizard->Equip(id)) Tell(id);
}

// Nearest means farthest to the left, by x alone. The search starts half a unit beyond the
// screen's edge, at 4.5 for a width of 8, so enemies still waiting outside are passed over. Needs
// a battle.
TD::Unit* CombatSandbox::NearestEnemy() const {
  TD::Unit* nearest = nullptr;
  float best = _visibleWidth / 2 + 0.5f;  // that can be seen
  for (TD::Unit* unit : Battle()->GetUnitsByTeam("Red")) {
    float x = unit->Owner()->Position().x;
    if (x >= best || !unit->IsTargetable()) continue;
    nearest = unit;
    best = x;
  }
  return nearest;
}

// What the buttons do --------------------------------------------------------------------------------------

void CombatSandbox::Shoot(std::string name) {
  const SandboxShot* shot = FindByName(_shots, name);
  if (!shot || !shot->Data || !_wizard || !_wizard->IsAlive()) return;
  Tell(name);
  _wizard->Renderer()->Attack("");
  CallLater(CastSeconds, [this, shot] {
    if (!_wizard || !_wizard->IsAlive()) return;
    // Chosen only now, since the enemy that was nearest at the key press may have died during the
    // cast.
    TD::Unit* target = NearestEnemy();
    TD::Projectile* projectile = Battle()->CreateProjectile(shot->ProjectileId);
    if (!projectile) return;

    TD::FlyTargetParam param;
    param.Target = target;
    param.StartPos = _wizard->Owner()->Position().XY() + StaffTip;
    // Without a target the shot flies 4 units to the right: from a wizard at (-2.4, -0.6) it
    // leaves at (-0.84, 0.3) and aims at (3.16, 0.3).
    param.TargetPos = target ? target->GetPosition() : param.StartPos + Vector2(4, 0);
    // Must follow the choice of TargetPos, which it copies; without an enemy such a shot begins at
    // that point 4 units ahead.
    if (shot->AtTarget) param.StartPos = param.TargetPos;
    param.Direction = projectile->GetDirectionToTarget(param.StartPos, param.TargetPos);
    projectile->Setup(shot->Data, param, _wizard, _wizard->GetWeapon(0));
  });
}

void CombatSandbox::Strike(std::string name) {
  const SandboxHit* hit = FindByName(_hits, name);
  if (!hit || !_wizard || !_wizard->IsAlive()) return;
  Tell(name);
  if (!hit->OnWizard) _wizard->Renderer()->Attack("");
  // A hit on the wizard himself needs no cast, so it has neither animation nor delay. He is the
  // one who deals it in either case.
  CallLater(hit->OnWizard ? 0 : CastSeconds, [this, hit] {
    TD::Unit* target = hit->OnWizard ? _wizard.Get() : NearestEnemy();
    if (!target || !_wizard) return;
    TD::SoundEffectManager::Play(hit->Sound);
    target->TakeDamage(hit->Hit.GetDealDamageRuntime(_wizard, _wizard->GetWeapon(0), nullptr, nullptr));
  });
}

void CombatSandbox::Blast() {
  TD::Unit* target = Battle() ? NearestEnemy() : nullptr;
  // Unlike a shot, the explosion comes at once, at the place where the target stands now.
  if (!target || !_wizard || !_wizard->GetWeapon(0)) return;
  Tell("Explosion");
  TD::Explosion* explosion = Battle()->CreateExplosion(_blast);
  if (explosion) explosion->Setup(_wizard->GetWeapon(0), _explosion, target->GetPosition(), {1, 0});
}

void CombatSandbox::Shield() {
  if (!_wizard || !_wizard->IsAlive()) return;
  Tell("Shield");
  TD::SoundEffectManager::Play("shield_up");
  _wizard->BonusParts().Remove(_shield);  // and what hits have used of it
  // A fifth of his full health: 20 points for 100.
  _wizard->BonusParts().Set(_shield, {.HPShield = _wizard->GetMaxHP() * 0.2});
  constexpr float Seconds = 8;
  // An effect that still runs is set up again, so pressing twice starts the 8 seconds anew and
  // doesn't add a second effect.
  if (TD::UnitEffectObject* running = _wizard->GetUnitEffect(_shield)) {
    running->Setup(_shield, Seconds, false);
  } else {
    _wizard->AddUnitEffect(_shield, Seconds, false);
  }
}

void CombatSandbox::TogglePause() {
  if (!Battle()) return;
  Battle()->IsPause = !Battle()->IsPause;
  Tell(Battle()->IsPause ? "Paused" : "Go on");
}

void CombatSandbox::ToggleSlowMotion() {
  // Read from the engine and not from a flag of its own, so any scale below 1 counts as slow and
  // goes back to 1.
  bool isSlow = engine::Time::Scale() < 1;
  engine::Time::SetScale(isSlow ? 1 : 0.2f);
  Tell(isSlow ? "Full speed" : "Slow motion");
}

void CombatSandbox::Tell(std::string_view text) {
  if (_caption) _caption->SetText(text);
}

}  // namespace Quillora
