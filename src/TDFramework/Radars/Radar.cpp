#include "TDFramework/Radars/Radar.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/RadarRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace TD {

DESCRIBE(Radar) {
  FIELDS(_lstTargetTeam, _lstTargetGroup, _lstTargetId, _range, _radarRenderer, _rangeSaltRandom);
}

void Radar::Setup(std::shared_ptr<TargetIds> lstTargetTeam, std::shared_ptr<TargetIds> lstTargetGroup,
                  std::shared_ptr<TargetIds> lstTargetId) {
  auto orEmpty = [](std::shared_ptr<TargetIds> list) {
    static const auto empty = std::make_shared<TargetIds>();
    return list ? std::move(list) : empty;
  };
  _lstTargetTeam = orEmpty(std::move(lstTargetTeam));
  _lstTargetGroup = orEmpty(std::move(lstTargetGroup));
  _lstTargetId = orEmpty(std::move(lstTargetId));
}

void Radar::Setup(TargetIds teams, TargetIds groups, TargetIds ids) {
  Setup(std::make_shared<TargetIds>(std::move(teams)), std::make_shared<TargetIds>(std::move(groups)),
        std::make_shared<TargetIds>(std::move(ids)));
}

void Radar::SetupLike(const Radar& other) {
  Setup(other._lstTargetTeam, other._lstTargetGroup, other._lstTargetId);
}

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
  _lstTarget.clear();
}

void Radar::OnUnitEnter(Unit* unit) {
  if (unit && !unit->Invisible && unit->IsAlive() && IsTarget(*unit)) AddTarget(unit);
}

void Radar::OnUnitExit(Unit* unit) {
  if (!unit) return;
  auto found = std::find(_lstTarget.begin(), _lstTarget.end(), unit);
  if (found != _lstTarget.end()) _lstTarget.erase(found);
  OnTargetExit(unit);
}

}  // namespace TD
