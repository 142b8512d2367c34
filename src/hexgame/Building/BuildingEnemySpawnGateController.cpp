/*
 * Runs the timed waves of one enemy gate. Setup stores two wave lists, and _waves points at the
 * one in use. UpdateDT moves the clock _elapsed on, lets SpawnFromWave send what is due, and goes
 * to the next wave once the current one is all out. When a list ends, the loop list begins from
 * zero. Clock and SetClock save and restore this progress; SetClock needs the lists from Setup
 * first.
 */
#include "hexgame/Building/BuildingEnemySpawnGateController.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "frameworks/core/Utils/Texts.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

DESCRIBE(BuildingEnemySpawnGateController) {
  BASE(BuildingController);
  FIELDS(_spawnOffsetY);
}

DESCRIBE(GateClock) {
  FIELDS(Index, IsLoop, Elapsed, Wave, Out);
}

void BuildingEnemySpawnGateController::Setup(StageGateSpawnConfig config, StageGateSpawnConfig loopConfig,
                                             float spawnRadius,
                                             engine::Callback<void(TD::Unit*)> onEnemySpawned,
                                             engine::Callback<void()> onSpawnCompleted) {
  _mainWaves = std::move(config.Waves);
  _loopWaves = std::move(loopConfig.Waves);
  _spawnRadius = std::max(0.0f, spawnRadius);
  _onEnemySpawned = std::move(onEnemySpawned);
  _onSpawnCompleted = std::move(onSpawnCompleted);
  _initialCompleted = false;
  Begin(_mainWaves);
  // With no main waves the loop starts here, so onSpawnCompleted can be called before Setup
  // returns.
  if (_mainWaves.empty()) CompleteInitialWaves();
}

void BuildingEnemySpawnGateController::Begin(const Waves& waves) {
  _waves = &waves;
  _elapsed = _waveStart = 0;
  _waveIndex = 0;
  EnterWave();
}

// Delays add up from start to start: with delays of 5 and 10 the second wave is due at 15, and
// follows at once if the first is still sending then. Negative delays count as zero.
void BuildingEnemySpawnGateController::EnterWave() {
  _entries.clear();
  if (_waveIndex < _waves->size()) _waveStart += std::max(0.0f, (*_waves)[_waveIndex].Delay);
}

// Steps through each wave so that the delays of those left out still go into _waveStart; an
// earlier index changes nothing.
void BuildingEnemySpawnGateController::GoToWave(std::size_t index) {
  while (_waveIndex < std::min(index, _waves->size())) {
    ++_waveIndex;
    EnterWave();
  }
}

// Also called at the end of each loop round; the exchange lets the callback through only the first
// time, with the loop already in place.
void BuildingEnemySpawnGateController::CompleteInitialWaves() {
  Begin(_loopWaves);
  if (std::exchange(_initialCompleted, true)) return;
  if (_onSpawnCompleted) _onSpawnCompleted();
}

void BuildingEnemySpawnGateController::UpdateDT(float dt) {
  if (UpdateConstruction(dt) || !CanProduce() || !_waves || _waves->empty()) return;
  _elapsed += dt;
  if (_waveIndex >= _waves->size()) return CompleteInitialWaves();
  if (_elapsed < _waveStart || SpawnFromWave()) return;
  GoToWave(_waveIndex + 1);
}

void BuildingEnemySpawnGateController::BeginEntries() {
  for (const StageSpawnEntry& spawn : (*_waves)[_waveIndex].Spawns) {
    // Counted from the planned start, so a wave that begins late can have entries that are already
    // due.
    _entries.push_back({0, _waveStart + spawn.DelayOffset});
  }
}

GateClock BuildingEnemySpawnGateController::Clock() const {
  GateClock clock{.IsLoop = _initialCompleted, .Elapsed = _elapsed, .Wave = static_cast<int>(_waveIndex)};
  for (const Entry& entry : _entries) clock.Out.push_back(entry.spawned);
  return clock;
}

void BuildingEnemySpawnGateController::SetClock(const GateClock& clock) {
  _initialCompleted = clock.IsLoop;
  Begin(clock.IsLoop ? _loopWaves : _mainWaves);
  GoToWave(static_cast<std::size_t>(clock.Wave));
  // Must follow Begin, which sets the clock to zero.
  _elapsed = clock.Elapsed;
  if (clock.Out.empty() || _waveIndex >= _waves->size()) return;
  BeginEntries();
  const std::vector<StageSpawnEntry>& spawns = (*_waves)[_waveIndex].Spawns;
  for (std::size_t i = 0; i < std::min(_entries.size(), clock.Out.size()); ++i) {
    _entries[i].spawned = clock.Out[i];
    // Puts the next one where steady spawning would have: a wave start of 10, an offset of 1, 3
    // out and an interval of 2 give 17.
    _entries[i].nextTime += static_cast<float>(clock.Out[i]) * spawns[i].SpawnInterval;
  }
}

void BuildingEnemySpawnGateController::HurryTo(const std::string& enemyId) {
  const auto bringsHim = [&enemyId](const StageSpawnWave& wave) {
    return std::ranges::find(wave.Spawns, enemyId, &StageSpawnEntry::EnemyId) != wave.Spawns.end();
  };
  std::size_t wave = _waveIndex;
  while (wave < _waves->size() && !bringsHim((*_waves)[wave])) ++wave;
  if (wave == _waves->size()) return;
  GoToWave(wave);
  // Only moves the clock forward, so a wave that is already running keeps its times.
  _elapsed = std::max(_elapsed, _waveStart);
}

bool BuildingEnemySpawnGateController::SpawnFromWave() {
  const std::vector<StageSpawnEntry>& spawns = (*_waves)[_waveIndex].Spawns;
  if (_entries.empty()) {
    BeginEntries();
    if (!spawns.empty()) TD::SoundEffectManager::Play("gate_open");
  }

  bool isOpen = false;
  for (std::size_t i = 0; i < spawns.size(); ++i) {
    Entry& entry = _entries[i];
    if (entry.spawned >= spawns[i].Count || spawns[i].EnemyId.empty()) continue;
    // Set before spawning, so the wave still counts as open in the frame that sends its last enemy
    // and ends in a later one.
    isOpen = true;
    while (entry.spawned < spawns[i].Count && _elapsed >= entry.nextTime) {
      // Counted before the unit is created, so one that can't be created isn't tried again.
      ++entry.spawned;
      entry.nextTime += spawns[i].SpawnInterval;
      SpawnEnemy(spawns[i]);
      if (spawns[i].SpawnInterval > 0) break;  // one a frame
    }
  }
  return isOpen;
}

void BuildingEnemySpawnGateController::SpawnEnemy(const StageSpawnEntry& entry) {
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  std::vector<std::string> ids = Orvo::QDUtils::ParseStringToList(entry.EnemyId);
  if (!combat || ids.empty()) return;
  const std::string& id =
      ids[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(ids.size())))];
  TD::Unit* unit = combat->CreateUnit(id);
  if (!unit) return engine::Log::Error("Enemy prefab not found: " + id);
  unit->ResetStatBonus();
  engine::Vector2 offset = engine::Random::InsideUnitCircle() * _spawnRadius;
  unit->Owner()->SetPosition(Owner()->Position() + engine::Vector3(offset.x, offset.y + _spawnOffsetY));
  if (auto* enemy = unit->GetComponent<EnemyController>())
    enemy->ApplyStatScale(entry.HpScale, entry.AtkScale);
  if (!unit->IsRunning()) unit->Play();
  if (_onEnemySpawned) _onEnemySpawned(unit);
}

// With a wave start of 15 and a clock at 12 this gives 3. True with zero seconds means that an
// enemy is due or the wave is about to begin or end.
bool BuildingEnemySpawnGateController::TryGetNextSpawnTime(float& remainingSeconds) const {
  remainingSeconds = 0;
  if (!HasCoord() || !_waves || _waveIndex >= _waves->size()) return false;
  if (_waveStart > _elapsed) {
    remainingSeconds = _waveStart - _elapsed;
    return true;
  }
  const std::vector<StageSpawnEntry>& spawns = (*_waves)[_waveIndex].Spawns;
  std::optional<float> next;
  for (std::size_t i = 0; i < _entries.size(); ++i) {
    if (_entries[i].spawned < spawns[i].Count)
      next = std::min(next.value_or(_entries[i].nextTime), _entries[i].nextTime);
  }
  if (next) remainingSeconds = std::max(0.0f, *next - _elapsed);
  return true;
}

}  // namespace Tarnholm
