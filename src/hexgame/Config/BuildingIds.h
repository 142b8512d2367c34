#pragma once

#include "engine/describe/Describe.h"

namespace Tarnholm {

enum class BuildingTeam { Blue, Red, Neutral };
DESCRIBED_ENUM(BuildingTeam)

enum class BuildingType { Main, Economy, Military, Workshop, Tower, EnemySpawnGate, Resource, Obstacle };
DESCRIBED_ENUM(BuildingType)

// The name of each is also that of its unit template, and how tables write it.
enum class BuildingId {
  Castle,
  Farmland,
  WindmillBarn,
  Bank,
  Mine,
  SwordsmanBarracks,
  ArcheryBarracks,
  KnightBarracks,
  WizardUniversity,
  Blacksmith,
  Armory,
  Stables,
  EngineerGuild,
  TowerArrow,
  TowerEnemyArrow1,
  EnemySpawnGate1,
  ResourceMine,
  Rock
};
DESCRIBED_ENUM(BuildingId)

// What the info bubble and the upgrade popup tell of a building.
enum class BuildingStats { HP, MaxUnit, ProductionTime, GoldSaved, GoldPerCycle, TilesExpanded };
DESCRIBED_ENUM(BuildingStats)

}  // namespace Tarnholm
