/*
 * Plays one stage in fixed time steps and reports whether the wizard won, how long it took and how
 * many rooms he cleared. For each room Run walks him there, spawns the enemies and repeats
 * effects, wizard, shots and enemies until the list of enemies is empty, he is dead or time is up.
 * Shots hold indexes into _enemies, so the dead keep their places until UpdateShots finds nobody
 * alive and empties both lists together. The random numbers come from the caller's generator, so
 * its state decides the outcome.
 */
#include "balance/Fight.h"

#include <algorithm>
#include <cmath>

#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"
#include "game/Runtime/Config/ConfigEnemy.h"

namespace Quillora::Balance {

namespace {

constexpr double Step = 0.05;
constexpr double RoomWidth = 8;
constexpr double Checkpoint = 0.3;  // how far into a room the wizard goes before it is cleared
constexpr double WizardSpeed = 3;
constexpr double ShotSpeed = 10;
constexpr double EnemyStrikeMoment = 0.2;
constexpr double ShotsThatFindAnother = 0.4;  // when their enemy has died before they arrive
constexpr double LongestStage = 600;

struct Enemy {
  const ConfigEnemyRecord* Record;
  // X runs along the whole stage, on the same axis as the wizard's _x; Y is the distance from the
  // line he walks on.
  double X, Y;
  double Hp, Attack;
  double Timer;
  double CursedUntil = 0;
};

// Damage and time of arrival are settled when the shot is cast; whether the target still lives is
// looked up on arrival.
struct Shot {
  double Arrives;
  std::size_t Enemy;
  double Damage;
  int Penetration;
};

// Begins inactive with no time remaining, so the first update switches it on.
struct Effect {
  const ConfigDefenseSpellEffectRecord* Record;
  bool IsActive = false;
  double Remain = 0;
};

class StageFight {
public:
  StageFight(const Fighter& wizard, const std::vector<Room>& rooms, engine::RandomGenerator& random)
      : _wizard(wizard),
        _rooms(rooms),
        _random(random),
        _hp(wizard.Hp),
        _weaponTimers(wizard.Weapons.size()) {
    for (const ConfigDefenseSpellEffectRecord* record : wizard.Effects) _effects.push_back({record});
  }

  FightResult Run() {
    for (std::size_t room = 0; room < _rooms.size(); ++room) {
      while (_x < RoomWidth * static_cast<double>(room)) WalkOn();
      Spawn(room);
      while (!_enemies.empty()) {
        // Running out of time counts as a loss. The room index equals the number of rooms cleared
        // before this one.
        if (_time > LongestStage) return {false, _time, static_cast<int>(room)};
        UpdateEffects();
        UpdateWizard(RoomWidth * static_cast<double>(room) + Checkpoint);
        UpdateShots();
        UpdateEnemies();
        _time += Step;
        if (_hp <= 0) return {false, _time, static_cast<int>(room)};
      }
    }
    return {true, _time, static_cast<int>(_rooms.size())};
  }

private:
  void WalkOn() {
    // Effects run on between rooms, so he heals and cools down while walking; weapon timers stand
    // still.
    UpdateEffects();
    _x += WizardSpeed * Step;
    _time += Step;
  }

  // A grid of three rows and four columns at the end of the room.
  void Spawn(std::size_t room) {
    for (const EnemyGroup& group : _rooms[room]) {
      for (int slot : group.Slots) {
        // Slots count from 1. Slot 6 gives row 1 and column 1, which in room 0 is X = 8 - 0.8 =
        // 7.2 and Y = 0.
        int row = (slot - 1) / 4, column = (slot - 1) % 4;
        _enemies.push_back({.Record = group.Enemy,
                            .X = RoomWidth * static_cast<double>(room + 1) - 0.8 * column,
                            .Y = 0.8 * (1 - row),
                            .Hp = group.Enemy->HP * group.HpScale,
                            .Attack = group.Enemy->Attack * group.AttackScale,
                            .Timer = _random.Value() / group.Enemy->AttackSpeed});
      }
    }
    _shots.clear();
  }

  double Distance(const Enemy& enemy) const { return std::hypot(enemy.X - _x, enemy.Y); }
  // A chance of zero draws no random number, so gaining a new kind of chance shifts all later
  // draws.
  bool Chance(double chance) { return chance > 0 && _random.NextDouble() < chance; }
  void Heal(double amount) { _hp = std::min(_wizard.Hp, _hp + amount * _wizard.Healing); }

  void UpdateEffects() {
    for (Effect& effect : _effects) {
      const ConfigDefenseSpellEffectRecord& record = *effect.Record;
      if (effect.IsActive && record.HPRecoveryMaxHPPercent > 0) {
        // The recovery is a share of full hit points per second, hence the factor Step.
        Heal(_wizard.Hp * record.HPRecoveryMaxHPPercent * _wizard.Regeneration * Step);
      }
      effect.Remain -= Step;
      if (effect.Remain > 0) continue;
      effect.IsActive = !effect.IsActive;
      effect.Remain = effect.IsActive ? record.ActiveSeconds : record.CooldownSeconds;
      // The shield is filled anew at each start and what is left of it lapses at the end. It goes
      // by BaseHp, without percentages.
      if (record.ShieldValue > 0) _shield = effect.IsActive ? _wizard.BaseHp * record.ShieldValue : 0;
      if (record.AttackAddPercent > 0) _arcane = effect.IsActive ? record.AttackAddPercent : 0;
      if (record.DebuffTargetCount > 0 && effect.IsActive) {
        _curse = record.TakeDamageAddPercent;
        for (int i = 0; i < std::min<int>(record.DebuffTargetCount, static_cast<int>(_enemies.size())); ++i) {
          _enemies[static_cast<std::size_t>(i)].CursedUntil = _time + record.ActiveSeconds;
        }
      }
    }
  }

  void UpdateWizard(double checkpoint) {
    std::vector<std::size_t>& nearest = _order;
    nearest.clear();
    for (std::size_t i = 0; i < _enemies.size(); ++i) {
      if (_enemies[i].Hp > 0) nearest.push_back(i);
    }
    std::sort(nearest.begin(), nearest.end(),
              [&](std::size_t a, std::size_t b) { return Distance(_enemies[a]) < Distance(_enemies[b]); });
    // Needs at least one living enemy. UpdateShots ensures this by emptying the list once all are
    // dead, which ends the loop in Run.
    double gap = Distance(_enemies[nearest[0]]);

    bool hasTarget = false;
    for (std::size_t w = 0; w < _wizard.Weapons.size(); ++w) {
      const Fighter::Weapon& weapon = _wizard.Weapons[w];
      hasTarget |= gap <= weapon.Range;
      _weaponTimers[w] += Step;
      if (_weaponTimers[w] < weapon.Seconds) continue;
      // The remainder is kept, so the rate stays right although Seconds is rarely a multiple of
      // Step. Subtracting before the range check means that turns out of range are lost, not saved
      // up for a burst.
      _weaponTimers[w] -= weapon.Seconds;
      if (gap > weapon.Range) continue;
      for (int cast = Chance(weapon.DoubleCast) ? 2 : 1; cast > 0; --cast) {
        for (int i = 0; i < std::min<int>(weapon.Projectiles, static_cast<int>(nearest.size())); ++i) {
          const Enemy& enemy = _enemies[nearest[static_cast<std::size_t>(i)]];
          // The targets are sorted by distance, so none after this one is in range either.
          if (Distance(enemy) > weapon.Range) break;
          double damage = _wizard.BaseAttack * (1 + _wizard.AttackPercent + _arcane) * weapon.Damage;
          if (Chance(_wizard.CritRate)) damage *= 1 + _wizard.CritDamage;
          _shots.push_back({_time + Distance(enemy) / ShotSpeed, nearest[static_cast<std::size_t>(i)], damage,
                            weapon.Penetration});
        }
      }
    }
    // He stands still once some weapon reaches the nearest enemy, and otherwise stops at the
    // checkpoint and lets them come.
    if (!hasTarget) _x = std::min(checkpoint, _x + WizardSpeed * Step);
  }

  void UpdateShots() {
    for (std::size_t s = 0; s < _shots.size();) {
      Shot shot = _shots[s];
      if (shot.Arrives > _time) {
        ++s;
        continue;
      }
      // The last shot fills the gap and s stays, so that shot is looked at next.
      _shots[s] = _shots.back();
      _shots.pop_back();
      // Must be read before the hit. A living target and Penetration 3 give two more tries, a dead
      // target gives one try whatever the penetration.
      bool isThere = _enemies[shot.Enemy].Hp > 0;
      if (isThere) Hit(_enemies[shot.Enemy], shot.Damage);
      // What stands behind it is only sometimes in the way.
      for (int more = isThere ? shot.Penetration - 1 : 1; more > 0; --more) {
        Enemy& other =
            _enemies[static_cast<std::size_t>(_random.Range(0, static_cast<int>(_enemies.size())))];
        if (other.Hp > 0 && &other != &_enemies[shot.Enemy] && Chance(ShotsThatFindAnother)) {
          Hit(other, shot.Damage);
        }
      }
    }
    if (std::all_of(_enemies.begin(), _enemies.end(), [](const Enemy& enemy) { return enemy.Hp <= 0; })) {
      _enemies.clear();
      _shots.clear();
    }
  }

  void Hit(Enemy& enemy, double damage) {
    if (enemy.CursedUntil > _time) damage *= 1 + _curse;
    enemy.Hp -= damage;
    // Life steal counts the full damage, even beyond what the enemy had left.
    if (_wizard.LifeSteal > 0) Heal(damage * _wizard.LifeSteal);
  }

  void UpdateEnemies() {
    for (Enemy& enemy : _enemies) {
      if (enemy.Hp <= 0) continue;
      const ConfigEnemyRecord& record = *enemy.Record;
      bool reaches = Distance(enemy) <= record.AttackRange;
      if (!reaches) enemy.X -= record.Speed * 0.05 * Step;
      enemy.Timer += Step;
      double period = 1 / record.AttackSpeed + EnemyStrikeMoment;
      if (enemy.Timer < period) continue;
      enemy.Timer -= period;
      // The timer has already been set back, so a strike out of reach or blocked is used up.
      if (!reaches || Chance(_wizard.Block)) continue;
      // With a shield of 30, an attack of 50 takes all 30 and costs 20 hit points.
      double absorbed = std::min(_shield, enemy.Attack);
      _shield -= absorbed;
      _hp -= enemy.Attack - absorbed;
    }
  }

  const Fighter& _wizard;
  const std::vector<Room>& _rooms;
  engine::RandomGenerator& _random;
  double _time = 0, _x = 0;
  double _hp, _shield = 0, _arcane = 0, _curse = 0;
  std::vector<double> _weaponTimers;
  std::vector<Effect> _effects;
  std::vector<Enemy> _enemies;  // dead ones stay until the room is cleared
  std::vector<Shot> _shots;
  std::vector<std::size_t> _order;
};

}  // namespace

FightResult RunStage(const Fighter& wizard, const std::vector<Room>& rooms, engine::RandomGenerator& random) {
  return StageFight(wizard, rooms, random).Run();
}

}  // namespace Quillora::Balance
