/*
 * Keeps each radar's list of targets and announces new ones through OnTargetEnter. Setup decides
 * which teams, groups and ids count. Collider radars receive one unit at a time from contact
 * events and test it with IsTarget, while scanners walk the lists from CandidateLists and also
 * remove targets that no longer qualify. SetRange passes the range on to the drawn circle.
 * UnitCollider leads from a touched shape to its unit, and ContactLayers turns off contacts
 * between pairs of layers.
 */
#include "TDFramework/Radars/Radar.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/physics/Physics.h"

namespace TD {

using engine::Vector2;

DESCRIBE(RadarRenderer) {}
DESCRIBE(RadarLineRenderer) {
  BASE(RadarRenderer);
  FIELDS(_lineRenderer, segments, lineWidth);
}
DESCRIBE(Radar) {
  FIELDS(_lstTargetTeam, _lstTargetGroup, _lstTargetId, _range, _radarRenderer, _rangeSaltRandom);
}
DESCRIBE(RadarCollider2D) {
  BASE(Radar);
}
DESCRIBE(RadarScanner) {
  BASE(Radar);
  FIELDS(_timeScan);
}
DESCRIBE(RadarXScanner) {
  BASE(RadarScanner);
}
void Radar::Setup(std::shared_ptr<TargetIds> lstTargetTeam, std::shared_ptr<TargetIds> lstTargetGroup,
                  std::shared_ptr<TargetIds> lstTargetId) {
  // Replaces a missing list by one shared empty list, because IsTarget and CandidateLists
  // dereference the pointers without a check.
  auto orEmpty = [](std::shared_ptr<TargetIds> list) {
    static const auto empty = std::make_shared<TargetIds>();
    return list ? std::move(list) : empty;
  };
  _lstTargetTeam = orEmpty(std::move(lstTargetTeam));
  _lstTargetGroup = orEmpty(std::move(lstTargetGroup));
  _lstTargetId = orEmpty(std::move(lstTargetId));
}
DESCRIBE(UnitCollider) {
  FIELDS(_unit);
}
DESCRIBE(ContactLayers) {
  FIELDS(_apart);
}

void Radar::Setup(TargetIds teams, TargetIds groups, TargetIds ids) {
  Setup(std::make_shared<TargetIds>(std::move(teams)), std::make_shared<TargetIds>(std::move(groups)),
        std::make_shared<TargetIds>(std::move(ids)));
}

// Both radars then hold the same lists, so a change made inside one shows in both.
void Radar::SetupLike(const Radar& other) {
  Setup(other._lstTargetTeam, other._lstTargetGroup, other._lstTargetId);
}

// Builds the result anew in a reused member. A unit that matches by team and by group turns up in
// two lists, so callers have to filter repeats, as Scan does with UnitSearch.
const std::vector<const UnitList*>& Radar::CandidateLists() const {
  _candidateLists.clear();
  if (TDObjectManager* manager = TDObjectManager::Instance()) {
    auto add = [this](const UnitList* units) {
      if (units) _candidateLists.push_back(units);
    };
    for (TextId team : *_lstTargetTeam) add(manager->TryGetUnitsByTeam(team));
    for (TextId group : *_lstTargetGroup) add(manager->TryGetUnitsByUnitGroup(group));
    for (TextId id : *_lstTargetId) add(manager->TryGetUnitsById(id));
  }
  return _candidateLists;
}

void Radar::SetRange(float range) {
  // Drawn anew on each call: a range of 5 with a variation of 1 ends up between 4 and 6. From here
  // on _range counts, not the argument.
  float salt = _rangeSaltRandom > 0 ? engine::Random::Range(-_rangeSaltRandom, _rangeSaltRandom) : 0;
  _range = range + salt;
  if (_range == 0) engine::Log::Error(fmt::format("{} {}", range, salt), this);
  if (_radarRenderer) _radarRenderer->SetRange(_range);
}

bool Radar::IsTarget(const Unit& unit) const {
  auto holds = [](const TargetIds& list, TextId id) {
    return std::find(list.begin(), list.end(), id) != list.end();
  };
  return holds(*_lstTargetTeam, unit.TeamId()) || holds(*_lstTargetGroup, unit.UnitGroup()) ||
         holds(*_lstTargetId, unit.ID());
}

// Goes before the first living entry that is farther away, and behind those at an equal distance.
// It doesn't look for the unit in the list first, and the unit must not be null.
void Radar::AddTarget(Unit* unit) {
  engine::Vector2 here = Owner()->Position().XY();
  auto distanceOf = [&](const Unit* other) {
    return (other->Owner()->Position().XY() - here).LengthSquared();
  };
  float distance = distanceOf(unit);
  auto at = std::find_if(_lstTarget.begin(), _lstTarget.end(), [&](const engine::Ref<Unit>& other) {
    return other && distanceOf(other) > distance;
  });
  _lstTarget.insert(at, unit);
  OnTargetEnter(unit);
}

void Radar::OnDisable() {
  // The targets go without an OnTargetExit.
  _lstTarget.clear();
}

void Radar::OnUnitEnter(Unit* unit) {
  if (unit && !unit->Invisible && unit->IsAlive() && IsTarget(*unit)) AddTarget(unit);
}

void Radar::OnUnitExit(Unit* unit) {
  if (!unit) return;
  auto found = std::find(_lstTarget.begin(), _lstTarget.end(), unit);
  if (found != _lstTarget.end()) _lstTarget.erase(found);
  // Raised even if the unit was never listed, for instance because it was invisible when it came
  // in, so listeners can't count on an earlier OnTargetEnter.
  OnTargetExit(unit);
}

void RadarCollider2D::OnWake() {
  engine::Collider* collider = GetComponent<engine::Collider>();
  if (!collider) return;
  collider->OnEnter.Add(this, &RadarCollider2D::OnTriggerEnter);
  collider->OnExit.Add(this, &RadarCollider2D::OnTriggerExit);
}

void RadarCollider2D::SetRange(float range) {
  Radar::SetRange(range);
  // Uses the varied range, so that the collider and Range() agree. A shape of radius 1 then
  // reaches exactly that far, if no parent scales it.
  Owner()->SetLocalScale({_range, _range, 1});
}

void RadarCollider2D::OnTriggerEnter(engine::Collider* other) {
  OnUnitEnter(UnitCollider::UnitBehind(*other));
}
void RadarCollider2D::OnTriggerExit(engine::Collider* other) {
  OnUnitExit(UnitCollider::UnitBehind(*other));
}

void RadarScanner::OnEnable() {
  if (_timeScan > 0) StartRoutine(ScanLoop());
}

engine::Routine RadarScanner::ScanLoop() {
  while (true) {
    // Waits first, so the first scan comes one interval after enabling.
    co_await engine::Seconds(_timeScan);
    Scan();
  }
}

// Drops targets that no longer qualify, then sorts in the new ones, and raises the events only
// when the list is complete, so listeners see the final state.
void RadarScanner::Scan() {
  // Scratch memory shared by all scanners to save allocations; its contents mean nothing after the
  // scan.
  static std::vector<float> distances;  // of the targets, squared; nobody moves during a scan
  static std::vector<Unit*> entered;

  Vector2 here = Owner()->Position().XY();
  UnitSearch search;
  // Without an interval the list starts empty, so units found before are announced again.
  if (_timeScan <= 0) _lstTarget.clear();
  std::erase_if(_lstTarget, [&](const engine::Ref<Unit>& entry) {
    Unit* unit = entry;
    return !unit || !unit->IsTargetable() || !IsInRange(unit->GetPosition() - here);
  });
  distances.clear();
  for (const engine::Ref<Unit>& target : _lstTarget) {
    // Called only to mark the unit as seen; otherwise the search below would list it a second
    // time.
    search.IsNew(*target);
    distances.push_back((target->Owner()->Position().XY() - here).LengthSquared());
  }

  entered.clear();
  for (const UnitList* units : CandidateLists()) {
    // Counts down without letting the unsigned index pass below 0: for three units it takes 2, 1,
    // 0.
    for (size_t i = units->size(); i-- > 0;) {
      Unit* unit = (*units)[i];
      if (!IsInRange(unit->GetPosition() - here) || !unit->IsTargetable() || !search.IsNew(*unit)) continue;
      float distance = (unit->Owner()->Position().XY() - here).LengthSquared();
      auto at =
          std::find_if(distances.begin(), distances.end(), [&](float other) { return other > distance; });
      // Both lists must stay in step, entry for entry. With squared distances 1 and 9, a new 4
      // goes to place 1 in each. The target goes in first, because inserting into distances makes
      // the iterator invalid.
      _lstTarget.insert(_lstTarget.begin() + (at - distances.begin()), unit);
      distances.insert(at, distance);
      if (!OnTargetEnter.IsEmpty()) entered.push_back(unit);
    }
  }
  if (entered.empty()) return;
  // A listener may make another radar scan, which clears the shared buffer, so the loop runs over
  // its own copy. The references let it skip units that are gone by their turn.
  std::vector<engine::Ref<Unit>> told(entered.begin(), entered.end());
  for (const engine::Ref<Unit>& unit : told) {
    if (unit) OnTargetEnter(unit);
  }
}

void UnitCollider::OnWake() {
  // A unit that has already been named is kept.
  if (!_unit) _unit = GetComponentInParent<TD::Unit>();
}

void UnitCollider::Init(TD::Unit* unit) {
  _unit = unit;
}

TD::Unit* UnitCollider::UnitBehind(const engine::Component& shape) {
  UnitCollider* collider = shape.GetComponent<UnitCollider>();
  return collider ? collider->Unit() : nullptr;
}

void ContactLayers::OnWake() {
  for (const std::vector<int>& pair : _apart) {
    // An entry that doesn't hold exactly two layers is ignored.
    if (pair.size() == 2) engine::Physics::SetLayersCollide(pair[0], pair[1], false);
  }
}

void RadarLineRenderer::SetRange(float radius) {
  if (!_lineRenderer) return;
  const engine::SceneObject* parent = Owner()->Parent();
  float scale = parent ? parent->LocalScale().x : 1;
  _lineRenderer->SetClosed(true);
  _lineRenderer->SetUseWorldSpace(false);
  _lineRenderer->SetWidth(lineWidth);
  // The points are local, so the parent's scale is divided out: radius 6 under a scale of 3 is
  // drawn as 2. A scale of 0 can't be divided by and leaves the radius as it is.
  DrawCircle(scale != 0 ? radius / scale : radius);
}

void RadarLineRenderer::DrawCircle(float radius) {
  std::vector<engine::Vector2> points;
  for (int i = 0; i < segments; ++i) {
    // With 64 segments the points are 5.625 degrees apart and end at 354.375; the closed line
    // draws the last stretch. With 0 segments the loop doesn't run, so nothing is divided by zero.
    float angle = 360.0f / static_cast<float>(segments) * engine::DegreesToRadians * static_cast<float>(i);
    points.push_back({std::cos(angle) * radius, std::sin(angle) * radius});
  }
  _lineRenderer->SetPoints(std::move(points));
}

}  // namespace TD
