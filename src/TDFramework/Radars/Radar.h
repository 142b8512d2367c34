#pragma once

#include <memory>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TextId.h"
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Routine.h"

// How weapons, shots and explosions find their targets.

namespace engine {
class Collider;
class LineRenderer;
}  // namespace engine

namespace TD {

class RadarRenderer;
class Unit;

using TargetIds = std::vector<TextId>;

// Finds the targets of a weapon, projectile or explosion: units of the listed teams, groups or ids within its
// range, nearest first. One without any list targets nobody. The kinds differ in how units get into the list.
class Radar : public engine::Component {
  COMPONENT(Radar)
public:
  engine::Event<Unit*> OnTargetEnter;  // added to the list
  engine::Event<Unit*> OnTargetExit;   // its collider has left; scanners don't raise it

  // The lists are shared, not copied. None: empty.
  void Setup(std::shared_ptr<TargetIds> lstTargetTeam, std::shared_ptr<TargetIds> lstTargetGroup,
             std::shared_ptr<TargetIds> lstTargetId);
  void Setup(TargetIds teams, TargetIds groups = {}, TargetIds ids = {});
  void SetupLike(const Radar& other);
  const TargetIds& LstTargetTeam() const { return *_lstTargetTeam; }
  const TargetIds& LstTargetGroup() const { return *_lstTargetGroup; }
  const TargetIds& LstTargetId() const { return *_lstTargetId; }
  // The registry's live lists of all units that may be targets. Valid until the next call.
  const std::vector<const UnitList*>& CandidateLists() const;

  float Range() const { return _range; }
  virtual void SetRange(float range);
  TD::RadarRenderer* RadarRenderer() const { return _radarRenderer; }

  // Looks around now. Only scanners do.
  virtual void Scan() {}
  bool IsTarget(const Unit& unit) const;
  // Sorted by the distance at which each one came in. Units that have died since may still be there.
  const std::vector<engine::Ref<Unit>>& LstTarget() const { return _lstTarget; }
  void AddTarget(Unit* unit);  // in its place by distance

protected:
  void OnDisable() override;
  // A collider of this unit has come or gone: for the kinds that react to contacts.
  void OnUnitEnter(Unit* unit);
  void OnUnitExit(Unit* unit);

  std::shared_ptr<TargetIds> _lstTargetTeam = std::make_shared<TargetIds>();
  std::shared_ptr<TargetIds> _lstTargetGroup = std::make_shared<TargetIds>();
  std::shared_ptr<TargetIds> _lstTargetId = std::make_shared<TargetIds>();
  float _range = 1;
  engine::Ref<TD::RadarRenderer> _radarRenderer;
  std::vector<engine::Ref<Unit>> _lstTarget;
  float _rangeSaltRandom = 0;  // the range varies by up to this

private:
  mutable std::vector<const UnitList*> _candidateLists;
};

// Sees whose collider touches the one on its own object, which grows with the range.
class RadarCollider2D : public Radar {
  COMPONENT(RadarCollider2D)
public:
  void SetRange(float range) override;

protected:
  void OnWake() override;

private:
  void OnTriggerEnter(engine::Collider* other);
  void OnTriggerExit(engine::Collider* other);
};

// Looks through the units of its lists every now and then, and whenever it is asked to.
class RadarScanner : public Radar {
  COMPONENT(RadarScanner)
public:
  float TimeScan() const { return _timeScan; }
  void Scan() override;

protected:
  void OnEnable() override;
  // `way`: from here to where the unit is aimed at.
  virtual bool IsInRange(engine::Vector2 way) const {
    return _range >= 0 && way.LengthSquared() <= _range * _range;
  }

private:
  engine::Routine ScanLoop();

  float _timeScan = 0.5f;  // seconds; 0: only when asked, and from scratch
};

// Counts only the horizontal distance: it sees a vertical band.
class RadarXScanner : public RadarScanner {
  COMPONENT(RadarXScanner)
protected:
  bool IsInRange(engine::Vector2 way) const override { return std::abs(way.x) <= _range; }
};

// Shows a radar's range.
class RadarRenderer : public engine::Component {
  COMPONENT(RadarRenderer)
public:
  virtual void SetRange(float radius) {}
  virtual void Visible(bool isVisible) { Owner()->SetActive(isVisible); }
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

// Tells whose collider this is: the unit above it, unless another one is named. Stands on the object that has
// the shape.
class UnitCollider : public engine::Component {
  COMPONENT(UnitCollider)
public:
  TD::Unit* Unit() const { return _unit; }
  void Init(TD::Unit* unit);
  // The unit behind any shape; none if it is no unit's.
  static TD::Unit* UnitBehind(const engine::Component& shape);

protected:
  void OnWake() override;

private:
  engine::Ref<TD::Unit> _unit;
};

// Keeps the colliders of some object layers from noticing each other, so that a crowd costs nothing.
class ContactLayers : public engine::Component {
  COMPONENT(ContactLayers)
protected:
  void OnWake() override;

private:
  std::vector<std::vector<int>> _apart;  // pairs of layers
};

}  // namespace TD
