// What most sources of Tarnholm include, read once for all.
#pragma once

#include "game_headers.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/UI/CommonControls.h"
