/*
 * Brings a battle to its end, step by step in the frames in which the stage is on and not paused.
 * Once the stage is decided, what is left of the red side is killed bit by bit. Until then, Storm
 * enrages the horde while the player has no troops, and Crumble wears down the gates. Both keep
 * their clocks in members, so Begin has to run before a new battle to clear them.
 */
#include "hexgame/Battle/BattleEnding.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

DESCRIBE(BattleEnding) {}

namespace {

constexpr float CrumblingPerSecond = 0.02f;  // of all a gate's hit points

// A list of its own, since buildings may fall while the caller goes through it.
template <class Condition>
std::vector<BuildingController*> FindBuildings(Condition condition) {
  std::vector<BuildingController*> found;
  for (BuildingController* building : BuildingManager::InBattle()->Buildings()) {
    if (condition(*building)) found.push_back(building);
  }
  return found;
}
std::vector<BuildingController*> FindGates() {
  return FindBuildings([](const BuildingController& building) {
    return building.Config()->Type == BuildingType::EnemySpawnGate;
  });
}

std::vector<TD::Unit*> FindHorde() {
  std::vector<TD::Unit*> horde;
  for (TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red")) {
    // Red units with another controller than an enemy's are left out.
    if (unit->IsAlive() && dynamic_cast<EnemyController*>(unit->Controller())) horde.push_back(unit);
  }
  return horde;
}

void Kill(TD::Unit& unit) {
  unit.Die(nullptr, nullptr, nullptr, nullptr);
}

// Takes such a part of all its hit points.
void WearDown(TD::Unit& unit, float part) {
  if (unit.Invulnerable) return;  // it is being built
  // The last bit is taken by killing the unit, so that it goes through Die instead of staying at a
  // ratio of 0.
  if (unit.GetHpRatio() > part) {
    unit.SetHPRatio(unit.GetHpRatio() - part);
  } else {
    Kill(unit);
  }
}

}  // namespace

void BattleEnding::Begin() {
  _seconds = _undefended = _givingUp = 0;
  _hadTroops = _isStorming = false;
  _crumbling = 0;
  // With _told at 0, the next battle explains its crumbling gates anew.
  _secondsLeft = _told = 0;
}

bool BattleEnding::HaveGatesCrumbled() const {
  constexpr float GoodPart = 0.3f;
  // True after more than 15 seconds of crumbling, as 15 * 0.02 is 0.3.
  return _crumbling * CrumblingPerSecond > GoodPart;
}

void BattleEnding::OnUpdate() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const StageManager* stage = StageManager::InBattle();
  if (!stage || !stage->IsOn() || battle->IsPaused()) return;
  const float dt = engine::Time::Delta();
  _seconds += dt;
  if (stage->IsDecided()) {
    _secondsLeft = 0;
    return GiveUp(dt);
  }
  Storm(dt);
  Crumble(dt);
}

// One after the other, so that it is seen; more at a time if they are many.
void BattleEnding::GiveUp(float dt) {
  constexpr float PerSecond = 3, PartPerSecond = 0.5f;
  std::vector<TD::Unit*> left = FindHorde();
  for (const BuildingController* building :
       FindBuildings([](const BuildingController& one) { return one.Team() == BuildingTeam::Red; })) {
    // Added behind the horde, so the buildings fall after the units.
    left.push_back(building->Unit());
  }
  // Four left fall at 3 per second, twenty at 10. Fractions carry over to later frames: at 10 per
  // second and 0.02 seconds a frame, one falls about every fifth frame.
  _givingUp += dt * std::max(PerSecond, PartPerSecond * static_cast<float>(left.size()));
  for (TD::Unit* unit : left) {
    if (_givingUp < 1) return;
    --_givingUp;
    Kill(*unit);
  }
}

void BattleEnding::Storm(float dt) {
  constexpr float MostAttack = 3, MostSpeed = 2;  // on top of what they have
  const bool isDefended = GamePlayManager::Instance()->ActiveTroopCount() > 0;
  _hadTroops |= isDefended;
  // When a soldier comes back, _undefended is still above 0, so one more pass runs: it clears the
  // clock and sets the horde's bonuses back to 0.
  if (isDefended && _undefended == 0) return;

  const std::vector<TD::Unit*> horde = FindHorde();
  _undefended = isDefended || horde.empty() ? 0 : _undefended + dt;
  // Seconds beyond the patience. With barracks, 6 seconds undefended give a rage of 2: the attack
  // bonus is 1 and the speed bonus has reached its limit of 2.
  const float rage = std::max(0.0f, _undefended - Patience());
  for (TD::Unit* unit : horde) {
    // Set, not added, so that repeating it in the next frame doesn't pile up; enemies who came
    // since get it too.
    unit->StatBonus().AttackAddPercent = std::min(0.5f * rage, MostAttack);
    unit->StatBonus().SpeedAddPercent = std::min(rage, MostSpeed);
  }
  const BuildingController* castle = BuildingManager::InBattle()->GetCastle(BuildingTeam::Blue);
  // The exchange keeps the new state and gives back the old one, so the announcement comes once
  // per storm and not in each frame.
  if (!std::exchange(_isStorming, rage > 0) && rage > 0 && castle) {
    const engine::Vector2 roof(0, castle->Unit()->Height());
    StageManager::InBattle()->Announce(castle->Owner()->Position().XY() + roof, "No soldiers left!", 2);
  }
  // The heat grows with the rage: at a rage of 2, a reached building loses 12% of its hit points
  // per second.
  if (rage > 0) Burn(horde, rage * dt);
}

// Seconds. From barracks the next soldier may come any moment, and the first one takes his time.
float BattleEnding::Patience() const {
  if (!_hadTroops) return 30;
  // Whether the barracks are finished isn't asked.
  const bool trains =
      !FindBuildings([](const BuildingController& building) {
         return building.Team() == BuildingTeam::Blue && building.Config()->Type == BuildingType::Military;
       }).empty();
  return trains ? 4 : 1.5f;
}

void BattleEnding::Burn(const std::vector<TD::Unit*>& horde, float heat) {
  constexpr float Part = 0.06f, Reach = 4.5f;  // of slings and bows, too
  for (const BuildingController* building :
       FindBuildings([](const BuildingController& one) { return one.Team() == BuildingTeam::Blue; })) {
    const engine::Vector2 place = building->Unit()->GetPosition();
    // One attacker in reach is enough, and more of them don't add damage.
    const bool isReached = std::any_of(horde.begin(), horde.end(), [place](const TD::Unit* unit) {
      return engine::Vector2::Distance(unit->GetPosition(), place) < Reach;
    });
    if (isReached) WearDown(*building->Unit(), Part * heat);
  }
}

void BattleEnding::Crumble(float dt) {
  constexpr float LongBattle = 180;
  const BuildingController* castle = BuildingManager::InBattle()->GetCastle(BuildingTeam::Blue);
  const bool isGrown =
      castle && !castle->IsUnderConstruction() && castle->Star() >= castle->Config()->GetMaxStar();
  // A fully grown castle starts the crumbling at once; otherwise, or without a castle, it takes
  // 180 seconds of unpaused battle.
  if (!isGrown && _seconds < LongBattle) return;

  const std::vector<BuildingController*> gates = FindGates();
  CountDown(gates, isGrown);
  _crumbling += dt;
  // A full gate lasts 50 seconds at this rate if nobody hits it.
  for (const BuildingController* gate : gates) WearDown(*gate->Unit(), CrumblingPerSecond * dt);
}

void BattleEnding::CountDown(const std::vector<BuildingController*>& gates, bool isGrown) {
  constexpr int Step = 10;
  const auto secondsOf = [](const BuildingController* gate) {
    // Rounded up: a gate at a ratio of 0.41 has 20.5 seconds left and shows 21.
    return static_cast<int>(std::ceil(gate->Unit()->GetHpRatio() / CrumblingPerSecond));
  };
  _secondsLeft = 0;
  for (const BuildingController* gate : gates) _secondsLeft = std::max(_secondsLeft, secondsOf(gate));
  // Told 50, the player hears again at 40 or less. The gate that lasts longest sets this pace, but
  // the labels below show each gate's own seconds.
  if (_told > 0 && _secondsLeft > _told - Step) return;
  if (_told == 0) {
    StageManager::InBattle()->Tell(isGrown ? "Your castle is fully grown: the gates crumble!"
                                           : "The long fight wears the gates out: hold on!");
  }
  _told = _secondsLeft;
  for (const BuildingController* gate : gates) {
    StageManager::InBattle()->Announce(gate->Owner()->Position(),
                                       Orvo::Format("Falls in {0}", secondsOf(gate)), 2.5f);
  }
}

}  // namespace Tarnholm
