#pragma once

#include <functional>
#include <memory>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TDResourceManager.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "frameworks/core/Utils/Singleton.h"

namespace TD {

// The heart of a battle: steps all combat objects once a frame, keeps their pools, and knows which units
// play.
//
// Create... hands out an object of that template id, active but not started: the caller sets it up and starts
// it. It answers none without such a template. Return... takes it back. Units, projectiles, explosions,
// visual and UI effects are in the frame loop meanwhile; weapons and unit effects are driven by their unit.
class TDObjectManager : public Orvo::ManualSingletonMono<TDObjectManager> {
  COMPONENT(TDObjectManager)
public:
  TDObjectManager();
  bool IsPause = false;  // nothing moves, ticks or expires, and all clips stand still

  TDResourceManager* TdResourceManager() const { return _tdResourceManager; }
  void SetTdResourceManager(TDResourceManager* manager) { _tdResourceManager = manager; }

  // The frame loop. The object that came last is stepped first; one that comes during a step waits for the
  // next.
  void Step(float dt);
  void AddObject(TDObject* object);
  void RemoveObject(TDObject* object);  // it lives on, and no longer moves or expires
  // The length of this frame for anything else that moves in a battle; 0 while it is paused.
  static float Delta();
  int ObjectCount() const { return static_cast<int>(_lstTDObjects.size()) - _holes; }

  template <class T>
  using Pool = Orvo::QDObjectPool<T>;
  // None while there is no resource manager.
  Pool<Unit>* GetUnitPool(TextId id) { return GetPool<Unit>(id); }
  Pool<Projectile>* GetProjectilePool(TextId id) { return GetPool<Projectile>(id); }
  Pool<Explosion>* GetExplosionPool(TextId id) { return GetPool<Explosion>(id); }
  Pool<UnitEffectObject>* GetUnitEffectPool(TextId id) { return GetPool<UnitEffectObject>(id); }
  Pool<VisualEffectObject>* GetVisualEffectPool(TextId id) { return GetPool<VisualEffectObject>(id); }
  Pool<Weapon>* GetWeaponPool(TextId id) { return GetPool<Weapon>(id); }
  Pool<UIEffectObject>* GetUIEffectPool(TextId id) { return GetPool<UIEffectObject>(id); }

  // Makes clones ahead of time, so that at least `count` lie ready.
  void InitUnitPool(TextId id, int count) { InitPool<Unit>(id, count); }
  void InitProjectilePool(TextId id, int count) { InitPool<Projectile>(id, count); }
  void InitExplosionPool(TextId id, int count) { InitPool<Explosion>(id, count); }
  void InitUnitEffectPool(TextId id, int count) { InitPool<UnitEffectObject>(id, count); }
  void InitVisualEffectPool(TextId id, int count) { InitPool<VisualEffectObject>(id, count); }
  void InitWeaponPool(TextId id, int count) { InitPool<Weapon>(id, count); }
  void InitUIEffectPool(TextId id, int count) { InitPool<UIEffectObject>(id, count); }
  void InitDamageNumberPool(int count);

  Unit* CreateUnit(TextId id) { return Create<Unit>(id); }
  Projectile* CreateProjectile(TextId id) { return Create<Projectile>(id); }
  Explosion* CreateExplosion(TextId id) { return Create<Explosion>(id); }
  UnitEffectObject* CreateUnitEffect(TextId id) { return Create<UnitEffectObject>(id); }
  VisualEffectObject* CreateVisualEffect(TextId id) { return Create<VisualEffectObject>(id); }
  Weapon* CreateWeapon(TextId id) { return Create<Weapon>(id); }
  UIEffectObject* CreateUIEffect(TextId id) { return Create<UIEffectObject>(id); }
  DamageNumber* GetDamageNumber();

  void ReturnUnit(Unit* unit);  // resets it; Unit::Delete also takes it out of the lists below
  void ReturnProjectile(Projectile* projectile) { Return(projectile); }
  void ReturnExplosion(Explosion* explosion) { Return(explosion); }
  void ReturnUnitEffect(UnitEffectObject* unitEffect) { Return(unitEffect); }
  void ReturnVisualEffect(VisualEffectObject* visualEffect) { Return(visualEffect); }
  void ReturnWeapon(Weapon* weapon);  // resets it
  void ReturnUIEffect(UIEffectObject* uiEffect) { Return(uiEffect); }
  void ReturnDamageNumber(DamageNumber* damageNumber);

  // The units that play, dead ones included until they are deleted. The lists are live: whoever deals damage
  // while walking one goes by index, or over a copy.
  void AddUnitToFilter(Unit* unit);
  void RemoveUnitFromFilter(Unit* unit);
  const UnitList& GetUnitsByTeam(TextId teamId) const;
  const UnitList& GetUnitsByUnitGroup(TextId unitGroupId) const;
  const UnitList& GetUnitsById(TextId id) const;
  void ForEachUnit(const std::function<void(const Unit&)>& call) const;  // of all teams
  // The nearest one that can be targeted, by where they are aimed at; the first of equally near ones.
  Unit* GetNearestUnit(TextId teamId, engine::Vector2 place, const Unit* except = nullptr) const;
  // None if there has never been such a unit.
  const UnitList* TryGetUnitsByTeam(TextId teamId) const;
  const UnitList* TryGetUnitsByUnitGroup(TextId unitGroupId) const;
  const UnitList* TryGetUnitsById(TextId id) const;

  engine::SceneObject* UnitContainer() const { return _unitContainer; }
  engine::SceneObject* ProjectileContainer() const { return _projectileContainer; }
  engine::SceneObject* ExplosionContainer() const { return _explosionContainer; }
  engine::SceneObject* UnitEffectContainer() const { return _unitEffectContainer; }
  engine::SceneObject* VisualEffectContainer() const { return _visualEffectContainer; }

protected:
  void OnUpdate() override;

private:
  template <class T>
  using TemplateGetter = T* (TDResourceManager::*)(TextId);
  using ContainerField = engine::Ref<engine::SceneObject> TDObjectManager::*;
  // The pools of one kind of object, by template id.
  template <class T>
  struct Pools {
    TemplateGetter<T> GetTemplate;
    ContainerField Container;
    std::unordered_map<TextId, std::unique_ptr<Pool<T>>> ById;
  };
  using UnitFilter = std::unordered_map<TextId, UnitList>;

  template <class T>
  void SetUpPools(TemplateGetter<T> getTemplate, ContainerField container);
  template <class T>
  Pool<T>* GetPool(TextId id);
  template <class T>
  void InitPool(TextId id, int count);
  template <class T>
  T* Create(TextId id);
  template <class T>
  void Return(T* object);
  // Logs the mistakes of a template when it is first used.
  template <class T>
  void Check(const T& original, TextId id);
  Pool<DamageNumber>* DamageNumberPool();
  static const UnitList* Find(const UnitFilter& filter, TextId key);
  void CloseHoles();
  void ShowPause(bool isPaused);
  void ReportUntouchableUnits();

  engine::Ref<TDResourceManager> _tdResourceManager;
  // The parents of pooled objects.
  engine::Ref<engine::SceneObject> _unitContainer, _projectileContainer, _explosionContainer;
  engine::Ref<engine::SceneObject> _unitEffectContainer, _visualEffectContainer, _weaponContainer;
  engine::Ref<engine::SceneObject> _damageNumberContainer, _uiEffectContainer;

  float _longestStep = 0;  // seconds; a slow frame is played in several, so that no shot jumps past anybody

  std::vector<TDObject*> _lstTDObjects;  // with holes where objects have left, until the step is over
  int _holes = 0;
  bool _isStepping = false;

  std::tuple<Pools<Unit>, Pools<Projectile>, Pools<Explosion>, Pools<UnitEffectObject>,
             Pools<VisualEffectObject>, Pools<Weapon>, Pools<UIEffectObject>>
      _pools;
  std::unique_ptr<Pool<DamageNumber>> _poolDamageNumber;
  // Ids of units without a collider. They are a mistake only if a shot that hits by touch is used, too.
  std::vector<TextId> _untouchableUnits;
  bool _hasTouchingShots = false;
  bool _showsPause = false;

  UnitFilter _dctUnitByTeam, _dctUnitByUnitGroup, _dctUnitById;
};

}  // namespace TD
