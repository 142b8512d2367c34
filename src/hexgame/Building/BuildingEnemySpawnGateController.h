#pragma once

#include "engine/base/Callback.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

// A gate of the horde. It sends its waves by its own clock, and then goes through those of its loop again and
// again for as long as it stands.
class BuildingEnemySpawnGateController : public BuildingController {
  COMPONENT(BuildingEnemySpawnGateController)
public:
  // `onSpawnCompleted` comes once: when the waves that aren't repeated are out.
  void Setup(StageGateSpawnConfig config, StageGateSpawnConfig loopConfig, float spawnRadius,
             engine::Callback<void(TD::Unit*)> onEnemySpawned, engine::Callback<void()> onSpawnCompleted);
  using BuildingController::Setup;
  void StopWaves() { _waves = nullptr; }

  void UpdateDT(float dt) override;
  // False if nobody will come any more.
  bool TryGetNextSpawnTime(float& remainingSeconds) const;

private:
  struct Entry {  // of the current wave
    int spawned;
    float nextTime;
  };
  using Waves = std::vector<StageSpawnWave>;

  void Begin(const Waves& waves);
  void EnterWave();
  bool SpawnFromWave();  // false once all of it is out
  void CompleteInitialWaves();
  void SpawnEnemy(const StageSpawnEntry& entry);

  float _spawnOffsetY = -1.5f;

  Waves _mainWaves, _loopWaves;
  const Waves* _waves = nullptr;  // those that it goes through
  float _elapsed = 0;             // since their beginning
  std::size_t _waveIndex = 0;
  float _waveStart = 0;
  std::vector<Entry> _entries;  // empty until the wave has begun
  float _spawnRadius = 0.4f;
  bool _initialCompleted = false;
  engine::Callback<void(TD::Unit*)> _onEnemySpawned;
  engine::Callback<void()> _onSpawnCompleted;
};

}  // namespace Tarnholm
