/*
 * Keeps the target list up to date by polling: a loop scans after each period, and others may call
 * Scan at any time. A scan first drops targets that are gone, untargetable or out of range, then
 * inserts newcomers by distance, and reports them only once the list is complete.
 */
#include "TDFramework/Radars/RadarScanner.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"

namespace TD {

using engine::Vector2;

DESCRIBE(RadarScanner) {
  BASE(Radar);
  FIELDS(_timeScan);
}
DESCRIBE(RadarXScanner) {
  BASE(RadarScanner);
}

void RadarScanner::OnEnable() {
  if (_timeScan > 0) StartRoutine(ScanLoop());
}

engine::Routine RadarScanner::ScanLoop() {
  while (true) {
    co_await engine::Seconds(_timeScan);
    Scan();
  }
}

void RadarScanner::Scan() {
  static std::vector<float> distances;  // of the targets, squared; nobody moves during a scan
  static std::vector<Unit*> entered;

  Vector2 here = Owner()->Position().XY();
  UnitSearch search;
  if (_timeScan <= 0) _lstTarget.clear();
  std::erase_if(_lstTarget, [&](const engine::Ref<Unit>& entry) {
    Unit* unit = entry;
    return !unit || !unit->IsTargetable() || !IsInRange(unit->GetPosition() - here);
  });
  distances.clear();
  for (const engine::Ref<Unit>& target : _lstTarget) {
    // Marks the kept targets as seen, so that the candidate loop doesn't add them again.
    search.IsNew(*target);
    distances.push_back((target->Owner()->Position().XY() - here).LengthSquared());
  }

  entered.clear();
  for (const UnitList* units : CandidateLists()) {
    for (size_t i = units->size(); i-- > 0;) {
      Unit* unit = (*units)[i];
      if (!IsInRange(unit->GetPosition() - here) || !unit->IsTargetable() || !search.IsNew(*unit)) continue;
      float distance = (unit->Owner()->Position().XY() - here).LengthSquared();
      // With distances 1 and 9, a newcomer at 4 goes before the 9; an equal one goes behind. Kept
      // targets aren't sorted anew after moving.
      auto at =
          std::find_if(distances.begin(), distances.end(), [&](float other) { return other > distance; });
      _lstTarget.insert(_lstTarget.begin() + (at - distances.begin()), unit);
      distances.insert(at, distance);
      if (!OnTargetEnter.IsEmpty()) entered.push_back(unit);
    }
  }
  if (entered.empty()) return;
  // Handlers may scan again, which clears the shared static list, or destroy units; hence the
  // local copy of references.
  std::vector<engine::Ref<Unit>> told(entered.begin(), entered.end());
  for (const engine::Ref<Unit>& unit : told) {
    if (unit) OnTargetEnter(unit);
  }
}

}  // namespace TD
