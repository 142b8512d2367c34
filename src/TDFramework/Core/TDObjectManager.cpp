#include "TDFramework/Core/TDObjectManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/graphics/Rig.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"

namespace TD {

DESCRIBE(TDObjectManager) {
  FIELDS(_tdResourceManager, _unitContainer, _projectileContainer, _explosionContainer, _unitEffectContainer,
         _visualEffectContainer, _weaponContainer, _damageNumberContainer, _uiEffectContainer, _longestStep,
         IsPause);
  type.UpdateOrder(-10);  // after the game's main object, before all others
}

// The frame loop -------------------------------------------------------------------------------------------

void TDObjectManager::OnUpdate() {
  if (std::exchange(_showsPause, IsPause) != IsPause) ShowPause(IsPause);
  if (IsPause) return CloseHoles();
  float frame = engine::Time::Delta();
  int steps = _longestStep > 0 ? std::max(static_cast<int>(std::ceil(frame / _longestStep)), 1) : 1;
  for (int i = 0; i < steps && !IsPause; ++i) {
    if (i > 0) engine::Physics::UpdateContacts();
    Step(frame / static_cast<float>(steps));
  }
}

void TDObjectManager::ShowPause(bool isPaused) {
  for (engine::SceneObject* container :
       {_unitContainer.Get(), _projectileContainer.Get(), _explosionContainer.Get(),
        _unitEffectContainer.Get(), _visualEffectContainer.Get(), _weaponContainer.Get()}) {
    if (!container) continue;
    for (engine::RigRenderer* rig : container->GetComponentsInChildren<engine::RigRenderer>(true)) {
      rig->SetPaused(isPaused);
    }
    // Whoever was just hit would stay lit.
    for (EffectOnHit* hit : container->GetComponentsInChildren<EffectOnHit>()) hit->Reset();
  }
}

void TDObjectManager::Step(float dt) {
  _isStepping = true;
  for (size_t i = _lstTDObjects.size(); i-- > 0;) {
    TDObject* object = _lstTDObjects[i];
    if (!object) continue;
    try {
      object->UpdateDt(dt);
    } catch (...) {
      engine::LogEscaped("combat step");
    }
  }
  _isStepping = false;
  CloseHoles();
}

void TDObjectManager::AddObject(TDObject* object) {
  if (!object) return engine::Log::Error("Object is null", this);
  if (object->_frameIndex >= 0) return;
  object->_frameIndex = static_cast<int>(_lstTDObjects.size());
  _lstTDObjects.push_back(object);
}

void TDObjectManager::RemoveObject(TDObject* object) {
  if (!object || object->_frameIndex < 0) return;
  _lstTDObjects[static_cast<size_t>(object->_frameIndex)] = nullptr;
  object->_frameIndex = -1;
  ++_holes;
}

void TDObjectManager::CloseHoles() {
  if (_holes == 0 || _isStepping) return;
  size_t end = 0;
  for (TDObject* object : _lstTDObjects) {
    if (!object) continue;
    object->_frameIndex = static_cast<int>(end);
    _lstTDObjects[end++] = object;
  }
  _lstTDObjects.resize(end);
  _holes = 0;
}

// Pools ----------------------------------------------------------------------------------------------------

template <class T>
TDObjectManager::Pool<T>* TDObjectManager::FindPool(Pools<T>& pools, TextId id,
                                                    T* (TDResourceManager::*getTemplate)(TextId),
                                                    engine::SceneObject* container) {
  auto found = pools.find(id);
  if (found != pools.end()) return found->second.get();
  if (!_tdResourceManager) return nullptr;
  T* templateItem = (_tdResourceManager.Get()->*getTemplate)(id);
  if (templateItem) {
    for (const std::string& mistake : FindMistakes(*templateItem, id)) {
      engine::Log::Error(fmt::format("template \"{}\": {}", id.Text(), mistake), templateItem);
    }
  }
  return (pools[id] = std::make_unique<Pool<T>>(templateItem, container)).get();
}

void TDObjectManager::CheckColliders() {
  if (!_hasTouchingShots) return;
  for (TextId id : _untouchableUnits) {
    engine::Log::Error(fmt::format("template \"{}\": it has no collider with a UnitCollider, so shots fly "
                                   "through it",
                                   id.Text()),
                       this);
  }
  _untouchableUnits.clear();
}

TDObjectManager::Pool<Unit>* TDObjectManager::GetUnitPool(TextId id) {
  size_t known = _dctUnitPools.size();
  Pool<Unit>* pool = FindPool(_dctUnitPools, id, &TDResourceManager::GetUnit, _unitContainer);
  if (_dctUnitPools.size() == known) return pool;
  Unit* original = _tdResourceManager->GetUnit(id);
  if (original && !CanBeTouched(*original)) _untouchableUnits.push_back(id);
  CheckColliders();
  return pool;
}
TDObjectManager::Pool<Projectile>* TDObjectManager::GetProjectilePool(TextId id) {
  size_t known = _dctProjectilePools.size();
  Pool<Projectile>* pool =
      FindPool(_dctProjectilePools, id, &TDResourceManager::GetProjectile, _projectileContainer);
  if (_dctProjectilePools.size() == known) return pool;
  Projectile* original = _tdResourceManager->GetProjectile(id);
  if (original && original->TargetStrategy() == ProjectileTargetStrategy::ColliderEnter)
    _hasTouchingShots = true;
  CheckColliders();
  return pool;
}
TDObjectManager::Pool<Explosion>* TDObjectManager::GetExplosionPool(TextId id) {
  return FindPool(_dctExplosionPools, id, &TDResourceManager::GetExplosion, _explosionContainer);
}
TDObjectManager::Pool<UnitEffectObject>* TDObjectManager::GetUnitEffectPool(TextId id) {
  return FindPool(_dctUnitEffectPools, id, &TDResourceManager::GetUnitEffectObject, _unitEffectContainer);
}
TDObjectManager::Pool<VisualEffectObject>* TDObjectManager::GetVisualEffectPool(TextId id) {
  return FindPool(_dctVisualEffectPools, id, &TDResourceManager::GetVisualEffectObject,
                  _visualEffectContainer);
}
TDObjectManager::Pool<Weapon>* TDObjectManager::GetWeaponPool(TextId id) {
  return FindPool(_dctWeaponPools, id, &TDResourceManager::GetWeapon, _weaponContainer);
}
TDObjectManager::Pool<UIEffectObject>* TDObjectManager::GetUIEffectPool(TextId id) {
  return FindPool(_dctUIEffectPools, id, &TDResourceManager::GetUIEffectObject, _uiEffectContainer);
}
TDObjectManager::Pool<DamageNumber>* TDObjectManager::DamageNumberPool() {
  if (!_poolDamageNumber && _tdResourceManager) {
    _poolDamageNumber =
        std::make_unique<Pool<DamageNumber>>(_tdResourceManager->GetDamageNumber(), _damageNumberContainer);
  }
  return _poolDamageNumber.get();
}

namespace {

template <class T>
void Preload(Orvo::QDObjectPool<T>* pool, int count) {
  if (pool) pool->Preload(count);
}
template <class T>
T* Take(Orvo::QDObjectPool<T>* pool) {
  return pool ? pool->Get() : nullptr;
}
template <class T>
void GiveBack(Orvo::QDObjectPool<T>* pool, T* object) {
  if (pool) pool->Remove(object);
}

}  // namespace

void TDObjectManager::InitUnitPool(TextId id, int count) {
  Preload(GetUnitPool(id), count);
}
void TDObjectManager::InitProjectilePool(TextId id, int count) {
  Preload(GetProjectilePool(id), count);
}
void TDObjectManager::InitExplosionPool(TextId id, int count) {
  Preload(GetExplosionPool(id), count);
}
void TDObjectManager::InitUnitEffectPool(TextId id, int count) {
  Preload(GetUnitEffectPool(id), count);
}
void TDObjectManager::InitVisualEffectPool(TextId id, int count) {
  Preload(GetVisualEffectPool(id), count);
}
void TDObjectManager::InitWeaponPool(TextId id, int count) {
  Preload(GetWeaponPool(id), count);
}
void TDObjectManager::InitUIEffectPool(TextId id, int count) {
  Preload(GetUIEffectPool(id), count);
}
void TDObjectManager::InitDamageNumberPool(int count) {
  Preload(DamageNumberPool(), count);
}

template <class T>
T* TDObjectManager::Enter(T* object) {
  if (object) AddObject(object);
  return object;
}

Unit* TDObjectManager::CreateUnit(TextId id) {
  return Enter(Take(GetUnitPool(id)));
}
Projectile* TDObjectManager::CreateProjectile(TextId id) {
  return Enter(Take(GetProjectilePool(id)));
}
Explosion* TDObjectManager::CreateExplosion(TextId id) {
  return Enter(Take(GetExplosionPool(id)));
}
UnitEffectObject* TDObjectManager::CreateUnitEffect(TextId id) {
  return Take(GetUnitEffectPool(id));
}
VisualEffectObject* TDObjectManager::CreateVisualEffect(TextId id) {
  return Enter(Take(GetVisualEffectPool(id)));
}
Weapon* TDObjectManager::CreateWeapon(TextId id) {
  return Take(GetWeaponPool(id));
}
UIEffectObject* TDObjectManager::CreateUIEffect(TextId id) {
  return Enter(Take(GetUIEffectPool(id)));
}
DamageNumber* TDObjectManager::GetDamageNumber() {
  return Take(DamageNumberPool());
}

void TDObjectManager::ReturnUnit(Unit* unit) {
  if (!unit) return;
  unit->Reset();
  ++unit->_poolReturnCount;
  RemoveObject(unit);
  GiveBack(GetUnitPool(unit->GetPoolId()), unit);
}
void TDObjectManager::ReturnProjectile(Projectile* projectile) {
  if (!projectile) return;
  projectile->SetRunning(false);
  GiveBack(GetProjectilePool(projectile->GetPoolId()), projectile);
  RemoveObject(projectile);
}
void TDObjectManager::ReturnExplosion(Explosion* explosion) {
  if (!explosion) return;
  explosion->SetRunning(false);
  GiveBack(GetExplosionPool(explosion->GetPoolId()), explosion);
  RemoveObject(explosion);
}
void TDObjectManager::ReturnUnitEffect(UnitEffectObject* unitEffect) {
  if (unitEffect) GiveBack(GetUnitEffectPool(unitEffect->GetPoolId()), unitEffect);
}
void TDObjectManager::ReturnVisualEffect(VisualEffectObject* visualEffect) {
  if (!visualEffect) return;
  GiveBack(GetVisualEffectPool(visualEffect->GetPoolId()), visualEffect);
  RemoveObject(visualEffect);
}
void TDObjectManager::ReturnWeapon(Weapon* weapon) {
  if (!weapon) return;
  weapon->Reset();
  GiveBack(GetWeaponPool(weapon->Id()), weapon);
}
void TDObjectManager::ReturnUIEffect(UIEffectObject* uiEffect) {
  if (!uiEffect) return;
  RemoveObject(uiEffect);
  GiveBack(GetUIEffectPool(uiEffect->GetPoolId()), uiEffect);
}
void TDObjectManager::ReturnDamageNumber(DamageNumber* damageNumber) {
  GiveBack(DamageNumberPool(), damageNumber);
}

// Who plays ------------------------------------------------------------------------------------------------

void TDObjectManager::AddUnitToFilter(Unit* unit) {
  _dctUnitByTeam[unit->TeamId()].push_back(unit);
  _dctUnitByUnitGroup[unit->UnitGroup()].push_back(unit);
  _dctUnitById[unit->ID()].push_back(unit);
}

void TDObjectManager::RemoveUnitFromFilter(Unit* unit) {
  auto remove = [unit](UnitFilter& filter, TextId key) {
    auto list = filter.find(key);
    if (list == filter.end()) return;
    auto found = std::find(list->second.begin(), list->second.end(), unit);
    if (found != list->second.end()) list->second.erase(found);
  };
  remove(_dctUnitByTeam, unit->TeamId());
  remove(_dctUnitByUnitGroup, unit->UnitGroup());
  remove(_dctUnitById, unit->ID());
}

const UnitList* TDObjectManager::Find(const UnitFilter& filter, TextId key) {
  auto found = filter.find(key);
  return found == filter.end() ? nullptr : &found->second;
}
const UnitList* TDObjectManager::TryGetUnitsByTeam(TextId teamId) const {
  return Find(_dctUnitByTeam, teamId);
}
const UnitList* TDObjectManager::TryGetUnitsByUnitGroup(TextId unitGroupId) const {
  return Find(_dctUnitByUnitGroup, unitGroupId);
}
const UnitList* TDObjectManager::TryGetUnitsById(TextId id) const {
  return Find(_dctUnitById, id);
}

void TDObjectManager::ForEachUnit(const std::function<void(const Unit&)>& call) const {
  for (const auto& [team, units] : _dctUnitByTeam) {
    for (const Unit* unit : units) call(*unit);
  }
}

Unit* TDObjectManager::GetNearestUnit(TextId teamId, engine::Vector2 place, const Unit* except) const {
  Unit* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (Unit* unit : GetUnitsByTeam(teamId)) {
    float distance = (unit->GetPosition() - place).LengthSquared();
    if (distance >= best || unit == except || !unit->IsTargetable()) continue;
    nearest = unit;
    best = distance;
  }
  return nearest;
}

static const UnitList& OrEmpty(const UnitList* list) {
  static const UnitList none;
  return list ? *list : none;
}
const UnitList& TDObjectManager::GetUnitsByTeam(TextId teamId) const {
  return OrEmpty(TryGetUnitsByTeam(teamId));
}
const UnitList& TDObjectManager::GetUnitsByUnitGroup(TextId unitGroupId) const {
  return OrEmpty(TryGetUnitsByUnitGroup(unitGroupId));
}
const UnitList& TDObjectManager::GetUnitsById(TextId id) const {
  return OrEmpty(TryGetUnitsById(id));
}

}  // namespace TD
