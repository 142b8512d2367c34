/*
 * Creates enemies, gives them a controller and a side, spreads them out in front of their target
 * and takes them off the list when they die. Spawn builds one unit and records it with room, slot
 * and reach; once a room is full, SpreadOut turns these records into stopping distances for the
 * controllers. CleanupEnemyList then has to be called again and again, as it alone notices deaths
 * and reports them. All of this works on one list, which the delete methods empty before they
 * touch any unit.
 */
#include "game/Runtime/Battle/Stage/BattleEnemies.h"

#include <algorithm>
#include <limits>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitController.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Runtime/Battle/Units/LaneController.h"
#include "game/Runtime/Config/BattleTables.h"

namespace Quillora {

DESCRIBE(BattleSides) {
  FIELDS(_playerTeamId, _enemyTeamId);
}
DESCRIBE(EnemySpawnGrid) {
  FIELDS(_enemySpawnAnchorX, _enemySpawnAnchorY, _enemySpawnGridRows, _enemySpawnGridCols,
         _enemySpawnRowSpacing, _enemySpawnColSpacing, _enemySpawnRowShift);
}
DESCRIBE(BattleEnemies) {
  FIELDS(_fallbackEnemyUnitId, _enemyCritRate, _enemyCritDamage, _enemyFrontReach, _enemyNearestStand,
         _enemyRowStands, _enemyStandSpacing, _enemyFarthestStand);
}

bool IsUnitAvailable(const TD::Unit* unit) {
  return unit && unit->Owner()->IsActiveInHierarchy();
}

bool IsUnitAlive(const TD::Unit* unit) {
  return IsUnitAvailable(unit) && unit->IsAlive();
}

// Takes the unit's own controller if it can fight in this battle, else disables it and adds a
// substitute. Any team but the enemy one counts as the player's side. The unit must already stand
// at its place, because an enemy's present y becomes its lane.
void BattleSides::PrepareController(TD::Unit& unit, float laneY) const {
  bool isEnemy = unit.TeamId() == _enemyTeamId;
  TD::UnitController* controller = unit.Controller();
  if (!controller) controller = unit.GetComponent<TD::UnitController>();
  auto* fighter = dynamic_cast<IVelmoraBattleController*>(controller);
  if (!fighter) {
    if (controller) controller->SetEnabled(false);
    auto* substitute = unit.Owner()->GetOrAddComponent<VelmoraBattleUnitController>();
    controller = substitute;
    fighter = substitute;
  }

  controller->SetEnabled(true);
  controller->Pause = false;  // it may have gone back to its pool during a pause
  fighter->BindUnit(&unit, isEnemy ? _playerTeamId : _enemyTeamId);
  if (auto* mover = dynamic_cast<IVelmoraLaneMover*>(controller)) {
    mover->ConfigureLane(isEnemy ? unit.Owner()->Position().y : laneY, isEnemy ? -1.0f : 1.0f);
  }
  unit.SetController(controller);
}

std::vector<int> EnemySpawnGrid::ParseSpawnSlots(std::string_view text) const {
  return Quillora::ParseSpawnSlots(text, MaxSlot());
}

// With the default 3 rows, 4 columns and spacing 0.8, slot 6 has index 5, so row 1 and column 1:
// 0.8 left of the anchor and at its height. Slot 1 is 0.8 above it. Slots beyond the grid fall on
// its last place.
engine::Vector2 EnemySpawnGrid::ResolveEnemySpawnPosition(int slot, float roomEndX, float laneY) const {
  engine::Vector2 place(roomEndX + _enemySpawnAnchorX, laneY + _enemySpawnAnchorY);
  if (slot <= 0) return place;
  int index = std::min(slot, MaxSlot()) - 1;
  auto row = static_cast<float>(index / Cols()), col = static_cast<float>(index % Cols());
  // A spacing of zero or less would put places on top of each other, so 0.8 stands in for it.
  float rowSpacing = _enemySpawnRowSpacing > 0 ? _enemySpawnRowSpacing : 0.8f;
  float colSpacing = _enemySpawnColSpacing > 0 ? _enemySpawnColSpacing : 0.8f;
  place.x -= colSpacing * col + (index / Cols() % 2 == 1 ? _enemySpawnRowShift : 0);
  place.y += rowSpacing * (static_cast<float>(Rows() - 1) / 2 - row);
  return place;
}

TD::Unit* BattleEnemies::CreateUnit(std::string_view unitId) const {
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  if (!manager) return nullptr;
  if (unitId.empty()) unitId = _fallbackEnemyUnitId;
  TD::Unit* unit = manager->CreateUnit(unitId);
  // If the fallback itself was asked for, a second try would fail in the same way.
  if (!unit && unitId != _fallbackEnemyUnitId) {
    engine::Log::Error(
        fmt::format("Enemy unit '{}' not found. Fallback to '{}'.", unitId, _fallbackEnemyUnitId));
    unit = manager->CreateUnit(_fallbackEnemyUnitId);
  }
  if (!unit) {
    engine::Log::Error(fmt::format("Enemy unit not found: {}", unitId));
    return nullptr;
  }

  // A pooled unit still has the strength of its last life.
  if (const TD::Unit* original = manager->TdResourceManager()->GetUnit(unit->ID()))
    unit->Stat() = original->Stat();
  // Must follow the copy of the template's stats, which would overwrite both values.
  unit->Stat().CritRate = _enemyCritRate;
  unit->Stat().CritDamage = _enemyCritDamage;
  unit->ResetStatBonus();
  return unit;
}

// A unit takes as much ground as its shadow.
float BattleEnemies::WidthOf(const TD::Unit& unit) {
  const engine::SceneObject* shadow = unit.Owner()->Find("Shadow");
  const auto* renderer = shadow ? shadow->GetComponent<engine::SpriteRenderer>() : nullptr;
  return renderer ? renderer->WorldBounds().width : unit.Height();
}

// Everybody stops where his weapon reaches the wizard.
void BattleEnemies::SpreadOut(int room, const EnemySpawnGrid& grid) {
  // The pointers lead into _enemyUnits, so nothing may be added to or removed from that list
  // before this method ends.
  std::vector<const EnemyRuntime*> enemies;
  for (const EnemyRuntime& enemy : _enemyUnits) {
    if (enemy.Room == room && IsUnitAlive(enemy.Unit)) enemies.push_back(&enemy);
  }

  // The higher its slot, the nearer it is in its row.
  std::stable_sort(enemies.begin(), enemies.end(),
                   [](const EnemyRuntime* a, const EnemyRuntime* b) { return a->Slot > b->Slot; });

  // Rows without an entry in the list of stands begin at 0.
  auto rowStand = [&](const EnemyRuntime* enemy) {
    auto row = static_cast<size_t>(grid.RowOf(enemy->Slot));
    return row < _enemyRowStands.size() ? _enemyRowStands[row] : 0;
  };
  float nearest = std::numeric_limits<float>::max();  // of the rows that are taken
  for (const EnemyRuntime* enemy : enemies) nearest = std::min(nearest, rowStand(enemy));

  // RowOf stays below Rows() even for slot 0 or one that is too high, so it can index this list.
  std::vector<std::vector<Stand>> rows(static_cast<size_t>(grid.Rows()));
  for (const EnemyRuntime* enemy : enemies) {
    std::vector<Stand>& row = rows[static_cast<size_t>(grid.RowOf(enemy->Slot))];
    float width = WidthOf(*enemy->Unit);
    float front = enemy->Reach * _enemyFrontReach;
    if (enemy->IsFighter) front = std::min(front, _enemyNearestStand + width / 2);
    // Counting from the nearest taken row lets that row start at its front even when the rows
    // before it are empty. A fighter of width 1 with front 1.3, row stand 0.6 and nearest 0.2 gets
    // 1.3 + 0.4 = 1.7.
    float distance = front + (rowStand(enemy) - nearest) * width;
    // If the one before stands at 1.7 with width 1 and the spacing is 0.5, this one stands at 2.2
    // or farther.
    if (!row.empty())
      distance = std::max(distance, row.back().Distance + _enemyStandSpacing * row.back().Width);
    row.push_back({enemy, width, front, distance});
  }

  for (std::vector<Stand>& row : rows) {
    KeepInPicture(row);
    for (const Stand& stand : row) {
      auto* controller = dynamic_cast<LaneController*>(stand.Enemy->Unit->Controller());
      if (controller) controller->SetStand(stand.Distance);
    }
  }
}

// A long row begins nearer; if that isn't enough, all of it moves closer together.
void BattleEnemies::KeepInPicture(std::vector<Stand>& row) const {
  if (row.empty()) return;
  // The row has to end within the reach of its last enemy as well as within the picture.
  float farthest = std::min(row.back().Enemy->Reach, _enemyFarthestStand);
  float beyond = row.back().Distance - farthest;
  if (beyond <= 0) return;
  float first = row.front().Distance, length = row.back().Distance - first;
  // Say stands are 2, 3 and 4, the first one's front is 1.5 and the limit is 3. The row is 1 too
  // long; moving up gives 0.5, and the other 0.5 is taken from its length of 2, which leaves 0.75
  // of it: 1.5, 2.25 and 3.
  float nearer = std::clamp(first - row.front().Front, 0.0f, beyond);
  float part = length > 0 ? std::max(0.0f, 1 - (beyond - nearer) / length) : 1;
  for (Stand& stand : row) {
    // An enemy in the middle may reach less far than the last one, so each is also held to its own
    // reach.
    stand.Distance =
        std::min({first - nearer + (stand.Distance - first) * part, farthest, stand.Enemy->Reach});
  }
}

// The order matters: the position comes before PrepareController, which reads it, and health is
// reset only after the maximum is final.
TD::Unit* BattleEnemies::Spawn(const Order& order, engine::Vector2 place, int room, const BattleSides& sides,
                               float laneY) {
  TD::Unit* unit = CreateUnit(engine::Trim(order.UnitId));
  if (!unit) return nullptr;
  unit->Owner()->SetPosition(place);
  sides.PrepareController(*unit, laneY);

  bool isKnown = VelmoraEnemyConfigApplier::Apply(*unit, order.ConfigId, order.HpScale, order.AtkScale);
  // The scales went to the table's applier already, so the template is scaled only if the table
  // didn't know the unit. 100 health with a scale of 1.5 becomes 150; a scale of zero or less
  // changes nothing.
  if (!isKnown && order.ScalesTemplate) {
    if (order.HpScale > 0) unit->Stat().MaxHP *= order.HpScale;
    if (order.AtkScale > 0) unit->Stat().Attack *= order.AtkScale;
  } else if (!isKnown) {
    engine::Log::Warning(
        fmt::format("[VelmoraBattleManager] No enemy config '{}': the enemy keeps the stats of its template.",
                    order.ConfigId));
  }
  unit->ResetHP();
  unit->Play();

  // A unit without a weapon counts as a fighter, and without a radar its reach is 0.
  const TD::Weapon* weapon = unit->GetWeapon(0);
  const bool isFighter = !weapon || weapon->Data().WeaponType != TD::WeaponType::Ranged;
  const float reach = weapon && weapon->Radar() ? weapon->Radar()->Range() : 0;
  _enemyUnits.push_back({unit, room, order.Slot, isFighter, reach, unit->Owner()->Position()});
  return unit;
}

// Goes backwards by index, so erasing one entry doesn't shift those still to come. The entry is
// copied and erased before onDead runs, because the listener may change the list and would make
// the reference invalid. A unit that is already gone is reported at the last place stored here.
void BattleEnemies::CleanupEnemyList(const std::function<void(int room, engine::Vector3 place)>& onDead) {
  for (size_t i = _enemyUnits.size(); i-- > 0;) {
    if (i >= _enemyUnits.size()) continue;  // a listener has removed others
    EnemyRuntime& enemy = _enemyUnits[i];
    if (enemy.Unit) enemy.Position = enemy.Unit->Owner()->Position();
    if (IsUnitAlive(enemy.Unit)) continue;
    EnemyRuntime dead = enemy;
    _enemyUnits.erase(_enemyUnits.begin() + static_cast<std::ptrdiff_t>(i));
    onDead(dead.Room, dead.Position);
  }
}

void BattleEnemies::DeleteAllEnemies() {
  // The list is empty before the first Delete, so CleanupEnemyList won't report these enemies as
  // dead.
  for (const EnemyRuntime& enemy : std::exchange(_enemyUnits, {})) {
    if (enemy.Unit && IsUnitAvailable(enemy.Unit)) enemy.Unit->Delete();
  }
}

void BattleEnemies::DeleteLivingEnemies() {
  for (const EnemyRuntime& enemy : std::exchange(_enemyUnits, {})) {
    if (IsUnitAlive(enemy.Unit)) {
      enemy.Unit->Delete();
    } else {
      // Those who are dying go back on the list, so CleanupEnemyList still reports them.
      _enemyUnits.push_back(enemy);
    }
  }
}

bool BattleEnemies::HasAliveEnemyInRoom(int room) const {
  // The list alone doesn't tell, since the dead stay on it until the next cleanup.
  return std::any_of(_enemyUnits.begin(), _enemyUnits.end(), [room](const EnemyRuntime& enemy) {
    return enemy.Room == room && IsUnitAlive(enemy.Unit);
  });
}

void BattleEnemies::SetPause(bool pause) {
  for (const EnemyRuntime& enemy : _enemyUnits) {
    if (enemy.Unit && enemy.Unit->Controller()) enemy.Unit->Controller()->Pause = pause;
  }
}

}  // namespace Quillora
