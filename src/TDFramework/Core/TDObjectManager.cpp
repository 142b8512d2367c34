/*
 * Runs the combat frame loop and keeps the pools its objects come from. A frame is cut into equal
 * steps, and each step updates the listed objects from last to first. Create takes an object from
 * the pool of its id, which is made from a template on first use, and lists it if it is a
 * TDObject; Return unlists it and hands it back. Removal leaves a hole in the list that is closed
 * only outside a step, so objects may come and go during updates. Units are also indexed by team,
 * group and id.
 */
#include "TDFramework/Core/TDObjectManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/Rig.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"

namespace TD {

DESCRIBE(TDObject) {}
DESCRIBE(TDObjectManager) {
  FIELDS(_tdResourceManager, _unitContainer, _projectileContainer, _explosionContainer, _unitEffectContainer,
         _visualEffectContainer, _weaponContainer, _damageNumberContainer, _uiEffectContainer, _longestStep,
         IsPause);
  type.UpdateOrder(-10);  // after the game's main object, before all others
}

void TDObject::OnDestroy() {
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->RemoveObject(this);
}

// The frame loop -------------------------------------------------------------------------------------------

void TDObjectManager::OnUpdate() {
  // Acts once per change of IsPause, whoever set it; _showsPause holds the state last shown.
  if (std::exchange(_showsPause, IsPause) != IsPause) ShowPause(IsPause);
  // Objects can still be removed during a pause, so the holes are closed here too.
  if (IsPause) return CloseHoles();
  float frame = engine::Time::Delta();
  // With a longest step of 0.02, a frame of 0.05 gives ceil(2.5) = 3 steps of about 0.0167. A
  // frame of length 0 still makes one step, and a limit of 0 or less turns the splitting off.
  int steps = _longestStep > 0 ? std::max(static_cast<int>(std::ceil(frame / _longestStep)), 1) : 1;
  // IsPause is tested again because an update may set it; the remaining steps are then dropped.
  for (int i = 0; i < steps && !IsPause; ++i) {
    // The step before may have moved objects, so the contacts are renewed for the next one.
    if (i > 0) engine::Physics::UpdateContacts();
    Step(frame / static_cast<float>(steps));
  }
}

// Frame time that stands still during a pause; without a manager it is the plain frame time.
float TDObjectManager::Delta() {
  const TDObjectManager* manager = Instance();
  return manager && manager->IsPause ? 0 : engine::Time::Delta();
}

static void SetClipsPaused(const engine::SceneObject& object, bool isPaused) {
  for (auto* rig : object.GetComponentsInChildren<engine::RigRenderer>(true)) rig->SetPaused(isPaused);
  for (auto* particles : object.GetComponentsInChildren<engine::ParticleRenderer>(true))
    particles->SetPaused(isPaused);
}

void TDObjectManager::ShowPause(bool isPaused) {
  for (engine::SceneObject* container :
       {_unitContainer.Get(), _projectileContainer.Get(), _explosionContainer.Get(),
        _unitEffectContainer.Get(), _visualEffectContainer.Get(), _weaponContainer.Get(),
        _uiEffectContainer.Get()}) {
    if (!container) continue;
    SetClipsPaused(*container, isPaused);
    // Units that were just hit would stay lit during the pause.
    for (EffectOnHit* hit : container->GetComponentsInChildren<EffectOnHit>()) hit->Reset();
  }
}

void TDObjectManager::Step(float dt) {
  _isStepping = true;
  // Counting down by index stays valid when the vector grows. Objects added meanwhile land behind
  // `i` and get their first update in the next step.
  for (size_t i = _lstTDObjects.size(); i-- > 0;) {
    TDObject* object = _lstTDObjects[i];
    if (!object) continue;
    // One object that throws is logged, and the others still get their update.
    try {
      object->UpdateDt(dt);
    } catch (...) {
      engine::LogEscaped("combat step");
    }
  }
  // Must be cleared first, or CloseHoles would return at once.
  _isStepping = false;
  CloseHoles();
}

void TDObjectManager::AddObject(TDObject* object) {
  if (!object) return engine::Log::Error("Object is null", this);
  // An index of 0 or more means it is already listed; a second entry would update it twice per
  // step.
  if (object->_frameIndex >= 0) return;
  if (_showsPause) SetClipsPaused(*object->Owner(), true);  // it comes during a pause
  object->_frameIndex = static_cast<int>(_lstTDObjects.size());
  _lstTDObjects.push_back(object);
}

void TDObjectManager::RemoveObject(TDObject* object) {
  if (!object || object->_frameIndex < 0) return;
  // Only blanks the slot: erasing it would shift the objects behind it, making their indexes wrong
  // and upsetting a running step. The index -1 makes a second removal do nothing.
  _lstTDObjects[static_cast<size_t>(object->_frameIndex)] = nullptr;
  object->_frameIndex = -1;
  ++_holes;
}

// Moves the remaining objects forward in their order and renews their indexes: from [A, null, C],
// C goes to place 1 and the size becomes 2.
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

TDObjectManager::TDObjectManager() {
  // Each pooled type is paired with its template getter and its container. The container is kept
  // as a pointer to the member, so its value is read when a pool is made, not now.
  SetUpPools(&TDResourceManager::GetUnit, &TDObjectManager::_unitContainer);
  SetUpPools(&TDResourceManager::GetProjectile, &TDObjectManager::_projectileContainer);
  SetUpPools(&TDResourceManager::GetExplosion, &TDObjectManager::_explosionContainer);
  SetUpPools(&TDResourceManager::GetUnitEffectObject, &TDObjectManager::_unitEffectContainer);
  SetUpPools(&TDResourceManager::GetVisualEffectObject, &TDObjectManager::_visualEffectContainer);
  SetUpPools(&TDResourceManager::GetWeapon, &TDObjectManager::_weaponContainer);
  SetUpPools(&TDResourceManager::GetUIEffectObject, &TDObjectManager::_uiEffectContainer);
}

template <class T>
void TDObjectManager::SetUpPools(TemplateGetter<T> getTemplate, ContainerField container) {
  auto& pools = std::get<Pools<T>>(_pools);
  pools.GetTemplate = getTemplate;
  pools.Container = container;
}

template <class T>
TDObjectManager::Pool<T>* TDObjectManager::GetPool(TextId id) {
  auto& pools = std::get<Pools<T>>(_pools);
  auto found = pools.ById.find(id);
  if (found != pools.ById.end()) return found->second.get();
  // Nothing is stored in this case, so a later call can still make the pool.
  if (!_tdResourceManager) return nullptr;

  T* original = (_tdResourceManager.Get()->*pools.GetTemplate)(id);
  if (original) Check(*original, id);
  // An id without a template gets a pool too, so the lookup and the check run once per id. The
  // pools sit behind unique_ptr, so their addresses stay the same when the map grows.
  return (pools.ById[id] = std::make_unique<Pool<T>>(original, this->*pools.Container)).get();
}

template <class T>
void TDObjectManager::Check(const T& original, TextId id) {
  for (const std::string& mistake : FindMistakes(original, id)) {
    engine::Log::Error(fmt::format("template \"{}\": {}", id.Text(), mistake), &original);
  }

  // Units without a collider are only a mistake where a shot needs one to hit.
  if constexpr (std::is_same_v<T, Unit>) {
    // Templates load in any order, so such units wait in a list until a shot that needs colliders
    // turns up.
    if (!CanBeTouched(original)) _untouchableUnits.push_back(id);
  } else if constexpr (std::is_same_v<T, Projectile>) {
    _hasTouchingShots |= original.TargetStrategy() == ProjectileTargetStrategy::ColliderEnter &&
                         dynamic_cast<const RadarCollider2D*>(original.Radar());
  }
  // Once such a shot is known, units loaded later are reported right away.
  if (_hasTouchingShots) ReportUntouchableUnits();
}

void TDObjectManager::ReportUntouchableUnits() {
  for (TextId id : _untouchableUnits) {
    engine::Log::Error(fmt::format("template \"{}\": it has no collider with a UnitCollider, so shots fly "
                                   "through it",
                                   id.Text()),
                       this);
  }
  // Emptied so that no unit is reported again with the next template.
  _untouchableUnits.clear();
}

template <class T>
void TDObjectManager::InitPool(TextId id, int count) {
  if (Pool<T>* pool = GetPool<T>(id)) pool->Preload(count);
}

// Units drive their weapons and the effects on them; everything else is in the frame loop.
template <class T>
T* TDObjectManager::Create(TextId id) {
  Pool<T>* pool = GetPool<T>(id);
  T* object = pool ? pool->Get() : nullptr;
  if constexpr (std::is_base_of_v<TDObject, T>) {
    if (object) AddObject(object);
  }
  return object;
}

template <class T>
void TDObjectManager::Return(T* object) {
  if (!object) return;
  if constexpr (std::is_base_of_v<TDObject, T>) {
    // Stopped and unlisted before the pool gets it, so that the frame loop no longer updates an
    // object at rest.
    object->SetRunning(false);
    RemoveObject(object);
  }
  if (Pool<T>* pool = GetPool<T>(object->GetPoolId())) pool->Remove(object);
}

void TDObjectManager::ReturnUnit(Unit* unit) {
  if (!unit) return;
  unit->Reset();
  // Ends the unit's present life: a LifeRef taken at count 3 reads as none once the count is 4.
  // Reset still runs under the old count.
  ++unit->_poolReturnCount;
  Return(unit);
}
void TDObjectManager::ReturnWeapon(Weapon* weapon) {
  if (!weapon) return;
  weapon->Reset();
  Return(weapon);
}

// The templates are defined in this source file, so each pooled type must be instantiated here for
// use elsewhere. Another type needs a line below as well as a SetUpPools call.
#define POOLED(Type)                                                            \
  template TDObjectManager::Pool<Type>* TDObjectManager::GetPool<Type>(TextId); \
  template void TDObjectManager::InitPool<Type>(TextId, int);                   \
  template Type* TDObjectManager::Create<Type>(TextId);                         \
  template void TDObjectManager::Return<Type>(Type*);
POOLED(Unit)
POOLED(Projectile)
POOLED(Explosion)
POOLED(UnitEffectObject)
POOLED(VisualEffectObject)
POOLED(Weapon)
POOLED(UIEffectObject)
#undef POOLED

TDObjectManager::Pool<DamageNumber>* TDObjectManager::DamageNumberPool() {
  // Damage numbers have one template and no ids, so a single pool is enough, made at first need.
  if (!_poolDamageNumber && _tdResourceManager) {
    _poolDamageNumber =
        std::make_unique<Pool<DamageNumber>>(_tdResourceManager->GetDamageNumber(), _damageNumberContainer);
  }
  return _poolDamageNumber.get();
}
void TDObjectManager::InitDamageNumberPool(int count) {
  if (Pool<DamageNumber>* pool = DamageNumberPool()) pool->Preload(count);
}
DamageNumber* TDObjectManager::GetDamageNumber() {
  Pool<DamageNumber>* pool = DamageNumberPool();
  return pool ? pool->Get() : nullptr;
}
void TDObjectManager::ReturnDamageNumber(DamageNumber* damageNumber) {
  if (Pool<DamageNumber>* pool = DamageNumberPool()) pool->Remove(damageNumber);
}

// Who plays ------------------------------------------------------------------------------------------------

void TDObjectManager::AddUnitToFilter(Unit* unit) {
  _dctUnitByTeam[unit->TeamId()].push_back(unit);
  _dctUnitByUnitGroup[unit->UnitGroup()].push_back(unit);
  _dctUnitById[unit->ID()].push_back(unit);
}

// Looks the unit up under its current team, group and id. Remove it before changing any of these
// and add it again afterwards, or it stays in the old list.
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

// Null means that no unit was ever filed under the key; a list whose units have all left is found,
// but empty.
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
  // Each unit is filed under one team, so the team lists reach them all. `call` must not add or
  // remove units, since that would change the lists being walked.
  for (const auto& [team, units] : _dctUnitByTeam) {
    for (const Unit* unit : units) call(*unit);
  }
}

Unit* TDObjectManager::GetNearestUnit(TextId teamId, engine::Vector2 place, const Unit* except) const {
  Unit* nearest = nullptr;
  float best = std::numeric_limits<float>::max();
  for (Unit* unit : GetUnitsByTeam(teamId)) {
    // Squared distances order the same as real ones and need no root.
    float distance = (unit->GetPosition() - place).LengthSquared();
    // At equal distance the unit found first stays. The result is null if the team has no
    // targetable unit besides `except`.
    if (distance >= best || unit == except || !unit->IsTargetable()) continue;
    nearest = unit;
    best = distance;
  }
  return nearest;
}

// Lets callers loop without a null test. A list that exists is returned live, not as a copy, so it
// changes as units are added and removed.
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
