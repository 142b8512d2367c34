/*
 * Describes the spawn record that the single and the repeated waves share.
 */
#include "hexgame/Config/ConfigStageGateSpawn.h"

namespace Tarnholm {

DESCRIBE(ConfigStageGateSpawnRecord) {
  FIELDS(Stage, GateIndex, WaveIndex, WaveDelay, EnemyId, Count, SpawnInterval, HpScale, AtkScale);
}

}  // namespace Tarnholm
