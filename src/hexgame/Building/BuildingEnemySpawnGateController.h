#pragma once

#include "engine/base/Callback.h"
#include "hexgame/Battle/StagePlan.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

// Where a gate is in its waves.
struct GateClock {
  int Index = 0;         // the gate's key in the stage's plans
  bool IsLoop = false;   // it is going through the repeated waves
  float Elapsed = 0;     // seconds since the first of them
  int Wave = 0;          // the current one
  std::vector<int> Out;  // how many of each kind have come in that wave; empty before it
  DESCRIBED(GateClock)
};

// A gate of the horde. It sends its waves by its own clock, and then goes through those of its loop again and
// again for as long as it stands.
class BuildingEnemySpawnGateController : public BuildingController {
  COMPONENT(BuildingEnemySpawnGateController)
public:
  // `onSpawnCompleted` comes once: when the waves that aren't repeated are out.
  void Setup(StageGateSpawnConfig config, StageGateSpawnConfig loopConfig, float spawnRadius,
             engine::Callback<void(TD::Unit*)> onEnemySpawned, engine::Callback<void()> onSpawnCompleted);
  using BuildingController::Setup;
  GateClock Clock() const;
  void SetClock(const GateClock& clock);  // after it was set up

  void HurryTo(const std::string& enemyId);  // goes at once to the wave that brings him, if one still does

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
  void GoToWave(std::size_t index);  // a later one: those between are left out
  void BeginEntries();
  bool SpawnFromWave();  // false once all of it is out
  void CompleteInitialWaves();
  void SpawnEnemy(const StageSpawnEntry& entry);

  float _spawnOffsetY = -1.5f;

  Waves _mainWaves, _loopWaves;
  const Waves* _waves = nullptr;  // those that it is going through now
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
