// What most sources of Quillora include, read once for all.
#pragma once

#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/PlayerData/VelmoraPlayerModels.h"
#include "game_headers.h"
